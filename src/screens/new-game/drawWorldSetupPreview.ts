import { findNation, nationDisplayName, type Nation } from '../../world/sim/nationTable';
import type { City, MapPoint, PreviewWorld, WorldTile } from '../../world/types';
import { getTerrainPresentation } from '../../world-view/surface/terrainPresentation';
import { grow, placeLabel, type Box } from './placeLabel';
import { previewStyle as style, terrainColour } from '../../data/previewMap';

/** What the canvas is drawn on: a square of so many pixels a side, and where each tile lies in it. */
interface Sheet {
  readonly context: CanvasRenderingContext2D;
  readonly map: PreviewWorld;
  readonly side: number;
  readonly cell: number;
  /** By city; none for cities of no nation. */
  readonly nations: ReadonlyMap<string | undefined, Nation>;
}

/** False when there is nothing to draw it on. */
export function drawWorldSetupPreview(
  canvas: HTMLCanvasElement,
  map: PreviewWorld,
  startCityId: string | undefined,
  side: number,
  pixelRatio: number,
): boolean {
  const context = canvas.getContext('2d');
  if (!(side > 2 * style.padding) || !Number.isFinite(side) || !context) return false;
  scaleTo(canvas, context, side, pixelRatio);
  const nations = new Map(map.cities.flatMap(({ id, faction }) => pairWith(id, findNation(faction))));
  const sheet: Sheet = { context, map, side, cell: (side - 2 * style.padding) / map.size, nations };
  context.fillStyle = style.background;
  context.fillRect(0, 0, side, side);
  drawLand(sheet);
  drawBorders(sheet);
  drawPlaces(sheet, startCityId);
  return true;
}

const pairWith = <K, V>(key: K, value: V | undefined): [K, V][] => (value === undefined ? [] : [[key, value]]);

function scaleTo(canvas: HTMLCanvasElement, context: CanvasRenderingContext2D, side: number, pixelRatio: number): void {
  const ratio = pixelRatio > 0 && Number.isFinite(pixelRatio) ? Math.min(pixelRatio, style.pixelRatioLimit) : 1;
  const backing = Math.max(1, Math.round(side * ratio));
  if (canvas.width !== backing || canvas.height !== backing) Object.assign(canvas, { width: backing, height: backing });
  Object.assign(canvas.style, { width: `${side}px`, height: `${side}px` });
  context.setTransform(backing / side, 0, 0, backing / side, 0, 0);
}

/** What was built on shows the ground beneath. */
const landOf = (tile: WorldTile): string | undefined =>
  tile.type === 'CITY' || tile.type === 'RUINS' ? tile.environment?.groundType : getTerrainPresentation(tile).minimapType;

/** One pixel a tile first, then enlarged: squares of a broken size would leave a grid of seams. */
function drawLand({ context, map, side, nations }: Sheet): void {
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
  context.imageSmoothingEnabled = false;
  context.drawImage(land, style.padding, style.padding, width, width);
}

/** Between two nations, in the colour of the northern or western one. */
function drawBorders({ context, map, cell, nations }: Sheet): void {
  const { tiles, size } = map;
  const nationAt = (x: number, y: number): Nation | undefined =>
    x < size && y < size ? nations.get(tiles[y * size + x]!.territoryCityId) : undefined;
  const at = (tile: number): number => style.padding + tile * cell;
  context.globalAlpha = style.borderOpacity;
  context.lineWidth = style.borderWidth;
  for (const { x, y } of tiles) {
    const own = nationAt(x, y);
    if (!own) continue;
    const edge = (fromX: number, fromY: number, neighbour: Nation | undefined): void => {
      if (!neighbour || neighbour === own) return;
      context.strokeStyle = own.color;
      context.beginPath();
      context.moveTo(at(fromX), at(fromY));
      context.lineTo(at(x + 1), at(y + 1));
      context.stroke();
    };
    edge(x + 1, y, nationAt(x + 1, y));
    edge(x, y + 1, nationAt(x, y + 1));
  }
  context.globalAlpha = 1;
}

function drawPlaces(sheet: Sheet, startCityId: string | undefined): void {
  const { map, cell, nations } = sheet;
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
    const ring = { colour: style.labelOutline, width: style.capitalOutlineWidth };
    drawDisc(sheet, middleOf(capital), style.capitalRadius, nations.get(capital.id)!.color, ring);
  }
  if (start) {
    const ring = { colour: style.start, width: style.startOutlineWidth };
    drawDisc(sheet, middleOf(start), style.startRadius, style.startOutline, ring);
    drawDisc(sheet, middleOf(start), style.startInnerRadius, style.start);
    const name = capitals.includes(start) ? nameOfCapital(start) : start.name;
    drawLabel(sheet, `落脚·${name}`, style.start, middleOf(start), style.startRadius, occupied);
  }
  for (const capital of capitals) {
    if (capital !== start)
      drawLabel(sheet, nameOfCapital(capital), style.label, middleOf(capital), style.capitalRadius, occupied);
  }
}

const nameOfCapital = ({ faction, name }: City): string => `${nationDisplayName(faction)}·${name}`;

function drawDisc(
  { context }: Sheet,
  { x, y }: MapPoint,
  radius: number,
  colour: string,
  ring?: { readonly colour: string; readonly width: number },
): void {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.fillStyle = colour;
  context.fill();
  if (!ring) return;
  context.strokeStyle = ring.colour;
  context.lineWidth = ring.width;
  context.stroke();
}

/** Later labels keep clear of this one. */
function drawLabel(
  { context, side }: Sheet,
  text: string,
  colour: string,
  anchor: MapPoint,
  radius: number,
  occupied: Box[],
): void {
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
