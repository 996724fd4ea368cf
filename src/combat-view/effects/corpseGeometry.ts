import type { Point } from '../board/hexGeometry';

/* Plane geometry of the fallen: matrices, outlines of pictures, and what fits into a flat-topped hexagon about the origin. */

/** Maps (x, y) to (a·x + c·y + e, b·x + d·y + f), in the order in which a canvas takes them. */
export type Affine = readonly [a: number, b: number, c: number, d: number, e: number, f: number];

/** The last matrix is applied first. */
export const combine = (...matrices: readonly Affine[]): Affine =>
  matrices.reduce(([a, b, c, d, e, f], [a2, b2, c2, d2, e2, f2]) => [
    a * a2 + c * b2,
    b * a2 + d * b2,
    a * c2 + c * d2,
    b * c2 + d * d2,
    a * e2 + c * f2 + e,
    b * e2 + d * f2 + f,
  ]);

export const apply = ([a, b, c, d, e, f]: Affine, { x, y }: Point): Point => ({ x: a * x + c * y + e, y: b * x + d * y + f });
export const move = ({ x, y }: Point): Affine => [1, 0, 0, 1, x, y];
export const stretch = (x: number, y = x): Affine => [x, 0, 0, y, 0, 0];
export const back = ({ x, y }: Point): Point => ({ x: -x, y: -y });

const radians = (degrees: number): number => (degrees * Math.PI) / 180;

/** Mirrors left and right first, then turns clockwise as seen. */
export function turn(degrees: number, isMirrored = false): Affine {
  const [cos, sin] = [Math.cos(radians(degrees)), Math.sin(radians(degrees))];
  const side = isMirrored ? -1 : 1;
  return [side * cos, side * sin, -sin, cos, 0, 0];
}

export const mirrors = ([a, b, c, d]: Affine): boolean => a * d - b * c < 0;

export function middleOf(points: readonly Point[]): Point {
  if (points.length === 0) return { x: 0, y: 0 };
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
  return { x: (Math.min(...xs) + Math.max(...xs)) / 2, y: (Math.min(...ys) + Math.max(...ys)) / 2 };
}

/** The convex hull: a hexagon that holds these points holds them all. */
function hullOf(points: readonly Point[]): readonly Point[] {
  const sorted = [...points].sort((a, b) => a.x - b.x || a.y - b.y);
  const side = (way: readonly Point[]): Point[] => {
    const hull: Point[] = [];
    for (const point of way) {
      while (hull.length > 1 && !turnsLeft(hull.at(-2)!, hull.at(-1)!, point)) hull.pop();
      hull.push(point);
    }
    return hull;
  };
  return [...side(sorted).slice(0, -1), ...side(sorted.toReversed()).slice(0, -1)];
}

const turnsLeft = (a: Point, b: Point, c: Point): boolean => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x) > 0;

/** The painted part of a picture on a square canvas, measured from the middle of that canvas. */
export interface Footprint {
  readonly center: Point;
  /** The direction in which it is longest. */
  readonly axisDegrees: number;
  readonly outline: readonly Point[];
}

/** Reads the alpha of `size` × `size` pixels. */
export function measureFootprint(pixels: Uint8ClampedArray, size: number, threshold: number): Footprint {
  const points: Point[] = [];
  let [count, sumX, sumY, sumXX, sumYY, sumXY] = [0, 0, 0, 0, 0, 0];
  for (let y = 0; y < size; y++) {
    let [first, last] = [-1, -1];
    for (let x = 0; x < size; x++) {
      if (pixels[(y * size + x) * 4 + 3]! <= threshold) continue;
      if (first < 0) first = x;
      last = x;
      count += 1;
      sumX += x;
      sumY += y;
      sumXX += x * x;
      sumYY += y * y;
      sumXY += x * y;
    }
    if (first < 0) continue;
    for (const x of [first, last + 1]) for (const edge of [y, y + 1]) points.push({ x: x - size / 2, y: edge - size / 2 });
  }
  if (count === 0) return emptyFootprint(size);
  const covariance = sumXY / count - (sumX / count) * (sumY / count);
  const spread = sumXX / count - (sumX / count) ** 2 - (sumYY / count - (sumY / count) ** 2);
  return {
    center: middleOf(points),
    axisDegrees: (Math.atan2(2 * covariance, spread) * 90) / Math.PI,
    outline: hullOf(points),
  };
}

/** A picture that can't be read counts as filling its canvas. */
export const emptyFootprint = (size: number): Footprint => ({
  center: { x: 0, y: 0 },
  axisDegrees: 0,
  outline: [-1, 1].flatMap((x) => [-1, 1].map((y) => ({ x: (x * size) / 2, y: (y * size) / 2 }))),
});

const edgeNormals: readonly Point[] = Array.from({ length: 6 }, (_, edge) => ({
  x: Math.cos(radians(30 + edge * 60)),
  y: Math.sin(radians(30 + edge * 60)),
}));
const apothem = (radius: number): number => (radius * Math.sqrt(3)) / 2;
const along = (a: Point, b: Point): number => a.x * b.x + a.y * b.y;
const reach = (points: readonly Point[], direction: Point): number =>
  points.reduce((farthest, point) => Math.max(farthest, along(direction, point)), -Infinity);

/** The radius of the smallest hexagon that holds the point. */
const hexExtent = ({ x, y }: Point): number =>
  Math.max((Math.abs(y) * 2) / Math.sqrt(3), Math.abs(x) + Math.abs(y) / Math.sqrt(3));

/** How much the points must shrink to lie within the hexagon; 1 when they do. */
export function fitScaleInHex(points: readonly Point[], radius: number): number {
  const extent = Math.max(0, ...points.map(hexExtent));
  return extent > 0 ? Math.min(1, radius / extent) : 1;
}

/** The same for points that are moved by `offset`. */
export function hexRoomScale(points: readonly Point[], offset: Point, radius: number): number {
  return edgeNormals.reduce((scale, normal) => {
    const depth = Math.max(0, reach(points, normal));
    return depth > 0 ? Math.min(scale, Math.max(0, (apothem(radius) - along(normal, offset)) / depth)) : scale;
  }, 1);
}

export interface OffsetRules {
  readonly directions: readonly number[];
  /** The share of the measured room that may be used. */
  readonly safety: number;
}

/** How far, and where to, the points may be shifted within the hexagon: the wanted direction, unless another has more room. */
export function pickCorpseOffset(
  points: readonly Point[],
  radius: number,
  maxLength: number,
  preferredDegrees: number,
  { directions, safety }: OffsetRules,
): Point {
  const turnFrom = (degrees: number): number => Math.abs(((degrees - preferredDegrees + 540) % 360) - 180);
  let best: Point = { x: 0, y: 0 };
  let bestLength = 0;
  for (const degrees of [...directions].sort((a, b) => turnFrom(a) - turnFrom(b))) {
    const direction = { x: Math.cos(radians(degrees)), y: Math.sin(radians(degrees)) };
    const room = edgeNormals
      .filter((normal) => along(normal, direction) > Number.EPSILON)
      .map((normal) => (apothem(radius) - reach(points, normal)) / along(normal, direction));
    const length = Math.min(maxLength, Math.max(0, Math.min(...room) * safety));
    if (length > bestLength) {
      best = { x: direction.x * length, y: direction.y * length };
      bestLength = length;
    }
    if (length >= maxLength * safety) break;
  }
  return best;
}
