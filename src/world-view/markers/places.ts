import { clamp } from '../../data/numbers';
import { cityStateSigns } from '../../ui/cityStateSigns';
import { factionLabels } from '../../world/campaign/tables';
import { findNation } from '../../world/sim/nationTable';
import { getStrongholdRaidRadius } from '../../world/stronghold/stronghold';
import type { Stronghold } from '../../world/stronghold/types';
import type { City, CityType } from '../../world/types';
import { clampMarkerIconScale, drawMarkerIcon, findMarkerIcon } from '../art/markerIcons';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import { leastLetterPx, letterSize, letteringHeight, type Lettering } from '../names/lettering';
import { namePlate, nameRanks } from '../names/mapNames';
import { raidPhaseColors } from './raidPhases';
import { fillPolygon, strokeCircle, strokePolygon } from './shapes';

/* The names of cities, and the marks of strongholds. */

interface NameStyle {
  /** Of the letters: their share of a tile, and its bounds. */
  readonly size: readonly [share: number, min: number, max: number];
  readonly color: string;
  readonly prefix: string;
}

const nameStyles: Readonly<Record<CityType, NameStyle>> = {
  CAPITAL: { size: [0.4, 14, 18], color: '#fbbf24', prefix: '★ ' },
  TOWN: { size: [0.33, 13, 16], color: '#e2c89a', prefix: '' },
  VILLAGE: { size: [0.28, 13, 15], color: '#a8b0a0', prefix: '' },
};

/** The prefix and colour that a city's name gets from its owner; neutral cities have none. */
function ownerOf({ faction }: City): { readonly color: string; readonly prefix: string } | undefined {
  const nation = findNation(faction);
  if (nation) return { color: nation.color, prefix: `${nation.name}·` };
  const power = factionLabels.get(faction.toUpperCase());
  return power && power.faction !== 'NEUTRAL' ? { color: power.labelColor, prefix: power.prefix } : undefined;
}

/** The name's lower edge lies at `bottom`; the sign of a special state, such as famine, hangs under it. */
export function nameCity({ tileSize, labelScale, names }: MapFrame, city: City, x: number, bottom: number): void {
  const style = nameStyles[city.type];
  const [share, min, max] = style.size;
  const owner = ownerOf(city);
  const size = letterSize(clamp(share * tileSize, min, max) * labelScale);
  const text = (owner?.prefix ?? '') + style.prefix + city.name;
  const name: Lettering = { text, size, color: owner?.color ?? style.color, ...namePlate };
  const lines = [name];
  const stateSign = cityStateSigns[city.state];
  if (stateSign) {
    const { label, path, color } = stateSign;
    lines.push({ text: label, color, sign: path, size: letterSize(Math.max(leastLetterPx, 0.7 * size)), ...namePlate });
  }
  names.add({
    lines,
    x,
    y: bottom - letteringHeight(name),
    rank: nameRanks[city.type],
    target: city,
    isOverFigures: true,
  });
}

/** The circle within which camps send raids against it. */
export function drawStrongholdRaidRadius({ context, tileSize }: MapFrame, stronghold: Stronghold, { x, y }: ScreenPoint): void {
  if (stronghold.status !== 'ACTIVE') return;
  context.save();
  context.globalAlpha = 0.72;
  context.setLineDash([7, 6]);
  strokeCircle(context, x, y, getStrongholdRaidRadius(stronghold) * tileSize, raidPhaseColors(stronghold).stroke, 1.5);
  context.restore();
}

export function drawStrongholdMarker(frame: MapFrame, stronghold: Stronghold, at: ScreenPoint): void {
  const { context, tileSize, labelScale, icons, names } = frame;
  const { stroke, text } = raidPhaseColors(stronghold);
  const icon = findMarkerIcon(icons, 'STRONGHOLD', tileSize);
  const hasIcon = drawMarkerIcon(context, icon, at, tileSize);
  const size = Math.max(12, 0.48 * tileSize);
  if (!hasIcon) drawFort(frame, stronghold, at, size);
  const height = hasIcon ? (tileSize * clampMarkerIconScale(icon?.config.iconScale)) / 2 : 0.85 * size;
  const name: Lettering = {
    text: stronghold.name,
    color: text,
    size: letterSize(clamp(0.32 * tileSize, 11, 15) * labelScale),
    plate: 'rgba(10, 10, 10, 0.82)',
    plateEdge: stroke,
  };
  names.add({
    lines: [name],
    x: at.x,
    y: at.y - height - letteringHeight(name),
    rank: nameRanks.stronghold,
    target: { x: stronghold.x, y: stronghold.y },
    isOverFigures: true,
  });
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
