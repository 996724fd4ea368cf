/*
 * Picks the hex to which a shooter should move. Both searches start from the same list: reachable
 * hexes where the move is not blocked and which do not lie ahead of the melee line. One keeps the
 * hexes that still allow a shot at the target and takes the best rated. The other needs no shot:
 * it looks for cover close behind the melee allies, and only when the unit does not have it
 * already.
 */
import { combatConstants } from '../../../data/combatConstants';
import { abilityRange } from '../../rules/abilityCosts';
import { hexDistance } from '../../rules/hex';
import { isRangedAttack } from '../../rules/hitChance';
import type { CombatUnit, Hex } from '../../types';
import { findBest } from '../best';
import { type AiContext, isActionBlocked } from '../context';
import { getDepthBehindLine, getFrontLineQ, getMeleeScreenAllies, isAheadOfFrontLine, scorePosition } from '../positions';
import { type ReachableHex, reachableHexes } from '../reach';
import { canAiUseAttack } from '../targets';
import { isOutOfReach } from './kite';

/* Where archers go: to a clear shot from behind their own men, else at least behind them. */

/** Whether the unit could shoot the target from that hex, with so many action points left. */
export function canShootFrom(hex: Hex, apLeft: number, target: CombatUnit, { unit, state, attackAbilities }: AiContext): boolean {
  if (apLeft <= 0) return false;
  // A copy of the unit is put on the hex with what is left after the walk, so the attack check
  // judges the shot from there and the real unit stays as it is.
  const there = { ...unit, combatPos: hex, currentAP: apLeft };
  // An ability that reaches 2 hexes at most does not count as shooting here.
  return attackAbilities.some(
    (ability) =>
      abilityRange(unit, ability)[1] > 2 && isRangedAttack(unit, ability) && canAiUseAttack(there, target, ability, state),
  );
}

const placesBehindLine = (context: AiContext): ReachableHex[] => {
  const { unit, blockedActions } = context;
  const screen = getMeleeScreenAllies(context);
  return [...reachableHexes(context).values()].filter(
    ({ pos }) =>
      !isActionBlocked({ type: 'MOVE', targetPos: pos }, blockedActions) && !isAheadOfFrontLine(unit.team, pos, screen),
  );
};

export function findShootingPosition(target: CombatUnit, preferredRange: number, context: AiContext): Hex | null {
  const { currentAP } = context.unit;
  const places = placesBehindLine(context).filter(({ pos, cost }) => canShootFrom(pos, currentAP - cost, target, context));
  // Each action point walked lowers the rating by 3: with 9 points, a hex costing 2 gets -2 + 14 =
  // 12 on top of its position score, one costing 4 gets -4 + 10 = 6.
  const best = findBest(
    places,
    ({ pos, cost }) => scorePosition(pos, target.combatPos, preferredRange, context) - cost + 2 * (currentAP - cost),
  );
  return best?.choice.pos ?? null;
}

const followDistance = Math.max(1, combatConstants.rangedScreenFollowDistance);
const lineGap = Math.max(0, combatConstants.rangedScreenPreferredLineGap);

/**
 * Infinity for an empty list, so callers must make sure first that there is a screen.
 */
const nearest = (hex: Hex, units: readonly CombatUnit[]): number =>
  Math.min(...units.map(({ combatPos }) => hexDistance(combatPos, hex)));

/** One step behind the line, close to somebody in it, and no farther from the target than need be. */
function scoreScreenPosition(hex: Hex, cost: number, target: CombatUnit, context: AiContext): number {
  const { team } = context.unit;
  const screen = getMeleeScreenAllies(context);
  const depth = getDepthBehindLine(team, hex, getFrontLineQ(team, screen));
  const apart = nearest(hex, screen);
  // Distance beyond the follow distance is charged twice. If that distance is 2, an ally 3 hexes
  // away costs 18 * 3 + 30 = 84, one 2 hexes away only 36.
  const strayed = Math.max(0, apart - followDistance);
  return 100 - 14 * Math.abs(depth - lineGap) - 18 * apart - 30 * strayed - 3 * cost - hexDistance(hex, target.combatPos);
}

function isScreenedByMelee(hex: Hex, context: AiContext): boolean {
  const { team } = context.unit;
  const screen = getMeleeScreenAllies(context);
  const depth = getDepthBehindLine(team, hex, getFrontLineQ(team, screen));
  return depth >= 0 && depth <= followDistance && nearest(hex, screen) <= followDistance;
}

export function findRangedScreenPosition(target: CombatUnit, maxCost: number, context: AiContext): Hex | null {
  const { combatPos } = context.unit;
  if (getMeleeScreenAllies(context).length === 0 || isScreenedByMelee(combatPos, context)) return null;
  // Staying is the score to beat, at no cost, and its null position means no move.
  let best: { readonly pos: Hex | null; readonly score: number } = {
    pos: null,
    score: scoreScreenPosition(combatPos, 0, target, context),
  };
  for (const { pos, cost } of placesBehindLine(context)) {
    if (cost > maxCost || !isOutOfReach(pos, context)) continue;
    const score = scoreScreenPosition(pos, cost, target, context);
    // A gain of 1 or less is ignored, which keeps the unit from shuffling between nearly equal
    // hexes.
    if (score > best.score + 1) best = { pos, score };
  }
  return best.pos;
}
