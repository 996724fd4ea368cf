import { startCombat } from './battle';
import { beginGame, gameStore, update } from './gameStore';
import { showToast } from './toast';
import { createTutorialWorld } from './tutorialWorld';

/** Replaces the running game. The tutorial is never saved. */
export const startTutorial = (): void =>
  beginGame({
    ...createTutorialWorld(),
    gameMode: 'TUTORIAL',
    tutorial: { place: 0, checkpoint: null, battle: null },
    view: 'WORLD_MAP',
  });

/** Begins the tutorial's battle again, with the world as it was before. */
export function retryTutorialBattle(): void {
  const checkpoint = gameStore.getState().tutorial?.checkpoint;
  if (!checkpoint) return showToast('当前没有可重试的教学战斗');
  update(() => checkpoint.world);
  startCombat(checkpoint.entity);
}
