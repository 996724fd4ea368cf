import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import { rasterizeGroundSurface, type RasterRect, type RgbaPixels } from '../../combat-view/ground/surfaceRaster';
import { clamp, lerp } from '../../data/numbers';
import { remembered } from '../../data/remember';
import { valueNoise } from '../../data/noise';

/*
 * The land of the whole world as one endless picture: any rectangle of it can be made alone and fits its neighbours to the pixel, on
 * this thread or in a worker. No page and no tables in here: everything comes with the source.
 */

/** Everything on which the picture depends. */
export interface WorldRasterSource {
  readonly mapSize: number;
  /** Of every tile, row by row: the number of its ground among `materials`. */
  readonly material: Uint8Array;
  readonly materials: readonly GroundSurfaceConfig[];
  /** By their paths. */
  readonly textures: ReadonlyMap<string, RgbaPixels>;
  readonly seed: number;
  readonly blending: MaterialBlending;
}

/** How grounds run into each other; lengths in tiles. */
export interface MaterialBlending {
  readonly transitionRadius: number;
  readonly transitionWarp: number;
  readonly transitionNoiseScale: number;
  /** Between two points at which the blend is worked out. */
  readonly weightStepPx: number;
}

/** A rectangle in pixels counted from the world's north-west corner, at so many pixels a tile. */
export interface WorldRasterJob extends RasterRect {
  readonly key: string;
  readonly density: number;
}

/** How much of each ground a place shows, in tile corners. The weights add up to 1; beyond the edge the last tiles go on. */
export function sampleMaterials(source: WorldRasterSource, x: number, y: number, weights: Float32Array): void {
  const { mapSize, material, seed } = source;
  const { transitionNoiseScale: scale, transitionWarp: warp, transitionRadius: radius } = source.blending;
  const warpedX = x + (valueNoise(x / scale, y / scale, seed ^ 401) - 0.5) * warp * 2;
  const warpedY = y + (valueNoise(x / scale, y / scale, seed ^ 409) - 0.5) * warp * 2;
  const column = Math.floor(warpedX);
  const row = Math.floor(warpedY);
  weights.fill(0);
  let total = 0;
  for (let tileY = row - 1; tileY <= row + 1; tileY++) {
    for (let tileX = column - 1; tileX <= column + 1; tileX++) {
      const [offX, offY] = [warpedX - tileX - 0.5, warpedY - tileY - 0.5];
      const nearness = 1 - Math.sqrt(offX * offX + offY * offY) / radius;
      if (nearness <= 0) continue;
      const place = clamp(tileY, 0, mapSize - 1) * mapSize + clamp(tileX, 0, mapSize - 1);
      weights[material[place]!]! += nearness * nearness;
      total += nearness * nearness;
    }
  }
  for (let i = 0; i < weights.length; i++) weights[i]! /= total;
}

/** Each ground is painted over the whole rectangle, then they are mixed. Most rectangles have only one. */
export function rasterizeWorldChunk(source: WorldRasterSource, job: Omit<WorldRasterJob, 'key'>): RgbaPixels {
  const { originX, originY, width, height } = job;
  const lattice = weighMaterials(source, job);
  const layers = lattice.present.map((material) => ({ material, pixels: paintMaterial(source, job, material) }));
  if (layers.length === 1) return layers[0]!.pixels;

  const { step, left, top, columns, count, weights } = lattice;
  const data = new Uint8ClampedArray(width * height * 4);
  const sums = new Float32Array(3 * width);
  for (let row = 0; row < height; row++) {
    const down = (originY + row) / step;
    const above = (Math.floor(down) - top) * columns;
    const downShare = down - Math.floor(down);
    sums.fill(0);
    for (const { material, pixels } of layers) {
      let corner = -1;
      let [west, east] = [0, 0];
      for (let i = 0; i < width; i++) {
        const across = (originX + i) / step;
        const column = Math.floor(across);
        const next = (above + column - left) * count + material;
        if (next !== corner) {
          corner = next;
          west = lerp(weights[corner]!, weights[corner + columns * count]!, downShare);
          east = lerp(weights[corner + count]!, weights[corner + (columns + 1) * count]!, downShare);
        }
        const weight = lerp(west, east, across - column);
        if (weight === 0) continue;
        const from = (row * width + i) * 4;
        sums[3 * i]! += weight * pixels.data[from]!;
        sums[3 * i + 1]! += weight * pixels.data[from + 1]!;
        sums[3 * i + 2]! += weight * pixels.data[from + 2]!;
      }
    }
    for (let i = 0, to = row * width * 4; i < width; i++, to += 4) {
      data[to] = sums[3 * i]!;
      data[to + 1] = sums[3 * i + 1]!;
      data[to + 2] = sums[3 * i + 2]!;
      data[to + 3] = 255;
    }
  }
  return { width, height, data };
}

/** The blend at every few pixels of the whole world, so that all rectangles agree about it. */
function weighMaterials(source: WorldRasterSource, { originX, originY, width, height, density }: Omit<WorldRasterJob, 'key'>) {
  const step = source.blending.weightStepPx;
  const count = source.materials.length;
  const [left, top] = [Math.floor(originX / step), Math.floor(originY / step)];
  const columns = Math.ceil((originX + width) / step) - left + 1;
  const rows = Math.ceil((originY + height) / step) - top + 1;
  const weights = new Float32Array(columns * rows * count);
  const present = new Set<number>();
  for (let i = 0; i < columns * rows; i++) {
    const point = weights.subarray(i * count, (i + 1) * count);
    const x = ((left + (i % columns)) * step) / density;
    const y = ((top + Math.floor(i / columns)) * step) / density;
    sampleMaterials(source, x, y, point);
    for (let material = 0; material < count; material++) if (point[material]! > 0) present.add(material);
  }
  return { step, left, top, columns, count, weights, present: [...present] };
}

function paintMaterial(source: WorldRasterSource, job: Omit<WorldRasterJob, 'key'>, material: number): RgbaPixels {
  const config = { ...source.materials[material]!, pixelsPerHex: job.density };
  const repeat = config.textureSizeHex * job.density;
  const textures = config.variantIds.flatMap((path) => source.textures.get(path) ?? []);
  return rasterizeGroundSurface(
    textures.map((texture) => shrinkTo(texture, repeat)),
    config,
    source.seed,
    job,
  );
}

/** Seen from afar a texture is read from a smaller copy: single texels of the large one would flicker like sand. */
function shrinkTo(texture: RgbaPixels, side: number): RgbaPixels {
  let fitting = texture;
  while (fitting.width >= 2 * side && fitting.width > 1 && fitting.height > 1) fitting = halve(fitting);
  return fitting;
}

const halve = remembered(({ width, height, data }: RgbaPixels): RgbaPixels => {
  const half = { width: Math.floor(width / 2), height: Math.floor(height / 2) };
  const texels = new Uint8ClampedArray(half.width * half.height * 4);
  for (let to = 0; to < texels.length; to++) {
    const [texel, colour] = [Math.floor(to / 4), to % 4];
    const from = (2 * Math.floor(texel / half.width) * width + 2 * (texel % half.width)) * 4 + colour;
    texels[to] = (data[from]! + data[from + 4]! + data[from + width * 4]! + data[from + width * 4 + 4]!) / 4;
  }
  return { ...half, data: texels };
});
