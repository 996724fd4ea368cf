import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';
import type { TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, hexToPixel, traceHex } from './hexGeometry';

/** Darkens a hex towards some of its neighbours: `strengths` are those at that side, in the middle and at the other side. */
export function shadeHex(
  context: BoardContext,
  { x, y, topY }: TerrainRenderCell,
  neighbours: readonly Hex[],
  colour: string,
  strengths: readonly [number, number, number],
): void {
  const places = neighbours.map(hexToPixel);
  const sideX = places.reduce((sum, place) => sum + place.x - x, 0);
  const sideY = places.reduce((sum, place) => sum + place.y - y, 0);
  const length = Math.hypot(sideX, sideY);
  // neighbours all around have no side
  if (length < 1) return;
  const [stepX, stepY] = [(sideX / length) * R, (sideY / length) * R];
  const shade = context.createLinearGradient(x + stepX, topY + stepY, x - stepX, topY - stepY);
  for (const [i, strength] of strengths.entries()) shade.addColorStop(i / 2, `rgba(${colour},${strength})`);
  context.fillStyle = shade;
  context.beginPath();
  traceHex(context, x, topY, R + 0.5);
  context.fill();
}

/** Known land doesn't end like a board: its last hexes sink into the dark, at the field's end and before what nobody has seen. */
export function drawEndOfSight(context: BoardContext, cell: TerrainRenderCell, { explored }: BoardFrame): void {
  const unknown = hexNeighbors(cell.q, cell.r).filter((hex) => !explored.has(hexKey(hex)));
  shadeHex(context, cell, unknown, '5,5,5', [0.9, 0.25, 0]);
}
