/*
 * Takes losers off the world map in fights that the band can't see. Each step first pairs up
 * winners and losers against the unchanged world, then removes the losers, adds up kills per camp
 * and passes the world from one loss to the next, so that contracts and strongholds feel the
 * consequences. A step without a clash hands back the same world object.
 */
import { interceptStrongholdCaravan, isReturnedStrongholdCaravan } from '../stronghold/caravans';
import type { WorldEntity } from '../types';
import { worldVisionRadius } from './camping';
import { applyCampKills } from './camps';
import { dropQuest, escortDestinationCity, isEscortCaravanAtDestination, isEscortedCaravan, isOpen } from './contracts';
import { buildEntityGrid, entitiesWithinRadius } from './entityGrid';
import { distanceBetween } from './places';
import { isHostileRoamer } from './roamers';
import { isInTown } from './towns';
import { isPausedWithCalendar } from './travel';
import { tellCampaign, type Moment, type World, type WorldStep } from './world';

/* Fights between other parties, out of the band's sight: hostile roamers beat traders, and armies beat roamers. */

const clashDistance = 0.8;

/**
 * Both must be the very objects from the world's entity list, because losers are later removed by
 * identity, not by id.
 */
interface Clash {
  readonly winner: WorldEntity;
  readonly loser: WorldEntity;
}

/** Fights over strongholds are settled by `resolveRaidEngagements`. */
const isRaiding = ({ strongholdAction }: WorldEntity): boolean =>
  strongholdAction === 'RAID_ASSAULT' || strongholdAction === 'GARRISON_GUARD';

/**
 * Only reads the world. The pairs come back in the order in which they were fought, and no party
 * loses twice.
 */
function findClashes(world: World, moment: Moment): Clash[] {
  const { entities, party, cities } = world;
  const { activeQuest: quest } = party;
  // A party exactly at the vision radius already counts as out of sight. Both sides of a clash
  // have to pass this.
  const isOutOfSight = (entity: WorldEntity): boolean => distanceBetween(entity, party) >= worldVisionRadius;
  const roamers = entities.filter((entity) => isHostileRoamer(entity) && isOutOfSight(entity));
  if (roamers.length === 0) return [];

  const destination = escortDestinationCity(quest, cities);
  // An escorted caravan that has reached its destination is spared, or the contract would fail on
  // arrival.
  const isSafe = (trader: WorldEntity): boolean =>
    isReturnedStrongholdCaravan(trader) ||
    isPausedWithCalendar(trader, moment) ||
    isInTown(trader, cities) ||
    (destination !== undefined && isEscortCaravanAtDestination(quest, trader, destination));
  // Without this an army could remove the target of an open hunt or siege before the band gets to
  // it.
  const isLeftToBand = ({ id }: WorldEntity): boolean => isOpen(quest, 'HUNT', 'SIEGE') && quest.targetEntityId === id;

  const grid = buildEntityGrid(entities);
  const clashes: Clash[] = [];
  const fallen = new Set<WorldEntity>();
  const fight = (winner: WorldEntity, loser: WorldEntity): void => {
    fallen.add(loser);
    clashes.push({ winner, loser });
  };
  for (const roamer of roamers) {
    const met = entitiesWithinRadius(grid, roamer, clashDistance).filter((other) => !isRaiding(other) && isOutOfSight(other));
    for (const other of met) {
      // Checked anew for each meeting, since the roamer itself may have just lost. If it meets a
      // trader and then an army, it beats the trader and falls to the army; the other way round,
      // the trader survives.
      if (fallen.has(roamer) || fallen.has(other)) continue;
      if (other.type === 'TRADER') {
        if (!isSafe(other)) fight(roamer, other);
      } else if (other.worldAIType === 'ARMY' && !isLeftToBand(roamer)) fight(other, roamer);
    }
  }
  return clashes;
}

export const clash: WorldStep = (world, moment) => {
  const clashes = findClashes(world, moment);
  if (clashes.length === 0) return world;
  // Counts losses by camp: two beaten roamers with the same camp id make one entry of 2.
  const kills = new Map<string, number>();
  for (const { winner, loser } of clashes) {
    moment.tell({ type: 'clash', winner, loser });
    if (loser.campId) kills.set(loser.campId, (kills.get(loser.campId) ?? 0) + 1);
  }
  const fallen = new Set(clashes.map(({ loser }) => loser));
  const rest = {
    ...world,
    entities: world.entities.filter((entity) => !fallen.has(entity)),
    camps: applyCampKills(world.camps, kills),
  };
  // Each loss builds on the party that the one before left behind, so two caravans lost in one
  // step are both booked.
  return [...fallen].reduce<World>((now, loser) => settleLoss(now, loser, moment), rest);
};

/** If the band escorted the loser, its contract fails. If its stronghold had sent the loser, the caravan is written off. */
function settleLoss(world: World, loser: WorldEntity, moment: Moment): World {
  // The escort is checked first, and a loser that fails the contract isn't also booked as a
  // stronghold caravan. Time stops when the campaign announcement was told, and otherwise keeps
  // its pace.
  const { party, cities } = world;
  const { activeQuest: quest } = party;
  if (isEscortedCaravan(quest, loser)) return { ...world, party: dropQuest(party) };
  if (loser.strongholdAction !== 'CARAVAN') return world;
  const booked = interceptStrongholdCaravan(party, loser, cities);
  const isTold = tellCampaign(moment, booked.announcement);
  return { ...world, party: booked.party, timeScale: isTold ? 0 : world.timeScale };
}
