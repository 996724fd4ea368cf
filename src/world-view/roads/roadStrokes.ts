import { findWorldTileAt } from '../../data/tileEnvironment';
import type { CityAttachment } from '../../world/cityAttachments';
import {
  boundsOverlap,
  gatePath,
  isPointInBounds,
  segmentEntersBounds,
  worldCitySettings,
  type CityLayout,
} from '../../world/cityFootprints';
import { getRoadConnections, roadDirections } from '../../world/gen/roadTiles';
import type { MapPoint, WorldTile } from '../../world/types';
import { growWindow, type LandPicture } from '../mapFrame';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';

/** A bent line from `start` to `end`, drawn towards `center` on its way; in tile corners. */
export interface RoadStrokeSegment {
  readonly start: MapPoint;
  readonly center: MapPoint;
  readonly end: MapPoint;
}

/** How roads run through a tile: one line from edge to edge, or spokes where they meet and end. */
export function getRoadStrokeSegments(tiles: readonly WorldTile[], mapSize: number, x: number, y: number): RoadStrokeSegment[] {
  const tile = findWorldTileAt(tiles, x, y, mapSize);
  if (tile?.type !== 'ROAD' && tile?.type !== 'CITY') return [];
  const stored = tile.type === 'CITY' ? tile.roadConnections : undefined;
  const connections = stored ? undefined : getRoadConnections(tiles, x, y, mapSize);
  const center = { x: x + 0.5, y: y + 0.5 };
  const edges = roadDirections
    .filter(({ key }) => stored?.includes(key) ?? connections![key])
    .map(({ dx, dy }) => ({ x: center.x + dx / 2, y: center.y + dy / 2 }));
  const [start, end] = edges;
  if (edges.length === 2) return [{ start: start!, center, end: end! }];
  return edges.map((edge) => ({ start: center, center, end: edge }));
}

/** The way around a city may begin outside the picture. */
const reachTiles = 8;

/** Roads around a city turn its corners in a curve of this radius. */
const cornerRadiusTiles = 0.7;

/** From tile corners to map positions, which are whole at the middle of a tile. */
const toMapPoint = ({ x, y }: MapPoint): MapPoint => ({ x: x - 0.5, y: y - 0.5 });

const touches = ({ bounds }: CityLayout, start: MapPoint, center: MapPoint, end: MapPoint): boolean =>
  isPointInBounds(bounds, center) ||
  segmentEntersBounds(start, center, bounds) !== null ||
  segmentEntersBounds(center, end, bounds) !== null;

/**
 * All roads in the picture, stroked at once with the earth of `texture`. Roads to a city go around its walls to its gate, and so do the
 * narrow ways from the buildings outside. False while the texture is missing.
 */
export function drawRoadStrokes(
  { context, startX, startY, endX, endY, tileSize }: LandPicture,
  tiles: readonly WorldTile[],
  mapSize: number,
  texture: HTMLImageElement | undefined,
  layouts: readonly CityLayout[] = [],
  attachments: readonly CityAttachment[] = [],
): boolean {
  const pattern = texture && context.createPattern(texture, 'repeat');
  if (!pattern) return false;

  const near = growWindow({ startX, startY, endX, endY }, reachTiles);
  const window = { left: near.startX, top: near.startY, right: near.endX, bottom: near.endY };
  const cities = layouts.filter(({ bounds }) => boundsOverlap(bounds, window));
  const toX = (x: number): number => (x - startX) * tileSize;
  const toY = (y: number): number => (y - startY) * tileSize;
  const roads = new Path2D();
  const sidePaths = new Path2D();
  const addGatePath = (path: Path2D, from: MapPoint, layout: CityLayout): void => {
    const way = gatePath(from, layout);
    if (way.length === 0) return;
    const threshold = { x: layout.gate.x, y: layout.gate.y - worldCitySettings.gateReachDistance / 2 };
    const [first, ...rest] = [...way, threshold].map(({ x, y }) => ({ x: toX(x + 0.5), y: toY(y + 0.5) }));
    path.moveTo(first!.x, first!.y);
    rest.forEach(({ x, y }, index) => {
      const next = rest[index + 1];
      if (next) path.arcTo(x, y, next.x, next.y, cornerRadiusTiles * tileSize);
      else path.lineTo(x, y);
    });
  };
  const addSegment = ({ start, center, end }: RoadStrokeSegment): void => {
    const ends = [toMapPoint(start), toMapPoint(end)] as const;
    const city = cities.find((layout) => touches(layout, ends[0], toMapPoint(center), ends[1]));
    if (city) {
      for (const point of ends) addGatePath(roads, point, city);
      return;
    }
    roads.moveTo(toX(start.x), toY(start.y));
    roads.quadraticCurveTo(toX(center.x), toY(center.y), toX(end.x), toY(end.y));
  };
  for (let y = Math.max(0, near.startY); y <= Math.min(mapSize - 1, near.endY); y++)
    for (let x = Math.max(0, near.startX); x <= Math.min(mapSize - 1, near.endX); x++)
      for (const segment of getRoadStrokeSegments(tiles, mapSize, x, y)) addSegment(segment);
  for (const { cityId, point } of attachments) {
    const layout = cities.find(({ city }) => city.id === cityId);
    if (layout) addGatePath(sidePaths, point, layout);
  }

  const { roadWidthTiles, roadShoulderTiles, roadShoulderSteps: steps } = settings;
  context.save();
  context.lineCap = 'round';
  context.lineJoin = 'round';
  context.strokeStyle = settings.roadShoulderColor;
  context.globalAlpha = settings.roadShoulderAlpha;
  for (let step = steps; step >= 1; step--) {
    context.lineWidth = (roadWidthTiles + (roadShoulderTiles * step) / steps) * tileSize;
    context.stroke(roads);
  }
  // the texture is fixed to the land, wherever the picture begins
  const scale = (settings.roadTextureTiles * tileSize) / texture.naturalWidth;
  pattern.setTransform(new DOMMatrix([scale, 0, 0, scale, toX(0), toY(0)]));
  context.globalAlpha = 1;
  context.strokeStyle = pattern;
  context.lineWidth = roadWidthTiles * tileSize;
  context.stroke(roads);
  context.lineWidth *= worldCitySettings.attachmentPathWidthMult;
  context.stroke(sidePaths);
  context.restore();
  return true;
}
