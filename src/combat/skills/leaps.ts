import { checkSurroundMorale } from '../engine/services';
import { landingTest } from '../move/landing';
import { findFleePath } from '../rules/flight';
import { findUnitAtHex } from '../rules/footprint';
import { canMoveAcrossHeight, hexDistance } from '../rules/hex';
import { isNetted } from '../rules/nets';
import { isOpenGround } from '../rules/siegeRam';
import type { CombatUnit, Hex } from '../types';
import { apShortage, comradeAt, payAnd, type Skill, type SkillUse } from './skill';

/* Moves that no zone of control holds back. */

const distanceOf = ({ unit, hex }: SkillUse): number => hexDistance(unit.combatPos, hex);

const occupied = ({ battle, hex }: SkillUse): string | null =>
  findUnitAtHex(battle.view.units, hex) ? '目标位置已被占用！' : null;

const unreachable = '目标位置不可到达！';

function jump(use: SkillUse, change: (unit: CombatUnit) => CombatUnit, text: string): void {
  const { battle, unit, hex } = use;
  payAnd(use, (current) => change({ ...current, combatPos: hex }));
  checkSurroundMorale(battle, unit.id, unit.combatPos);
  battle.log(text, 'skill');
  battle.tell({ type: 'sound', id: 'skill_footwork' });
}

/** False on a rock from which no way leads down: a unit there could never retreat, and the battle might have no end. */
function canLeave({ battle: { view }, unit, hex }: SkillUse): boolean {
  const emptyField = { ...view, units: view.units.filter(({ isCombatStructure }) => isCombatStructure) };
  return findFleePath({ ...unit, combatPos: hex, nettedTurns: 0 }, emptyField) !== null;
}

const wingedLeap: Skill = {
  refusal: (use) => {
    const { battle, unit, ability, hex } = use;
    const [nearest, farthest] = ability.range;
    if (unit.qiongqiWingLeapUsed) return '凶翼跃每场战斗只能使用一次！';
    const distance = distanceOf(use);
    if (distance < nearest || distance > farthest) return `凶翼跃只能跳跃${nearest}至${farthest}格内的空地！`;
    return apShortage(use) ?? (isOpenGround(battle.view, hex) && canLeave(use) ? occupied(use) : unreachable);
  },
  perform: (use) =>
    jump(
      use,
      (unit) => ({ ...unit, qiongqiWingLeapUsed: true, qiongqiWingMomentumTurns: 1 }),
      `${use.unit.name} 使用凶翼跃，借穷奇翼势跳离险地！`,
    ),
};

const footwork: Skill = {
  refusal: (use) => {
    const { battle, unit, hex } = use;
    if (isNetted(unit)) return '先挣脱网具才能脱身。';
    if (distanceOf(use) !== 1) return '脱身技能只能移动一格！';
    const isOpen = landingTest(battle.view, unit.combatPos)(hex);
    return apShortage(use) ?? occupied(use) ?? (isOpen ? null : unreachable);
  },
  perform: (use) =>
    jump(use, (unit) => ({ ...unit, backgroundEmergencyFootwork: false }), `${use.unit.name} 使用脱身，灵巧地避开了敌人！`),
};

const rotation: Skill = {
  refusal: (use) => {
    const { battle, unit, hex } = use;
    const ally = comradeAt(use);
    if (!ally) return '需要选择一个相邻的盟友！';
    if (isNetted(unit) || isNetted(ally)) return '被网住时无法换位，先挣脱或解网。';
    if (distanceOf(use) !== 1) return '换位只能选择相邻的盟友！';
    if (!canMoveAcrossHeight(battle.view, unit.combatPos, hex)) return '高差过大，无法跨越断崖换位。';
    return apShortage(use);
  },
  perform: (use) => {
    const { battle, unit } = use;
    const ally = comradeAt(use)!;
    const standAt = (combatPos: Hex) => (current: CombatUnit) => ({ ...current, combatPos });
    payAnd(use, standAt(ally.combatPos));
    battle.changeUnit(ally.id, standAt(unit.combatPos));
    checkSurroundMorale(battle, unit.id, unit.combatPos);
    checkSurroundMorale(battle, ally.id, ally.combatPos);
    battle.log(`🔄 ${unit.name} 与 ${ally.name} 交换了位置！`, 'skill');
    battle.tell({ type: 'sound', id: 'skill_rotation' });
  },
};

export const leaps: Readonly<Record<string, Skill>> = {
  QIONGQI_LEAP: wingedLeap,
  FOOTWORK_SKILL: footwork,
  ROTATION_SKILL: rotation,
};
