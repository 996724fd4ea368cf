import { getUnitFootprintHexes } from '../rules/footprint';
import { getBattlefieldRadius, hexCodeOf, hexDistance, hexesWithin, hexKey, sameHex } from '../rules/hex';
import { getSiegeRamLane, isOpenGround } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Hex } from '../types';

/** These are never moved. Other units make room for them. */
const holdsItsPlace = ({ isCombatStructure, combatRole }: CombatUnit): boolean =>
  isCombatStructure === true || combatRole === 'SIEGE_ENGINEER';

/**
 * Gives every unit in a siege a hex of its own that it can stand on. The map has slots for the usual numbers only: further units
 * may start on a taken hex, in a wall or in the ram's lane. They move to the nearest free hex on their side of the wall.
 */
export function settleSiegeUnits(state: CombatState): CombatState {
  // raiders of a stronghold stand among the same walls and braziers
  if (!state.siege && state.encounterKind !== 'SIEGE') return state;
  const taken = new Set(state.units.filter(holdsItsPlace).flatMap(getUnitFootprintHexes).map(hexCodeOf));
  const lane = getSiegeRamLane(state);
  const isFree = (hex: Hex) => !taken.has(hexCodeOf(hex)) && !lane.has(hexKey(hex)) && isOpenGround(state, hex);

  const displaced = new Set<CombatUnit>();
  for (const unit of state.units) {
    if (holdsItsPlace(unit)) continue;
    if (isFree(unit.combatPos)) taken.add(hexCodeOf(unit.combatPos));
    else displaced.add(unit);
  }
  if (displaced.size === 0) return state;

  const gate = state.units.find(({ id }) => id === state.siege?.gateUnitId);
  const isOnOwnSide = ({ team }: CombatUnit, { q }: Hex) => !gate || (team === gate.team) === q >= gate.combatPos.q;
  const settle = (unit: CombatUnit): CombatUnit => {
    const combatPos = hexesByDistance(unit.combatPos, state).find((hex) => isOnOwnSide(unit, hex) && isFree(hex));
    if (!combatPos) return unit;
    taken.add(hexCodeOf(combatPos));
    return { ...unit, combatPos };
  };
  return { ...state, units: state.units.map((unit) => (displaced.has(unit) ? settle(unit) : unit)) };
}

/** The whole field, the nearest first. */
const hexesByDistance = (from: Hex, state: CombatState): Hex[] =>
  hexesWithin(getBattlefieldRadius(state))
    .filter((hex) => !sameHex(hex, from))
    .sort((a, b) => hexDistance(a, from) - hexDistance(b, from));
