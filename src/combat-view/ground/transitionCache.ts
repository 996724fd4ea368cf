import { hexKey } from '../../combat/rules/hex';
import { LruMap } from '../../data/lruMap';
import type { TerrainRenderCell } from '../board/cells';
import { axialToPixel, hexRadius, hexYScale } from '../board/hexGeometry';
import type { GroundSurface, GroundWorkshop } from './surfaceCache';
import { type BlendedHex, buildTransitionMasks, type GroundTransitionSettings, type HexTransitionField } from './transitionField';

type Masks = readonly Uint8ClampedArray<ArrayBuffer>[];

/** The side of the square around a hex, in board units. */
const tileSpan = 2 * hexRadius;

/** The side of a tile in pixels: halved until the tiles of the whole battlefield fit the cache. */
export function fitTileSide(count: number, { maxTilePixels, cacheTiles, cacheUsageRatio }: GroundTransitionSettings): number {
  const budget = cacheTiles * maxTilePixels ** 2 * cacheUsageRatio;
  let side = maxTilePixels;
  while (side > 1 && count * side ** 2 > budget) side = Math.max(1, Math.floor(side / 2));
  return side;
}

/** The blends of one battlefield: a picture for every hex whose ground runs into its neighbour's. */
export class GroundTransitionCache {
  readonly #blended: ReadonlyMap<string, BlendedHex>;
  readonly #field: HexTransitionField;
  readonly #surfaces: ReadonlyMap<string, GroundSurface>;
  readonly #settings: GroundTransitionSettings;
  readonly #workshop: GroundWorkshop;
  readonly #workerField: string | undefined;
  /** Kept until their tile is made. */
  readonly #masks = new Map<string, Masks | 'pending'>();
  readonly #tiles: LruMap<string, HTMLCanvasElement>;
  readonly #tileLimit: number;
  readonly #layer = document.createElement('canvas');
  readonly #mask = document.createElement('canvas');
  #hasFailed = false;

  constructor(
    hexes: readonly BlendedHex[],
    field: HexTransitionField,
    surfaces: ReadonlyMap<string, GroundSurface>,
    settings: GroundTransitionSettings,
    workshop: GroundWorkshop,
  ) {
    this.#blended = new Map(hexes.map((hex) => [hexKey(hex), hex]));
    this.#field = field;
    this.#surfaces = surfaces;
    this.#settings = settings;
    this.#workshop = workshop;
    this.#workerField = hexes.length > 0 ? workshop.worker?.registerTransitionField(field) : undefined;
    this.#tileLimit = fitTileSide(hexes.length, settings);
    this.#tiles = new LruMap(settings.cacheTiles * settings.maxTilePixels ** 2 * 4, ({ width, height }) => width * height * 4);
    this.#mask.width = this.#mask.height = settings.maskSamples;
  }

  /** Goes on with the tiles that are missing. */
  compose(): void {
    for (const [key, hex] of this.#blended) this.#tileOf(key, hex);
  }

  /** False when the hex shows its own ground only, or its blend isn't ready. */
  draw(context: CanvasRenderingContext2D, { key, x, topY }: TerrainRenderCell): boolean {
    const hex = this.#blended.get(key);
    const tile = hex && this.#tileOf(key, hex);
    if (tile) context.drawImage(tile, x - hexRadius, topY - hexRadius * hexYScale, tileSpan, tileSpan * hexYScale);
    return tile !== undefined;
  }

  /** After a failure every hex shows its own ground for the rest of the battle. */
  #tileOf(key: string, hex: BlendedHex): HTMLCanvasElement | undefined {
    if (this.#hasFailed) return undefined;
    try {
      return this.#tiles.get(key) ?? this.#compose(key, hex);
    } catch (error) {
      this.#hasFailed = true;
      this.#tiles.trim(0);
      this.#masks.clear();
      console.warn('Ground transition unavailable; retaining base terrain', error);
      return undefined;
    }
  }

  #compose(key: string, hex: BlendedHex): HTMLCanvasElement | undefined {
    const surfaces = hex.materials.map((type) => this.#surfaces.get(type)!);
    const { x, y } = axialToPixel(hex, hexRadius, 1);
    const masks = this.#masksOf(key, hex);
    // all surfaces are asked, even after one that isn't ready, so that everything missing is requested at once
    const areReady = surfaces.map((surface) => surface.prepareRegion(x, y, 1)).every(Boolean);
    if (!masks || !areReady) return undefined;

    return this.#workshop.budget.spend(() => {
      // a tile is never finer than the ground that it is made of
      const finest = Math.min(...surfaces.map(({ pixelsPerHex }) => 2 * pixelsPerHex));
      const side = Math.max(1, Math.floor(Math.min(this.#tileLimit, finest)));
      const tile = document.createElement('canvas');
      tile.width = tile.height = side;
      const context = contextOf(tile);
      context.globalCompositeOperation = 'lighter';
      for (const [i, surface] of surfaces.entries()) {
        if (!this.#paintLayer(surface, masks[i]!, side, x, y)) return undefined;
        context.drawImage(this.#layer, 0, 0);
      }
      this.#tiles.set(key, tile);
      this.#masks.delete(key);
      return tile;
    });
  }

  /** One ground around a point of the unsquashed board, where its mask lets it through. */
  #paintLayer(surface: GroundSurface, mask: Uint8ClampedArray<ArrayBuffer>, side: number, x: number, y: number): boolean {
    const layer = this.#layer;
    // setting the size also clears the canvas
    layer.width = layer.height = side;
    const context = contextOf(layer);
    const scale = side / tileSpan;
    context.setTransform(scale, 0, 0, scale, side / 2 - x * scale, side / 2 - y * scale);
    if (!surface.draw(context, x, y, y, 1)) return false;
    const { maskSamples } = this.#settings;
    contextOf(this.#mask).putImageData(new ImageData(mask, maskSamples, maskSamples), 0, 0);
    context.resetTransform();
    context.globalCompositeOperation = 'destination-in';
    context.drawImage(this.#mask, 0, 0, side, side);
    return true;
  }

  /** Undefined while the worker makes them. */
  #masksOf(key: string, hex: BlendedHex): Masks | undefined {
    const { seed, worker, budget } = this.#workshop;
    const known = this.#masks.get(key);
    if (known === 'pending') return undefined;
    if (known) return known;
    const job = { ...hex, config: this.#settings, seed };
    const isAsked =
      this.#workerField !== undefined &&
      worker?.requestTransitionMasks(key, this.#workerField, job, (masks) => {
        // without a result the worker has failed, and the next frame makes the masks on this thread
        if (masks) this.#masks.set(key, masks);
        else this.#masks.delete(key);
      });
    const masks = isAsked ? 'pending' : budget.spend(() => buildTransitionMasks(this.#field, this.#settings, seed, hex));
    if (masks) this.#masks.set(key, masks);
    return masks === 'pending' ? undefined : masks;
  }
}

function contextOf(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Ground transition context unavailable');
  return context;
}
