import { clamp } from '../../data/numbers';
import { findWorldTileAt } from '../../data/tileEnvironment';
import { toScreen, type MapFrame, type TileWindow } from '../mapFrame';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';

/** The fog's colour, more or less dense. */
export const fogColorAt = (alpha: number): string =>
  settings.fogColor +
  Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0');

/** How dense the haze lies on known land, so far from the band: none in sight, all of it beyond. */
export function hazeAt(distance: number, visionRadius: number): number {
  const { fogVisibleFeatherTiles: feather, fogExploredAlpha } = settings;
  return clamp((distance - visionRadius + feather) / feather, 0, 1) * fogExploredAlpha;
}

/** Fog in squares, for maps without a continuous ground. */
export function paintTileFog(frame: MapFrame, { startX, startY, endX, endY }: TileWindow, mapSize: number): void {
  const { context, tileSize, game, visionRadius } = frame;
  for (let y = startY; y <= endY; y++) {
    for (let x = startX; x <= endX; x++) {
      const tile = findWorldTileAt(game.tiles, x, y, mapSize);
      if (!tile) continue;
      const haze = tile.explored ? hazeAt(Math.hypot(x - game.party.x, y - game.party.y), visionRadius) : 1;
      if (haze === 0) continue;
      const corner = toScreen(frame, { x: x - 0.5, y: y - 0.5 });
      // squares of unknown land overlap, so that no gap shows what is under them
      const bleed = tile.explored ? 0 : 1;
      context.fillStyle = fogColorAt(haze);
      context.fillRect(corner.x - bleed, corner.y - bleed, tileSize + 1 + 2 * bleed, tileSize + 1 + 2 * bleed);
    }
  }
}
