import { combatConstants } from '../../../data/combatConstants';
import { hexCodeOf, hexDistance } from '../../rules/hex';
import type { CombatUnit, Hex } from '../../types';
import type { AiContext } from '../context';
import { findApproachPosition, getMeleeScreenAllies, getPreferredRange, walkTo } from '../positions';
import { reachableHexes } from '../reach';
import { getAttackOptions, isArcher, isTargetPursuable, scoreTarget } from '../targets';
import { type Behaviour, judge } from './behaviour';
import { isOutOfReach } from './kite';
import { canShootFrom, findRangedScreenPosition, findShootingPosition } from './shootingPlaces';

const longestArm = 2;

/** The most action points that an archer spends on a move after which he can't shoot. */
const farthestWithoutShot = Math.max(0, combatConstants.rangedEngageMaxMoveCostWithoutShot);
const openingRounds = Math.max(0, combatConstants.rangedEngageOpeningHoldRounds);

interface Advance {
  readonly target: CombatUnit;
  readonly pos: Hex;
}

/** Moves towards the best target that the unit can get nearer to. */
export const engage: Behaviour = (context) => {
  const { unit, inZoC, hpPercent, adjacentEnemies } = context;
  const range = getPreferredRange(unit);
  // Leaving an enemy who is within reach gains nothing and provokes a free attack.
  const isFighting = range <= longestArm && adjacentEnemies.length > 0;
  if (unit.currentAP < 2 || isFighting) return null;

  const targets = rankTargets(context);
  const first = targets[0];
  // Being in range is not enough when no enemy can be attacked from here.
  const isInPlace = range > 1 && first && hexDistance(unit.combatPos, first.combatPos) <= range;
  if (!first || (isInPlace && getAttackOptions(context).length > 0)) return null;
  const advance =
    isArcher(unit) && range > 1 ? findArchersPlace(first, range, context) : findFightersPlace(targets, range, context);
  if (!advance) return null;

  const before = hexDistance(unit.combatPos, advance.target.combatPos);
  const after = hexDistance(advance.pos, advance.target.combatPos);
  const score =
    80 *
    (inZoC ? 0.1 : 1) *
    (after < before ? 1 + 0.15 * (before - after) : 1) *
    (range === 1 && after <= 1 ? 1.5 : 1) *
    (hpPercent < 0.3 ? 0.6 : 1);
  return judge(score, { type: 'MOVE', targetPos: advance.pos }, context);
};

const rankTargets = (context: AiContext): CombatUnit[] =>
  context.enemies
    .filter((enemy) => isTargetPursuable(enemy, context))
    .sort((a, b) => scoreTarget(b, context) - scoreTarget(a, context));

/** If the best target needs a detour, the nearest on foot comes first. Else units change targets on the way and never arrive. */
function onTheWay(targets: readonly CombatUnit[], context: AiContext): readonly CombatUnit[] {
  const { unit, state, inZoC } = context;
  const first = targets[0]!;
  if (!state.terrainGrid || inZoC || walkTo(first.combatPos, context) < hexDistance(unit.combatPos, first.combatPos))
    return targets;
  const walks = new Map(targets.map((target) => [target, walkTo(target.combatPos, context)]));
  return targets.toSorted((a, b) => walks.get(a)! - walks.get(b)!);
}

function findFightersPlace(targets: readonly CombatUnit[], range: number, context: AiContext): Advance | null {
  const throws = range > longestArm;
  const inQuestion = range === 1 ? onTheWay(targets, context) : targets.slice(0, 1);
  for (const target of inQuestion) {
    const pos = findApproachPosition(target.combatPos, range, context, {
      allowFallbackAdvance: range === 1,
      isPositionAllowed: throws ? (hex) => isOutOfReach(hex, context) : undefined,
    });
    if (pos) return { target, pos };
  }
  const [target] = targets;
  const pos = range > 1 && target && getMeleeScreenAllies(context).length === 0 ? comeOut(target, context) : null;
  return pos && { target: target!, pos };
}

function findArchersPlace(target: CombatUnit, range: number, context: AiContext): Advance | null {
  const { unit, state } = context;
  const isScreened = getMeleeScreenAllies(context).length > 0;
  const pos =
    findShootingPosition(target, range, context) ??
    (isScreened ? findRangedScreenPosition(target, farthestWithoutShot, context) : comeOut(target, context));
  if (!pos) return null;
  const isOpening = state.round <= openingRounds;
  const apLeft = unit.currentAP - reachableHexes(context).get(hexCodeOf(pos))!.cost;
  return isOpening && !canShootFrom(pos, apLeft, target, context) ? null : { target, pos };
}

/** Without allies who fight in melee, a ranged unit that can't shoot has to come forward itself. */
const comeOut = (target: CombatUnit, context: AiContext): Hex | null =>
  findApproachPosition(target.combatPos, 1, context, {
    allowFallbackAdvance: true,
    maxCost: farthestWithoutShot,
    isPositionAllowed: (hex) => isOutOfReach(hex, context),
  });
