import { canMoveAcrossHeight, isInsideBattlefield } from '../rules/hex';
import { isHexFreeOfSiegeGate, isPassableTerrainHex } from '../rules/siegeRam';
import type { CombatState, Hex } from '../types';

/** Ground of the battlefield that a unit can stand on, whoever stands there now. */
export const isOpenGround = (state: CombatState, hex: Hex): boolean =>
  isInsideBattlefield(hex, state) && isPassableTerrainHex(state, hex) && isHexFreeOfSiegeGate(state, hex);

/** Where a unit may land that is pushed, dragged or thrown from `from`: never in a wall, in a rock or up a cliff. */
export const landingTest =
  (state: CombatState, from: Hex) =>
  (hex: Hex): boolean =>
    isOpenGround(state, hex) && canMoveAcrossHeight(state, from, hex);
