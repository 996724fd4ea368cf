import { BinaryHeap } from '../data/binaryHeap';
import { roadDirections } from '../world/gen/roadTiles';
import { tileAtCell } from '../world/gen/tiles';
import { distanceBetween, isRoadOrCityTile } from '../world/sim/places';
import type { WorldTile } from '../world/types';

/* The roads of the world as places and the ways between them. */

export interface RoadNode {
  readonly key: string;
  readonly tile: WorldTile;
  /** Their keys, in the order of the alphabet. */
  readonly neighbours: readonly string[];
}

export type RoadGraph = ReadonlyMap<string, RoadNode>;

const pointKey = ({ x, y }: WorldTile): string => `${x},${y}`;

/** The tiles that a road leads to. A city is linked to all roads and cities beside it, a road that names no directions to all cities. */
function waysFrom(tile: WorldTile, tiles: readonly WorldTile[], side: number): WorldTile[] {
  const known = tile.type === 'ROAD' && tile.roadConnections?.length ? tile.roadConnections : null;
  return roadDirections.flatMap(({ key, dx, dy }) => {
    const next = tileAtCell(tiles, tile.x + dx, tile.y + dy, side);
    if (!next || !isRoadOrCityTile(next)) return [];
    const isLinked = known ? known.includes(key) : tile.type === 'CITY' || next.type === 'CITY';
    return isLinked ? [next] : [];
  });
}

export function buildRoadGraph(tiles: readonly WorldTile[], side: number): RoadGraph {
  const paved = tiles.filter(isRoadOrCityTile);
  const links = new Map(paved.map((tile) => [pointKey(tile), new Set<string>()]));
  for (const tile of paved) {
    for (const next of waysFrom(tile, tiles, side)) {
      links.get(pointKey(tile))!.add(pointKey(next));
      links.get(pointKey(next))!.add(pointKey(tile));
    }
  }
  return new Map(
    paved.map((tile) => {
      const key = pointKey(tile);
      return [key, { key, tile, neighbours: [...links.get(key)!].sort() }];
    }),
  );
}

export interface RoadRoute {
  /** From the junction to the end, tile by tile. */
  readonly points: readonly WorldTile[];
  readonly distance: number;
}

interface Reached {
  readonly node: RoadNode;
  readonly distance: number;
  readonly from: Reached | null;
}

/** How many tiles a route may be shorter than the least length, or longer than the greatest. */
const slack = { shorter: 1, longer: 2 };

function pathTo(end: Reached): WorldTile[] {
  const points: WorldTile[] = [];
  for (let step: Reached | null = end; step; step = step.from) points.push(step.node.tile);
  return points.reverse();
}

/** The shortest ways that leave the junction by one of its neighbours and are about as long as wished, nearest ends first. */
export function findRoadRoutes(
  graph: RoadGraph,
  junction: RoadNode,
  neighbourKey: string,
  min: number,
  max: number,
): RoadRoute[] {
  const longest = max + slack.longer;
  const start: Reached = { node: junction, distance: 0, from: null };
  const nearest = new Map<string, number>([[junction.key, 0]]);
  const queue = new BinaryHeap<Reached>((a, b) => a.distance - b.distance || (a.node.key < b.node.key ? -1 : 1));
  const reach = (key: string, from: Reached): void => {
    const node = graph.get(key)!;
    const distance = from.distance + distanceBetween(from.node.tile, node.tile);
    if (distance > longest || distance >= (nearest.get(key) ?? Infinity)) return;
    nearest.set(key, distance);
    queue.push({ node, distance, from });
  };

  reach(neighbourKey, start);
  const routes: RoadRoute[] = [];
  for (let reached = queue.pop(); reached; reached = queue.pop()) {
    const { node, distance } = reached;
    if (distance > nearest.get(node.key)!) continue;
    if (distance >= min - slack.shorter) routes.push({ points: pathTo(reached), distance });
    for (const key of node.neighbours) reach(key, reached);
  }
  return routes;
}
