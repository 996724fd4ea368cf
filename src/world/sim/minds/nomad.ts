/*
 * Picks the first that applies of chasing the band, going home and wandering; the `aiState` from
 * the last call widens the chase and keeps a return going until home is within `homeReach`.
 */
import { getWorldConfigNumber } from '../../gen/tiles';
import { distanceToBand } from '../foes';
import { distanceBetween, homeOf } from '../places';
import { alertOf, chaseOf, headFor, wander, type Mind } from './mind';

const wanderRadius = getWorldConfigNumber('world_nomad_wander_radius', 15);
const homeReach = 1;
const restBetweenWalks = [5, 15] as const;

/** Wanders far around its home. A hostile one chases the band on sight. */
export const nomadMind: Mind = (entity, around) => {
  const { party } = around;
  const home = homeOf(entity);
  const reach = entity.aiState === 'CHASE' ? Math.max(alertOf(entity, around), chaseOf(entity, around)) : alertOf(entity, around);
  if (entity.faction === 'HOSTILE' && distanceToBand(entity, party) <= reach) return headFor(entity, 'CHASE', party);

  const fromHome = distanceBetween(entity, home);
  const isReturning = entity.aiState === 'RETURN' || entity.aiState === 'FLEE';
  if ((isReturning || fromHome > wanderRadius) && fromHome > homeReach) return headFor(entity, 'RETURN', home);
  // Clears the old target first, since `wander` keeps it while its cooldown runs; so the party
  // rests instead.
  return wander(isReturning ? headFor(entity, 'WANDER', null) : entity, around, wanderRadius, restBetweenWalks);
};
