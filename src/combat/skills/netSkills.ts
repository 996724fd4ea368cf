import { rollDetailText } from '../engine/texts';
import { unitFootprintDistance } from '../rules/footprint';
import { applyNet, canBeNetted, combatNetRules, dropNetFromOffHand, isNetted, rollNetEscape } from '../rules/nets';
import type { CombatUnit } from '../types';
import { apShortage, comradeAt, enemyAt, payAnd, type Skill, type SkillUse } from './skill';

/** An attempt to open a net: the unit's own, or that of an ally beside it. */
const struggle = (findNetted: (use: SkillUse) => CombatUnit | undefined): Skill => ({
  refusal: (use) => {
    const netted = findNetted(use);
    const isNear = netted && unitFootprintDistance(use.unit, netted) <= use.ability.range[1];
    return netted && isNear && isNetted(netted) ? apShortage(use) : '需要选择被网住的邻近同伴。';
  },
  perform: (use) => {
    const { battle, unit } = use;
    const netted = findNetted(use)!;
    const isOwn = netted.id === unit.id;
    const { chance, roll, success, target } = rollNetEscape(unit, netted, () => battle.random('net.escape'));
    const { nettedTurns, netEscapeAttempts } = target;
    battle.tell({ type: 'net', action: isOwn ? 'escape' : 'free', actor: unit, target: netted, success });
    battle.changeUnit(netted.id, (current) => ({ ...current, nettedTurns, netEscapeAttempts }));
    payAnd(use);
    const attempt = isOwn ? '尝试挣脱网具' : `为 ${netted.name} 解网`;
    const detail = rollDetailText('解网', chance, Math.floor(roll));
    battle.log(`${unit.name} ${attempt}，${success ? '成功' : '失败'}。${detail}`, 'skill');
  },
});

function canThrowAt({ unit, ability }: SkillUse, target: CombatUnit): boolean {
  const { mainHand, offHand } = unit.equipment;
  const hasNetReady = offHand?.type === 'NET' && offHand.durability > 0 && !mainHand?.twoHanded;
  return hasNetReady && unitFootprintDistance(unit, target) <= ability.range[1] && canBeNetted(target);
}

export const netSkills: Readonly<Record<string, Skill>> = {
  BG_ESCAPE_NET: struggle(({ unit }) => unit),
  BG_FREE_ALLY: struggle(comradeAt),
  BG_THROW_NET: {
    refusal: (use) => {
      const target = enemyAt(use);
      return target && canThrowAt(use, target) ? apShortage(use) : '需要副手网具和范围内的普通目标。';
    },
    perform: (use) => {
      const { battle, unit } = use;
      const target = enemyAt(use)!;
      const { isHit } = battle.rollHit(unit, target, combatNetRules.hitChance, 'background.net');
      battle.tell({ type: 'net', action: 'throw', actor: unit, target, success: isHit });
      battle.changeUnit(unit.id, dropNetFromOffHand);
      payAnd(use);
      if (isHit) battle.changeUnit(target.id, applyNet);
      battle.log(isHit ? `${unit.name} 用网困住 ${target.name}。` : `${unit.name} 的投网落空。`, 'skill');
    },
  },
};
