import { drawMarkerIcon, findMarkerIcon } from '../art/markerIcons';
import type { MapFrame, MapTarget, ScreenPoint } from '../mapFrame';
import { drawLettering, leastLetterPx, letterSize } from '../names/lettering';
import { namePlate, nameRanks } from '../names/mapNames';
import { drawGlow, fillCircle, fillPolygon, strokeCircle, strokeLine } from './shapes';

/* The band itself, and where it is going. */

export function drawPartyMarker({ context, tileSize, labelScale, icons }: MapFrame, at: ScreenPoint): void {
  const { x, y } = at;
  const radius = 0.45 * tileSize;
  drawGlow(context, at, {
    inner: 0.5 * radius,
    outer: 1.5 * radius,
    stops: [
      [0, 'rgba(245, 158, 11, 0.3)'],
      [1, 'rgba(245, 158, 11, 0)'],
    ],
  });
  if (drawMarkerIcon(context, findMarkerIcon(icons, 'PLAYER', tileSize), at, tileSize)) return;
  fillCircle(context, x + 2, y + 2, radius, 'rgba(0, 0, 0, 0.4)');
  fillCircle(context, x, y, radius, '#b45309');
  strokeCircle(context, x, y, radius, '#f59e0b', 3);
  const size = 0.45 * tileSize * labelScale;
  drawLettering(context, { text: '伍', size, color: '#ffffff', outline: 'transparent' }, { x, y: y - size / 2 });
}

/** True when there was a picture of the camp; its glow is there in any case. */
export function drawEncampedMarker({ context, tileSize, clock, icons }: MapFrame, at: ScreenPoint): boolean {
  const pulse = 0.94 + 0.06 * Math.sin(4.2 * clock);
  drawGlow(context, at, {
    inner: 0.08 * tileSize,
    outer: (0.92 + 0.12 * pulse) * tileSize,
    reach: (1.02 + 0.08 * pulse) * tileSize,
    stops: [
      [0, 'rgba(255, 196, 76, 0.3)'],
      [0.48, 'rgba(180, 83, 9, 0.14)'],
      [1, 'rgba(120, 45, 8, 0)'],
    ],
  });
  return drawMarkerIcon(context, findMarkerIcon(icons, 'PLAYER_CAMP', tileSize), at, tileSize, pulse);
}

/** Used when figures are switched off; otherwise the way is drawn by `WorldMapActors.drawPath`. */
export function drawTravelLine({ context, tileSize }: MapFrame, from: ScreenPoint, to: ScreenPoint, color = '#ef4444'): void {
  context.save();
  context.globalAlpha = 0.35;
  drawGlow(context, to, {
    inner: 0,
    outer: 0.6 * tileSize,
    stops: [
      [0, color],
      [1, 'transparent'],
    ],
  });
  context.globalAlpha = 0.62;
  context.setLineDash([8, 6]);
  strokeLine(context, [from.x, from.y], [to.x, to.y], color, 2);
  context.setLineDash([]);
  if (Math.hypot(to.x - from.x, to.y - from.y) > 10) {
    context.globalAlpha = 0.82;
    drawArrowHead(context, from, to, tileSize, color);
  }
  context.globalAlpha = 0.9;
  fillCircle(context, to.x, to.y, 4, color);
  context.globalAlpha = 0.48;
  strokeCircle(context, to.x, to.y, 8, color, 1.5);
  context.restore();
}

function drawArrowHead(
  context: CanvasRenderingContext2D,
  from: ScreenPoint,
  to: ScreenPoint,
  tileSize: number,
  color: string,
): void {
  const angle = Math.atan2(to.y - from.y, to.x - from.x);
  const size = Math.min(10, 0.3 * tileSize);
  const foot = { x: to.x - 0.25 * tileSize * Math.cos(angle), y: to.y - 0.25 * tileSize * Math.sin(angle) };
  const corner = (turn: number, length: number) =>
    [foot.x + length * Math.cos(angle + turn), foot.y + length * Math.sin(angle + turn)] as const;
  fillPolygon(context, [corner(0, size), corner(2.5, 0.6 * size), corner(-2.5, 0.6 * size)], color);
}

/** From the middle of the tile to a place above the figure's head, in tiles. */
const huntLabelHeight = 1.6;

/** Marks the target of the contract: a glow under it and a label above. */
export function drawHuntTargetPulse(
  { context, tileSize, clock, labelScale, names }: MapFrame,
  at: ScreenPoint,
  target: MapTarget,
): void {
  const { x, y } = at;
  const beat = Math.sin(3 * clock);
  const outer = (0.6 + 0.1 * beat) * tileSize;
  drawGlow(context, at, {
    inner: 0.3 * outer,
    outer,
    stops: [
      [0, 'rgba(239, 68, 68, 0)'],
      [0.5, `rgba(239, 68, 68, ${0.15 + 0.1 * beat})`],
      [1, 'rgba(239, 68, 68, 0)'],
    ],
  });
  context.save();
  context.setLineDash([4, 3]);
  strokeCircle(context, x, y, 0.55 * tileSize, `rgba(239, 68, 68, ${0.5 + 0.2 * Math.sin(4 * clock)})`, 2);
  context.restore();
  const size = letterSize(Math.max(leastLetterPx, 0.2 * tileSize) * labelScale);
  names.add({
    lines: [{ text: '⚔ 讨伐目标', size, color: '#ef4444', ...namePlate }],
    x,
    y: y - huntLabelHeight * tileSize - size,
    rank: nameRanks.huntTarget,
    target,
    isOverFigures: true,
  });
}
