import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { type BoardCanvases, startBoardLoop } from '../board/boardLoop';
import { handleBattleKey } from '../input/battleKeys';
import { attachBoardGestures } from '../input/boardGestures';
import { holdInView } from '../input/cameraMoves';
import { watchBattle } from '../watchBattle';
import { measureLayout } from './measureLayout';

/**
 * Connects a battle with its elements: draws it, and listens to gestures, keys and the size of the window. Returns a function that ends all
 * of it.
 */
export function showBattle(view: BattleView, board: HTMLElement, hud: HTMLElement, canvases: BoardCanvases): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  view.elements.board = board;
  view.elements.hud = hud;
  const fit = (): void => {
    const layout = measureLayout();
    const known = view.ui.getState().layout;
    if (Object.entries(layout).some(([key, value]) => known[key as keyof typeof known] !== value)) view.ui.setState({ layout });
    view.requestRedraw();
  };
  fit();
  const press = (event: KeyboardEvent): void => {
    // keys don't count while a dialog lies over the battle
    if (!board.closest('[inert]')) handleBattleKey(view, event);
  };
  window.addEventListener('keydown', press, { signal });
  window.addEventListener('resize', fit, { signal });
  window.visualViewport?.addEventListener('resize', fit, { signal });
  const measure = (): void => {
    const keepInView = holdInView(view);
    view.elements.size = { width: board.clientWidth, height: board.clientHeight };
    view.requestRedraw();
    // a frame later, when the panels have their new places
    requestAnimationFrame(keepInView);
  };
  measure();
  const sizes = new ResizeObserver(measure);
  sizes.observe(board);
  const ends = [
    startBoardLoop(view, canvases, view.reportFirstFrame),
    attachBoardGestures(view, board),
    watchBattle(view),
    settingsStore.subscribe(fit),
    () => sizes.disconnect(),
  ];
  return () => {
    listening.abort();
    for (const end of ends) end();
    view.elements.board = null;
    view.elements.hud = null;
  };
}
