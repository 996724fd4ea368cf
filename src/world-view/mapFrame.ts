import type { Game } from '../game/gameStore';
import type { MapPoint } from '../world/types';
import type { MarkerIconSet } from './art/markerIcons';
import type { StampBudget } from './art/stamps';
import type { MapNames } from './names/mapNames';

/*
 * Where things are. A position on the map is whole at the MIDDLE of a tile (bands, camps, cities, gates); what is painted on the land
 * has its place "in tile corners", whole at the CORNER of a tile: tile (x, y) covers the square from x to x + 1. The two differ by half a
 * tile, and `toScreen` knows it.
 */

/** A point of a canvas, in pixels of the page. */
export interface ScreenPoint {
  readonly x: number;
  readonly y: number;
}

/** What a tap has found: where to go, and after whom. */
export interface MapTarget extends MapPoint {
  readonly entityId?: string;
}

/** One frame of the moving map, in pixels of the page: the context is scaled already. */
export interface MapFrame {
  readonly context: CanvasRenderingContext2D;
  /** The corner of the canvas, in tile corners. */
  readonly left: number;
  readonly top: number;
  /** Pixels a tile. */
  readonly tileSize: number;
  /** Of the canvas. */
  readonly width: number;
  readonly height: number;
  readonly isZooming: boolean;
  /** Grows by 0.016 a frame; pulsing marks are timed by it. */
  readonly clock: number;
  /** How much larger letters are than in an ordinary window. */
  readonly labelScale: number;
  readonly icons: MarkerIconSet;
  readonly newStamps: StampBudget;
  /** Collects the names of everything that is drawn; they are written at the end of the frame. */
  readonly names: MapNames;
  /** As it stood when the frame began. */
  readonly game: Game;
  /** How far from the band parties are seen. */
  readonly visionRadius: number;
}

/** Whole tiles, both ends included; some may lie beyond the map's edge. */
export interface TileWindow {
  readonly startX: number;
  readonly startY: number;
  readonly endX: number;
  readonly endY: number;
}

export const growWindow = ({ startX, startY, endX, endY }: TileWindow, tiles: number): TileWindow => ({
  startX: startX - tiles,
  startY: startY - tiles,
  endX: endX + tiles,
  endY: endY + tiles,
});

/** The picture of the land under the moving map: painted rarely, copied every frame. Tile (startX, startY) begins at (0, 0). */
export interface LandPicture extends TileWindow {
  readonly context: CanvasRenderingContext2D;
  readonly tileSize: number;
}

export const toScreen = (
  { left, top, tileSize }: Pick<MapFrame, 'left' | 'top' | 'tileSize'>,
  { x, y }: MapPoint,
): ScreenPoint => ({
  x: (x + 0.5 - left) * tileSize,
  y: (y + 0.5 - top) * tileSize,
});

/** The map position under a point of the canvas. */
export const toMap = ({ left, top, tileSize }: Pick<MapFrame, 'left' | 'top' | 'tileSize'>, { x, y }: ScreenPoint): MapPoint => ({
  x: left + x / tileSize - 0.5,
  y: top + y / tileSize - 0.5,
});

/** On the canvas, or not more than so many pixels beside it. */
export const isInView = ({ width, height }: Pick<MapFrame, 'width' | 'height'>, { x, y }: ScreenPoint, margin: number): boolean =>
  x >= -margin && y >= -margin && x <= width + margin && y <= height + margin;
