/*
 * Sizes a camp's name by the tile, from 11 to 14 pixels before `labelScale`, and sets it above the
 * icon.
 */
import { clamp } from '../../data/numbers';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import { drawLettering, leastLetterPx } from './lettering';
import { clampMarkerIconScale, type MarkerIcon } from './markerIcons';

/** A camp's name above its icon, or above where one would be. */
export function drawCampMarkerLabel(frame: MapFrame, text: string, { x, y }: ScreenPoint, icon?: MarkerIcon): void {
  const { context, tileSize, labelScale } = frame;
  const size = clamp(0.3 * tileSize, leastLetterPx, 14) * labelScale;
  // At scale 0.8 and 50-pixel tiles this is 20 + 4 = 24 pixels above `y`.
  const bottom = y - (tileSize * clampMarkerIconScale(icon?.config.iconScale)) / 2 - 4;
  drawLettering(context, { text, size, color: '#fcd34d' }, { x, y: bottom - size });
}
