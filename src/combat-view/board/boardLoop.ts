import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import { getFootprintCenter } from '../../combat/rules/footprint';
import { recordFrameSample, recordPerfSample } from '../../platform/performance';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { combatLoadingConfig } from '../combatLoading';
import { isBorderSiege } from '../input/camera';
import { exploredHexes, visibleHexes } from '../selection';
import { drawAttackPreviewPills } from './attackPills';
import { behindHills, type BoardArt, createBoardArt } from './boardArt';
import { boardLand, type TerrainRenderCell } from './cells';
import { drawFog } from './fog';
import type { BoardContext, BoardFrame } from './frame';
import { type BoardSize, cellsInView, GroundPicture } from './groundPicture';
import { drawnHexRadius, hexToPixel, traceHex } from './hexGeometry';
import { drawHighlights } from './highlights';
import { drawTerrainObject, isObjectInSight, objectFramePeriod } from './objects';
import { drawSiegeGateImage, drawWallBattlements, isWallWalkInFront } from './siegeWalls';
import { drawActiveUnitRing, drawDeathRings } from './rings';

export interface BoardCanvases {
  readonly board: HTMLCanvasElement;
  readonly shots: HTMLCanvasElement;
  readonly fog: HTMLCanvasElement;
  readonly pills: HTMLCanvasElement;
}

/** Draws the land and what lies over the pawns. Returns what ends it. */
export function startBoardLoop(view: BattleView, canvases: BoardCanvases, onReady: () => void): () => void {
  const painter = new BoardPainter(view, canvases, onReady);
  const loop = view.frames.join(painter.draw);
  const ends = [view.store.subscribe(loop.wake), view.ui.subscribe(loop.wake), settingsStore.subscribe(loop.wake)];
  const period = objectFramePeriod(boardLand(view.store.getState().terrainGrid).terrainCells);
  const timer = period > 0 ? setInterval(loop.wake, period) : undefined;
  return () => {
    clearInterval(timer);
    for (const end of ends) end();
    loop.leave();
  };
}

type Layer = keyof BoardCanvases;

class BoardPainter {
  readonly #view: BattleView;
  readonly #canvases: BoardCanvases;
  readonly #contexts: Readonly<Record<Layer, BoardContext | null>>;
  readonly #onReady: () => void;
  #art: BoardArt;
  readonly #ground = new GroundPicture(true);
  /** The walls before a city's gate, which stands between two pictures of the ground. */
  readonly #frontGround = new GroundPicture(false);
  /** Layers with something on them. An empty one isn't touched. */
  readonly #drawnOn = new Set<Layer>();
  #fittedCells: readonly TerrainRenderCell[] | undefined;
  #fogFacts: readonly unknown[] = [];
  #lastFrameAt: number | undefined;

  constructor(view: BattleView, canvases: BoardCanvases, onReady: () => void) {
    this.#view = view;
    this.#canvases = canvases;
    this.#onReady = onReady;
    this.#art = createBoardArt(seedOf(view));
    this.#contexts = {
      board: canvases.board.getContext('2d', { alpha: false }),
      shots: canvases.shots.getContext('2d'),
      fog: canvases.fog.getContext('2d'),
      pills: canvases.pills.getContext('2d'),
    };
  }

  readonly draw = (now: number): boolean => {
    const startedAt = performance.now();
    const { board } = this.#contexts;
    const view = this.#view;
    if (!board) return false;
    const size = this.#fit();
    if (this.#art.seed !== seedOf(view)) this.#art = createBoardArt(seedOf(view));
    const frame = describeFrame(view, this.#art, size, now);
    const { ground, presentation } = view;
    const { terrainComposeSliceMs, terrainLoadingComposeSliceMs } = combatLoadingConfig;
    ground.beginFrame(frame.ui.sceneReady ? terrainComposeSliceMs : terrainLoadingComposeSliceMs);
    if (this.#fittedCells !== frame.land.terrainCells) {
      this.#fittedCells = frame.land.terrainCells;
      ground.fit(frame.land.terrainCells);
    }
    if (!frame.ui.sceneReady) {
      ground.compose();
      // behind the loading screen: the board is painted once, when its ground is whole
      if (ground.isPending || ground.isDeferring) return ground.isDeferring;
    }

    const isGroundMoving = this.#drawLand(board, frame, size);
    const areRemainsMoving = this.#remainsMoved;
    const areShotsMoving = this.#drawOver('shots', frame, size, (context) => presentation.drawShots(context, frame));
    this.#drawFog(frame, size);
    this.#drawOver('pills', frame, size, (context) => drawAttackPreviewPills(context, frame));
    presentation.commitFrame();

    this.#report(frame, size, startedAt);
    if (size.width > 0 && !isGroundMoving && !ground.isPending && !ground.isDeferring) this.#onReady();
    return isGroundMoving || areRemainsMoving || areShotsMoving || view.deathEffects.length > 0 || ground.isDeferring;
  };

  #remainsMoved = false;

  /** All canvases cover the board area, in pixels of the screen up to twice as fine as the page's. */
  #fit(): BoardSize {
    const { width, height } = this.#view.elements.size;
    const ratio = Math.min(devicePixelRatio || 1, 2);
    for (const canvas of Object.values(this.#canvases) as HTMLCanvasElement[]) {
      const [wide, high] = [Math.max(1, Math.round(width * ratio)), Math.max(1, Math.round(height * ratio))];
      if (canvas.width === wide && canvas.height === high) continue;
      canvas.width = wide;
      canvas.height = high;
      this.#fogFacts = [];
    }
    return { width, height, ratio };
  }

  #drawLand(context: BoardContext, frame: BoardFrame, size: BoardSize): boolean {
    const { land, gate, explored, view } = frame;
    const isInFront = (cell: TerrainRenderCell): boolean => gate !== null && isWallWalkInFront(cell, gate.y);
    const facts = [land, explored, view.pictures.version, view.ground.version, gridFact(frame)];
    const picture = (layer: GroundPicture, cells: readonly TerrainRenderCell[]): boolean => {
      context.setTransform(size.ratio, 0, 0, size.ratio, 0, 0);
      const isMoving = layer.draw(context, cells, frame, size, facts);
      this.#look(context, frame, size);
      return isMoving;
    };

    context.setTransform(1, 0, 0, 1, 0, 0);
    context.fillStyle = '#050505';
    context.fillRect(0, 0, context.canvas.width, context.canvas.height);
    this.#remainsMoved = false;

    const [front, rest] = split(frame.cells, isInFront);
    const wholeRest = gate ? land.terrainCells.filter((cell) => !isInFront(cell)) : land.terrainCells;
    let isMoving = picture(this.#ground, wholeRest);
    this.#drawContents(context, rest, frame);
    if (gate) {
      const [rear, foreground] = split(frame.cells, ({ y }) => y <= gate.y);
      drawTallThings(context, rear, frame);
      drawSiegeGateImage(context, frame);
      isMoving = picture(this.#frontGround, land.terrainCells.filter(isInFront)) || isMoving;
      this.#drawContents(context, front, frame);
      drawTallThings(context, foreground, frame);
    } else {
      drawTallThings(context, frame.cells, frame);
    }
    drawActiveUnitRing(context, frame);
    drawDeathRings(context, frame);
    return isMoving;
  }

  /** From here on the context is in board units. */
  #look(context: BoardContext, { view, zoom }: BoardFrame, { width, height, ratio }: BoardSize): void {
    const { pan } = view.camera;
    const scale = ratio * zoom;
    context.setTransform(scale, 0, 0, scale, ratio * (width / 2 + pan.x * zoom), ratio * (height / 2 + pan.y * zoom));
  }

  /** Marks, then who lies there, then what stands there. */
  #drawContents(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): void {
    drawHighlights(context, cells, frame);
    for (const cell of cells) {
      if (!frame.visible.has(cell.key) || cell.isCutAway || !hasRemains(cell, frame)) continue;
      behindHills(context, cell, frame.land, () => {
        context.save();
        context.beginPath();
        traceHex(context, cell.x, cell.topY, drawnHexRadius);
        context.clip();
        this.#remainsMoved = frame.view.presentation.drawRemains(context, cell, frame) || this.#remainsMoved;
        context.restore();
      });
    }
    for (const cell of cells) {
      if (frame.explored.has(cell.key) && !cell.deferObjectUntilAfterTerrain) drawTerrainObject(context, cell, frame);
    }
  }

  #drawOver(layer: Layer, frame: BoardFrame, size: BoardSize, draw: (context: BoardContext) => boolean): boolean {
    const context = this.#contexts[layer];
    if (!context) return false;
    if (this.#drawnOn.delete(layer)) {
      context.setTransform(1, 0, 0, 1, 0, 0);
      context.clearRect(0, 0, context.canvas.width, context.canvas.height);
    }
    this.#look(context, frame, size);
    const isDrawn = draw(context);
    if (isDrawn) this.#drawnOn.add(layer);
    return isDrawn;
  }

  /** The fog is drawn again only when it or the camera moved. */
  #drawFog(frame: BoardFrame, size: BoardSize): void {
    const { pan } = frame.view.camera;
    const facts = [frame.land, frame.visible, frame.explored, frame.zoom, pan.x, pan.y];
    if (facts.every((fact, index) => fact === this.#fogFacts[index])) return;
    this.#fogFacts = facts;
    this.#drawnOn.add('fog');
    this.#drawOver('fog', frame, size, (context) => drawFog(context, frame));
  }

  #report({ cells, state, visible, zoom, now }: BoardFrame, { ratio }: BoardSize, startedAt: number): void {
    const detail = { unitCount: state.units.length, visibleSetSize: visible.size, zoom, dpr: ratio };
    if (this.#lastFrameAt !== undefined) recordFrameSample('combat.canvas.frameGap', now - this.#lastFrameAt, detail);
    this.#lastFrameAt = now;
    const durationMs = performance.now() - startedAt;
    recordPerfSample({ metric: 'combat.canvas.render', durationMs, detail: { ...detail, visibleHexes: cells.length } });
  }
}

const seedOf = ({ store }: BattleView): number => store.getState().terrainSeed ?? 0;

/** The grid ends where sight ends. */
const gridFact = ({ visible }: BoardFrame): unknown => (settingsStore.getState().combatGridVisible ? visible : null);

const hasRemains = ({ key, q, r }: TerrainRenderCell, { state }: BoardFrame): boolean =>
  (state.blood?.cells[key]?.length ?? 0) > 0 ||
  state.units.some(({ isDead, corpseRemoved, combatPos }) => isDead && !corpseRemoved && combatPos.q === q && combatPos.r === r);

function split<Cell>(cells: readonly Cell[], isFirst: (cell: Cell) => boolean): readonly [readonly Cell[], readonly Cell[]] {
  return [cells.filter(isFirst), cells.filter((cell) => !isFirst(cell))];
}

/** Objects over several hexes, and the battlements of walls. */
function drawTallThings(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame): void {
  for (const cell of cells) {
    if (cell.deferObjectUntilAfterTerrain && isObjectInSight(cell, frame)) drawTerrainObject(context, cell, frame);
  }
  for (const cell of cells) {
    if (cell.groundType === 'WALL_WALK' && frame.explored.has(cell.key) && !cell.isCutAway)
      drawWallBattlements(context, cell, frame);
  }
}

function describeFrame(view: BattleView, art: BoardArt, { width, height }: BoardSize, now: number): BoardFrame {
  const state = view.store.getState();
  const ui = view.ui.getState();
  const land = boardLand(state.terrainGrid, ui.viewHeightCap);
  const explored = exploredHexes(state);
  const { pan, zoom } = view.camera;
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
    gate: findGate(state),
  };
}

function findGate(state: BoardFrame['state']): BoardFrame['gate'] {
  if (!isBorderSiege(state)) return null;
  const unit = state.units.find(({ id, combatRole }) => id === state.siege!.gateUnitId || combatRole === 'SIEGE_GATE');
  return unit ? { unit, ...hexToPixel(getFootprintCenter(unit)) } : null;
}
