import { uiConfig } from '../../data/uiConfig';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius, traceHex } from './hexGeometry';
import { fadeAtEndOfSight } from './hexShade';

/** Dims explored hexes that are out of sight now. Unexplored ones are dark already: their ground is never painted. */
export function drawFog(context: BoardContext, frame: BoardFrame): boolean {
  const { cells, visible, explored } = frame;
  const remembered = cells.filter(({ key }) => explored.has(key) && !visible.has(key));
  context.beginPath();
  for (const { x, topY } of remembered) traceHex(context, x, topY, drawnHexRadius + 0.5);
  context.globalAlpha = uiConfig.combatFogOverlayAlpha;
  context.fillStyle = uiConfig.combatFogOverlayColor;
  context.fill();
  context.globalAlpha = 1;
  fadeAtEndOfSight(context, remembered, frame);
  return remembered.length > 0;
}
