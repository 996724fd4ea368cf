import type { Party } from '../types';
import { changeOpenQuest, dismissContracted, hasPatrolPoint, isNearPatrolPoint, isOpen, resolveEscortArrival } from './contracts';
import { clearTarget, headTo } from './travel';
import { changeParty, type World, type WorldStep } from './world';

/* Where the band goes without new orders: after a party that it follows, or after the caravan that it escorts. */

export const followTarget: WorldStep = (world) => {
  const { trackedEntityId, party, entities, timeScale } = world;
  if (!trackedEntityId || timeScale <= 0) return world;
  const target = entities.find(({ id }) => id === trackedEntityId);
  return target ? changeParty(world, headTo(party, target)) : { ...world, trackedEntityId: null };
};

/** The caravan doesn't wait for the band, so time can't be stopped on the map during an escort. */
export const followEscort: WorldStep = (world) => {
  const { party, entities, cities, timeScale } = world;
  const { activeQuest: quest } = party;
  if (!isOpen(quest, 'ESCORT')) return world;
  const { arrived, destinationCity } = resolveEscortArrival(quest, entities, cities, party.x, party.y);
  if (arrived) return finishEscort(world);
  const leader = entities.find(({ id }) => id === quest.targetEntityId) ?? destinationCity;
  return leader ? { ...world, party: headTo(party, leader), timeScale: timeScale || 1 } : world;
};

/** Caravan and ambushers leave the map. The reward waits in the tavern. */
export function finishEscort(world: World): World {
  const party = clearTarget(changeOpenQuest(world.party, { isCompleted: true }));
  return { ...world, party, entities: dismissContracted(world.entities, party), trackedEntityId: null, timeScale: 0 };
}

function noteArrival(party: Party): Party {
  const { activeQuest: quest } = party;
  const isThere = isOpen(quest, 'PATROL') && !quest.patrolArrived && hasPatrolPoint(quest) && isNearPatrolPoint(quest, party, 0);
  return isThere ? changeOpenQuest(party, { patrolArrived: true }) : party;
}

export const reachPatrol: WorldStep = (world) => changeParty(world, noteArrival(world.party));
