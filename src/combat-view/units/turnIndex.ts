import { isPlayerTurn } from '../../combat/engine/turnOrder';
import type { CombatState, CombatUnit } from '../../combat/types';
import type { BattleUi } from '../battleUi';

/** Turns until a unit acts; 0 for the active one. */
export function turnIndexOf({ turnOrder, currentUnitIndex }: CombatState, { id }: CombatUnit): number {
  const index = turnOrder.indexOf(id);
  return index >= currentUnitIndex ? index - currentUnitIndex : turnOrder.length - currentUnitIndex + index;
}

/** On touch layouts the turn order is hidden while the player aims, since the odds take its place. */
export const hidesTurnOrder = ({ layout, attackTargetId, selectedAbility }: BattleUi, state: CombatState): boolean =>
  layout.isMobile && isPlayerTurn(state) && (attackTargetId !== null || selectedAbility?.targetType === 'ENEMY');
