/*
 * Explains a unit's six combat attributes by starting from the value it brought to the battle and
 * applying a list of changes in order. `buildStatRows` assembles the lists, partly through
 * `skillRow` and `defenseRow`, and `statRow` adds them up and words each source. The order within
 * a list is part of the result, because some changes are computed from the sum reached so far.
 * Nothing here alters the unit or the state.
 */
import { vulnerabilityOf } from '../../combat/rules/hitChance';
import {
  getAnticipationBonus,
  getDodgeDefenseBonus,
  getFastAdaptationBonus,
  getIntactShield,
  getLoneWolfMult,
  getShieldExpertBonus,
  isLoneWolfActive,
} from '../../combat/rules/hitPerks';
import { getUnitAffixTotals } from '../../combat/rules/equipmentEffects';
import { getBannerAuraMoraleMod, getMoraleEffects } from '../../combat/rules/morale';
import { getNetDefenseFactor, isNetted } from '../../combat/rules/nets';
import { getStaggeredInitiative } from '../../combat/rules/statuses';
import type { CombatState, CombatUnit } from '../../combat/types';
import { combatConstants } from '../../data/combatConstants';
import { signedNumber } from '../../data/numbers';

/* A unit's attributes as they are now in the battle, and what changed them. */

export type CombatStatKey = 'meleeSkill' | 'rangedSkill' | 'meleeDefense' | 'rangedDefense' | 'resolve' | 'initiative';

export interface CombatStatRow {
  readonly key: CombatStatKey;
  readonly label: string;
  /** As the unit came to the battle. */
  readonly baseValue: number;
  /**
   * Never below 0, so it can be higher than the sum of the sources: a base of 5 with a change of
   * −9 shows 0.
   */
  readonly currentValue: number;
  /** The first names the base, the others what changed it. */
  readonly sources: readonly string[];
}

/** Of the ground that the unit stands on. */
export interface TerrainModifiers {
  /**
   * Counts for melee skill only; the row for ranged skill takes 0 from the ground.
   */
  readonly meleeAtkMod: number;
  readonly meleeDefMod: number;
  readonly rangedDefMod: number;
}

const labels: Readonly<Record<CombatStatKey, string>> = {
  meleeSkill: '近战命中',
  rangedSkill: '远程命中',
  meleeDefense: '近战防御',
  rangedDefense: '远程防御',
  resolve: '胆识',
  initiative: '当前先手',
};

/** What adds to a number: a fixed amount, or one that depends on the sum so far. */
type Change = readonly [source: string, amount: number | ((sum: number) => number)];

/**
 * Runs through the changes in the order given. A change of 0 leaves no source, so callers can list
 * effects that don't apply now. The sum may dip below 0 on the way, and only the final value is
 * limited.
 */
function statRow(key: CombatStatKey, unit: CombatUnit, changes: readonly Change[]): CombatStatRow {
  const baseValue = unit.stats[key];
  let sum = baseValue;
  const sources = [`入场属性 ${baseValue}`];
  for (const [source, amount] of changes) {
    // A function gets the sum including the changes before it, not the base.
    const change = typeof amount === 'number' ? amount : amount(sum);
    if (change !== 0) sources.push(`${source} ${signedNumber(change)}`);
    sum += change;
  }
  return { key, label: labels[key], baseValue, currentValue: Math.max(0, sum), sources };
}

/**
 * Turns a factor into the amount to add, rounded down on the new sum: 55 at 1.15 becomes 63, so
 * the change is 8. A factor below 1 gives a negative amount, and 1 leaves a whole number
 * unchanged.
 */
const grownBy =
  (factor: number) =>
  (sum: number): number =>
    Math.floor(sum * factor) - sum;

/**
 * The lone wolf factor comes first and so multiplies the base alone; morale, ground and adaptation
 * are added unmultiplied.
 */
function skillRow(key: 'meleeSkill' | 'rangedSkill', unit: CombatUnit, state: CombatState, terrain: TerrainModifiers) {
  return statRow(key, unit, [
    ['独胆', grownBy(loneWolfFactor(unit, state))],
    ['士气', getMoraleEffects(unit.morale).hitChanceMod],
    ['地形', key === 'meleeSkill' ? terrain.meleeAtkMod : 0],
    ['临机应变', getFastAdaptationBonus(unit)],
  ]);
}

function defenseRow(key: 'meleeDefense' | 'rangedDefense', unit: CombatUnit, state: CombatState, terrain: TerrainModifiers) {
  const isRanged = key === 'rangedDefense';
  const shield = getIntactShield(unit);
  // `??` keeps a ranged bonus of 0 and falls back to the general one only if none is given.
  // Without an intact shield the cover is 0.
  const cover = (isRanged ? (shield?.rangedBonus ?? shield?.defenseBonus) : shield?.defenseBonus) ?? 0;
  const isMomentous = (unit.qiongqiWingMomentumTurns ?? 0) > 0;
  // The affix percentage is taken of the base, as it comes first, and is never negative: 20 with
  // 10% adds 2. The net has to stay last, since it takes its share of everything above it, shield
  // and wall included.
  return statRow(key, unit, [
    ['格挡词缀', (base) => Math.floor((base * Math.max(0, getUnitAffixTotals(unit).parryBonusPct)) / 100)],
    ['独胆', grownBy(loneWolfFactor(unit, state))],
    ['身法', getDodgeDefenseBonus(unit)],
    ['预判', isRanged ? getAnticipationBonus(unit) : 0],
    ['兵势', unit.reachAdvantageBonus ?? 0],
    [shield?.name || '盾牌', cover],
    ['盾法精通', getShieldExpertBonus(unit)],
    ['盾墙', shield && unit.isShieldWall ? combatConstants.shieldWallDefenseBonus : 0],
    ['翼势', isMomentous ? combatConstants.qiongqiWingMomentumDefenseBonus : 0],
    ['虚弱', -vulnerabilityOf(unit)],
    ['士气', getMoraleEffects(unit.morale).defenseMod],
    ['地形', isRanged ? terrain.rangedDefMod : terrain.meleeDefMod],
    ['缠网', isNetted(unit) ? grownBy(getNetDefenseFactor(unit)) : 0],
  ]);
}

/**
 * A factor of 1 stands for no effect, which then drops out of the sources.
 */
const loneWolfFactor = (unit: CombatUnit, state: CombatState): number => (isLoneWolfActive(unit, state) ? getLoneWolfMult() : 1);

/**
 * The banner's modifier is negated, so a negative one raises resolve. Initiative is calculated
 * elsewhere as a whole, so its single change is the difference from the base: 70 against 100 gives
 * −30.
 */
export const buildStatRows = (unit: CombatUnit, state: CombatState, terrain: TerrainModifiers): CombatStatRow[] => [
  skillRow('meleeSkill', unit, state, terrain),
  skillRow('rangedSkill', unit, state, terrain),
  defenseRow('meleeDefense', unit, state, terrain),
  defenseRow('rangedDefense', unit, state, terrain),
  statRow('resolve', unit, [
    ['战旗支援', -getBannerAuraMoraleMod(unit, state)],
    ['饱食', Math.max(0, unit.gorgeStacks ?? 0) * combatConstants.moraleGorgeResolveBonusPerStack],
  ]),
  statRow('initiative', unit, [['疲劳/状态', getStaggeredInitiative(unit, state.round) - unit.stats.initiative]]),
];
