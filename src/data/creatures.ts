/*
 * Reads two tables into maps keyed by `aiConfig` when the module loads, one for bodies and one for
 * fighting behaviour, and answers questions about a unit from them. A unit carries a list of ids,
 * and both lookups run through `firstKnown`, each against its own map. One unit may therefore take
 * its body from one id and its behaviour from another. When no id matches, the lookups give null,
 * and the functions built on them turn that into a constant or a plain false.
 */
import { combatConstants } from './combatConstants';
import { choice, flag, integer, list, number, readTable, text, type RecordOf } from './table/schema';

/**
 * The first argument is what a field takes when its row leaves it open. Multipliers of a stat take
 * 1, which leaves the stat as it is.
 */
const creatureSchema = {
  aiConfig: text(),
  weaponName: text(),
  weaponDesc: text(),
  dmgMin: number(),
  dmgMax: number(),
  armorPen: number(),
  armorDmg: number(),
  fatCost: number(),
  hitMod: number(),
  hpMult: number(1),
  meleeSkillMult: number(1),
  initiativeMult: number(1),
  resolveMult: number(1),
  rangedSkillMult: number(1),
  turnStartAP: number(combatConstants.turnStartAP, { min: 1 }),
  grantedAbilities: list(),
  packAuraRadius: number(0, { min: 0 }),
  packAuraHitBonus: number(),
  packAuraTargetAiConfigs: list(),
  bleedHpThreshold: number(0, { min: 0 }),
  bleedDamagePerTurn: number(0, { min: 0 }),
  bleedDurationTurns: number(0, { min: 0 }),
  executeHpThreshold: number(0, { min: 0 }),
  executeDamageMult: number(1, { min: 1 }),
  sweepDamageMult: number(0, { min: 0 }),
  sweepMaxSecondaryTargets: integer(0, { min: 0 }),
  sweepAiBonusPerExtraTarget: number(),
  pushChance: number(0, { min: 0, max: 100 }),
};

/** A beast's or monster's body: its natural weapon, its stats as multiples of a man's, its special attacks. */
export type CreatureConfig = RecordOf<typeof creatureSchema>;

/**
 * `as const` keeps the names as literals, so the type below follows this list: a tree added here
 * is at once part of the type and a choice in the schema.
 */
const behaviorTrees = ['SHANKUI_BOSS', 'SHANKUI_MINION', 'TAOYAN', 'TAOYAN_MINION', 'GHOST', 'QIONGQI', 'QINGQIU'] as const;
export type BossBehaviorTree = (typeof behaviorTrees)[number];

const behaviorSchema = {
  aiConfig: text(),
  behaviorTree: choice<BossBehaviorTree | ''>(behaviorTrees, ''),
  corpseSearchRadius: number(),
  corpseSeekBias: number(),
  emergencyHpThreshold: number(),
  rockThrowMinRange: number(),
  rockThrowMaxRange: number(),
  rockThrowBacklineBias: number(),
  packSupportRadius: number(),
  focusGrabbedTargetBias: number(),
  preferredRange: number(1),
  terrorRadius: number(),
  terrorMinTargets: number(),
  terrorCooldownTurns: number(),
  charmAbilityId: text(),
  charmRange: number(),
  charmCooldownTurns: number(),
  charmDurationTurns: number(),
  charmResolveDifficulty: number(),
  hexAbilityId: text(),
  hexRange: number(),
  hexCooldownTurns: number(),
  hexDurationTurns: number(),
  stunImmune: flag(),
  fixedCountOnScale: flag(),
  hpMult: number(1),
  meleeSkillMult: number(1),
  rangedSkillMult: number(1),
  meleeDefenseBonus: number(),
  rangedDefenseBonus: number(),
  initiativeBonus: number(),
  resolveBonus: number(),
  weaponDamageMult: number(1),
  leapAbilityId: text(),
  leapCooldownTurns: number(),
  leapMinRange: number(),
  leapMaxRange: number(),
  leapBacklineBias: number(),
  leapWhileEngaged: flag(),
  leapEngagedScoreMargin: number(0, { min: 0 }),
  vulnerableTurns: number(),
  vulnerableDefensePenalty: number(),
  vulnerableDamageMult: number(combatConstants.qiongqiVulnerableDamageMult),
  leapDamageMult: number(1),
  turnStartRegenRatio: number(0, { min: 0 }),
  turnStartRegenName: text(),
  inheritRandomTraits: flag(true),
};

/** How a boss or one of its followers fights: the behaviour tree and the numbers that tune it. */
export type AiBehaviorConfig = RecordOf<typeof behaviorSchema>;

/**
 * Should two rows share an `aiConfig`, the later one replaces the earlier, since a Map keeps the
 * last value set for a key.
 */
const byAiConfig = <T extends { readonly aiConfig: string }>(records: readonly T[]): ReadonlyMap<string, T> =>
  new Map(records.map((record) => [record.aiConfig, record]));

export const creatureConfigs = byAiConfig(readTable('creature_configs', creatureSchema, ['aiConfig']));
export const aiBehaviorConfigs = byAiConfig(readTable('ai_behavior_configs', behaviorSchema, ['aiConfig']));

interface Configured {
  /**
   * Order matters: earlier ids take precedence, and a missing list counts as an empty one.
   */
  readonly aiConfig?: readonly string[];
}

/** The first of a unit's configurations that the table knows counts. */
function firstKnown<T>({ aiConfig = [] }: Configured, configs: ReadonlyMap<string, T>): T | null {
  // Ids without a row are skipped and rows are not merged: NOTHING, BEAST_WOLF, BEAST_ALPHA_WOLF
  // gives the wolf's row alone.
  const known = aiConfig.find((id) => configs.has(id));
  // The `!` holds because `find` returns only an id that `has` has just confirmed.
  return known === undefined ? null : configs.get(known)!;
}

export const getCreatureConfig = (unit: Configured): CreatureConfig | null => firstKnown(unit, creatureConfigs);
export const getAiBehaviorConfig = (unit: Configured): AiBehaviorConfig | null => firstKnown(unit, aiBehaviorConfigs);

/**
 * The fallback is the same constant that the schema uses, so a unit without a row and a row with
 * an open cell agree.
 */
export const getTurnStartAp = (unit: Configured): number => getCreatureConfig(unit)?.turnStartAP ?? combatConstants.turnStartAP;

/** The corpse eaters: the devourer and its brood. */
export function isTaoyanUnit(unit: Configured): boolean {
  // Goes by the behaviour tree, not the id, so a new row with either tree counts without a change
  // here. A unit without a row has no tree and gives false.
  const tree = getAiBehaviorConfig(unit)?.behaviorTree;
  return tree === 'TAOYAN' || tree === 'TAOYAN_MINION';
}
