import type { WorldEntity } from '../../types';
import { homeOf } from '../places';
import { alertOf, chaseOf, headFor, nearestWithin, neighboursOf, walkPatrol, type Mind } from './mind';

const patrolReach = 0.5;

/** Guards patrol around their stronghold, and go to meet the armies that march on it. */
export const garrisonMind: Mind = (entity, around) => {
  const raiders = neighboursOf(entity, around).filter(
    ({ strongholdAction, strongholdId, strongholdRaidPhase }) =>
      strongholdAction === 'RAID_ASSAULT' && strongholdId === entity.strongholdId && strongholdRaidPhase !== 'RAIDING',
  );
  const raider = nearestWithin(raiders, entity, Math.max(chaseOf(entity, around), alertOf(entity, around)));
  if (raider) return headFor(entity, 'CHASE', raider, { targetEntityId: raider.id });
  const calm = { ...entity, targetEntityId: undefined };
  return calm.patrolPoints?.length ? walkPatrol(calm, calm.patrolPoints, patrolReach) : headFor(calm, 'RETURN', homeOf(calm));
};

/** A raid army marches where the raid sends it, and stands while it loots. */
export const raidMind: Mind = (entity) =>
  entity.strongholdRaidPhase === 'RAIDING' ? standStill(entity) : { ...entity, aiState: 'TRAVEL' };

export const standStill = (entity: WorldEntity): WorldEntity =>
  entity.aiState === 'IDLE' && entity.targetX == null && entity.targetY == null ? entity : headFor(entity, 'IDLE', null);
