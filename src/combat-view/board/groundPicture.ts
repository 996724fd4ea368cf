import { remembered } from '../../data/remember';
import { uiConfig } from '../../data/uiConfig';
import { cellsInView, type TerrainRenderCell } from './cells';
import { drawCellBase } from './drawCell';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius } from './hexGeometry';
import { drawEndOfSight } from './hexShade';
import { dark } from './twilight';

/** The size of the board area in pixels of the page, and how many pixels of the screen each has. */
export interface BoardSize {
  readonly width: number;
  readonly height: number;
  readonly ratio: number;
}

/** A part of the board, in its units. */
interface Area {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

/** The part of the board that a picture shows, at which zoom, and with how many pixels of the screen for each of the page. */
interface Viewpoint {
  readonly area: Area;
  readonly zoom: number;
  readonly ratio: number;
}

interface Picture extends Viewpoint {
  readonly canvas: HTMLCanvasElement;
  readonly context: BoardContext;
  /** What the picture was painted from. As soon as one of these is replaced, the picture is out of date. */
  readonly facts: readonly unknown[];
  readonly cells: readonly TerrainRenderCell[];
  /** How many of `cells` are painted. */
  done: number;
  /** Painted while pieces of ground were still missing, so it must be painted again. */
  isProvisional: boolean;
}

/** Of each frame, painting the ground takes at most so long, to leave time for the rest. */
const sliceMs = 5;
const margin = uiConfig.combatTerrainCacheMarginPx;
const edge = uiConfig.combatTerrainCacheEdgePx;

/**
 * The ground as two pictures: a sharp one, somewhat larger than the board area, which moves with the camera, and under it a small one of
 * the whole field, which shows where the sharp one ends. A picture that is out of date stays in view while its successor is painted, a
 * slice each frame, so that no frame ever waits for the ground.
 */
export class GroundPicture {
  readonly #near: SlicedPicture;
  readonly #whole: SlicedPicture;

  constructor(isOpaque: boolean) {
    this.#near = new SlicedPicture(isOpaque);
    this.#whole = new SlicedPicture(isOpaque);
  }

  /**
   * `context` is in pixels of the page. `cells` must be the same array while the land is the same. True while there is something left to
   * paint.
   */
  draw(
    context: BoardContext,
    cells: readonly TerrainRenderCell[],
    frame: BoardFrame,
    size: BoardSize,
    facts: readonly unknown[],
  ): boolean {
    if (cells.length === 0) return false;
    const field = areaOf(cells);
    const isHidden = !frame.ui.sceneReady;
    const budgetMs = isHidden ? Infinity : sliceMs;
    const near = this.#near;
    const { isZooming } = frame.view.camera;
    const wanted = (spare: number): Area => overlap(field, viewOf(frame, size, spare));
    const isSharp = near.covers(wanted(edge), size) && (near.zoom === frame.zoom || isZooming);
    const here = (): Viewpoint => ({ area: wanted(margin), zoom: frame.zoom, ratio: size.ratio });
    const isNearWanted = (!isSharp && !isZooming) || near.isOutOfDate(facts, frame);
    const isNearBusy = near.update(isNearWanted && !isEmpty(wanted(edge)), here, cells, frame, facts, budgetMs);
    // the whole field can wait until the sharp picture is there
    const wholeField = (): Viewpoint => ({ area: field, zoom: wholeFieldZoom, ratio: 1 });
    const isWholeBusy =
      (!isNearBusy || isHidden) &&
      this.#whole.update(this.#whole.isOutOfDate(facts, frame), wholeField, cells, frame, facts, budgetMs);

    if (!near.covers(wanted(0), size)) this.#whole.draw(context, frame, size);
    near.draw(context, frame, size);
    return isNearBusy || isWholeBusy;
  }
}

/** Sharp enough for a moment at the edge of a moving view. */
const wholeFieldZoom = 0.5;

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

  covers(wanted: Area, { ratio }: BoardSize): boolean {
    if (isEmpty(wanted)) return true;
    if (!this.#shown || this.#shown.ratio !== ratio) return false;
    const { left, right, top, bottom } = this.#shown.area;
    return left <= wanted.left && right >= wanted.right && top <= wanted.top && bottom >= wanted.bottom;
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

  draw(context: BoardContext, { view, zoom }: BoardFrame, size: BoardSize): void {
    if (!this.#shown) return;
    const { canvas, area } = this.#shown;
    const { pan } = view.camera;
    // placed on whole pixels the picture is only copied; between them each pixel would have to be mixed anew
    const onPixel = (place: number): number => Math.round(place * size.ratio) / size.ratio;
    const left = onPixel(size.width / 2 + (area.left + pan.x) * zoom);
    const top = onPixel(size.height / 2 + (area.top + pan.y) * zoom);
    const stretch = zoom / (this.#shown.zoom * this.#shown.ratio);
    context.drawImage(canvas, left, top, canvas.width * stretch, canvas.height * stretch);
  }

  #begin(viewpoint: Viewpoint, cells: readonly TerrainRenderCell[], facts: readonly unknown[]): Picture | undefined {
    const canvas = this.#spare ?? document.createElement('canvas');
    this.#spare = undefined;
    const { zoom, ratio } = viewpoint;
    const known = this.#stillTrue(viewpoint, facts);
    const area = known ? onPixelsOf(known, viewpoint.area) : viewpoint.area;
    const { left, right, top, bottom } = area;
    canvas.width = Math.max(1, Math.ceil((right - left) * zoom * ratio));
    canvas.height = Math.max(1, Math.ceil((bottom - top) * zoom * ratio));
    const context = canvas.getContext('2d', { alpha: !this.#isOpaque });
    if (!context) return undefined;
    if (this.#isOpaque) {
      context.fillStyle = dark();
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    const middle = { x: -(left + right) / 2, y: -(top + bottom) / 2 };
    const inView = cellsInView(cells, middle, right - left, bottom - top);
    if (known) copyKnown(context, known, area);
    context.scale(ratio * zoom, ratio * zoom);
    context.translate(-left, -top);
    const unpainted = known ? inView.filter((cell) => !liesWithin(known.area, cell)) : inView;
    return { ...viewpoint, area, canvas, context, facts, cells: unpainted, done: 0, isProvisional: false };
  }

  /** The last picture, if only the view has moved since. */
  #stillTrue({ zoom, ratio }: Viewpoint, facts: readonly unknown[]): Picture | undefined {
    const shown = this.#shown;
    const isSame = shown?.zoom === zoom && shown.ratio === ratio && shown.facts.every((fact, index) => fact === facts[index]);
    return isSame && !shown.isProvisional ? shown : undefined;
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

/** The same area, with its corner moved onto the pixels of the known picture, at most one pixel farther out. */
function onPixelsOf({ area: known, zoom, ratio }: Picture, area: Area): Area {
  const scale = zoom * ratio;
  // the tiny number makes up for rounding errors
  const snap = (from: number, to: number): number => from + Math.floor((to - from) * scale - 1e-6) / scale;
  return { ...area, left: snap(known.left, area.left), top: snap(known.top, area.top) };
}

/** Copies the last picture into the new one, and clips the context to the rest, which must be painted. */
function copyKnown(context: BoardContext, { canvas, area: known, zoom, ratio }: Picture, { left, top }: Area): void {
  const x = Math.round((known.left - left) * zoom * ratio);
  const y = Math.round((known.top - top) * zoom * ratio);
  context.drawImage(canvas, x, y);
  context.beginPath();
  context.rect(0, 0, context.canvas.width, context.canvas.height);
  // its last row and column of pixels may be half empty
  context.rect(x, y, canvas.width - 1, canvas.height - 1);
  context.clip('evenodd');
}

/** No face of a cell and no dark beside it reaches farther than this from its middle. */
const cellReach = 5 * drawnHexRadius;

const liesWithin = ({ left, right, top, bottom }: Area, { x, y, topY }: TerrainRenderCell): boolean =>
  x - cellReach > left && x + cellReach < right && topY - cellReach > top && y + cellReach < bottom;

/** The part of the board in view, with `spare` pixels of the page around it. */
function viewOf({ view, zoom }: BoardFrame, { width, height }: BoardSize, spare: number): Area {
  const { pan } = view.camera;
  const [halfWidth, halfHeight] = [(width / 2 + spare) / zoom, (height / 2 + spare) / zoom];
  return { left: -pan.x - halfWidth, right: -pan.x + halfWidth, top: -pan.y - halfHeight, bottom: -pan.y + halfHeight };
}

const areaOf = remembered((cells: readonly TerrainRenderCell[]): Area => {
  const across = cells.map(({ x }) => x);
  const down = cells.flatMap(({ y, topY }) => [y, topY]);
  return {
    left: Math.min(...across) - drawnHexRadius,
    right: Math.max(...across) + drawnHexRadius,
    top: Math.min(...down) - drawnHexRadius,
    bottom: Math.max(...down) + drawnHexRadius,
  };
});

const overlap = (a: Area, b: Area): Area => ({
  left: Math.max(a.left, b.left),
  right: Math.min(a.right, b.right),
  top: Math.max(a.top, b.top),
  bottom: Math.min(a.bottom, b.bottom),
});

const isEmpty = ({ left, right, top, bottom }: Area): boolean => left >= right || top >= bottom;
