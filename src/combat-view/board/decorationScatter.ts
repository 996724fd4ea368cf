import type { TerrainGrid } from '../../combat/types';

/** A tuft, stone or drift, in board units of one hex: `xHex` × 45 is its place on the board. */
export interface PlacedDecoration {
  readonly assetPath: string;
  /** The cell whose height lifts it. */
  readonly anchorKey: string;
  readonly xHex: number;
  readonly yHex: number;
  readonly scale: number;
  readonly opacity: number;
  readonly rotationDeg: number;
  /** Lies flat on the ground. */
  readonly groundProjection: boolean;
}

/** What lies on the ground, by the key of each cell that shows a part of it. */
export const scatterGroundDecorations = (_grid: TerrainGrid, _seed: number): ReadonlyMap<string, readonly PlacedDecoration[]> =>
  new Map();
