import type { Ability } from '../../data/abilities';
import { isSwapAbility } from '../rules/abilityCosts';
import { selfAbilities } from './selfAbilities';
import type { Skill } from './skill';
import { targetedSkills } from './targetedSkills';
import { weaponSwap } from './weaponSwap';

/** How an ability is carried out, whoever uses it; undefined for attacks, moves and waiting. */
export const findSkill = (ability: Pick<Ability, 'id'>): Skill | undefined =>
  isSwapAbility(ability) ? weaponSwap : (selfAbilities[ability.id] ?? targetedSkills[ability.id]);
