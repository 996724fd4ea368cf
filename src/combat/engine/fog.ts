/*
 * Works out which hexes the player's active units see and keeps the list of hexes explored so far.
 * `updateExploredHexes` turns the stored keys into a byte map, lets `discover` mark what is in
 * sight, and appends just the new keys. Two module-level caches, hex keys by code and byte maps by
 * explored list, spare later calls the conversion.
 */
import { combatConstants } from '../../data/combatConstants';
import { isActiveUnit } from '../rules/footprint';
import {
  getBattlefieldRadius,
  hexCode,
  hexCodeCount,
  hexCodeOf,
  hexDistance,
  hexesWithin,
  hexFromCode,
  hexKey,
  isInsideBattlefield,
  sameHex,
} from '../rules/hex';
import type { CombatState, CombatUnit, Hex } from '../types';

/* Sight is a plain radius: nothing on the ground hides anybody. */

const livingPlayerUnits = (state: Pick<CombatState, 'units'>): CombatUnit[] =>
  state.units.filter((unit) => unit.team === 'PLAYER' && isActiveUnit(unit));

const keys = new Map<number, string>();

function keyOf(code: number): string {
  let key = keys.get(code);
  if (key === undefined) keys.set(code, (key = hexKey(hexFromCode(code))));
  return key;
}

/** Adds what the player's side sees now to `known`, and returns the keys that were new. */
function discover(state: CombatState, known: Uint8Array): string[] {
  const found: string[] = [];
  const disc = hexesWithin(combatConstants.visionRange);
  const radius = getBattlefieldRadius(state);
  for (const { combatPos } of livingPlayerUnits(state)) {
    for (const offset of disc) {
      const q = combatPos.q + offset.q;
      const r = combatPos.r + offset.r;
      const code = hexCode(q, r);
      // A hex is on the field when |q|, |r| and |q + r| are all within the radius: with radius 5,
      // q 3 and r 3 is out because the sum is 6. Marking the code at once keeps a hex seen by two
      // units from being returned twice.
      if (known[code] || Math.max(Math.abs(q), Math.abs(r), Math.abs(q + r)) > radius) continue;
      known[code] = 1;
      found.push(keyOf(code));
    }
  }
  return found;
}

export const playerVisibleHexes = (state: CombatState): ReadonlySet<string> =>
  new Set(discover(state, new Uint8Array(hexCodeCount)));

export const isVisibleToPlayer = (state: CombatState, hex: Hex): boolean =>
  isInsideBattlefield(hex, state) &&
  livingPlayerUnits(state).some((unit) => hexDistance(unit.combatPos, hex) <= combatConstants.visionRange);

/**
 * Keyed by the identity of the list, so a list must not be changed in place once it is here, or
 * its byte map would be stale. An entry goes when its list is garbage collected.
 */
const exploredCodes = new WeakMap<readonly string[], Uint8Array>();

function codesOf(explored: readonly string[]): Uint8Array {
  let codes = exploredCodes.get(explored);
  if (!codes) {
    codes = new Uint8Array(hexCodeCount);
    for (const key of explored) {
      const [q, r] = key.split(',').map(Number);
      codes[hexCodeOf({ q: q!, r: r! })] = 1;
    }
    exploredCodes.set(explored, codes);
  }
  return codes;
}

const noHexes: readonly string[] = [];

/** The same state when the player's side has seen nothing new. */
export function updateExploredHexes(next: CombatState, previous?: CombatState): CombatState {
  // This shortcut relies on `previous` having had its own sight added to the list already.
  if (previous?.exploredHexes && previous.exploredHexes === next.exploredHexes && seesTheSame(previous, next)) return next;
  const explored = next.exploredHexes ?? noHexes;
  // A copy, since the cached map belongs to the old list and `discover` writes into what it gets.
  const codes = codesOf(explored).slice();
  const found = discover(next, codes);
  // A state without a list still gets one when nothing was found.
  if (next.exploredHexes && found.length === 0) return next;
  const exploredHexes = [...explored, ...found];
  exploredCodes.set(exploredHexes, codes);
  return { ...next, exploredHexes };
}

function seesTheSame(previous: CombatState, next: CombatState): boolean {
  if (getBattlefieldRadius(previous) !== getBattlefieldRadius(next)) return false;
  if (previous.units === next.units) return true;
  // Units are compared place by place, so a mere change of order costs a new scan but no wrong
  // answer.
  const before = livingPlayerUnits(previous);
  const now = livingPlayerUnits(next);
  return (
    before.length === now.length &&
    now.every((unit, i) => unit.id === before[i]!.id && sameHex(unit.combatPos, before[i]!.combatPos))
  );
}
