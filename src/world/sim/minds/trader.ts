/*
 * Chooses a trader's next target in a fixed order: leading the band's escort contract, running a
 * stronghold's caravan, fleeing, and last trading between cities. The first two return before any
 * threat is looked for, so such caravans don't flee. State passes from call to call in the record:
 * `aiState`, the route, the index of its next point and the linked city. Trading just sets
 * targets, while `followRoute` also yields a position, which escorts and stronghold caravans write
 * into the record.
 */
import { pickWithRng } from '../../../data/random';
import { getCityLayouts, isPointInBounds } from '../../cityFootprints';
import type { City, MapPoint, WorldEntity } from '../../types';
import { escortDestinationCity, isEscortedCaravan } from '../contracts';
import { clampToTiles, distanceBetween, findCity, homeOf, pointAt } from '../places';
import { isHostileRoamer } from '../roamers';
import { findRoadRoute, withRouteEnd } from '../roadRoute';
import { isInTown } from '../towns';
import { alertOf, chaseOf, headFor, nearestWithin, neighboursOf, pointOf, type Mind, type Surroundings } from './mind';

const arrivalEpsilon = 0.1;
const cityReach = 1;
const caravanReach = 0.9;
const routeReach = 0.35;
const flightDistance = 8;
const nextDoor = 2.2;

/** Travels from city to city along the roads, and flees from enemies. Inside a city it waits until they are gone. */
export const traderMind: Mind = (entity, around) => {
  const { party, cities } = around;
  const escortGoal = isEscortedCaravan(party.activeQuest, entity) ? escortDestinationCity(party.activeQuest, cities) : undefined;
  if (escortGoal) return leadEscort(entity, escortGoal, cities);
  if (entity.strongholdAction === 'CARAVAN' && entity.strongholdId) return leadCaravan(entity, around);
  const threat = threatTo(entity, around);
  if (!threat) return trade(entity, around);
  // The band is a threat even inside a town; from roamers a trader in town just stops, with no
  // target.
  return threat !== party && isInTown(entity, cities)
    ? headFor(entity, 'TRAVEL', null)
    : headFor(entity, 'FLEE', fleePoint(entity, threat));
};

/** The nearest enemy from which it must flee. Once it flees, enemies count from farther away. */
function threatTo(entity: WorldEntity, around: Surroundings): MapPoint | undefined {
  const { party } = around;
  const isFleeing = entity.aiState === 'FLEE';
  const watch = isFleeing ? Math.max(alertOf(entity, around), chaseOf(entity, around)) : alertOf(entity, around);
  const isAtOdds = entity.nationId !== undefined && entity.faction === 'HOSTILE';
  // Comes before the roamers, so a band in range is the threat even if a roamer is nearer.
  // `traderMind` compares the result with `party`, so it must be the same object.
  if (isAtOdds && distanceBetween(entity, party) <= (isFleeing ? chaseOf(entity, around) : alertOf(entity, around))) return party;
  return nearestWithin(neighboursOf(entity, around).filter(isHostileRoamer), entity, watch);
}

export function fleePoint(entity: MapPoint, threat: MapPoint): MapPoint {
  if (distanceBetween(entity, threat) < 0.01) return pointOf(entity);
  return clampToTiles(pointAt(entity, Math.atan2(entity.y - threat.y, entity.x - threat.x), flightDistance));
}

function trade(entity: WorldEntity, { cities, tiles, rng }: Surroundings): WorldEntity {
  const elsewhere = (cityId: string | undefined): City | undefined =>
    pickWithRng(
      cities.filter(({ id }) => id !== cityId),
      rng,
    );
  const bound = findCity(cities, entity.destinationCityId);
  const hasArrived = bound !== undefined && distanceBetween(entity, bound) < cityReach;
  // On arrival the city reached becomes the linked one at once, so that the pick below leaves it
  // out.
  const linkedCityId = hasArrived ? bound.id : entity.linkedCityId;
  // the enemy may stay on that road for weeks, so a trader who has fled takes another city
  const hasFled = entity.aiState === 'FLEE';
  const destination = hasArrived || hasFled || !bound ? elsewhere(linkedCityId) : bound;
  if (!destination) return headFor(entity, 'TRAVEL', null, { linkedCityId });

  const isAstray = hasFled || destination !== bound;
  const route =
    !isAstray && isRouteTo(entity.escortRoute, destination) ? entity.escortRoute! : routeTo(entity, destination, tiles);
  // The stored index counts only for the stored array; a new route starts at 0. Keeping that array
  // also lets `headFor` find it unchanged, as it compares by identity.
  const escortRouteIndex = passPoints(entity, route, route === entity.escortRoute ? (entity.escortRouteIndex ?? 0) : 0, cities);
  return headFor(entity, 'TRAVEL', route[escortRouteIndex]!, {
    linkedCityId,
    destinationCityId: destination.id,
    escortRoute: route,
    escortRouteIndex,
  });
}

function isRouteTo(route: readonly MapPoint[] | undefined, { x, y }: City): boolean {
  const end = route?.at(-1);
  return end?.x === x && end.y === y;
}

const routeTo = (entity: WorldEntity, { x, y }: City, tiles: Surroundings['tiles']): readonly MapPoint[] =>
  distanceBetween(entity, { x, y }) < nextDoor ? [{ x, y }] : findRoadRoute(entity.x, entity.y, x, y, tiles);

/** Skips the points that it has reached, and those inside cities, because it goes around them. */
function passPoints(entity: WorldEntity, route: readonly MapPoint[], start: number, cities: readonly City[]): number {
  // The last point is never passed, so a route with points gives a valid index: of 5 points, a
  // stored index of 7 becomes 4. The end of the route thus stays a target even inside a city's
  // bounds.
  let index = Math.min(Math.max(0, start), route.length - 1);
  while (index < route.length - 1) {
    const point = route[index]!;
    const isPassed = distanceBetween(entity, point) <= arrivalEpsilon;
    if (!isPassed && !getCityLayouts(cities).some(({ bounds }) => isPointInBounds(bounds, point))) break;
    index++;
  }
  return index;
}

interface Progress {
  readonly position: MapPoint;
  readonly index: number;
}

/** Puts a caravan exactly on each corner that it reaches, so that the band can follow it. */
function followRoute(entity: WorldEntity, route: readonly MapPoint[], cities: readonly City[]): Progress {
  // A city around the caravan is left out, else the points on its own way out of that city would
  // be skipped.
  const otherCities = getCityLayouts(cities).filter(({ bounds }) => !isPointInBounds(bounds, entity));
  let position = pointOf(entity);
  let index = Math.min(Math.max(0, entity.escortRouteIndex ?? 0), route.length);
  for (; index < route.length; index++) {
    const point = route[index]!;
    const isInCity = index < route.length - 1 && otherCities.some(({ bounds }) => isPointInBounds(bounds, point));
    if (isInCity) continue;
    // Measured from the last corner taken, so one call can take several: from (0, 0) with points
    // at x = 0.3, 0.6 and 2 it ends at 0.6 with index 2. An index equal to the length means that
    // the route is used up.
    if (distanceBetween(position, point) > routeReach) break;
    position = pointOf(point);
  }
  return { position, index };
}

function leadEscort(entity: WorldEntity, goal: City, cities: readonly City[]): WorldEntity {
  const route = withRouteEnd(entity.escortRoute ?? [], goal);
  const { position, index } = followRoute(entity, route, cities);
  // The linked city is set on arrival, so later calls end here too and hold the caravan at the
  // goal.
  const hasArrived = entity.linkedCityId === goal.id || distanceBetween(entity, goal) <= caravanReach || index >= route.length;
  if (hasArrived) {
    const inCity = { ...pointOf(goal), linkedCityId: goal.id, destinationCityId: goal.id, escortRouteIndex: route.length };
    return headFor(entity, 'TRAVEL', goal, inCity);
  }
  return headFor(entity, 'TRAVEL', route[index]!, { ...position, destinationCityId: goal.id, escortRouteIndex: index });
}

/** A stronghold's caravan goes to its city and comes home again. */
function leadCaravan(entity: WorldEntity, { cities }: Surroundings): WorldEntity {
  const city = findCity(cities, entity.destinationCityId);
  if (!city) return headFor(entity, 'TRAVEL', null);
  const home = homeOf(entity);
  const isReturning = entity.strongholdCaravanPhase === 'RETURNING';
  const goal = isReturning ? home : pointOf(city);
  const route = withRouteEnd(entity.escortRoute ?? [], goal);
  const { position, index } = followRoute(entity, route, cities);
  // Within `caravanReach` of the goal counts as there, and so does a used-up route, which would
  // leave no `route[index]` to head for.
  if (distanceBetween(entity, goal) > caravanReach && index < route.length) {
    const strongholdCaravanPhase = isReturning ? 'RETURNING' : 'OUTBOUND';
    const onTheWay = { ...position, escortRoute: route, escortRouteIndex: index, strongholdCaravanPhase } as const;
    return headFor(entity, isReturning ? 'RETURN' : 'TRAVEL', route[index]!, onTheWay);
  }
  if (isReturning) return headFor(entity, 'RETURN', home, { ...home, escortRouteIndex: route.length });
  // The city's own point is dropped, as the caravan stands there now: A, B, city becomes B, A,
  // home. `slice` makes a copy, so `reverse` leaves the stored route alone.
  const wayBack = withRouteEnd(route.slice(0, -1).reverse(), home);
  const turned = { escortRoute: wayBack, escortRouteIndex: 0, strongholdCaravanPhase: 'RETURNING' } as const;
  return headFor(entity, 'RETURN', wayBack[0]!, { ...goal, ...turned });
}
