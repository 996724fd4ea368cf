import { BinaryHeap } from '../../data/binaryHeap';
import { remembered } from '../../data/remember';
import { remainingFatigue } from '../engine/units';
import { gemFatigueFactor, getBaseMoveCost, terrainMoveCost } from '../move/moveCost';
import { gearFatigueFactor, type PathCost } from '../rules/abilityCosts';
import { cellAt, hexCodeOf, hexFromCode, hexKey, isBorderSiege } from '../rules/hex';
import { isNetted } from '../rules/nets';
import { getSiegeRamLane } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Hex } from '../types';
import type { AiContext } from './context';
import { isHexUnavailable, waysFor } from './ground';

export interface ReachableHex {
  readonly pos: Hex;
  /** Action points to get there. */
  readonly cost: number;
  readonly fatigueCost: number;
}

/** By hex code, in the order in which the search came upon them: callers that find two hexes equal take the first. */
export type ReachableHexes = ReadonlyMap<number, ReachableHex>;

interface Way {
  readonly code: number;
  readonly cost: number;
  readonly fatigueCost: number;
  /** Before gear and gems lower it: their factors apply to the sum of the whole way. */
  readonly rawFatigue: number;
  readonly place: number;
}

const isCheaper = (a: Way, b: Way): boolean => a.cost < b.cost || (a.cost === b.cost && a.fatigueCost < b.fatigueCost);

/** What a step onto each kind of ground costs this unit. */
function priceSteps(unit: CombatUnit, state: CombatState): (code: number) => PathCost {
  const prices = new Map<number, PathCost>();
  return (code) => {
    const ground = terrainMoveCost(hexFromCode(code), state.terrainGrid);
    let price = prices.get(ground);
    if (!price) prices.set(ground, (price = getBaseMoveCost(unit, [ground])));
    return price;
  };
}

/** Besiegers don't stop in the ram's lane, and defenders posted on the wall don't leave it. */
function canHalt(unit: CombatUnit, state: CombatState): (hex: Hex) => boolean {
  if (state.siege && unit.team === 'PLAYER') {
    const lane = getSiegeRamLane(state);
    return (hex) => !lane.has(hexKey(hex));
  }
  const post = cellAt(state.terrainGrid, unit.combatPos)?.type;
  if (unit.combatRole === 'SIEGE_WALL_DEFENDER' && isBorderSiege(state) && post) {
    return (hex) => cellAt(state.terrainGrid, hex)?.type === post;
  }
  return () => true;
}

/** Every hex where the unit can stop within its action points and fatigue. Allies can be walked through. */
export function findReachableHexes(unit: CombatUnit, state: CombatState, maxAP: number): ReachableHexes {
  const found = new Map<number, ReachableHex>();
  if (isNetted(unit)) return found;
  const breath = remainingFatigue(unit);
  const [gear, gems] = [gearFatigueFactor(unit), gemFatigueFactor(unit)];
  const { stepsFrom, isBarred } = waysFor(unit, state);
  const priceOf = priceSteps(unit, state);
  const mayHalt = canHalt(unit, state);

  const start: Way = { code: hexCodeOf(unit.combatPos), cost: 0, fatigueCost: 0, rawFatigue: 0, place: 0 };
  const best = new Map([[start.code, start]]);
  const open = new BinaryHeap<Way>((a, b) => a.cost - b.cost || a.place - b.place);
  open.push(start);
  let place = 0;
  for (let way = open.pop(); way; way = open.pop()) {
    if (isCheaper(best.get(way.code)!, way)) continue;
    for (const code of stepsFrom(way.code)) {
      if (isBarred(code)) continue;
      const price = priceOf(code);
      const rawFatigue = way.rawFatigue + price.fatigueCost;
      const next: Way = {
        code,
        cost: way.cost + price.apCost,
        fatigueCost: Math.floor(rawFatigue * gear * gems),
        rawFatigue,
        place: place + 1,
      };
      if (next.cost > maxAP || next.fatigueCost > breath) continue;
      const known = best.get(code);
      if (known && !isCheaper(next, known)) continue;
      place += 1;
      best.set(code, next);
      open.push(next);
      const pos = hexFromCode(code);
      if (!isHexUnavailable(pos, state) && mayHalt(pos)) found.set(code, { pos, cost: next.cost, fatigueCost: next.fatigueCost });
    }
  }
  return found;
}

/** Where the unit can go now. One search answers all that a decision asks. */
export const reachableHexes = remembered(({ unit, state }: AiContext): ReachableHexes =>
  findReachableHexes(unit, state, unit.currentAP),
);
