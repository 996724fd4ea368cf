import type { BattlePresentation, BattleView } from '../battleView';

const nothing = { drew: false, isMoving: false };

/** Shows what the engine tells. */
export function createPresentation(view: BattleView): BattlePresentation {
  return {
    busy: false,
    whenIdle: () => Promise.resolve(),
    play: () => view.requestRedraw(),
    drawRemains: () => nothing,
    drawShots: () => false,
    commitFrame: () => {},
    playSound: () => {},
    attackLines: () => [],
    dispose: () => {},
  };
}
