/*
 * Keeps four canvases of a battle up to date: it sleeps until a store, a setting or a timer wakes
 * it, and its draw reports whether something still moves. Each draw fits the canvases, describes
 * the battle once, and hands that same description to the land, the shots, the fog and the pills
 * in turn. Between frames it remembers which layers carry something and what the fog was last
 * drawn from, so that unchanged work can be skipped. During loading it only composes the ground
 * until that is complete.
 */
import { recordFrameSample, recordPerfSample } from '../../platform/performance';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { combatLoadingConfig } from '../combatLoading';
import { drawAttackPreviewPills } from './attackPills';
import { type BoardArt, createBoardArt } from './boardArt';
import { boardLand } from './cells';
import { applyCamera, LandPainter } from './drawLand';
import { drawFog } from './fog';
import { type BoardContext, type BoardFrame, describeFrame } from './frame';
import type { BoardSize } from './groundPicture';
import { objectFramePeriod } from './objects';

/**
 * The keys double as layer names: a canvas added here is resized with the others, and the painter
 * won't compile until it has a context for it.
 */
export interface BoardCanvases {
  readonly board: HTMLCanvasElement;
  readonly shots: HTMLCanvasElement;
  readonly fog: HTMLCanvasElement;
  readonly pills: HTMLCanvasElement;
}

/** Draws the land, and above the pawns the shots, the fog and the odds. Returns a function that ends it. */
export function startBoardLoop(view: BattleView, canvases: BoardCanvases, onReady: () => void): () => void {
  const painter = new BoardPainter(view, canvases, onReady);
  const loop = view.frames.join(painter.draw);
  const { store, ui, presentation } = view;
  const ends = [store, ui, settingsStore, presentation.texts].map((told) => told.subscribe(loop.wake));
  // Worked out once, from the land at the start. A period of 0 means that no object needs a timer,
  // and `clearInterval` accepts the undefined that is left then.
  const period = objectFramePeriod(boardLand(view.store.getState()).terrainCells);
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
  /**
   * Null where the browser gives no context. Without the board's nothing is drawn at all; without
   * another, just that layer is left out.
   */
  readonly #contexts: Readonly<Record<Layer, BoardContext | null>>;
  readonly #onReady: () => void;
  #art: BoardArt;
  readonly #land = new LandPainter();
  /** Layers with something on them. The others needn't be cleared. */
  readonly #drawnOn = new Set<Layer>();
  /**
   * Compared by identity with those of the next frame. Emptying the list forces the fog to be
   * drawn again.
   */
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

  /**
   * An arrow function in a field, so it keeps its `this` when it is handed to the frame loop. True
   * means that something is still moving or deferred.
   */
  readonly draw = (now: number): boolean => {
    const startedAt = performance.now();
    const { board } = this.#contexts;
    const view = this.#view;
    if (!board) return false;
    const size = this.#fit();
    // The art holds pictures and decorations made from the seed, so another seed needs a new set
    // before the frame is described with it.
    if (this.#art.seed !== seedOf(view)) this.#art = createBoardArt(seedOf(view));
    const frame = describeFrame(view, this.#art, now);
    const { ground, presentation } = view;
    const { terrainComposeSliceMs, terrainLoadingComposeSliceMs } = combatLoadingConfig;
    ground.beginFrame(frame.ui.sceneReady ? terrainComposeSliceMs : terrainLoadingComposeSliceMs);
    ground.fit(frame.state);
    if (!frame.ui.sceneReady) {
      ground.compose();
      // while the loading screen shows, the board isn't painted before its ground is complete
      if (ground.isPending || ground.isDeferring) return ground.isDeferring;
    }

    const { isGroundMoving, areRemainsMoving } = this.#land.draw(board, frame, size);
    const areShotsMoving = this.#drawOver('shots', frame, size, (context) => presentation.drawShots(context, frame));
    this.#drawFog(frame, size);
    this.#drawOver('pills', frame, size, (context) => drawAttackPreviewPills(context, frame));
    // Comes after all layers have been drawn from this frame.
    presentation.commitFrame();

    this.#report(frame, size, isGroundMoving, startedAt);
    // Runs on every frame that meets these conditions, not just the first, so the callback must
    // bear repeated calls. The width is tested because canvases are at least one pixel wide even
    // when the board area has no size yet.
    if (size.width > 0 && !isGroundMoving && !ground.isPending && !ground.isDeferring) this.#onReady();
    return isGroundMoving || areRemainsMoving || areShotsMoving || view.deathEffects.length > 0 || ground.isDeferring;
  };

  /** Makes all canvases as large as the board area, in pixels of the screen, but with at most 2 × 2 for each of the page. */
  #fit(): BoardSize {
    const { width, height } = this.#view.elements.size;
    // On a screen with ratio 3, an area 400 wide gets a canvas of 800 pixels, not 1200.
    const ratio = Math.min(devicePixelRatio || 1, 2);
    for (const canvas of Object.values(this.#canvases) as HTMLCanvasElement[]) {
      const [wide, high] = [Math.max(1, Math.round(width * ratio)), Math.max(1, Math.round(height * ratio))];
      // Setting a canvas's size wipes it even when the value is the same, so this is skipped
      // unless needed. After a real change the fog has to be redrawn, hence the emptied facts
      // below.
      if (canvas.width === wide && canvas.height === high) continue;
      canvas.width = wide;
      canvas.height = high;
      this.#fogFacts = [];
    }
    return { width, height, ratio };
  }

  #drawOver(layer: Layer, frame: BoardFrame, size: BoardSize, draw: (context: BoardContext) => boolean): boolean {
    const context = this.#contexts[layer];
    if (!context) return false;
    // `delete` is true only if the last draw left something here. The transform is reset first,
    // because the camera's is still in force and the clearing counts in canvas pixels.
    if (this.#drawnOn.delete(layer)) {
      context.setTransform(1, 0, 0, 1, 0, 0);
      context.clearRect(0, 0, context.canvas.width, context.canvas.height);
    }
    applyCamera(context, frame, size);
    const isDrawn = draw(context);
    if (isDrawn) this.#drawnOn.add(layer);
    return isDrawn;
  }

  /** The fog is drawn again only when it or the camera moved. */
  #drawFog(frame: BoardFrame, size: BoardSize): void {
    const { pan } = frame.view.camera;
    const facts = [frame.land, frame.visible, frame.explored, frame.zoom, pan.x, pan.y];
    // On the first frame the stored list is empty, so the comparison fails and the fog is drawn.
    if (facts.every((fact, index) => fact === this.#fogFacts[index])) return;
    this.#fogFacts = facts;
    // Marks the layer as used so that `#drawOver` clears it, whatever the last fog drawing
    // returned.
    this.#drawnOn.add('fog');
    this.#drawOver('fog', frame, size, (context) => drawFog(context, frame));
  }

  #report(
    { cells, state, visible, view, zoom, now }: BoardFrame,
    { ratio }: BoardSize,
    isGroundMoving: boolean,
    startedAt: number,
  ): void {
    const detail = { unitCount: state.units.length, visibleSetSize: visible.size, zoom, dpr: ratio };
    // The first frame has no predecessor to measure from. Frames that end early during loading
    // never get here, so the next gap spans them.
    if (this.#lastFrameAt !== undefined) recordFrameSample('combat.canvas.frameGap', now - this.#lastFrameAt, detail);
    this.#lastFrameAt = now;
    recordPerfSample({
      metric: 'combat.canvas.render',
      durationMs: performance.now() - startedAt,
      detail: {
        ...detail,
        visibleHexes: cells.length,
        attackLineCount: view.presentation.attackLines().length,
        deathEffectCount: view.deathEffects.length,
        staticCacheHit: !isGroundMoving,
      },
    });
  }
}

/**
 * A battle without a seed counts as seed 0, which keeps the comparison in `draw` stable.
 */
const seedOf = ({ store }: BattleView): number => store.getState().terrainSeed ?? 0;
