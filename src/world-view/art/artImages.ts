import { loadImage } from '../../combat-view/pictures';
import type { LayerStats, MapLayer } from '../mapLayer';

/** A record of a table with its picture, which may not be there yet, or never. */
export interface WorldArtImage<Config> {
  readonly config: Config;
  /** Whole and ready to be drawn. */
  image?: HTMLImageElement;
  failed: boolean;
}

/** The pictures of one table: fetched all at once, let go all at once. One that can't be had isn't asked for again. */
export class ArtImages<Config extends { readonly assetPath: string }> implements MapLayer {
  readonly all: readonly WorldArtImage<Config>[];
  readonly #closing = new AbortController();

  constructor(configs: readonly Config[]) {
    this.all = configs.map((config) => ({ config, failed: false }));
  }

  load(onChange: () => void): void {
    const { signal } = this.#closing;
    for (const art of this.all) {
      const settle = (changes: Partial<WorldArtImage<Config>>): void => {
        if (signal.aborted) return;
        Object.assign(art, changes);
        onChange();
      };
      loadImage(art.config.assetPath, signal).then(
        (image) => settle({ image }),
        () => settle({ failed: true }),
      );
    }
  }

  getStats(): LayerStats {
    return {
      pending: this.all.filter(({ image, failed }) => !image && !failed).length,
      failures: this.all.filter(({ failed }) => failed).map(({ config }) => config.assetPath),
    };
  }

  dispose(): void {
    this.#closing.abort();
  }
}
