import { createCanvas, type Canvas, type SKRSContext2D } from '@napi-rs/canvas';
import type { Mat, Relief } from './materials';
import { clamp, step } from './numbers';
import { boxOf, path2d, type Box, type Shape } from './shapes';

/** Pixels painted for each unit. */
export const FINE = 2;
/** From straight above, so that a mirrored figure is lit like the others. */
const LIGHT = [-0.14, -0.78, 0.61];

/** One form, rasterised and lit on a canvas of its own. */
export interface LitForm {
  /** Upper left corner in units; width and height in pixels. */
  left: number;
  top: number;
  w: number;
  h: number;
  mask: Float32Array;
  /** About 0 on flat ground, positive towards the light. */
  light: Float32Array;
  /** The mask blurred a little: falls off towards the edge. */
  rim: Float32Array;
  canvas: Canvas;
  context: SKRSContext2D;
}

/** Three passes of a running mean: close to a Gaussian of the given radius. */
function blur(source: Float32Array, w: number, h: number, radius: number): Float32Array {
  const r = Math.max(1, Math.round(radius / 1.9));
  const share = 1 / (2 * r + 1);
  const rows = new Float32Array(w * h);
  let from = source;
  for (let pass = 0; pass < 3; pass++) {
    const out = new Float32Array(w * h);
    for (let y = 0; y < h; y++) {
      const row = y * w;
      let sum = 0;
      for (let x = -r; x < w; x++) {
        if (x + r < w) sum += from[row + x + r];
        if (x - r - 1 >= 0) sum -= from[row + x - r - 1];
        if (x >= 0) rows[row + x] = sum * share;
      }
    }
    for (let x = 0; x < w; x++) {
      let sum = 0;
      for (let y = -r; y < h; y++) {
        if (y + r < h) sum += rows[(y + r) * w + x];
        if (y - r - 1 >= 0) sum -= rows[(y - r - 1) * w + x];
        if (y >= 0) out[y * w + x] = sum * share;
      }
    }
    from = out;
  }
  return from;
}

interface Field {
  heights: Float32Array;
  left: number;
  top: number;
  w: number;
  h: number;
}

function raiseBump({ heights, left, top, w, h }: Field, relief: Relief, [x0, y0]: number[]): void {
  const rx = relief.w * FINE;
  const ry = (relief.ry ?? relief.w) * FINE;
  const cx = (x0 - left) * FINE;
  const cy = (y0 - top) * FINE;
  for (let y = Math.max(0, (cy - 2.6 * ry) | 0); y < Math.min(h, cy + 2.6 * ry); y++)
    for (let x = Math.max(0, (cx - 2.6 * rx) | 0); x < Math.min(w, cx + 2.6 * rx); x++)
      heights[y * w + x] += relief.h * FINE * Math.exp(-(((x - cx) / rx) ** 2 + ((y - cy) / ry) ** 2));
}

/** Every segment of the line presses on a pixel by its nearness, so that bends show no seams. */
function raiseRidge({ heights, left, top, w, h }: Field, relief: Relief, path: Shape): void {
  const width = relief.w * FINE;
  const reach = width * 2.6;
  const points = path.p
    .filter((_, i, all) => i % 3 === 0 || i === all.length - 1)
    .map(([x, y]) => [(x - left) * FINE, (y - top) * FINE]);
  const segments = points.length - 1;
  const distance = new Float64Array(segments);
  const place = new Float64Array(segments);
  const box = boxOf(points);
  for (let y = Math.max(0, (box.top - reach) | 0); y < Math.min(h, box.bottom + reach); y++)
    for (let x = Math.max(0, (box.left - reach) | 0); x < Math.min(w, box.right + reach); x++) {
      let nearest = Infinity;
      for (let i = 0; i < segments; i++) {
        const [ax, ay] = points[i];
        const dx = points[i + 1][0] - ax;
        const dy = points[i + 1][1] - ay;
        const t = clamp(((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy || 1));
        distance[i] = (x - ax - t * dx) ** 2 + (y - ay - t * dy) ** 2;
        place[i] = (i + t) / segments;
        nearest = Math.min(nearest, distance[i]);
      }
      if (nearest > reach * reach) continue;
      let sum = 0;
      let press = 0;
      for (let i = 0; i < segments; i++) {
        const share = Math.exp((nearest - distance[i]) / (width * width * 0.4));
        sum += share;
        press += share * (relief.even ? 1 : step(0, 0.3, Math.min(place[i], 1 - place[i])));
      }
      heights[y * w + x] += ((relief.h * FINE * press) / sum) * Math.exp(-nearest / (width * width));
    }
}

function slopesToLight(heights: Float32Array, mask: Float32Array, w: number, h: number): Float32Array {
  const light = new Float32Array(w * h);
  for (let y = 0; y < h; y++)
    for (let x = 0; x < w; x++) {
      const i = y * w + x;
      if (!mask[i]) continue;
      const nx = (heights[x ? i - 1 : i] - heights[x < w - 1 ? i + 1 : i]) / 2;
      const ny = (heights[y ? i - w : i] - heights[y < h - 1 ? i + w : i]) / 2;
      light[i] = (nx * LIGHT[0] + ny * LIGHT[1] + LIGHT[2]) / Math.sqrt(nx * nx + ny * ny + 1) - LIGHT[2];
    }
  return light;
}

/** Lights a form as a body rounded at its edge, with its relief. `seen` is the part of the plane that the page shows. */
export function lightForm(shape: Shape, material: Mat, seen: Box): LitForm | undefined {
  const box = boxOf(shape.p);
  const small = Math.min(box.right - box.left, box.bottom - box.top);
  const bulge = material.bulge ?? 0.7;
  const room = (bulge === 0 ? 6 : 4) + (material.round ?? small / 3) * 1.1; // the blur needs room around the form
  const left = Math.floor(Math.max(seen.left - 160, box.left - room));
  const top = Math.floor(Math.max(seen.top - 160, box.top - room));
  const w = (Math.ceil(Math.min(seen.right + 160, box.right + room)) - left) * FINE;
  const h = (Math.ceil(Math.min(seen.bottom + 160, box.bottom + room)) - top) * FINE;
  if (w <= 0 || h <= 0) return undefined;

  const canvas = createCanvas(w, h);
  const context = canvas.getContext('2d');
  context.scale(FINE, FINE);
  context.translate(-left, -top);
  context.fill(path2d(shape));
  const pixels = context.getImageData(0, 0, w, h).data;
  const mask = new Float32Array(w * h);
  for (let i = 0; i < mask.length; i++) mask[i] = pixels[i * 4 + 3] / 255;

  const radius = (material.round ?? small / 3) * FINE;
  const heights = new Float32Array(w * h);
  if (bulge) {
    const wide = blur(mask, w, h, radius);
    const narrow = blur(mask, w, h, radius * 0.4);
    for (let i = 0; i < heights.length; i++) heights[i] = bulge * radius * (wide[i] * 2.1 + narrow[i] * 0.5);
  }
  const field = { heights, left, top, w, h };
  for (const relief of material.relief ?? []) {
    if (Array.isArray(relief.at)) raiseBump(field, relief, relief.at);
    else raiseRidge(field, relief, relief.at);
  }
  const rim = blur(mask, w, h, Math.min(6, small / 8) * FINE);
  return { left, top, w, h, mask, light: slopesToLight(heights, mask, w, h), rim, canvas, context };
}
