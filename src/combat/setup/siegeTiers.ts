import { clamp } from '../../data/numbers';
import { cell, choice, integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { parseHexOffsets } from '../../data/table/subFormats';

const siegeTierSchema = {
  tier: number(1, { min: 1, max: 3 }),
  layoutId: choice(['SIEGE_BORDER', 'SIEGE_LEGACY'], 'SIEGE_LEGACY'),
  ramHp: number(240, { min: 1 }),
  /** What one blow of the ram takes from the gate. */
  ramDamage: number(80, { min: 1 }),
  ramInitiative: integer(90, { min: 0 }),
  gateHp: number(180, { min: 1 }),
  /** The share of its damage that an ordinary attack deals to the gate. */
  manualDamageMult: number(0.1, { min: 0 }),
  engineerCount: integer(2, { min: 1 }),
  /** With fewer engineers on their feet the ram stands still. */
  requiredEngineerCount: integer(1, { min: 1 }),
  allyCount: number(2, { min: 0 }),
  finaleEnemyCountMultiplier: number(1, { min: 1 }),
  finaleAllyCount: integer(2, { min: 0 }),
  interiorDefenderBonus: integer(0, { min: 0 }),
  commanderHpMultiplier: number(1, { min: 1 }),
  commanderStatMultiplier: number(1, { min: 1 }),
  commanderEquipmentValueMultiplier: number(1, { min: 1 }),
  defenderMinArmorValue: number(1, { min: 1 }),
  defenderMinHelmetValue: number(1, { min: 1 }),
  wallHalfSpan: number(6, { min: 2 }),
  wallQ: number(3),
  ramStartQ: number(-6),
  ramAdvanceDistance: integer(2, { min: 1 }),
  commanderMoraleDifficultyMod: number(25, { min: 0 }),
  cameraWallTargetRatio: number(0.5, { min: 0.1, max: 0.9 }),
  cameraRightOcclusionRatio: number(0, { min: 0, max: 0.45 }),
  /** Hexes that the gate covers, seen from its own. */
  gateFootprintOffsets: cell(parseHexOffsets),
  gateTowerBlockedOffsets: cell(parseHexOffsets),
};

/** How hard a siege is: ram and gate, who comes along, who waits inside, and how the wall runs. */
export type SiegeTier = RecordOf<typeof siegeTierSchema>;

const siegeTiers: readonly SiegeTier[] = readTable('siege_tiers', siegeTierSchema)
  .map((tier) => ({ ...tier, requiredEngineerCount: clamp(tier.requiredEngineerCount, 1, tier.engineerCount) }))
  .sort((a, b) => a.tier - b.tier);

/** The easiest tier for contracts that name none. */
export const getSiegeTier = (tier = 1): SiegeTier => siegeTiers.find((row) => row.tier === tier) ?? siegeTiers[0]!;

const siegeCommanderSchema = {
  commanderName: text(),
  aiType: choice(['ARMY', 'TANK'], 'ARMY'),
  mainHandId: text(),
  offHandPool: list(),
  armorPool: list(),
  helmetPool: list(),
};

/** A commander with a name, and his own gear. */
export type SiegeCommander = RecordOf<typeof siegeCommanderSchema>;

const siegeCommanders: readonly SiegeCommander[] = readTable('siege_commanders', siegeCommanderSchema, [
  'commanderName',
  'mainHandId',
]);

export const findSiegeCommander = (name: string | undefined): SiegeCommander | undefined =>
  siegeCommanders.find(({ commanderName }) => commanderName === name);
