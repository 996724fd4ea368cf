/*
 * Works out whom a sweeping attack strikes, how hard each one is hit and what score the extra
 * targets earn. The ability's id picks a profile; without one, the target list is empty, the
 * damage factor is 1 and the score is 0. The target list comes first, because a unit's place in it
 * is the index for the damage factor and its length sets the score. The cleaver's bonus stands
 * apart and depends on the hits counted on the unit and on the weapon in its main hand.
 */
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { getWeaponClass } from '../../data/items/labels';
import { compareTexts } from '../../data/texts';
import type { CombatUnit, Hex } from '../types';
import { isActiveUnit } from './footprint';
import { hexDistance, hexNeighbors, sameHex } from './hex';

/* Attacks that hit several targets, and the two-handed cleaver, which deals more damage after its first hit. */

export interface SweepProfile {
  readonly pattern: 'FORWARD_ARC' | 'ADJACENT';
  readonly maxSecondaryTargets: number;
  readonly secondaryDamageMult: number;
  readonly aiBonusPerExtraTarget: number;
}

/**
 * Turns 2.9 into 2 and -1 into 0. A negative limit would make `slice` cut units off the end of the
 * list instead of taking none.
 */
const wholeCount = (count: number): number => Math.max(0, Math.floor(count));

const sweepProfiles: Readonly<Record<string, SweepProfile>> = {
  TWO_HANDED_AXE_SWEEP: {
    pattern: 'FORWARD_ARC',
    maxSecondaryTargets: wholeCount(combatConstants.twoHandedAxeSweepMaxSecondaryTargets),
    secondaryDamageMult: combatConstants.twoHandedAxeSweepSecondaryDamageMult,
    aiBonusPerExtraTarget: combatConstants.twoHandedAxeSweepAiBonusPerExtraTarget,
  },
  TWO_HANDED_HAMMER_SHATTER: {
    pattern: 'FORWARD_ARC',
    maxSecondaryTargets: wholeCount(combatConstants.twoHandedHammerShatterMaxSecondaryTargets),
    secondaryDamageMult: combatConstants.twoHandedHammerShatterSecondaryDamageMult,
    aiBonusPerExtraTarget: combatConstants.twoHandedHammerShatterAiBonusPerExtraTarget,
  },
  TWO_HANDED_FLAIL_SWEEP: {
    pattern: 'ADJACENT',
    maxSecondaryTargets: wholeCount(combatConstants.twoHandedFlailSweepMaxSecondaryTargets),
    secondaryDamageMult: combatConstants.twoHandedFlailSweepSecondaryDamageMult,
    aiBonusPerExtraTarget: combatConstants.twoHandedFlailSweepAiBonusPerExtraTarget,
  },
};

export type AbilityOrId = Pick<Ability, 'id'> | string | null | undefined;
const idOf = (ability: AbilityOrId): string => (typeof ability === 'string' ? ability : (ability?.id ?? ''));

const getSweepProfile = (ability: AbilityOrId): SweepProfile | null => sweepProfiles[idOf(ability)] ?? null;

/** The target's hex and the two beside it that also touch the attacker; only the target's when it isn't adjacent. */
export function sweepArcHexes(attackerHex: Hex, targetHex: Hex): Hex[] {
  const neighbors = hexNeighbors(attackerHex.q, attackerHex.r);
  const direction = neighbors.findIndex((hex) => sameHex(hex, targetHex));
  if (direction < 0) return [targetHex];
  // Relies on the neighbours being listed in turning order. Adding 5 and wrapping at 6 steps one
  // place back without a negative index: direction 0 gives places 5, 0 and 1.
  return [5, 0, 1].map((turn) => neighbors[(direction + turn) % 6]!);
}

/** The one aimed at first, then the others by id, so that every device strikes them in the same order. */
export function getSweepTargets(
  attacker: CombatUnit,
  primary: CombatUnit,
  ability: AbilityOrId,
  units: readonly CombatUnit[],
): CombatUnit[] {
  const profile = getSweepProfile(ability);
  if (!profile || !isActiveUnit(primary) || primary.team === attacker.team) return [];
  // The state, team and hex that count are those of `primary`, but the unit returned is the entry
  // in `units` with the same id. If there is none, nobody is struck.
  const first = units.find(({ id }) => id === primary.id);
  if (!first) return [];
  const arc = sweepArcHexes(attacker.combatPos, primary.combatPos);
  // The adjacent pattern asks only for distance 1 from the attacker, wherever the primary target
  // stands, while the arc turns with that target.
  const isSwept = ({ combatPos }: CombatUnit) =>
    profile.pattern === 'ADJACENT'
      ? hexDistance(combatPos, attacker.combatPos) === 1
      : arc.some((hex) => sameHex(hex, combatPos));
  // The limit is applied after the sort, so when too many are in reach, those whose ids sort first
  // are struck. `filter` makes a new array, so sorting leaves the caller's list in its order.
  const others = units
    .filter((unit) => unit.team !== attacker.team && unit.id !== primary.id && isActiveUnit(unit) && isSwept(unit))
    .sort((a, b) => compareTexts(a.id, b.id));
  return [first, ...others.slice(0, profile.maxSecondaryTargets)];
}

export const getSweepDamageMult = (ability: AbilityOrId, targetIndex: number): number =>
  targetIndex === 0 ? 1 : (getSweepProfile(ability)?.secondaryDamageMult ?? 1);

export function getSweepAiBonus(
  attacker: CombatUnit,
  primary: CombatUnit,
  ability: AbilityOrId,
  units: readonly CombatUnit[],
): number {
  const profile = getSweepProfile(ability);
  if (!profile) return 0;
  // An empty target list would count as -1 extra targets, hence the lower bound of 0. Six struck
  // at 25 for each extra one give 5 × 25 = 125.
  return Math.max(0, getSweepTargets(attacker, primary, ability, units).length - 1) * profile.aiBonusPerExtraTarget;
}

export function isTwoHandedCleaver({ equipment: { mainHand } }: Pick<CombatUnit, 'equipment'>): boolean {
  // A weapon without a `range` counts as reaching 1; one that reaches 2 doesn't qualify.
  return mainHand?.twoHanded === true && (mainHand.range ?? 1) <= 1 && getWeaponClass(mainHand) === 'cleaver';
}

const chainAbilities = new Set(['CLEAVE', 'DECAPITATE']);

export const isCleaverChainAbility = (unit: Pick<CombatUnit, 'equipment'>, ability: AbilityOrId): boolean =>
  chainAbilities.has(idOf(ability)) && isTwoHandedCleaver(unit);

/**
 * Any count above 0 gives the same factor, so it doesn't grow with further hits. A missing count
 * is taken as 0 and gives 1.
 */
export const getCleaverChainDamageMult = (unit: CombatUnit, ability: AbilityOrId): number =>
  (unit.twoHandedCleaverChainHits ?? 0) > 0 && isCleaverChainAbility(unit, ability)
    ? combatConstants.twoHandedCleaverChainDamageMult
    : 1;
