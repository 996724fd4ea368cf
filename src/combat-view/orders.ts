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

/** What the player can order. Buttons, keys and the board call these; refusals are in the log, in the engine's words. */

export const clearSelection = ({ ui }: BattleView): void => ui.setState(letGo);

/** What was in hand and what was looked at: no card about it covers the fight. Only a mouse still points where it points. */
const letGo = ({ hoveredHex, layout }: BattleUi): Partial<BattleUi> => ({
  ...emptyHands,
  inspectedUnitId: null,
  lastTappedHex: null,
  hoveredHex: layout.isMobile ? null : hoveredHex,
});

/** Takes an ability in hand, or lays down the one that is there. What was looked at before gives way to it. */
export const selectAbility = ({ ui }: BattleView, selectedAbility: Ability | null): void =>
  ui.setState((before) => ({
    ...letGo(before),
    selectedAbility,
    timesTaken: before.timesTaken + 1,
    capture: selectedAbility?.id === 'XIANGYU_CAPTURE' ? before.capture : null,
  }));

/**
 * The ability in hand is used on the hex that the player points at. An ability handed over needs no target and is used at once:
 * that is how the bar uses a self ability, which a tap on the board never sets off.
 */
export function orderAbility({ store, ui }: BattleView, given?: Ability): void {
  const { selectedAbility, hoveredHex, capture, layout } = ui.getState();
  const ability = given ?? selectedAbility;
  const hex = given ? undefined : (hoveredHex ?? undefined);
  if (!ability || (!given && !hex)) return;
  const turn = store.turn.number;
  const answer = store.run(useAbility({ ability, hex, heldTargetId: capture?.targetId }));
  ui.setState({ timesTaken: 0, ...(layout.isMobile && liftedFinger) });
  // the blow may have ended the turn, and with it whatever was in hand
  if (store.turn.number !== turn) return;
  // what needs no target is done with, and a second press of raised spears would lower them
  const unit = activeUnit(store.getState())!;
  const canGoOn = answer.hold !== undefined || abilityRefusal(store.getState(), unit, ability) === null;
  ui.setState(hex && answer.staysSelected && canGoOn ? { capture: answer.hold ?? null, attackTargetId: null } : emptyHands);
}

/** With its order carried out, a finger points at nothing any more, and no card about the hex covers the fight. */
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
  ui.setState({ attributeInspectorOpen: false, attributeSummaryVisible: false } satisfies Partial<BattleUi>);
