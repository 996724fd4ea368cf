import { getGemEffect } from '../../crafting/gems';
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, getTurnStartAp } from '../../data/creatures';
import { getPerkEffectValue } from '../../data/perks';
import { isActiveUnit } from '../rules/footprint';
import { hexDistance } from '../rules/hex';
import { hasPerk } from '../rules/perkEffects';
import type { CombatUnit } from '../types';

/* What a unit gets back, and what it loses, as its turn begins. */

export const clearDefensiveStances = (unit: CombatUnit): CombatUnit => ({ ...unit, isRiposte: false, isShieldWall: false });

export const clearQiongqiStates = (unit: CombatUnit): CombatUnit => ({
  ...unit,
  qiongqiVulnerableTurns: 0,
  qiongqiWingMomentumTurns: 0,
});

export const clearReachBonus = (unit: CombatUnit): CombatUnit => ({ ...unit, reachAdvantageBonus: 0 });

/** With `bg_wild_rest`, a unit recovers more fatigue while no enemy is near. */
function wildRestFatigueRecovery(unit: CombatUnit, units: readonly CombatUnit[]): number {
  if (!hasPerk(unit, 'bg_wild_rest') || !isActiveUnit(unit)) return 0;
  const range = getPerkEffectValue('bg_wild_rest', 'enemyRange');
  const isWatched = units.some(
    (other) => other.team !== unit.team && isActiveUnit(other) && hexDistance(unit.combatPos, other.combatPos) <= range,
  );
  return isWatched ? 0 : getPerkEffectValue('bg_wild_rest', 'fatigueRecovery');
}

const turnStartFatigueRecovery = (unit: CombatUnit, units: readonly CombatUnit[]): number =>
  combatConstants.turnStartFatigueRecovery + getGemEffect(unit, 'fatigueRecovery') + wildRestFatigueRecovery(unit, units);

/** Action points are set anew, and only a part of the fatigue goes. */
export const refreshUnit = (unit: CombatUnit, units: readonly CombatUnit[]): CombatUnit => ({
  ...unit,
  currentAP: getTurnStartAp(unit),
  fatigue: Math.max(0, unit.fatigue - turnStartFatigueRecovery(unit, units)),
});

/** Some monsters heal themselves once a round. `processed` is true also for one with full HP. */
export function applyMonsterRegeneration(
  unit: CombatUnit,
  round: number,
): { readonly unit: CombatUnit; readonly processed: boolean; readonly healed: number } {
  const ratio = Math.max(0, getAiBehaviorConfig(unit)?.turnStartRegenRatio ?? 0);
  const thisRound = Math.max(0, Math.floor(round));
  const regenerates =
    unit.team === 'ENEMY' && isActiveUnit(unit) && unit.maxHp > 0 && ratio > 0 && unit.monsterRegenProcessedRound !== thisRound;
  if (!regenerates) return { unit, processed: false, healed: 0 };
  const healed = Math.min(Math.max(1, Math.floor(unit.maxHp * ratio)), unit.maxHp - unit.hp);
  return { unit: { ...unit, hp: unit.hp + healed, monsterRegenProcessedRound: thisRound }, processed: true, healed };
}
