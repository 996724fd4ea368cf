/*
 * Lets the target of an attack strike back once, with its own roll, shield reaction and damage.
 * Both units are looked up again in the battle, because the attack may have moved or killed either
 * of them, while the ability and distance of the original attack decide whether it may be answered
 * at all. A riposte ends in applyDamage and does not pass through the attack sequence, so
 * specials, stun rolls and a counter-riposte have no place in it.
 */
import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { clamp } from '../../data/numbers';
import { applyDamage } from '../damage/applyDamage';
import { calculateDamage } from '../damage/calculateDamage';
import type { Battle } from '../engine/battle';
import { getTerrainAttackMods, heightAdvantage, riposteEligibility, tryShieldBlockReaction } from '../engine/services';
import { hitChanceDetailText, weaponNameOf } from '../engine/texts';
import { formatAttackLog, formatDamageRollDetail } from '../rules/attackTexts';
import { canReachAcrossHeight, hexDistance } from '../rules/hex';
import { calculateHitChance, type HitChanceBreakdown } from '../rules/hitChance';
import { hasPerk } from '../rules/perkEffects';
import type { CombatState, CombatUnit } from '../types';
import type { Attack } from './attack';
import { hitTexts, shotColors, tellHit, tellShot, tellSidestep } from './blows';

const riposteColor = '#7c3aed';
const riposteLook = { mark: '🔄', type: 'intercept', color: '#a78bfa' } as const;

/**
 * The chance and the recorded text both take the penalty from here, so the figure shown is the
 * figure used.
 */
const riposteHitPenalty = (unit: CombatUnit): number =>
  hasPerk(unit, 'sword_mastery') ? combatConstants.riposteMasteryHitPenalty : combatConstants.riposteNoMasteryHitPenalty;

function riposteModifierText(unit: CombatUnit): string | null {
  const penalty = riposteHitPenalty(unit);
  if (penalty <= 0) return null;
  return `${hasPerk(unit, 'sword_mastery') ? '剑术精通' : '剑术未精通'}：反击命中率 -${penalty}%`;
}

/**
 * Takes the penalty off both chances and keeps each within the general limits. With a penalty of
 * 10, a chance of 60 that would be 75 without the shield becomes 50 and 65, if the limits allow.
 * The chance without the shield is never left below the final one, since the shield reaction gets
 * this breakdown.
 */
function riposteChance(riposter: CombatUnit, attacker: CombatUnit, state: CombatState): HitChanceBreakdown {
  const [from, to, grid] = [riposter.combatPos, attacker.combatPos, state.terrainGrid];
  const height = heightAdvantage(from, to, grid);
  const breakdown = calculateHitChance(riposter, attacker, state, height, null, 0, getTerrainAttackMods(from, to, grid));
  const hurried = (chance: number) =>
    clamp(chance - riposteHitPenalty(riposter), combatConstants.minHitChance, combatConstants.maxHitChance);
  const final = hurried(breakdown.final);
  return { ...breakdown, final, chanceWithoutShield: Math.max(final, hurried(breakdown.chanceWithoutShield)) };
}

/** The target's riposte to an attack, if it can make one. */
export const answerAttack = ({ battle, attacker, target, ability, distance }: Attack): void =>
  tryRiposte(battle, target.id, attacker.id, ability, distance);

/**
 * A unit in the riposte stance strikes back after every melee attack that it survives, from where it stood during the attack.
 * No riposte follows a riposte.
 */
export function tryRiposte(battle: Battle, defenderId: string, attackerId: string, ability?: Ability, distance?: number): void {
  const riposter = battle.standing(defenderId);
  const attacker = battle.standing(attackerId);
  // Ends silently when there is no stance or one of the two no longer stands. Units in the stance
  // that can't answer get a log line with the reason, except when height is what stops them.
  if (!riposter?.isRiposte || !attacker) return;
  const { eligible, reason } = riposteEligibility(attacker, ability, distance);
  if (!eligible) return battle.log(`🔄 ${riposter.name} 未反击：${reason}。`);
  // Measured between present positions, so a target pushed back by the attack fails here even if
  // the distance passed in was still 1.
  if (hexDistance(riposter.combatPos, attacker.combatPos) !== 1) {
    return battle.log(`🔄 ${riposter.name} 未反击：${attacker.name} 不在近战范围。`);
  }
  if (!canReachAcrossHeight(battle.view, riposter.combatPos, attacker.combatPos)) return;

  const breakdown = riposteChance(riposter, attacker, battle.view);
  const check = battle.rollHit(riposter, attacker, breakdown.final, 'riposte.hit');
  const details = hitChanceDetailText(check);
  const shot = { attacker: riposter, target: attacker };
  battle.tell({ type: 'sound', id: 'attack_melee' });
  if (!check.isHit) {
    const isParried = tryShieldBlockReaction(battle, riposter, attacker, ability, breakdown, check.defenseRoll, details);
    if (!isParried) {
      battle.tell({ type: 'sound', id: 'intercept_miss' });
      tellSidestep(battle, shot);
      battle.log(`🔄 ${riposter.name} 进行反击，但未命中 ${attacker.name}！${details}`, 'skill');
    }
    // The swing is drawn on a miss too; the colour tells a parry from a plain miss.
    return tellShot(battle, shot, isParried ? shotColors.parried : riposteColor);
  }

  const result = calculateDamage(riposter, attacker, {
    damageMult: combatConstants.riposteDamageMult,
    isRiposte: true,
    rng: battle.random,
  });
  // Shown and logged before applyDamage, so a kill is reported after the blow that caused it.
  tellHit(battle, shot, result, riposteColor, hitTexts(attacker.combatPos, result, riposteLook));
  const line = formatAttackLog(riposter.name, attacker.name, weaponNameOf(riposter), '反击', result);
  battle.log(line + details + formatDamageRollDetail(result), 'skill');
  const modifier = riposteModifierText(riposter);
  // Recorded only for ripostes that hit, and skipped when there is no penalty.
  if (modifier) battle.record('riposte.modifier', modifier, { defenderId });
  const killLine = `💀 ${attacker.name} 被反击击杀！`;
  applyDamage(battle, { targetId: attacker.id, damage: result.hpDamageDealt, sourceId: riposter.id, result, killLine });
}
