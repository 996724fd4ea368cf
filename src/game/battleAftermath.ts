/*
 * Works out what a battle's outcome does to the map, the camps, the cities and the active quest,
 * taking one world and returning the next without touching the store. It does so in two stages
 * whose order matters. When the fight ends, settleWorldAfterBattle parts the band from a raided
 * party and passes a won world through a list of consequences. When the result is closed,
 * closeBattleInWorld deals with stronghold raids, turns in or fails campaign quests and puts
 * guards and targets back, relying on quest progress stored by the first stage. Messages for the
 * player are collected as events, which the caller has to show.
 */
import type { BattleHandOver } from '../combat/result/handOver';
import type { BattleResult } from '../combat/result/types';
import { roamingBossesById } from '../combat/setup/roamingBosses';
import { countDeed } from '../data/ambitionState';
import type { RandomSource } from '../data/random';
import { applyCampaignQuestFailure } from '../world/campaign/campaignContracts';
import { getPatrolKillsRequired } from '../world/gen/contractTables';
import { syncCampGuards } from '../world/sim/camps';
import { completeQuest } from '../world/sim/contractRewards';
import {
  changeOpenQuest,
  dismissContracted,
  dropQuest,
  isOnPatrolGround,
  isOpen,
  isPatrolTargetEntity,
} from '../world/sim/contracts';
import { addMandate, mandateChanges } from '../world/sim/crises';
import { updateCities } from '../world/sim/dailyTick';
import { applyRaidDisengage, withdrawFrom } from '../world/sim/encounters';
import { keepHuntTarget } from '../world/sim/entityStep';
import { getWorldRaidProfile, resolveSiegeCaptureNation } from '../world/sim/nations';
import { clearTarget } from '../world/sim/travel';
import type { World, WorldEvent } from '../world/sim/world';
import { isStrongholdOrFinaleTarget } from '../world/stronghold/defence';
import { defeatRaidArmy, pushPartyAwayFromRaid } from '../world/stronghold/raidFights';
import { clearStaleRaidWarnings } from '../world/stronghold/raids';
import type { City, Party, Quest, WorldEntity } from '../world/types';

/* What the outcome of a battle changes in the world. Trial battles change nothing and never come here. */

type Fought = Pick<BattleHandOver, 'entity' | 'defeatedEntityId' | 'bossId' | 'bossCampId'>;
type Outcome = Pick<BattleResult, 'victory' | 'isRetreat' | 'enemiesKilled' | 'enemiesRouted'>;

/**
 * Both stages branch on this and not on `victory` alone, so a result that is marked as a victory
 * and a retreat is handled like a defeat.
 */
const isWon = ({ victory, isRetreat }: Outcome): boolean => victory && !isRetreat;

/** One thing that a victory leads to. */
type Consequence = (world: World, fought: Fought, result: Outcome) => World;

const gainMandate = (party: Party, gain: number): Party => ({
  ...party,
  crisisManager: addMandate(party.crisisManager, gain),
});

const banishBoss: Consequence = (world, { bossId }) => {
  const boss = roamingBossesById.get(bossId);
  if (!boss) return world;
  // Counted in whole days: on day 8.5 with a cooldown of 3, the stored day is 11. A negative
  // cooldown counts as 0, so the day is never earlier than today.
  const returnDay = Math.floor(world.party.day) + Math.max(0, boss.cooldownDays);
  return { ...world, bossRespawnCooldowns: { ...world.bossRespawnCooldowns, [bossId]: returnDay } };
};

/** Destroys the camp whose guard was beaten, and removes contracts against it. */
const destroyBeatenCamp: Consequence = (world, { entity }) => {
  // The flag decides, not the campId: a party that merely carries a camp's id leaves the camp
  // standing when it is beaten.
  const campId = entity?.isCampGuard ? entity.campId : undefined;
  if (!campId) return world;
  const lastSpawnDay = Math.floor(world.party.day);
  // This covers contracts still on offer in the cities. The band's active quest isn't touched
  // here; advanceQuest deals with it.
  const withoutIt = (quests: readonly Quest[]): readonly Quest[] => quests.filter(({ targetCampId }) => targetCampId !== campId);
  return {
    ...world,
    camps: world.camps.map((camp) => (camp.id === campId ? { ...camp, destroyed: true, lastSpawnDay } : camp)),
    cities: world.cities.map((city) => ({ ...city, quests: withoutIt(city.quests) })),
    party: countDeed(world.party, 'campsDestroyed'),
  };
};

/** A boss camp fills again, but only its first fall is counted and raises the mandate. */
const clearBossCamp: Consequence = (world, { bossCampId }) => {
  const camp = world.camps.find(({ id }) => id === bossCampId);
  if (!camp) return world;
  const cleared = {
    ...camp,
    currentAlive: 0,
    cleared: true,
    destroyed: false,
    lastSpawnDay: Math.floor(world.party.day),
    clearRewardClaimed: true,
  };
  // `camp` is still the record from before this victory, so its clearRewardClaimed tells whether
  // an earlier fall was rewarded, although `cleared` has just set it.
  const { party } = world;
  return {
    ...world,
    camps: world.camps.with(world.camps.indexOf(camp), cleared),
    party: camp.clearRewardClaimed ? party : gainMandate(countDeed(party, 'campsDestroyed'), mandateChanges.destroyCamp()),
  };
};

/** The enemies of a patrol may meet the band before it reaches the patrol's place. A victory over them counts as its arrival. */
const countAsArrived = (quest: Quest, entity: WorldEntity | null): Quest =>
  entity && isPatrolTargetEntity(quest, entity) ? { ...quest, patrolArrived: true } : quest;

const advanceQuest: Consequence = (world, { entity, defeatedEntityId }, { enemiesKilled, enemiesRouted }) => {
  const { party } = world;
  const { activeQuest: quest } = party;
  // Hunts and sieges go by the id of the beaten party, wherever the fight took place, and return
  // before the patrol rules.
  if (isOpen(quest, 'HUNT', 'SIEGE') && defeatedEntityId !== '' && quest.targetEntityId === defeatedEntityId) {
    return { ...world, party: changeOpenQuest(party, { isCompleted: true }) };
  }
  // The arrival is assumed on a copy for this check alone. It is stored further down, and only if
  // the victory counts.
  const isOnPatrol = isOpen(quest, 'PATROL') && isOnPatrolGround(countAsArrived(quest, entity), party);
  // Armies marching on a stronghold and parties with a raid profile don't add to the tally, even
  // on the patrol's ground.
  const isOfPatrol = entity && entity.strongholdAction !== 'RAID_ASSAULT' && !getWorldRaidProfile(entity);
  if (!isOnPatrol || !isOfPatrol) return world;
  const required = quest.patrolKillsRequired ?? getPatrolKillsRequired(quest.difficulty);
  // A victory adds at least 1, even with nobody killed or routed. The tally stops at the
  // requirement: with 6 required, 2 + 3 gives 5, while 5 + 3 gives 6 and completes the quest.
  const patrolKillsDone = Math.min(required, (quest.patrolKillsDone ?? 0) + Math.max(1, enemiesKilled + enemiesRouted));
  const isCompleted = patrolKillsDone >= required;
  return { ...world, party: changeOpenQuest(party, { patrolArrived: true, patrolKillsDone, isCompleted }) };
};

const countVictory: Consequence = (world) => ({
  ...world,
  party: gainMandate(countDeed(world.party, 'battlesWon'), mandateChanges.battleWin()),
});

/**
 * Applied from left to right, each to the world that the one before returned. A step must
 * therefore take party and camps from its own argument, or it would undo earlier counts.
 * clearBossCamp comes after destroyBeatenCamp, so its `destroyed: false` has the last word on a
 * camp that both touch.
 */
const consequences: readonly Consequence[] = [banishBoss, destroyBeatenCamp, clearBossCamp, advanceQuest, countVictory];

/** Called when the battle ends, before the player sees its result. */
export function settleWorldAfterBattle(world: World, fought: Fought, result: Outcome): World {
  // A party with a raid profile is parted from the band after every outcome, defeat and retreat
  // included. The exact day is passed on, because the pause before it can be caught again is
  // shorter than a day.
  const { entity } = fought;
  const { party, entities } = world;
  const parted =
    entity && getWorldRaidProfile(entity)
      ? {
          ...world,
          party: clearTarget(party),
          entities: applyRaidDisengage(entities, entity, result.victory, result.isRetreat, party.day),
        }
      : world;
  return isWon(result) ? consequences.reduce((now, follow) => follow(now, fought, result), parted) : parted;
}

export interface ClosedBattle {
  readonly world: World;
  readonly events: readonly WorldEvent[];
}

/** Called when the player has closed the result. */
export function closeBattleInWorld(world: World, fought: Fought, result: Outcome, rng: RandomSource = Math.random): ClosedBattle {
  const events: WorldEvent[] = [];
  const freed = endRaid(world, fought, result, events);
  // Reads the quest before turnInCampaignQuest can take it away.
  if (isWon(result)) noteUncountedVictory(freed, events);
  // After a defeat the failed contract is dropped first, so keepGarrison only restores a garrison
  // whose siege is still the active quest.
  const settled = isWon(result)
    ? turnInCampaignQuest(freed, events, rng)
    : keepGarrison(failCampaignQuest(freed, fought, events), fought);
  // a camp's guard left the map when the battle began; one that has won returns
  const entities = syncCampGuards(dismissContracted(settled.entities, settled.party), settled.camps);
  // Runs once the guards are back, so that a hunt for a camp's guard finds him on the map. The
  // cities are updated from `settled`, which already holds a captured city's new owner.
  const closed = keepHuntTarget({ ...settled, entities, cities: updateCities(settled, rng) }, { rng });
  // The band is moved last, away from an enemy that may have just returned to the map; otherwise
  // it would still be standing on it.
  return { world: fought.entity && !isWon(result) ? withdrawFrom(closed, fought.entity) : closed, events };
}

/** Puts a garrison that has won back on the map, so that it can be attacked again. */
function keepGarrison(world: World, { entity }: Fought): World {
  // The entity is added as it was, under the same id, so the quest's target still matches. No
  // search for a duplicate is made: this relies on the battle having taken the garrison off the
  // map.
  const { activeQuest: quest } = world.party;
  const holdsOut = entity && isOpen(quest, 'SIEGE') && quest.targetEntityId === entity.id;
  return holdsOut ? { ...world, entities: [...world.entities, entity] } : world;
}

/** Tells the player when a victory doesn't count for his patrol, because it wasn't won at its place. */
function noteUncountedVictory({ party }: World, events: WorldEvent[]): void {
  // A victory over the patrol's own enemy has already stored the arrival, so it isn't reported
  // here as uncounted.
  const { activeQuest: quest } = party;
  if (!isOpen(quest, 'PATROL') || isOnPatrolGround(quest, party)) return;
  events.push({ type: 'toast', text: '此战不在巡逻区域内，不计入击杀进度', durationMs: 4000 });
}

/** A raid on a stronghold is beaten off, on the road or in the camp where it was prepared. */
function endRaid(world: World, { entity }: Fought, result: Outcome, events: WorldEvent[]): World {
  if (!entity) return world;
  const { party, entities, camps } = world;
  const day = Math.floor(party.day);
  if (entity.strongholdAction === 'RAID_ASSAULT') {
    // A lost or abandoned fight doesn't stop the army; the band is just pushed out of its way.
    if (!isWon(result)) return { ...world, ...pushPartyAwayFromRaid(party, entities, entity) };
    // The notice is split off so that spreading `beaten` doesn't write it into the world.
    const { notice, ...beaten } = defeatRaidArmy(party, entities, entity, day);
    if (notice) events.push({ type: 'toast', text: notice, durationMs: 3200 });
    return { ...world, ...beaten };
  }
  if (!isWon(result) || !entity.campId) return world;
  // `camps` already shows what the first stage did, so a camp destroyed in this battle is seen as
  // such when the warnings are checked.
  const calmed = clearStaleRaidWarnings(party, camps, day);
  if (calmed.notices.length > 0) events.push({ type: 'notices', texts: calmed.notices, day });
  return { ...world, party: calmed.party };
}

function failCampaignQuest(world: World, { entity }: Fought, events: WorldEvent[]): World {
  const { party } = world;
  const { activeQuest: quest } = party;
  // Losing to some other party leaves the contract as it is.
  if (!quest || !entity || !isStrongholdOrFinaleTarget(quest, entity)) return world;
  const { campaignState, announcement } = applyCampaignQuestFailure(party.campaignState, quest, Math.floor(party.day));
  if (announcement) events.push({ type: 'campaign', announcement });
  // The new campaignState comes after the spread, so it replaces the one that dropQuest carries
  // over.
  return { ...world, party: { ...dropQuest(party), campaignState } };
}

function turnInCampaignQuest(world: World, events: WorldEvent[], rng: RandomSource): World {
  const { party, camps } = world;
  const { activeQuest: quest } = party;
  // A missing quest or a quest without a group counts as standard, and isn't turned in here.
  const isOfCampaign = (quest?.questGroup ?? 'STANDARD') !== 'STANDARD';
  if (!quest?.isCompleted || !quest.autoTurnInOnComplete || !isOfCampaign) return world;
  // The capture comes first, so the quest is completed with the city's new owner in place. If
  // completeQuest returns nothing, the old world is returned and the capture is discarded with it.
  const cities = captureCity(world.cities, quest);
  const turnedIn = completeQuest({ party, cities, camps }, rng);
  if (!turnedIn) return world;
  if (turnedIn.announcement) events.push({ type: 'campaign', announcement: turnedIn.announcement });
  return { ...world, party: turnedIn.party, cities: turnedIn.cities };
}

function captureCity(cities: readonly City[], quest: Quest): readonly City[] {
  const { type, siegeCaptureCity, targetCityId, routeId } = quest;
  if (type !== 'SIEGE' || !siegeCaptureCity || !targetCityId || !routeId) return cities;
  // When no nation can be resolved for the capture, the quest's routeId becomes the city's
  // faction.
  const faction = resolveSiegeCaptureNation(quest, cities) ?? routeId;
  return cities.map((city) => (city.id === targetCityId ? { ...city, faction } : city));
}
