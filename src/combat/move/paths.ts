import { remembered } from '../../data/remember';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { gearFatigueFactor } from '../rules/abilityCosts';
import { getUnitFootprintHexes, isActiveUnit } from '../rules/footprint';
import {
  canMoveAcrossHeight,
  hexCode,
  hexCodeCount,
  hexCodeOf,
  hexDirections,
  hexDistance,
  hexKey,
  isInsideBattlefield,
  sameHex,
} from '../rules/hex';
import { isNetted } from '../rules/nets';
import { getSiegeGateBlockState } from '../rules/siegeRam';
import { checkEnteringZoc } from '../rules/zoneOfControl';
import type { CombatState, CombatUnit, Hex, TerrainGrid } from '../types';
import { remainingFatigue } from '../engine/units';
import { getBaseMoveCost, terrainMoveCost } from './moveCost';

/*
 * One search from a unit's hex answers where it can go this turn, what each way costs, and which way it takes.
 *
 * Allies may be walked through but not stopped on. A unit that enters an enemy's zone from outside stops as soon as it can.
 */

/** A way to one hex. Whether the next step enters a zone depends on `origin`, so a hex under an ally may have several ways. */
interface Step {
  readonly hex: Hex;
  readonly ap: number;
  readonly fatigue: number;
  readonly from: Step | undefined;
  /** The last hex on the way that nobody else stood on. */
  readonly origin: Hex;
  /** It has entered a zone where it can't halt, and halts as soon as it can. */
  readonly isPending: boolean;
  readonly isHalted: boolean;
  readonly canStop: boolean;
  readonly isUnderFriend: boolean;
}

type Way = readonly Step[];

const leastBudget = 2;

const impassable = remembered(
  (grid: TerrainGrid): ReadonlySet<number> =>
    new Set(
      [...grid].flatMap(([key, cell]) => {
        const [q, r] = key.split(',').map(Number);
        return combatTerrainTypes.get(cell.type)?.passable === true ? [] : [hexCode(q!, r!)];
      }),
    ),
);

const noHexes: ReadonlySet<number> = new Set();

/** Who stands in the way of a mover, by hex code: true for friends it may pass. */
function othersInWay(mover: CombatUnit, units: readonly CombatUnit[]): ReadonlyMap<number, boolean> {
  const inWay = new Map<number, boolean>();
  for (const unit of units) {
    if (unit.id === mover.id || !isActiveUnit(unit)) continue;
    const mayPass = unit.team === mover.team && !unit.isCombatStructure;
    for (const hex of getUnitFootprintHexes(unit)) inWay.set(hexCodeOf(hex), mayPass && (inWay.get(hexCodeOf(hex)) ?? true));
  }
  return inWay;
}

const isCheaper = (a: Step, b: Step): boolean => a.ap < b.ap || (a.ap === b.ap && a.fatigue < b.fatigue);

function explore(mover: CombatUnit, state: CombatState): Way {
  const budget = remainingFatigue(mover) > 0 ? mover.currentAP : 0;
  if (budget < leastBudget || isNetted(mover)) return [];
  const closed = state.terrainGrid ? impassable(state.terrainGrid) : noHexes;
  const inWay = othersInWay(mover, state.units);
  const costs = new Map<number, { ap: number; fatigue: number }>();
  const costOf = (hex: Hex) => {
    const ground = terrainMoveCost(hex, state.terrainGrid);
    let cost = costs.get(ground);
    if (!cost) {
      const { apCost, fatigueCost } = getBaseMoveCost(mover, [ground]);
      costs.set(ground, (cost = { ap: apCost, fatigue: fatigueCost }));
    }
    return cost;
  };

  const start: Step = {
    hex: mover.combatPos,
    ap: 0,
    fatigue: 0,
    from: undefined,
    origin: mover.combatPos,
    isPending: false,
    isHalted: false,
    canStop: false,
    isUnderFriend: false,
  };
  const found: Step[] = [];
  const best = new Map<number, Step>([[stepKey(start), start]]);
  /** Ways by their cost in action points: every step costs some, so each list is complete when its turn comes. */
  const waiting: Step[][] = [[start]];
  for (let ap = 0; ap < waiting.length; ap++) {
    const due = (waiting[ap] ?? []).sort((a, b) => a.fatigue - b.fatigue);
    for (const step of due) {
      if (step.isHalted || best.get(stepKey(step)) !== step) continue;
      for (const direction of hexDirections) {
        const hex = { q: step.hex.q + direction.q, r: step.hex.r + direction.r };
        const next = takeStep(step, hex);
        if (!next) continue;
        const known = best.get(stepKey(next));
        if (known && !isCheaper(next, known)) continue;
        best.set(stepKey(next), next);
        found.push(next);
        (waiting[next.ap] ??= []).push(next);
      }
    }
  }
  return found;

  function takeStep(step: Step, hex: Hex): Step | undefined {
    const code = hexCodeOf(hex);
    const passesFriend = inWay.get(code);
    if (passesFriend === false || closed.has(code) || !isInsideBattlefield(hex, state)) return undefined;
    const gate = getSiegeGateBlockState(state, hex);
    if (gate === 'BLOCKED' || !canMoveAcrossHeight(state, step.hex, hex)) return undefined;
    const cost = costOf(hex);
    if (step.ap + cost.ap > budget) return undefined;
    const isUnderFriend = passesFriend === true;
    const enters = !isUnderFriend && checkEnteringZoc(mover, step.origin, hex, state).enteringEnemyZoC;
    const canStop = !isUnderFriend && gate === 'NONE';
    const hasEntered = enters || step.isPending;
    return {
      hex,
      ap: step.ap + cost.ap,
      fatigue: step.fatigue + cost.fatigue,
      from: step,
      origin: isUnderFriend ? step.origin : hex,
      isPending: hasEntered && !canStop,
      isHalted: hasEntered && canStop,
      canStop,
      isUnderFriend,
    };
  }
}

/** Ways with the same key can go on in the same manner, so only the cheapest of them is kept. */
const stepKey = ({ hex, origin, isPending, isHalted }: Step): number =>
  ((hexCodeOf(hex) * hexCodeCount + hexCodeOf(origin)) * 2 + Number(isPending)) * 2 + Number(isHalted);

const waysByState = new WeakMap<CombatState, WeakMap<CombatUnit, Way>>();

function waysOf(mover: CombatUnit, state: CombatState): Way {
  let ways = waysByState.get(state);
  if (!ways) waysByState.set(state, (ways = new WeakMap()));
  let way = ways.get(mover);
  if (!way) ways.set(mover, (way = explore(mover, state)));
  return way;
}

function pathTo(step: Step): Hex[] {
  const path: Hex[] = [];
  for (let at: Step | undefined = step; at?.from; at = at.from) path.push(at.hex);
  return path.reverse();
}

const cheapestTo = (way: Way, hex: Hex): Step | undefined =>
  way
    .filter((step) => sameHex(step.hex, hex))
    .reduce<Step | undefined>((best, step) => (best && !isCheaper(step, best) ? best : step), undefined);

/** The hexes where the unit could end its move now, by hex key. */
export function getReachableHexes(mover: CombatUnit, state: CombatState): ReadonlySet<string> {
  const breath = remainingFatigue(mover);
  const factor = gearFatigueFactor(mover);
  return new Set(
    waysOf(mover, state)
      .filter((step) => step.canStop && !sameHex(step.hex, mover.combatPos) && Math.floor(step.fatigue * factor) <= breath)
      .map(({ hex }) => hexKey(hex)),
  );
}

export interface PathOptions {
  /** A path that can't reach its target ends on a hex that nobody stands on; else it may end under a friend, to be cut back. */
  readonly endsOnFreeHex?: boolean;
}

/** The cheapest way to a hex, or as near to it as the unit gets; null when it gets nowhere. The start is not part of it. */
export function findMovePath(mover: CombatUnit, target: Hex, state: CombatState, options: PathOptions = {}): Hex[] | null {
  if (sameHex(mover.combatPos, target)) return [];
  const way = waysOf(mover, state);
  const endsAt = ({ hex, canStop, isUnderFriend }: Step) =>
    (canStop || (isUnderFriend && !options.endsOnFreeHex)) && !sameHex(hex, mover.combatPos);
  const direct = cheapestTo(way, target);
  if (direct && endsAt(direct)) return pathTo(direct);
  const ends = way.filter(endsAt);
  const nearest = Math.min(...ends.map(({ hex }) => hexDistance(hex, target)));
  const isNearest = ({ hex }: Step) => hexDistance(hex, target) === nearest;
  // Of several hexes as near, one from which the unit could have walked on, and of those the first it came to.
  const end = ends.find((step) => isNearest(step) && !step.isHalted) ?? ends.find(isNearest);
  const step = end && cheapestTo(ends, end.hex);
  return step ? pathTo(step) : null;
}

export interface ZocTrace {
  readonly finalPos: Hex;
  readonly stepsMoved: number;
  readonly enteredEnemyZoC: boolean;
  /** Those who can strike where the path ended. */
  readonly threateningEnemies: readonly CombatUnit[];
}

/** How far along a path the enemies' zones let the unit go. */
export function traceZocStop(mover: CombatUnit, path: readonly Hex[], state: CombatState): ZocTrace {
  const inWay = othersInWay(mover, state.units);
  let here = mover.combatPos;
  let origin = here;
  let pending: readonly CombatUnit[] = [];
  let stop: ZocTrace = { finalPos: here, stepsMoved: 0, enteredEnemyZoC: false, threateningEnemies: [] };
  for (const [index, hex] of path.entries()) {
    if (!canMoveAcrossHeight(state, here, hex)) break;
    here = hex;
    const isCovered = inWay.has(hexCodeOf(hex));
    const canStop = !isCovered && getSiegeGateBlockState(state, hex) === 'NONE';
    const passesFriend = inWay.get(hexCodeOf(hex)) === true;
    const entry = passesFriend ? undefined : checkEnteringZoc(mover, origin, hex, state);
    const threats = entry?.enteringEnemyZoC ? entry.threateningEnemies : pending;
    if (!isCovered) origin = hex;
    if (canStop) {
      stop = { finalPos: hex, stepsMoved: index + 1, enteredEnemyZoC: threats.length > 0, threateningEnemies: threats };
      if (threats.length > 0) return stop;
    }
    pending = threats;
  }
  return stop;
}
