import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import { chunkBytes, groundChunkPoolBudget } from './chunkPool';

/** A place on the board, in units of the board, and a ground that is needed there. */
export interface SurfaceCell {
  readonly x: number;
  readonly y: number;
  readonly groundType: string;
}

export type ChunkRange = readonly [firstX: number, lastX: number, firstY: number, lastY: number];

/**
 * The chunks that together hold a whole hex. Each is `chunkSize` pixels wide, and a hex has `density` pixels from its centre to a corner.
 */
export function chunkRangeAroundCell(
  x: number,
  y: number,
  hexSize: number,
  yScale: number,
  density: number,
  chunkSize: number,
): ChunkRange {
  const chunkAt = (place: number): number => Math.floor((place * density) / hexSize / chunkSize);
  const reach = hexSize + 1;
  const flatY = y / yScale;
  return [chunkAt(x - reach), chunkAt(x + reach), chunkAt(flatY - reach), chunkAt(flatY + reach)];
}

/** Pixels a hex for every ground that is there: halved together until the chunks of the whole battlefield fit the pool. */
export function planGroundRasterDensities(
  configs: readonly GroundSurfaceConfig[],
  cells: readonly SurfaceCell[],
  hexSize: number,
  yScale: number,
): ReadonlyMap<string, number> {
  const share = Math.min(1, ...configs.map(({ cacheUsageRatio }) => cacheUsageRatio));
  const budget = groundChunkPoolBudget(configs) * share;
  const grounds = configs
    .map((config) => ({ config, cells: cells.filter(({ groundType }) => groundType === config.groundType) }))
    .filter((ground) => ground.cells.length > 0);

  for (let factor = 1; ; factor /= 2) {
    const densities = new Map(
      grounds.map(({ config }) => [config.groundType, Math.max(1, config.pixelsPerHex * factor)] as const),
    );
    const counts = grounds.map(({ config, cells }) =>
      countChunks(cells, hexSize, yScale, densities.get(config.groundType)!, config.chunkSizePx),
    );
    const bytes = grounds.reduce((sum, { config }, i) => sum + counts[i]! * chunkBytes(config), 0);
    const isWithinCaps = grounds.every(({ config }, i) => counts[i]! <= Math.max(1, config.cacheMaxChunks * share));
    const isCoarsest = [...densities.values()].every((density) => density <= 1);
    if ((bytes <= budget && isWithinCaps) || isCoarsest) return densities;
  }
}

function countChunks(cells: readonly SurfaceCell[], hexSize: number, yScale: number, density: number, chunkSize: number): number {
  const chunks = new Set<string>();
  for (const { x, y } of cells) {
    const [firstX, lastX, firstY, lastY] = chunkRangeAroundCell(x, y, hexSize, yScale, density, chunkSize);
    for (let row = firstY; row <= lastY; row++)
      for (let column = firstX; column <= lastX; column++) chunks.add(`${column},${row}`);
  }
  return chunks.size;
}
