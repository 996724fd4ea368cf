import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import { lerp, smoothstep } from '../../data/numbers';

/*
 * One kind of ground as an endless picture: its textures alternate in soft, crooked regions. Any rectangle of it can be made alone and
 * fits its neighbours to the pixel, on this thread or in a worker: no page, no tables, no memory between calls.
 */

export interface RgbaPixels {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8ClampedArray<ArrayBuffer>;
}

export interface RasterRect {
  readonly originX: number;
  readonly originY: number;
  readonly width: number;
  readonly height: number;
}

/** Folds an endless row of texels onto a texture, every second time backwards, so that it never ends in a seam. */
export function mirrorRepeatIndex(index: number, length: number): number {
  const period = 2 * length;
  const place = ((index % period) + period) % period;
  return place < length ? place : period - place - 1;
}

/** A fraction in [0, 1) of its own for each point, seed and purpose (`salt`). */
export function groundNoiseHash(x: number, y: number, seed: number, salt: number): number {
  let hash = Math.imul(x, 73856093) ^ Math.imul(y, 19349663) ^ Math.imul(seed ^ salt, 83492791);
  hash = Math.imul(hash ^ (hash >>> 16), 2246822519);
  return ((hash ^ (hash >>> 13)) >>> 0) / 4294967296;
}

function groundValueNoise(x: number, y: number, seed: number, salt: number): number {
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = smoothstep(x - left);
  return lerp(
    lerp(groundNoiseHash(left, top, seed, salt), groundNoiseHash(left + 1, top, seed, salt), across),
    lerp(groundNoiseHash(left, top + 1, seed, salt), groundNoiseHash(left + 1, top + 1, seed, salt), across),
    smoothstep(y - top),
  );
}

const reach = 2;
const side = 2 * reach + 1;
const centre = (side * side - 1) / 2;

/** The region points around the last sample: neighbouring samples mostly share them. One for each job. */
export interface RegionPointCache {
  x: number;
  y: number;
  readonly pointX: Float64Array;
  readonly pointY: Float64Array;
  readonly variant: Uint8Array;
  readonly distance: Float64Array;
}

const createRegionPointCache = (): RegionPointCache => ({
  x: Number.NaN,
  y: Number.NaN,
  pointX: new Float64Array(side * side),
  pointY: new Float64Array(side * side),
  variant: new Uint8Array(side * side),
  distance: new Float64Array(side * side),
});

/** `Math.hypot` guards against an overflow that can't happen here, and takes ten times as long. */
const distanceOf = (x: number, y: number): number => Math.sqrt(x * x + y * y);

/** How much of each texture shows at a point, which is given in hexes from the middle of the field. The weights add up to 1. */
export function sampleGroundVariantWeights(
  x: number,
  y: number,
  seed: number,
  config: GroundSurfaceConfig,
  weights: Float32Array,
  cache: RegionPointCache = createRegionPointCache(),
): void {
  const { regionSizeHex: region, blendWidthHex: blend, warpStrengthHex: warp } = config;
  const { edgeNoiseSizeHex: edge, edgeNoiseStrengthHex: fray } = config;
  const warpedX =
    x +
    (groundValueNoise(x / region, y / region, seed, 41) - 0.5) * warp * 2 +
    (groundValueNoise(x / edge, y / edge, seed, 47) - 0.5) * fray * 2;
  const warpedY =
    y +
    (groundValueNoise(x / region, y / region, seed, 43) - 0.5) * warp * 2 +
    (groundValueNoise(x / edge, y / edge, seed, 53) - 0.5) * fray * 2;
  fillRegionPoints(cache, Math.floor(warpedX / region), Math.floor(warpedY / region), seed, region, weights.length);

  const { pointX, pointY, variant, distance } = cache;
  let nearest = distanceOf(warpedX - pointX[centre]!, warpedY - pointY[centre]!);
  for (let i = 0; i < distance.length; i++) {
    const offX = Math.abs(warpedX - pointX[i]!);
    const offY = Math.abs(warpedY - pointY[i]!);
    // a point too far along one axis is too far altogether: most need no root
    const isTooFar = i !== centre && Math.max(offX, offY) - nearest >= blend;
    distance[i] = isTooFar ? Infinity : distanceOf(offX, offY);
    if (distance[i]! < nearest) nearest = distance[i]!;
  }

  weights.fill(0);
  let total = 0;
  for (let i = 0; i < distance.length; i++) {
    const share = smoothstep(Math.max(0, 1 - (distance[i]! - nearest) / blend));
    weights[variant[i]!]! += share;
    total += share;
  }
  for (let i = 0; i < weights.length; i++) weights[i]! /= total;
}

/** Every region has one point, somewhere near its middle, and one texture. */
function fillRegionPoints(cache: RegionPointCache, x: number, y: number, seed: number, region: number, variants: number): void {
  if (cache.x === x && cache.y === y) return;
  cache.x = x;
  cache.y = y;
  for (let i = 0; i < side * side; i++) {
    const [column, row] = [x - reach + (i % side), y - reach + Math.floor(i / side)];
    cache.pointX[i] = (column + 0.2 + 0.6 * groundNoiseHash(column, row, seed, 59)) * region;
    cache.pointY[i] = (row + 0.2 + 0.6 * groundNoiseHash(column, row, seed, 61)) * region;
    cache.variant[i] = Math.floor(groundNoiseHash(column, row, seed, 67) * variants);
  }
}

/** One rectangle of a ground, in pixels counted from the middle of the field. */
export function rasterizeGroundSurface(
  textures: readonly RgbaPixels[],
  config: GroundSurfaceConfig,
  seed: number,
  rect: RasterRect,
): RgbaPixels {
  const { originX, originY, width, height } = rect;
  const isWhole = ({ width, height, data }: RgbaPixels): boolean =>
    width >= 1 && height >= 1 && data.length === width * height * 4;
  if (textures.length !== config.variantIds.length || !textures.every(isWhole))
    throw new Error('Ground surface requires every configured RGBA texture');

  const lattice = weighLattice(config, seed, rect);
  const repeat = config.textureSizeHex * config.pixelsPerHex;
  const layers = textures.map((texture, variant) => ({
    texels: texture.data,
    stride: texture.width * 4,
    columns: foldAxis(originX, width, repeat, texture.width),
    rows: foldAxis(originY, height, repeat, texture.height),
    variant,
    scale: config.variantColorScales[variant]!,
  }));
  const data = new Uint8ClampedArray(width * height * 4);
  const sums = new Float64Array(width * 3);
  for (let row = 0; row < height; row++) {
    sums.fill(0);
    for (const layer of layers) addLayerRow(sums, layer, lattice, rect, row);
    let to = row * width * 4;
    for (let from = 0; from < sums.length; from += 3) {
      data[to++] = sums[from]!;
      data[to++] = sums[from + 1]!;
      data[to++] = sums[from + 2]!;
      data[to++] = 255;
    }
  }
  return { width, height, data };
}

/** The textures' weights, sampled every few pixels of the whole plane, so that all rectangles agree about them. */
interface WeightLattice {
  readonly step: number;
  readonly left: number;
  readonly top: number;
  readonly columns: number;
  readonly variants: number;
  readonly weights: Float32Array;
}

function weighLattice(config: GroundSurfaceConfig, seed: number, { originX, originY, width, height }: RasterRect): WeightLattice {
  const { weightStepPx: step, pixelsPerHex } = config;
  const [left, top] = [Math.floor(originX / step), Math.floor(originY / step)];
  const columns = Math.ceil((originX + width) / step) - left + 1;
  const rows = Math.ceil((originY + height) / step) - top + 1;
  const variants = config.variantIds.length;
  const weights = new Float32Array(columns * rows * variants);
  const cache = createRegionPointCache();
  for (let i = 0; i < columns * rows; i++) {
    const x = ((left + (i % columns)) * step) / pixelsPerHex;
    const y = ((top + Math.floor(i / columns)) * step) / pixelsPerHex;
    sampleGroundVariantWeights(x, y, seed, config, weights.subarray(i * variants, (i + 1) * variants), cache);
  }
  return { step, left, top, columns, variants, weights };
}

/** For each pixel along one side: the two texels between which it lies, and how far it is from the first to the second. */
interface TexelAxis {
  readonly near: Int32Array;
  readonly far: Int32Array;
  readonly share: Float64Array;
}

function foldAxis(origin: number, length: number, repeat: number, texels: number): TexelAxis {
  const axis = { near: new Int32Array(length), far: new Int32Array(length), share: new Float64Array(length) };
  for (let i = 0; i < length; i++) {
    const place = ((origin + i) / repeat) * texels;
    const texel = Math.floor(place);
    axis.near[i] = mirrorRepeatIndex(texel, texels);
    axis.far[i] = mirrorRepeatIndex(texel + 1, texels);
    axis.share[i] = place - texel;
  }
  return axis;
}

interface Layer {
  readonly texels: Uint8ClampedArray;
  readonly stride: number;
  readonly columns: TexelAxis;
  readonly rows: TexelAxis;
  readonly variant: number;
  readonly scale: { readonly red: number; readonly green: number; readonly blue: number };
}

/** Adds one texture to a row of pixels, one column of the lattice after another. Most columns don't show it at all and are skipped. */
function addLayerRow(sums: Float64Array, layer: Layer, lattice: WeightLattice, rect: RasterRect, row: number): void {
  const { step, weights, variants } = lattice;
  const { originX, width } = rect;
  const down = (rect.originY + row) / step;
  const above = (Math.floor(down) - lattice.top) * lattice.columns;
  const downShare = down - Math.floor(down);
  for (let from = 0; from < width;) {
    const column = Math.floor((originX + from) / step);
    const to = Math.min(width, (column + 1) * step - originX);
    const corner = (above + column - lattice.left) * variants + layer.variant;
    const below = corner + lattice.columns * variants;
    const left = lerp(weights[corner]!, weights[below]!, downShare);
    const right = lerp(weights[corner + variants]!, weights[below + variants]!, downShare);
    if (left > 0 || right > 0) {
      for (let i = from; i < to; i++) addTexel(sums, layer, row, i, lerp(left, right, (originX + i) / step - column));
    }
    from = to;
  }
}

function addTexel(
  sums: Float64Array,
  { texels, stride, columns, rows, scale }: Layer,
  row: number,
  i: number,
  weight: number,
): void {
  const near = columns.near[i]! * 4;
  const far = columns.far[i]! * 4;
  const share = columns.share[i]!;
  const upper = rows.near[row]! * stride;
  const lower = rows.far[row]! * stride;
  const rowShare = rows.share[row]!;
  const nearTop = upper + near;
  const farTop = upper + far;
  const nearBottom = lower + near;
  const farBottom = lower + far;
  // the share of each of the four texels is the same for all colours
  const b = share * (1 - rowShare) * weight;
  const d = share * rowShare * weight;
  const a = (1 - rowShare) * weight - b;
  const c = rowShare * weight - d;
  const to = i * 3;
  sums[to]! += scale.red * (a * texels[nearTop]! + b * texels[farTop]! + c * texels[nearBottom]! + d * texels[farBottom]!);
  sums[to + 1]! +=
    scale.green * (a * texels[nearTop + 1]! + b * texels[farTop + 1]! + c * texels[nearBottom + 1]! + d * texels[farBottom + 1]!);
  sums[to + 2]! +=
    scale.blue * (a * texels[nearTop + 2]! + b * texels[farTop + 2]! + c * texels[nearBottom + 2]! + d * texels[farBottom + 2]!);
}
