import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import { hexRadius } from '../board/hexGeometry';
import { chunkApron, type GroundChunkPool } from './chunkPool';
import type { ComposeBudget } from './composeBudget';
import { chunkRangeAroundCell } from './densityPlan';
import { readPixels, toCanvas } from './pixels';
import type { TerrainRasterWorkerClient } from './rasterClient';
import { type RasterRect, rasterizeGroundSurface, type RgbaPixels } from './surfaceRaster';

/** What the grounds of one battle share. */
export interface GroundWorkshop {
  readonly seed: number;
  readonly pool: GroundChunkPool;
  readonly budget: ComposeBudget;
  /** Without one, everything is painted on this thread. */
  readonly worker: TerrainRasterWorkerClient | undefined;
  /** The picture of a ground texture, once it is there. */
  readonly pictureOf: (visualId: string) => HTMLImageElement | undefined;
}

/** One kind of ground, endless in all directions. Places are in units of the board. */
export interface GroundSurface {
  readonly pixelsPerHex: number;
  /** True when the ground around a place can be drawn; asks for whatever is missing. */
  prepareRegion(x: number, y: number, yScale: number): boolean;
  /** Covers a hex with ground. `topY` is where the raised hex is drawn; the context is clipped to it. False when nothing was drawn. */
  draw(context: CanvasRenderingContext2D, x: number, y: number, topY: number, yScale: number): boolean;
}

/**
 * One kind of ground of a battlefield, painted in square chunks as they are needed. Once anything has gone wrong it paints nothing for
 * the rest of the battle, and the board shows its plain pictures instead.
 */
export class GroundSurfaceCache implements GroundSurface {
  /** With as many pixels for a hex as the size of the battlefield allows. */
  readonly #config: GroundSurfaceConfig;
  readonly #workshop: GroundWorkshop;
  readonly #prefix: string;
  #textures: readonly RgbaPixels[] | undefined;
  #workerSource: string | undefined;
  #hasFailed = false;

  constructor(config: GroundSurfaceConfig, density: number, workshop: GroundWorkshop) {
    const weightStepPx = Math.max(1, Math.round((config.weightStepPx * density) / config.pixelsPerHex));
    this.#config = { ...config, pixelsPerHex: density, weightStepPx };
    this.#workshop = workshop;
    this.#prefix = `${config.groundType}:`;
  }

  get pixelsPerHex(): number {
    return this.#config.pixelsPerHex;
  }

  prepareRegion(x: number, y: number, yScale: number): boolean {
    return this.#chunksAround(x, y, yScale) !== undefined;
  }

  draw(context: CanvasRenderingContext2D, x: number, y: number, topY: number, yScale: number): boolean {
    const chunks = this.#chunksAround(x, y, yScale);
    if (!chunks) return false;
    const { chunkSizePx: size, pixelsPerHex } = this.#config;
    const side = (size * hexRadius) / pixelsPerHex;
    for (const { image, column, row } of chunks) {
      const top = row * side * yScale + topY - y;
      context.drawImage(image, chunkApron, chunkApron, size, size, column * side, top, side, side * yScale);
    }
    return true;
  }

  #chunksAround(x: number, y: number, yScale: number): PlacedChunk[] | undefined {
    if (!this.#prepare()) return undefined;
    const { pixelsPerHex, chunkSizePx } = this.#config;
    const [firstX, lastX, firstY, lastY] = chunkRangeAroundCell(x, y, hexRadius, yScale, pixelsPerHex, chunkSizePx);
    const chunks: PlacedChunk[] = [];
    let isWhole = true;
    for (let row = firstY; row <= lastY; row++) {
      for (let column = firstX; column <= lastX; column++) {
        const image = this.#chunk(column, row);
        if (image) chunks.push({ image, column, row });
        else isWhole = false;
      }
    }
    return isWhole ? chunks : undefined;
  }

  /** Reads the textures once all their pictures are there. */
  #prepare(): boolean {
    if (this.#hasFailed || this.#textures) return !this.#hasFailed;
    const pictures = this.#config.variantIds.map(this.#workshop.pictureOf);
    if (!pictures.every((picture) => picture !== undefined)) return false;
    return this.#guard(
      'Continuous ground unavailable; using terrain sprites',
      () => (this.#textures = pictures.map((picture) => readPixels(picture))),
    );
  }

  /** Undefined while it is being painted, or has to wait for the next frame. */
  #chunk(column: number, row: number): HTMLCanvasElement | undefined {
    const { seed, pool, budget, worker } = this.#workshop;
    const key = `${this.#prefix}${column},${row}`;
    const known = pool.get(key);
    if (known || this.#hasFailed) return known;
    const textures = this.#textures!;
    const config = this.#config;
    const side = config.chunkSizePx + 2 * chunkApron;
    const [originX, originY] = [column * config.chunkSizePx - chunkApron, row * config.chunkSizePx - chunkApron];
    const rect: RasterRect = { originX, originY, width: side, height: side };

    if (worker?.isAvailable()) {
      this.#workerSource ??= worker.registerSurfaceTextures(textures);
      const upload = 'Continuous ground upload failed; using terrain sprites';
      const store = (pixels?: RgbaPixels): void => {
        if (pixels && !this.#hasFailed) this.#guard(upload, () => pool.set(key, toCanvas(pixels)));
      };
      if (this.#workerSource && worker.requestSurface(key, this.#workerSource, { config, seed, ...rect }, store))
        return undefined;
    }
    this.#guard('Continuous ground draw failed; using terrain sprites', () =>
      budget.spend(() => pool.set(key, toCanvas(rasterizeGroundSurface(textures, config, seed, rect)))),
    );
    return pool.get(key);
  }

  /** Runs `work`. If that fails, it logs the complaint, and this ground isn't painted any more. */
  #guard(complaint: string, work: () => void): boolean {
    try {
      work();
    } catch (error) {
      this.#hasFailed = true;
      this.#textures = undefined;
      this.#workshop.pool.clearPrefix(this.#prefix);
      console.warn(complaint, error);
    }
    return !this.#hasFailed;
  }
}

interface PlacedChunk {
  readonly image: HTMLCanvasElement;
  readonly column: number;
  readonly row: number;
}
