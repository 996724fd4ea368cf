import { from, number, readTable, text } from '../../data/table/schema';

const roamerSchema = {
  bossId: from('enemyType', text()),
  compositionKey: from('enemyType', text()),
  name: text(),
  minDay: from('roamingMinDay', number()),
  cooldownDays: from('roamingCooldownDays', number()),
  speedMin: from('roamingSpeedMin', number()),
  speedMax: from('roamingSpeedMax', number()),
  alertRadius: from('roamingAlertRadius', number()),
  chaseRadius: from('roamingChaseRadius', number()),
  territoryRadius: from('roamingTerritoryRadius', number()),
  worldAIType: from('roamingWorldAIType', text('BEAST')),
  entityType: from('roamingEntityType', text('BEAST')),
};

const rows = readTable('enemy_compositions', roamerSchema, ['minDay']).filter(({ minDay }) => minDay > 0);

/** Leaders with a party of their own: who they are, from which day on, and how far they look and go. */
export const roamingBossDefinitions = rows.filter(
  ({ bossId }, index) => rows.findIndex((row) => row.bossId === bossId) === index,
);

/** Only these roam the map on their own. The finale's commanders have no cooldown and appear with their chapter. */
export const wanderingBosses = roamingBossDefinitions.filter(({ cooldownDays }) => cooldownDays > 0);

export type RoamingBossDefinition = (typeof roamingBossDefinitions)[number];

export const roamingBossesById: ReadonlyMap<string, RoamingBossDefinition> = new Map(
  roamingBossDefinitions.map((boss) => [boss.bossId, boss]),
);
export const roamingBossesByName: ReadonlyMap<string, RoamingBossDefinition> = new Map(
  roamingBossDefinitions.map((boss) => [boss.name, boss]),
);
export const roamingBossNames: ReadonlySet<string> = new Set(roamingBossesByName.keys());
