/*
 * Loads the picture of a map actor, draws it at changing sizes and tells whether a point touches
 * it. A picture comes from a file or is composed of pawn layers; both ways end in `#take`, which
 * stores it and reads a coarse opacity mask from it. Drawing uses a stamp, a copy scaled to the
 * exact size on screen, and falls back to stretching while there is none. Touch tests use the mask
 * alone. Composed figures are shared through a module-wide cache, whereas each image owns its mask
 * and stamp.
 */
import type { PawnLayer } from '../../combat-view/units/pawnLayers';
import { combatPawnCompositeKey, drawPawnLayers } from '../../combat-view/units/pawnComposite';
import { LruMap } from '../../data/lruMap';
import { loadImage } from '../../combat-view/pictures';
import { pixelRatio } from '../art/pixelRatio';
import { drawStamp } from '../art/stamps';
import type { MapFrame } from '../mapFrame';
import { actorSettings } from './actorSettings';
import { wholePicture, type Rect } from './rects';

const { hitSamplePx: samples, textureHitAlpha: inkAlpha } = actorSettings;

const figures = new LruMap<string, Promise<HTMLCanvasElement>>(actorSettings.compositeCacheEntries);

/** Figures are kept when the map closes, so that the next one needn't draw them again. */
export function composeFigure(layers: readonly PawnLayer[]): Promise<HTMLCanvasElement> {
  const key = combatPawnCompositeKey(layers, actorSettings.compositeResolution);
  const known = figures.get(key);
  if (known) return known;
  const figure = drawPawnLayers(layers, actorSettings.compositeResolution);
  // The promise is stored before it settles, so images that ask for the same figure meanwhile
  // share one drawing.
  figures.set(key, figure);
  // A failure isn't kept, so the next request tries again.
  figure.catch(() => figures.delete(key));
  return figure;
}

/** The picture of a figure or camp, small enough for the map, and where on it there is something to touch. */
export class ActorImage {
  isFailed = false;
  /** What of the picture is visible, in shares of its sides. */
  ink: Rect = wholePicture;
  #picture: CanvasImageSource | undefined;
  /** How opaque each of its samples is. */
  #mask: Uint8Array | undefined;
  /** The picture, a square, at the size in which it was drawn last. */
  #stamp: HTMLCanvasElement | undefined;
  /**
   * Its signal also marks the image as closed for loads that are still under way. It is never
   * renewed, so a closed image can't be loaded again.
   */
  readonly #closing = new AbortController();

  get isLoaded(): boolean {
    return this.#picture !== undefined;
  }

  get isPending(): boolean {
    return !this.isLoaded && !this.isFailed;
  }

  async load(path: string, size: number, onChange: () => void): Promise<void> {
    await this.#take(
      loadImage(path, this.#closing.signal).then((image) => shrink(image, size)),
      onChange,
    );
  }

  async loadFigure(layers: readonly PawnLayer[], onChange: () => void): Promise<void> {
    await this.#take(composeFigure(layers), onChange);
  }

  async #take(coming: Promise<CanvasImageSource>, onChange: () => void): Promise<void> {
    const { signal } = this.#closing;
    try {
      const picture = await coming;
      // `close()` ran before there was a picture to release, so it is released here, and
      // `onChange` isn't called.
      if (signal.aborted) return release(picture);
      this.#picture = picture;
      this.#readMask(picture);
    } catch (error) {
      if (signal.aborted) return;
      this.isFailed = true;
      console.warn('[WorldMapActors]', error);
    }
    onChange();
  }

  #readMask(picture: CanvasImageSource): void {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = samples;
    const context = canvas.getContext('2d', { willReadFrequently: true });
    // Without a mask `isTouched` accepts every point.
    if (!context) return;
    context.drawImage(picture, 0, 0, samples, samples);
    const { data } = context.getImageData(0, 0, samples, samples);
    // Each pixel has four bytes, of which the last is its opacity.
    this.#mask = Uint8Array.from({ length: samples * samples }, (_, index) => data[index * 4 + 3]!);
    this.ink = inkOf(this.#mask);
  }

  draw({ context, isZooming, newStamps }: MapFrame, { x, y, width }: Rect): void {
    if (!this.#picture) return;
    // In device pixels, and at least 1, because a canvas without a size can't be drawn.
    const side = Math.max(1, Math.round(width * pixelRatio()));
    const isFitting = this.#stamp?.width === side;
    // `take()` is asked last, so only an image that really needs a new stamp asks for one. During
    // a zoom the size changes constantly, and the old stamp is stretched instead.
    if (!isFitting && !isZooming && newStamps.take()) this.#stamp = scaled(this.#picture, side);
    if (this.#stamp?.width === side) return drawStamp(context, this.#stamp, x, y);
    // A stamp enlarged to more than twice its size would look blurred. One of 40 pixels still
    // serves for a side of 80, but for 100 the full picture is drawn.
    const isCoarse = !this.#stamp || 2 * this.#stamp.width < side;
    context.drawImage(isCoarse ? this.#picture : this.#stamp!, x, y, width, width);
  }

  /** Something of the picture, drawn into `rect`, lies within `padding` of the point. */
  isTouched(rect: Rect, x: number, y: number, padding: number): boolean {
    if (!this.#mask) return true;
    const column = Math.floor(((x - rect.x) / rect.width) * samples);
    const row = Math.floor(((y - rect.y) / rect.height) * samples);
    // The padding becomes a number of samples, rounded up. If there were 32 samples over a width
    // of 64, a padding of 4 would reach 2 samples to each side. The bounds of the loops keep the
    // search on the mask when the point lies outside the picture.
    const reach = Math.ceil((padding / rect.width) * samples);
    for (let v = Math.max(0, row - reach); v <= Math.min(samples - 1, row + reach); v++)
      for (let u = Math.max(0, column - reach); u <= Math.min(samples - 1, column + reach); u++)
        if (this.#mask[v * samples + u]! >= inkAlpha) return true;
    return false;
  }

  close(): void {
    this.#closing.abort();
    release(this.#picture);
    this.#picture = undefined;
    this.#mask = undefined;
    this.#stamp = undefined;
  }
}

function release(picture: CanvasImageSource | undefined): void {
  // Only bitmaps have `close`. Composed figures are canvases, so they pass through untouched and
  // stay usable in the cache.
  if (picture && 'close' in picture) picture.close();
}

/**
 * If no bitmap can be made, the image itself is used at its full size.
 */
const shrink = (image: HTMLImageElement, size: number): Promise<CanvasImageSource> =>
  createImageBitmap(image, { resizeWidth: size, resizeHeight: size, resizeQuality: 'high' }).catch(() => image);

/** Shrinking at high quality is too slow for every frame, so the result is kept. */
function scaled(picture: CanvasImageSource, side: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = side;
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, side, side);
  return canvas;
}

function inkOf(mask: Uint8Array): Rect {
  // Starts inside out, so the first visible sample sets all four edges.
  let [left, top, right, bottom] = [samples, samples, -1, -1];
  for (const [index, alpha] of mask.entries()) {
    if (alpha < inkAlpha) continue;
    const [column, row] = [index % samples, Math.floor(index / samples)];
    [left, top] = [Math.min(left, column), Math.min(top, row)];
    [right, bottom] = [Math.max(right, column), Math.max(bottom, row)];
  }
  // Nothing was visible enough: the whole picture stands in for a rect of negative size.
  if (right < 0) return wholePicture;
  // The edges are inclusive, hence the 1. With 10 samples, ink in columns 2 to 5 gives x 0.2 and
  // width 0.4.
  return { x: left / samples, y: top / samples, width: (right - left + 1) / samples, height: (bottom - top + 1) / samples };
}
