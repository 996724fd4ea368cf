import { number, readTable, text } from '../../data/table/schema';
import { combatTerrainVisualsById } from '../../data/terrainVisuals';
import type { CombatTerrainCell, TerrainGrid } from '../types';

const surfaces = readTable('combat_logic_surfaces', {
  logicType: text(),
  baseGroundType: text(),
  /** Empty for surfaces without one. */
  markerId: text(),
  markerAssetPath: text(),
  markerScale: number(),
  markerOpacity: number(),
  markerRotationDeg: number(),
});

/** Forests and roads are terrain types on top of the ground of their climate. Each is drawn as a ground of its own. */
export type CombatLogicSurface = (typeof surfaces)[number];

for (const { logicType, markerScale, markerOpacity } of surfaces) {
  if (logicType === '' || markerScale < 0 || markerOpacity < 0 || markerOpacity > 1)
    throw new Error('Invalid combat_logic_surfaces.csv');
}

export const combatLogicSurfaces: ReadonlyMap<string, CombatLogicSurface> = new Map(
  surfaces.map((surface) => [surface.logicType, surface]),
);

/** The ground that a hex is drawn with. */
export function getCellGroundType({ type, groundType, groundLogicType }: CombatTerrainCell): string {
  const surface = groundLogicType ?? type;
  if (combatLogicSurfaces.has(surface)) return surface;
  return groundType || combatTerrainVisualsById.get(type)?.baseGroundFallback || type;
}

/** A copy for drawing, in which `groundType` is the ground that the hex is drawn with. */
export const withCellGroundTypes = (grid: TerrainGrid): TerrainGrid =>
  new Map([...grid].map(([key, cell]) => [key, { ...cell, groundType: getCellGroundType(cell) }]));
