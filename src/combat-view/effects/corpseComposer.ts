/*
 * Builds one flat picture of a fallen fighter from its layers and keeps it by key, so later
 * requests reuse the same canvas. A request that finds no entry joins a promise chain, which
 * renders one picture at a time. Rendering loads the layers, lays out and draws the body, then
 * lays out the weapons against the body's pixels if the pose is projected. Both are toned, and the
 * ground, shadows, weapons and body are stacked in that order. Working canvases are collected in a
 * list and emptied at the end, whether rendering succeeds or fails.
 */
import { LruMap } from '../../data/lruMap';
import { hexYScale } from '../board/hexGeometry';
import { type Affine, combine, stretch } from './corpseGeometry';
import { type ChoosePlace, type CorpsePlan, layOutCorpse, type PlacedLayer } from './corpseLayout';
import { createCanvas, fittedSize, loadCorpseImage, loadCorpseLayerImage } from './corpsePictures';
import { type CorpseSpec, corpseSettings as settings } from './corpseSpec';
import { whenQuiet } from './quietTime';

/* The fallen as finished pictures: composed one after another while the page is quiet, kept for all battles. */

interface CorpseComposite {
  readonly promise: Promise<void>;
  /**
   * Stays undefined while the picture is in the queue, and also after a failed render, so a caller
   * must cope with its absence even once the promise has settled.
   */
  canvas?: HTMLCanvasElement;
}

const composites = new LruMap<string, CorpseComposite>(settings.maxCacheEntries);
/**
 * The tail of the queue: each new picture waits for this promise and then takes its place.
 */
let composing: Promise<unknown> = Promise.resolve();

/**
 * Two specs with the same key share one picture, so the key must differ wherever the drawn result
 * should differ.
 */
const corpseCompositeKey = ({ key }: CorpseSpec, pawnArtSize: number): string =>
  `${settings.compositeResolution}|${pawnArtSize}|${key}`;

/**
 * The entry of a picture; its canvas is there once the picture is finished. The first request starts it, and only the `onReady` of that
 * request is called.
 */
export function corpseComposite(spec: CorpseSpec, pawnArtSize: number, onReady: () => void): CorpseComposite {
  const key = corpseCompositeKey(spec, pawnArtSize);
  const known = composites.get(key);
  if (known) return known;
  const entry: CorpseComposite = {
    promise: composing.then(async () => {
      entry.canvas = await renderCorpseComposite(spec, pawnArtSize);
      if (entry.canvas) onReady();
    }),
  };
  composing = entry.promise;
  // Stored before the render has begun, so a second request for the same key finds this entry and
  // doesn't queue the work again.
  composites.set(key, entry);
  return entry;
}

async function renderCorpseComposite(spec: CorpseSpec, pawnArtSize: number): Promise<HTMLCanvasElement | undefined> {
  const scratch: HTMLCanvasElement[] = [];
  try {
    // The ground comes first and the rest keep the order of `spec.layers`, with undefined for a
    // picture that didn't load. The layout matches pictures to layers by index, so gaps must not
    // be filtered out here.
    const [ground, ...pictures] = await Promise.all([
      settings.groundAssetPath ? loadCorpseImage(settings.groundAssetPath) : undefined,
      ...spec.layers.map(loadCorpseLayerImage),
    ]);
    if (!pictures.some(Boolean)) return undefined;
    await whenQuiet();
    const size = settings.compositeResolution;
    const open = (): CanvasRenderingContext2D => {
      const context = createCanvas(size).getContext('2d', { willReadFrequently: true })!;
      context.imageSmoothingQuality = 'high';
      scratch.push(context.canvas);
      return context;
    };
    const body = open();
    const covering = (plan: CorpsePlan): void => drawLayers(body, open(), plan.body, plan.bodyProjection);
    const isProjected = settings.presentationMode !== 'original_pose';
    // The first layout serves the body, whose place doesn't depend on the weapons. Only when the
    // body has been drawn can `placeInSight` read which pixels it covers, so the projected modes
    // need a second layout.
    const flat = layOutCorpse(spec, pictures, ground?.footprint, pawnArtSize);
    covering(flat);
    const plan = isProjected
      ? layOutCorpse(spec, pictures, ground?.footprint, pawnArtSize, placeInSight(body.canvas, flat.equipmentProjection))
      : flat;
    await whenQuiet();
    const equipment = open();
    drawLayers(equipment, open(), plan.equipment, plan.equipmentProjection);
    // Toning leaves alpha as it is, so the silhouette taken from the body below has the same shape
    // either way. The ground is drawn later and stays untoned.
    for (const context of [body, equipment]) tone(context, spec);
    await whenQuiet();

    const composite = open();
    composite.globalAlpha = settings.opacity;
    if (ground && plan.ground) {
      composite.save();
      composite.globalAlpha *= settings.groundOpacity;
      drawTransformed(composite, ground.image, plan.ground, hexYScale);
      composite.restore();
    }
    // The silhouette is taken from the body alone, so the weapons cast no shadow.
    drawShadows(composite, silhouetteOf(body.canvas, open()), plan, pawnArtSize);
    composite.drawImage(equipment.canvas, 0, 0);
    composite.drawImage(body.canvas, 0, 0);
    // Taken off the list because the `finally` block sets every canvas in it to zero size, which
    // would wipe the result.
    scratch.splice(scratch.indexOf(composite.canvas), 1);
    return composite.canvas;
  } catch (error) {
    console.warn('[CombatCorpse] Failed to compose corpse layers.', error);
    return undefined;
  } finally {
    // web views keep the memory of a canvas until it has no size
    for (const canvas of scratch) canvas.width = canvas.height = 0;
  }
}

/** Draws a picture, fitted into the pawn's canvas and centred, and transformed by a matrix of that canvas. */
function drawTransformed(
  context: CanvasRenderingContext2D,
  image: PlacedLayer['picture']['image'],
  matrix: Affine,
  projection: number,
) {
  const side = context.canvas.width;
  const unit = side / settings.sourceSize;
  const [width, height] = fittedSize(image, settings.sourceSize);
  // Applied from right to left: the layer's matrix in source units about the middle, then scaling
  // and flattening, then the shift to the canvas middle. If side were 512, sourceSize 1024 and
  // projection 0.5, the point (100, 40) would land at (256 + 50, 256 + 10) = (306, 266).
  context.setTransform(...combine([1, 0, 0, 1, side / 2, side / 2], stretch(unit, unit * projection), matrix));
  context.drawImage(image, -width / 2, -height / 2, width, height);
  context.resetTransform();
}

function drawLayers(
  context: CanvasRenderingContext2D,
  scratch: CanvasRenderingContext2D,
  layers: readonly PlacedLayer[],
  projection: number,
): void {
  const side = context.canvas.width;
  for (const { picture, placement, matrix } of layers) {
    context.globalAlpha = placement.opacity;
    if (placement.brightness >= 1) {
      drawTransformed(context, picture.image, matrix, projection);
      continue;
    }
    // Darkening needs a canvas of its own: done directly on the target, it would also darken the
    // layers that are already there.
    scratch.clearRect(0, 0, side, side);
    drawTransformed(scratch, picture.image, matrix, projection);
    scratch.globalCompositeOperation = 'source-atop';
    // Black is laid over the picture's own pixels only. A brightness of 0.7 gives black at 0.3,
    // which takes a channel from 200 to 140.
    scratch.fillStyle = `rgba(0, 0, 0, ${1 - placement.brightness})`;
    scratch.fillRect(0, 0, side, side);
    // Without this reset the next picture would be drawn with `source-atop` onto an empty canvas
    // and leave nothing.
    scratch.globalCompositeOperation = 'source-over';
    context.drawImage(scratch.canvas, 0, 0);
  }
  context.globalAlpha = 1;
}

/** Pales and darkens by hand: filters of a canvas are missing in older web views. */
function tone(context: CanvasRenderingContext2D, { saturation: s, brightness }: CorpseSpec): void {
  const side = context.canvas.width;
  const image = context.getImageData(0, 0, side, side);
  const { data } = image;
  for (let i = 0; i < data.length; i += 4) {
    if (data[i + 3] === 0) continue;
    const [red, green, blue] = [data[i]!, data[i + 1]!, data[i + 2]!];
    // The weights add up to 1, so a grey pixel keeps its tone. With saturation 0.5 and brightness
    // 0.8, (200, 100, 50) has a grey share of 58.85 and becomes about (127, 87, 67).
    const grey = (0.213 * red + 0.715 * green + 0.072 * blue) * (1 - s);
    data[i] = (grey + s * red) * brightness;
    data[i + 1] = (grey + s * green) * brightness;
    data[i + 2] = (grey + s * blue) * brightness;
  }
  context.putImageData(image, 0, 0);
}

function silhouetteOf(body: HTMLCanvasElement, context: CanvasRenderingContext2D): HTMLCanvasElement {
  context.drawImage(body, 0, 0);
  // The fill survives only where the body is painted and takes over its alpha, so soft edges stay
  // soft. The context must be empty beforehand.
  context.globalCompositeOperation = 'source-in';
  context.fillStyle = settings.contactShadowColor;
  context.fillRect(0, 0, context.canvas.width, context.canvas.height);
  return context.canvas;
}

/** A wide soft shadow, then a short hard one. */
function drawShadows(
  context: CanvasRenderingContext2D,
  silhouette: HTMLCanvasElement,
  { offset }: CorpsePlan,
  pawnArtSize: number,
): void {
  const side = context.canvas.width;
  const unit = side / pawnArtSize;
  // The canvas row of the body's spot on the ground. The offset is in source units on the
  // unflattened ground, hence `hexYScale`.
  const groundLine = side / 2 + (offset.y * hexYScale * side) / settings.sourceSize;
  const draw = (opacity: number, blurPx: number, offsetYPx: number, yScale: number): void => {
    context.save();
    // The opacity is shared among 17 copies: one in the middle and two rings of eight.
    context.globalAlpha *= opacity / softCopies.length;
    context.translate(0, groundLine + offsetYPx * unit);
    context.scale(1, yScale);
    // Drawing from `-groundLine` makes the squash work about that line: with a yScale of 0.5, a
    // pixel 100 above it ends 50 above, before the offset is added.
    for (const [x, y] of softCopies) context.drawImage(silhouette, x * blurPx * unit, y * blurPx * unit - groundLine);
    context.restore();
  };
  draw(settings.castShadowOpacity, settings.castShadowBlurPx, settings.castShadowOffsetYPx, settings.castShadowYScale);
  draw(settings.contactShadowOpacity, settings.contactShadowBlurPx, settings.contactShadowOffsetYPx, 1);
}

/** A shape drawn faintly at each of these offsets has a blurred edge. */
const softCopies: readonly (readonly [number, number])[] = [
  [0, 0],
  ...[0.8, 1.6].flatMap((radius) =>
    Array.from({ length: 8 }, (_, step): readonly [number, number] => {
      // Adding the radius turns the rings to 36° and 72°, so their copies don't lie on the same
      // spokes.
      const angle = ((step + radius) * Math.PI) / 4;
      return [Math.cos(angle) * radius, Math.sin(angle) * radius];
    }),
  ),
];

/** Lays each weapon where enough of it shows beside the body and what was laid down before. */
function placeInSight(body: HTMLCanvasElement, projection: number): ChoosePlace {
  const side = settings.equipmentProbeResolution;
  const probe = createCanvas(side).getContext('2d', { willReadFrequently: true })!;
  const read = (): Uint8ClampedArray => probe.getImageData(0, 0, side, side).data.filter((_, place) => place % 4 === 3);
  probe.drawImage(body, 0, 0, side, side);
  // Opacity per pixel of all that has been laid down so far. It grows with each call of the
  // returned function, so the order of calls decides which weapon gets the free space.
  let cover = read();
  return (picture, places) => {
    const seen = places.map((place) => {
      probe.clearRect(0, 0, side, side);
      drawTransformed(probe, picture.image, place, projection);
      const alpha = read();
      const area = alpha.reduce((sum, value) => sum + value, 0);
      // Alpha 200 under a cover of 51 counts as 200 × 0.8 = 160.
      const visible = alpha.reduce((sum, value, pixel) => sum + value * (1 - cover[pixel]! / 255), 0);
      return { place, alpha, area, visible, isSeen: area > 0 && visible / area >= settings.equipmentExposureTarget };
    });
    // A place that shows enough beats one that doesn't. Among the former the larger area wins,
    // since places near the edge may shrink the weapon; among the latter, the larger visible part.
    // A tie keeps the earlier place, and the list must not be empty.
    const best = seen.reduce((kept, next) => {
      if (next.isSeen !== kept.isSeen) return next.isSeen ? next : kept;
      const isBetter = next.isSeen ? next.area > kept.area : next.visible > kept.visible;
      return isBetter ? next : kept;
    });
    // Two layers let through the product of their gaps: cover 51 and alpha 51 give 255 − 204 ×
    // 0.8, about 92.
    cover = cover.map((value, pixel) => 255 - (255 - value) * (1 - best.alpha[pixel]! / 255));
    return best.place;
  };
}
