import { worldMapSize } from '../../world/gen/tiles';
import type { LandPicture, MapFrame, TileWindow } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { worldMapSurfaceSettings } from '../surface/surfaceSettings';
import { terrainCacheCovers, terrainCacheWindow, type MapExtent } from './landWindow';
import { paintLand } from './paintLand';

/** The part of one window that lies in another; none when they don't meet. */
function overlap(a: TileWindow, b: TileWindow): TileWindow | undefined {
  const startX = Math.max(a.startX, b.startX);
  const startY = Math.max(a.startY, b.startY);
  const endX = Math.min(a.endX, b.endX);
  const endY = Math.min(a.endY, b.endY);
  return startX <= endX && startY <= endY ? { startX, startY, endX, endY } : undefined;
}

/** What of a window lies outside the kept part, in up to four pieces. */
function around(window: TileWindow, kept: TileWindow): TileWindow[] {
  const { startX, startY, endX, endY } = window;
  return [
    { startX, startY, endX, endY: kept.startY - 1 },
    { startX, startY: kept.endY + 1, endX, endY },
    { startX, startY: kept.startY, endX: kept.startX - 1, endY: kept.endY },
    { startX: kept.endX + 1, startY: kept.startY, endX, endY: kept.endY },
  ].filter((piece) => piece.startX <= piece.endX && piece.startY <= piece.endY);
}

/**
 * The land's still picture: every frame copies it, and only what is new to it is painted: the rim that comes into view, and the places
 * where something has arrived. A tile in it is a whole number of pixels, so that old and new parts fit.
 */
export class LandPainter {
  readonly #canvas = document.createElement('canvas');
  #painted: (TileWindow & { readonly tilePx: number }) | undefined;
  #damage: TileWindow[] = [];

  /** Something new belongs on the picture: there, or anywhere. */
  reportChange(where?: TileWindow): void {
    if (where) this.#damage.push(where);
    else this.#painted = undefined;
  }

  /**
   * Brings the picture up to date; how many tiles that took, or nothing where the system has no canvas. While the player zooms, the old
   * picture grows and shrinks as long as it reaches.
   */
  update(frame: MapFrame, extent: MapExtent, isZooming: boolean, layers: MapLayers): number | undefined {
    const old = this.#painted;
    if (isZooming && old && terrainCacheCovers(old, extent)) return 0;
    const window = terrainCacheWindow(extent);
    const tilePx = Math.max(1, Math.round(frame.tileSize * frame.context.getTransform().a));
    const context = this.#canvas.getContext('2d', { alpha: false });
    const width = (window.endX - window.startX + 1) * tilePx;
    const height = (window.endY - window.startY + 1) * tilePx;
    if (!context || !(width > 0 && height > 0)) return undefined;

    const isSameSize = old?.tilePx === tilePx && this.#canvas.width === width && this.#canvas.height === height;
    const kept = isSameSize ? overlap(old, window) : undefined;
    if (kept && old) this.#shift(context, (old.startX - window.startX) * tilePx, (old.startY - window.startY) * tilePx);
    else [this.#canvas.width, this.#canvas.height] = [width, height];

    const stale = kept ? [...around(window, kept), ...this.#damage.flatMap((place) => overlap(place, kept) ?? [])] : [window];
    if (stale.length > 0) layers.surface?.prepareViewport(window);
    const ratio = frame.context.getTransform().a;
    for (const part of stale) {
      context.setTransform(ratio, 0, 0, ratio, (part.startX - window.startX) * tilePx, (part.startY - window.startY) * tilePx);
      paintPart({ ...part, context, tileSize: tilePx / ratio }, frame, layers);
    }
    this.#damage = [];
    this.#painted = { ...window, tilePx };
    return stale.reduce((sum, { startX, startY, endX, endY }) => sum + (endX - startX + 1) * (endY - startY + 1), 0);
  }

  #shift(context: CanvasRenderingContext2D, x: number, y: number): void {
    if (x === 0 && y === 0) return;
    context.resetTransform();
    context.globalCompositeOperation = 'copy';
    context.drawImage(this.#canvas, x, y);
    context.globalCompositeOperation = 'source-over';
  }

  copyTo({ context, left, top, tileSize }: MapFrame): void {
    const land = this.#painted;
    if (!land) return;
    const scale = tileSize / land.tilePx;
    const [x, y] = [(land.startX - left) * tileSize, (land.startY - top) * tileSize];
    context.drawImage(this.#canvas, x, y, this.#canvas.width * scale, this.#canvas.height * scale);
  }
}

/** What stands on one tile reaches into others. */
const overhangTiles = 2;

function paintPart(part: LandPicture, { game }: MapFrame, layers: MapLayers): void {
  const { context, startX, startY, endX, endY, tileSize } = part;
  context.save();
  context.fillStyle = worldMapSurfaceSettings.fogColor;
  context.fillRect(0, 0, (endX - startX + 1) * tileSize, (endY - startY + 1) * tileSize);
  // what stands at the edge of the world doesn't reach beyond it
  const [west, north] = [Math.max(0, startX), Math.max(0, startY)];
  const [across, down] = [Math.min(worldMapSize, endX + 1) - west, Math.min(worldMapSize, endY + 1) - north];
  context.beginPath();
  context.rect(
    (west - startX) * tileSize,
    (north - startY) * tileSize,
    Math.max(0, across) * tileSize,
    Math.max(0, down) * tileSize,
  );
  context.clip();
  context.imageSmoothingQuality = 'high';
  context.translate(-overhangTiles * tileSize, -overhangTiles * tileSize);
  const grown = {
    ...part,
    startX: startX - overhangTiles,
    startY: startY - overhangTiles,
    endX: endX + overhangTiles,
    endY: endY + overhangTiles,
  };
  paintLand(grown, game.tiles, layers);
  context.restore();
}
