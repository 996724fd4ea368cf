/*
 * Computes what a unit pays for abilities and movement, and how far its abilities reach. Table
 * values pass through perks, weapon mastery, worn gear, gems and injuries, with lower limits that
 * keep stacked reductions in check. Attacks take their own route for both action points and
 * fatigue, while other abilities are changed only by particular perks and gear. The functions only
 * read the unit, so charging the cost and recording a used free swap is up to the caller.
 */
import { getGemEffect } from '../../crafting/gems';
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { getPerkEffectValue } from '../../data/perks';
import type { CombatUnit } from '../types';
import { getUnitAffixTotals } from './equipmentEffects';
import { applyInjuryMoveApCost } from './injuries';
import { hasPerk } from './perkEffects';
import { getMasteryAttackFatigueMult, getWeaponMasteryEffects } from './weaponMastery';

/* The action points and fatigue that abilities and paths cost: shown by the action bar, charged by the battle. */

export const isSwapAbility = ({ id }: Pick<Ability, 'id'>): boolean => id.startsWith('SWAP_WEAPONS');

/**
 * Holds until `freeSwapUsed` is set. Both cost functions ask this first, so the free swap costs
 * neither action points nor fatigue.
 */
export const isFreeQuickHandsSwap = (unit: CombatUnit, ability: Ability): boolean =>
  isSwapAbility(ability) && !unit.freeSwapUsed && hasPerk(unit, 'quick_hands');

const leastAttackAp = 2;

function applyMasteryApCost(unit: CombatUnit, ability: Ability, apCost: number): number {
  if (ability.type !== 'ATTACK') return apCost;
  // The defaults leave the cost unchanged: a cap of `Infinity` never binds, and a reduction of 0
  // skips the dagger rule.
  const { reducedApCost = Infinity, daggerAttackApReduction = 0 } = getWeaponMasteryEffects(unit);
  const capped = Math.min(apCost, reducedApCost);
  // The cap comes before the reduction: a cost of 4 capped at 3 and reduced by 2 would be 1, and
  // is raised to 2.
  return daggerAttackApReduction > 0 ? Math.max(leastAttackAp, capped - daggerAttackApReduction) : capped;
}

function attackApCost(unit: CombatUnit, ability: Ability): number {
  // An attack that the table leaves without a price costs what a plain blow does.
  const apCost = applyMasteryApCost(unit, ability, ability.apCost || 4);
  // An attack speed of 15 gives a factor of 0.85, so 4 action points become 3.4 and then 3. The
  // constant limits how small the factor can get.
  const haste = Math.max(combatConstants.affixAttackSpeedMinMult, 1 - getUnitAffixTotals(unit).attackSpeedPct / 100);
  return Math.max(leastAttackAp, Math.floor(apCost * haste));
}

export function getAbilityApCost(unit: CombatUnit, ability: Ability): number {
  if (isFreeQuickHandsSwap(unit, ability)) return 0;
  if (ability.type === 'ATTACK') return attackApCost(unit, ability);
  if (ability.id === 'BG_BANDAGE' && hasPerk(unit, 'bg_medic_bandage')) {
    // The bandage can get cheaper but not free.
    return Math.max(1, ability.apCost - getPerkEffectValue('bg_medic_bandage', 'apReduce'));
  }
  return ability.apCost;
}

/** All fatigue costs are multiplied by this: affixes on worn gear lower them. */
export const gearFatigueFactor = (unit: CombatUnit): number =>
  Math.max(combatConstants.affixFatigueResistMinMult, 1 - getUnitAffixTotals(unit).fatigueResistPct / 100);

const gemAttackFatigueFactor = (unit: CombatUnit): number =>
  Math.max(0, 1 - getGemEffect(unit, 'attackFatigueReductionPct') / 100);

/** Skills whose fatigue cost depends on a perk. */
const lighterSkills: Readonly<Record<string, (unit: CombatUnit, fatigue: number, resistance: number) => number>> = {
  // Reached through the lookup for abilities that are not attacks, so mastery has to be applied
  // here. It also rounds differently: 13.5 becomes 14 with the perk and 13 without.
  BG_THROW_NET: (unit, fatigue, resistance) =>
    hasPerk(unit, 'throwing_mastery')
      ? Math.round(fatigue * getPerkEffectValue('weapon_mastery', 'attackFatigueMult') * resistance)
      : Math.floor(fatigue * resistance),
  // The reduction is taken off after rounding down and may go below zero; the caller raises that
  // to 0.
  FOOTWORK_SKILL: (unit, fatigue, resistance) =>
    Math.floor(fatigue * resistance) -
    (unit.backgroundEmergencyFootwork ? getPerkEffectValue('bg_survive_escape', 'footworkFatigueReduce') : 0),
};

export function getAbilityFatigueCost(unit: CombatUnit, ability: Ability): number {
  const { fatCost } = ability;
  // Written as a negation so that a missing or NaN cost also counts as free.
  if (isFreeQuickHandsSwap(unit, ability) || !(fatCost > 0)) return 0;
  const resistance = gearFatigueFactor(unit);
  if (ability.type === 'ATTACK') {
    // All factors are multiplied before the single rounding down. Rounding in between could lower
    // the cost further.
    return Math.floor(fatCost * getMasteryAttackFatigueMult(unit) * resistance * gemAttackFatigueFactor(unit));
  }
  // `??` falls back to the plain formula only for skills without an entry, so a computed 0 is
  // kept.
  return Math.max(0, lighterSkills[ability.id]?.(unit, fatCost, resistance) ?? Math.floor(fatCost * resistance));
}

/** Bow mastery lengthens the range of attacks only. */
export function abilityRange(unit: CombatUnit, { range, type }: Pick<Ability, 'range' | 'type'>): readonly [number, number] {
  const { bowRangeBonus = 0 } = type === 'ATTACK' ? getWeaponMasteryEffects(unit) : {};
  // Only the far end grows: a range of 2 to 6 with a bonus of 1 becomes 2 to 7.
  return bowRangeBonus === 0 ? range : [range[0], range[1] + bowRangeBonus];
}

export interface PathCost {
  readonly apCost: number;
  readonly fatigueCost: number;
}

const leastStepCost = 2;

/** From the move costs of the hexes entered. With `unit`, its injuries raise the action points of each step. */
export function getPathMoveCost(
  hexCosts: readonly number[],
  hasPathfinder: boolean,
  flatReduction = 0,
  unit?: CombatUnit,
): PathCost {
  // Fractions are dropped and a negative reduction counts as 0, so it can't make the path dearer.
  const eased = Math.max(0, Math.floor(flatReduction));
  let apCost = 0;
  let fatigueCost = 0;
  for (const hexCost of hexCosts) {
    // Hex costs of 2 and 4 with a reduction of 1 give 2 + 3 = 5 action points and 2 + 6 = 8
    // fatigue. With the pathfinder both sums are 4, whatever the terrain.
    const cost = hasPathfinder ? leastStepCost : Math.max(leastStepCost, hexCost - eased);
    // Injuries are applied after the lower limit and step by step, so they weigh on a pathfinder
    // too. Fatigue is not affected by them.
    apCost += unit ? applyInjuryMoveApCost(cost, unit) : cost;
    fatigueCost += hasPathfinder ? leastStepCost : Math.max(leastStepCost, 2 * hexCost - 2 * eased);
  }
  return { apCost, fatigueCost };
}
