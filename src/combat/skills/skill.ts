import type { Ability } from '../../data/abilities';
import type { Battle, CombatResource } from '../engine/battle';
import { apShortageText } from '../engine/services';
import { payFor } from '../engine/units';
import { getAbilityApCost, getAbilityFatigueCost } from '../rules/abilityCosts';
import { findUnitAtHex } from '../rules/footprint';
import type { CombatUnit, Hex } from '../types';

/** Somebody using a skill: who, which, where to, and at what price. The unit is as the command found it. */
export interface SkillUse {
  readonly battle: Battle;
  readonly unit: CombatUnit;
  readonly ability: Ability;
  /** The unit's own hex for what it does to itself. */
  readonly hex: Hex;
  readonly apCost: number;
  readonly fatigueCost: number;
  /** Its prices are nobody's business, and its lines shorter. */
  readonly isComputers?: boolean;
}

/** One skill, for the player's units and the computer's alike. */
export interface Skill {
  /** Why it can't be used now, in the player's words; empty where a tap just went wide. Null when nothing speaks against it. */
  readonly refusal: (use: SkillUse) => string | null;
  /** Taken from the party's stores once nothing else speaks against it. */
  readonly supplies?: { readonly resource: CombatResource; readonly amount: number; readonly shortage: string };
  /** Pays, acts and tells. */
  readonly perform: (use: SkillUse) => void;
  /** Stances stay chosen in the bar; after anything else the hand is free again. */
  readonly staysSelected?: boolean;
}

export const beginUse = (battle: Battle, unit: CombatUnit, ability: Ability, hex: Hex): SkillUse => ({
  battle,
  unit,
  ability,
  hex,
  apCost: getAbilityApCost(unit, ability),
  fatigueCost: getAbilityFatigueCost(unit, ability),
});

/** Does what the skill does, or says why not. */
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

/** The unit pays, and whatever else the skill makes of it. */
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
