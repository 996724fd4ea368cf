import { clamp } from '../../data/numbers';
import { factionLabels } from '../../world/campaign/tables';
import { findNation } from '../../world/sim/nationTable';
import { getStrongholdRaidRadius } from '../../world/stronghold/stronghold';
import type { Stronghold } from '../../world/stronghold/types';
import type { City, CityState, CityType } from '../../world/types';
import { drawLettering, leastLetterPx, letteringWidth, type Lettering } from '../art/lettering';
import { clampMarkerIconScale, drawMarkerIcon, findMarkerIcon } from '../art/markerIcons';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import { raidPhaseColors } from './raidPhases';
import { fillPolygon, strokeCircle, strokePolygon } from './shapes';

/** The signs of cities and strongholds. */

interface Plate {
  readonly fill: string;
  readonly edge: string;
}

const cityPlate: Plate = { fill: 'rgba(10, 8, 5, 0.75)', edge: 'rgba(180, 140, 80, 0.3)' };

/** Words on a board; their foot lies at `bottom`. */
function drawPlate({ context }: MapFrame, lettering: Lettering, x: number, bottom: number, { fill, edge }: Plate): void {
  const { size } = lettering;
  const width = letteringWidth(lettering) + 12;
  context.beginPath();
  context.roundRect(x - width / 2, bottom - size - 3, width, size + 6, 3);
  context.fillStyle = fill;
  context.fill();
  context.strokeStyle = edge;
  context.lineWidth = 1;
  context.stroke();
  drawLettering(context, lettering, { x, y: bottom - size });
}

interface NameStyle {
  /** Of the letters: their share of a tile, and its bounds. */
  readonly size: readonly [share: number, min: number, max: number];
  readonly color: string;
  readonly prefix: string;
}

const nameStyles: Readonly<Record<CityType, NameStyle>> = {
  CAPITAL: { size: [0.4, 13, 18], color: '#fbbf24', prefix: '★ ' },
  TOWN: { size: [0.33, 11, 15], color: '#e2c89a', prefix: '' },
  VILLAGE: { size: [0.28, 11, 13], color: '#a8b0a0', prefix: '' },
};

const stateBadges: Readonly<Partial<Record<CityState, readonly [text: string, color: string]>>> = {
  WAR: ['战火', '#ef4444'],
  FAMINE: ['饥荒', '#eab308'],
  PROSPEROUS: ['繁荣', '#22c55e'],
};

/** Whose city it is, before its name and in its colour; neutral cities are nobody's. */
function ownerOf({ faction }: City): { readonly color: string; readonly prefix: string } | undefined {
  const nation = findNation(faction);
  if (nation) return { color: nation.color, prefix: `${nation.name}·` };
  const power = factionLabels.get(faction.toUpperCase());
  return power && power.faction !== 'NEUTRAL' ? { color: power.labelColor, prefix: power.prefix } : undefined;
}

/** The name's foot lies 4 pixels above `bottom`. */
export function drawCityNamePlate(frame: MapFrame, city: City, x: number, bottom: number): void {
  const { tileSize, labelScale } = frame;
  const {
    size: [share, min, max],
    color,
    prefix,
  } = nameStyles[city.type];
  const owner = ownerOf(city);
  const size = clamp(share * tileSize, min, max) * labelScale;
  const foot = bottom - 4;
  const lettering = { text: (owner?.prefix ?? '') + prefix + city.name, size, color: owner?.color ?? color };
  drawPlate(frame, lettering, x, foot, cityPlate);
  const state = stateBadges[city.state];
  if (!state) return;
  const [text, tone] = state;
  const badgeSize = Math.max(leastLetterPx, 0.7 * size);
  drawPlate(frame, { text, color: tone, size: badgeSize }, x, foot + 6 + badgeSize, cityPlate);
}

/** Where its raiders come from; only while it stands. */
export function drawStrongholdRaidRadius({ context, tileSize }: MapFrame, stronghold: Stronghold, { x, y }: ScreenPoint): void {
  if (stronghold.status !== 'ACTIVE') return;
  context.save();
  context.globalAlpha = 0.72;
  context.setLineDash([7, 6]);
  strokeCircle(context, x, y, getStrongholdRaidRadius(stronghold) * tileSize, raidPhaseColors(stronghold).stroke, 1.5);
  context.restore();
}

export function drawStrongholdMarker(frame: MapFrame, stronghold: Stronghold, at: ScreenPoint): void {
  const { context, tileSize, labelScale, icons } = frame;
  const { stroke, text } = raidPhaseColors(stronghold);
  const icon = findMarkerIcon(icons, 'STRONGHOLD', tileSize);
  const hasIcon = drawMarkerIcon(context, icon, at, tileSize);
  const size = Math.max(12, 0.48 * tileSize);
  if (!hasIcon) drawFort(frame, stronghold, at, size);
  const height = hasIcon ? (tileSize * clampMarkerIconScale(icon?.config.iconScale)) / 2 : 0.85 * size;
  const lettering = { text: stronghold.name, color: text, size: clamp(0.32 * tileSize, 11, 15) * labelScale };
  drawPlate(frame, lettering, at.x, at.y - height, { fill: 'rgba(10, 10, 10, 0.82)', edge: stroke });
}

function drawFort({ context }: MapFrame, stronghold: Stronghold, { x, y }: ScreenPoint, size: number): void {
  const { fill, stroke, text, glow } = raidPhaseColors(stronghold);
  const walls = [
    [0, -0.65],
    [0.65, -0.2],
    [0.48, 0.55],
    [-0.48, 0.55],
    [-0.65, -0.2],
  ].map(([right, down]) => [x + right! * size, y + down! * size] as const);
  context.save();
  context.shadowColor = glow;
  context.shadowBlur = 10;
  fillPolygon(context, walls, fill);
  strokePolygon(context, walls, stroke, 2);
  context.restore();
  context.fillStyle = text;
  for (const [left, top, height] of [
    [-0.28, -0.05, 0.38],
    [-0.04, -0.18, 0.51],
    [0.2, -0.05, 0.38],
  ] as const)
    context.fillRect(x + left * size, y + top * size, 0.18 * size, height * size);
}
