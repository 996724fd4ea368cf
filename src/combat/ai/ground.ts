import { remembered } from '../../data/remember';
import { getUnitFootprintHexes, isActiveUnit } from '../rules/footprint';
import {
  canMoveAcrossHeight,
  getBattlefieldRadius,
  hexCode,
  hexCodeCount,
  hexCodeOf,
  hexCodeSteps,
  hexFromCode,
} from '../rules/hex';
import { getSiegeGateBlockState, isPassableTerrainHex } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Hex, Team } from '../types';

/**
 * The field as somebody sees it who looks for a way. A decision asks of thousands of hexes, told by their codes;
 * what is known of each is worked out once for each state.
 */
interface Ground {
  /** What keeps units from a hex, as the bits below. */
  readonly marks: Uint8Array;
  /** Where each side's units can step from a hex; filled in as searches come by. */
  readonly steps: Readonly<Record<Team, Map<number, readonly number[]>>>;
}

const closed = 1;
/** Can be crossed, but not stood on: the rubble of a gate. */
const noHalt = 2;
const structure = 4;
const occupiedBy: Readonly<Record<Team, number>> = { PLAYER: 8, ENEMY: 16 };
const occupied = occupiedBy.PLAYER | occupiedBy.ENEMY;

function* fieldHexes(state: CombatState): Generator<Hex> {
  const radius = getBattlefieldRadius(state);
  for (let q = -radius; q <= radius; q++) {
    for (let r = Math.max(-radius, -q - radius); r <= Math.min(radius, radius - q); r++) yield { q, r };
  }
}

function markOfLand(state: CombatState, hex: Hex): number {
  const gate = getSiegeGateBlockState(state, hex);
  if (gate === 'BLOCKED' || !isPassableTerrainHex(state, hex)) return closed;
  return gate === 'TRANSIT_ONLY' ? noHalt : 0;
}

const groundOf = remembered((state: CombatState): Ground => {
  const marks = new Uint8Array(hexCodeCount).fill(closed);
  for (const hex of fieldHexes(state)) marks[hexCodeOf(hex)] = markOfLand(state, hex);
  for (const unit of state.units.filter(isActiveUnit)) {
    for (const hex of getUnitFootprintHexes(unit)) {
      marks[hexCodeOf(hex)]! |= occupiedBy[unit.team] | (unit.isCombatStructure ? structure : 0);
    }
  }
  return { marks, steps: { PLAYER: new Map(), ENEMY: new Map() } };
});

/** Friends let one another through; nobody walks through enemies, walls or a ram. */
const barrierTo = ({ team }: Pick<CombatUnit, 'team'>): number => closed | structure | (occupied & ~occupiedBy[team]);

export const blocksAiMovement = (hex: Hex, unit: Pick<CombatUnit, 'team'>, state: CombatState): boolean =>
  (groundOf(state).marks[hexCodeOf(hex)]! & barrierTo(unit)) !== 0;

/** Nobody can come to stand here: not by walking, leaping, or being thrown. */
export const isHexUnavailable = (hex: Hex, state: CombatState): boolean =>
  (groundOf(state).marks[hexCodeOf(hex)]! & (closed | noHalt | occupied)) !== 0;

/** The hexes that a unit can step to from one, in the order of the directions. */
export type Steps = (code: number) => readonly number[];

export function stepsFor(unit: Pick<CombatUnit, 'team'>, state: CombatState): Steps {
  const { marks, steps } = groundOf(state);
  const known = steps[unit.team];
  const barrier = barrierTo(unit);
  const findSteps: Steps = (code) =>
    hexCodeSteps
      .map((step) => code + step)
      .filter((next) => !(marks[next]! & barrier) && canMoveAcrossHeight(state, hexFromCode(code), hexFromCode(next)));
  return (code) => {
    let ways = known.get(code);
    if (!ways) known.set(code, (ways = findSteps(code)));
    return ways;
  };
}

const unreached = 0xffff;

/** How many steps a walk takes from each hex to the nearest from which the target can be struck; infinite where none leads there. */
export type ApproachField = (hex: Hex) => number;

export function buildMeleeApproachField(unit: Pick<CombatUnit, 'team'>, targetHex: Hex, state: CombatState): ApproachField {
  const { marks } = groundOf(state);
  const stepsFrom = stepsFor(unit, state);
  const distances = new Uint16Array(hexCodeCount).fill(unreached);
  const queue = stepsFrom(hexCodeOf(targetHex)).filter((code) => !(marks[code]! & noHalt));
  for (const code of queue) distances[code] = 0;
  for (const code of queue) {
    for (const next of stepsFrom(code)) {
      if (distances[next] !== unreached) continue;
      distances[next] = distances[code]! + 1;
      queue.push(next);
    }
  }
  return ({ q, r }) => {
    const distance = distances[hexCode(q, r)]!;
    return distance === unreached ? Infinity : distance;
  };
}
