/*
 * Handles arrows that end up at somebody other than the target. isShotCaught belongs before the
 * roll against the target, and hasScattered after a missed one, since it needs that roll's
 * HitCheck. Both return true when they have dealt with the shot, and both use strikeBystander for
 * a unit, which rolls anew, tells the result, updates the attacker's stacks and may let the victim
 * riposte.
 */
import { pickWeighted, pickWithRng } from '../../data/random';
import { rollScatter, type LineOfFireReport } from '../rules/lineOfFire';
import { applyDamage } from '../damage/applyDamage';
import { calculateDamage } from '../damage/calculateDamage';
import { addFastAdaptationStack, buildAttackOptions, getAttackHitBreakdown, resetFastAdaptationStacks } from '../engine/services';
import { hitChanceDetailText } from '../engine/texts';
import { formatAttackLog, formatDamageRollDetail } from '../rules/attackTexts';
import { hexDistance } from '../rules/hex';
import type { HitCheck } from '../rules/hitRoll';
import type { CombatUnit } from '../types';
import type { Attack } from './attack';
import { shotColors, tellBlocked, tellHit, tellMiss, tellShot } from './blows';
import { adaptationText } from './texts';
import { tryRiposte } from './riposte';

/* Shots that are caught on their way, or miss and fly on at somebody else. */

/** Something beside the target may catch the shot. True when it did. */
export function isShotCaught(attack: Attack, fire: LineOfFireReport): boolean {
  const { battle, attacker, target, policy } = attack;
  // With a chance of 0 no die is drawn at all. Otherwise the draw must lie below the chance: 0
  // catches the shot, a draw equal to the chance does not.
  const isObstructed = fire.obstructionBlockChance > 0 && battle.random('lineOfFire.obstruction') < fire.obstructionBlockChance;
  const catcher = isObstructed
    ? pickWeighted(
        fire.obstructionCandidates,
        ({ weight }) => weight,
        () => battle.random('lineOfFire.redirect'),
      )
    : null;
  if (!catcher) return false;
  if (catcher.kind === 'UNIT') {
    battle.log(`⚠️ ${attacker.name} 射向 ${target.name}，火线被 ${catcher.unit.name} 遮挡，箭矢偏向遮挡者。`);
    strikeBystander(attack, catcher.unit, 'lineOfFire.redirect.hit', fire.redirectHitPenalty, '遮挡误射');
    // The shot is used up even if the bystander was missed, so the first target is not rolled for
    // afterwards.
    return true;
  }
  // Cover counts as a miss and adds a stack. It is added under both policies, but the log mentions
  // it just for the one without tricks.
  const boast = adaptationText(addFastAdaptationStack(battle, attacker.id));
  battle.tell({ type: 'miss', target, volume: 0.8 });
  tellBlocked(battle, 'COVER', catcher.pos);
  battle.tell({ type: 'shot', from: attacker.combatPos, to: catcher.pos, color: shotColors.covered, attacker });
  const line = `🪵 ${attacker.name} 射向 ${target.name}，火线被掩体遮挡，箭矢击中障碍。`;
  battle.log(policy.hasTricks ? line : line + boast);
  return true;
}

/** A missed shot may fly on at a unit beside the target. True when it did. */
export function hasScattered(attack: Attack, fire: LineOfFireReport, chance: number, check: HitCheck): boolean {
  const { battle, attacker, target } = attack;
  const flies = rollScatter(attacker, target, battle.view, chance, check.defenseRoll, () => battle.random('lineOfFire.scatter'));
  const victim = flies ? pickWithRng(fire.scatterCandidates, () => battle.random('lineOfFire.scatter.target')) : null;
  // Reached when the arrow does not fly on or when nobody was picked; the caller then still has a
  // plain miss to tell.
  if (!victim) return false;
  strikeBystander(attack, victim, 'lineOfFire.scatter.hit', fire.scatterHitPenalty, '散射');
  return true;
}

function strikeBystander(attack: Attack, victim: CombatUnit, label: string, penalty: number, word: string): void {
  const { battle, attacker, ability, policy } = attack;
  // The penalty comes as a positive number and is negated here: 15 enters the breakdown as -15.
  const chance = getAttackHitBreakdown(attacker, victim, battle.view, ability, -penalty).final;
  const check = battle.rollHit(attacker, victim, chance, label);
  deflectShotToBlocker(attack, victim, check, word);
  // A hit on a bystander ends the stacks just as a hit on the target would.
  if (check.isHit) resetFastAdaptationStacks(battle, attacker.id);
  else addFastAdaptationStack(battle, attacker.id);
  if (policy.hasTricks) {
    // Runs after the damage is applied, and for a miss as well as a hit. Passing ids and not the
    // units matters, because the objects held here date from before the blow.
    tryRiposte(battle, victim.id, attacker.id, ability, hexDistance(attacker.combatPos, victim.combatPos));
  }
}

function deflectShotToBlocker(
  { battle, attacker, ability, weaponName }: Attack,
  victim: CombatUnit,
  check: HitCheck,
  word: string,
): void {
  const details = hitChanceDetailText(check);
  const shot = { attacker, target: victim, ability };
  if (!check.isHit) {
    tellMiss(battle, shot);
    tellShot(battle, shot, shotColors.missed);
    return battle.log(`${word}：${attacker.name}「${weaponName}」偏向 ${victim.name}，但未命中。${details}`);
  }
  const result = calculateDamage(attacker, victim, buildAttackOptions(ability, battle.random));
  tellHit(battle, shot, result, shotColors.deflected);
  const line = formatAttackLog(attacker.name, victim.name, weaponName, ability.name, result);
  battle.log(`${word}：${line}${details}${formatDamageRollDetail(result)}`, 'attack');
  const killLine = `💀 ${victim.name} 阵亡！`;
  // Comes after the hit is told and logged, so whatever follows from the damage, such as a death,
  // appears below the line of the blow that caused it.
  applyDamage(battle, { targetId: victim.id, damage: result.hpDamageDealt, sourceId: attacker.id, result, killLine });
}
