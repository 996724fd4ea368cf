import { commandEndAll, commandWaitAll, handleEndTurn, handleWait, orderGeneralRetreat } from '../combat/engine/commands';
import type { Command } from '../combat/engine/battle';
import { activeUnit, remainingFatigue } from '../combat/engine/units';
import { moveActiveUnit as moveTo } from '../combat/move/move';
import { sameHex } from '../combat/rules/hex';
import { useAbility } from '../combat/skills/dispatch';
import type { Ability } from '../data/abilities';
import { type BattleUi, emptyHands } from './battleUi';
import type { BattleView } from './battleView';
import { abilityRefusal } from './hud/abilityBar';
import { movePreview } from './selection';

/* The player's orders. Buttons, keys and the board call these. Refusals are in the log, where the engine writes them. */

export const clearSelection = ({ ui }: BattleView): void => ui.setState(letGo);

/** Clears what was selected and looked at, so that no card about it covers the fight. A mouse still points at the same hex. */
const letGo = ({ hoveredHex, layout }: BattleUi): Partial<BattleUi> => ({
  ...emptyHands,
  inspectedUnitId: null,
  lastTappedHex: null,
  hoveredHex: layout.isMobile ? null : hoveredHex,
});

/** Selects an ability, or with null deselects the current one. Closes what was looked at before. */
export const selectAbility = ({ ui }: BattleView, selectedAbility: Ability | null): void =>
  ui.setState((before) => ({
    ...letGo(before),
    selectedAbility,
    timesSelected: before.timesSelected + 1,
    capture: selectedAbility?.id === 'XIANGYU_CAPTURE' ? before.capture : null,
  }));

/**
 * Uses the selected ability on the hex that the player points at. An ability that is `given` needs no target and is used at once: the
 * action bar does that with self abilities, which a tap on the board never uses.
 */
export function orderAbility({ store, ui }: BattleView, given?: Ability): void {
  const { selectedAbility, hoveredHex, capture, layout } = ui.getState();
  const ability = given ?? selectedAbility;
  const hex = given ? undefined : (hoveredHex ?? undefined);
  if (!ability || (!given && !hex)) return;
  const turn = store.turn.number;
  const answer = store.run(useAbility({ ability, hex, heldTargetId: capture?.targetId }));
  ui.setState({ timesSelected: 0, ...(layout.isMobile && liftedFinger) });
  // the attack may have ended the turn, and with it the selection
  if (store.turn.number !== turn) return;
  const unit = activeUnit(store.getState())!;
  const canGoOn = answer.hold !== undefined || abilityRefusal(store.getState(), unit, ability) === null;
  ui.setState(answer.staysSelected && canGoOn ? { capture: answer.hold ?? null, attackTargetId: null } : emptyHands);
}

/** After an order, a finger points at nothing any more, and no card about the hex covers the fight. */
const liftedFinger = { hoveredHex: null, lastTappedHex: null };

/** Sends the active unit to the hex that the player points at. With fingers the first order only shows the way. */
export function moveActiveUnit(view: BattleView): void {
  const { store, ui } = view;
  const { hoveredHex, pendingMoveHex, layout } = ui.getState();
  if (!hoveredHex) return;
  const isConfirmed = pendingMoveHex !== null && sameHex(pendingMoveHex, hoveredHex);
  if (layout.isMobile && !isConfirmed && canWalk(view)) {
    ui.setState({ pendingMoveHex: hoveredHex, attackTargetId: null });
    return;
  }
  ui.setState({ pendingMoveHex: null });
  store.run(moveTo(hoveredHex));
  if (layout.isMobile) ui.setState(liftedFinger);
}

/** Whether the order would be carried out; if not, it is given all the same, so that the log says why. */
function canWalk({ store, ui }: BattleView): boolean {
  const state = store.getState();
  const plan = movePreview(state, { ...ui.getState(), pendingMoveHex: ui.getState().hoveredHex });
  return !store.isBusy && plan !== null && plan.cost.fatigueCost <= remainingFatigue(plan.mover);
}

const order =
  (command: Command) =>
  (view: BattleView): void => {
    view.store.run(command);
    clearSelection(view);
  };

export const waitTurn = order(handleWait);
export const endTurn = order(handleEndTurn);
export const waitAll = order(commandWaitAll);
export const endAll = order(commandEndAll);
export const retreat = order(orderGeneralRetreat);

/** Opens the details of one of the player's own people. */
export const inspectUnit = ({ ui }: BattleView, inspectedUnitId: string): void =>
  ui.setState({ inspectedUnitId, attributeInspectorOpen: true, attributeSummaryVisible: false });

export const closeInspector = ({ ui }: BattleView): void =>
  ui.setState({ attributeInspectorOpen: false, attributeSummaryVisible: false });
