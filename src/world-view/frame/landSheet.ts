import type { WorldTile } from '../../world/types';
import { snapToPixel } from '../art/stamps';
import type { MapFrame, TileWindow } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { worldMapSurfaceSettings } from '../surface/surfaceSettings';
import { paintLand, tilesWithin } from './paintLand';

/** The side of a block: so much land is painted in a few milliseconds. */
const blockTiles = 8;

/** Blocks share canvases of about this side, in pixels. */
const canvasPx = 512;

/** What the blocks of a picture are painted from. */
export interface LandPaint {
  readonly tiles: readonly WorldTile[];
  readonly layers: MapLayers;
  /** Pixels of the picture for one of the page. */
  readonly ratio: number;
  /** Whether all that belongs on a block is there. */
  readonly isReady: (block: TileWindow) => boolean;
}

const contains = (outer: TileWindow, inner: TileWindow): boolean =>
  outer.startX <= inner.startX && outer.startY <= inner.startY && outer.endX >= inner.endX && outer.endY >= inner.endY;

const overlaps = (a: TileWindow, b: TileWindow): boolean =>
  a.startX <= b.endX && b.startX <= a.endX && a.startY <= b.endY && b.startY <= a.endY;

const squareAt = (x: number, y: number, side: number): TileWindow => {
  const [startX, startY] = [Math.floor(x / side) * side, Math.floor(y / side) * side];
  return { startX, startY, endX: startX + side - 1, endY: startY + side - 1 };
};

/** All blocks of the world's grid that a window touches. */
function blocksOf({ startX, startY, endX, endY }: TileWindow): TileWindow[] {
  const blocks: TileWindow[] = [];
  const first = squareAt(startX, startY, blockTiles);
  for (let y = first.startY; y <= endY; y += blockTiles)
    for (let x = first.startX; x <= endX; x += blockTiles) blocks.push(squareAt(x, y, blockTiles));
  return blocks;
}

/** Whether any tile of the block is explored: land under unbroken fog needn't be painted. */
function isKnown(tiles: readonly WorldTile[], block: TileWindow): boolean {
  for (const tile of tilesWithin(block, tiles)) if (tile.explored) return true;
  return false;
}

/** Land at one scale, on many small canvases: web views on phones show no large ones, and they are slow to make and to move. */
class LandMosaic {
  readonly tilePx: number;
  readonly #side: number;
  readonly #pieces = new Map<string, { readonly window: TileWindow; readonly context: CanvasRenderingContext2D | null }>();

  constructor(tilePx: number) {
    this.tilePx = tilePx;
    this.#side = blockTiles * Math.max(1, Math.floor(canvasPx / (blockTiles * tilePx)));
  }

  /** Where a tile begins, on whole pixels: blocks fit, and are copied to the screen as they are. */
  edge(tile: number): number {
    return Math.round(tile * this.tilePx);
  }

  /** The canvas of a block, and the tile in its corner. */
  open(block: TileWindow) {
    const window = squareAt(block.startX, block.startY, this.#side);
    const key = `${window.startX}:${window.startY}`;
    let piece = this.#pieces.get(key);
    if (!piece) {
      const canvas = document.createElement('canvas');
      canvas.width = this.edge(window.endX + 1) - this.edge(window.startX);
      canvas.height = this.edge(window.endY + 1) - this.edge(window.startY);
      piece = { window, context: canvas.getContext('2d') };
      this.#pieces.set(key, piece);
    }
    return piece;
  }

  /** Lets go of what lies outside. */
  keep(window: TileWindow): void {
    for (const [key, piece] of this.#pieces) if (!overlaps(piece.window, window)) this.#pieces.delete(key);
  }

  copyTo({ context, left, top, tileSize, width, height }: MapFrame): void {
    const [west, north] = [snapToPixel(left * tileSize), snapToPixel(top * tileSize)];
    for (const { window, context: piece } of this.#pieces.values()) {
      const [x, endX] = [snapToPixel(window.startX * tileSize) - west, snapToPixel((window.endX + 1) * tileSize) - west];
      const [y, endY] = [snapToPixel(window.startY * tileSize) - north, snapToPixel((window.endY + 1) * tileSize) - north];
      if (piece && endX > 0 && endY > 0 && x < width && y < height) context.drawImage(piece.canvas, x, y, endX - x, endY - y);
    }
  }
}

/**
 * A still picture of some land. It is painted block by block, in the time that its frames can spare, and only where the player knows the
 * land; elsewhere it can be seen through.
 */
export class LandSheet {
  #window: TileWindow = { startX: 0, startY: 0, endX: -1, endY: -1 };
  #mosaic: LandMosaic | undefined;
  /** The picture at the previous scale, shown beneath until the new one is complete. */
  #under: LandMosaic | undefined;
  #stale: TileWindow[] = [];
  /** The tiles for which the picture was found complete. */
  #wholeFor: readonly WorldTile[] | undefined;

  isWhole(tiles: readonly WorldTile[]): boolean {
    return tiles === this.#wholeFor;
  }

  /** All that the player knows there is painted. */
  covers(window: TileWindow, tiles: readonly WorldTile[]): boolean {
    if (!contains(this.#window, window)) return false;
    return this.isWhole(tiles) || !this.#stale.some((block) => overlaps(block, window) && isKnown(tiles, block));
  }

  /** From now on it shows these tiles. What it has of them stays, larger or smaller, until it is painted anew. */
  lay(window: TileWindow, tilePx: number): void {
    const isSameScale = tilePx === this.#mosaic?.tilePx;
    if (isSameScale && contains(this.#window, window) && contains(window, this.#window)) return;
    const painted = isSameScale ? this.#paintedBlocks() : [];
    this.#stale = blocksOf(window).filter((block) => !painted.some((one) => contains(one, block)));
    this.#window = window;
    this.#wholeFor = undefined;
    if (isSameScale) return this.#mosaic!.keep(window);
    this.#under ??= this.#mosaic;
    this.#mosaic = new LandMosaic(tilePx);
  }

  #paintedBlocks(): TileWindow[] {
    return blocksOf(this.#window).filter((block) => !this.#stale.some((other) => contains(other, block)));
  }

  /** The land has changed there, or everywhere: what is painted of it is painted again. */
  reportChange(where = this.#window): void {
    this.#stale.push(...this.#paintedBlocks().filter((block) => overlaps(block, where)));
    this.#wholeFor = undefined;
  }

  /**
   * Paints what can be painted, the middle first, until the time is up. Returns how many blocks it painted, or undefined where the system
   * gives no canvas.
   */
  paint(paint: LandPaint, untilMs: number): number | undefined {
    if (!this.#mosaic || this.isWhole(paint.tiles)) return 0;
    const missing = this.#stale.filter((block) => isKnown(paint.tiles, block));
    const painted = new Set<TileWindow>();
    for (const block of this.#fromMiddle(missing.filter(paint.isReady))) {
      if (!paintBlock(this.#mosaic, block, paint)) return undefined;
      painted.add(block);
      if (performance.now() >= untilMs) break;
    }
    this.#stale = this.#stale.filter((block) => !painted.has(block));
    if (painted.size === missing.length) {
      this.#wholeFor = paint.tiles;
      this.#under = undefined;
    }
    return painted.size;
  }

  #fromMiddle(blocks: readonly TileWindow[]): TileWindow[] {
    const { startX, startY, endX, endY } = this.#window;
    const distance = (block: TileWindow): number =>
      Math.hypot(block.startX + block.endX - startX - endX, block.startY + block.endY - startY - endY);
    return blocks.toSorted((a, b) => distance(a) - distance(b));
  }

  copyTo(frame: MapFrame): void {
    this.#under?.copyTo(frame);
    this.#mosaic?.copyTo(frame);
  }
}

/** False where the system has no canvas for it. */
function paintBlock(mosaic: LandMosaic, block: TileWindow, { tiles, layers, ratio }: LandPaint): boolean {
  const { context, window } = mosaic.open(block);
  if (!context) return false;
  const { tilePx } = mosaic;
  const [left, top] = [mosaic.edge(window.startX), mosaic.edge(window.startY)];
  const [x, y] = [mosaic.edge(block.startX), mosaic.edge(block.startY)];
  context.save();
  context.beginPath();
  context.rect(x - left, y - top, mosaic.edge(block.endX + 1) - x, mosaic.edge(block.endY + 1) - y);
  context.clip();
  context.fillStyle = worldMapSurfaceSettings.fogColor;
  context.fill();
  context.setTransform(ratio, 0, 0, ratio, block.startX * tilePx - left, block.startY * tilePx - top);
  context.imageSmoothingQuality = 'high';
  paintLand({ ...block, context, tileSize: tilePx / ratio }, tiles, layers);
  context.restore();
  return true;
}
