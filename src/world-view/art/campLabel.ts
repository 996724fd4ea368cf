import { clamp } from '../../data/numbers';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import { clampMarkerIconScale, type MarkerIcon } from './markerIcons';

/** A camp's name above its icon, or above where one would be. */
export function drawCampMarkerLabel(
  { context, tileSize, labelScale }: MapFrame,
  text: string,
  at: ScreenPoint,
  icon?: MarkerIcon,
): void {
  const size = clamp(0.3 * tileSize, 10, 14) * labelScale;
  const bottom = at.y - (tileSize * clampMarkerIconScale(icon?.config.iconScale)) / 2 - 4;
  context.save();
  context.font = `bold ${size}px "Noto Serif SC", serif`;
  context.textAlign = 'center';
  context.textBaseline = 'bottom';
  context.lineJoin = 'round';
  context.lineWidth = 3;
  context.strokeStyle = 'rgba(0, 0, 0, 0.9)';
  context.strokeText(text, at.x, bottom);
  context.fillStyle = '#fcd34d';
  context.fillText(text, at.x, bottom);
  context.restore();
}
