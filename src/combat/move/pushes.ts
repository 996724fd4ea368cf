import { findOtherUnitAtHex } from '../rules/footprint';
import { axialToCube, canMoveAcrossHeight, cellAt, hexDirections, isInsideBattlefield, sameHex } from '../rules/hex';
import { isHexFreeOfSiegeGate, isPassableTerrainHex } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Hex } from '../types';

/** Where a unit may land that is pushed, thrown or dragged: never in a wall, up a cliff or on somebody else. */
export const canLandOn = (state: CombatState, target: CombatUnit, hex: Hex): boolean =>
  isInsideBattlefield(hex, state) &&
  (!state.terrainGrid || cellAt(state.terrainGrid, hex) !== undefined) &&
  isPassableTerrainHex(state, hex) &&
  isHexFreeOfSiegeGate(state, hex) &&
  canMoveAcrossHeight(state, target.combatPos, hex) &&
  !findOtherUnitAtHex(target, hex, state.units);

const stepFrom = ({ q, r }: Hex, direction: number): Hex => {
  const step = hexDirections[direction % 6]!;
  return { q: q + step.q, r: r + step.r };
};

/** The hex straight behind a unit as its attacker sees it, else one of the two beside that; for attackers next to it. */
export function findFreeHexBehind(attackerHex: Hex, target: CombatUnit, state: CombatState): Hex | null {
  const direction = hexDirections.findIndex((_, place) => sameHex(stepFrom(attackerHex, place), target.combatPos));
  if (direction < 0) return null;
  const behind = [0, 1, 5].map((turn) => stepFrom(target.combatPos, direction + turn));
  return behind.find((hex) => canLandOn(state, target, hex)) ?? null;
}

/** The neighbour that lies farthest along the way from the attacker through the target, at any distance. */
export function hexAwayFrom(attackerHex: Hex, targetHex: Hex): Hex {
  const way = axialToCube({ q: targetHex.q - attackerHex.q, r: targetHex.r - attackerHex.r });
  const progress = hexDirections.map((direction) => {
    const { x, y, z } = axialToCube(direction);
    return way.x * x + way.y * y + way.z * z;
  });
  return stepFrom(targetHex, progress.indexOf(Math.max(...progress)));
}
