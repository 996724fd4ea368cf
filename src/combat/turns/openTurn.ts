/*
 * Applies what befalls a unit as its turn begins, then chooses how that turn is played.
 * Regeneration, rock regrowth and corpse eating come first, in that order, and `chooseCourse` then
 * weighs stun, siege roles, retreat and morale. The steps pass on only the unit's id and read the
 * unit again, so each builds on the changes of the one before. Any course but `ORDERS` marks the
 * turn as automatic in the state.
 */
import { combatConstants } from '../../data/combatConstants';
import { getAiBehaviorConfig, isTaoyanUnit } from '../../data/creatures';
import type { Battle, Command } from '../engine/battle';
import { floatingText } from '../engine/events';
import { resolveTurnStartMorale } from '../engine/services';
import { rollDetailText } from '../engine/texts';
import { applyMonsterRegeneration } from '../engine/turnStart';
import { activeUnit } from '../engine/units';
import { devourCorpse, getDevourStageInfo } from '../rules/devour';
import { isCorpse } from '../rules/footprint';
import { hexDistance } from '../rules/hex';
import { rollMoraleSkipAction } from '../rules/morale';
import type { CombatUnit } from '../types';

/** How a turn is played. Only in `ORDERS` does the player command the unit. */
export type Course = 'ORDERS' | 'ACTIONS' | 'STUN' | 'PANIC' | 'FLIGHT' | 'RETREAT' | 'STRUCTURE' | 'RAM';

/** What happens to a unit before it acts, and how its turn will be played. Runs once for each turn. */
export const openTurn =
  (playsItself: (unit: CombatUnit) => boolean): Command<Course> =>
  (battle) => {
    const { id } = activeUnit(battle.view)!;
    regenerate(battle, id);
    regrowRock(battle, id);
    devour(battle, id);
    const course = chooseCourse(battle, battle.unit(id)!, playsItself);
    if (course !== 'ORDERS') battle.change((state) => ({ ...state, automaticTurn: true }));
    return course;
  };

function chooseCourse(battle: Battle, unit: CombatUnit, playsItself: (unit: CombatUnit) => boolean): Course {
  // Stun outranks the other courses, so a stunned unit makes no morale check this turn. It has
  // already had its healing, which runs before this choice.
  if ((unit.stunnedTurns ?? 0) > 0) {
    loseTurnToStun(battle, unit);
    return 'STUN';
  }
  if (unit.combatRole === 'SIEGE_GATE' || unit.combatRole === 'SIEGE_ENGINEER') {
    battle.changeUnit(unit.id, (idle) => ({ ...idle, currentAP: 0 }));
    return 'STRUCTURE';
  }
  if (unit.combatRole === 'SIEGE_RAM') return 'RAM';
  // Tested before morale, so a retreating unit of the player neither flees nor panics here.
  if (unit.team === 'PLAYER' && battle.view.retreatAllActive) return 'RETREAT';
  // Use this result instead of `unit.morale`: `unit` was read before the call and may be out of
  // date.
  const morale = resolveTurnStartMorale(battle, unit.id);
  if (morale === 'FLEEING') return 'FLIGHT';
  // `panics` makes a random draw, so it must stay behind the morale test; otherwise steady units
  // would use up draws too.
  if (morale === 'BREAKING' && panics(battle, unit.id)) return 'PANIC';
  return playsItself(unit) ? 'ACTIONS' : 'ORDERS';
}

function tellHealing(battle: Battle, { combatPos }: CombatUnit, amount: number): void {
  const look = { color: '#34d399', type: 'heal', size: 'md' } as const;
  battle.tell({ type: 'texts', texts: [floatingText(`+${amount}`, combatPos, look)] });
}

function regenerate(battle: Battle, id: string): void {
  const { unit, processed, healed } = applyMonsterRegeneration(battle.unit(id)!, battle.view.round);
  if (!processed) return;
  battle.changeUnit(id, () => unit);
  // The unit is stored before this exit, because it may have changed even when it gained no life.
  if (healed <= 0) return;
  tellHealing(battle, unit, healed);
  battle.log(`🩸 ${unit.name}${getAiBehaviorConfig(unit)?.turnStartRegenName || '再生'}，回复 ${healed} 生命。`, 'skill');
}

/** The boss `BOSS_SHANKUI` heals itself at each turn, unless a heavy blow has stopped that for some turns. */
function regrowRock(battle: Battle, id: string): void {
  const unit = battle.unit(id)!;
  const { regenBlockedTurns = 0, hp, maxHp } = unit;
  if (!unit.aiConfig?.includes('BOSS_SHANKUI')) return;
  if (regenBlockedTurns > 0) {
    // A blocked turn counts down instead of healing. From 2, the giant misses two turns (2 to 1,
    // then 1 to 0) and heals on the third.
    return battle.changeUnit(id, (giant) => ({ ...giant, regenBlockedTurns: regenBlockedTurns - 1 }));
  }
  // Rounded down, but at least 1 and at most the life that is missing. If the ratio were 0.05, a
  // maximum of 500 would give 25, yet a giant at 490 would gain only 10. At full life the result
  // is 0, and nothing is told.
  const healed = Math.min(maxHp - hp, Math.max(1, Math.floor(maxHp * combatConstants.shankuiRegenHealRatio)));
  if (healed <= 0) return;
  battle.changeUnit(id, (giant) => ({ ...giant, hp: hp + healed }));
  tellHealing(battle, unit, healed);
  battle.log(`🧱 ${unit.name} 岩质再生，回复 ${healed} 生命。`, 'skill');
}

function devour(battle: Battle, id: string): void {
  const eater = battle.unit(id)!;
  // Only the first corpse in list order at distance 1 is eaten, so one turn uses up one corpse at
  // most.
  const corpse = isTaoyanUnit(eater)
    ? battle.view.units.find((unit) => isCorpse(unit) && hexDistance(unit.combatPos, eater.combatPos) === 1)
    : undefined;
  if (!corpse) return;
  const { unit, previousStage, nextStage, maxHpGained, healed } = devourCorpse(eater);
  battle.changeUnit(id, () => unit);
  // The corpse stays in the list of units and is only marked as removed.
  battle.changeUnit(corpse.id, (eaten) => ({ ...eaten, corpseRemoved: true }));
  const { stage, name } = getDevourStageInfo(unit.gorgeStacks);
  battle.log(
    nextStage > previousStage
      ? `🩸 ${unit.name} 吞噬尸体，蜕变至第${nextStage}阶段·${name}，生命上限 +${maxHpGained}。`
      : `🩸 ${unit.name} 吞噬尸体，维持第${stage}阶段·${name}。`,
    'skill',
  );
  if (healed > 0) tellHealing(battle, unit, healed);
}

function loseTurnToStun(battle: Battle, { id, name, combatPos }: CombatUnit): void {
  battle.log(`😵 ${name} 被击晕，无法行动！`, 'skill');
  battle.tell({ type: 'texts', texts: [floatingText('😵 眩晕', combatPos, { color: '#a78bfa', type: 'morale', size: 'md' })] });
  // Each lost turn takes one off: a unit stunned for 2 turns drops to 1 and loses its next turn as
  // well. The caller has made sure that the count is above 0.
  battle.changeUnit(id, (unit) => ({ ...unit, stunnedTurns: unit.stunnedTurns! - 1 }));
}

function panics(battle: Battle, id: string): boolean {
  const unit = battle.unit(id)!;
  const { shouldSkip, chance, roll } = rollMoraleSkipAction(unit, battle.random);
  // `chance` is a fraction, and the text wants a percentage: 0.25 is shown as 25.
  if (shouldSkip) battle.log(`${unit.name} 惊慌失措，无法行动！${rollDetailText('跳过行动', chance * 100, roll)}`, 'morale');
  return shouldSkip;
}
