import { canMoveAcrossHeight } from '../rules/hex';
import { isOpenGround } from '../rules/siegeRam';
import type { CombatState, Hex } from '../types';

/** Where a unit may land that is pushed, dragged or thrown from `from`: never in a wall, in a rock or up a cliff. */
export const landingTest =
  (state: CombatState, from: Hex) =>
  (hex: Hex): boolean =>
    isOpenGround(state, hex) && canMoveAcrossHeight(state, from, hex);
