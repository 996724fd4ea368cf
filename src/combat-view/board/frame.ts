import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import { getFootprintCenter } from '../../combat/rules/footprint';
import { isBorderSiege } from '../../combat/rules/hex';
import { findSiegeGate } from '../../combat/rules/siegeRam';
import type { CombatState, CombatUnit } from '../../combat/types';
import type { BattleUi } from '../battleUi';
import type { BattleView } from '../battleView';
import { exploredHexes, visibleHexes } from '../selection';
import type { BoardArt } from './boardArt';
import { type BoardLand, boardLand, cellsInView, type TerrainRenderCell } from './cells';
import { hexToPixel } from './hexGeometry';

/** What the functions that draw one frame need to know. They draw in board units: the context's transform holds the camera. */
export interface BoardFrame {
  readonly view: BattleView;
  readonly state: CombatState;
  readonly ui: BattleUi;
  /** The time of the frame, on the clock of `performance.now()`. */
  readonly now: number;
  readonly zoom: number;
  readonly land: BoardLand;
  /** The cells in view, from back to front. */
  readonly cells: readonly TerrainRenderCell[];
  /** Seen at this moment, by hex key. */
  readonly visible: ReadonlySet<string>;
  /** Seen at least once. */
  readonly explored: ReadonlySet<string>;
  /** The objects over several hexes of which at least one hex was seen. */
  readonly exploredObjects: ReadonlySet<string>;
  readonly activeUnit: CombatUnit | undefined;
  readonly isPlayerTurn: boolean;
  readonly art: BoardArt;
  /** The city gate of a border siege, and the middle of its hexes on flat ground. */
  readonly gate: { readonly unit: CombatUnit; readonly x: number; readonly y: number } | null;
}

export type BoardContext = CanvasRenderingContext2D;

export function describeFrame(view: BattleView, art: BoardArt, now: number): BoardFrame {
  const state = view.store.getState();
  const ui = view.ui.getState();
  const land = boardLand(state, ui.viewHeightCap);
  const explored = exploredHexes(state);
  const { pan, zoom } = view.camera;
  const { width, height } = view.elements.size;
  const inView = cellsInView(land.terrainCells, pan, width / zoom, height / zoom);
  const objects = new Set(inView.flatMap(({ data }) => data.multiHexObjectId ?? []));
  const seen = land.terrainCells.filter(({ key, data }) => data.multiHexObjectId !== undefined && explored.has(key));
  const keys = objects.size > 0 ? new Set(inView.map(({ key }) => key)) : undefined;
  return {
    view,
    art,
    state,
    ui,
    now,
    zoom,
    land,
    // a large object is drawn with all its cells, even when the one that carries the picture is out of view
    cells: keys ? land.terrainCells.filter(({ key, data }) => keys.has(key) || objects.has(data.multiHexObjectId ?? '')) : inView,
    visible: visibleHexes(state),
    explored,
    exploredObjects: new Set(seen.map(({ data }) => data.multiHexObjectId!)),
    activeUnit: activeUnit(state),
    isPlayerTurn: isPlayerTurn(state),
    gate: gateOf(view, state),
  };
}

/** A broken gate is drawn whole until the blow that breaks it has landed. */
function gateOf({ presentation }: BattleView, state: CombatState): BoardFrame['gate'] {
  const gate = isBorderSiege(state) ? findSiegeGate(state) : undefined;
  if (!gate) return null;
  const unit = presentation.heldUnits.getState().get(gate.id) ?? gate;
  return { unit, ...hexToPixel(getFootprintCenter(unit)) };
}
