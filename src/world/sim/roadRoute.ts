import { BinaryHeap } from '../../data/binaryHeap';
import { clamp } from '../../data/numbers';
import { findWorldTileAt } from '../../data/tileEnvironment';
import { worldMapSize } from '../gen/tiles';
import type { City, MapPoint, WorldTile } from '../types';
import { clampToTiles, distanceBetween, isRoadOrCityTile, pointAt } from './places';
import { isInSightOfTown } from './towns';

/* Finds ways along existing roads. */

type Tiles = readonly WorldTile[];

const tileAt = (tiles: Tiles, x: number, y: number): WorldTile | undefined => findWorldTileAt(tiles, x, y, worldMapSize);

function* roadTilesAround(x: number, y: number, tiles: Tiles, halfWidth: number): Generator<WorldTile> {
  const [column, row] = [Math.floor(x), Math.floor(y)];
  for (let ty = row - halfWidth; ty <= row + halfWidth; ty++) {
    for (let tx = column - halfWidth; tx <= column + halfWidth; tx++) {
      const tile = tileAt(tiles, tx, ty);
      if (tile && isRoadOrCityTile(tile)) yield tile;
    }
  }
}

export function findNearestRoadTile(
  x: number,
  y: number,
  tiles: Tiles,
  halfWidth: number,
  fits: (tile: MapPoint) => boolean = () => true,
): MapPoint | undefined {
  let nearest: WorldTile | undefined;
  let least = Infinity;
  for (const tile of roadTilesAround(x, y, tiles, halfWidth)) {
    const distance = (tile.x - x) ** 2 + (tile.y - y) ** 2;
    if (distance < least && fits(tile)) [nearest, least] = [tile, distance];
  }
  return nearest && { x: nearest.x, y: nearest.y };
}

const clampTileIndex = (value: number): number => clamp(Math.floor(value), 0, worldMapSize - 1);

/** Moves the points of a route to whole tiles, and lets it end exactly at `end`. */
export function withRouteEnd(points: readonly MapPoint[], end: MapPoint): MapPoint[] {
  const isEnd = ({ x, y }: MapPoint): boolean => x === end.x && y === end.y;
  const route = points
    .filter(({ x, y }) => Number.isFinite(x) && Number.isFinite(y))
    .map((point) => (isEnd(point) ? point : { x: clampTileIndex(point.x), y: clampTileIndex(point.y) }));
  if (route.length > 0 && isEnd(route.at(-1)!)) route.pop();
  return [...route, { x: end.x, y: end.y }];
}

/** Keeps only the two ends and the points at which the way turns. */
export const simplifyPathCorners = (path: readonly MapPoint[]): MapPoint[] =>
  path.filter(({ x, y }, index) => {
    const [before, after] = [path[index - 1], path[index + 1]];
    return !before || !after || x - before.x !== after.x - x || y - before.y !== after.y - y;
  });

interface Node {
  readonly x: number;
  readonly y: number;
  /** The order in which nodes were found: of equally good ones the oldest is taken first. */
  readonly turn: number;
  cost: number;
  from: Node | null;
}

/** An entry of the queue, with the node's cost at that time. A node that is reached by a better way is queued again. */
interface Ticket {
  readonly node: Node;
  readonly cost: number;
  readonly estimate: number;
}

const FARTHEST_ROAD = 8;

/** The last node of the shortest way by road. Null when no road leads there, or only one longer than `longest`. */
function findRoad(from: MapPoint, to: MapPoint, tiles: Tiles, longest: number): Node | null {
  const start = findNearestRoadTile(from.x, from.y, tiles, FARTHEST_ROAD);
  const goal = findNearestRoadTile(to.x, to.y, tiles, FARTHEST_ROAD);
  if (!start || !goal) return null;

  const seen = new Map<number, Node>();
  const queue = new BinaryHeap<Ticket>((a, b) => a.estimate - b.estimate || a.node.turn - b.node.turn);
  const reach = (x: number, y: number, cost: number, cameFrom: Node | null): void => {
    const estimate = cost + Math.hypot(x - goal.x, y - goal.y);
    if (estimate > longest) return;
    const key = y * worldMapSize + x;
    const known = seen.get(key);
    if (known && known.cost <= cost) return;
    const node: Node = known ?? { x, y, turn: seen.size, cost, from: cameFrom };
    node.cost = cost;
    node.from = cameFrom;
    seen.set(key, node);
    queue.push({ node, cost, estimate });
  };

  reach(start.x, start.y, 0, null);
  for (let ticket = queue.pop(); ticket; ticket = queue.pop()) {
    const { node, cost } = ticket;
    if (cost > node.cost) continue;
    if (node.x === goal.x && node.y === goal.y) return node;
    for (let dy = -1; dy <= 1; dy++) {
      for (let dx = -1; dx <= 1; dx++) {
        const [x, y] = [node.x + dx, node.y + dy];
        const isStep = dx !== 0 || dy !== 0;
        if (isStep && isRoadOrCityTile(tileAt(tiles, x, y))) reach(x, y, cost + Math.hypot(dx, dy), node);
      }
    }
  }
  return null;
}

export const roadLength = (from: MapPoint, to: MapPoint, tiles: Tiles, longest = Infinity): number =>
  findRoad(from, to, tiles, longest)?.cost ?? Infinity;

/** When the road is this many times as long as the straight line, parties go straight across the land. */
const worstDetour = 3;

/** The corners of the way by road. Only the destination itself when there is no road, or too long a one. */
export function findRoadRoute(fromX: number, fromY: number, toX: number, toY: number, tiles: Tiles): MapPoint[] {
  const [from, destination] = [
    { x: fromX, y: fromY },
    { x: toX, y: toY },
  ];
  const road = findRoad(from, destination, tiles, worstDetour * distanceBetween(from, destination));
  return road ? withRouteEnd(simplifyPathCorners(traceBack(road)), destination) : [destination];
}

function traceBack(end: Node): MapPoint[] {
  const path: MapPoint[] = [];
  for (let node: Node | null = end; node; node = node.from) path.push({ x: node.x, y: node.y });
  return path.reverse();
}

export const ringPatrolPoints = (x: number, y: number, radius = 6, count = 4): MapPoint[] =>
  Array.from({ length: count }, (_, index) => clampToTiles(pointAt({ x, y }, (index / count) * 2 * Math.PI, radius)));

/** Points spread over the nearby roads that are out of sight of towns. A ring around the place when there are none. */
export function buildRoadPatrolPoints(
  { x, y }: MapPoint,
  { tiles, cities }: { readonly tiles: Tiles; readonly cities: readonly City[] },
  count: number,
  radius: number,
): MapPoint[] {
  const roads = [...roadTilesAround(x, y, tiles, radius)].filter((tile) => !isInSightOfTown(tile, cities));
  if (roads.length === 0) return ringPatrolPoints(x, y, 5, count);
  const step = Math.max(1, Math.floor(roads.length / count));
  return roads
    .filter((_, index) => index % step === 0)
    .slice(0, count)
    .map((tile) => ({ x: tile.x + 0.5, y: tile.y + 0.5 }));
}
