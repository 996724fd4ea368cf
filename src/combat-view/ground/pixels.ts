/*
 * Moves ground images between the DOM and plain RGBA bytes, so that the rasterizer can compute on
 * arrays and the board can draw the result. Both directions throw without a 2D context, and the
 * surface cache answers that by giving the ground up.
 */
import type { RgbaPixels } from './surfaceRaster';

/* Turns pictures into pixels, and pixels into canvases. */

/** The pixels of a picture, its longer side no more than `maxSide`. */
export function readPixels(picture: HTMLImageElement, maxSide = Infinity): RgbaPixels {
  const { naturalWidth, naturalHeight } = picture;
  // Never enlarges: 2048 by 1024 with a `maxSide` of 512 gives 0.25, so 512 by 256, while the
  // default `Infinity` gives 1.
  const scale = Math.min(1, maxSide / Math.max(naturalWidth, naturalHeight));
  const width = Math.max(1, Math.round(naturalWidth * scale));
  const height = Math.max(1, Math.round(naturalHeight * scale));
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('Ground texture context unavailable');
  context.drawImage(picture, 0, 0, width, height);
  return { width, height, data: context.getImageData(0, 0, width, height).data as Uint8ClampedArray<ArrayBuffer> };
}

export function toCanvas({ width, height, data }: RgbaPixels): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Ground chunk context unavailable');
  // `ImageData` throws unless `data` holds exactly four bytes for each pixel.
  context.putImageData(new ImageData(data, width, height), 0, 0);
  return canvas;
}
