import { findNation, nationDisplayName, type Nation } from '../../world/sim/nationTable';
import { remembered } from '../../data/remember';
import { loadLetters } from '../../platform/letters';
import type { City, MapPoint, PreviewWorld, WorldTile } from '../../world/types';
import { buildNationBorderEdges, buildNationBorderPaths } from '../../world-view/borders/borderGeometry';
import { fillCircle, strokeCircle } from '../../world-view/markers/shapes';
import { letterScale } from '../../world-view/names/lettering';
import { getTerrainPresentation } from '../../world-view/surface/terrainPresentation';
import { grow, placeLabel, type Box } from './placeLabel';
import { previewStyle as style, terrainColour } from '../../data/previewMap';

/** What all drawing needs. The map is a square of `side` units, in which a tile has `cell` units. Units grow with the letters. */
interface Sheet {
  readonly context: CanvasRenderingContext2D;
  readonly map: PreviewWorld;
  readonly side: number;
  readonly cell: number;
  /** The nation of each city, by the city's id. Neutral cities have none. */
  readonly nations: ReadonlyMap<string | undefined, Nation>;
}

/** False when the canvas can't be drawn on yet. `width` is in pixels of the page; `weave` is the silk's texture, once it is loaded. */
export function drawWorldSetupPreview(
  canvas: HTMLCanvasElement,
  map: PreviewWorld,
  startCityId: string | undefined,
  width: number,
  pixelRatio: number,
  weave?: HTMLImageElement,
): boolean {
  const context = canvas.getContext('2d');
  const side = width / letterScale();
  if (!(side > 2 * style.padding) || !Number.isFinite(side) || !context) return false;
  const backing = resize(canvas, width, pixelRatio);
  context.setTransform(backing / side, 0, 0, backing / side, 0, 0);
  const nations = new Map(map.cities.flatMap(({ id, faction }) => pairWith(id, findNation(faction))));
  const sheet: Sheet = { context, map, side, cell: (side - 2 * style.padding) / map.size, nations };
  context.fillStyle = style.background;
  context.fillRect(0, 0, side, side);
  drawLand(sheet);
  if (weave) drawWeave(sheet, weave);
  drawBorders(sheet);
  drawPlaces(sheet, startCityId);
  return true;
}

const pairWith = <K, V>(key: K, value: V | undefined): [K, V][] => (value === undefined ? [] : [[key, value]]);

/** Returns the canvas's side in its own pixels. */
function resize(canvas: HTMLCanvasElement, width: number, pixelRatio: number): number {
  const ratio = pixelRatio > 0 && Number.isFinite(pixelRatio) ? Math.min(pixelRatio, style.pixelRatioLimit) : 1;
  const backing = Math.max(1, Math.round(width * ratio));
  if (canvas.width !== backing || canvas.height !== backing) Object.assign(canvas, { width: backing, height: backing });
  Object.assign(canvas.style, { width: `${width}px`, height: `${width}px` });
  return backing;
}

/** The land whose colour a tile gets. Cities and ruins get that of the ground under them. */
const landOf = (tile: WorldTile): string | undefined =>
  tile.type === 'CITY' || tile.type === 'RUINS' ? tile.environment?.groundType : getTerrainPresentation(tile).minimapType;

const shifts = [
  [0, 0],
  [-0.5, -0.5],
  [0.5, -0.5],
  [-0.5, 0.5],
  [0.5, 0.5],
] as const;

/** Draws one pixel for each tile, and enlarges that smoothly. It looks like the washes of colour on the large map. */
function drawLand({ context, map, side, cell, nations }: Sheet): void {
  const land = document.createElement('canvas');
  Object.assign(land, { width: map.size, height: map.size });
  const brush = land.getContext('2d')!;
  const fill = ({ x, y }: WorldTile, colour: string, opacity: number): void => {
    brush.globalAlpha = opacity;
    brush.fillStyle = colour;
    brush.fillRect(x, y, 1, 1);
  };
  for (const tile of map.tiles) {
    fill(tile, terrainColour(landOf(tile)), 1);
    const nation = nations.get(tile.territoryCityId);
    if (nation) fill(tile, nation.color, style.territoryOpacity);
  }
  const width = side - 2 * style.padding;
  context.save();
  context.beginPath();
  context.rect(style.padding, style.padding, width, width);
  context.clip();
  context.imageSmoothingQuality = 'high';
  // drawn five times, four of them shifted by half a tile, to soften the steps at the edges; these opacities make it the mean of all five
  for (const [index, [right, down]] of shifts.entries()) {
    context.globalAlpha = 1 / (index + 1);
    context.drawImage(land, style.padding + right * cell, style.padding + down * cell, width, width);
  }
  context.restore();
}

/** Draws the silk's texture at the screen's own resolution. */
function drawWeave({ context, side }: Sheet, weave: HTMLImageElement): void {
  const threads = context.createPattern(weave, 'repeat');
  const thread = 1 / context.getTransform().a;
  threads?.setTransform(new DOMMatrix([thread, 0, 0, thread, 0, 0]));
  context.fillStyle = threads ?? 'transparent';
  context.fillRect(style.padding, style.padding, side - 2 * style.padding, side - 2 * style.padding);
}

const bordersOf = remembered(({ tiles, cities, size }: PreviewWorld) =>
  buildNationBorderPaths(buildNationBorderEdges(tiles, cities, size)),
);

/** Between two nations, in the colour of one of them. */
function drawBorders({ context, map, cell }: Sheet): void {
  const at = (corner: number): number => style.padding + corner * cell;
  context.globalAlpha = style.borderOpacity;
  context.lineWidth = style.borderWidth;
  context.lineJoin = 'round';
  for (const { countries, points, closed } of bordersOf(map)) {
    const [nation, other] = countries.map(findNation);
    if (!nation || !other) continue;
    context.strokeStyle = nation.color;
    context.beginPath();
    for (const { x, y } of points) context.lineTo(at(x), at(y));
    if (closed) context.closePath();
    context.stroke();
  }
  context.globalAlpha = 1;
}

function drawPlaces(sheet: Sheet, startCityId: string | undefined): void {
  const { context, map, cell, nations } = sheet;
  const start = map.cities.find(({ id }) => id === startCityId);
  const capitals = map.cities.filter(({ id, isNationCapital }) => isNationCapital && nations.has(id));
  const middleOf = ({ x, y }: City): MapPoint => ({
    x: style.padding + (x + 0.5) * cell,
    y: style.padding + (y + 0.5) * cell,
  });
  const radiusOf = (city: City): number => (city === start ? style.startRadius : style.capitalRadius);
  const occupied = [...capitals, ...(start ? [start] : [])].map((city) =>
    grow({ ...middleOf(city), width: 0, height: 0 }, radiusOf(city)),
  );

  for (const capital of capitals) {
    const { x, y } = middleOf(capital);
    fillCircle(context, x, y, style.capitalRadius, nations.get(capital.id)!.color);
    strokeCircle(context, x, y, style.capitalRadius, style.labelOutline, style.capitalOutlineWidth);
  }
  if (start) {
    const { x, y } = middleOf(start);
    fillCircle(context, x, y, style.startRadius, style.startOutline);
    strokeCircle(context, x, y, style.startRadius, style.start, style.startOutlineWidth);
    fillCircle(context, x, y, style.startInnerRadius, style.start);
    const name = capitals.includes(start) ? nameOfCapital(start) : start.name;
    drawLabel(sheet, `落脚·${name}`, style.start, middleOf(start), style.startRadius, occupied);
  }
  for (const capital of capitals) {
    if (capital !== start)
      drawLabel(sheet, nameOfCapital(capital), style.label, middleOf(capital), style.capitalRadius, occupied);
  }
}

const nameOfCapital = ({ faction, name }: City): string => `${nationDisplayName(faction)}·${name}`;

/** Adds the label's place to `occupied`, so that later labels keep clear of it. */
function drawLabel(
  { context, side }: Sheet,
  text: string,
  colour: string,
  anchor: MapPoint,
  radius: number,
  occupied: Box[],
): void {
  loadLetters(style.labelFont, text);
  Object.assign(context, { font: style.labelFont, textAlign: 'left', textBaseline: 'middle', lineJoin: 'round' });
  const size = { width: context.measureText(text).width + 2 * style.labelPadding, height: style.labelHeight };
  const within = { from: style.padding, to: side - style.padding };
  const box = placeLabel(anchor, size, radius + style.labelGap, within, occupied);
  occupied.push(grow(box, style.labelCollisionGap));
  const [x, y] = [box.x + style.labelPadding, box.y + box.height / 2];
  context.strokeStyle = style.labelOutline;
  context.lineWidth = style.labelOutlineWidth;
  context.strokeText(text, x, y);
  context.fillStyle = colour;
  context.fillText(text, x, y);
}
