import { remembered } from '../../data/remember';
import { getUnitFootprintHexes, isActiveUnit } from '../rules/footprint';
import {
  canMoveAcrossHeight,
  getBattlefieldRadius,
  hexCode,
  hexCodeCount,
  hexCodeOf,
  hexCodeSteps,
  hexesWithin,
  hexFromCode,
} from '../rules/hex';
import { getSiegeGateBlockState, isPassableTerrainHex, isSiegeGateShut } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Hex, Team, TerrainGrid } from '../types';

/*
 * Where units can go, for searches. One decision asks about thousands of hexes, so they are named by their codes; the terrain is
 * worked out once for a battle, and the units on it once for each state.
 */

const closed = 1;
/** Can be crossed, but not stood on: the rubble of a gate. */
const noHalt = 2;
const structure = 4;
const occupiedBy: Readonly<Record<Team, number>> = { PLAYER: 8, ENEMY: 16 };
const occupied = occupiedBy.PLAYER | occupiedBy.ENEMY;

interface Land {
  /** Why no unit can enter or stay on a hex, as the bits above. */
  readonly marks: Uint8Array;
  /** The hexes that can be reached by a step from each hex, if no unit stands there. Filled in when first needed. */
  readonly steps: (readonly number[] | undefined)[];
}

function markOfLand(state: CombatState, hex: Hex): number {
  const gate = getSiegeGateBlockState(state, hex);
  if (gate === 'BLOCKED' || !isPassableTerrainHex(state, hex)) return closed;
  return gate === 'TRANSIT_ONLY' ? noHalt : 0;
}

function surveyLand(state: CombatState): Land {
  const marks = new Uint8Array(hexCodeCount).fill(closed);
  for (const hex of hexesWithin(getBattlefieldRadius(state))) marks[hexCodeOf(hex)] = markOfLand(state, hex);
  return { marks, steps: Array.from({ length: hexCodeCount }) };
}

const surveys = remembered((_grid: TerrainGrid) => new Map<boolean, Land>());

/** The land of a battle changes once at most: when the gate falls. */
function landOf(state: CombatState): Land {
  if (!state.terrainGrid) return surveyLand(state);
  const known = surveys(state.terrainGrid);
  const isShut = isSiegeGateShut(state);
  let land = known.get(isShut);
  if (!land) known.set(isShut, (land = surveyLand(state)));
  return land;
}

interface Ground {
  /** The land's marks, and who stands on it. */
  readonly marks: Uint8Array;
  readonly land: Land;
}

const groundOf = remembered((state: CombatState): Ground => {
  const land = landOf(state);
  const marks = land.marks.slice();
  for (const unit of state.units.filter(isActiveUnit)) {
    for (const hex of getUnitFootprintHexes(unit)) {
      marks[hexCodeOf(hex)]! |= occupiedBy[unit.team] | (unit.isCombatStructure ? structure : 0);
    }
  }
  return { marks, land };
});

/** Friends let one another through; nobody walks through enemies, walls or a ram. */
const barrierTo = ({ team }: Pick<CombatUnit, 'team'>): number => closed | structure | (occupied & ~occupiedBy[team]);

export const blocksAiMovement = (hex: Hex, unit: Pick<CombatUnit, 'team'>, state: CombatState): boolean =>
  (groundOf(state).marks[hexCodeOf(hex)]! & barrierTo(unit)) !== 0;

/** Nobody can come to stand here: not by walking, leaping, or being thrown. */
export const isHexUnavailable = (hex: Hex, state: CombatState): boolean =>
  (groundOf(state).marks[hexCodeOf(hex)]! & (closed | noHalt | occupied)) !== 0;

/** The steps that are open to a unit. Searches call these functions thousands of times, so they work with plain numbers. */
export interface Ways {
  /** The neighbours that the terrain lets a unit step to, whoever stands there, in the order of `hexDirections`. */
  readonly stepsFrom: (code: number) => readonly number[];
  readonly isBarred: (code: number) => boolean;
}

export function waysFor(unit: Pick<CombatUnit, 'team'>, state: CombatState): Ways {
  const { marks, land } = groundOf(state);
  const barrier = barrierTo(unit);
  const isClimbable = (from: number, to: number) => canMoveAcrossHeight(state, hexFromCode(from), hexFromCode(to));
  return {
    stepsFrom: (code) =>
      (land.steps[code] ??= hexCodeSteps
        .map((step) => code + step)
        .filter((next) => !(land.marks[next]! & closed) && isClimbable(code, next))),
    isBarred: (code) => (marks[code]! & barrier) !== 0,
  };
}

const unreached = 0xffff;

/** How many steps a walk takes from each hex to the nearest from which the target can be struck; infinite where none leads there. */
export type ApproachField = (hex: Hex) => number;

export function buildMeleeApproachField(unit: Pick<CombatUnit, 'team'>, targetHex: Hex, state: CombatState): ApproachField {
  const { marks } = groundOf(state);
  const { stepsFrom, isBarred } = waysFor(unit, state);
  const distances = new Uint16Array(hexCodeCount).fill(unreached);
  const queue = stepsFrom(hexCodeOf(targetHex)).filter((code) => !isBarred(code) && !(marks[code]! & noHalt));
  for (const code of queue) distances[code] = 0;
  for (const code of queue) {
    for (const next of stepsFrom(code)) {
      if (distances[next] !== unreached || isBarred(next)) continue;
      distances[next] = distances[code]! + 1;
      queue.push(next);
    }
  }
  return ({ q, r }) => {
    const distance = distances[hexCode(q, r)]!;
    return distance === unreached ? Infinity : distance;
  };
}
