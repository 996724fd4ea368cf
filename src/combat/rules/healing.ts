/*
 * Works out how mercenaries recover or starve over half a day, what a healer charges, and which
 * lasting injury follows a deadly blow. For a half day, medicine is first dealt out in whole
 * portions by need; each member then regains HP and has injury time taken off, both faster with
 * care. Results are new records and the lists passed in stay as they were. The rates, costs and
 * caps come from `injuryRules`.
 */
import { pickWeighted, type RandomSource } from '../../data/random';
import type { Mercenary } from '../../people/types';
import type { FatalInjuryContext } from '../types';
import { getActiveInjuries, getWorstInjuryRank, permanentInjuryTraits } from './injuryRecords';
import { injuryRules } from './injuryRules';

/**
 * Both multipliers count as 1 when missing or lower, so they can only speed up healing. When
 * `isStarving` is set, everything here but `rng` is ignored.
 */
export interface HealingOptions {
  readonly rng?: RandomSource;
  readonly hpHealMultiplier?: number;
  readonly injuryRecoveryMultiplier?: number;
  readonly isStarving?: boolean;
  readonly strongholdHealBonus?: number;
}

/**
 * `mercenaries` keeps the order of the input, while `caredMercenaryIds` runs from the most to the
 * least urgent case.
 */
export interface HealingResult {
  readonly mercenaries: readonly Mercenary[];
  readonly medicineRemaining: number;
  readonly caredMercenaryIds: readonly string[];
}

const needsCare = (member: Mercenary): boolean => member.hp < member.maxHp || getActiveInjuries(member).length > 0;

/** The worst injuries first, then the lowest share of HP. */
const getHealingCareOrder = (mercenaries: readonly Mercenary[]): Mercenary[] =>
  mercenaries
    .filter(needsCare)
    .toSorted((a, b) => getWorstInjuryRank(b) - getWorstInjuryRank(a) || a.hp / a.maxHp - b.hp / b.maxHp);

/**
 * Days taken off each injury in half a day. The stronghold's share has its own cap, and its sum
 * with the medicine bonus has a second one. A combined bonus of 0.5 gives one and a half times the
 * base rate.
 */
export function getInjuryRecoveryPerHalfDay(strongholdHealBonus: number, isCaredFor: boolean): number {
  const { baseRecoveryDaysPerHalfDay, maxCombinedRecoveryBonus, medicineRecoveryBonus } = injuryRules;
  const { maxStrongholdRecoveryBonus, strongholdRecoveryBonusPerHealPoint } = injuryRules;
  const shelter = Math.min(maxStrongholdRecoveryBonus, Math.max(0, strongholdHealBonus) * strongholdRecoveryBonusPerHealPoint);
  const bonus = Math.min(maxCombinedRecoveryBonus, shelter + (isCaredFor ? medicineRecoveryBonus : 0));
  return baseRecoveryDaysPerHalfDay * (1 + bonus);
}

/**
 * All injuries heal side by side, each by the full number of days. The new list is built from the
 * active ones, so any others drop out of the record here.
 */
function recover(member: Mercenary, days: number): Mercenary {
  const active = getActiveInjuries(member);
  if (active.length === 0) return member;
  const temporaryInjuries = active
    .map(({ instance }) => ({ ...instance, remainingRecoveryDays: instance.remainingRecoveryDays - days }))
    // Floating point may leave a tiny remainder of a healed injury.
    .filter((injury) => injury.remainingRecoveryDays > 0.0001);
  return { ...member, temporaryInjuries };
}

/**
 * Takes 2 to 4 HP but leaves at least 1, so hunger alone doesn't kill: 4 HP with a random 0.9
 * gives 4 − 2 − 2 = 0, raised to 1.
 */
const starve = (member: Mercenary, rng: RandomSource): Mercenary => ({
  ...member,
  hp: Math.max(1, member.hp - 2 - Math.floor(rng() * 3)),
});

/** Half a day of healing, or of starving. */
export function applyDailyHealing(
  mercenaries: readonly Mercenary[],
  medicine: number,
  options: HealingOptions = {},
): HealingResult {
  const { rng = Math.random, strongholdHealBonus = 0 } = options;
  // Starving members get no care: medicine isn't spent and injuries don't move on.
  if (options.isStarving) {
    const hungry = mercenaries.map((member) => starve(member, rng));
    return { mercenaries: hungry, medicineRemaining: medicine, caredMercenaryIds: [] };
  }
  const { medicineCostPerHalfDay, medicineHpHealPerHalfDay } = injuryRules;
  // Part of a portion helps nobody: 7 medicine at a cost of 2 makes 3 portions and leaves 1. The
  // lower limit matters because `slice` would count a negative end from the back of the list.
  const portions = Math.max(0, Math.floor(medicine / medicineCostPerHalfDay));
  const caredMercenaryIds = getHealingCareOrder(mercenaries)
    .slice(0, portions)
    .map((member) => member.id);
  const cared = new Set(caredMercenaryIds);
  const hpFactor = Math.max(1, options.hpHealMultiplier ?? 1);
  const recoveryFactor = Math.max(1, options.injuryRecoveryMultiplier ?? 1);

  // Draws a random number just for members below full HP, so the number of draws depends on who is
  // wounded.
  const heal = (member: Mercenary): Mercenary => {
    if (member.hp >= member.maxHp) return member;
    const care = cared.has(member.id) ? medicineHpHealPerHalfDay : 0;
    // For example, a random 0.6 gives 2 points; with a stronghold bonus of 1, no medicine and a
    // factor of 1.5 that is 4.5, rounded to 5.
    const points = Math.max(1, Math.round((1 + Math.floor(rng() * 2) + care + strongholdHealBonus) * hpFactor));
    return { ...member, hp: Math.min(member.maxHp, member.hp + points) };
  };
  return {
    mercenaries: mercenaries.map((member) =>
      recover(heal(member), getInjuryRecoveryPerHalfDay(strongholdHealBonus, cared.has(member.id)) * recoveryFactor),
    ),
    medicineRemaining: medicine - caredMercenaryIds.length * medicineCostPerHalfDay,
    caredMercenaryIds,
  };
}

/** A city healer's price for full HP and the end of all temporary injuries. */
export function getTreatmentCost(member: Mercenary): number {
  // Each injury costs its base price times the share of recovery still ahead: 3 of 12 days left at
  // a base of 40 costs 10. Without an initial duration there is no share to take, so it adds
  // nothing.
  const wounds = getActiveInjuries(member).reduce((sum, { instance, template }) => {
    const { initialRecoveryDays: initial, remainingRecoveryDays: remaining } = instance;
    return initial > 0 ? sum + template.treatmentBaseCost * Math.min(1, remaining / initial) : sum;
  }, 0);
  // Wounds are rounded up before HP is added, then the sum again: 10.2 for wounds and 2.5 for HP
  // make 11 + 2.5, so 14.
  return Math.ceil(Math.max(0, member.maxHp - member.hp) * injuryRules.cityMissingHpCost + Math.ceil(wounds));
}

export const getCheatedDeathChance = (): number => injuryRules.cheatedDeathChance;
export const getCheatedDeathRestDays = (): number => injuryRules.cheatedDeathRestDays;

/** The permanent injury of a member who survived a deadly blow: one he doesn't have yet, which fits the blow if possible. */
export function rollPermanentInjuryTrait(
  currentTraitIds: readonly string[],
  fatalContext?: FatalInjuryContext | null,
  random: RandomSource = Math.random,
): string | null {
  const candidates = permanentInjuryTraits.filter(({ traitId }) => !currentTraitIds.includes(traitId));
  // A fitting injury must match both the place hit and the kind of damage. If none does, the draw
  // falls back to all injuries the member lacks.
  const fitting = fatalContext
    ? candidates.filter(
        ({ hitLocations, damageTags }) =>
          hitLocations.includes(fatalContext.hitLocation) && damageTags.includes(fatalContext.damageTag),
      )
    : [];
  return pickWeighted(fitting.length > 0 ? fitting : candidates, ({ weight }) => weight, random)?.traitId ?? null;
}
