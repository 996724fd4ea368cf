import type { TileWindow } from './mapFrame';

/**
 * What the map is painted with. Each layer is made when the map opens or is loaded anew, fetches its pictures, draws whenever it is
 * asked, and ends with `dispose`; nothing that arrives later may reach a disposed layer.
 */
export interface MapLayer {
  /** Begins to fetch the pictures; `onChange` follows each one that arrives or fails, and the map is drawn again: there, or all of it. */
  load(onChange: (where?: TileWindow) => void): void;
  getStats(): LayerStats;
  dispose(): void;
}

export interface LayerStats {
  /** Pictures still under way: the map opens when no layer waits for any. */
  readonly pending: number;
  /** Paths of those that can't be had. */
  readonly failures: readonly string[];
}

/** Something that stands on the land. All of them are drawn in the order of their feet, from north to south. */
export interface DrawCommand {
  /** Its foot, in tile corners. */
  readonly y: number;
  readonly draw: () => void;
}
