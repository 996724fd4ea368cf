import { findOtherUnitAtHex } from '../rules/footprint';
import { axialToCube, hexDirections, sameHex } from '../rules/hex';
import type { CombatState, CombatUnit, Hex } from '../types';
import { landingTest } from './landing';

/** Whether a unit can be pushed or thrown onto a hex: open ground within a step's height, and nobody on it. */
export const canLandOn = (state: CombatState, target: CombatUnit, hex: Hex): boolean =>
  landingTest(state, target.combatPos)(hex) && !findOtherUnitAtHex(target, hex, state.units);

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
