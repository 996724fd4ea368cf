/*
 * Translates key presses into orders for the active unit and into camera moves. `handleBattleKey`
 * first turns away events that aren't meant for the battle, then looks for a numbered ability, an
 * order and a camera move, in that sequence. Only a key with a command has its browser default
 * prevented.
 */
import { isWaitAbility } from '../../combat/engine/services';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import { getUnitAbilities } from '../../combat/rules/unitAbilities';
import type { Ability } from '../../data/abilities';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import { abilityRefusal } from '../hud/abilityBar';
import { showHint } from '../hud/confirmTurnAction';
import { endTurn, selectAbility, waitTurn } from '../orders';
import { changeZoom, focusCameraOnUnit } from './cameraMoves';

/**
 * Measured in units of the camera's pan. Dragging divides screen pixels by the zoom to get these,
 * so one step is 30 pixels at zoom 1 and 60 at zoom 2.
 */
const panStep = 30;

const panBy =
  (x: number, y: number) =>
  ({ camera, requestRedraw }: BattleView): void => {
    camera.pan.x += x;
    camera.pan.y += y;
    requestRedraw();
  };

const zoomBy =
  (step: number) =>
  (view: BattleView): void =>
    changeZoom(view, view.camera.zoom + step);

const backToUnit = (view: BattleView): void => focusCameraOnUnit(view, activeUnit(view.store.getState()));

/**
 * Keyed by `event.key` in lower case, so an entry with a capital letter would never be found.
 */
type Commands = Readonly<Record<string, (view: BattleView) => void>>;

/** One press is one order, however long the key is held. */
const orders: Commands = {
  ' ': waitTurn,
  f: endTurn,
  escape: (view) => selectAbility(view, null),
};

const cameraMoves: Commands = {
  w: panBy(0, panStep),
  s: panBy(0, -panStep),
  a: panBy(panStep, 0),
  d: panBy(-panStep, 0),
  '=': zoomBy(uiConfig.combatZoomStep),
  '+': zoomBy(uiConfig.combatZoomStep),
  '-': zoomBy(-uiConfig.combatZoomStep),
  _: zoomBy(-uiConfig.combatZoomStep),
  r: backToUnit,
  shift: backToUnit,
};

/** The abilities that the number keys choose, in the order of the bar. */
function numberedAbility({ store }: BattleView, key: string) {
  const unit = /^[1-9]$/.test(key) ? activeUnit(store.getState()) : undefined;
  // The filter comes before the index, so moving and waiting use up no number. A number beyond the
  // last ability gives undefined, and the key does nothing.
  return unit && getUnitAbilities(unit).filter((ability) => ability.id !== 'MOVE' && !isWaitAbility(ability))[Number(key) - 1];
}

/** Like its button, the key of an ability that can't be used now says why. */
function chooseAbility(view: BattleView, ability: Ability): void {
  const state = view.store.getState();
  // An active unit is certain here, since `numberedAbility` found the ability through it.
  const refusal = abilityRefusal(state, activeUnit(state)!, ability);
  selectAbility(view, ability);
  if (refusal) showHint(view, { primary: refusal });
}

/** The keys of a battle. What is pressed with Ctrl, Alt or Meta belongs to the browser. */
export function handleBattleKey(view: BattleView, event: KeyboardEvent): void {
  const { sceneReady, selectedAbility, viewControlsOpen, attributeInspectorOpen } = view.ui.getState();
  const state = view.store.getState();
  if (!sceneReady || state.outcome || event.ctrlKey || event.metaKey || event.altKey || isTyping(event.target)) return;
  const key = event.key.toLowerCase();
  // Comes before the check of whose turn it is, so Escape closes the view controls during the
  // enemy's turn, too.
  if (viewControlsOpen) {
    if (key !== 'escape') return;
    event.preventDefault();
    return view.ui.setState({ viewControlsOpen: false });
  }
  const hasNothingToClose = key === 'escape' && !selectedAbility;
  // Camera keys stop here as well when it isn't the player's turn.
  if (attributeInspectorOpen || hasNothingToClose || !isPlayerTurn(state)) return;
  const ability = numberedAbility(view, key);
  const order = ability ? () => chooseAbility(view, ability) : orders[key];
  const command = order ?? cameraMoves[key];
  if (!command) return;
  // Also done for repeats that give no order, so that holding the space bar doesn't scroll the
  // page.
  event.preventDefault();
  if (!order || !event.repeat) command(view);
}

const isTyping = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement && target.closest('input, textarea, select, [contenteditable]') !== null;
