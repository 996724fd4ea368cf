/*
 * Decides what a bandit party does in one moment, as a chain of states: a chase of the band goes
 * on or is broken off, a return is finished before anything else, and only then does the party
 * look for the band, for traders or for a post. As with armies, a CHASE without `targetEntityId`
 * is after the band, and one with it is after another party. `chaseOrigin` remembers where the
 * party must go back to, and a RETURN is carried on only while it is set.
 */
import { findWorldTileAt } from '../../../data/tileEnvironment';
import { worldMapSize } from '../../gen/tiles';
import type { MapPoint, WorldEntity } from '../../types';
import { distanceToBand } from '../foes';
import { distanceBetween, homeOf, isRoadOrCityTile } from '../places';
import { findNearestRoadTile } from '../roadRoute';
import { isInSightOfTown, isUnderWalls } from '../towns';
import {
  alertOf,
  chaseOf,
  headFor,
  nearestWithin,
  neighboursOf,
  pointOf,
  walkPatrol,
  type Mind,
  type Surroundings,
} from './mind';

/**
 * Must not be less than `worldArrivalEpsilon`, at which movement stops: the party could otherwise
 * stand still just short of its origin and stay in RETURN for good.
 */
const originReach = 0.1;
const patrolReach = 1;
const roadSight = 10;

/** Waits by the road, and chases the band or a caravan. Gives up when it is led too far, or when the caravan reaches a town. */
export const banditMind: Mind = (entity, around) => {
  const { party, cities } = around;
  const home = homeOf(entity);
  const { aiState, targetEntityId } = entity;
  // Infinite while the band can't defend itself, so that it is neither noticed nor chased further.
  const toBand = distanceToBand(entity, party);

  if (aiState === 'CHASE' && !targetEntityId) {
    const origin = entity.chaseOrigin ?? home;
    const leash = chaseOf(entity, around);
    // The leash holds for band and bandits alike, both measured from the origin, as well as for
    // the gap between them.
    const isLedAway = Math.max(toBand, distanceBetween(party, origin), distanceBetween(entity, origin)) > leash;
    return isLedAway
      ? headFor(entity, 'RETURN', origin, { chaseOrigin: origin, lastSeenPlayerPos: undefined })
      : headFor(entity, 'CHASE', party, { chaseOrigin: origin, lastSeenPlayerPos: pointOf(party) });
  }
  // Until the origin is reached the party looks at neither the band nor traders. A fleeing party
  // takes its home as the origin and goes on as a returning one.
  const isReturning = aiState === 'FLEE' || (aiState === 'RETURN' && entity.chaseOrigin !== undefined);
  if (isReturning) {
    const origin = aiState === 'FLEE' ? home : entity.chaseOrigin!;
    if (distanceBetween(entity, origin) > originReach)
      return headFor(entity, 'RETURN', origin, { chaseOrigin: origin, lastSeenPlayerPos: undefined });
  }
  // Once arrived it drops the origin and can look around again within the same moment.
  const calm = isReturning ? headFor(entity, 'PATROL', null, { chaseOrigin: undefined, lastSeenPlayerPos: undefined }) : entity;

  if (toBand <= alertOf(calm, around)) {
    // The new origin is the spot where it noticed the band, not its home. Clearing
    // `targetEntityId` marks the chase as one of the band.
    const hunt = { chaseOrigin: pointOf(calm), lastSeenPlayerPos: pointOf(party), targetEntityId: undefined };
    return headFor(calm, 'CHASE', party, hunt);
  }
  // Traders under the walls leave the list altogether, so they are neither picked as new prey nor
  // followed any longer.
  const prey = neighboursOf(calm, around).filter((other) => other.type !== 'TRADER' || !isUnderWalls(other, cities));
  const traders = prey.filter(({ type }) => type === 'TRADER');
  const trader = nearestWithin(traders, calm, alertOf(calm, around));
  if (trader) {
    const hunt = { targetEntityId: trader.id, chaseOrigin: undefined, lastSeenPlayerPos: undefined };
    return headFor(calm, 'CHASE', trader, hunt);
  }
  // A quarry out of sight is still followed within the chase radius. It needn't be a trader,
  // though new hunts above start with traders only.
  const quarry = prey.find(({ id }) => id === targetEntityId);
  if (quarry && distanceBetween(calm, quarry) <= chaseOf(calm, around)) return headFor(calm, 'CHASE', quarry);
  if (targetEntityId) return patrol({ ...calm, targetEntityId: undefined }, around);
  // Other states, such as AMBUSH, are kept as they are, so an ambusher isn't drawn to the nearest
  // road.
  return calm.aiState === 'PATROL' || calm.aiState === 'IDLE' ? patrol(calm, around) : calm;
};

/**
 * Without patrol points it waits on the nearest road out of sight of towns. If it has come within sight of one, it goes home. The target
 * of a contract always waits at its home.
 */
function patrol(entity: WorldEntity, { tiles, cities }: Surroundings): WorldEntity {
  const { patrolPoints, targetX, targetY, aiState, isQuestTarget } = entity;
  const home = homeOf(entity);
  if (patrolPoints?.length) return walkPatrol({ ...entity, chaseOrigin: undefined }, patrolPoints, patrolReach);
  if (isQuestTarget) return headFor(entity, 'PATROL', home, { chaseOrigin: undefined });
  const isLonely = (place: MapPoint): boolean => !isInSightOfTown(place, cities);
  // A missing coordinate becomes -1, to stand for no post.
  const post = { x: targetX ?? -1, y: targetY ?? -1 };
  // The target counts as a post only in PATROL; after a chase it is merely the last place of the
  // prey.
  const hasPost = aiState === 'PATROL' && isRoadOrCityTile(findWorldTileAt(tiles, post.x, post.y, worldMapSize));
  if (hasPost && isLonely(post)) return entity;
  // Goes home only if home is itself out of sight of towns. Setting `chaseOrigin` makes
  // `banditMind` carry the return on in the next moments.
  if (!isLonely(entity) && isLonely(home)) return headFor(entity, 'RETURN', home, { chaseOrigin: home });
  const road = findNearestRoadTile(entity.x, entity.y, tiles, roadSight, isLonely);
  // Without a lonely road in reach it waits at home.
  return headFor(entity, 'PATROL', road ?? home, { chaseOrigin: undefined });
}
