import { nonZero, number, optionalText, readTable, text, choice } from '../../data/table/schema';
import type { StrongholdRank } from './types';

/* The tables of strongholds: buildings, ranks, panels, and the enemies who attack them. */

/** From the lowest to the highest. */
export const strongholdRankOrder: readonly StrongholdRank[] = ['OUTPOST', 'FORT', 'CASTLE', 'STRONGHOLD'];

export const strongholdBuildings = readTable('stronghold_buildings', {
  buildingId: text(),
  level: nonZero(1),
  name: text(),
  description: text(),
  summary: text(),
  impactText: text(),
  goldCost: number(),
  effectType: text(),
  /** Added to those of the levels below. */
  effectValue: number(),
  icon: text(),
});

export type StrongholdBuildingLevel = (typeof strongholdBuildings)[number];

export const strongholdBuildingIds: readonly string[] = [...new Set(strongholdBuildings.map(({ buildingId }) => buildingId))];

export const strongholdRanks = readTable('stronghold_ranks', {
  rankId: choice(strongholdRankOrder, 'OUTPOST'),
  level: nonZero(1),
  name: text(),
  description: text(),
  /** What it takes to come to this rank. */
  goldCost: number(),
  minBuildings: number(),
  defenseDifficulty: number(1, { min: 1, max: 3 }),
  raidGapMin: nonZero(20),
  raidGapMax: nonZero(30),
  raidRadius: nonZero(18),
  maxBuildingLevel: nonZero(3),
  picture: text(),
}).sort((one, other) => one.level - other.level);

export type StrongholdRankConfig = (typeof strongholdRanks)[number];

/** An unknown rank counts as the lowest. */
export const findStrongholdRank = (rankId: string | null | undefined): StrongholdRankConfig =>
  strongholdRanks.find((rank) => rank.rankId === rankId) ?? strongholdRanks[0]!;

export const nextStrongholdRank = (rank: StrongholdRank): StrongholdRank | null =>
  strongholdRankOrder[strongholdRankOrder.indexOf(rank) + 1] ?? null;

export const strongholdPanelTabs = readTable('stronghold_panel_tabs', {
  id: text(),
  order: number(),
  icon: text(),
  label: text(),
  desc: text(),
  helpText: text(),
})
  .map((tab) => ({ ...tab, label: tab.label || tab.id }))
  .sort((one, other) => one.order - other.order);

export type StrongholdPanelTab = (typeof strongholdPanelTabs)[number];

export const strongholdStatFormats = readTable('stronghold_stat_formats', {
  key: text(),
  order: number(),
  label: text(),
  format: text(),
})
  .map((line) => ({ ...line, label: line.label || line.key }))
  .sort((one, other) => one.order - other.order);

/** Who attacks a new or growing stronghold, by the route that the band has taken. */
export const strongholdDefenseEnemies = readTable('stronghold_defense_enemies', {
  routeId: text('UNLOCKED'),
  targetEntityName: text('袭寨流寇'),
  enemyType: text('BANDIT'),
  worldAIType: optionalText(),
  difficultyBonus: number(),
  weight: nonZero(1, { min: 1 }),
}).map((enemy) => ({ ...enemy, worldAIType: enemy.worldAIType ?? enemy.enemyType }));

export type StrongholdDefenseEnemy = (typeof strongholdDefenseEnemies)[number];

/** Whom each kind of camp sends to raid a stronghold. */
export const raidSourceProfiles = readTable('raid_source_profiles', {
  sourceWorldAIType: text('BANDIT'),
  targetEntityName: text('袭寨敌军'),
  enemyType: text('BANDIT'),
  worldAIType: optionalText(),
  difficultyBonus: number(),
  strengthMultiplier: nonZero(1, { min: 0.1 }),
  forcedVariantId: optionalText(),
  combatEncounterKind: optionalText(),
}).map((profile) => ({
  ...profile,
  worldAIType: profile.worldAIType ?? profile.enemyType,
  combatEncounterKind: profile.combatEncounterKind?.toUpperCase(),
}));

export type RaidSourceProfile = (typeof raidSourceProfiles)[number];
