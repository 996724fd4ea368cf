import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { isEnemyTargetedAbility } from '../../combat/engine/services';
import { activeUnit, findUnit } from '../../combat/engine/units';
import { abilityRange } from '../../combat/rules/abilityCosts';
import { findUnitAtHex, unitFootprintDistance, unitOccupiesHex } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { isSelfAbility } from '../../combat/skills/dispatch';
import type { CombatUnit, Hex } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import type { Point } from '../board/hexGeometry';
import { showHint } from '../hud/confirmTurnAction';
import { moveActiveUnit, orderAbility } from '../orders';
import { previewAttack } from '../previewAttack';
import { attackTarget, pointedUnit, visibleHexes } from '../selection';
import { screenPointToHex } from './pointing';

/* What a click or a tap on the board does. */

/** With a mouse one click is enough, since pointing has already shown what it will do. */
export function handleBoardClick(view: BattleView): void {
  const { hoveredHex, selectedAbility, attributeInspectorOpen } = view.ui.getState();
  if (attributeInspectorOpen) return;
  view.ui.setState({ lastTappedHex: hoveredHex });
  if (movesWithAbilityInHand(view, hoveredHex)) moveActiveUnit(view);
  else if (selectedAbility) aim(view);
  else selectOwnUnitAtHex(view, hoveredHex);
}

/** Uses the selected ability on the hex that the player points at. Out of reach nothing happens, and a hint tells the player why. */
function aim(view: BattleView): void {
  const state = view.store.getState();
  const ui = view.ui.getState();
  const { selectedAbility: ability, capture } = ui;
  const unit = activeUnit(state);
  // one who is held may have been left behind
  const target = capture ? findUnit(state, capture.targetId) : pointedUnit(state, ui);
  const isTooFar =
    unit && target?.team === 'ENEMY' && ability && isEnemyTargetedAbility(ability) && !isInRange(unit, target, ability);
  // first the order: one that can't be carried out takes the hint away with the ability
  orderAbility(view);
  if (isTooFar)
    showHint(view, { primary: `够不着${target.name}`, secondary: `射程 ${abilityRange(unit, ability).join('-')} 格` });
}

function isInRange(unit: CombatUnit, enemy: CombatUnit, ability: Ability): boolean {
  const [nearest, farthest] = abilityRange(unit, ability);
  const distance = unitFootprintDistance(unit, enemy);
  return distance >= nearest && distance <= farthest;
}

export function handleBoardContextMenu(view: BattleView): void {
  if (view.ui.getState().attributeInspectorOpen) return;
  view.ui.setState(({ hoveredHex }) => ({ lastTappedHex: hoveredHex, inspectedUnitId: null }));
  moveActiveUnit(view);
}

/** With fingers a first tap shows what a second one does. */
export function handleBoardTap(view: BattleView, client: Point): void {
  if (view.ui.getState().attributeInspectorOpen) return;
  const hex = screenPointToHex(view, client);
  if (!hex) return;
  view.ui.setState({ hoveredHex: hex, lastTappedHex: hex });

  const state = view.store.getState();
  const unit = activeUnit(state);
  if (!unit || !isPlayerTurn(state) || !visibleHexes(state).has(hexKey(hex))) return;
  const { selectedAbility, capture } = view.ui.getState();
  if (selectedAbility?.id === 'XIANGYU_CAPTURE' && capture) return orderAbility(view);

  const target = attackTarget(state, view.ui.getState());
  view.ui.setState({ attackTargetId: null });
  if (target && unitOccupiesHex(target, hex)) return orderAbility(view);
  if (movesWithAbilityInHand(view, hex)) return moveActiveUnit(view);
  if (!selectedAbility) return tapWithFreeHands(view, hex);
  if (isSelfAbility(selectedAbility)) return;

  const enemy = findUnitAtHex(state.units, hex, ({ team }) => team === 'ENEMY');
  const preview = enemy && selectedAbility.id !== 'XIANGYU_CAPTURE' && previewAttack(state, unit, enemy, selectedAbility);
  if (!preview || !preview.isInRange) return aim(view);
  if (preview.refusal) view.store.run((battle) => battle.log(preview.refusal!));
  else view.ui.setState({ attackTargetId: enemy.id });
}

function tapWithFreeHands(view: BattleView, hex: Hex): void {
  if (findUnitAtHex(view.store.getState().units, hex)) return selectOwnUnitAtHex(view, hex);
  view.ui.setState({ inspectedUnitId: null });
  moveActiveUnit(view);
}

function selectOwnUnitAtHex(view: BattleView, hex: Hex | null): void {
  const state = view.store.getState();
  if (!hex || !isPlayerTurn(state)) return;
  const unit = findUnitAtHex(state.units, hex, ({ team }) => team === 'PLAYER');
  view.ui.setState({ inspectedUnitId: unit?.id ?? null, ...(unit && { attributeSummaryVisible: false }) });
}

/**
 * With one setting of the player's, a click on a free hex means a walk even while an ability is selected. True in this case; the ability is
 * then deselected.
 */
function movesWithAbilityInHand({ store, ui }: BattleView, hex: Hex | null): boolean {
  const state = store.getState();
  const { selectedAbility, capture } = ui.getState();
  const isWanted =
    settingsStore.getState().combatClickEmptyHexToMoveWhenSkillSelected &&
    hex !== null &&
    selectedAbility !== null &&
    selectedAbility.targetType !== 'GROUND' &&
    !capture &&
    isPlayerTurn(state) &&
    visibleHexes(state).has(hexKey(hex)) &&
    !findUnitAtHex(state.units, hex);
  if (isWanted) ui.setState({ selectedAbility: null, attackTargetId: null });
  return isWanted;
}
