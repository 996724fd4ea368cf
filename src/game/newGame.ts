import { waitTwoFrames } from '../platform/frames';
import { setWorldMapSize } from '../world/gen/tiles';
import { validateWorldSetupSelection, type WorldSetupSelection } from '../world/gen/worldLayouts';
import type { Origin } from '../world/gen/origins';
import type { City } from '../world/types';
import { startNewGame, type Beginning } from './assembleGame';
import { beginGame, gameStore, update } from './gameStore';

/* Starts a new game from the choices of the setup screen. */

export interface NewGameSelection extends Beginning {
  readonly world: WorldSetupSelection;
}

/** The text that is shown before the map. An empty line is a pause. */
export interface Introduction {
  readonly title: string;
  readonly subtitle: string;
  readonly lines: readonly string[];
}

export const introduce = ({ name, subtitle, introStory }: Origin, startCity: City): Introduction => ({
  title: name,
  subtitle,
  lines: [...introStory, '', `你们来到了${startCity.name}，决定在此暂歇整顿。`, '新的征途，即将开始……'],
});

/** Called by the setup screen: keeps the choices, and starts the game. */
export function beginWith(selection: NewGameSelection): Promise<void> {
  update(() => ({ pendingNewGameSelection: selection }));
  return prepareNewGameMap();
}

/** Also called to try again with the same choices after an error. */
export async function prepareNewGameMap(): Promise<void> {
  const { pendingNewGameSelection: selection, mapPreparationStatus } = gameStore.getState();
  if (!selection || mapPreparationStatus === 'loading') return;
  const leaving = new AbortController();
  const { signal } = leaving;
  update(() => ({ mapPreparationStatus: 'loading' }));
  const unsubscribe = gameStore.subscribe(({ mapPreparationStatus: status }) => {
    // the player went back to the menu
    if (status !== 'loading') leaving.abort();
  });
  try {
    await waitTwoFrames(signal);
    const { map, startCity } = validateWorldSetupSelection(selection.origin, selection.world);
    setWorldMapSize(map.size);
    const game = startNewGame(selection, map, startCity);
    beginGame({ ...game, introduction: introduce(selection.origin, startCity), view: 'INTRO_STORY' });
  } catch (error) {
    if (signal.aborted) return;
    console.warn('[MapLoading] New game preparation failed', error);
    update(() => ({ mapPreparationStatus: 'error' }));
  } finally {
    unsubscribe();
  }
}
