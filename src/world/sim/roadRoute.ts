import { BinaryHeap } from '../../data/binaryHeap';
import { clamp } from '../../data/numbers';
import { findWorldTileAt } from '../../data/tileEnvironment';
import { worldMapSize } from '../gen/tiles';
import type { City, MapPoint, WorldTile } from '../types';
import { clampToTiles, distanceBetween, isRoadOrCityTile, pointAt } from './places';
import { isInSightOfTown } from './towns';

/** Ways along the roads that are there. */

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

/** From tile to tile, and at the end exactly where it should lead. */
export function withRouteEnd(points: readonly MapPoint[], end: MapPoint): MapPoint[] {
  const isEnd = ({ x, y }: MapPoint): boolean => x === end.x && y === end.y;
  const route = points
    .filter(({ x, y }) => Number.isFinite(x) && Number.isFinite(y))
    .map((point) => (isEnd(point) ? point : { x: clampTileIndex(point.x), y: clampTileIndex(point.y) }));
  if (route.length > 0 && isEnd(route.at(-1)!)) route.pop();
  return [...route, { x: end.x, y: end.y }];
}

/** Only where the way turns, and its ends. */
export const simplifyPathCorners = (path: readonly MapPoint[]): MapPoint[] =>
  path.filter(({ x, y }, index) => {
    const [before, after] = [path[index - 1], path[index + 1]];
    return !before || !after || x - before.x !== after.x - x || y - before.y !== after.y - y;
  });

interface Node {
  readonly x: number;
  readonly y: number;
  /** When it was first seen: among equally good tiles the oldest goes on. */
  readonly turn: number;
  cost: number;
  from: Node | null;
}

/** A node with what it was worth when it was queued; a better way queues it again. */
interface Ticket {
  readonly node: Node;
  readonly cost: number;
  readonly estimate: number;
}

const FARTHEST_ROAD = 8;

/** The end of the shortest way by road, with its length. Null where none leads, or only a longer one. */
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

/** Roads go around mountains. Where that makes the way so many times longer, everybody takes the path across. */
const worstDetour = 3;

/** From corner to corner along the road; straight across the land where none leads, or half the world around. */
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

const circle = (centre: MapPoint, radius: number, count: number): MapPoint[] =>
  Array.from({ length: count }, (_, index) => pointAt(centre, (index / count) * 2 * Math.PI, radius));

export const ringPatrolPoints = (x: number, y: number, radius = 6, count = 4): MapPoint[] =>
  circle({ x, y }, radius, count).map((point) => clampToTiles(point));

/** Spread over the lonely roads around; a ring where there are none. */
export function buildRoadPatrolPoints(
  { x, y }: MapPoint,
  { tiles, cities }: { readonly tiles: Tiles; readonly cities: readonly City[] },
  count: number,
  radius: number,
): MapPoint[] {
  const roads = [...roadTilesAround(x, y, tiles, radius)].filter((tile) => !isInSightOfTown(tile, cities));
  if (roads.length === 0) return circle({ x, y }, 5, count).map((point) => clampToTiles(point));
  const step = Math.max(1, Math.floor(roads.length / count));
  return roads
    .filter((_, index) => index % step === 0)
    .slice(0, count)
    .map((tile) => ({ x: tile.x + 0.5, y: tile.y + 0.5 }));
}
