import { remembered } from '../data/remember';
import { number, readTable, text, type RecordOf } from '../data/table/schema';
import { requireAmounts, settingsTable } from '../data/table/settings';
import { worldMapSize } from './gen/tiles';
import { distanceBetween } from './sim/places';
import type { City, MapPoint } from './types';

/* Cities are several tiles wide. Parties on the map go around them, and enter and leave by the gate in the south. */

const layoutSchema = {
  cityType: text(),
  assetPath: text(),
  widthTiles: number(Number.NaN),
  depthTiles: number(Number.NaN),
  drawWidthTiles: number(Number.NaN),
  /** The point of the picture that stands on the city's tile, as a share of its height. */
  anchorY: number(Number.NaN),
  /** How far south of the middle the gate lies. */
  gateOffsetY: number(Number.NaN),
  labelOffsetY: number(Number.NaN),
};

export type CityLayoutConfig = RecordOf<typeof layoutSchema>;

export const cityLayoutConfigs: ReadonlyMap<string, CityLayoutConfig> = new Map(
  readTable('world_city_layouts', layoutSchema).map((config) => [config.cityType, config]),
);

for (const config of cityLayoutConfigs.values()) {
  const sizes = ['widthTiles', 'depthTiles', 'drawWidthTiles', 'gateOffsetY'] as const;
  const wrong = sizes.find((column) => !(config[column] > 0));
  if (wrong) throw new Error(`world_city_layouts.csv: invalid ${wrong}`);
  if (!Number.isFinite(config.anchorY + config.labelOffsetY)) throw new Error('Invalid city anchor');
}

const complaint = 'world_city_settings.csv: invalid ';
const words = settingsTable('world_city_settings');
const amounts = requireAmounts(
  'world_city_settings',
  [
    'navigationPadding',
    'gateReachDistance',
    'streetHalfWidth',
    'clickPadding',
    'attachmentGap',
    'attachmentSeparation',
    'attachmentRoadClearance',
    'attachmentMaxCount',
    'attachmentLabelMinTilePx',
    'attachmentLabelFontPx',
    'attachmentLabelOutlinePx',
    'attachmentPathWidthMult',
    'attachmentAnchorY',
    'maxPhysicalMoveRatio',
  ],
  complaint,
);
const tooSmall = (['attachmentMaxCount', 'attachmentLabelFontPx', 'maxPhysicalMoveRatio'] as const).find(
  (key) => amounts[key] < 1,
);
if (tooSmall) throw new Error(complaint + tooSmall);

export const worldCitySettings = {
  ...amounts,
  /** When false, cities are single tiles, and every way is straight. */
  enabled: words.readConfigBoolean('enabled', true),
  attachmentLabelsEnabled: words.readConfigBoolean('attachmentLabelsEnabled', false),
  attachmentLabelColor: words.readConfigText('attachmentLabelColor', ''),
  attachmentLabelOutlineColor: words.readConfigText('attachmentLabelOutlineColor', ''),
  get mapSize() {
    return worldMapSize;
  },
};

export interface Bounds {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

export const isPointInBounds = ({ left, right, top, bottom }: Bounds, { x, y }: MapPoint, padding = 0): boolean =>
  x >= left - padding && x <= right + padding && y >= top - padding && y <= bottom + padding;

export const growBounds = ({ left, right, top, bottom }: Bounds, margin: number): Bounds => ({
  left: left - margin,
  right: right + margin,
  top: top - margin,
  bottom: bottom + margin,
});

export const boundsAround = ({ x, y }: MapPoint, width: number, depth: number): Bounds => ({
  left: x - width / 2,
  right: x + width / 2,
  top: y - depth / 2,
  bottom: y + depth / 2,
});

/** Touching is not overlapping. */
export const boundsOverlap = (a: Bounds, b: Bounds): boolean =>
  a.left < b.right && a.right > b.left && a.top < b.bottom && a.bottom > b.top;

export interface CityLayout {
  readonly city: City;
  readonly config: CityLayoutConfig;
  readonly bounds: Bounds;
  readonly gate: MapPoint;
}

function layOut(city: City): CityLayout[] {
  const config = cityLayoutConfigs.get(city.type);
  if (!config) return [];
  const bounds = boundsAround(city, config.widthTiles, config.depthTiles);
  return [{ city, config, bounds, gate: { x: city.x, y: city.y + config.gateOffsetY } }];
}

export const getCityLayouts: (cities: readonly City[]) => readonly CityLayout[] = remembered((cities) =>
  worldCitySettings.enabled ? cities.flatMap(layOut) : [],
);

export const findCityLayoutAt = (
  point: MapPoint,
  layouts: readonly CityLayout[],
  padding = worldCitySettings.clickPadding,
): CityLayout | undefined => layouts.find(({ bounds }) => isPointInBounds(bounds, point, padding));

/** Tolerance in tiles: a way along a wall or past a corner doesn't enter the footprint. */
const footprintEpsilon = 1e-7;

/** Where on the way from one point to the other the footprint begins, from 0 to 1; null when the way misses it. */
export function segmentEntersBounds(from: MapPoint, to: MapPoint, bounds: Bounds): number | null {
  const { left, right, top, bottom } = bounds;
  // A quick check first, because most footprints are far from the way.
  if ((from.x < left && to.x < left) || (from.x > right && to.x > right)) return null;
  if ((from.y < top && to.y < top) || (from.y > bottom && to.y > bottom)) return null;
  let enter = 0;
  let leave = 1;
  for (let axis = 0; axis < 2; axis++) {
    const start = axis === 0 ? from.x : from.y;
    const change = (axis === 0 ? to.x : to.y) - start;
    const low = (axis === 0 ? left : top) + footprintEpsilon;
    const high = (axis === 0 ? right : bottom) - footprintEpsilon;
    if (Math.abs(change) <= footprintEpsilon) {
      if (start < low || start > high) return null;
      continue;
    }
    const [one, other] = [(low - start) / change, (high - start) / change];
    enter = Math.max(enter, Math.min(one, other));
    leave = Math.min(leave, Math.max(one, other));
    if (enter > leave) return null;
  }
  return leave > footprintEpsilon && enter < 1 - footprintEpsilon ? Math.max(0, enter) : null;
}

function cornersAround(bounds: Bounds): MapPoint[] {
  const { left, right, top, bottom } = growBounds(bounds, worldCitySettings.navigationPadding);
  const isOnMap = (value: number): boolean => value >= 0 && value <= worldMapSize - 1;
  return [
    { x: left, y: top },
    { x: right, y: top },
    { x: right, y: bottom },
    { x: left, y: bottom },
  ].filter(({ x, y }) => isOnMap(x) && isOnMap(y));
}

/** The shortest way past one footprint, by its corners: every point after the start. Empty when there is none. */
export function pathAroundFootprint(from: MapPoint, to: MapPoint, bounds: Bounds): MapPoint[] {
  const nodes = [from, ...cornersAround(bounds), to];
  const goal = nodes.length - 1;
  const distances = nodes.map((_, index) => (index === 0 ? 0 : Infinity));
  const cameFrom = new Map<number, number>();
  const open = new Set(nodes.keys());
  while (open.size > 0) {
    const here = [...open].reduce((best, next) => (distances[next]! < distances[best]! ? next : best));
    if (here === goal || distances[here] === Infinity) break;
    open.delete(here);
    for (const next of open) {
      const distance = distances[here]! + distanceBetween(nodes[here]!, nodes[next]!);
      if (distance >= distances[next]! || segmentEntersBounds(nodes[here]!, nodes[next]!, bounds) !== null) continue;
      distances[next] = distance;
      cameFrom.set(next, here);
    }
  }
  if (distances[goal] === Infinity) return [];
  const path: MapPoint[] = [];
  for (let node = goal; node !== 0; node = cameFrom.get(node)!) path.unshift(nodes[node]!);
  return path;
}

/** The way to a city's gate, for drawing roads. Roads may end exactly on a village's fence, so only points inside it have no way. */
export function gatePath(point: MapPoint, { bounds, gate }: CityLayout): MapPoint[] {
  if (isPointInBounds(bounds, point, -footprintEpsilon)) return [];
  return segmentEntersBounds(point, gate, bounds) === null ? [point, gate] : [point, ...pathAroundFootprint(point, gate, bounds)];
}

/** Whether the point lies in the gateway, from which the way leads straight to the city's middle. */
function isInStreet({ x, y }: MapPoint, { bounds, gate }: CityLayout): boolean {
  const { gateReachDistance: reach, streetHalfWidth } = worldCitySettings;
  return Math.abs(x - gate.x) <= streetHalfWidth && y >= bounds.bottom - reach && y <= gate.y + reach;
}

function firstFootprintOnWay(
  from: MapPoint,
  goal: MapPoint,
  layouts: readonly CityLayout[],
  entered: CityLayout | undefined,
): CityLayout | undefined {
  let first: CityLayout | undefined;
  let nearest = Infinity;
  for (const layout of layouts) {
    const entry = layout === entered ? null : segmentEntersBounds(from, goal, layout.bounds);
    if (entry !== null && entry < nearest) [first, nearest] = [layout, entry];
  }
  return first;
}

/** The way around one city may lead into another. No more cities than this stand so close together. */
const mostDetours = 4;

/** Where to head next on the way to the target. */
export function nextFootprintWaypoint(from: MapPoint, target: MapPoint, layouts: readonly CityLayout[]): MapPoint {
  let start: CityLayout | undefined;
  let end: CityLayout | undefined;
  for (const layout of layouts) {
    if (!start && isPointInBounds(layout.bounds, from)) start = layout;
    if (!end && isPointInBounds(layout.bounds, target)) end = layout;
  }
  if (start) return start === end ? target : start.gate;

  const entered = end && isInStreet(from, end) ? end : undefined;
  // from the gateway to the middle first: the straight way to a place behind the front wall leads along that wall
  let goal = entered ? entered.city : end ? end.gate : target;
  for (let detour = 0; detour < mostDetours; detour++) {
    const obstacle = firstFootprintOnWay(from, goal, layouts, entered);
    if (!obstacle) return goal;
    const way = pathAroundFootprint(from, goal, obstacle.bounds);
    const next = way.find((point) => distanceBetween(point, from) > footprintEpsilon);
    if (!next) return from;
    goal = next;
  }
  return goal;
}

/** One step of at most `distance`. It never passes its waypoint. */
export function moveAroundCityFootprints(
  { x, y }: MapPoint,
  target: MapPoint,
  distance: number,
  cities: readonly City[],
): MapPoint {
  const from = { x, y };
  const waypoint = nextFootprintWaypoint(from, target, getCityLayouts(cities));
  const rest = distanceBetween(from, waypoint);
  if (!Number.isFinite(distance) || distance <= 0 || rest <= footprintEpsilon) return from;
  const share = Math.min(1, distance / rest);
  return { x: x + (waypoint.x - x) * share, y: y + (waypoint.y - y) * share };
}
