import { BinaryHeap } from '../../data/binaryHeap';
import { clamp } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import { findWorldTileAt, tileEnvironment } from '../../data/tileEnvironment';
import { distanceBetween } from '../sim/places';
import type { City, WorldTile } from '../types';
import { addRoadConnection, roadDirections } from './roadTiles';
import { getWorldConfigNumber } from './tiles';

export * from './roadTiles';

/* Roads from city to city. They prefer easy ground and roads that are there already. */

type Tiles = readonly WorldTile[];
type Place = Pick<City, 'x' | 'y'>;

const moveCosts: Readonly<Record<string, number>> = {
  MOUNTAIN: 100,
  SWAMP: 8,
  FOREST: 4,
  SNOW: 3,
  DESERT: 3,
  PLAINS: 2,
  ROAD: 1,
  CITY: 1,
};
const IMPASSABLE = 50;
// oxlint-disable-next-line oxc/approx-constant -- a more exact value would move the roads of known seeds
const DIAGONAL = 1.414;

export const worldTerrainMoveCost = (type: string): number => moveCosts[type] ?? 2;

/** Straight steps first: among equally good ways the search takes what it saw first. */
const steps = [
  { dx: 0, dy: -1, length: 1 },
  { dx: 0, dy: 1, length: 1 },
  { dx: -1, dy: 0, length: 1 },
  { dx: 1, dy: 0, length: 1 },
  { dx: -1, dy: -1, length: DIAGONAL },
  { dx: 1, dy: -1, length: DIAGONAL },
  { dx: -1, dy: 1, length: DIAGONAL },
  { dx: 1, dy: 1, length: DIAGONAL },
];

interface Node {
  readonly x: number;
  readonly y: number;
  cost: number;
  estimate: number;
  /** Counts up with every entry of the queue: of equal estimates the older entry is taken first. */
  turn: number;
  from: Node | null;
  isClosed: boolean;
}

/** An entry of the queue. A node that is reached by a better way gets a new one, and its old one is skipped. */
interface Ticket {
  readonly node: Node;
  readonly estimate: number;
  readonly turn: number;
}

const inTurn = (a: Ticket, b: Ticket): number => a.estimate - b.estimate || a.turn - b.turn;

/** From one place to the other, both included. */
export function findRoadPath(start: Place, goal: Place, tiles: Tiles, size: number): Place[] {
  const nodes = new Map<number, Node>();
  const queue = new BinaryHeap<Ticket>(inTurn);
  let turn = 0;
  const enqueue = (node: Node): void => {
    node.turn = turn++;
    queue.push({ node, estimate: node.estimate, turn: node.turn });
  };
  const remaining = (x: number, y: number): number => Math.abs(x - goal.x) + Math.abs(y - goal.y);

  const first = { x: start.x, y: start.y, cost: 0, estimate: remaining(start.x, start.y), turn, from: null, isClosed: false };
  nodes.set(start.y * size + start.x, first);
  enqueue(first);

  let closedCount = 0;
  for (let ticket = queue.pop(); ticket && closedCount <= (size * size) / 2; ticket = queue.pop()) {
    const { node } = ticket;
    if (node.isClosed || node.turn !== ticket.turn) continue;
    if (node.x === goal.x && node.y === goal.y) return traceBack(node);
    node.isClosed = true;
    closedCount++;

    const bettered: Node[] = [];
    const found: Node[] = [];
    for (const { dx, dy, length } of steps) {
      const x = node.x + dx;
      const y = node.y + dy;
      const tile = findWorldTileAt(tiles, x, y, size);
      if (!tile) continue;
      const stepCost = worldTerrainMoveCost(tile.type);
      const known = nodes.get(y * size + x);
      if (stepCost > IMPASSABLE || known?.isClosed) continue;
      const cost = node.cost + stepCost * length;
      if (!known) {
        const next = { x, y, cost, estimate: cost + remaining(x, y), turn, from: node, isClosed: false };
        nodes.set(y * size + x, next);
        found.push(next);
      } else if (cost < known.cost) {
        bettered.push(known);
        known.cost = cost;
        known.from = node;
      }
    }
    bettered.sort(inOldTurn).forEach((next) => {
      next.estimate = next.cost + remaining(next.x, next.y);
      enqueue(next);
    });
    found.forEach(enqueue);
  }
  return staircase(start, goal);
}

const inOldTurn = (a: Node, b: Node): number => a.estimate - b.estimate || a.turn - b.turn;

function traceBack(end: Node): Place[] {
  const path: Place[] = [];
  for (let node: Node | null = end; node; node = node.from) path.push({ x: node.x, y: node.y });
  return path.reverse();
}

/** The road when the search finds none: straight through mountains, first east or west, then north or south. */
function staircase(start: Place, goal: Place): Place[] {
  const path = [{ x: start.x, y: start.y }];
  let { x, y } = start;
  while (x !== goal.x) path.push({ x: (x += Math.sign(goal.x - x)), y });
  while (y !== goal.y) path.push({ x, y: (y += Math.sign(goal.y - y)) });
  return path;
}

/** Changes `tiles` itself. Cities stay cities, and every tile keeps the environment under its road. */
export function paintRoadPath(tiles: WorldTile[], path: readonly Place[], size: number): void {
  for (const { x, y } of path) {
    const tile = tiles[y * size + x]!;
    const environment = tileEnvironment(tile, tiles, size);
    tiles[y * size + x] = { ...tile, type: tile.type === 'CITY' ? 'CITY' : 'ROAD', environment };
  }
  path.slice(1).forEach((to, index) => {
    const from = path[index]!;
    const way = roadDirections.find(({ dx, dy }) => dx === to.x - from.x && dy === to.y - from.y)!;
    const [fromIndex, toIndex] = [from.y * size + from.x, to.y * size + to.x];
    tiles[fromIndex] = addRoadConnection(tiles[fromIndex]!, way.key);
    tiles[toIndex] = addRoadConnection(tiles[toIndex]!, way.opposite);
  });
}

interface Pair {
  readonly from: City;
  readonly to: City;
  readonly distance: number;
}

const pairsByDistance = (cities: readonly City[]): Pair[] =>
  cities
    .flatMap((from, index) => cities.slice(index + 1).map((to) => ({ from, to, distance: distanceBetween(from, to) })))
    .sort((a, b) => a.distance - b.distance);

/** A minimum spanning tree: the shortest pairs that join all cities, in the order in which they are reached. */
function joinAll(pairs: readonly Pair[], first: City, count: number): Pair[] {
  const joined = new Set([first]);
  const tree: Pair[] = [];
  while (joined.size < count) {
    const next = pairs.find(({ from, to }) => joined.has(from) !== joined.has(to))!;
    joined.add(next.from).add(next.to);
    tree.push(next);
  }
  return tree;
}

/** A few of the shorter pairs, so that there is more than one way round. */
function pickExtraRoads(pairs: readonly Pair[], cityCount: number, size: number, random: RandomSource): Pair[] {
  const limit = Math.floor(cityCount / Math.max(1, Math.floor(getWorldConfigNumber('extra_road_divisor', 3))));
  const reach = size * getWorldConfigNumber('extra_road_max_distance_ratio', 0.4);
  const chance = clamp(getWorldConfigNumber('extra_road_chance', 0.5), 0, 1);
  const extra: Pair[] = [];
  for (const pair of pairs) {
    if (extra.length >= limit || pair.distance >= reach) break;
    if (random() < chance) extra.push(pair);
  }
  return extra;
}

export function buildRoadNetwork(tiles: Tiles, cities: readonly City[], size: number, random: RandomSource): Tiles {
  const [first] = cities;
  if (!first || cities.length < 2) return tiles;
  const pairs = pairsByDistance(cities);
  const roads = [...joinAll(pairs, first, cities.length), ...pickExtraRoads(pairs, cities.length, size, random)];
  const land = [...tiles];
  for (const { from, to } of roads) paintRoadPath(land, findRoadPath(from, to, land, size), size);
  return land;
}
