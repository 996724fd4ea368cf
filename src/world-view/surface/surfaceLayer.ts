/*
 * Loads the ground textures, turns the tiles into a source for rasterizing, and draws the painted
 * pieces over a coarse overview. `load` and `setTiles` may come in either order; nothing is
 * painted until both have done their part. After that, `prepareViewport` picks the density for the
 * view and queues what the pool lacks, finished pieces come back through `#keep`, and `draw` shows
 * what is there. `draw` and `hasGround` use the density that `prepareViewport` last stored, so it
 * has to run first when the view changes. One failure, in loading or in making a canvas, ends the
 * continuous ground for good.
 */
import { GroundChunkPool, chunkApron, chunkBytes } from '../../combat-view/ground/chunkPool';
import { readPixels, toCanvas } from '../../combat-view/ground/pixels';
import type { RgbaPixels } from '../../combat-view/ground/surfaceRaster';
import { loadImage } from '../../combat-view/pictures';
import type { WorldTile } from '../../world/types';
import type { LandPicture, TileWindow } from '../mapFrame';
import type { LayerStats, MapLayer } from '../mapLayer';
import type { MapStatus } from '../mapUi';
import { worldGroundMaterials } from './groundMaterials';
import { getWorldRasterDensity, visibleChunks, type VisibleChunk } from './rasterDensity';
import type { WorldRasterJob, WorldRasterSource } from './rasterChunk';
import { WorldRasterQueue } from './rasterQueue';
import { worldMapSurfaceSettings as settings } from './surfaceSettings';
import { getTerrainPresentation, getWorldGroundType } from './terrainPresentation';

/**
 * Materials may share a texture. Each path must occur once, because `#pending` counts down by one
 * for every path loaded.
 */
export const groundPaths = [...new Set(worldGroundMaterials.flatMap(({ variantIds }) => variantIds))];

export const worldSeedOf = (tiles: readonly WorldTile[]): number => tiles[0]?.worldGeneration?.seed ?? settings.fallbackSeed;

/** Everything about a tile that the painted land depends on. */
function looksTheSame(tile: WorldTile, before: WorldTile): boolean {
  // Roads are compared as text, so a new array with equal entries counts as unchanged, and a
  // missing value equals an empty one.
  return (
    tile === before ||
    (tile.type === before.type &&
      getWorldGroundType(tile) === getWorldGroundType(before) &&
      getTerrainPresentation(tile).overlayId === getTerrainPresentation(before).overlayId &&
      String(tile.roadConnections ?? '') === String(before.roadConnections ?? ''))
  );
}

/**
 * The continuous ground of the world. A coarse picture of all of it comes first; the parts in view follow piece by piece and are laid over
 * it. Once a texture is missing there is no continuous ground any more, and the land is painted tile by tile.
 */
export class WorldSurfaceLayer implements MapLayer {
  readonly mapSize: number;
  /** The earth of the roads, once it is there. */
  roadTexture: HTMLImageElement | undefined;
  readonly #textures = new Map<string, RgbaPixels>();
  /**
   * The budget is in bytes: the permitted number of chunks times the size of one.
   */
  readonly #pool = new GroundChunkPool(settings.cacheMaxChunks * chunkBytes(worldGroundMaterials[0]!));
  readonly #closing = new AbortController();
  readonly #failures: string[] = [];
  /**
   * One for each ground texture, and one for the road texture.
   */
  #pending = groundPaths.length + 1;
  #tiles: readonly WorldTile[] | undefined;
  #source: WorldRasterSource | undefined;
  #queue: WorldRasterQueue | undefined;
  #overview: HTMLCanvasElement | undefined;
  #onChange: (where?: TileWindow) => void = () => {};
  /** Pixels a tile that the present view allows. */
  #density: number = settings.pixelsPerTile;

  constructor(mapSize: number) {
    this.mapSize = mapSize;
  }

  load(onChange: (where?: TileWindow) => void): void {
    this.#onChange = onChange;
    for (const path of groundPaths)
      void this.#fetch(path, (image) => this.#textures.set(path, readPixels(image, settings.textureInputMaxPx)));
    void this.#fetch(settings.roadTexture, (image) => (this.roadTexture = image));
  }

  async #fetch(path: string, keep: (image: HTMLImageElement) => void): Promise<void> {
    const { signal } = this.#closing;
    // `keep` runs inside the `try` as well, so a picture that loads but can't be read counts as a
    // failure too.
    try {
      keep(await loadImage(path, signal));
    } catch (error) {
      // After `dispose` nothing may be reported: no failure, no countdown and no `#onChange`.
      if (signal.aborted) return;
      this.#fail(path, error);
    }
    this.#pending -= 1;
    if (this.#pending === 0 || this.#hasFailed) this.#onChange();
  }

  #fail(what: string, error: unknown): void {
    this.#failures.push(what);
    console.warn('World material unavailable', error);
  }

  get #hasFailed(): boolean {
    return this.#failures.length > 0;
  }

  get #isReady(): boolean {
    return this.#pending === 0 && !this.#hasFailed;
  }

  /** True when the land itself has changed; false when only more of it became known. */
  setTiles(tiles: readonly WorldTile[]): boolean {
    // The same array means no change, so tiles must be replaced by a new array, not altered in
    // place.
    if (tiles === this.#tiles) return false;
    const before = this.#tiles;
    this.#tiles = tiles;
    const seed = worldSeedOf(tiles);
    const isSame =
      seed === this.#source?.seed &&
      tiles.length === before?.length &&
      tiles.every((tile, index) => looksTheSame(tile, before[index]!));
    // The source holds only material numbers and the seed, so it and the painted pieces stay valid
    // when tiles differ in other ways. The first call never ends here, as there is no source to
    // match.
    if (isSame) return false;

    // Keys are made from map size, window and density and say nothing of the land, so old pieces
    // would be taken for new ones if they stayed. The old queue goes too, since it paints from the
    // old source.
    this.#dropLand();
    // The texture map is handed over as it is and may still be filling. That works because the
    // queue, which passes the source on, is made only after everything has loaded.
    this.#source = describeLand(tiles, this.mapSize, seed, this.#textures);
    return true;
  }

  #dropLand(): void {
    this.#queue?.dispose();
    this.#queue = undefined;
    this.#overview = undefined;
    this.#pool.clearPrefix('');
  }

  /** Whether the ground within these tiles can be shown in full; asks for what is missing. */
  prepareViewport(window: TileWindow): MapStatus {
    if (this.#hasFailed) return 'error';
    if (!this.#isReady || !this.#source) return 'loading';
    this.#density = getWorldRasterDensity(this.mapSize, window);
    const missing = visibleChunks(this.mapSize, window, this.#density).filter(({ key }) => !this.#pool.get(key));
    // Called even when nothing is missing: the new list also tells the queue to forget waiting
    // pieces that the view has left.
    this.#request(missing);
    return this.#overview && missing.length === 0 ? 'ready' : 'loading';
  }

  /** Whether the ground of these tiles is as complete as it can be: while textures are missing, there is none to wait for. */
  hasGround(window: TileWindow): boolean {
    return !this.#isReady || visibleChunks(this.mapSize, window, this.#density).every(({ key }) => this.#pool.get(key));
  }

  #request(chunks: readonly VisibleChunk[]): void {
    const { chunkSizePx: size, overviewPixelsPerTile: density } = settings;
    const side = this.mapSize * density;
    // Each piece is painted with an apron on all sides. With a chunk size of 256, column 1 starts
    // at 256 minus the apron and is 256 plus two aprons wide.
    const jobs: WorldRasterJob[] = chunks.map((chunk) => ({
      key: chunk.key,
      density: chunk.density,
      originX: chunk.column * size - chunkApron,
      originY: chunk.row * size - chunkApron,
      width: size + 2 * chunkApron,
      height: size + 2 * chunkApron,
    }));
    // The overview goes first in the list and is named again on each request until it exists;
    // otherwise the queue would drop it as no longer wanted.
    if (!this.#overview) jobs.unshift({ key: overviewKey, originX: 0, originY: 0, width: side, height: side, density });
    this.#queue ??= new WorldRasterQueue(this.#source!, this.#keep);
    this.#queue.enqueue(jobs);
  }

  /**
   * An arrow function in a field, so that `this` still holds when the queue calls it.
   */
  readonly #keep = (job: WorldRasterJob, pixels: RgbaPixels): void => {
    const { key, originX, originY, width, height, density } = job;
    try {
      if (key === overviewKey) this.#overview = toCanvas(pixels);
      else this.#pool.set(key, toCanvas(pixels));
    } catch (error) {
      this.#fail(key, error);
    }
    if (key === overviewKey || this.#hasFailed) return this.#onChange();
    // Reports the tiles under the piece without its apron, both ends included. With size 256 and
    // density 64, column 1 covers pixels 256 to 511, so tiles 4 to 7; without the `- 1` it would
    // name tile 8 as well.
    const tileAt = (pixel: number): number => Math.floor(pixel / density);
    this.#onChange({
      startX: tileAt(originX + chunkApron),
      startY: tileAt(originY + chunkApron),
      endX: tileAt(originX + width - chunkApron - 1),
      endY: tileAt(originY + height - chunkApron - 1),
    });
  };

  /** False when there is nothing to show yet, or ever: then tiles are painted one by one. */
  draw({ context, tileSize, ...window }: LandPicture): boolean {
    if (!this.#isReady || !this.#overview) return false;

    const [left, top, side] = [-window.startX * tileSize, -window.startY * tileSize, this.mapSize * tileSize];
    context.save();
    context.beginPath();
    context.rect(left, top, side, side);
    // Pieces have a fixed size and can reach past the map's edge; the clip cuts that part off.
    context.clip();
    context.imageSmoothingEnabled = true;
    context.drawImage(this.#overview, left, top, side, side);
    const size = settings.chunkSizePx;
    // edges between two pixels of the screen would let the coarse picture shine through
    const { a: ratio, e: offsetX, f: offsetY } = context.getTransform();
    // Moves a place to the nearest whole pixel of the screen and back. At ratio 1.5 and offset 0,
    // 10.3 becomes 15.45, then 15, then 10.
    const snap = (place: number, offset: number): number => (Math.round(place * ratio + offset) - offset) / ratio;
    for (const { key, column, row, density } of visibleChunks(this.mapSize, window, this.#density)) {
      const image = this.#pool.get(key);
      if (!image) continue;
      const reach = (size / density) * tileSize;
      const [x, y] = [snap(left + column * reach, offsetX), snap(top + row * reach, offsetY)];
      // The end is worked out by the same formula as the next piece's start, so neighbours meet
      // exactly. Adding a rounded width could leave a gap or an overlap.
      const [endX, endY] = [snap(left + (column + 1) * reach, offsetX), snap(top + (row + 1) * reach, offsetY)];
      context.drawImage(image, chunkApron, chunkApron, size, size, x, y, endX - x, endY - y);
    }
    context.restore();
    return true;
  }

  getStats(): LayerStats & { readonly raster?: ReturnType<WorldRasterQueue['getStats']> } {
    return { pending: this.#pending, failures: this.#failures, raster: this.#queue?.getStats() };
  }

  dispose(): void {
    this.#closing.abort();
    this.#dropLand();
    this.#textures.clear();
  }
}

/**
 * Shares the queue's key space with the chunks, so it must never equal a chunk's key.
 */
const overviewKey = 'overview';

function describeLand(
  tiles: readonly WorldTile[],
  mapSize: number,
  seed: number,
  textures: ReadonlyMap<string, RgbaPixels>,
): WorldRasterSource {
  const numbers = new Map(worldGroundMaterials.map(({ groundType }, index) => [groundType, index]));
  const material = Uint8Array.from({ length: mapSize * mapSize }, (_, index) => {
    const tile = tiles[index];
    // A missing tile, or ground without a material of its own, gets number 0, the first material.
    // The numbers are stored as bytes, so at most 256 materials can be told apart.
    return (tile && numbers.get(getWorldGroundType(tile))) ?? 0;
  });
  return { mapSize, material, materials: worldGroundMaterials, textures, seed, blending: settings };
}
