/*
 * Loads the pictures for a corpse's layers and measures the painted part of each. Every variant
 * passes through one cache of promises, so requests for a cached key share a load. A layer's own
 * picture may have its background cleared or be confined to the living pawn's shape; if none
 * results, the living picture steps in and is marked as a fallback. Failures travel as undefined
 * rather than as errors, which is what triggers both the fallback and the removal from the cache.
 */
import { LruMap } from '../../data/lruMap';
import { loadCombatPawnLayer } from '../units/pawnComposite';
import { emptyFootprint, type Footprint, measureFootprint } from './corpseGeometry';
import type { CorpsePicture } from './corpseLayout';
import { type CorpseLayer, corpseSettings as settings } from './corpseSpec';
import { whenQuiet } from './quietTime';

/* The pictures of which the fallen are made, each measured once. */

const size = settings.sourceSize;
type Loading = Promise<CorpsePicture | undefined>;
const pictures = new LruMap<string, Loading>(settings.maxImageCacheEntries);

/** A failed load is forgotten, so that the next request tries again. */
function remember(key: string, load: () => Loading): Loading {
  const known = pictures.get(key);
  if (known) return known;
  const loading = load();
  // The promise is stored, not the picture, so requests made during loading wait for the same
  // result.
  pictures.set(key, loading);
  void loading.then((picture) => picture ?? pictures.delete(key));
  return loading;
}

export const loadCorpseImage = (path: string): Loading =>
  remember(path, async () => {
    const image = await loadCombatPawnLayer(path).catch(() => undefined);
    if (!image) return undefined;
    await whenQuiet();
    return { image, footprint: onCanvas((context) => drawFitted(context, image), measure) };
  });

/** The layer's own picture for a corpse, else that of the living pawn. */
export async function loadCorpseLayerImage(layer: CorpseLayer): Loading {
  const { assetPath, fallbackAssetPath } = layer;
  // With equal paths the living picture is the intended one, so it isn't marked as a fallback.
  if (assetPath === fallbackAssetPath) return loadCorpseImage(assetPath);
  const own = await loadOwnImage(layer);
  if (own) return own;
  const living = await loadCorpseImage(fallbackAssetPath);
  // The mark goes on a copy, because the cached object is shared with layers that may want this
  // picture as their own.
  return living && { ...living, isFallback: true };
}

function loadOwnImage({ assetPath, fallbackAssetPath, useOriginalAlpha, stripNeutralBackground }: CorpseLayer): Loading {
  // The prefixes keep the altered variants apart from the plain picture, which is cached under its
  // bare path. Stripping takes precedence over the original alpha.
  if (stripNeutralBackground) return remember(`neutral-background:${assetPath}`, () => loadStripped(assetPath));
  if (!useOriginalAlpha) return loadCorpseImage(assetPath);
  return remember(`original-alpha:${assetPath}:${fallbackAssetPath}`, () => loadWithin(assetPath, fallbackAssetPath));
}

async function loadStripped(path: string): Loading {
  const picture = await loadCorpseImage(path);
  if (!picture) return undefined;
  const image = createCanvas(size);
  const context = image.getContext('2d', { willReadFrequently: true })!;
  drawFitted(context, picture.image);
  const pixels = clearNeutral(context);
  const isBlank = !pixels.some((value, place) => place % 4 === 3 && value > settings.footprintAlphaThreshold);
  // A picture with nothing left above the threshold counts as failed, so the layer falls back to
  // the living one. Otherwise it is measured anew, since clearing the background changes the
  // outline.
  return isBlank ? undefined : { image, footprint: measure(context) };
}

/** The dead face, painted only where the living head is. */
async function loadWithin(path: string, livingPath: string): Loading {
  const [own, living] = await Promise.all([loadCorpseImage(path), loadCorpseImage(livingPath)]);
  if (!own || !living) return undefined;
  const image = createCanvas(size);
  const context = image.getContext('2d')!;
  drawFitted(context, living.image);
  // The living picture lends only its shape: new paint lands where it has pixels and its alpha
  // stays. That is why its footprint can be returned below without measuring.
  context.globalCompositeOperation = 'source-atop';
  onCanvas(
    (scratch) => {
      drawFitted(scratch, own.image);
      clearNeutral(scratch);
    },
    ({ canvas }) => context.drawImage(canvas, 0, 0),
  );
  return { image, footprint: living.footprint };
}

export function createCanvas(side: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = side;
  return canvas;
}

/** One canvas serves all measuring. */
let shared: CanvasRenderingContext2D | null = null;

/**
 * `read` must take all it needs before it returns, since the next call clears the canvas. Neither
 * callback may wait for something or call `onCanvas` itself.
 */
function onCanvas<Result>(
  draw: (context: CanvasRenderingContext2D) => void,
  read: (context: CanvasRenderingContext2D) => Result,
): Result {
  shared ??= createCanvas(size).getContext('2d', { willReadFrequently: true })!;
  shared.clearRect(0, 0, size, size);
  draw(shared);
  return read(shared);
}

function drawFitted(context: CanvasRenderingContext2D, image: CorpsePicture['image']): void {
  const [width, height] = fittedSize(image, size);
  context.drawImage(image, (size - width) / 2, (size - height) / 2, width, height);
}

/** As large as the picture can be in a square of this side. */
export function fittedSize(image: CorpsePicture['image'], side: number): readonly [width: number, height: number] {
  // A reported size of 0 counts as 1, which avoids a division by zero. A picture of 300 × 600 in a
  // square of 1000 gets the factor 1.67 and becomes 500 × 1000, so small pictures are enlarged.
  const [width, height] = [Math.max(1, image.width), Math.max(1, image.height)];
  const fit = Math.min(side / width, side / height);
  return [width * fit, height * fit];
}

function measure(context: CanvasRenderingContext2D): Footprint {
  // Reading pixels throws if the canvas holds an image from another origin without permission. The
  // picture can still be drawn, so it is treated as filling its square.
  try {
    return measureFootprint(context.getImageData(0, 0, size, size).data, size, settings.footprintAlphaThreshold);
  } catch {
    return emptyFootprint(size);
  }
}

/** Makes the light grey background of some pictures transparent. */
function clearNeutral(context: CanvasRenderingContext2D): Uint8ClampedArray {
  const image = context.getImageData(0, 0, size, size);
  const { data } = image;
  for (let i = 0; i < data.length; i += 4) {
    const [red, green, blue] = [data[i]!, data[i + 1]!, data[i + 2]!];
    const darkest = Math.min(red, green, blue);
    // Light and nearly colourless pixels go. If the limits were a minimum of 200 and a spread of
    // 12, (230, 228, 225) would vanish, while (230, 200, 190) would stay for its darkest channel
    // and its spread of 40.
    const isNeutral = Math.max(red, green, blue) - darkest <= settings.overrideNeutralMaxChannelSpread;
    if (darkest >= settings.overrideNeutralMinimum && isNeutral) data[i + 3] = 0;
  }
  context.putImageData(image, 0, 0);
  // Returned after the change, which saves the caller a second read of the canvas.
  return data;
}
