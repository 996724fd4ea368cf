/*
 * Paints circles, polygons, lines and glows straight onto a canvas context. A painter starts a new
 * path through `traceCircle` or `trace`, sets its own colour and width, then fills or strokes; it
 * needs no style set beforehand, but leaves its own behind. Lengths and line widths go through the
 * context's current transform, so a caller that has scaled it gives them in scaled units.
 */
import type { ScreenPoint } from '../mapFrame';

/* Small shapes that the signs of the map are made of. Points are in pixels. */

type Point = readonly [x: number, y: number];
type Context = CanvasRenderingContext2D;

function traceCircle(context: Context, x: number, y: number, radius: number): void {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
}

export function fillCircle(context: Context, x: number, y: number, radius: number, color: string): void {
  traceCircle(context, x, y, radius);
  context.fillStyle = color;
  context.fill();
}

export function strokeCircle(context: Context, x: number, y: number, radius: number, color: string, width: number): void {
  traceCircle(context, x, y, radius);
  context.strokeStyle = color;
  context.lineWidth = width;
  context.stroke();
}

/**
 * On an empty path the first `lineTo` acts as a `moveTo`. The path stays open: a fill closes it by
 * itself, a stroke only after `closePath`.
 */
function trace(context: Context, points: readonly Point[]): void {
  context.beginPath();
  for (const [x, y] of points) context.lineTo(x, y);
}

export function fillPolygon(context: Context, points: readonly Point[], color: string): void {
  trace(context, points);
  context.fillStyle = color;
  context.fill();
}

export function strokePolygon(context: Context, points: readonly Point[], color: string, width: number): void {
  trace(context, points);
  context.closePath();
  context.strokeStyle = color;
  context.lineWidth = width;
  context.stroke();
}

export function strokeLine(context: Context, from: Point, to: Point, color: string, width: number): void {
  trace(context, [from, to]);
  context.strokeStyle = color;
  context.lineWidth = width;
  context.stroke();
}

interface Glow {
  readonly inner: number;
  readonly outer: number;
  /** How far it is painted, if not to its outer edge. */
  readonly reach?: number;
  readonly stops: readonly (readonly [place: number, color: string])[];
}

/**
 * Place 0 lies at `inner` and place 1 at `outer`. Within `inner` the first colour holds, so the
 * middle is painted too.
 */
export function drawGlow(context: Context, { x, y }: ScreenPoint, { inner, outer, reach = outer, stops }: Glow): void {
  const light = context.createRadialGradient(x, y, inner, x, y, outer);
  for (const [place, color] of stops) light.addColorStop(place, color);
  traceCircle(context, x, y, reach);
  context.fillStyle = light;
  context.fill();
}
