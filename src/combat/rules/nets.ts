/*
 * Holds the rules for nets: who can be caught, what a net does to its bearer, and how he gets
 * free. The numbers come from the `combat_net_rules` table when the module loads. A net's state
 * lies in two fields of the unit, `nettedTurns` and `netEscapeAttempts`, which `applyNet` sets and
 * `rollNetEscape` updates on a copy.
 */
import { clamp } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import { parseTrimmedList } from '../../data/table/cells';
import { requireNumbers, settingsTable } from '../../data/table/settings';
import { setEquipmentAdjustFatigue } from '../../people/mercenary';
import type { CombatUnit } from '../types';
import { getUnitFootprintOffsets } from './footprint';

const numbers = requireNumbers(
  'combat_net_rules',
  [
    'hit_chance',
    'initiative_multiplier',
    'defense_multiplier',
    'escape_skill_penalty',
    'escape_failure_bonus',
    'escape_min_chance',
    'escape_max_chance',
  ],
  'Invalid combat net rule: ',
);
const { readConfigBoolean, readConfigText } = settingsTable('combat_net_rules');

export const combatNetRules = {
  hitChance: numbers.hit_chance,
  initiativeMultiplier: numbers.initiative_multiplier,
  defenseMultiplier: numbers.defense_multiplier,
  escapeSkillPenalty: numbers.escape_skill_penalty,
  escapeFailureBonus: numbers.escape_failure_bonus,
  escapeMinChance: numbers.escape_min_chance,
  escapeMaxChance: numbers.escape_max_chance,
  largeFootprintImmune: readConfigBoolean('large_footprint_immune', false),
  immuneAiTypes: parseTrimmedList(readConfigText('immune_ai_types', '')),
} as const;

type Netted = Pick<CombatUnit, 'nettedTurns'>;

/** A net holds until it is escaped, however many rounds that takes. */
export const isNetted = ({ nettedTurns = 0 }: Netted): boolean => nettedTurns > 0;

/**
 * A factor of 1 leaves the value of a unit without a net as it is.
 */
export const getNetInitiativeFactor = (unit: Netted): number => (isNetted(unit) ? combatNetRules.initiativeMultiplier : 1);
export const getNetDefenseFactor = (unit: Netted): number => (isNetted(unit) ? combatNetRules.defenseMultiplier : 1);

export function canBeNetted(unit: CombatUnit): boolean {
  // A unit that is already netted is no target, so a second net can't reset its failed attempts.
  const isTarget = !unit.isDead && !unit.hasEscaped && unit.hp > 0 && !unit.isCombatStructure && !isNetted(unit);
  const slipsThrough = combatNetRules.immuneAiTypes.includes(unit.aiType ?? '');
  // Size is measured in hexes: a footprint of more than one is too large, if the table turns this
  // rule on.
  const isTooLarge = combatNetRules.largeFootprintImmune && getUnitFootprintOffsets(unit).length > 1;
  return isTarget && !slipsThrough && !isTooLarge;
}

/**
 * Doesn't ask `canBeNetted`; that is up to the caller. The 1 is a mark and not a countdown, and
 * failures in an earlier net are forgotten.
 */
export const applyNet = (unit: CombatUnit): CombatUnit => ({ ...unit, nettedTurns: 1, netEscapeAttempts: 0 });

/** A thrown net is used up, whether it hits or not. */
export const dropNetFromOffHand = (unit: CombatUnit): CombatUnit =>
  unit.equipment.offHand?.type === 'NET' ? setEquipmentAdjustFatigue(unit, { ...unit.equipment, offHand: null }) : unit;

/** Each failed attempt loosens the net a little. */
export function getNetEscapeChance(rescuer: Pick<CombatUnit, 'stats'>, target: Pick<CombatUnit, 'netEscapeAttempts'>): number {
  const { escapeSkillPenalty, escapeFailureBonus, escapeMinChance, escapeMaxChance } = combatNetRules;
  // A missing or negative count is taken as 0. With skill 50, a penalty of 10 and a bonus of 10,
  // two failures give 50 − 10 + 20 = 60.
  const loosened = Math.max(0, target.netEscapeAttempts ?? 0) * escapeFailureBonus;
  return clamp(rescuer.stats.meleeSkill - escapeSkillPenalty + loosened, escapeMinChance, escapeMaxChance);
}

export interface NetEscape {
  readonly chance: number;
  /** From 0 to below 100, with a fraction. */
  readonly roll: number;
  readonly success: boolean;
  /**
   * A copy with the outcome applied. The caller must store it, also when the unit freed itself.
   */
  readonly target: CombatUnit;
}

/** A unit that tries to free itself is both rescuer and target. */
export function rollNetEscape(rescuer: CombatUnit, target: CombatUnit, random: RandomSource): NetEscape {
  const chance = getNetEscapeChance(rescuer, target);
  const roll = random() * 100;
  // Written as a negation so that NaN is refused too, which `roll < 0 || roll >= 100` would let
  // through.
  if (!(roll >= 0 && roll < 100)) throw new Error('Invalid net escape random roll');
  // Strictly less, so with a chance of 40 the rolls from 0 to just below 40 succeed.
  const success = roll < chance;
  // A failure leaves `nettedTurns` alone, so the net holds on.
  const left = success
    ? { nettedTurns: 0, netEscapeAttempts: 0 }
    : { netEscapeAttempts: Math.max(0, target.netEscapeAttempts ?? 0) + 1 };
  return { chance, roll, success, target: { ...target, ...left } };
}
