import { uiConfig } from '../../data/uiConfig';
import type { TerrainRenderCell } from './cells';
import { drawCellBase } from './drawCell';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius, heightStep } from './hexGeometry';

/** The size of the board area in pixels of the page, and how many pixels of the screen each has. */
export interface BoardSize {
  readonly width: number;
  readonly height: number;
  readonly ratio: number;
}

interface Taken {
  readonly canvas: HTMLCanvasElement;
  readonly context: BoardContext;
  readonly pan: { readonly x: number; readonly y: number };
  readonly zoom: number;
  readonly size: BoardSize;
  /** What it shows was true of all these. */
  readonly facts: readonly unknown[];
  /** Blends or pieces of ground were still missing. */
  readonly isProvisional: boolean;
}

interface Draft extends Omit<Taken, 'isProvisional'> {
  readonly cells: readonly TerrainRenderCell[];
  next: number;
  isProvisional: boolean;
}

/** Painting for so long leaves a frame enough time for the rest. */
const sliceMs = 5;
const margin = uiConfig.combatTerrainCacheMarginPx;
const edge = uiConfig.combatTerrainCacheEdgePx;

/**
 * The ground as one picture, somewhat larger than the board area. Moving the camera moves the picture; a new one is painted beside it,
 * a slice each frame, when the old one is out of date or about to end. Only when there is nothing to show is it painted at once.
 */
export class GroundPicture {
  readonly #isOpaque: boolean;
  #shown: Taken | undefined;
  #draft: Draft | undefined;
  #spare: HTMLCanvasElement | undefined;

  constructor(isOpaque: boolean) {
    this.#isOpaque = isOpaque;
  }

  /** `context` is in pixels of the page. True while the picture is not yet as it should be. */
  draw(
    context: BoardContext,
    cells: readonly TerrainRenderCell[],
    frame: BoardFrame,
    size: BoardSize,
    facts: readonly unknown[],
  ): boolean {
    const { view } = frame;
    if (!this.#shown || !this.#reaches(this.#shown, frame, size, 0)) {
      this.#draft = this.#begin(cells, frame, size, facts);
      if (!this.#draft) {
        this.#paintDirectly(context, cells, frame, size);
        return false;
      }
      this.#paint(this.#draft, frame, Infinity);
    } else if (this.#draft || this.#isOutOfDate(this.#shown, frame, size, facts)) {
      if (this.#draft && !this.#reaches(this.#draft, frame, size, 0)) this.#abandon();
      this.#draft ??= this.#begin(cells, frame, size, facts);
      if (this.#draft) this.#paint(this.#draft, frame, frame.ui.sceneReady ? sliceMs : Infinity);
    }
    const shown = this.#shown!;
    const place = placeOf(shown, frame, size);
    context.drawImage(shown.canvas, place.left, place.top, place.width, place.height);
    return this.#draft !== undefined || (shown.isProvisional && !view.ground.isPending);
  }

  #isOutOfDate(shown: Taken, frame: BoardFrame, size: BoardSize, facts: readonly unknown[]): boolean {
    const { camera, ground } = frame.view;
    return (
      (shown.isProvisional && !ground.isPending) ||
      (shown.zoom !== frame.zoom && !camera.isZooming) ||
      !this.#reaches(shown, frame, size, edge) ||
      shown.facts.some((fact, index) => fact !== facts[index])
    );
  }

  /** Whether a picture still covers the board area with so much to spare on every side. */
  #reaches(taken: Omit<Taken, 'isProvisional'>, frame: BoardFrame, size: BoardSize, spare: number): boolean {
    const isSameSize = taken.size.width === size.width && taken.size.height === size.height && taken.size.ratio === size.ratio;
    const { left, top, width, height } = placeOf(taken, frame, size);
    return (
      isSameSize && left <= -spare && top <= -spare && left + width >= size.width + spare && top + height >= size.height + spare
    );
  }

  #begin(cells: readonly TerrainRenderCell[], frame: BoardFrame, size: BoardSize, facts: readonly unknown[]): Draft | undefined {
    const canvas = this.#spare ?? document.createElement('canvas');
    this.#spare = undefined;
    const [width, height] = [size.width + 2 * margin, size.height + 2 * margin];
    canvas.width = Math.max(1, Math.round(width * size.ratio));
    canvas.height = Math.max(1, Math.round(height * size.ratio));
    const context = canvas.getContext('2d', { alpha: !this.#isOpaque });
    if (!context) return undefined;
    if (this.#isOpaque) {
      context.fillStyle = '#050505';
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    const { zoom } = frame;
    const pan = { ...frame.view.camera.pan };
    context.scale(size.ratio, size.ratio);
    context.translate(width / 2, height / 2);
    context.scale(zoom, zoom);
    context.translate(pan.x, pan.y);
    const inView = cellsInView(cells, pan, width / zoom, height / zoom);
    return { canvas, context, pan, zoom, size, facts, cells: inView, next: 0, isProvisional: false };
  }

  #paint(draft: Draft, frame: BoardFrame, budgetMs: number): void {
    const end = performance.now() + budgetMs;
    const own = { ...frame, zoom: draft.zoom };
    while (draft.next < draft.cells.length && performance.now() < end) {
      drawCellBase(draft.context, draft.cells[draft.next]!, own);
      draft.next += 1;
    }
    const { ground } = frame.view;
    draft.isProvisional ||= ground.isDeferring || ground.isPending;
    if (draft.next < draft.cells.length) return;
    this.#spare = this.#shown?.canvas;
    this.#shown = draft;
    this.#draft = undefined;
  }

  #abandon(): void {
    this.#spare = this.#draft?.canvas;
    this.#draft = undefined;
  }

  /** A device that has no canvas to spare pays with speed. */
  #paintDirectly(context: BoardContext, cells: readonly TerrainRenderCell[], frame: BoardFrame, size: BoardSize): void {
    const { pan } = frame.view.camera;
    context.save();
    context.translate(size.width / 2, size.height / 2);
    context.scale(frame.zoom, frame.zoom);
    context.translate(pan.x, pan.y);
    for (const cell of cellsInView(cells, pan, size.width / frame.zoom, size.height / frame.zoom))
      drawCellBase(context, cell, frame);
    context.restore();
  }
}

/** Where a picture lies on the board area, in pixels of the page, stretched when the zoom has changed since. */
function placeOf({ pan, zoom: from, size: own }: Omit<Taken, 'isProvisional'>, { view, zoom }: BoardFrame, size: BoardSize) {
  const width = ((own.width + 2 * margin) * zoom) / from;
  const height = ((own.height + 2 * margin) * zoom) / from;
  return {
    width,
    height,
    left: (size.width - width) / 2 + zoom * (view.camera.pan.x - pan.x),
    top: (size.height - height) / 2 + zoom * (view.camera.pan.y - pan.y),
  };
}

/** Beyond the edge of the view, for what leans into it. */
const overscan = 100;

/** The cells of which something may be seen, from back to front. What stands high reaches up into the view from below it. */
export function cellsInView(
  cells: readonly TerrainRenderCell[],
  pan: { readonly x: number; readonly y: number },
  width: number,
  height: number,
): readonly TerrainRenderCell[] {
  const halfWidth = width / 2 + overscan;
  const halfHeight = height / 2 + overscan;
  return cells.filter(({ x, y, groundHeight }) => {
    const lift = Math.max(0, groundHeight) * heightStep;
    return Math.abs(x + pan.x) < halfWidth && y + pan.y > -halfHeight && y + pan.y < halfHeight + lift + drawnHexRadius;
  });
}
