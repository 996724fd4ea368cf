import type { TileWindow } from '../mapFrame';
import { worldMapSurfaceSettings as settings } from './surfaceSettings';

/** A square piece of the world's ground, by its place in the row of pieces at its density. */
export interface VisibleChunk {
  readonly key: string;
  readonly column: number;
  readonly row: number;
  /** Pixels a tile. */
  readonly density: number;
}

const chunkRange = (mapSize: number, start: number, end: number, density: number): readonly [first: number, end: number] => [
  Math.floor((Math.max(0, start) * density) / settings.chunkSizePx),
  Math.ceil((Math.min(mapSize, end + 1) * density) / settings.chunkSizePx),
];

/** The finest density at which the pieces in view leave room for others in the pool. */
export function getWorldRasterDensity(mapSize: number, { startX, startY, endX, endY }: TileWindow): number {
  const { pixelsPerTile, minimumPixelsPerTile, cacheMaxChunks, cacheUsageRatio } = settings;
  const countAlong = (start: number, end: number, density: number): number => {
    const [first, last] = chunkRange(mapSize, start, end, density);
    return last - first;
  };
  let density = pixelsPerTile;
  while (
    density > minimumPixelsPerTile &&
    countAlong(startX, endX, density) * countAlong(startY, endY, density) > cacheMaxChunks * cacheUsageRatio
  )
    density = Math.max(minimumPixelsPerTile, density / 2);
  return density;
}

/** Row by row from the north. */
export function visibleChunks(mapSize: number, { startX, startY, endX, endY }: TileWindow, density: number): VisibleChunk[] {
  const [firstColumn, endColumn] = chunkRange(mapSize, startX, endX, density);
  const [firstRow, endRow] = chunkRange(mapSize, startY, endY, density);
  const chunks: VisibleChunk[] = [];
  for (let row = firstRow; row < endRow; row++)
    for (let column = firstColumn; column < endColumn; column++)
      chunks.push({ key: `world:${density}:${column}:${row}`, column, row, density });
  return chunks;
}
