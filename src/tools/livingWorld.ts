import type { DifficultyId } from '../data/difficulty';
import { pickWithRng, type RandomSource } from '../data/random';
import { defaultParty } from '../game/defaultParty';
import { generatePreviewWorld } from '../world/gen/worldLayouts';
import { chooseCampaignRoute } from '../world/campaign/routes';
import { acceptContract } from '../world/sim/acceptContract';
import { completeQuest } from '../world/sim/contractRewards';
import { findHandInCity, isHandedInAbroad, patrolPointOf } from '../world/sim/contracts';
import { createNationState } from '../world/sim/nations';
import { findCity } from '../world/sim/places';
import { generateInitialEntities, generateWorldCamps } from '../world/sim/population';
import { headTo } from '../world/sim/travel';
import { newGameClock, startOfGame, type World, type WorldEvent } from '../world/sim/worldLoop';
import type { City, MapPoint, Party } from '../world/types';
import { raiseBand } from './band';

/** A new world with a band in it, for programs that watch it live; and a player without a screen, who leads the band about. */

export interface WorldWish {
  readonly seed: string;
  readonly difficulty?: DifficultyId;
}

export function foundWorld({ seed, difficulty = 'NORMAL' }: WorldWish, rng: RandomSource): World {
  const { tiles, cities } = generatePreviewWorld('CLASSIC', { seed: Number(seed), rng });
  const { camps, entities } = generateInitialEntities(cities, tiles, generateWorldCamps(tiles, cities, rng), rng);
  const { x, y } = pickWithRng(cities, rng)!;
  const party: Party = {
    ...defaultParty,
    x,
    y,
    gold: 2000,
    food: 60,
    medicine: 20,
    repairSupplies: 20,
    difficulty,
    mercenaries: raiseBand(1, rng, 6).members,
    nationState: createNationState(),
  };
  return { ...startOfGame, ...newGameClock, gameMode: 'STANDARD', tiles, cities, entities, camps, party, timeScale: 2 };
}

/** Whoever meets the band loses; camps burn. */
export function winEncounter(world: World): World {
  const { pendingEncounter: foe, party, entities, camps } = world;
  if (!foe) return world;
  const day = Math.floor(party.day);
  const { activeQuest: quest } = party;
  const isGoal = quest?.targetEntityId === foe.id || (quest?.type === 'PATROL' && quest.patrolArrived);
  return {
    ...world,
    pendingEncounter: null,
    entities: entities.filter(({ id }) => id !== foe.id),
    camps: camps.map((camp) => {
      if (camp.id !== foe.campId) return camp;
      const currentAlive = Math.max(0, (camp.currentAlive ?? 0) - (foe.isCampGuard ? 0 : 1));
      if (foe.isBossEntity) return { ...camp, currentAlive: 0, cleared: true, lastSpawnDay: day };
      return foe.isCampGuard ? { ...camp, destroyed: true, lastSpawnDay: day } : { ...camp, currentAlive };
    }),
    party: isGoal ? { ...party, activeQuest: { ...quest, isCompleted: true } } : party,
  };
}

/** In a city the band eats its fill, hands in what it has done and looks for more to do. */
function visit(world: World, city: City, rng: RandomSource): World {
  const stocked = { ...world, party: { ...world.party, food: 80, medicine: 20, repairSupplies: 20 } };
  const settled = completeQuest(stocked, rng);
  const free = settled ? { ...stocked, ...settled } : stocked;
  const offer = pickWithRng(findCity(free.cities, city.id)!.quests, rng);
  return free.party.activeQuest || !offer ? free : acceptContract(free, offer, city, { rng }).world;
}

/** Where the contract leads; anywhere without one. */
function findWay({ party, cities, entities, camps }: World, rng: RandomSource): MapPoint {
  const { activeQuest: quest } = party;
  if (!quest) return pickWithRng(cities, rng)!;
  if (quest.isCompleted || isHandedInAbroad(quest.type)) return findHandInCity(quest, cities) ?? cities[0]!;
  const camp = camps.find(({ id }) => id === quest.targetCampId);
  const target = entities.find(({ id }) => id === quest.targetEntityId);
  return camp ?? target ?? patrolPointOf(quest) ?? pickWithRng(cities, rng)!;
}

/** For the cause it has served most, when it must declare itself. */
function takeSides(world: World): World {
  const { campaignState } = world.party;
  if (!campaignState?.pendingRouteChoice) return world;
  const chosen = chooseCampaignRoute(campaignState, campaignState.suggestedRoute ?? 'SELF');
  return { ...world, party: { ...world.party, campaignState: chosen } };
}

/** On patrol one waits for the others to come. */
const isLyingInWait = ({ activeQuest: quest }: Party): boolean =>
  quest?.type === 'PATROL' && quest.patrolArrived === true && !quest.isCompleted;

/** The player between two moments: fights, trades, and sets out again. */
export function playOn(world: World, events: readonly WorldEvent[], isRoaming: boolean, rng: RandomSource): World {
  const reached = events.find((event) => event.type === 'cityReached');
  const fought = takeSides(winEncounter(world));
  const rested = reached ? visit(fought, reached.city, rng) : fought;
  const { party } = rested;
  if (!isRoaming || isLyingInWait(party)) return { ...rested, timeScale: 2, isEncamped: true };
  const isIdle = party.targetX === null || reached !== undefined;
  return { ...rested, timeScale: 2, isEncamped: false, party: isIdle ? headTo(party, findWay(rested, rng)) : party };
}
