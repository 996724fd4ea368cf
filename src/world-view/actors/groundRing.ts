/*
 * Paints the ring under a figure once per colour and reuses that canvas for later figures. When
 * the tile size changes, the old stamp is stretched or shrunk until a new one may be painted: not
 * during a zoom, and only when `newStamps` allows it.
 */
import { drawStamp } from '../art/stamps';
import { pixelRatio } from '../art/pixelRatio';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import { actorSettings as settings } from './actorSettings';

/** By colour: there are four, and all are of one size. */
const rings = new Map<string, { readonly tileSize: number; readonly stamp: HTMLCanvasElement }>();

/** The shadow of a figure, with a rim in the colour of its side. */
export function drawGroundRing(
  { context, tileSize, isZooming, newStamps }: MapFrame,
  { x, y }: ScreenPoint,
  color: string,
): void {
  let ring = rings.get(color);
  // `take()` stands last, so it's asked only when a repaint is due. The first ring of a colour
  // doesn't wait for it, as there is nothing to stretch yet.
  if (!ring || (ring.tileSize !== tileSize && !isZooming && newStamps.take())) {
    ring = { tileSize, stamp: paintRing(tileSize, color) };
    rings.set(color, ring);
  }
  const { stamp } = ring;
  // A ring made for 40 px tiles and drawn at 60 px with a ratio of 2 gets the scale 60 / 40 / 2 =
  // 0.75.
  const scale = tileSize / ring.tileSize / pixelRatio();
  const [width, height] = [stamp.width * scale, stamp.height * scale];
  if (ring.tileSize === tileSize) drawStamp(context, stamp, x - width / 2, y - height / 2);
  else context.drawImage(stamp, x - width / 2, y - height / 2, width, height);
}

function paintRing(tileSize: number, color: string): HTMLCanvasElement {
  const ratio = pixelRatio();
  const [radiusX, radiusY] = [settings.ringRadiusX * tileSize, settings.ringRadiusY * tileSize];
  const stamp = document.createElement('canvas');
  // Doubling after `ceil` keeps the size even, so the centre falls between two pixels.
  stamp.width = 2 * Math.ceil((radiusX + settings.ringLinePx) * ratio);
  stamp.height = 2 * Math.ceil((radiusY + settings.ringLinePx) * ratio);
  const context = stamp.getContext('2d')!;
  context.translate(stamp.width / 2, stamp.height / 2);
  context.scale(ratio, ratio);
  context.ellipse(0, 0, radiusX, radiusY, 0, 0, 2 * Math.PI);
  context.fillStyle = settings.shadowColor;
  context.fill();
  context.strokeStyle = color;
  context.lineWidth = settings.ringLinePx;
  context.stroke();
  return stamp;
}
