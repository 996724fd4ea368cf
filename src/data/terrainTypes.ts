import { flag, indexById, integer, number, readTable, text, type RecordOf } from './table/schema';

const terrainTypeSchema = {
  id: text(),
  name: text(),
  passable: flag(),
  /** Action points to enter. */
  moveCost: number(2),
  /** Levels above the plain: of the ground itself, or of a hex under such an object. */
  height: integer(),
  /** Percent, only shown to the player: the next fields hold what cover does. */
  coverValue: number(),
  rangedDefMod: number(),
  meleeDefMod: number(),
  meleeAtkMod: number(),
  baseColor: text(),
  lightColor: text(),
  darkColor: text(),
  blocksLineOfSight: flag(),
  /** May catch a shot that passes. */
  lineOfFireCover: flag(),
  description: text(),
};

/** What a hex of the battlefield can be: bare ground, a surface laid over it, or an object that stands there. */
export type CombatTerrainType = RecordOf<typeof terrainTypeSchema>;

export const combatTerrainTypes: ReadonlyMap<string, CombatTerrainType> = indexById(
  readTable('combat_terrain_types', terrainTypeSchema, ['id']),
);

export const isPassableTerrain = (type: string | undefined): boolean =>
  type !== undefined && combatTerrainTypes.get(type)?.passable === true;
