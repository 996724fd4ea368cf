/*
 * Lets a computer's unit use a skill: finds it, checks ranged engagement and fatigue, and turns
 * the skill's own refusal into an `Outcome`.
 */
import { findUnit, remainingFatigue } from '../engine/units';
import { getRangedEngagementBlock } from '../rules/zoneOfControl';
import { findSkill } from '../skills/findSkill';
import { beginUse, enactSkill } from '../skills/skill';
import { type Deed, refuse } from './deed';
import { foxSkills } from './foxSkills';

export const useSkill: Deed<'SKILL'> =
  (unit, { ability, targetUnitId }) =>
  (battle) => {
    const skill = foxSkills[ability.id] ?? findSkill(ability);
    if (!skill) return refuse(`unsupported skill ${ability.id}`);
    const engagement = getRangedEngagementBlock(unit, ability, battle.view);
    if (engagement) return refuse(engagement);
    // Without a target to be found, the skill is aimed at the unit's own hex.
    const { combatPos } = findUnit(battle.view, targetUnitId) ?? unit;
    const use = { ...beginUse(battle, unit, ability, combatPos), isComputers: true };
    const breath = remainingFatigue(unit);
    if (breath < use.fatigueCost) return refuse(`${ability.id} fatigue ${breath}/${use.fatigueCost}`);
    const refusal = enactSkill(skill, use);
    // Only null means success. An empty string is still a refusal, which a plain truth test would
    // miss.
    return refusal === null ? {} : refuse(refusal || `${ability.id} target invalid`);
  };
