import { findWorldTileAt } from '../../data/tileEnvironment';
import { isRoadOrCityTile } from '../sim/places';
import type { RoadDirection, WorldTile } from '../types';

/* In which directions roads leave a tile. */

type Tiles = readonly WorldTile[];

interface Compass {
  readonly key: RoadDirection;
  readonly opposite: RoadDirection;
  readonly dx: number;
  readonly dy: number;
}

/** Clockwise: every list of directions keeps this order. */
export const roadDirections: readonly Compass[] = [
  { key: 'north', opposite: 'south', dx: 0, dy: -1 },
  { key: 'northEast', opposite: 'southWest', dx: 1, dy: -1 },
  { key: 'east', opposite: 'west', dx: 1, dy: 0 },
  { key: 'southEast', opposite: 'northWest', dx: 1, dy: 1 },
  { key: 'south', opposite: 'north', dx: 0, dy: 1 },
  { key: 'southWest', opposite: 'northEast', dx: -1, dy: 1 },
  { key: 'west', opposite: 'east', dx: -1, dy: 0 },
  { key: 'northWest', opposite: 'southEast', dx: -1, dy: -1 },
];

const isStraight = ({ dx, dy }: Compass): boolean => dx === 0 || dy === 0;

/** In eighths of a turn, from 0 to 4. */
function separation(a: Compass, b: Compass): number {
  const steps = Math.abs(roadDirections.indexOf(a) - roadDirections.indexOf(b));
  return Math.min(steps, 8 - steps);
}

export const sortDirectionKeys = (keys: Iterable<RoadDirection>): RoadDirection[] => {
  const wanted = new Set(keys);
  return roadDirections.map(({ key }) => key).filter((key) => wanted.has(key));
};

export const addRoadConnection = (tile: WorldTile, key: RoadDirection): WorldTile =>
  tile.roadConnections?.includes(key)
    ? tile
    : { ...tile, roadConnections: sortDirectionKeys([...(tile.roadConnections ?? []), key]) };

/** The pair that bends least; of equals the first. */
function straightestPair(ways: readonly Compass[]): readonly Compass[] {
  const pairs = ways.flatMap((from, index) => ways.slice(index + 1).map((to) => [from, to] as const));
  return pairs.reduce((best, pair) => (separation(...pair) > separation(...best) ? pair : best));
}

/** Guesses the directions of a road from the paved tiles around it. Diagonal ones count only where straight ones are missing. */
export function inferRoadConnections(tiles: Tiles, x: number, y: number, size: number): RoadDirection[] {
  const paved = roadDirections.filter(({ dx, dy }) => isRoadOrCityTile(findWorldTileAt(tiles, x + dx, y + dy, size)));
  const straight = paved.filter(isStraight);
  const diagonal = paved.filter((way) => !isStraight(way));
  return sortDirectionKeys(chooseWays(straight, diagonal).map(({ key }) => key));
}

function chooseWays(straight: readonly Compass[], diagonal: readonly Compass[]): readonly Compass[] {
  const [only] = straight;
  if (straight.length >= 2) return straight;
  if (!only) return diagonal.length <= 2 ? diagonal : straightestPair(diagonal);
  const [widest] = diagonal.toSorted((a, b) => separation(b, only) - separation(a, only));
  return widest ? [only, widest] : [only];
}

export type RoadConnections = Readonly<Record<RoadDirection, boolean>>;

/** For drawing. Only roads use their stored directions; those of a city are guessed from the tiles around it. */
export function getRoadConnections(tiles: Tiles, x: number, y: number, size: number): RoadConnections {
  const tile = findWorldTileAt(tiles, x, y, size);
  const stored = tile?.type === 'ROAD' ? tile.roadConnections : undefined;
  const ways = stored ?? inferRoadConnections(tiles, x, y, size);
  return Object.fromEntries(roadDirections.map(({ key }) => [key, ways.includes(key)])) as RoadConnections;
}

/** Gives the roads of old saves their directions, where both ends agree. */
export function migrateRoadConnections(tiles: Tiles, size: number): Tiles {
  const needsWays = (tile: WorldTile): boolean => tile.type === 'ROAD' && !Array.isArray(tile.roadConnections);
  const inferred = new Map(
    tiles.filter(needsWays).map((tile) => [tile, inferRoadConnections(tiles, tile.x, tile.y, size)] as const),
  );
  if (inferred.size === 0) return tiles;

  const isAnswered = (tile: WorldTile, { key, opposite, dx, dy }: Compass): boolean => {
    if (!inferred.get(tile)!.includes(key)) return false;
    const neighbour = findWorldTileAt(tiles, tile.x + dx, tile.y + dy, size);
    if (neighbour?.type !== 'ROAD') return neighbour?.type === 'CITY';
    return (neighbour.roadConnections ?? inferred.get(neighbour))?.includes(opposite) ?? false;
  };
  return tiles.map((tile) =>
    inferred.has(tile)
      ? { ...tile, roadConnections: roadDirections.filter((way) => isAnswered(tile, way)).map(({ key }) => key) }
      : tile,
  );
}
