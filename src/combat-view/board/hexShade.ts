import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import { remembered } from '../../data/remember';
import type { BoardLand, TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, hexToPixel, type Point, traceHex } from './hexGeometry';

/** Soft darkness over a hex, strongest on the side where something looms or ends. */

type IsDark = (neighbour: TerrainRenderCell | undefined, cell: TerrainRenderCell) => boolean;

/** For each hex the side on which its dark neighbours lie, as a step of one hex's radius; none where they lie all around. */
export const darkSides = (isDark: IsDark) =>
  remembered((land: BoardLand): ReadonlyMap<string, Point> => {
    const sides = new Map<string, Point>();
    for (const cell of land.terrainCells) {
      const dark = hexNeighbors(cell.q, cell.r).filter((hex) => isDark(land.byKey.get(hexKey(hex)), cell));
      const steps = dark.map(hexToPixel).map(({ x, y }) => ({ x: x - cell.x, y: y - cell.y }));
      const side = steps.reduce((sum, step) => ({ x: sum.x + step.x, y: sum.y + step.y }), { x: 0, y: 0 });
      const length = Math.hypot(side.x, side.y);
      if (length > 1) sides.set(cell.key, { x: (side.x / length) * R, y: (side.y / length) * R });
    }
    return sides;
  });

/** `strengths` from the dark side over the middle to the other side. */
export function shadeHex(
  context: BoardContext,
  { x, topY }: TerrainRenderCell,
  side: Point,
  colour: string,
  strengths: readonly [number, number, number],
): void {
  const shade = context.createLinearGradient(x + side.x, topY + side.y, x - side.x, topY - side.y);
  for (const [i, strength] of strengths.entries()) shade.addColorStop(i / 2, `rgba(${colour},${strength})`);
  context.fillStyle = shade;
  context.beginPath();
  traceHex(context, x, topY, R + 0.5);
  context.fill();
}

const fieldEnds = darkSides((neighbour) => neighbour === undefined);

/** The battlefield doesn't end like a board: its last hexes sink into the dark. */
export function drawFieldEnd(context: BoardContext, cell: TerrainRenderCell, { land }: BoardFrame): void {
  const side = fieldEnds(land).get(cell.key);
  if (side) shadeHex(context, cell, side, '5,5,5', [0.92, 0.45, 0.08]);
}
