/*
 * Turns the attacks open to a unit into at most one proposal for melee and one for shooting or
 * throwing. Both behaviours split the same options by the reach of the ability, so no option is
 * rated by both. Each rates its options around a base of 100, and `propose` keeps the best one and
 * passes it to `judge`.
 */
import { combatConstants } from '../../../data/combatConstants';
import { abilityRange } from '../../rules/abilityCosts';
import { computeSurroundBonus, getIntactShield } from '../../rules/hitChance';
import { findBest } from '../best';
import type { AiContext } from '../context';
import {
  type AttackOption,
  estimateMeleeHitChance,
  estimateRangedHitChance,
  getAttackOptions,
  getHitFactor,
  getKillFactor,
  getSpecialAttackBonus,
  scoreTarget,
} from '../targets';
import { type Behaviour, judge } from './behaviour';

/**
 * A reach of exactly 2 still counts as melee; from 3 on, `attackRanged` takes the option.
 */
const longestArm = 2;

const reachOf = ({ ability }: AttackOption, { unit }: AiContext): number => abilityRange(unit, ability)[1];

/** How much the target itself speaks for an attack, whatever the weapon. */
function temptation({ target }: AttackOption, context: AiContext): number {
  const health = target.hp / target.maxHp;
  // At 12 of 50 health the share is 0.24 and the factor 1.4; exactly 0.3 gives 1.2, and exactly
  // 0.5 gives 1.
  const wounds = health < 0.3 ? 1.4 : health < 0.5 ? 1.2 : 1;
  return getKillFactor(context.unit, target, 2, 1.3) * (1 + scoreTarget(target, context) / 150) * wounds;
}

function propose(context: AiContext, options: readonly AttackOption[], rate: (option: AttackOption) => number) {
  const best = findBest(options, rate, 0);
  if (!best) return null;
  const { target, ability } = best.choice;
  // The noise comes after the choice, so it can't change which target wins here, only how the
  // proposal fares against other behaviours.
  return judge(best.score, { type: 'ATTACK', targetUnitId: target.id, ability }, context);
}

/** Attacks an enemy within 2 hexes, preferably one whom allies surround. */
export const attackMelee: Behaviour = (context) => {
  const { unit, state } = context;
  const options = getAttackOptions(context).filter((option) => reachOf(option, context) <= longestArm);
  return propose(context, options, (option) => {
    const { target, ability, distance } = option;
    const hit = getHitFactor(estimateMeleeHitChance(unit, target, state, ability, distance));
    const press = 1 + computeSurroundBonus(unit, target, state) / 60;
    // The special bonus is added after the product, so a poor chance to hit doesn't shrink it.
    return 100 * hit * temptation(option, context) * press + getSpecialAttackBonus(unit, target, ability, state);
  });
};

/** Shoots or throws, preferably at targets without a shield and at a middle distance. */
export const attackRanged: Behaviour = (context) => {
  const { unit, state } = context;
  const options = getAttackOptions(context).filter((option) => reachOf(option, context) > longestArm);
  return propose(context, options, (option) => {
    const { target, distance } = option;
    const hit = getHitFactor(estimateRangedHitChance(unit, target, state));
    const openness = getIntactShield(target) ? 1 : combatConstants.aiTargetNoShieldRangedScoreMult;
    // With a reach of 6, distances 3 to 5 earn the 1.2; with a reach of 3 none does, since 3 is
    // more than 2.
    const comfort = distance >= 3 && distance <= reachOf(option, context) - 1 ? 1.2 : 1;
    return 100 * hit * openness * temptation(option, context) * comfort;
  });
};
