/*
 * Finds the hexes to be offered as targets for an ability of the player's active unit. It first
 * asks whether that unit may attack at all, then tests each living enemy for reach, height and
 * sight. Answers are kept per state and ability, so repeated questions about one state cost a
 * lookup; this holds as long as a state is replaced and not changed in place.
 */
import type { Ability } from '../../data/abilities';
import { remembered } from '../../data/remember';
import { computeSplitShieldDamage } from '../damage/splitShield';
import { isAttackAbility, isEnemyTargetedAbility } from '../engine/services';
import { isPlayerTurn } from '../engine/turnOrder';
import { activeUnit, remainingFatigue } from '../engine/units';
import { abilityRange, getAbilityApCost, getAbilityFatigueCost } from '../rules/abilityCosts';
import { isActiveUnit, unitFootprintDistance } from '../rules/footprint';
import { canReachAcrossHeight, hexKey } from '../rules/hex';
import { canTargetWithAbility, isRangedAttack } from '../rules/hitChance';
import { analyzeLineOfFire } from '../rules/lineOfFire';
import { getRangedEngagementBlock } from '../rules/zoneOfControl';
import type { CombatState, CombatUnit } from '../types';

const nobody: ReadonlySet<string> = new Set();
const known = remembered((_state: CombatState) => new Map<Ability, ReadonlySet<string>>());

/** The hexes of the enemies that the active unit of the player's could strike now with this ability. */
export function getAttackableHexes(state: CombatState, ability: Ability): ReadonlySet<string> {
  const sets = known(state);
  let hexes = sets.get(ability);
  // An empty set is truthy, so the answer "no targets" is remembered as well and is not worked out
  // again.
  if (!hexes) sets.set(ability, (hexes = findAttackableHexes(state, ability)));
  return hexes;
}

function findAttackableHexes(state: CombatState, ability: Ability): ReadonlySet<string> {
  const unit = isPlayerTurn(state) ? activeUnit(state) : undefined;
  if (!unit || !canAttackNow(unit, state, ability)) return nobody;
  return new Set(
    state.units
      .filter((enemy) => enemy.team === 'ENEMY' && isActiveUnit(enemy) && canStrike(unit, enemy, state, ability))
      .map((enemy) => hexKey(enemy.combatPos)),
  );
}

/**
 * Conditions that do not depend on the target, checked once before the enemies are gone through.
 * Having exactly the cost is enough: 4 points pay for an ability of 4.
 */
const canAttackNow = (unit: CombatUnit, state: CombatState, ability: Ability): boolean =>
  isAttackAbility(ability) &&
  isEnemyTargetedAbility(ability) &&
  unit.morale !== 'FLEEING' &&
  !unit.isHalberdWall &&
  unit.currentAP >= getAbilityApCost(unit, ability) &&
  remainingFatigue(unit) >= getAbilityFatigueCost(unit, ability) &&
  getRangedEngagementBlock(unit, ability, state) === null;

/**
 * Distance is measured between footprints and both ends of the reach count, so 2 fails against 1
 * to 1. Line of fire comes last and is looked at just for ranged attacks beyond 1; a neighbour
 * cannot be hidden.
 */
function canStrike(unit: CombatUnit, enemy: CombatUnit, state: CombatState, ability: Ability): boolean {
  const distance = unitFootprintDistance(unit, enemy);
  const [min, max] = abilityRange(unit, ability);
  const isRanged = isRangedAttack(unit, ability);
  return (
    distance >= min &&
    distance <= max &&
    canTargetWithAbility(unit, enemy, ability) &&
    canReachAcrossHeight(state, unit.combatPos, enemy.combatPos, isRanged) &&
    (ability.id !== 'SPLIT_SHIELD' || computeSplitShieldDamage(unit, enemy) !== null) &&
    !(isRanged && distance > 1 && analyzeLineOfFire(unit, enemy, state).sightBlocked)
  );
}
