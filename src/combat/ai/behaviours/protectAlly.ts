/*
 * Proposes a move up to the pursuable enemy who is closest to any allied archer, scored higher the
 * closer that enemy has come.
 */
import { hexDistance } from '../../rules/hex';
import { findBest } from '../best';
import { findApproachPosition } from '../positions';
import { isArcher, isTargetPursuable } from '../targets';
import { type Behaviour, judge } from './behaviour';

/** Moves to the enemy who is nearest to an allied archer. */
export const protectAlly: Behaviour = (context) => {
  const { unit, enemies, allies, adjacentEnemies, inZoC } = context;
  const archers = allies.filter(isArcher);
  // With no archers, `Math.min` below would get an empty list and yield Infinity.
  if (archers.length === 0 || unit.currentAP < 2 || adjacentEnemies.length > 0 || inZoC) return null;
  const pursuable = enemies.filter((enemy) => isTargetPursuable(enemy, context));
  const threat = findBest(
    pursuable,
    (enemy) => -Math.min(...archers.map((archer) => hexDistance(archer.combatPos, enemy.combatPos))),
  );
  // The rating was the negated distance, so that the nearest scores highest; the minus turns it
  // back into hexes.
  const distance = threat ? -threat.score : Infinity;
  if (!threat || distance > 5) return null;
  const targetPos = findApproachPosition(threat.choice.combatPos, 1, context, { allowFallbackAdvance: true });
  if (!targetPos) return null;
  // Before the noise, distance 2 gives 100, distance 3 gives 75, and 4 or 5 give 50.
  return judge(50 * (distance <= 2 ? 2 : distance <= 3 ? 1.5 : 1), { type: 'MOVE', targetPos }, context);
};
