import { clamp } from '../data/numbers';
import { worldMapSize } from '../world/gen/tiles';
import type { MapPoint } from '../world/types';

/** Where one looks. No state of React's: the frame reads it, and whoever moves it asks for a redraw. */
export interface WorldMapCamera {
  /** What is in the middle of the view, in tile corners. */
  centre: MapPoint;
  /** The middle goes with the band. */
  followParty: boolean;
  /** How many tiles fit across the canvas. */
  viewportWidth: number;
  /** A finger or button holds the map. */
  dragging: boolean;
  pinching: boolean;
}

export const defaultWorldViewportWidth = 24;
const minViewportTiles = 10;

export const firstCamera = ({ x, y }: MapPoint): WorldMapCamera => ({
  centre: { x, y },
  followParty: true,
  viewportWidth: defaultWorldViewportWidth,
  dragging: false,
  pinching: false,
});

export const clampViewportWidth = (width: number): number => clamp(width, minViewportTiles, worldMapSize);

export const clampToMap = ({ x, y }: MapPoint): MapPoint => ({ x: clamp(x, 0, worldMapSize), y: clamp(y, 0, worldMapSize) });
