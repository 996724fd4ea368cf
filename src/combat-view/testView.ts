/*
 * Builds a view around a real battle store and UI store, with plain objects and empty functions in
 * place of the page.
 */
import { createInstantPace, openBattle } from '../combat/engine/openBattle';
import type { CombatState } from '../combat/types';
import { createBattleUi } from './battleUi';
import type { BattleView } from './battleView';

/** For tests: a battle with the player's selection and a camera, but without a page. */
export function viewOf(state: CombatState): BattleView {
  // A constant 0.5 makes each draw from this source the same, so results repeat.
  const { store } = openBattle({ state, pace: createInstantPace(), onEnd: () => {}, random: () => 0.5 });
  const ui = createBattleUi();
  ui.setState({ sceneReady: true });
  // Starts at 0,0 and agrees with `size` below, so client and board coordinates are equal.
  const board = { getBoundingClientRect: () => ({ left: 0, top: 0, width: 800, height: 600 }) };
  const view = {
    store,
    ui,
    camera: { pan: { x: 0, y: 0 }, zoom: 1, isZooming: false },
    elements: { board, hud: null, size: { width: 800, height: 600 }, units: new Map(), blocks: new Map() },
    requestRedraw: () => {},
    reportTutorial: () => {},
  };
  // The double cast is needed because members such as `presentation` and `host` are absent here.
  return view as unknown as BattleView;
}
