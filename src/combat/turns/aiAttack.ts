/*
 * Carries out the attacks of a computer's unit, with a leap attack split into a landing and a
 * strike. Each deed looks up its target in the current state and refuses if that target is out of
 * play. `leapTo` has to come before `strikeFromLeap`, which hands the blow to `attackTarget` as an
 * ordinary attack.
 */
import { getAiBehaviorConfig } from '../../data/creatures';
import { canAffordAbility } from '../ai/context';
import { isHexUnavailable } from '../ai/ground';
import { aiAttack } from '../attack/attack';
import { resolveAttack } from '../attack/resolveAttack';
import { checkSurroundMorale } from '../engine/services';
import { findUnit, isUnitInPlay } from '../engine/units';
import { hexDistance } from '../rules/hex';
import { type Deed, refuse } from './deed';

export const attackTarget: Deed<'ATTACK'> =
  (unit, { targetUnitId, ability }) =>
  (battle) => {
    const target = findUnit(battle.view, targetUnitId);
    if (!isUnitInPlay(target)) return refuse('attack target missing');
    const { refusal, deservesPause } = resolveAttack(battle, unit, target, ability, aiAttack);
    return refusal ? refuse(refusal.reason) : { deservesPause };
  };

/** The first half of a leap: the unit lands beside the target and is vulnerable. The attack follows with `strikeFromLeap`. */
export const leapTo: Deed<'LEAP_ATTACK'> =
  (unit, { targetUnitId, targetPos, ability }) =>
  (battle) => {
    const target = findUnit(battle.view, targetUnitId);
    // The landing hex must touch the target and be free at this moment: distance 1 passes, while 0
    // or 2 is refused.
    if (!isUnitInPlay(target) || hexDistance(targetPos, target.combatPos) !== 1 || isHexUnavailable(targetPos, battle.view)) {
      return refuse('invalid leap target or landing');
    }
    // The price is only checked here, not charged.
    if (!canAffordAbility(unit, ability)) return refuse(`leap costs more than ${unit.currentAP} AP or its breath`);
    // The unit is vulnerable for at least one turn: a missing setting or a 0 gives 1, and a
    // setting of 2 gives 2.
    battle.changeUnit(unit.id, (leaper) => ({
      ...leaper,
      combatPos: targetPos,
      qiongqiLastLeapRound: battle.view.round,
      qiongqiVulnerableTurns: Math.max(1, getAiBehaviorConfig(unit)?.vulnerableTurns ?? 1),
    }));
    // `unit` was read before the leap, so `unit.combatPos` is the hex it has just left.
    checkSurroundMorale(battle, unit.id, unit.combatPos);
    battle.tell({ type: 'sound', id: 'move_step' });
    battle.log(
      ability.id === 'BEAST_CHARGE'
        ? `💥 ${unit.name} 冲破阵线，直撞 ${target.name}！冲锋后露出破绽。`
        : `🪽 ${unit.name} 飞扑到 ${target.name} 身侧，落地后露出破绽！`,
      'skill',
    );
    return {};
  };

/** The attack after a leap is made from 1 hex away, whatever the range of the ability. */
export const strikeFromLeap: Deed<'LEAP_ATTACK'> = (unit, { targetUnitId, ability }) =>
  attackTarget(unit, { type: 'ATTACK', targetUnitId, ability: { ...ability, range: [1, 1] } });
