/*
 * Weighs a blow at an adjacent enemy against a leap at a more distant one. The blow is rated
 * first; a leap is looked for when there is no blow, or when the monster may leap out of a fight,
 * and then it must beat the blow by a margin. With neither, the monster hunts on foot. Back-line
 * targets earn a bonus throughout, in a different share for each kind of action.
 */
import type { AiBehaviorConfig } from '../../../data/creatures';
import { canReachAcrossHeight, hexDistance, hexNeighbors, isInsideBattlefield } from '../../rules/hex';
import { findBest, type Rated } from '../best';
import { type AiAction, type AiContext, canAffordAbility, isActionBlocked } from '../context';
import { isHexUnavailable } from '../ground';
import { findBestAttack, scoreTarget } from '../targets';
import { againstBackline, type BossTree, hunt, isBacklineTarget, strike } from './tree';

/** Monsters that leap: the winged boss, boars and tigers. They prefer enemies in the back line. */
export const qiongqi: BossTree = (context, config) => {
  const { leapBacklineBias, leapWhileEngaged, leapEngagedScoreMargin } = config;
  // Rounded down: a bias of 25 gives 8 for blows (0.35) and 12 for the hunt (0.5). Leaps use it in
  // full.
  const preferBackline = (share: number) => againstBackline(Math.floor(leapBacklineBias * share));
  const attack = findBestAttack(context, { maxDistance: 1, bias: preferBackline(0.35) });
  const leap = !attack || leapWhileEngaged ? findLeap(context, config) : null;
  // With a blow at 50 and a margin of 10, the leap needs more than 60.
  if (leap && (!attack || leap.score > attack.score + leapEngagedScoreMargin)) return leap.choice;
  return strike(attack) ?? hunt(context, preferBackline(0.5));
};

/** A leap needs no path, only a free hex beside an enemy that is neither too near nor too far. */
function findLeap(context: AiContext, config: AiBehaviorConfig): Rated<AiAction> | null {
  const { unit, state, enemies, adjacentEnemies, allAbilities, blockedActions } = context;
  const ability = allAbilities.find(({ id }) => id === (config.leapAbilityId || 'QIONGQI_POUNCE'));
  // A monster that has not leapt yet gets Infinity here, which passes any cooldown.
  const roundsSince = state.round - (unit.qiongqiLastLeapRound ?? -Infinity);
  if (!ability || !canAffordAbility(unit, ability) || roundsSince < config.leapCooldownTurns) return null;

  // Settings of 0 fall back to the ability's own range, and `farthest` is kept from dropping below
  // `nearest`.
  const nearest = Math.max(1, config.leapMinRange || ability.range[0] || 2);
  const farthest = Math.max(nearest, config.leapMaxRange || ability.range[1] || 5);
  // There is one candidate for each hex around each enemy. The range applies to the landing hex,
  // not to the enemy: with a range of 5, an enemy 6 away can still be reached by landing on his
  // near side.
  const leaps = enemies
    .filter((enemy) => !(config.leapWhileEngaged && adjacentEnemies.includes(enemy)))
    .flatMap((target) =>
      hexNeighbors(target.combatPos.q, target.combatPos.r).map((targetPos) => ({
        target,
        distance: hexDistance(unit.combatPos, targetPos),
        action: { type: 'LEAP_ATTACK', targetUnitId: target.id, targetPos, ability } as const,
      })),
    )
    .filter(
      ({ target, distance, action }) =>
        distance >= nearest &&
        distance <= farthest &&
        isInsideBattlefield(action.targetPos, state) &&
        !isHexUnavailable(action.targetPos, state) &&
        canReachAcrossHeight(state, action.targetPos, target.combatPos) &&
        !isActionBlocked(action, blockedActions),
    );
  // With a range of 5, landing 3 hexes away adds 4, and a target at 25% HP adds 9. For the same
  // target the shorter leap wins.
  const best = findBest(
    leaps,
    ({ target, distance }) =>
      scoreTarget(target, context) +
      (isBacklineTarget(target) ? config.leapBacklineBias : 0) +
      2 * (farthest - distance) +
      12 * Math.max(0, 1 - target.hp / target.maxHp),
  );
  return best && { choice: best.choice.action, score: best.score };
}
