/*
 * Decides whether a blow leaves a temporary injury, puts it on the unit and works out the weakened
 * stats. A roll narrows the templates to those that the blow can cause, draws one, finds it a
 * place among the active injuries and recalculates the stats from the values before any injury.
 * Units are never edited: callers must keep the unit that is returned, and null means that nothing
 * was added. All draws come from one random source, so their number and order matter wherever a
 * fight is to be repeated from the same source.
 */
import { createId } from '../../data/ids';
import { pickWeighted, type RandomSource } from '../../data/random';
import type { StatKey, Stats, TemporaryInjury } from '../../people/types';
import type { CombatUnit, HitLocation } from '../types';
import { getDamageTag } from './damageRolls';
import { getInjuryImmunityEffect, type UniqueEquipmentEffect } from './equipmentEffects';
import {
  getActiveInjuries,
  getValidTemporaryInjuries,
  type Injured,
  type InjuryMultiplier,
  injuryMultiplierKeys,
  type InjuryMultipliers,
  injurySeverityRank,
  temporaryInjuryTemplates,
  type TemporaryInjuryTemplate,
} from './injuryRecords';
import { injuryRules } from './injuryRules';
import { hasPerk } from './perkEffects';

export * from './healing';
export * from './injuryRecords';

type Wounded = Injured & Pick<CombatUnit, 'backgroundMedicalSuppressedInjuryId'>;

/**
 * 1 is neutral in a product, so these factors change nothing.
 */
const noPenalties = Object.fromEntries(injuryMultiplierKeys.map((key) => [key, 1])) as InjuryMultipliers;

/** All injuries together, except the one that a field medic has numbed. */
export function getInjuryStatMultipliers(unit: Wounded): InjuryMultipliers {
  // Compares the id of the single wound, not its kind. With no suppressed id every active injury
  // is felt.
  const felt = getActiveInjuries(unit).filter(({ instance }) => instance.instanceId !== unit.backgroundMedicalSuppressedInjuryId);
  if (felt.length === 0) return noPenalties;
  // Factors multiply and don't add up: 0.9 and 0.8 give 0.72.
  const product = (key: InjuryMultiplier) => felt.reduce((factor, { template }) => factor * template[key], 1);
  return Object.fromEntries(injuryMultiplierKeys.map((key) => [key, product(key)])) as InjuryMultipliers;
}

/**
 * Rounds up, so a fraction costs a whole point: 3 AP at a factor of 1.5 is 4.5, hence 5.
 */
export const applyInjuryMoveApCost = (apCost: number, unit: Wounded): number =>
  Math.ceil(apCost * getInjuryStatMultipliers(unit).moveApCostMult);

/** Injuries lower no stat below these. */
export const leastStats: Stats = { meleeSkill: 1, rangedSkill: 1, meleeDefense: 0, rangedDefense: 0, resolve: 1, initiative: 1 };

/** The tiny addition makes halves round up even where floating point puts the product just below. */
export const weaken = (base: number, factor: number, least: number): number => Math.max(least, Math.round(base * factor + 1e-9));

/** Always calculates from the stats before any injury, so a healed or numbed injury leaves no loss behind. */
export function applyInjuryStats(unit: CombatUnit): CombatUnit {
  // Without stored base values the unit counts as unhurt so far, and its present stats become the
  // base. From then on the stored ones win, so a lasting change to the stats or to the fatigue
  // maximum must reach them too, or the next calculation undoes it.
  const { injuryBaseStats = unit.stats, injuryBaseMaxFatigue = unit.maxFatigue } = unit;
  const multipliers = getInjuryStatMultipliers(unit);
  // For example, 20 at a factor of 0.75 becomes 15. The key is built from the stat's name, so each
  // stat needs a multiplier named after it with "Mult" at the end.
  const weakened = (key: StatKey) => weaken(injuryBaseStats[key], multipliers[`${key}Mult`], leastStats[key]);
  const maxFatigue = weaken(injuryBaseMaxFatigue, multipliers.maxFatigueMult, 1);
  // Fatigue is cut to the new maximum: 90 under a maximum of 80 becomes 80. It doesn't climb back
  // when the maximum recovers.
  return {
    ...unit,
    injuryBaseStats,
    injuryBaseMaxFatigue,
    maxFatigue,
    fatigue: Math.min(unit.fatigue, maxFatigue),
    stats: {
      meleeSkill: weakened('meleeSkill'),
      rangedSkill: weakened('rangedSkill'),
      meleeDefense: weakened('meleeDefense'),
      rangedDefense: weakened('rangedDefense'),
      resolve: weakened('resolve'),
      initiative: weakened('initiative'),
    },
  };
}

export type InjuryOutcome = 'ADDED' | 'REFRESHED' | 'REPLACED';

interface InjuryPlace {
  /**
   * Counts within the active injuries, not within the unit's raw list, which may still hold healed
   * ones.
   */
  readonly index: number;
  readonly outcome: InjuryOutcome;
}

/** A new injury replaces one of its kind, else fills a free place, else replaces a lighter one. Null when it can't. */
function placeFor(template: TemporaryInjuryTemplate, unit: Injured): InjuryPlace | null {
  const active = getActiveInjuries(unit);
  // Looked for before the limit, so a unit with a full list can still have a wound renewed, and no
  // kind is added twice.
  const same = active.findIndex((injury) => injury.template.id === template.id);
  if (same >= 0) return { index: same, outcome: 'REFRESHED' };
  if (active.length < injuryRules.maxActiveTemporaryInjuries) return { index: active.length, outcome: 'ADDED' };
  const ranks: number[] = active.map((injury) => injurySeverityRank[injury.template.severity]);
  const lightest = Math.min(...ranks);
  // An equally severe injury is refused. Among several lightest ones the first gives way: with
  // ranks 2, 1, 1 a new injury of rank 2 goes to index 1.
  return injurySeverityRank[template.severity] > lightest ? { index: ranks.indexOf(lightest), outcome: 'REPLACED' } : null;
}

export function addTemporaryInjury(
  unit: CombatUnit,
  instance: TemporaryInjury,
  template: TemporaryInjuryTemplate,
): { readonly unit: CombatUnit; readonly outcome: InjuryOutcome } | null {
  const place = placeFor(template, unit);
  if (!place) return null;
  // This list has the same entries in the same order as the one that the place was counted in.
  // Healed and unknown injuries are dropped for good here.
  const temporaryInjuries = [...getValidTemporaryInjuries(unit)];
  // At an index equal to the length this appends. A refresh takes over the new wound whole, even
  // if its duration is shorter than what was left.
  temporaryInjuries[place.index] = instance;
  return { unit: applyInjuryStats({ ...unit, temporaryInjuries }), outcome: place.outcome };
}

export interface InjuryRollOptions {
  readonly rng?: RandomSource;
  readonly abilityId?: string;
  /** The day of the world. */
  readonly day: number;
  readonly instanceIdFactory?: () => string;
  /** Gets the effect of the gear that prevented an injury. */
  readonly onPrevented?: (effect: UniqueEquipmentEffect) => void;
}

export interface RolledInjury {
  readonly unit: CombatUnit;
  readonly instance: TemporaryInjury;
  readonly template: TemporaryInjuryTemplate;
  readonly outcome: InjuryOutcome;
}

/** Of the injuries that such a blow can cause, the most severe. */
function possibleInjuries(
  attacker: CombatUnit,
  target: CombatUnit,
  hitLocation: HitLocation,
  hpDamage: number,
  abilityId: string | undefined,
): readonly TemporaryInjuryTemplate[] {
  const damageTag = getDamageTag(attacker, abilityId);
  // A factor below 1 lowers the threshold. With 0.7, a needed share of 0.15 would become 0.105, so
  // 11 damage to a unit of 100 HP is enough and 10 is not.
  const ease = hasPerk(attacker, 'crippling_strikes') ? injuryRules.cripplingStrikesThresholdMult : 1;
  const candidates = temporaryInjuryTemplates.filter(
    (template) =>
      template.hitLocation === hitLocation &&
      (template.damageTag === 'ANY' || template.damageTag === damageTag) &&
      hpDamage / target.maxHp >= template.minDamageRatio * ease,
  );
  // Without candidates this is -Infinity, and the filter below returns an empty list.
  const gravest = Math.max(...candidates.map((template) => injurySeverityRank[template.severity]));
  return candidates.filter((template) => injurySeverityRank[template.severity] === gravest);
}

/** Null when the blow leaves no injury. Even if gear prevents it, its kind, duration and id have been drawn by then. */
export function rollTemporaryInjury(
  attacker: CombatUnit,
  target: CombatUnit,
  hitLocation: HitLocation,
  hpDamage: number,
  { rng = Math.random, abilityId, day, instanceIdFactory = () => createId('injury', { rng }), onPrevented }: InjuryRollOptions,
): RolledInjury | null {
  // These cases end before any draw. The check of the maximum HP also keeps the division by it
  // meaningful.
  if (target.unitType === 'UNDEAD' || target.isDead || hpDamage <= 0 || target.maxHp <= 0) return null;
  const possible = possibleInjuries(attacker, target, hitLocation, hpDamage, abilityId);
  const template = pickWeighted(possible, ({ weight }) => weight, rng);
  if (!template) return null;
  const { recoveryDaysMin, recoveryDaysMax } = template;
  // With 3 to 6 days and a draw of 0.4 the raw value is 4.2. Doubled and rounded up that is 9 half
  // days, or 4.5 days.
  const days = Math.ceil((recoveryDaysMin + (recoveryDaysMax - recoveryDaysMin) * rng()) * 2) / 2;
  const instance: TemporaryInjury = {
    instanceId: instanceIdFactory(),
    templateId: template.id,
    initialRecoveryDays: days,
    remainingRecoveryDays: days,
    inflictedDay: day,
  };
  // Tried before the gear is asked, so protection is reported only for an injury that would really
  // have been added.
  const added = addTemporaryInjury(target, instance, template);
  if (!added) return null;
  const protection = getInjuryImmunityEffect(target, hitLocation);
  if (protection) {
    onPrevented?.(protection);
    return null;
  }
  // Brings the updated unit and the outcome along with the wound. The target passed in stays as it
  // was.
  return { ...added, instance, template };
}
