import { loadAhead } from '../../combat-view/loading/loadAhead';
import { gameStore } from '../../game/gameStore';
import { foreseeBattle } from '../../game/upcomingBattle';
import { waitTwoFrames } from '../../platform/frames';
import type { WorldEntity } from '../../world/types';

/**
 * Sets up and loads the battle against an enemy whom the player is still reading about. The returned function ends that, and calls the
 * battle off unless it has begun.
 */
export function prepareBattle(entity: WorldEntity): () => void {
  const leaving = new AbortController();
  const { signal } = leaving;
  const prepare = (): void => {
    const state = foreseeBattle(entity);
    if (!state) return;
    const callOff = loadAhead(state);
    signal.addEventListener('abort', () => gameStore.getState().combatState !== state && callOff());
  };
  waitTwoFrames(signal)
    .then(prepare)
    // an attack would meet the same fault, and tell it
    .catch(() => {});
  return () => leaving.abort();
}
