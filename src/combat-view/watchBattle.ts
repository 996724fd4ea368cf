import { activeUnit } from '../combat/engine/units';
import { settingsStore } from '../platform/settings';
import type { BattleView } from './battleView';
import { focusCameraOnUnit, panOverVictory } from './input/cameraMoves';
import { clearSelection } from './orders';

/** Empties the player's hands when the turn passes and takes the camera where he wants to look. Returns what ends it. */
export function watchBattle(view: BattleView): () => void {
  const { store } = view;
  let turn = -1;
  let followedId: string | undefined;
  let endVictoryPan: (() => void) | undefined;

  const followTurn = (): void => {
    turn = store.turn.number;
    clearSelection(view);
    const unit = activeUnit(store.getState());
    const isFollowed = settingsStore.getState().combatFollowPlayerUnit && unit?.team === 'PLAYER';
    if (isFollowed && unit.id !== followedId) focusCameraOnUnit(view, unit);
    followedId = isFollowed ? unit.id : undefined;
  };
  const look = (): void => {
    if (store.turn.number !== turn) followTurn();
    const { outcome } = store.getState();
    if (outcome?.victory && !endVictoryPan) endVictoryPan = panOverVictory(view);
  };
  look();
  const unsubscribe = store.subscribe(look);
  return () => {
    unsubscribe();
    endVictoryPan?.();
  };
}
