import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import type { BattleView } from '../battleView';
import { attackTarget, exploredHexes, movePreview, reachableHexes, visibleHexes } from '../selection';
import { hexKey } from '../../combat/rules/hex';
import { boardLand } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius, traceHex } from './hexGeometry';

export interface BoardCanvases {
  readonly board: HTMLCanvasElement;
  readonly shots: HTMLCanvasElement;
  readonly fog: HTMLCanvasElement;
  readonly pills: HTMLCanvasElement;
}

/** Draws the land and what lies over the pawns. Returns what ends it. */
export function startBoardLoop(view: BattleView, canvases: BoardCanvases, onReady: () => void): () => void {
  const loop = view.frames.join((now) => {
    const { width, height } = canvases.board.getBoundingClientRect();
    const ratio = Math.min(devicePixelRatio || 1, 2);
    const open = (canvas: HTMLCanvasElement): BoardContext => {
      const context = canvas.getContext('2d')!;
      canvas.width = Math.max(1, Math.round(width * ratio));
      canvas.height = Math.max(1, Math.round(height * ratio));
      const { pan, zoom } = view.camera;
      context.scale(ratio, ratio);
      context.translate(width / 2, height / 2);
      context.scale(zoom, zoom);
      context.translate(pan.x, pan.y);
      return context;
    };
    const frame = describe(view, now);
    const board = open(canvases.board);
    const reachable = reachableHexes(frame.state);
    const path = new Set(movePreview(frame.state, frame.ui)?.path.map(hexKey));
    const target = attackTarget(frame.state, frame.ui);
    for (const cell of frame.cells) {
      if (!frame.explored.has(cell.key)) continue;
      board.beginPath();
      traceHex(board, cell.x, cell.topY, drawnHexRadius);
      board.fillStyle = cell.groundTerrain?.baseColor ?? '#444';
      board.fill();
      const isMarked = path.has(cell.key) || (target && hexKey(target.combatPos) === cell.key);
      board.strokeStyle = isMarked ? '#fff' : reachable.has(cell.key) && !frame.ui.selectedAbility ? '#1cb450' : '#0003';
      board.stroke();
    }
    const isMoving = view.presentation.drawShots(open(canvases.shots), frame);
    open(canvases.fog);
    open(canvases.pills);
    view.presentation.commitFrame();
    if (width > 0) onReady();
    return isMoving;
  });
  const unsubscribes = [view.store.subscribe(loop.wake), view.ui.subscribe(loop.wake)];
  return () => {
    for (const unsubscribe of unsubscribes) unsubscribe();
    loop.leave();
  };
}

function describe(view: BattleView, now: number): BoardFrame {
  const state = view.store.getState();
  const ui = view.ui.getState();
  const land = boardLand(state.terrainGrid, ui.viewHeightCap);
  return {
    view,
    state,
    ui,
    now,
    zoom: view.camera.zoom,
    land,
    cells: land.terrainCells,
    visible: visibleHexes(state),
    explored: exploredHexes(state),
    exploredObjects: new Set(),
    activeUnit: activeUnit(state),
    isPlayerTurn: isPlayerTurn(state),
    gate: null,
  };
}
