import { lerp } from '../../data/numbers';
import { pointSegmentDistanceSq } from '../../world/sim/places';
import type { MapPoint } from '../../world/types';

/* Lines through points: simplified, smoothed, dashed, moved sideways. */

export type Polyline = readonly MapPoint[];

/** Only the points that lie farther than the tolerance from a straight line between others. */
export function simplifyPolyline(points: Polyline, tolerance: number): Polyline {
  if (points.length <= 2) return points;
  const [first, last] = [points[0]!, points.at(-1)!];
  let [farthest, distance] = [0, tolerance * tolerance];
  for (let index = 1; index < points.length - 1; index++) {
    const next = pointSegmentDistanceSq(points[index]!, first, last);
    if (next > distance) [farthest, distance] = [index, next];
  }
  if (farthest === 0) return [first, last];
  const before = simplifyPolyline(points.slice(0, farthest + 1), tolerance);
  return [...before.slice(0, -1), ...simplifyPolyline(points.slice(farthest), tolerance)];
}

/** Simplified in two halves, which meet at the first point and at the one farthest from it. */
export function simplifyRing(points: Polyline, tolerance: number): Polyline {
  const first = points[0]!;
  const distances = points.map(({ x, y }) => (x - first.x) ** 2 + (y - first.y) ** 2);
  const farthest = distances.indexOf(Math.max(...distances));
  const there = simplifyPolyline(points.slice(0, farthest + 1), tolerance);
  const back = simplifyPolyline([...points.slice(farthest), first], tolerance);
  const ring = [...there.slice(0, -1), ...back.slice(0, -1)];
  return ring.length < 3 ? points : ring;
}

/** All pairs of neighbours; of a ring also the last and the first. */
const segmentsOf = (points: Polyline, isClosed: boolean): (readonly [from: MapPoint, to: MapPoint])[] =>
  points.flatMap((from, index) => {
    const to = points[index + 1] ?? (isClosed ? points[0] : undefined);
    return to ? [[from, to] as const] : [];
  });

const between = (from: MapPoint, to: MapPoint, share: number): MapPoint => ({
  x: lerp(from.x, to.x, share),
  y: lerp(from.y, to.y, share),
});

/** No two neighbours farther apart than this. */
export function resample(points: Polyline, isClosed: boolean, step: number): Polyline {
  const even = segmentsOf(points, isClosed).flatMap(([from, to]) => {
    const count = Math.max(1, Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / step));
    return Array.from({ length: count }, (_, index) => between(from, to, index / count));
  });
  return isClosed ? even : [...even, points.at(-1)!];
}

export function cutCorners(points: Polyline, isClosed: boolean): Polyline {
  const cut = segmentsOf(points, isClosed).flatMap(([from, to]) => [between(from, to, 0.25), between(from, to, 0.75)]);
  return isClosed ? cut : [points[0]!, ...cut, points.at(-1)!];
}

/** The dashes of a line; the pattern runs on around its corners. */
export function dashPolyline(points: Polyline, isClosed: boolean, dash: number, gap: number): Polyline[] {
  const dashes: MapPoint[][] = [];
  let current: MapPoint[] = [];
  let isDash = true;
  let rest = dash;
  for (const [from, to] of segmentsOf(points, isClosed)) {
    const length = Math.hypot(to.x - from.x, to.y - from.y);
    for (let walked = 0; walked < length;) {
      const step = Math.min(rest, length - walked);
      if (isDash && current.length === 0) current.push(between(from, to, walked / length));
      walked = step === rest ? walked + step : length;
      if (isDash) current.push(between(from, to, Math.min(1, walked / length)));
      rest -= step;
      if (rest > 0) continue;
      if (isDash) dashes.push(current);
      current = [];
      isDash = !isDash;
      rest = isDash ? dash : gap;
    }
  }
  return current.length >= 2 ? [...dashes, current] : dashes;
}

/** The line moved to the right of its direction, on a map whose y grows to the south. */
export function offsetPolyline(points: Polyline, distance: number, miterLimit: number): Polyline {
  const normals = points.slice(1).map((to, index) => {
    const from = points[index]!;
    const length = Math.hypot(to.x - from.x, to.y - from.y);
    return length === 0 ? { x: 0, y: 0 } : { x: (from.y - to.y) / length, y: (to.x - from.x) / length };
  });
  return points.map(({ x, y }, index) => {
    const before = normals[index - 1] ?? normals[index]!;
    const after = normals[index] ?? before;
    const spread = 1 + before.x * after.x + before.y * after.y;
    const reach = spread > 0 ? distance * Math.min(1 / spread, miterLimit) : 0;
    return { x: x + (before.x + after.x) * reach, y: y + (before.y + after.y) * reach };
  });
}
