/*
 * Sets out what a unit can do next and gathers the facts that a choice rests on. buildAiContext
 * takes a unit and the battle, splits the other active units into friend and foe, and works out
 * the derived values once, so that the rest of a decision reads one consistent snapshot. A chosen
 * action can be reduced by keyOfAction to a key of plain ids and hexes. The caller passes keys of
 * refused actions back in the options, and isActionBlocked compares later proposals with them.
 */
import type { Ability } from '../../data/abilities';
import { getWeaponClass } from '../../data/items/labels';
import { remainingFatigue } from '../engine/units';
import { getAbilityApCost, getAbilityFatigueCost } from '../rules/abilityCosts';
import { isActiveUnit } from '../rules/footprint';
import { canMoveAcrossHeight, hexDistance, sameHex } from '../rules/hex';
import { getMoraleIndex } from '../rules/morale';
import { getUnitAbilities } from '../rules/unitAbilities';
import { isInEnemyZoc } from '../rules/zoneOfControl';
import type { BattleRandom, CombatState, CombatUnit, Hex } from '../types';
import { type AiRiskProfile, getRiskProfile } from './riskProfiles';
import { type FactionTactic, getFactionTactic } from './tactics';

/** The one thing that a unit does next. */
export type AiAction =
  | { readonly type: 'WAIT' }
  | { readonly type: 'MOVE'; readonly targetPos: Hex }
  | { readonly type: 'FLEE'; readonly targetPos: Hex }
  | { readonly type: 'ATTACK'; readonly targetUnitId: string; readonly ability: Ability }
  | { readonly type: 'SKILL'; readonly targetUnitId?: string; readonly ability: Ability }
  | { readonly type: 'LEAP_ATTACK'; readonly targetUnitId: string; readonly targetPos: Hex; readonly ability: Ability };

export const wait: AiAction = { type: 'WAIT' };

/** Identifies actions that were refused. A field that is left out stands for every value. */
export interface AiActionKey {
  readonly type: AiAction['type'];
  readonly targetUnitId?: string;
  readonly abilityId?: string;
  readonly targetPos?: Hex;
}

/**
 * Copies just the fields that this kind of action has: a MOVE gives type and targetPos, an ATTACK
 * gives type, targetUnitId and abilityId. Spreading the false of a failed test adds nothing, so
 * absent fields stay absent from the key.
 */
export function keyOfAction(action: AiAction): AiActionKey {
  return {
    type: action.type,
    ...('targetUnitId' in action && { targetUnitId: action.targetUnitId }),
    ...('ability' in action && { abilityId: action.ability.id }),
    ...('targetPos' in action && { targetPos: action.targetPos }),
  };
}

/**
 * Open fields work in one direction. A refusal of { type: 'ATTACK' } blocks attacks on any target,
 * but a refusal that names a targetPos doesn't match an action without one. Hexes are compared by
 * sameHex because they are objects, and equal positions need not be the same object.
 */
export function isActionBlocked(action: AiAction, blockedActions: readonly AiActionKey[] = []): boolean {
  if (blockedActions.length === 0) return false;
  const key = keyOfAction(action);
  return blockedActions.some(
    (blocked) =>
      blocked.type === key.type &&
      (!blocked.targetUnitId || blocked.targetUnitId === key.targetUnitId) &&
      (!blocked.abilityId || blocked.abilityId === key.abilityId) &&
      (!blocked.targetPos || (key.targetPos !== undefined && sameHex(blocked.targetPos, key.targetPos))),
  );
}

export interface AiOptions {
  /** What the battle has refused since the unit's last action. */
  readonly blockedActions?: readonly AiActionKey[];
  readonly rng?: BattleRandom;
}

/** Everything that a single decision is based on. Built anew for each decision. */
export interface AiContext {
  readonly unit: CombatUnit;
  readonly state: CombatState;
  readonly enemies: readonly CombatUnit[];
  /** Without the unit itself. */
  readonly allies: readonly CombatUnit[];
  /** On the hexes beside the unit, without too large a step in height between them. */
  readonly adjacentEnemies: readonly CombatUnit[];
  readonly inZoC: boolean;
  /** A fraction from 0 to 1. */
  readonly hpPercent: number;
  readonly moraleIndex: number;
  readonly remainingFatigue: number;
  /**
   * Not filtered by cost, so whoever picks from this list must check canAffordAbility first.
   */
  readonly allAbilities: readonly Ability[];
  /** Those it could pay for now. */
  readonly attackAbilities: readonly Ability[];
  readonly riskProfile: AiRiskProfile;
  readonly tactics: FactionTactic;
  readonly blockedActions: readonly AiActionKey[];
  readonly rng?: BattleRandom;
}

/**
 * The unit is left out by id and not by identity, so it doesn't count as its own ally even if the
 * state holds a different copy of it.
 */
export function buildAiContext(unit: CombatUnit, state: CombatState, options: AiOptions = {}): AiContext {
  const others = state.units.filter((other) => isActiveUnit(other) && other.id !== unit.id);
  const enemies = others.filter((other) => other.team !== unit.team);
  return {
    unit,
    state,
    enemies,
    allies: others.filter((other) => other.team === unit.team),
    adjacentEnemies: enemies.filter(
      ({ combatPos }) => hexDistance(combatPos, unit.combatPos) === 1 && canMoveAcrossHeight(state, unit.combatPos, combatPos),
    ),
    inZoC: isInEnemyZoc(unit.combatPos, unit, state),
    hpPercent: unit.hp / unit.maxHp,
    moraleIndex: getMoraleIndex(unit.morale),
    remainingFatigue: remainingFatigue(unit),
    allAbilities: getUnitAbilities(unit),
    attackAbilities: getUsableAttackAbilities(unit),
    riskProfile: getRiskProfile(unit),
    tactics: getFactionTactic(unit, state),
    blockedActions: options.blockedActions ?? [],
    rng: options.rng,
  };
}

/**
 * Both costs must be covered, and having exactly enough will do.
 */
export const canAffordAbility = (unit: CombatUnit, ability: Ability): boolean =>
  unit.currentAP >= getAbilityApCost(unit, ability) && remainingFatigue(unit) >= getAbilityFatigueCost(unit, ability);

/**
 * The flag alone is not enough: a unit that has swapped its unloaded crossbow for a sword has
 * nothing to reload. An undefined flag counts as loaded.
 */
const needsReloading = (unit: CombatUnit): boolean =>
  unit.crossbowLoaded === false && getWeaponClass(unit.equipment.mainHand) === 'crossbow';

/**
 * An unloaded crossbow rules out SHOOT but no other attack. Range and targets are not looked at
 * here.
 */
export const getUsableAttackAbilities = (unit: CombatUnit): Ability[] =>
  getUnitAbilities(unit).filter(
    (ability) =>
      ability.type === 'ATTACK' && canAffordAbility(unit, ability) && !(ability.id === 'SHOOT' && needsReloading(unit)),
  );
