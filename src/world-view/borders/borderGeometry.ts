/*
 * Turns the ownership of tiles into border lines. Tiles that touch and belong to cities of
 * different factions yield edges; edges of the same two powers are chained into open lines or
 * rings, which are then simplified, resampled and rounded. `getNationBorderGeometry` runs these
 * steps and keeps a result in `last`, to hand back the same object while ownership stays as it
 * was. `tiles` must be listed row by row, `size` to a row.
 */
import { remembered } from '../../data/remember';
import type { City, MapPoint, WorldTile } from '../../world/types';
import { nationBorderSettings as settings } from './borderSettings';
import { cutCorners, dashPolyline, resample, simplifyPolyline, simplifyRing, type Polyline } from './polylines';

/* Where the lands of two powers meet, in tile corners. */

export interface NationBorderEdge {
  /** Seen from `a` towards `b`, the first of `countries` lies on the right. */
  readonly a: MapPoint;
  readonly b: MapPoint;
  readonly countries: readonly [string, string];
  /** The two tiles, by their places in the list. */
  readonly tile: number;
  /**
   * Lies to the right of `tile` or below it. `countries` is sorted by name, so its first needn't
   * be the owner of `tile`.
   */
  readonly neighbor: number;
}

export interface NationBorderPath {
  readonly countries: readonly [string, string];
  readonly points: Polyline;
  /** Its last point is joined to its first. */
  readonly closed: boolean;
  readonly bounds: { readonly minX: number; readonly maxX: number; readonly minY: number; readonly maxY: number };
}

export interface NationBorderGeometry {
  readonly size: number;
  readonly edges: readonly NationBorderEdge[];
  readonly paths: readonly NationBorderPath[];
}

export function buildNationBorderEdges(tiles: readonly WorldTile[], cities: readonly City[], size: number): NationBorderEdge[] {
  const factions = new Map(cities.map(({ id, faction }) => [id, faction]));
  const owners = tiles.map(({ territoryCityId }) => factions.get(territoryCityId ?? ''));
  const edges: NationBorderEdge[] = [];
  const meet = (tile: number, neighbor: number, a: MapPoint, b: MapPoint): void => {
    const [own, other] = [owners[tile], owners[neighbor]];
    // No line towards land without an owner, nor inside one power's land.
    if (!own || !other || own === other) return;
    // Swapping the ends along with the names keeps the first country on the right, so all edges
    // between two powers can be joined end to start.
    edges.push(
      own < other ? { a, b, countries: [own, other], tile, neighbor } : { a: b, b: a, countries: [other, own], tile, neighbor },
    );
  };
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      const place = y * size + x;
      const corner = { x: x + 1, y: y + 1 };
      // Looking only right and down meets each shared side once. The test keeps rows apart: at
      // size 4, places 3 and 4 follow each other in the list but don't touch.
      if (x + 1 < size) meet(place, place + 1, { x: x + 1, y }, corner);
      if (y + 1 < size) meet(place, place + size, corner, { x, y: y + 1 });
    }
  }
  return edges;
}

export const pairKey = (countries: readonly [string, string]): string => countries.join('/');

/** Joins edges, end to start, into paths; every edge belongs to one path. */
export function buildNationBorderPaths(edges: readonly NationBorderEdge[]): NationBorderPath[] {
  // The pair is part of the key, so where three powers meet, a line never goes on along another
  // pair's border.
  const pointKey = ({ countries }: NationBorderEdge, { x, y }: MapPoint): string => `${pairKey(countries)} ${x},${y}`;
  const waiting = new Map<string, NationBorderEdge[]>();
  const arriving = new Set<string>();
  for (const edge of edges) {
    const start = pointKey(edge, edge.a);
    waiting.set(start, [...(waiting.get(start) ?? []), edge]);
    arriving.add(pointKey(edge, edge.b));
  }
  const follow = (first: NationBorderEdge): NationBorderPath => {
    const points = [first.a];
    // `shift` takes the edge out of `waiting`, so none is walked twice and the loop must end.
    for (let edge: NationBorderEdge | undefined = first; edge; edge = waiting.get(pointKey(edge, edge.b))?.shift()) {
      // A ring stops before its first point would be added again; `closed` stands for the last
      // stretch.
      if (edge.b.x === first.a.x && edge.b.y === first.a.y) return describePath(first.countries, points, true);
      points.push(edge.b);
    }
    return describePath(first.countries, points, false);
  };

  const paths: NationBorderPath[] = [];
  // open lines are followed from their first edge; all edges that are left then belong to rings
  const starts = [...waiting.keys()].sort((a, b) => Number(arriving.has(a)) - Number(arriving.has(b)));
  // Begun in its middle, a line of edges 1, 2, 3 would fall into two paths, 2 to 3 and 1. Several
  // edges can start at one corner, hence the inner loop.
  for (const start of starts)
    for (let edge = waiting.get(start)!.shift(); edge; edge = waiting.get(start)!.shift()) paths.push(follow(edge));
  return paths;
}

function describePath(countries: readonly [string, string], corners: Polyline, closed: boolean): NationBorderPath {
  const points = smoothBorderPath(corners, closed);
  const xs = points.map(({ x }) => x);
  const ys = points.map(({ y }) => y);
  const bounds = { minX: Math.min(...xs), maxX: Math.max(...xs), minY: Math.min(...ys), maxY: Math.max(...ys) };
  return { countries, points, closed, bounds };
}

export function smoothBorderPath(corners: Polyline, closed: boolean): Polyline {
  const { simplify_tiles, smooth_step_tiles, smooth_passes } = settings;
  const simple = closed ? simplifyRing(corners, simplify_tiles) : simplifyPolyline(corners, simplify_tiles);
  let points = resample(simple, closed, smooth_step_tiles);
  for (let pass = 0; pass < smooth_passes; pass++) points = cutCorners(points, closed);
  return points;
}

export const dashBorderPath: (path: NationBorderPath) => readonly Polyline[] = remembered(({ points, closed }) =>
  dashPolyline(points, closed, settings.dash_tiles, settings.gap_tiles),
);

interface KnownGeometry {
  readonly geometry: NationBorderGeometry;
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
}

let last: KnownGeometry | undefined;

/**
 * Cities are compared place by place, so a new order counts as a change.
 */
const haveSameOwners = (cities: readonly City[], others: readonly City[]): boolean =>
  cities === others ||
  (cities.length === others.length &&
    cities.every(({ id, faction }, index) => id === others[index]!.id && faction === others[index]!.faction));

/**
 * Other changes to a tile don't matter here, since edges depend on the owning city alone.
 */
const haveSameTerritories = (tiles: readonly WorldTile[], others: readonly WorldTile[]): boolean =>
  tiles === others ||
  (tiles.length === others.length &&
    tiles.every((tile, index) => tile === others[index] || tile.territoryCityId === others[index]!.territoryCityId));

/** Worked out anew only when land changes hands. */
export function getNationBorderGeometry(
  tiles: readonly WorldTile[],
  cities: readonly City[],
  size: number,
): NationBorderGeometry {
  // The same array counts as unchanged, so lists must be replaced, not edited in place, for a
  // change to be seen.
  const isKnown = last?.geometry.size === size && haveSameOwners(cities, last.cities) && haveSameTerritories(tiles, last.tiles);
  const edges = isKnown ? [] : buildNationBorderEdges(tiles, cities, size);
  const geometry = isKnown ? last!.geometry : { size, edges, paths: buildNationBorderPaths(edges) };
  // New lists with the old ownership take the place of the remembered ones, so the next call with
  // them is settled by `===` alone.
  if (tiles !== last?.tiles || cities !== last.cities) last = { geometry, tiles, cities };
  return geometry;
}
