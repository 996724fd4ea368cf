/*
 * Turns perks into numbers for the hit chance and the order of turns. A unit without the perk gets
 * the neutral value, 0 for a bonus and 1 for the surround factor, so callers can add or multiply
 * without asking first. Dodge builds on effective initiative and the shield perk on an intact
 * shield, so fatigue, nets and broken shields reach those bonuses too.
 */
import { getPerkEffectValue } from '../../data/perks';
import type { ItemInstance } from '../../data/items/types';
import type { Mercenary } from '../../people/types';
import type { CombatState, CombatUnit } from '../types';
import { isActiveUnit } from './footprint';
import { hexDistance } from './hex';
import { getNetInitiativeFactor } from './nets';
import { hasPerk } from './perkEffects';

/* What perks change about hitting and being hit. */

/** A unit in battle, or a member in camp. */
type Fighter = Mercenary & Pick<CombatUnit, 'nettedTurns'>;

export const getIntactShield = ({ equipment: { offHand } }: Pick<CombatUnit, 'equipment'>): ItemInstance | null =>
  offHand?.type === 'SHIELD' && offHand.durability > 0 ? offHand : null;

/**
 * The unit itself never counts, and `range` is inclusive. `counts` is asked last, only about
 * active allies within range.
 */
export const hasAllyWithin = (
  unit: CombatUnit,
  state: Pick<CombatState, 'units'>,
  range: number,
  counts: (ally: CombatUnit) => boolean = () => true,
): boolean =>
  state.units.some(
    (other) =>
      other.team === unit.team &&
      other.id !== unit.id &&
      isActiveUnit(other) &&
      hexDistance(other.combatPos, unit.combatPos) <= range &&
      counts(other),
  );

export const isLoneWolfActive = (unit: CombatUnit, state: Pick<CombatState, 'units'>): boolean =>
  hasPerk(unit, 'lone_wolf') && !hasAllyWithin(unit, state, getPerkEffectValue('lone_wolf', 'allyCheckRange'));

/**
 * Callers must check `isLoneWolfActive` first; this gives the factor whether or not the perk
 * applies.
 */
export const getLoneWolfMult = (): number => 1 + getPerkEffectValue('lone_wolf', 'allStatMult');

/** Decides the order of turns. Fatigue and nets lower it. */
export function getEffectiveInitiative(unit: Fighter): number {
  const spared = hasPerk(unit, 'relentless') ? getPerkEffectValue('relentless', 'fatigueInitPenaltyReduce') : 0;
  // Initiative is held at 0 before the net factor: 80 with 40 fatigue, half of it spared, gives
  // 60.
  return Math.floor(Math.max(0, unit.stats.initiative - unit.fatigue * (1 - spared)) * getNetInitiativeFactor(unit));
}

export const getDodgeDefenseBonus = (unit: Fighter): number =>
  hasPerk(unit, 'dodge') ? Math.floor(getEffectiveInitiative(unit) * getPerkEffectValue('dodge', 'defInitRatio')) : 0;

export const getAnticipationBonus = (unit: Fighter): number =>
  hasPerk(unit, 'anticipation') ? Math.floor(unit.stats.rangedDefense * getPerkEffectValue('anticipation', 'rangedDefRatio')) : 0;

/**
 * Rounded down by itself, so a small shield may gain nothing.
 */
export const getShieldExpertBonus = (unit: Fighter): number =>
  hasPerk(unit, 'shield_expert')
    ? Math.floor((getIntactShield(unit)?.defenseBonus ?? 0) * getPerkEffectValue('shield_expert', 'shieldDefMult'))
    : 0;

export const getFastAdaptationBonus = (unit: CombatUnit): number =>
  hasPerk(unit, 'fast_adaptation') ? (unit.fastAdaptationStacks ?? 0) * getPerkEffectValue('fast_adaptation', 'hitPerMiss') : 0;

export const hasUnderdog = (unit: CombatUnit): boolean => hasPerk(unit, 'underdog');

export const getBackstabberSurroundMult = (unit: CombatUnit): number =>
  hasPerk(unit, 'backstabber') ? getPerkEffectValue('backstabber', 'surroundMultiplier') : 1;
