/*
 * Adds the lasting effects of a hit to the battle state: bleeding, fatigue from a stun, a severed
 * head and a stagger. What applies is judged by the ability, the attacker and the damage result,
 * while the changes are made to the unit as it stands in `state`.
 */
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { applyStagger } from '../engine/turnOrder';
import { updateUnit } from '../engine/units';
import { appliesHammerStagger, appliesMaceStun, createBleedEffect } from '../rules/statuses';
import type { CombatState, CombatUnit } from '../types';
import type { DamageResult } from './calculateDamage';

/** What a blow leaves behind besides the wound. `target` is the unit as it was before the blow. */
export function applyPostHitEffects(
  state: CombatState,
  ability: Ability,
  attacker: CombatUnit,
  target: CombatUnit,
  result: DamageResult,
): CombatState {
  if (target.isCombatStructure) return state;
  const bleed = createBleedEffect(ability, attacker, target, result.hpDamageDealt);
  // Stun and stagger are for survivors only; beheading needs a killing blow.
  const isConcussed = !result.willKill && appliesMaceStun(ability, attacker);
  const losesHead = result.willKill && ability.id === 'DECAPITATE';
  const marked = updateUnit(state, target.id, (unit) =>
    bleed || isConcussed || losesHead
      ? {
          ...unit,
          bleedingEffects: bleed ? [...(unit.bleedingEffects ?? []), bleed] : unit.bleedingEffects,
          fatigue: isConcussed ? Math.min(unit.maxFatigue, unit.fatigue + combatConstants.maceFatigueDamage) : unit.fatigue,
          decapitated: losesHead || unit.decapitated,
        }
      : unit,
  );
  // Staggers `marked` and not `state`, or the bleeding and fatigue just added would be lost.
  return !result.willKill && appliesHammerStagger(ability, attacker) ? applyStagger(marked, target.id) : marked;
}
