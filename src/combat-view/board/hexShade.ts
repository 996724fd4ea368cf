import { hexKey, hexNeighbors } from '../../combat/rules/hex';
import type { Hex } from '../../combat/types';
import type { TerrainRenderCell } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, hexToPixel, hexYScale, type Point, traceHex } from './hexGeometry';
import { dark, dusk } from './twilight';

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
  // neighbours on all sides leave no direction to darken
  if (length < 1) return;
  const [stepX, stepY] = [(sideX / length) * R, (sideY / length) * R];
  const shade = context.createLinearGradient(x + stepX, topY + stepY, x - stepX, topY - stepY);
  for (const [i, strength] of strengths.entries()) shade.addColorStop(i / 2, `rgba(${colour},${strength})`);
  context.fillStyle = shade;
  context.beginPath();
  traceHex(context, x, topY, R + 0.5);
  context.fill();
}

const duskReach = R * dusk.at(-1)![0];

/**
 * Fades the land into the dark at the field's edge and towards unexplored hexes. The dark spreads in circles from the middles of those
 * hexes, so that no outline of a hex shows in it. Wall tops are drawn so much higher than the land that they are darkened apart.
 */
export function drawEndOfSight(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): void {
  const walls = cells.filter(({ groundType }) => groundType === 'WALL_WALK');
  const land = cells.filter(({ groundType }) => groundType !== 'WALL_WALK');
  const wallTops = new Path2D();
  for (const { x, topY } of walls) traceHex(wallTops, x, topY, R);
  const beside = new Path2D(wallTops);
  beside.rect(-1e5, -1e5, 2e5, 2e5);

  context.save();
  // only where something is painted: walls in front of a gate have a picture of their own, which is transparent around them
  context.globalCompositeOperation = 'source-atop';
  context.save();
  if (walls.length > 0) context.clip(beside, 'evenodd');
  spreadDark(context, land, frame);
  context.restore();
  if (walls.length > 0) context.clip(wallTops);
  // an unexplored hex in front doesn't darken the wall's top: there `drawCellSideFaces` shows a dark end of the wall
  spreadDark(context, walls, frame, (wall, dark) => dark.y < wall.y);
  context.restore();
}

/** Makes a layer above the cells transparent where the land is dark, so that it doesn't show there. */
export function fadeAtEndOfSight(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): void {
  context.save();
  context.globalCompositeOperation = 'destination-out';
  spreadDark(context, cells, frame);
  context.restore();
}

function spreadDark(
  context: BoardContext,
  cells: readonly TerrainRenderCell[],
  { explored }: BoardFrame,
  isWanted: (cell: Point, dark: Point) => boolean = () => true,
): void {
  const places = new Map<string, Point>();
  for (const cell of cells) {
    if (!explored.has(cell.key)) continue;
    for (const hex of hexNeighbors(cell.q, cell.r)) {
      const place = hexToPixel(hex);
      if (explored.has(hexKey(hex)) || !isWanted(cell, place)) continue;
      // the dark lies as high as the land that it touches
      const lift = cell.y - cell.topY;
      places.set(`${hexKey(hex)},${lift}`, { x: place.x, y: place.y - lift });
    }
  }
  if (places.size === 0) return;
  const [width, height] = [2 * duskReach, 2 * duskReach * hexYScale];
  for (const { x, y } of places.values()) context.drawImage(duskPicture(), x - width / 2, y - height / 2, width, height);
}

let knownDusk: HTMLCanvasElement | undefined;

/** The dark around one unexplored hex, as seen from above. Copying a picture is much faster than filling a gradient for each hex. */
function duskPicture(): HTMLCanvasElement {
  if (knownDusk) return knownDusk;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 2 * duskReach;
  const context = canvas.getContext('2d')!;
  const gradient = context.createRadialGradient(duskReach, duskReach, 0, duskReach, duskReach, duskReach);
  for (const [distance, darkness] of dusk) gradient.addColorStop((distance * R) / duskReach, dark(darkness));
  context.fillStyle = gradient;
  context.fillRect(0, 0, canvas.width, canvas.height);
  return (knownDusk = canvas);
}
