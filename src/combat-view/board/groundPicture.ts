import { uiConfig } from '../../data/uiConfig';
import { cellsInView, type TerrainRenderCell } from './cells';
import { drawCellBase } from './drawCell';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius, type Point } from './hexGeometry';
import { drawEndOfSight } from './hexShade';

/** The size of the board area in pixels of the page, and how many pixels of the screen each has. */
export interface BoardSize {
  readonly width: number;
  readonly height: number;
  readonly ratio: number;
}

/** From where a picture is taken: which board point lies in its middle, how large, and what it holds, in pixels of the page. */
interface Viewpoint extends BoardSize {
  readonly pan: Point;
  readonly zoom: number;
}

interface Picture extends Viewpoint {
  readonly canvas: HTMLCanvasElement;
  readonly context: BoardContext;
  /** What it shows was true of all these. */
  readonly facts: readonly unknown[];
  readonly cells: readonly TerrainRenderCell[];
  /** So many cells are painted. */
  done: number;
  /** Pieces of ground were still missing. */
  isProvisional: boolean;
}

/** Painting for so long leaves a frame enough time for the rest. */
const sliceMs = 5;
const margin = uiConfig.combatTerrainCacheMarginPx;
const edge = uiConfig.combatTerrainCacheEdgePx;

/**
 * The ground as two pictures: a sharp one, somewhat larger than the board area, which moves with the camera, and under it a small one
 * of the whole field, which shows where the sharp one ends. Whatever is out of date is painted anew beside the old, a slice each
 * frame, so that no frame ever waits for the ground.
 */
export class GroundPicture {
  readonly #near: SlicedPicture;
  readonly #whole: SlicedPicture;

  constructor(isOpaque: boolean) {
    this.#near = new SlicedPicture(isOpaque);
    this.#whole = new SlicedPicture(isOpaque);
  }

  /** `context` is in pixels of the page. True while there is something left to paint. */
  draw(
    context: BoardContext,
    cells: readonly TerrainRenderCell[],
    frame: BoardFrame,
    size: BoardSize,
    facts: readonly unknown[],
  ): boolean {
    if (cells.length === 0) return false;
    const { camera } = frame.view;
    const isHidden = !frame.ui.sceneReady;
    const budgetMs = isHidden ? Infinity : sliceMs;
    const near = this.#near;
    const isSharp = near.covers(frame, size, edge) && (near.zoom === frame.zoom || camera.isZooming);
    const isMoved = !isSharp && !camera.isZooming;
    const here = (): Viewpoint => ({
      ...size,
      width: size.width + 2 * margin,
      height: size.height + 2 * margin,
      pan: { ...camera.pan },
      zoom: frame.zoom,
    });
    const isNearBusy = near.update(isMoved || near.isOutOfDate(facts, frame), here, cells, frame, facts, budgetMs);
    // the whole field can wait until the sharp picture is there
    const isWholeBusy =
      (!isNearBusy || isHidden) &&
      this.#whole.update(this.#whole.isOutOfDate(facts, frame), () => wholeField(cells), cells, frame, facts, budgetMs);

    if (!near.covers(frame, size, 0)) this.#whole.draw(context, frame, size);
    near.draw(context, frame, size);
    return isNearBusy || isWholeBusy;
  }
}

/** A picture that stays in view while the next one is painted. */
class SlicedPicture {
  readonly #isOpaque: boolean;
  #shown: Picture | undefined;
  #draft: Picture | undefined;
  #spare: HTMLCanvasElement | undefined;

  constructor(isOpaque: boolean) {
    this.#isOpaque = isOpaque;
  }

  get zoom(): number | undefined {
    return this.#shown?.zoom;
  }

  isOutOfDate(facts: readonly unknown[], { view }: BoardFrame): boolean {
    const shown = this.#shown;
    if (!shown) return true;
    return (shown.isProvisional && !view.ground.isPending) || shown.facts.some((fact, index) => fact !== facts[index]);
  }

  /** Whether it covers the board area with so many pixels to spare on every side. */
  covers(frame: BoardFrame, size: BoardSize, spare: number): boolean {
    if (!this.#shown || this.#shown.ratio !== size.ratio) return false;
    const { left, top, width, height } = placeOf(this.#shown, frame, size);
    return left <= -spare && top <= -spare && left + width >= size.width + spare && top + height >= size.height + spare;
  }

  /** Goes on painting, or begins if it is wanted. True while it isn't finished. */
  update(
    isWanted: boolean,
    from: () => Viewpoint,
    cells: readonly TerrainRenderCell[],
    frame: BoardFrame,
    facts: readonly unknown[],
    budgetMs: number,
  ): boolean {
    if (!this.#draft && !isWanted) return false;
    this.#draft ??= this.#begin(from(), cells, facts);
    if (!this.#draft) return false;
    this.#paint(this.#draft, frame, budgetMs);
    return this.#draft !== undefined;
  }

  draw(context: BoardContext, frame: BoardFrame, size: BoardSize): void {
    if (!this.#shown) return;
    const { left, top, width, height } = placeOf(this.#shown, frame, size);
    context.drawImage(this.#shown.canvas, left, top, width, height);
  }

  #begin(viewpoint: Viewpoint, cells: readonly TerrainRenderCell[], facts: readonly unknown[]): Picture | undefined {
    const canvas = this.#spare ?? document.createElement('canvas');
    this.#spare = undefined;
    const { width, height, ratio, pan, zoom } = viewpoint;
    canvas.width = Math.max(1, Math.round(width * ratio));
    canvas.height = Math.max(1, Math.round(height * ratio));
    const context = canvas.getContext('2d', { alpha: !this.#isOpaque });
    if (!context) return undefined;
    if (this.#isOpaque) {
      context.fillStyle = '#050505';
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    context.scale(ratio, ratio);
    context.translate(width / 2, height / 2);
    context.scale(zoom, zoom);
    context.translate(pan.x, pan.y);
    const inView = cellsInView(cells, pan, width / zoom, height / zoom);
    return { ...viewpoint, canvas, context, facts, cells: inView, done: 0, isProvisional: false };
  }

  #paint(draft: Picture, frame: BoardFrame, budgetMs: number): void {
    const end = performance.now() + budgetMs;
    const own = { ...frame, zoom: draft.zoom };
    while (draft.done < draft.cells.length && performance.now() < end) {
      drawCellBase(draft.context, draft.cells[draft.done]!, own);
      draft.done += 1;
    }
    const { ground } = frame.view;
    draft.isProvisional ||= ground.isDeferring || ground.isPending;
    if (draft.done < draft.cells.length) return;
    drawEndOfSight(draft.context, draft.cells, own);
    this.#spare = this.#shown?.canvas;
    this.#shown = draft;
    this.#draft = undefined;
  }
}

/** Where a picture lies on the board area, in pixels of the page. */
function placeOf(picture: Viewpoint, { view, zoom }: BoardFrame, size: BoardSize) {
  const stretch = zoom / picture.zoom;
  const width = picture.width * stretch;
  const height = picture.height * stretch;
  return {
    width,
    height,
    left: (size.width - width) / 2 + zoom * (view.camera.pan.x - picture.pan.x),
    top: (size.height - height) / 2 + zoom * (view.camera.pan.y - picture.pan.y),
  };
}

/** Sharp enough for a moment at the edge of a moving view. */
const wholeFieldZoom = 0.5;

function wholeField(cells: readonly TerrainRenderCell[]): Viewpoint {
  const across = cells.map(({ x }) => x);
  const down = cells.flatMap(({ y, topY }) => [y, topY]);
  const [left, right] = [Math.min(...across) - drawnHexRadius, Math.max(...across) + drawnHexRadius];
  const [top, bottom] = [Math.min(...down) - drawnHexRadius, Math.max(...down) + drawnHexRadius];
  return {
    pan: { x: -(left + right) / 2, y: -(top + bottom) / 2 },
    zoom: wholeFieldZoom,
    width: (right - left) * wholeFieldZoom,
    height: (bottom - top) * wholeFieldZoom,
    ratio: 1,
  };
}
