import type { Ability } from '../../data/abilities';
import { combatConstants } from '../../data/combatConstants';
import { canMoveAcrossHeight } from '../rules/hex';
import { pullDestination } from '../rules/pulls';
import { isOpenGround } from '../rules/siegeRam';
import type { CombatState, CombatUnit, Hex } from '../types';

/** Where a unit may land that is pushed, dragged or thrown from `from`: never in a wall, in a rock or up a cliff. */
export const landingTest =
  (state: CombatState, from: Hex) =>
  (hex: Hex): boolean =>
    isOpenGround(state, hex) && canMoveAcrossHeight(state, from, hex);

/** These drag or throw their victim, and need a place to put it. */
const pullAbilities = new Set(['HOOK_PULL', 'XIANGYU_CAPTURE']);

/** False when the ability would fail because there is no free hex for its target. */
export function hasLanding(attacker: CombatUnit, target: CombatUnit, ability: Ability, state: CombatState): boolean {
  if (!pullAbilities.has(ability.id)) return true;
  const canLand = landingTest(state, target.combatPos);
  const throwsBosses = combatConstants.xiangyuCaptureBossThrowEnabled > 0;
  return pullDestination(ability.id, attacker.combatPos, target, state.units, canLand, throwsBosses) !== null;
}
