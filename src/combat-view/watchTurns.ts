import { activeUnit } from '../combat/engine/units';
import { settingsStore } from '../platform/settings';
import type { BattleView } from './battleView';
import { focusCameraOnUnit } from './input/cameraMoves';
import { clearSelection } from './orders';

/** Empties the player's hands when the turn passes, and takes the camera to his own people. Returns what ends it. */
export function watchTurns(view: BattleView): () => void {
  let turn = -1;
  let followedId: string | undefined;
  const look = (): void => {
    if (view.store.turn.number === turn) return;
    turn = view.store.turn.number;
    clearSelection(view);
    const unit = activeUnit(view.store.getState());
    const isFollowed = settingsStore.getState().combatFollowPlayerUnit && unit?.team === 'PLAYER';
    if (isFollowed && unit.id !== followedId) focusCameraOnUnit(view, unit);
    followedId = isFollowed ? unit.id : undefined;
  };
  look();
  return view.store.subscribe(look);
}
