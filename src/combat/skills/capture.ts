import { combatConstants } from '../../data/combatConstants';
import { landingTest } from '../move/landing';
import { abilityRange } from '../rules/abilityCosts';
import { isActiveUnit, unitFootprintDistance } from '../rules/footprint';
import { sameHex } from '../rules/hex';
import { getHexesBehindAttacker } from '../rules/pulls';
import type { CombatState, CombatUnit, Hex } from '../types';
import { enemyAt, type SkillUse } from './skill';

/* Throwing an enemy over one's shoulder takes two taps: whom, and where to. */

/** What is shown at the top of the board until the second tap. */
export interface CaptureHint {
  readonly primary: string;
  readonly secondary: string;
}

/** The enemy held between the two taps. */
export interface CaptureHold {
  readonly targetId: string;
  readonly hint: CaptureHint;
}

/** Where the attacker can set the enemy down behind him. */
export const captureLandingHexes = (attacker: CombatUnit, target: CombatUnit, state: CombatState): Hex[] =>
  getHexesBehindAttacker(attacker.combatPos, target, state.units, landingTest(state, target.combatPos));

export function heldEnemy(state: CombatState, unit: CombatUnit, heldId: string | undefined): CombatUnit | undefined {
  const held = heldId === undefined ? undefined : state.units.find(({ id }) => id === heldId);
  return held && isActiveUnit(held) && held.team !== unit.team ? held : undefined;
}

export const holdEnemy = (enemy: CombatUnit): CaptureHold => ({
  targetId: enemy.id,
  hint: { primary: `已锁定 ${enemy.name}`, secondary: '点击高亮地块选择抛投落点' },
});

/** The first tap. Undefined when there is no enemy that can be thrown. */
export function seizeEnemy(use: SkillUse): CaptureHold | undefined {
  const { battle, unit, ability } = use;
  const enemy = enemyAt(use);
  if (!enemy) return undefined;
  const [nearest, farthest] = abilityRange(unit, ability);
  const distance = unitFootprintDistance(unit, enemy);
  if (distance < nearest || distance > farthest) return undefined;
  if (enemy.isBossUnit && combatConstants.xiangyuCaptureBossThrowEnabled <= 0) {
    battle.log(`💢 ${enemy.name} 无法被「${ability.name}」抛投，请改用普通穿刺。`);
    return undefined;
  }
  if (captureLandingHexes(unit, enemy, battle.view).length === 0) {
    battle.log(`💢 ${unit.name} 身后没有可用落点，无法对 ${enemy.name} 发动「${ability.name}」。`);
    return undefined;
  }
  return holdEnemy(enemy);
}

export const canThrowTo = ({ battle, unit, hex }: SkillUse, enemy: CombatUnit): boolean =>
  captureLandingHexes(unit, enemy, battle.view).some((landing) => sameHex(landing, hex));

export const chooseAnotherHex = (enemy: CombatUnit): CaptureHold => ({
  targetId: enemy.id,
  hint: { primary: '该地块不能作为抛投落点', secondary: '请选择高亮地块，或取消后重新选择目标' },
});
