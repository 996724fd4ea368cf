import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import { LruMap } from '../../data/lruMap';

/** A painted piece of ground: anything with a size that a canvas can draw. */
export interface ChunkImage {
  readonly width: number;
  readonly height: number;
}

const bytesOf = ({ width, height }: ChunkImage): number => width * height * 4;

/** The painted pieces of all grounds, within one limit of bytes. */
export class GroundChunkPool<Image extends ChunkImage = HTMLCanvasElement> {
  readonly #images: LruMap<string, Image>;
  #misses = 0;
  #evictions = 0;

  constructor(maxBytes: number) {
    this.#images = new LruMap<string, Image>(maxBytes, bytesOf);
  }

  get(key: string): Image | undefined {
    const image = this.#images.get(key);
    if (!image) this.#misses += 1;
    return image;
  }

  set(key: string, image: Image): void {
    this.#evictions += this.#images.set(key, image);
  }

  clearPrefix(prefix: string): void {
    for (const key of this.#images.keys()) if (key.startsWith(prefix)) this.#images.delete(key);
  }

  getStats(): { readonly chunks: number; readonly pixelBytes: number; readonly misses: number; readonly evictions: number } {
    return { chunks: this.#images.count, pixelBytes: this.#images.size, misses: this.#misses, evictions: this.#evictions };
  }
}

/** One pixel more on each side, so that a scaled piece is filtered with its true neighbours. */
export const chunkApron = 1;

export const chunkBytes = ({ chunkSizePx }: GroundSurfaceConfig): number => (chunkSizePx + 2 * chunkApron) ** 2 * 4;

/** All grounds of a battle share what the largest of them may use. */
export const groundChunkPoolBudget = (configs: Iterable<GroundSurfaceConfig>): number =>
  Math.max(0, ...Array.from(configs, (config) => chunkBytes(config) * config.cacheMaxChunks));
