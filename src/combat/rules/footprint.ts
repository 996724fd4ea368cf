import { remembered } from '../../data/remember';
import type { CombatUnit, Hex } from '../types';
import { type Battlefield, canStepBetweenHexes, hexCodeOf, hexDistance, sameHex } from './hex';

type Standing = Pick<CombatUnit, 'combatPos' | 'combatFootprintOffsets'>;
type InPlay = Pick<CombatUnit, 'isDead' | 'hasEscaped'>;

/** In play: neither dead nor escaped. The rules ignore all other units. */
export const isActiveUnit = (unit: InPlay): boolean => !unit.isDead && !unit.hasEscaped;

/** Dead on the field, and not devoured yet. */
export const isCorpse = ({ isDead, hasEscaped, corpseRemoved }: InPlay & Pick<CombatUnit, 'corpseRemoved'>): boolean =>
  isDead === true && !hasEscaped && !corpseRemoved;

const anchorOnly: readonly Hex[] = [{ q: 0, r: 0 }];

/** Truncates offsets, and drops invalid and repeated ones. */
const cleanOffsets = remembered((offsets: readonly Hex[]): readonly Hex[] => {
  const cleaned: Hex[] = [];
  for (const offset of offsets) {
    // Adding 0 turns −0 into 0.
    const hex = { q: Math.trunc(Number(offset.q)) + 0, r: Math.trunc(Number(offset.r)) + 0 };
    if (Number.isFinite(hex.q) && Number.isFinite(hex.r) && !cleaned.some((known) => sameHex(known, hex))) cleaned.push(hex);
  }
  return cleaned.length > 0 ? cleaned : anchorOnly;
});

/** The hexes a unit covers, seen from its anchor. */
export const getUnitFootprintOffsets = ({ combatFootprintOffsets }: Pick<Standing, 'combatFootprintOffsets'>): readonly Hex[] =>
  combatFootprintOffsets ? cleanOffsets(combatFootprintOffsets) : anchorOnly;

export function getUnitFootprintHexes(unit: Standing): readonly Hex[] {
  const { q, r } = unit.combatPos;
  const offsets = getUnitFootprintOffsets(unit);
  return offsets === anchorOnly ? [unit.combatPos] : offsets.map((offset) => ({ q: q + offset.q, r: r + offset.r }));
}

export const unitOccupiesHex = (unit: Standing, position: Hex): boolean =>
  unit.combatFootprintOffsets
    ? getUnitFootprintHexes(unit).some((hex) => sameHex(hex, position))
    : sameHex(unit.combatPos, position);

/** Who stands where, by hex code; the first in the list where two share a hex. */
export const unitsByHexCode = remembered((units: readonly CombatUnit[]): ReadonlyMap<number, CombatUnit> => {
  const index = new Map<number, CombatUnit>();
  for (const unit of units) {
    if (!isActiveUnit(unit)) continue;
    for (const hex of getUnitFootprintHexes(unit)) {
      const code = hexCodeOf(hex);
      if (!index.has(code)) index.set(code, unit);
    }
  }
  return index;
});

export function findUnitAtHex(
  units: readonly CombatUnit[],
  position: Hex,
  filter?: (unit: CombatUnit) => boolean,
): CombatUnit | undefined {
  const first = unitsByHexCode(units).get(hexCodeOf(position));
  if (!first || !filter || filter(first)) return first;
  return units.find((unit) => isActiveUnit(unit) && unitOccupiesHex(unit, position) && filter(unit));
}

export const findOtherUnitAtHex = (
  mover: Pick<CombatUnit, 'id'>,
  position: Hex,
  units: readonly CombatUnit[],
): CombatUnit | undefined => findUnitAtHex(units, position, (unit) => unit.id !== mover.id);

export const footprintDistanceToHex = (unit: Standing, position: Hex): number =>
  unit.combatFootprintOffsets
    ? Math.min(...getUnitFootprintHexes(unit).map((hex) => hexDistance(hex, position)))
    : hexDistance(unit.combatPos, position);

/** Range and reach are measured with this, so a gate can be struck from beside any of its hexes. */
export const unitFootprintDistance = (a: Standing, b: Standing): number =>
  b.combatFootprintOffsets
    ? Math.min(...getUnitFootprintHexes(b).map((hex) => footprintDistanceToHex(a, hex)))
    : footprintDistanceToHex(a, b.combatPos);

/** The middle of all its hexes, where a large unit is drawn; often a fraction of a hex. */
export function getFootprintCenter(unit: Standing): Hex {
  const hexes = getUnitFootprintHexes(unit);
  const average = (pick: (hex: Hex) => number) => hexes.reduce((sum, hex) => sum + pick(hex), 0) / hexes.length;
  return { q: average((hex) => hex.q), r: average((hex) => hex.r) };
}

type Neighbour = Pick<CombatUnit, 'id' | 'team' | 'combatPos'>;

function countAdjacent(
  unit: Neighbour,
  units: readonly CombatUnit[],
  state: Battlefield | undefined,
  counts: (other: CombatUnit) => boolean,
): number {
  let count = 0;
  for (const other of units) {
    if (
      counts(other) &&
      isActiveUnit(other) &&
      hexDistance(unit.combatPos, other.combatPos) === 1 &&
      (!state || canStepBetweenHexes(state, unit.combatPos, other.combatPos))
    ) {
      count += 1;
    }
  }
  return count;
}

/** Counts by anchors, not by footprints. With a state, units beyond too large a step in height don't count. */
export const countAdjacentEnemies = (unit: Neighbour, units: readonly CombatUnit[], state?: Battlefield): number =>
  countAdjacent(unit, units, state, (other) => other.team !== unit.team);

export const countAdjacentAllies = (unit: Neighbour, units: readonly CombatUnit[], state?: Battlefield): number =>
  countAdjacent(unit, units, state, (other) => other.team === unit.team && other.id !== unit.id);

/** Stores each unit's adjacent enemies at the start of a round: only more of them cause another morale check. */
export const updateSurroundCounts = (units: readonly CombatUnit[], state: Battlefield): CombatUnit[] =>
  units.map((unit) => {
    const surroundMaxAdjacentEnemiesThisRound = isActiveUnit(unit) ? countAdjacentEnemies(unit, units, state) : 0;
    return unit.surroundMaxAdjacentEnemiesThisRound === surroundMaxAdjacentEnemiesThisRound
      ? unit
      : { ...unit, surroundMaxAdjacentEnemiesThisRound };
  });
