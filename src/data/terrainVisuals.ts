import { choice, flag, indexById, integer, list, number, optionalNumber, readTable, text, type RecordOf } from './table/schema';
import { combatTerrainTypes } from './terrainTypes';

const terrainVisualSchema = {
  id: text(),
  role: choice(['GROUND', 'OBJECT'], 'GROUND'),
  /** The ground under an object whose hex names none. */
  baseGroundFallback: text(),
  /** Empty for hexes that a neighbour's large picture covers. */
  assetPath: text(),
  objectScale: number(1),
  objectOffsetY: number(),
  /** The point of the picture that stands on the hex centre, as fractions. */
  objectAnchorX: number(0.5),
  objectAnchorY: number(0.5),
  objectShadow: flag(),
  drawPriority: number(),
  autoOverlayForGround: text(),
  placementGrounds: list(),
  logicType: text(),
  objectRotationDeg: number(),
  objectProjectionShearY: number(),
  objectProjectionScaleY: number(1),
  hideImpassableMarker: flag(),
  /** How far the picture fades while it hides a unit. */
  unitOcclusionOpacity: number(1, { min: 0.2, max: 1 }),
  renderInFog: flag(),
  animationColumns: integer(1, { min: 1 }),
  animationRows: integer(1, { min: 1 }),
  animationFrameDurationMs: integer(0, { min: 0 }),
  placementMinQ: optionalNumber(),
  placementMaxQ: optionalNumber(),
  placementMinAbsR: optionalNumber(),
  placementMaxAbsR: optionalNumber(),
  /** For fixed layouts only: chance never picks it. */
  presentationOnly: flag(),
};

/** A ground texture or the picture of an object on the battlefield. `logicType` is the terrain type that it stands for. */
export type TerrainVisual = RecordOf<typeof terrainVisualSchema>;

export const combatTerrainVisuals: readonly TerrainVisual[] = readTable('combat_terrain_visuals', terrainVisualSchema, ['id'])
  .map((visual) => ({ ...visual, logicType: visual.logicType || visual.id }))
  .filter(({ logicType }) => combatTerrainTypes.has(logicType));
export const combatTerrainVisualsById: ReadonlyMap<string, TerrainVisual> = indexById(combatTerrainVisuals);
