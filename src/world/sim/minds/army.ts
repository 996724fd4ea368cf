/*
 * Decides what an army does in one moment and returns its record with a new state and target; the
 * movement itself happens elsewhere. The choices are tried in order of urgency: the band if the
 * army is hostile, then roamers, then the way back to its post, and last its patrol. A chase of
 * the band and one of a roamer share the state CHASE and differ only in `targetEntityId`, which is
 * set for roamers alone. Code that starts or ends a chase must keep to this, or the army would
 * follow the wrong rules.
 */
import { getWorldConfigNumber } from '../../gen/tiles';
import type { MapPoint, WorldEntity } from '../../types';
import { isActiveQuestTarget } from '../contracts';
import { distanceToBand } from '../foes';
import { distanceBetween, findCity, homeOf } from '../places';
import { isHostileRoamer } from '../roamers';
import {
  alertOf,
  chaseOf,
  headFor,
  nearestWithin,
  neighboursOf,
  pointOf,
  randomPointInDisc,
  strollFrom,
  walkPatrol,
  type Mind,
  type Surroundings,
} from './mind';

const campSafeRadius = getWorldConfigNumber('world_army_camp_safe_radius', 6);
const cityDefenseRadius = getWorldConfigNumber('world_army_city_defense_radius', 8);
/**
 * A returning army counts as back within this distance of its post, and then patrols again.
 */
const postReach = 2;
const patrolReach = 1;
const patrolRadius = 5;
/** How much farther it follows near its city than elsewhere. */
const homeGroundFactor = 1.5;

/** Patrols, chases hostile roamers that come near it or its city, and attacks the band only when hostile to it. */
export const armyMind: Mind = (entity, around) => {
  const { party, cities } = around;
  const city = findCity(cities, entity.linkedCityId);
  // The centre for patrols and for the limit of a chase: its city, or its home when no city is
  // found.
  const post = city ?? homeOf(entity);
  const encounter = entity.faction === 'HOSTILE' ? faceBand(entity, around) : null;
  if (encounter) return encounter;

  // Without a city no place counts as near it, so the longer reach never applies.
  const isAtCity = (place: MapPoint): boolean => city !== undefined && distanceBetween(place, city) <= cityDefenseRadius;
  /** Armies don't chase roamers that stay by their camp: those are left to the band. */
  const isCampBound = (roamer: WorldEntity): boolean =>
    roamer.campId !== undefined && distanceBetween(roamer, homeOf(roamer)) < campSafeRadius && !isAtCity(roamer);
  const prey = neighboursOf(entity, around).filter(
    (other) => isHostileRoamer(other) && !isActiveQuestTarget(other, party) && !isCampBound(other),
  );

  // Roamers near the city come first, measured from the city and not from the army. Only if there
  // are none does it look within its own sight.
  const found = (city && nearestWithin(prey, city, cityDefenseRadius)) ?? nearestWithin(prey, entity, alertOf(entity, around));
  // With a chase radius of 10 it goes for a roamer near its city from up to 15 tiles away, and for
  // others from up to 10.
  const reach = chaseOf(entity, around) * (found && isAtCity(found) ? homeGroundFactor : 1);
  if (found && distanceBetween(entity, found) <= reach) return headFor(entity, 'CHASE', found, { targetEntityId: found.id });

  // The roamer may have left its sight but still be within the chase radius. The army follows on
  // only while it is itself less than 1.5 chase radii from its post.
  if (entity.aiState === 'CHASE' && entity.targetEntityId) {
    const quarry = prey.find(({ id }) => id === entity.targetEntityId);
    const isWorthIt =
      quarry !== undefined &&
      distanceBetween(entity, quarry) <= chaseOf(entity, around) &&
      distanceBetween(entity, post) < homeGroundFactor * chaseOf(entity, around);
    return isWorthIt ? headFor(entity, 'CHASE', quarry) : headFor(entity, 'RETURN', post, { targetEntityId: undefined });
  }
  if (entity.aiState === 'RETURN' && distanceBetween(entity, post) > postReach) return headFor(entity, 'RETURN', post);
  if (entity.patrolPoints?.length) return walkPatrol(entity, entity.patrolPoints, patrolReach);
  // Without a target its own place stands in, which is at distance 0 and so leads to a new choice
  // below.
  const target = { x: entity.targetX ?? entity.x, y: entity.targetY ?? entity.y };
  // A target left over from a chase, too far from the post, is dropped here.
  const isOnItsWay = distanceBetween(entity, target) >= patrolReach && distanceBetween(target, post) <= patrolRadius;
  // A function, so that no random point is drawn while the old target still holds.
  const next = (): MapPoint => (city ? randomPointInDisc(city, patrolRadius, around) : strollFrom(entity, patrolRadius, around));
  return headFor(entity, 'PATROL', isOnItsWay ? target : next());
};

/** A hostile army chases the band on sight, and goes home when the band has escaped or led it too far. */
function faceBand(entity: WorldEntity, around: Surroundings): WorldEntity | null {
  const { party } = around;
  const { aiState, targetEntityId, raidDisengageUntilDay = 0 } = entity;
  // On its way back it ignores the band, which keeps it from turning round at once after giving
  // up. The same holds for the truce after a raid fight.
  if (aiState === 'RETURN' || party.day < raidDisengageUntilDay) return null;
  const isChasing = aiState === 'CHASE' && !targetEntityId;
  const origin = (isChasing && entity.chaseOrigin) || pointOf(entity);
  const toBand = distanceToBand(entity, party);
  // All three distances must stay within the chase radius: with a radius of 14, a band 3 tiles
  // away is let go once the army is 15 from where it began. A band that can't defend itself is
  // infinitely far, which ends the chase too.
  const farthest = Math.max(toBand, distanceBetween(party, origin), distanceBetween(entity, origin));
  // Starting takes the alert radius, going on takes the chase radius.
  const isOnIt = isChasing ? farthest <= chaseOf(entity, around) : toBand <= alertOf(entity, around);
  if (isOnIt) return headFor(entity, 'CHASE', party, { chaseOrigin: origin, targetEntityId: undefined });
  return isChasing ? headFor(entity, 'RETURN', homeOf(entity), { chaseOrigin: undefined, targetEntityId: undefined }) : null;
}
