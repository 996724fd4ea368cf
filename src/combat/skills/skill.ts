import type { Ability } from '../../data/abilities';
import type { Battle, CombatResource } from '../engine/battle';
import { apShortageText } from '../engine/services';
import { payFor } from '../engine/units';
import { getAbilityApCost, getAbilityFatigueCost } from '../rules/abilityCosts';
import { findUnitAtHex } from '../rules/footprint';
import type { CombatUnit, Hex } from '../types';

/** One use of a skill. The unit is as the command found it. */
export interface SkillUse {
  readonly battle: Battle;
  readonly unit: CombatUnit;
  readonly ability: Ability;
  /** The unit's own hex for abilities without a target. */
  readonly hex: Hex;
  readonly apCost: number;
  readonly fatigueCost: number;
  /** Log lines for the computer's units are shorter and leave out costs. */
  readonly isComputers?: boolean;
}

/** One skill, for the player's units and the computer's alike. */
export interface Skill {
  /** Why it can't be used now, as the player reads it; empty after a tap on a wrong hex, which needs no text. Null if it can. */
  readonly refusal: (use: SkillUse) => string | null;
  /** Taken from the party's supplies, after `refusal` has returned null. */
  readonly supplies?: { readonly resource: CombatResource; readonly amount: number; readonly shortage: string };
  /** Charges the cost, carries the skill out and tells its events. */
  readonly perform: (use: SkillUse) => void;
}

export const beginUse = (battle: Battle, unit: CombatUnit, ability: Ability, hex: Hex): SkillUse => ({
  battle,
  unit,
  ability,
  hex,
  apCost: getAbilityApCost(unit, ability),
  fatigueCost: getAbilityFatigueCost(unit, ability),
});

/** Carries the skill out and returns null, or returns why it can't be used. */
export function enactSkill(skill: Skill, use: SkillUse): string | null {
  const refusal = skill.refusal(use);
  if (refusal !== null) return refusal;
  const { supplies } = skill;
  if (supplies && !use.battle.services.spend(supplies.resource, supplies.amount)) return supplies.shortage;
  skill.perform(use);
  return null;
}

export const apShortage = ({ unit, ability, apCost }: SkillUse): string | null =>
  unit.currentAP < apCost ? apShortageText({ ...ability, apCost }, unit) : null;

/** Charges the cost, and changes the unit as the skill does. */
export const payAnd = (
  { battle, unit, apCost, fatigueCost }: SkillUse,
  change: (unit: CombatUnit) => CombatUnit = (paid) => paid,
): void => battle.changeUnit(unit.id, (current) => change(payFor(current, apCost, fatigueCost)));

export const teammateAt = ({ battle, unit, hex }: SkillUse): CombatUnit | undefined =>
  findUnitAtHex(battle.view.units, hex, (other) => other.team === unit.team);

export const comradeAt = ({ battle, unit, hex }: SkillUse): CombatUnit | undefined =>
  findUnitAtHex(battle.view.units, hex, (other) => other.team === unit.team && other.id !== unit.id);

export const enemyAt = ({ battle, unit, hex }: SkillUse): CombatUnit | undefined =>
  findUnitAtHex(battle.view.units, hex, (other) => other.team !== unit.team);
