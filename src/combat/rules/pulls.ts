/*
 * Both moves pick from the neighbours of the attacker's hex: a pull keeps those next to the
 * target, a throw those on the opposite side. Hexes held by another unit or refused by the
 * caller's filter drop out, and the lowest column, then row, wins, so equal input gives an equal
 * landing. The result is only a hex or null; moving the unit is left to the caller.
 */
import type { CombatUnit, Hex } from '../types';
import { findOtherUnitAtHex } from './footprint';
import { axialToCube, hexDistance, hexNeighbors } from './hex';

/* Where a unit lands that a hook drags or a captor throws. */

type HexFilter = (hex: Hex) => boolean;
const anyHex: HexFilter = () => true;

const byColumnThenRow = (a: Hex, b: Hex): number => a.q - b.q || a.r - b.r;

const landingHexes = (around: Hex, target: CombatUnit, units: readonly CombatUnit[], accepts: HexFilter): Hex[] =>
  hexNeighbors(around.q, around.r)
    .filter((hex) => accepts(hex) && !findOtherUnitAtHex(target, hex, units))
    .sort(byColumnThenRow);

/** The hexes on the attacker's far side, as the target sees him. */
export function getHexesBehindAttacker(
  attackerHex: Hex,
  target: CombatUnit,
  units: readonly CombatUnit[],
  filter: HexFilter = anyHex,
): Hex[] {
  const cubeOffset = (hex: Hex) => axialToCube({ q: hex.q - attackerHex.q, r: hex.r - attackerHex.r });
  const toTarget = cubeOffset(target.combatPos);
  const pointsAway = (hex: Hex) => {
    const offset = cubeOffset(hex);
    // A negative dot product means an angle of more than 90 degrees. With the attacker at 0,0 and
    // the target at 1,0, the neighbour -1,0 gives -2 and 0,-1 gives -1, so both count, while 0,1
    // gives 1 and is dropped.
    return toTarget.x * offset.x + toTarget.y * offset.y + toTarget.z * offset.z < 0;
  };
  return landingHexes(attackerHex, target, units, (hex) => pointsAway(hex) && filter(hex));
}

/** One step towards the puller. */
const pullDestinationHex = (
  pullerHex: Hex,
  target: CombatUnit,
  units: readonly CombatUnit[],
  filter: HexFilter = anyHex,
): Hex | null =>
  landingHexes(pullerHex, target, units, (hex) => hexDistance(hex, target.combatPos) === 1 && filter(hex))[0] ?? null;

export function pullDestination(
  abilityId: string,
  attackerHex: Hex,
  target: CombatUnit,
  units: readonly CombatUnit[],
  filter: HexFilter = anyHex,
  allowBossThrow = false,
): Hex | null {
  if (abilityId === 'HOOK_PULL') return pullDestinationHex(attackerHex, target, units, filter);
  // Any ability but these two moves nobody, and a boss is thrown only if the caller allows it. The
  // hook above has no such check.
  if (abilityId !== 'XIANGYU_CAPTURE' || (target.isBossUnit && !allowBossThrow)) return null;
  return getHexesBehindAttacker(attackerHex, target, units, filter)[0] ?? null;
}
