import { gameStore, type GameView } from '../game/gameStore';
import { savedScenes } from '../game/saving';
import { askReturnToMainMenu, openSystemMenu } from '../game/systemMenu';

/**
 * The browser's way back: its key, the phone's, or a swipe that a list at its end passes on. The page keeps one entry of its own in the
 * history, so that this way leads through the game's windows and never out of a game.
 */

const ownEntry = 'game';

/** Made at a press: browsers pass over entries that a page adds by itself. */
const keepEntry = (): void => {
  if (history.state !== ownEntry) history.pushState(ownEntry, '');
};

/** Whatever Escape closes. False when there is nothing to close. */
function closeTopmost(): boolean {
  const escape = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
  return !(document.activeElement ?? document.body).dispatchEvent(escape);
}

/** Out of a scene leads only a decision. */
function offerWayOut(view: GameView): void {
  if (view === 'COMBAT') openSystemMenu({ initialPage: 'SETTINGS', initialSettingsCategory: 'COMBAT' });
  else if (savedScenes.includes(view)) openSystemMenu();
  else askReturnToMainMenu();
}

export function guardWayBack(): () => void {
  const comeBack = ({ state }: PopStateEvent): void => {
    if (state === ownEntry) return;
    const hasClosed = closeTopmost();
    const { view } = gameStore.getState();
    // at the menu there is nothing to lose
    if (!hasClosed && view === 'MAIN_MENU') return history.back();
    history.forward();
    const mustBeAnswered = document.querySelector('[aria-modal="true"]') !== null;
    if (!hasClosed && !mustBeAnswered) offerWayOut(view);
  };
  window.addEventListener('click', keepEntry, { capture: true });
  window.addEventListener('popstate', comeBack);
  return () => {
    window.removeEventListener('click', keepEntry, { capture: true });
    window.removeEventListener('popstate', comeBack);
  };
}
