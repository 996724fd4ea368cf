/*
 * Gathers the net, helping and leap skills together with the taunt into one table of `Skill`
 * objects. The taunt is defined here: its `refusal` must come first, because its `perform` takes
 * for granted that an enemy stands on the chosen hex.
 */
import { abilityRange } from '../rules/abilityCosts';
import { unitFootprintDistance } from '../rules/footprint';
import { canTargetWithAbility } from '../rules/hitChance';
import { helpingSkills } from './helpingSkills';
import { leaps } from './leaps';
import { netSkills } from './netSkills';
import { apShortage, enemyAt, payAnd, type Skill } from './skill';

const taunt: Skill = {
  refusal: (use) => {
    const { unit, ability } = use;
    const target = enemyAt(use);
    if (!target) return '';
    if (!canTargetWithAbility(unit, target, ability)) return `只有伤害技能能够攻击${target.name}。`;
    const [nearest, farthest] = abilityRange(unit, ability);
    const distance = unitFootprintDistance(unit, target);
    // The empty string refuses without a reason of its own, and `useSkill` then fills in a general
    // one. Both ends of the range are allowed: with [1, 3], distances 1 and 3 go on to the AP
    // check, while 4 is refused.
    return distance < nearest || distance > farthest ? '' : apShortage(use);
  },
  perform: (use) => {
    const { battle, unit } = use;
    const target = enemyAt(use)!;
    payAnd(use);
    battle.changeUnit(target.id, (current) => ({ ...current, tauntedById: unit.id }));
    battle.log(`🤬 ${unit.name} 挑衅了 ${target.name}`, 'skill');
  },
};

/** Skills aimed at a hex, a friend or a foe that strike no blow. */
export const targetedSkills: Readonly<Record<string, Skill>> = {
  ...netSkills,
  ...helpingSkills,
  ...leaps,
  TAUNT_SKILL: taunt,
};
