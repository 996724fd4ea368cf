import { uiConfig } from '../../data/uiConfig';
import type { TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius, traceHex } from './hexGeometry';
import { fadeAtEndOfSight } from './hexShade';

/** Dims what was seen once and hides what never was, pawns included. */
export function drawFog(context: BoardContext, frame: BoardFrame): boolean {
  const { cells, visible, explored } = frame;
  const unseen = cells.filter(({ key }) => !visible.has(key));
  const cover = (covered: readonly TerrainRenderCell[], color: string, alpha: number): void => {
    context.beginPath();
    for (const { x, topY } of covered) traceHex(context, x, topY, drawnHexRadius + 0.5);
    context.globalAlpha = alpha;
    context.fillStyle = color;
    context.fill();
    context.globalAlpha = 1;
  };
  const remembered = unseen.filter(({ key }) => explored.has(key));
  cover(remembered, uiConfig.combatFogOverlayColor, uiConfig.combatFogOverlayAlpha);
  fadeAtEndOfSight(context, remembered, frame);
  cover(
    unseen.filter(({ key }) => !explored.has(key)),
    uiConfig.combatFogUnexploredColor,
    1,
  );
  return unseen.length > 0;
}
