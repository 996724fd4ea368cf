import { gameStore, type GameView } from '../game/gameStore';
import { savedScenes } from '../game/saving';
import { askReturnToMainMenu, openSystemMenu } from '../game/systemMenu';

/*
 * Going back in the browser: by its button, the phone's, or a swipe. The page keeps an entry of its own in the history, so that going back
 * closes the game's windows one by one, and never leaves a running game.
 */

const ownEntry = 'game';

/** Called at each click: browsers skip entries that a page adds without one. */
const keepEntry = (): void => {
  if (history.state !== ownEntry) history.pushState(ownEntry, '');
};

/** Closes what Escape would close. False when there is nothing to close. */
function closeTopmost(): boolean {
  const escape = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
  return !(document.activeElement ?? document.body).dispatchEvent(escape);
}

/** Opens the menu, or asks whether to return to the main menu: a scene isn't left without the player's decision. */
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
