import { activeUnit } from '../combat/engine/units';
import { hexKey, isBorderSiege } from '../combat/rules/hex';
import { findSiegeGate } from '../combat/rules/siegeRam';
import type { CombatState, Hex } from '../combat/types';
import { settingsStore } from '../platform/settings';
import type { BattleView } from './battleView';
import { bringIntoView, isInView, lookOver, openSiege, panOverVictory, showFight } from './input/cameraMoves';
import { clearSelection } from './orders';
import { enemiesInSight, visibleHexes } from './selection';

/** Clears the player's selection when a turn ends, and moves the camera to what happens. Returns a function that ends it. */
export function watchBattle(view: BattleView): () => void {
  const { store } = view;
  let turn = -1;
  let followedId: string | undefined;
  let endVictoryPan: (() => void) | undefined;

  const follow = (): void => {
    const unit = activeUnit(store.getState());
    const isFollowed = settingsStore.getState().combatFollowPlayerUnit && unit?.team === 'PLAYER';
    // a frame later: the panels grow with the unit's abilities, and the view has to fit between them
    if (isFollowed && unit.id !== followedId) requestAnimationFrame(() => showFight(view));
    followedId = isFollowed ? unit.id : undefined;
  };
  /** The last known hex of the active unit. */
  let lastPlace: Hex | undefined;
  const followWalk = (state: CombatState): void => {
    const place = activeUnit(state)?.combatPos;
    const hasWalked = place && lastPlace && place !== lastPlace && visibleHexes(state).has(hexKey(place));
    if (hasWalked && settingsStore.getState().combatFollowPlayerUnit) bringIntoView(view, place);
    lastPlace = place;
  };
  const look = (): void => {
    const state = store.getState();
    if (store.turn.number !== turn) {
      turn = store.turn.number;
      lastPlace = undefined;
      clearSelection(view);
      follow();
    }
    followWalk(state);
    const { outcome } = state;
    if (outcome?.victory && !endVictoryPan) endVictoryPan = panOverVictory(view);
  };
  look();
  if (isBorderSiege(store.getState())) requestAnimationFrame(() => openSiege(view));
  let endFirstLook: (() => void) | undefined;
  const ends = [
    store.subscribe(look),
    settingsStore.subscribe(follow),
    view.ui.subscribe(({ sceneReady }, before) => {
      if (sceneReady && !before.sceneReady) endFirstLook = lookAround(view);
    }),
  ];
  return () => {
    for (const end of ends) end();
    endFirstLook?.();
    endVictoryPan?.();
  };
}

/** On a small screen a battle may begin with no enemy in view, and a siege without its gate: then the camera shows them first. */
function lookAround(view: BattleView): (() => void) | undefined {
  const state = view.store.getState();
  const own = activeUnit(state);
  const gate = isBorderSiege(state) ? findSiegeGate(state) : undefined;
  const aims = gate ? [gate] : enemiesInSight(state);
  const middle = aims[Math.floor(aims.length / 2)];
  const isWanted = settingsStore.getState().combatFollowPlayerUnit && own?.team === 'PLAYER';
  if (!isWanted || !middle || aims.some(({ combatPos }) => isInView(view, combatPos))) return undefined;
  return lookOver(view, middle.combatPos);
}
