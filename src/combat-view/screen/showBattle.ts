import type { BattleView } from '../battleView';
import { type BoardCanvases, startBoardLoop } from '../board/boardLoop';
import { handleBattleKey } from '../input/battleKeys';
import { attachBoardGestures } from '../input/boardGestures';
import { watchTurns } from '../watchTurns';

/** Brings a battle onto its elements: the picture moves, hands and keys reach it. Returns what ends all of it. */
export function showBattle(view: BattleView, board: HTMLElement, canvases: BoardCanvases, onFirstFrame: () => void): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  view.elements.board = board;
  window.addEventListener('keydown', (event) => handleBattleKey(view, event), { signal });
  window.addEventListener('resize', view.requestRedraw, { signal });
  const ends = [startBoardLoop(view, canvases, onFirstFrame), attachBoardGestures(view, board), watchTurns(view)];
  return () => {
    listening.abort();
    for (const end of ends) end();
    view.elements.board = null;
  };
}
