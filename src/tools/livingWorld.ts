import { canHandInHere } from '../city/tavern';
import { startCombat } from '../combat/result/startCombat';
import type { DifficultyId } from '../data/difficulty';
import { pickWithRng, type RandomSource } from '../data/random';
import { newParty } from '../game/assembleGame';
import { closeBattleInWorld, settleWorldAfterBattle } from '../game/battleAftermath';
import { generatePreviewWorld } from '../world/gen/worldLayouts';
import { chooseCampaignRoute } from '../world/campaign/routes';
import { acceptContract } from '../world/sim/acceptContract';
import { completeQuest } from '../world/sim/contractRewards';
import { findHandInCity, isHandedInAbroad, patrolPointOf } from '../world/sim/contracts';
import { applyRaidRelationPenalty, isHostileNation } from '../world/sim/nations';
import { findCity } from '../world/sim/places';
import { generateInitialEntities, generateWorldCamps } from '../world/sim/population';
import { headTo } from '../world/sim/travel';
import { newGameClock, startOfGame, type World, type WorldEvent } from '../world/sim/worldLoop';
import type { City, MapPoint, Party, Quest, WorldLayoutId } from '../world/types';
import { raiseBand } from './band';

/* Makes a new world with a band in it, and plays on without a screen: wins fights, takes contracts, travels. */

export interface WorldWish {
  readonly seed: string;
  readonly difficulty?: DifficultyId;
  readonly layout?: WorldLayoutId;
}

export function foundWorld({ seed, difficulty = 'NORMAL', layout = 'CLASSIC' }: WorldWish, rng: RandomSource): World {
  const { tiles, cities } = generatePreviewWorld(layout, { seed: Number(seed), rng });
  const { camps, entities } = generateInitialEntities(cities, tiles, generateWorldCamps(tiles, cities, rng), rng);
  const { x, y } = pickWithRng(cities, rng)!;
  const party: Party = {
    ...newParty(layout),
    x,
    y,
    gold: 2000,
    food: 60,
    medicine: 20,
    repairSupplies: 20,
    difficulty,
    mercenaries: raiseBand(1, rng, 6).members,
  };
  return { ...startOfGame, ...newGameClock, gameMode: 'STANDARD', tiles, cities, entities, camps, party, timeScale: 2 };
}

/** Counts the fight that is about to begin as won, without playing it. The world changes as after any victory. */
export function winEncounter(world: World): World {
  const { pendingEncounter: foe } = world;
  if (!foe) return world;
  const { combatState, battleHandOver: fought, party, ...realm } = startCombat(world, foe);
  const begun: World = { ...world, ...realm, party: applyRaidRelationPenalty(party, foe), pendingEncounter: null };
  const enemiesKilled = combatState.units.filter(({ team }) => team === 'ENEMY').length;
  const result = { victory: true, isRetreat: false, enemiesKilled, enemiesRouted: 0 };
  return closeBattleInWorld(settleWorldAfterBattle(begun, fought, result), fought, result).world;
}

/** Keeps the band supplied: these programs don't test hunger. */
const stock = (party: Party): Party => ({ ...party, food: 80, medicine: 20, repairSupplies: 20 });

/** In a city the band fills its stores and hands in a contract that is done. */
export function restIn(world: World, city: City, rng: RandomSource): World {
  const party = stock(world.party);
  const stocked = { ...world, party };
  const settled = canHandInHere(party, city) ? completeQuest(stocked, rng) : null;
  return settled ? { ...stocked, party: settled.party, cities: settled.cities } : stocked;
}

function lookForWork(world: World, city: City, rng: RandomSource): World {
  const offer = pickWithRng(findCity(world.cities, city.id)!.quests, rng);
  return world.party.activeQuest || !offer ? world : acceptContract(world, offer, city, { rng }).world;
}

/** Where the band has to go for its contract: to its target, and once it is done to the city that pays. */
function goalOf(quest: Quest, { party, cities, entities, camps }: World): MapPoint | undefined {
  if (quest.isCompleted || isHandedInAbroad(quest.type)) {
    const city = findHandInCity(quest, cities);
    return city && !isHostileNation(party, city.faction) ? city : undefined;
  }
  const ofId = (id: string | undefined) => (one: { readonly id: string }) => one.id === id;
  return entities.find(ofId(quest.targetEntityId)) ?? camps.find(ofId(quest.targetCampId)) ?? patrolPointOf(quest);
}

/** Sends the band to the goal of its contract, as a player's tap does. At the point of a patrol it camps until the enemy comes. */
export function pursueContract(world: World): World {
  const { party } = world;
  const { activeQuest: quest } = party;
  const goal = quest && goalOf(quest, world);
  if (!goal) return world;
  const isLyingInWait = quest.type === 'PATROL' && quest.patrolArrived === true && !quest.isCompleted;
  const trackedEntityId = !quest.isCompleted && quest.targetEntityId ? quest.targetEntityId : null;
  return { ...world, isEncamped: isLyingInWait, trackedEntityId, party: headTo(party, goal) };
}

/** When the campaign asks the band to choose a side, it takes the suggested one. */
function takeSides(world: World): World {
  const { campaignState } = world.party;
  if (!campaignState.pendingRouteChoice) return world;
  const chosen = chooseCampaignRoute(campaignState, campaignState.suggestedRoute ?? 'SELF');
  return { ...world, party: { ...world.party, campaignState: chosen } };
}

/** Settles what has paused the world, a fight or the choice of a side, and lets time run on. */
export const carryOn = (world: World): World => ({ ...takeSides(winEncounter(world)), timeScale: 2 });

/** Does what a player would do between two steps of the world: fights, hands in contracts, takes new ones, travels on. */
export function playOn(world: World, events: readonly WorldEvent[], isRoaming: boolean, rng: RandomSource): World {
  const now = carryOn(world);
  if (!isRoaming) return { ...now, party: stock(now.party), isEncamped: true };
  const reached = events.find((event) => event.type === 'cityReached')?.city;
  const rested = reached ? lookForWork(restIn(now, reached, rng), reached, rng) : now;
  const busy = pursueContract({ ...rested, isEncamped: false });
  const isIdle = busy.party.targetX === null || (reached !== undefined && !busy.party.activeQuest);
  return isIdle ? { ...busy, party: headTo(busy.party, pickWithRng(busy.cities, rng)!) } : busy;
}
