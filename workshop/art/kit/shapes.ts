/*
 * Builds outlines as plain lists of points and measures, moves or widens them. curve turns a few
 * control points into a dense polyline, and line, poly and rect go through it; the other functions
 * work on finished points. Because shapes are already flattened, path2d needs nothing but straight
 * segments and boxOf needs only the points. The third value, the corner mark, is carried along
 * when a shape is placed or mirrored.
 */
import { Path2D } from '@napi-rs/canvas';
import { clamp, lerp } from './numbers';

/** [x, y] or [x, y, 1]: a third value of 1 marks a sharp corner. */
export type Pt = number[];
/** Points may be written as a text: '120,80 200,96! 240,130', where "!" marks a sharp corner. */
export type Points = string | Pt[];
/**
 * parseFloat stops at the "!", so "200,96!" still reads as 200 and 96.
 */
const readPoint = (text: string): Pt => {
  const [x, y] = text.split(',').map(parseFloat);
  return text.endsWith('!') ? [x, y, 1] : [x, y];
};
export const readPoints = (points: Points): Pt[] =>
  typeof points === 'string' ? points.trim().split(/\s+/).map(readPoint) : points;
/** The arguments of a function that takes either all points as one text or list, or each point by itself. */
export type PointList = [Points] | Pt[];
/**
 * A single argument is taken as the whole text or list, so one point alone must be wrapped in a
 * list.
 */
const readList = (list: PointList): Pt[] => (list.length === 1 ? readPoints(list[0] as Points) : (list as Pt[]));

export interface Shape {
  p: Pt[];
  closed: boolean;
}

/** A smooth curve through the points, closed unless told otherwise. */
export function curve(source: Points, closed = true): Shape {
  const points = readPoints(source);
  const n = points.length;
  const out: Pt[] = [];
  // A closed curve wraps around; an open one repeats its end points, and the zero chord this makes
  // is replaced by length in tangent.
  const at = (i: number) => (closed ? points[(i + n) % n] : points[clamp(i, 0, n - 1)]);
  for (let i = 0; i < (closed ? n : n - 1); i++) {
    const [before, from, to, after] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    const length = Math.hypot(to[0] - from[0], to[1] - from[1]) || 1e-6;
    const straight = [(to[0] - from[0]) / length, (to[1] - from[1]) / length];
    // scaled by the chords on both sides: no overshoot where points lie unevenly
    const tangent = (p: Pt, q: Pt, r: Pt) => {
      // The shorter chord counts more: with chords of 10 and 30, the direction of the first weighs
      // 0.75.
      const u = Math.hypot(q[0] - p[0], q[1] - p[1]) || length;
      const v = Math.hypot(r[0] - q[0], r[1] - q[1]) || length;
      return [0, 1].map((k) => (((q[k] - p[k]) / u) * v + ((r[k] - q[k]) / v) * u) / (u + v));
    };
    // At a corner the curve leaves and arrives along the chord, untouched by the neighbour beyond.
    // Between two corners this gives a straight line.
    const m0 = from[2] ? straight : tangent(before, from, to);
    const m1 = to[2] ? straight : tangent(from, to, after);
    // Points lie at most about 3 units apart along the chord: 10 units make 4 steps.
    const steps = Math.max(2, Math.ceil(length / 3));
    for (let j = 0; j < steps; j++) {
      const t = j / steps;
      const t2 = t * t;
      const t3 = t2 * t;
      const h0 = 2 * t3 - 3 * t2 + 1;
      const h1 = t3 - 2 * t2 + t;
      const h2 = -2 * t3 + 3 * t2;
      const h3 = t3 - t2;
      const point = [0, 1].map((k) => h0 * from[k] + h1 * length * m0[k] + h2 * to[k] + h3 * length * m1[k]);
      // The end point of a segment is left to the next one, which starts with it; an open curve
      // has no next one and adds its last point after the loop.
      out.push([...point, j === 0 && from[2] ? 1 : 0]);
    }
  }
  if (!closed) out.push([points[n - 1][0], points[n - 1][1], 0]);
  return { p: out, closed };
}

export const line = (...points: PointList): Shape => curve(readList(points), false);
export const poly = (...points: PointList): Shape => curve(readList(points).map(([x, y]) => [x, y, 1]));
export const rect = (x: number, y: number, w: number, h: number): Shape => poly([x, y], [x + w, y], [x + w, y + h], [x, y + h]);

export function oval(cx: number, cy: number, rx: number, ry = rx, turn = 0): Shape {
  // Larger ovals get more points: radii of 50 and 50 give 110.
  const n = Math.max(24, Math.ceil((rx + ry) * 1.1));
  const c = Math.cos(turn);
  const s = Math.sin(turn);
  const p = Array.from({ length: n }, (_, i) => {
    const a = (i / n) * Math.PI * 2 - 2.3;
    const x = Math.cos(a) * rx;
    const y = Math.sin(a) * ry;
    return [cx + x * c - y * s, cy + x * s + y * c, 0];
  });
  return { p, closed: true };
}

/** A band along a path; its width is one number or stops along the path (blades, straps, limbs, shafts). */
export function band(path: Shape, width: number | number[], square = true): Shape {
  const p = path.p;
  const n = p.length;
  const widthAt = (t: number) => {
    if (typeof width === 'number') return width;
    // Stops are spread evenly over the points of the path, and a list needs at least two. For [10,
    // 20, 0], t = 0.75 gives f = 1.5 and a width of 10.
    const f = t * (width.length - 1);
    const k = Math.min(width.length - 2, f | 0);
    return lerp(width[k], width[k + 1], f - k);
  };
  const left: Pt[] = [];
  const right: Pt[] = [];
  for (let i = 0; i < n; i++) {
    // The direction comes from the neighbours on both sides, or from the one there is at an end.
    const a = p[Math.max(0, i - 1)];
    const b = p[Math.min(n - 1, i + 1)];
    const d = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
    const half = widthAt(i / (n - 1)) / 2;
    const corner = square && (i === 0 || i === n - 1) ? 1 : 0;
    const nx = (-(b[1] - a[1]) / d) * half;
    const ny = ((b[0] - a[0]) / d) * half;
    left.push([p[i][0] + nx, p[i][1] + ny, corner]);
    right.push([p[i][0] - nx, p[i][1] - ny, corner]);
  }
  // Down one side and back up the other, so that the outline does not cross itself at the far end.
  return { p: [...left, ...right.reverse()], closed: true };
}

/** Turned and scaled about (cx, cy), then moved. */
export function placed(shape: Shape, dx: number, dy: number, scale = 1, turn = 0, cx = 256, cy = 256): Shape {
  const c = Math.cos(turn) * scale;
  const s = Math.sin(turn) * scale;
  const move = ([x, y, corner]: Pt) => [cx + dx + (x - cx) * c - (y - cy) * s, cy + dy + (x - cx) * s + (y - cy) * c, corner];
  return { closed: shape.closed, p: shape.p.map(move) };
}

/**
 * Reversing the points keeps the outline running the same way round, which mirroring alone would
 * flip. With axis 256, x = 200 becomes 312.
 */
export const mirror = (shape: Shape, axis = 256): Shape => ({
  closed: shape.closed,
  p: shape.p.map(([x, y, corner]) => [2 * axis - x, y, corner]).reverse(),
});

/** The point a fraction t along a shape, with its direction. */
export function along(shape: Shape, t: number): { x: number; y: number; dir: number } {
  const p = shape.p;
  // The fraction counts points, not length, and leaves out the closing segment of a closed shape.
  // At least two points are needed; t = 1 gives the last one.
  const f = clamp(t) * (p.length - 1);
  const i = Math.min(p.length - 2, f | 0);
  const [a, b] = [p[i], p[i + 1]];
  return { x: lerp(a[0], b[0], f - i), y: lerp(a[1], b[1], f - i), dir: Math.atan2(b[1] - a[1], b[0] - a[0]) };
}

export function path2d(shape: Shape): Path2D {
  const path = new Path2D();
  shape.p.forEach(([x, y], i) => (i ? path.lineTo(x, y) : path.moveTo(x, y)));
  if (shape.closed) path.closePath();
  return path;
}

export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}
export function boxOf(points: Pt[]): Box {
  // An empty list returns this inside-out box, with left above right.
  const box = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity };
  for (const [x, y] of points) {
    box.left = Math.min(box.left, x);
    box.right = Math.max(box.right, x);
    box.top = Math.min(box.top, y);
    box.bottom = Math.max(box.bottom, y);
  }
  return box;
}
