import { list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { WorldTile } from '../../world/types';

const presentationSchema = {
  id: text(),
  // `*` stands for all
  terrainTypes: list(),
  climates: list(),
  groundTypes: list(),
  vegetation: text(),
  /** The ground under it all. */
  baseType: text(),
  /** What stands on it: a tile picture's id, its height in tiles, and how far it is moved down. */
  overlayId: text(),
  overlayScale: number(Number.NaN),
  overlayOffsetY: number(Number.NaN),
  minimapType: text(),
};

/** How a tile looks. Only the tile types that differ from place to place have an overlay here. */
export type TerrainPresentation = Pick<RecordOf<typeof presentationSchema>, 'baseType' | 'minimapType'> &
  Partial<RecordOf<typeof presentationSchema>>;

export const worldTerrainPresentation = readTable('world_terrain_presentation', presentationSchema);

for (const { id, overlayId, overlayScale, overlayOffsetY } of worldTerrainPresentation) {
  const isSound = id && overlayId && overlayScale > 0 && Number.isFinite(overlayScale + overlayOffsetY);
  if (!isSound) throw new Error('Invalid world_terrain_presentation.csv');
}

export interface TerrainOverlay {
  readonly overlayId: string;
  readonly scale: number;
  readonly offsetY: number;
}

/** What stands on a tile of this type where its presentation names nothing. */
export const worldTerrainOverlays: ReadonlyMap<string, TerrainOverlay> = new Map(
  readTable('world_map_terrain_overlays', { terrainType: text(), overlayId: text(), scale: number(), offsetY: number() }).map(
    (overlay) => [overlay.terrainType, overlay],
  ),
);

export const matchesWildcard = (allowed: readonly string[], value: string): boolean =>
  allowed.includes('*') || allowed.includes(value);

const plain = new Map<string, TerrainPresentation>();
function plainPresentation(type: string): TerrainPresentation {
  if (!plain.has(type)) plain.set(type, { baseType: type, minimapType: type });
  return plain.get(type)!;
}

export function getTerrainPresentation({ type, environment }: WorldTile): TerrainPresentation {
  if (type === 'ROAD') return plainPresentation(environment?.groundType || 'PLAINS');
  const special =
    environment &&
    worldTerrainPresentation.find(
      ({ terrainTypes, climates, groundTypes, vegetation }) =>
        matchesWildcard(terrainTypes, type) &&
        matchesWildcard(climates, environment.climate) &&
        matchesWildcard(groundTypes, environment.groundType) &&
        matchesWildcard([vegetation], environment.vegetation),
    );
  return special ?? plainPresentation(type);
}

/** The material of the ground, under towns and ruins too. */
export function getWorldGroundType(tile: WorldTile): string {
  const { baseType } = getTerrainPresentation(tile);
  return baseType === 'CITY' || baseType === 'RUINS' ? tile.environment?.groundType || 'PLAINS' : baseType;
}
