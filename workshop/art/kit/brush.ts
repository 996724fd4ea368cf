/*
 * Turns lists of points into filled outlines that look like brush strokes. An outline is first cut
 * into strokes at its corners, each with a brush to suit, and such a stroke can then be built into
 * a path. The third value of a point marks a corner.
 */
import { Path2D } from '@napi-rs/canvas';
import { NOISE, tex } from './noise';
import { lerp, step } from './numbers';
import type { Pt, Shape } from './shapes';

export interface Brush {
  /** Share of the full width at the start and at the end of the stroke. */
  head?: number;
  tail?: number;
  /** Pressure by place (0 to 1) and direction of the stroke. */
  w?: (t: number, dir: number) => number;
  /**
   * How far the edges waver; 0 makes them smooth.
   */
  rough?: number;
}

function spaced(points: Pt[]): Pt[] {
  const kept = [points[0]];
  for (let i = 1; i < points.length; i++) {
    const last = kept[kept.length - 1];
    const d = Math.hypot(points[i][0] - last[0], points[i][1] - last[1]);
    // Crowded points would give erratic directions, so they are dropped. The end point stays
    // unless it coincides with the last one kept, so the stroke reaches its full length.
    if (d > 0.7 || (i === points.length - 1 && d > 0.01)) kept.push(points[i]);
  }
  return kept;
}

function addQuad(path: Path2D, corners: Pt[]): void {
  const area = corners.reduce((sum, [x, y], i) => sum + x * corners[(i + 1) % 4][1] - corners[(i + 1) % 4][0] * y, 0);
  // All quads must wind the same way, or overlaps would cancel out under the nonzero fill rule.
  const wound = area < 0 ? corners.toReversed() : corners;
  wound.forEach(([x, y], i) => (i ? path.lineTo(x, y) : path.moveTo(x, y)));
  path.closePath();
}

/** One brush stroke that swells, tapers and has slightly ragged edges. `seed` shifts the raggedness. */
export function strokePath(points: Pt[], width: number, seed: number, brush: Brush = {}): Path2D {
  const path = new Path2D();
  const p = spaced(points);
  const n = p.length;
  // Empty lists and points that all coincide end here, so length below is above zero.
  if (n < 2) return path;
  const { head = 0.35, tail = 0.1, rough = 0.14 } = brush;
  const at = [0];
  for (let i = 1; i < n; i++) at.push(at[i - 1] + Math.hypot(p[i][0] - p[i - 1][0], p[i][1] - p[i - 1][1]));
  const length = at[n - 1];

  const left: Pt[] = [];
  const right: Pt[] = [];
  for (let i = 0; i < n; i++) {
    const a = p[Math.max(0, i - 1)];
    const b = p[Math.min(n - 1, i + 1)];
    const dx = b[0] - a[0];
    const dy = b[1] - a[1];
    const d = Math.hypot(dx, dy) || 1;
    const t = at[i] / length;
    // The pressure grows over the first 22 percent and fades over the last 38. With width 20 and
    // head 0.35 the stroke starts 3.5 to each side.
    const press = Math.min(lerp(head, 1, step(0, 0.22, t)), lerp(tail, 1, step(0, 0.38, 1 - t)));
    const half = (width / 2) * press * (brush.w ? brush.w(t, Math.atan2(dy, dx)) : 1);
    // Different last arguments let the two edges waver independently.
    const l = half * (1 + rough * 2 * tex(NOISE.soft, at[i] * 1.7 + seed, 7));
    const r = half * (1 + rough * 2 * tex(NOISE.soft, at[i] * 1.7 + seed, 99));
    left.push([p[i][0] + (dy / d) * l, p[i][1] - (dx / d) * l]);
    right.push([p[i][0] - (dy / d) * r, p[i][1] + (dx / d) * r]);
  }
  // separate, equally wound quads leave no holes in tight bends
  for (let i = 0; i < n - 1; i++) addQuad(path, [left[i], left[i + 1], right[i + 1], right[i]]);
  for (const end of [0, n - 1]) {
    const r = Math.hypot(left[end][0] - right[end][0], left[end][1] - right[end][1]) / 2;
    if (r <= 0.5) continue;
    path.moveTo(p[end][0] + r, p[end][1]);
    // An end angle of 7 exceeds a full turn, so this is a whole circle, wound like the quads.
    path.arc(p[end][0], p[end][1], r, 0, 7);
  }
  return path;
}

/** The strokes that go round a form from corner to corner: thin towards the light, heavy on the shaded side. */
export function contourStrokes(shape: Shape): { points: Pt[]; brush: Brush }[] {
  const p = shape.p;
  if (!shape.closed) return [{ points: p, brush: {} }];
  const area = p.reduce((sum, [x, y], i) => sum + x * p[(i + 1) % p.length][1] - p[(i + 1) % p.length][0] * y, 0);
  // Makes the shading independent of the direction in which the points run.
  const side = area > 0 ? 1 : -1;
  // Going clockwise, the top edge gets about 0.57, the left 0.69, the right 1.15 and the bottom
  // 1.27.
  const w = (_: number, dir: number) => 0.92 + 0.42 * side * (Math.sin(dir) * 0.55 - Math.cos(dir) * 0.83);
  const corners = p.flatMap((point, i) => (point[2] ? [i] : []));
  if (corners.length === 0) {
    // Without corners the stroke starts at the upper left, where the line is thin, and runs three
    // points past its start to hide the join.
    const lit = p.reduce((best, [x, y], i) => (x + y * 1.2 < p[best][0] + p[best][1] * 1.2 ? i : best), 0);
    const ring = [...p.slice(lit), ...p.slice(0, lit + 1)];
    return [{ points: [...ring, ...ring.slice(1, 4)], brush: { head: 0.5, tail: 0.4, w } }];
  }
  return corners.map((from, k) => {
    const to = corners[(k + 1) % corners.length];
    // Wraps past the end of the list: of ten points, corners 7 and 2 give 7, 8, 9, 0, 1, 2. A
    // single corner gives the whole round.
    const points = to > from ? p.slice(from, to + 1) : [...p.slice(from), ...p.slice(0, to + 1)];
    return { points, brush: { head: 0.8, tail: 0.55, w } };
  });
}
