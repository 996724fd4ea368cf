import type { MapPoint, WorldEntity } from '../types';

/* Finds the parties near a point without checking all of them. */

/** Tiles a side. Most parties see about as far, so that a search reads only a few cells. */
const CELL = 8;
/** More than any map is wide, so that each cell has a number of its own. */
const ROW = 4096;

export interface EntityGrid {
  readonly cells: ReadonlyMap<number, readonly WorldEntity[]>;
  readonly byId: ReadonlyMap<string, WorldEntity>;
}

const cellOf = (value: number): number => Math.floor(value / CELL);

export function buildEntityGrid(entities: readonly WorldEntity[]): EntityGrid {
  const cells = new Map<number, WorldEntity[]>();
  const byId = new Map<string, WorldEntity>();
  for (const entity of entities) {
    const key = cellOf(entity.y) * ROW + cellOf(entity.x);
    const cell = cells.get(key);
    if (cell) cell.push(entity);
    else cells.set(key, [entity]);
    byId.set(entity.id, entity);
  }
  return { cells, byId };
}

export function entitiesWithinRadius({ cells }: EntityGrid, { x, y }: MapPoint, radius: number): WorldEntity[] {
  const found: WorldEntity[] = [];
  for (let row = cellOf(y - radius); row <= cellOf(y + radius); row++) {
    for (let column = cellOf(x - radius); column <= cellOf(x + radius); column++) {
      for (const entity of cells.get(row * ROW + column) ?? []) {
        if ((entity.x - x) ** 2 + (entity.y - y) ** 2 <= radius ** 2) found.push(entity);
      }
    }
  }
  return found;
}
