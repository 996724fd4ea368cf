import { worldMapSize } from '../../world/gen/tiles';
import type { MapFrame, TileWindow } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { LandSheet } from './landSheet';
import { terrainCacheWindow, tilesInView, type MapExtent } from './landWindow';

const farTilePx = 8;
/** Pixels a tile: the pictures of cities, woods and mountains hold no more detail. */
const finestTilePx = 160;

/** Beyond the edge there is nothing to paint. */
const onMap = ({ startX, startY, endX, endY }: TileWindow): TileWindow => ({
  startX: Math.max(0, startX),
  startY: Math.max(0, startY),
  endX: Math.min(worldMapSize - 1, endX),
  endY: Math.min(worldMapSize - 1, endY),
});

/**
 * The land under the moving map: a picture of what is in view, as sharp as the screen, over a coarse one of the whole world. While the
 * player zooms, the near picture only grows and shrinks, and the far one shows beside it; once he rests, the near one is painted anew.
 */
export class LandPainter {
  readonly #near = new LandSheet();
  readonly #far = new LandSheet();

  /** The land has changed in this window, or everywhere, and must be painted again. */
  reportChange(where?: TileWindow): void {
    this.#near.reportChange(where);
    // a change in one window is finer ground that has arrived, and the far picture is too coarse to show it
    if (!where) this.#far.reportChange();
  }

  /** Goes on with the near picture until the time is up; returns what `LandSheet.paint` does. */
  update(frame: MapFrame, extent: MapExtent, layers: MapLayers, untilMs: number): number | undefined {
    if (frame.isZooming) return 0;
    const window = terrainCacheWindow(extent);
    const ratio = frame.context.getTransform().a;
    this.#near.lay(onMap(window), Math.min(frame.tileSize * ratio, finestTilePx));
    const { tiles } = frame.game;
    if (this.#near.isWhole(tiles)) return 0;
    layers.surface?.prepareViewport(window);
    const isReady = (block: TileWindow): boolean => layers.surface?.hasGround(block) ?? true;
    return this.#near.paint({ tiles, layers, ratio, isReady }, untilMs);
  }

  /** Goes on with the far picture. */
  updateFar({ game }: MapFrame, layers: MapLayers, untilMs: number): number {
    this.#far.lay(onMap({ startX: 0, startY: 0, endX: Infinity, endY: Infinity }), farTilePx);
    return this.#far.paint({ tiles: game.tiles, layers, ratio: 1, isReady: () => true }, untilMs) ?? 0;
  }

  copyTo(frame: MapFrame, extent: MapExtent): void {
    if (!this.#near.covers(onMap(tilesInView(extent)), frame.game.tiles)) this.#far.copyTo(frame);
    this.#near.copyTo(frame);
  }
}
