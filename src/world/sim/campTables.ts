import { integer, list, number, optionalNumber, readTable, text, choice, type RecordOf } from '../../data/table/schema';
import type { CampRegion } from '../types';

/* The kinds of camps, and the parties that they send out. */

const spawnRuleSchema = {
  region: choice<CampRegion>(['NORTH', 'CENTRAL', 'SOUTH', 'DESERT'], 'CENTRAL'),
  entityType: text(),
  entitySubType: text(),
  faction: text(),
  /** In days. */
  spawnCooldown: number(),
  namePool: list(),
  speedMin: number(),
  speedMax: number(),
  alertMin: number(),
  alertMax: number(),
  chaseMin: number(),
  chaseMax: number(),
  strengthMin: optionalNumber(),
  strengthMax: integer(),
  fleeMin: optionalNumber(),
  fleeMax: number(),
  territoryMin: optionalNumber(),
  territoryMax: number(),
  aiState: text(),
  preferredTerrain: list(),
  /** The band of latitude, as shares of the map's height from the north. */
  yRangeMin: number(),
  yRangeMax: number(),
};

export type RoamingSpawnRule = RecordOf<typeof spawnRuleSchema>;

/** A camp's `templateIndex` is an index into this list. */
export const campTemplates: readonly RoamingSpawnRule[] = readTable('roaming_spawn_rules', spawnRuleSchema);

export const campKinds = new Map(
  readTable('camp_kinds', { entityType: text(), name: text(), enemyType: text() }).map((kind) => [kind.entityType, kind]),
);

export const campKindOf = (entityType: string): { readonly name: string; readonly enemyType: string } =>
  campKinds.get(entityType) ?? { name: '敌方营地', enemyType: 'BANDIT' };

export const findTemplateIndex = (region: CampRegion | undefined, entityType: string): number =>
  campTemplates.findIndex((rule) => rule.region === region && rule.entityType === entityType);
