import type { WorldMapCamera } from '../camera';
import type { TileWindow } from '../mapFrame';
import { worldMapSurfaceSettings } from '../surface/surfaceSettings';

/** The part of the world in view, in tile corners and tiles. */
export interface MapExtent {
  readonly left: number;
  readonly top: number;
  readonly across: number;
  readonly down: number;
}

/** Seen through a canvas of this size. */
export function extentOf({ centre, viewportWidth: across }: WorldMapCamera, width: number, height: number): MapExtent {
  const down = (across * height) / width;
  return { left: centre.x - across / 2, top: centre.y - down / 2, across, down };
}

/** The tiles that are painted for a view: a step more than it shows, so that small moves need no new picture. */
export function terrainCacheWindow({ left, top, across, down }: MapExtent): TileWindow {
  const step = worldMapSurfaceSettings.terrainCacheStepTiles;
  const startX = Math.floor(left / step) * step - 1;
  const startY = Math.floor(top / step) * step - 1;
  return { startX, startY, endX: startX + Math.ceil(across) + step + 2, endY: startY + Math.ceil(down) + step + 2 };
}

export const tilesInView = ({ left, top, across, down }: MapExtent): TileWindow => ({
  startX: Math.floor(left),
  startY: Math.floor(top),
  endX: Math.ceil(left + across) - 1,
  endY: Math.ceil(top + down) - 1,
});
