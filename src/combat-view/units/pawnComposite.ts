import { LruMap } from '../../data/lruMap';
import { loadImage } from '../pictures';
import type { PawnLayer } from './pawnLayers';

/** A square of the pawn's canvas, in shares of the canvas's side. */
export interface PawnCut {
  readonly left: number;
  readonly top: number;
  readonly side: number;
}

export const wholeCanvas: PawnCut = { left: 0, top: 0, side: 1 };

/** A pawn's layers as one picture, kept for all who look the same: on the board, on the map and in the city. */
interface PawnCompositeEntry {
  /** A PNG as a data URL; null when it can't be made. */
  readonly promise: Promise<string | null>;
  /** The decoded picture, held so that the browser shows the URL at once. */
  image?: HTMLImageElement;
}

const composites = new LruMap<string, PawnCompositeEntry>(Infinity);
const layerImages = new Map<string, Promise<HTMLImageElement>>();
let builds: Promise<unknown> = Promise.resolve();

export const combatPawnCompositeKey = (layers: readonly PawnLayer[], resolution: number, cut = wholeCanvas): string =>
  [
    resolution,
    ...(cut === wholeCanvas ? [] : [[cut.left, cut.top, cut.side].join('@')]),
    ...layers.map(({ assetPath, zIndex, offsetX, offsetY, scale }) => [assetPath, zIndex, offsetX, offsetY, scale].join('@')),
  ].join('|');

/** Each request trims the shared cache to `maxEntries`. Composites are made one after another, so that none holds up a frame for long. */
export function getCombatPawnComposite(
  layers: readonly PawnLayer[],
  resolution: number,
  maxEntries: number,
  cut = wholeCanvas,
): Promise<string | null> {
  const key = combatPawnCompositeKey(layers, resolution, cut);
  const known = composites.get(key);
  if (known) return known.promise;
  const entry: PawnCompositeEntry = {
    promise: builds.then(async () => {
      const url = await composePawnLayers(layers, resolution, cut);
      if (url) entry.image = await loadImage(url).catch(() => undefined);
      // a picture that failed is tried again the next time
      else if (composites.peek(key) === entry) composites.delete(key);
      return url;
    }),
  };
  builds = entry.promise;
  composites.set(key, entry);
  composites.trim(maxEntries);
  return entry.promise;
}

/** The composite if it is already there. */
export const readyPawnComposite = (key: string): string | undefined => composites.peek(key)?.image?.src;

async function composePawnLayers(layers: readonly PawnLayer[], size: number, cut: PawnCut): Promise<string | null> {
  if (typeof document === 'undefined') return null;
  try {
    return (await drawPawnLayers(layers, size, cut)).toDataURL();
  } catch (error) {
    console.warn('[CombatPawn] Failed to build composite, keeping layered fallback.', error);
    return null;
  }
}

/** For canvases, which need no PNG: to encode one takes longer than all the rest. */
export async function drawPawnLayers(layers: readonly PawnLayer[], size: number, cut = wholeCanvas): Promise<HTMLCanvasElement> {
  const images = await Promise.all(layers.map(({ assetPath }) => loadCombatPawnLayer(assetPath)));
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = size;
  // it is painted once and read once: on its way through the graphics card it would take five times as long
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  context.imageSmoothingQuality = 'high';
  const whole = size / cut.side;
  context.translate(-cut.left * whole, -cut.top * whole);
  for (const [index, layer] of layers.entries()) drawCombatPawnLayer(context, images[index]!, layer, whole);
  return canvas;
}

/** A failed load is forgotten, so that a hiccup of the connection costs one picture once. */
export function loadCombatPawnLayer(assetPath: string): Promise<HTMLImageElement> {
  const known = layerImages.get(assetPath);
  if (known) return known;
  const image = loadImage(assetPath).catch((error: unknown) => {
    layerImages.delete(assetPath);
    throw new Error(`Failed to load combat pawn layer: ${assetPath}`, { cause: error });
  });
  layerImages.set(assetPath, image);
  return image;
}

function drawCombatPawnLayer(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  { offsetX, offsetY, scale }: PawnLayer,
  size: number,
): void {
  const width = Math.max(1, image.naturalWidth || image.width);
  const height = Math.max(1, image.naturalHeight || image.height);
  const fit = Math.min(size / width, size / height) * scale;
  const [drawnWidth, drawnHeight] = [width * fit, height * fit];
  const x = size / 2 + (offsetX * size) / 512;
  const y = size / 2 + (offsetY * size) / 512;
  context.drawImage(image, x - drawnWidth / 2, y - drawnHeight / 2, drawnWidth, drawnHeight);
}
