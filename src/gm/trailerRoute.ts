/*
 * Searches the map for the junction and the three ways that together score highest. Road tiles
 * become a graph, and its most promising junctions are tried in turn. At each one, two ways are
 * planned along roads and one straight over land, each with a score and an angle. Only
 * combinations whose angles lie far enough apart count, and the best total over the junctions
 * wins. No chance is involved and ties are settled by fixed orders, so equal input gives an equal
 * plan.
 */
import type { GmTrailerRoutePreset } from '../data/presets';
import { biomeForLatitude, tileAtCell } from '../world/gen/tiles';
import { distanceBetween, isRoadOrCityTile } from '../world/sim/places';
import type { Camp, City, MapPoint, WorldTile } from '../world/types';
import { buildRoadGraph, findRoadRoutes, type RoadGraph, type RoadNode, type RoadRoute } from './roadGraph';
import { isNearPath, pointAlongPolyline } from './trailerPath';

/*
 * One junction from which three very different ways leave: along a main road to the cities, through a row of towns, and off the road into
 * the wilds. The same map always has the same one, so that three films can begin at one place.
 */

type Preset = GmTrailerRoutePreset;

export interface TrailerLand {
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly camps: readonly Camp[];
}

export interface TrailerRoutePlan {
  readonly start: MapPoint;
  /** The places to walk to, one after the other. */
  readonly waypoints: readonly MapPoint[];
  /**
   * Higher is better. It can fall below zero, because a length other than the wished one costs
   * points.
   */
  readonly score: number;
}

/**
 * Takes the map to be square: 10000 tiles make a side of 100.
 */
const sideOf = ({ tiles }: TrailerLand): number => Math.sqrt(tiles.length);
/**
 * The middle of the range: 20 and 40 give 30.
 */
const wishedLength = ({ distanceMin, distanceMax }: Preset): number => (distanceMin + distanceMax) / 2;
const biomeOf = ({ y }: MapPoint, land: TrailerLand): string => biomeForLatitude(y, sideOf(land));
const preferredBiomeBonus = 8;

/** In degrees, from the east towards the south. */
const angleBetween = (from: MapPoint, to: MapPoint): number => (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;

/**
 * The smaller way round, from 0 to 180: 350 and 10 differ by 340, which gives 20.
 */
function angleApart(one: number, other: number): number {
  const turn = Math.abs(one - other) % 360;
  return Math.min(turn, 360 - turn);
}

// Along a road

const cityBonus: Readonly<Record<City['type'], number>> = { CAPITAL: 5, TOWN: 2, VILLAGE: 0 };

/**
 * Straightness is the direct distance divided by the distance walked, so 1 is a straight line and
 * a detour gives less. Each city near the way adds the preset's weight and its bonus, 5 more for a
 * capital. The biome is judged at the middle tile. With a wished length of 30, a route of 40 loses
 * 2 points.
 */
export function scoreRoadRoute(preset: Preset, { points, distance }: RoadRoute, land: TrailerLand): number {
  const straightness = distance === 0 ? 0 : distanceBetween(points[0]!, points.at(-1)!) / distance;
  const isPreferred = preset.preferredBiomes.includes(biomeOf(points[Math.floor(points.length / 2)]!, land));
  const citiesPassed = land.cities
    .filter((city) => isNearPath(points, city, preset.landmarkRadius))
    .reduce((sum, { type }) => sum + preset.cityWeight + cityBonus[type], 0);
  return (
    straightness * preset.roadWeight +
    citiesPassed +
    (isPreferred ? preferredBiomeBonus : 0) -
    0.2 * Math.abs(distance - wishedLength(preset))
  );
}

/** Whether the way is straight enough up to the first army: for each tile walked it must come 0.7 tiles away from its beginning. */
export function isRouteMarkerReachable(preset: Preset, { points, distance }: RoadRoute): boolean {
  // A distance of 0 also falls back on the default, a quarter of the least length but at least 4:
  // from 24 it is 6.
  const wished = preset.armies[0]?.distance || Math.max(4, 0.25 * preset.distanceMin);
  // A route shorter than the mark is judged by its whole length.
  const marked = Math.min(distance, wished);
  return marked > 0 && distanceBetween(points[0]!, pointAlongPolyline(points, marked).point) >= 0.7 * marked;
}

/**
 * Both ends count as corners because they lack a neighbour. Any other point counts when the step
 * into it differs from the step out of it.
 */
const isCorner = (place: MapPoint, index: number, points: readonly MapPoint[]): boolean => {
  const [before, after] = [points[index - 1], points[index + 1]];
  return !before || !after || place.x - before.x !== after.x - place.x || place.y - before.y !== after.y - place.y;
};

/**
 * Straight runs shrink to their ends: (0,0), (1,0), (2,0), (2,1) becomes a start at (0,0) with
 * waypoints (2,0) and (2,1). Only the coordinates are copied, not the tiles.
 */
const toPlan = ({ points }: RoadRoute, score: number): TrailerRoutePlan => {
  const [start, ...waypoints] = points.filter(isCorner).map(({ x, y }) => ({ x, y }));
  return { start: start!, waypoints, score };
};

// Off the road

function sampleSegment({ targetTerrainTypes }: Preset, land: TrailerLand, start: MapPoint, target: MapPoint) {
  // Samples lie at most half a tile apart, both ends included: a way of 10 tiles has 20 steps and
  // 21 samples. A tile can be counted more than once.
  const steps = Math.max(1, Math.ceil(distanceBetween(start, target) / 0.5));
  const crossed = Array.from({ length: steps + 1 }, (_, step) => step / steps).flatMap((share) => {
    const x = Math.round(start.x + (target.x - start.x) * share);
    const y = Math.round(start.y + (target.y - start.y) * share);
    // A sample outside the map yields nothing and doesn't count in the shares.
    return tileAtCell(land.tiles, x, y, sideOf(land)) ?? [];
  });
  const shareOf = (isCounted: (tile: WorldTile) => boolean): number => crossed.filter(isCounted).length / crossed.length;
  return { road: shareOf(isRoadOrCityTile), wanted: shareOf(({ type }) => targetTerrainTypes.includes(type)) };
}

/** Beside the way, not at one of its ends. */
function isPassed(place: MapPoint, start: MapPoint, target: MapPoint, radius: number): boolean {
  const [dx, dy] = [target.x - start.x, target.y - start.y];
  // The share of the way at which the place lies, 0 at the start and 1 at the target. From (0,0)
  // to (10,0), the place (5,2) gives 50 / 100 = 0.5. Start and target must differ, or this divides
  // by zero.
  const along = ((place.x - start.x) * dx + (place.y - start.y) * dy) / (dx * dx + dy * dy);
  return along >= 0.02 && along <= 0.98 && isNearPath([start, target], place, radius);
}

export function scoreStraightTrailerRoute(
  preset: Preset,
  land: TrailerLand,
  start: MapPoint,
  target: WorldTile,
): TrailerRoutePlan | null {
  const length = distanceBetween(start, target);
  // Two tiles of tolerance, because snapping to the terrain moves the target away from the wished
  // distance.
  if (length < preset.distanceMin - 2 || length > preset.distanceMax + 2) return null;
  const { roadWeight, offRoadWeight, cityWeight, campWeight, landmarkRadius, preferredBiomes, targetTerrainTypes } = preset;
  const { road, wanted } = sampleSegment(preset, land, start, target);
  const countPassed = (places: readonly MapPoint[]): number =>
    places.filter((place) => isPassed(place, start, target, landmarkRadius)).length;
  const halfway = { x: (start.x + target.x) / 2, y: (start.y + target.y) / 2 };
  // The share of road splits the way between two weights: with 0.2 on roads, a road weight of 0
  // and an off-road weight of 10, that makes 8. Wanted ground on half the way adds 0.5 * 10 * 0.4
  // = 2. Destroyed camps bring nothing, and each tile off the wished length costs 0.25.
  const score =
    road * roadWeight +
    (1 - road) * offRoadWeight +
    wanted * Math.max(roadWeight, offRoadWeight) * 0.4 +
    countPassed(land.cities) * cityWeight +
    countPassed(land.camps.filter(({ destroyed }) => !destroyed)) * campWeight +
    (preferredBiomes.includes(biomeOf(halfway, land)) ? preferredBiomeBonus : 0) +
    (targetTerrainTypes.includes(target.type) ? 6 : 0) -
    0.25 * Math.abs(length - wishedLength(preset));
  return { start, waypoints: [{ x: target.x, y: target.y }], score };
}

/**
 * In tiles to each side, so a square of 9 by 9 is searched.
 */
const snapReach = 4;

/** The nearest ground of the wanted kind. */
function snapToTerrain({ targetTerrainTypes }: Preset, land: TrailerLand, wished: MapPoint): WorldTile | null {
  let nearest: WorldTile | null = null;
  for (let y = wished.y - snapReach; y <= wished.y + snapReach; y++) {
    for (let x = wished.x - snapReach; x <= wished.x + snapReach; x++) {
      const tile = tileAtCell(land.tiles, x, y, sideOf(land));
      // An empty list of terrain types accepts any tile on the map.
      const isWanted = tile && (targetTerrainTypes.length === 0 || targetTerrainTypes.includes(tile.type));
      // Only a strictly nearer tile replaces the one found, so of equals the first in row order
      // stays.
      if (isWanted && (!nearest || distanceBetween(tile, wished) < distanceBetween(nearest, wished))) nearest = tile;
    }
  }
  return nearest;
}

interface Branch {
  /**
   * In degrees, 0 to the east and 90 to the south. Off the road it is the heading that was tried,
   * not the exact direction of the snapped target.
   */
  readonly angle: number;
  readonly plan: TrailerRoutePlan;
}

/**
 * Gives a heading every 22.5 degrees.
 */
const compassPoints = 16;

/**
 * Each heading is followed for the wished length and then snapped to wanted ground. Headings
 * without such ground, or whose target ends up too near or too far, drop out, so the list can be
 * empty.
 */
function planOffRoadBranches(preset: Preset, land: TrailerLand, { x, y }: MapPoint): Branch[] {
  return Array.from({ length: compassPoints }, (_, turn) => (turn * 360) / compassPoints).flatMap((angle) => {
    const heading = (angle * Math.PI) / 180;
    const length = wishedLength(preset);
    const wished = { x: Math.round(x + Math.cos(heading) * length), y: Math.round(y + Math.sin(heading) * length) };
    const target = snapToTerrain(preset, land, wished);
    const plan = target && scoreStraightTrailerRoute(preset, land, { x, y }, target);
    return plan ? [{ angle, plan }] : [];
  });
}

/** The best first; of equals the one farther north, then west. */
function byScore({ plan: one }: Branch, { plan: other }: Branch): number {
  const [a, b] = [one.waypoints[0]!, other.waypoints[0]!];
  return other.score - one.score || a.y - b.y || a.x - b.x;
}

// The junction

/** Only the most promising ones are tried. */
const mostJunctions = 80;
const isCentral = (place: MapPoint, land: TrailerLand): boolean => biomeOf(place, land) === 'CENTRAL_PLAINS';

/**
 * Places with a single neighbour are left out, since two different road ways are needed. Roads
 * come before cities, then more neighbours, then the central biome. The coordinates come last, so
 * the cut doesn't depend on the order of the tiles.
 */
function listJunctions(graph: RoadGraph, land: TrailerLand): RoadNode[] {
  return [...graph.values()]
    .filter(({ neighbours }) => neighbours.length >= 2)
    .sort(
      (a, b) =>
        Number(b.tile.type === 'ROAD') - Number(a.tile.type === 'ROAD') ||
        b.neighbours.length - a.neighbours.length ||
        Number(isCentral(b.tile, land)) - Number(isCentral(a.tile, land)) ||
        a.tile.y - b.tile.y ||
        a.tile.x - b.tile.x,
    )
    .slice(0, mostJunctions);
}

interface RoadBranch extends Branch {
  /**
   * Kept beside the plan because the check of the first army needs the length and each tile, while
   * the plan holds only corners.
   */
  readonly route: RoadRoute;
}

/**
 * Limits the pairs to try: a junction with four neighbours has at most 8 branches per preset, so
 * 64 pairs.
 */
const keptPerWay = 2;

/**
 * The angle is that of the first step, so both routes kept for one neighbour share it. That step
 * exists because a route holds at least the junction and the neighbour.
 */
function planRoadBranches(preset: Preset, graph: RoadGraph, land: TrailerLand, junction: RoadNode): RoadBranch[] {
  const branches = junction.neighbours.flatMap((key) =>
    findRoadRoutes(graph, junction, key, preset.distanceMin, preset.distanceMax)
      .map((route) => ({ route, score: scoreRoadRoute(preset, route, land) }))
      .sort((a, b) => b.score - a.score)
      .slice(0, keptPerWay)
      .map(({ route, score }) => ({
        route,
        angle: angleBetween(route.points[0]!, route.points[1]!),
        plan: toPlan(route, score),
      })),
  );
  const marked = branches.filter(({ route }) => isRouteMarkerReachable(preset, route));
  // If no branch passes the check, the unchecked ones are used, so that the junction isn't lost
  // for that reason alone.
  return marked.length > 0 ? marked : branches;
}

export type TrailerPlans = ReadonlyMap<string, TrailerRoutePlan>;

/** The plans of the first preset of each kind, or null where no junction has room for all three. */
export function planTrailerJunction(presets: readonly Preset[], land: TrailerLand): TrailerPlans | null {
  const [road, corridor, wilds] = (['ROAD_TO_CITY', 'CITY_CORRIDOR', 'OFFROAD_TO_WILDS'] as const).map((kind) =>
    presets.find(({ routeKind }) => routeKind === kind),
  );
  if (!road || !corridor || !wilds) return null;
  const graph = buildRoadGraph(land.tiles, sideOf(land));
  // The stricter of the two presets decides how far the road ways must lie apart.
  const leastAngle = Math.max(road.branchMinAngleDeg, corridor.branchMinAngleDeg);
  let best: { readonly total: number; readonly plans: TrailerPlans } | null = null;

  for (const junction of listJunctions(graph, land)) {
    // Points for the junction itself: four neighbours on a central road tile make 12 + 4 + 6 = 22.
    const place =
      3 * junction.neighbours.length + (junction.tile.type === 'ROAD' ? 4 : 0) + (isCentral(junction.tile, land) ? 6 : 0);
    const corridors = planRoadBranches(corridor, graph, land, junction);
    // Sorted once per junction, so the first branch that fits a pair below is also the best one
    // for it.
    const offRoad = planOffRoadBranches(wilds, land, junction.tile).sort(byScore);
    for (const one of planRoadBranches(road, graph, land, junction)) {
      for (const other of corridors) {
        // Equal angles are refused even when the least angle is 0; otherwise both films could
        // leave by the same neighbour.
        if (one.angle === other.angle || angleApart(one.angle, other.angle) < leastAngle) continue;
        // The way into the wilds must keep its own least angle from both road ways.
        const third = offRoad.find(({ angle }) =>
          [one, other].every((way) => angleApart(angle, way.angle) >= wilds.branchMinAngleDeg),
        );
        if (!third) continue;
        const total = one.plan.score + other.plan.score + third.plan.score + place;
        // An equal total doesn't replace the best, so ties go to the junction that listJunctions
        // puts first.
        if (best && total <= best.total) continue;
        const plans = new Map([
          [road.id, one.plan],
          [corridor.id, other.plan],
          [wilds.id, third.plan],
        ]);
        best = { total, plans };
      }
    }
  }
  return best?.plans ?? null;
}
