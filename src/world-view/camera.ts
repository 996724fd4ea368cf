import { clamp } from '../data/numbers';
import { worldMapSize } from '../world/gen/tiles';
import type { MapPoint } from '../world/types';

/** What part of the world the map shows. It isn't React state: each frame reads it, and code that changes it must ask for a redraw. */
export interface WorldMapCamera {
  /** The middle of the view, in tile corners: whole numbers are corners of tiles, as mapFrame.ts tells. */
  centre: MapPoint;
  /** The view stays centred on the band. */
  followParty: boolean;
  /** The view is on its way back to the band. */
  gliding: boolean;
  /** How many tiles fit across the canvas. */
  viewportWidth: number;
  /** A finger or button holds the map. */
  dragging: boolean;
  /** Fingers or the wheel change the width at this moment. */
  zooming: boolean;
}

const defaultWorldViewportWidth = 24;
const minViewportTiles = 10;

const middleOfTile = ({ x, y }: MapPoint): MapPoint => ({ x: x + 0.5, y: y + 0.5 });

export const firstCamera = (band: MapPoint): WorldMapCamera => ({
  centre: middleOfTile(band),
  followParty: true,
  gliding: false,
  viewportWidth: defaultWorldViewportWidth,
  dragging: false,
  zooming: false,
});

export const clampViewportWidth = (width: number): number => clamp(width, minViewportTiles, worldMapSize);

export function lookAt(camera: WorldMapCamera, { x, y }: MapPoint): void {
  camera.centre = { x: clamp(x, 0, worldMapSize), y: clamp(y, 0, worldMapSize) };
}

export function returnToBand(camera: WorldMapCamera): void {
  camera.gliding ||= !camera.followParty;
  camera.followParty = true;
}

/** A share of the way back in each frame. */
const glideShare = 0.2;
const nearEnough = 0.02;

/** Once a frame. */
export function keepWithBand(camera: WorldMapCamera, band: MapPoint): void {
  const { centre, followParty, dragging, zooming } = camera;
  const target = middleOfTile(band);
  const isLost = !Number.isFinite(centre.x + centre.y);
  if (!isLost && (!followParty || dragging || zooming)) return;
  const [wayX, wayY] = [target.x - centre.x, target.y - centre.y];
  camera.gliding &&= Math.hypot(wayX, wayY) > nearEnough;
  camera.centre = camera.gliding ? { x: centre.x + wayX * glideShare, y: centre.y + wayY * glideShare } : target;
}
