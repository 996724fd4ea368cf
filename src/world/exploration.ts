import type { MapPoint, WorldTile } from './types';

/** Marks the tiles around a point as explored. Returns the same list when all of them are already. */
export function revealTilesInRadius(
  tiles: readonly WorldTile[],
  size: number,
  { x, y }: MapPoint,
  radius: number,
): readonly WorldTile[] {
  const [column, row, reach] = [Math.floor(x), Math.floor(y), Math.ceil(radius)];
  const unseen: number[] = [];
  for (let dy = -reach; dy <= reach; dy++) {
    for (let dx = -reach; dx <= reach; dx++) {
      const [tileX, tileY] = [column + dx, row + dy];
      const isOnMap = tileX >= 0 && tileX < size && tileY >= 0 && tileY < size;
      if (isOnMap && dx * dx + dy * dy <= radius * radius && tiles[tileY * size + tileX]?.explored === false) {
        unseen.push(tileY * size + tileX);
      }
    }
  }
  if (unseen.length === 0) return tiles;
  const seen = [...tiles];
  for (const place of unseen) seen[place] = { ...seen[place]!, explored: true };
  return seen;
}
