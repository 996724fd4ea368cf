import type { Hex } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import { axialToPixel, pixelToAxial, roundAxial, type Point } from './axial';

/* Where hexes lie on the board: flat tops, seen from an angle, so that the board's height is squashed. */

export { axialToPixel, pixelToAxial, roundAxial, type Point };

/** Board units from the centre of a hex to its corner. */
export const hexRadius = 45;
/** The outline is drawn this far from the centre. */
export const drawnHexRadius = hexRadius - uiConfig.combatTerrainHexGapPx;
export const hexYScale = uiConfig.combatTerrainHexYScale;
/** How much higher on the board each level of the land is drawn. */
export const heightStep = uiConfig.combatTerrainHeightMultiplier;

/** The directions of a hex's corners, from the right in steps of 60°. The edges 0, 1 and 2 face the viewer. */
export const hexCorners: readonly Point[] = Array.from({ length: 6 }, (_, corner) => ({
  x: Math.cos((corner * Math.PI) / 3),
  y: Math.sin((corner * Math.PI) / 3),
}));

/** The centre of a hex on flat ground; fractions of a hex are welcome. */
export const hexToPixel = (hex: Hex): Point => axialToPixel(hex, hexRadius, hexYScale);

interface RaisedTop extends Hex {
  readonly x: number;
  readonly topY: number;
}

/** The hex whose raised top is drawn at the point. A high cell covers the one behind it, and is then the one that is meant. */
export function pickRaisedHex(
  cells: ReadonlyMap<string, RaisedTop>,
  point: Point,
  hexSize: number,
  yScale: number,
  radius: number,
  searchRadius: number,
): Hex {
  const base = pixelToAxial(point, hexSize, yScale);
  if (radius <= 0 || yScale <= 0) return base;
  const halfHeight = Math.sqrt(3) * radius * yScale * 0.5;
  const reach = Math.max(0, Math.floor(searchRadius));
  let best = base;
  let bestScore = Infinity;
  for (let dq = -reach; dq <= reach; dq++) {
    for (let dr = Math.max(-reach, -dq - reach); dr <= Math.min(reach, -dq + reach); dr++) {
      const cell = cells.get(`${base.q + dq},${base.r + dr}`);
      if (!cell) continue;
      const offX = Math.abs(point.x - cell.x);
      const offY = Math.abs(point.y - cell.topY);
      const isOnTop = offX <= radius && offY <= halfHeight && offX + offY / (Math.sqrt(3) * yScale) <= radius;
      const score = (offX / radius) ** 2 + (offY / Math.max(1, halfHeight)) ** 2;
      if (!isOnTop || score >= bestScore) continue;
      best = { q: cell.q, r: cell.r };
      bestScore = score;
    }
  }
  return best;
}

/** The edge of a hex that faces a direction on the board; of two equally near ones the first. */
export function facingEdge(direction: Point, yScale: number): number {
  let best = 0;
  let bestScore = -Infinity;
  for (let edge = 0; edge < 6; edge++) {
    const a = hexCorners[edge]!;
    const b = hexCorners[(edge + 1) % 6]!;
    const score = (a.x + b.x) * direction.x + (a.y + b.y) * yScale * direction.y;
    if (score > bestScore) [best, bestScore] = [edge, score];
  }
  return best;
}

/** Adds the outline of a hex to the current path. The caller begins the path, and fills, strokes or clips it. */
export function traceHex(
  context: Pick<CanvasRenderingContext2D, 'moveTo' | 'lineTo' | 'closePath'>,
  x: number,
  y: number,
  radius: number,
): void {
  for (const [corner, { x: dx, y: dy }] of hexCorners.entries()) {
    if (corner === 0) context.moveTo(x + radius * dx, y + radius * dy * hexYScale);
    else context.lineTo(x + radius * dx, y + radius * dy * hexYScale);
  }
  context.closePath();
}
