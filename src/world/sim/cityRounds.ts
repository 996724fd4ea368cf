import type { RandomSource } from '../../data/random';
import { refreshCityRecruits } from '../gen/cityRecruits';
import { refreshCityQuests } from '../gen/contractBoards';
import { refreshCityMarket } from '../gen/markets';
import type { City, CityType } from '../types';
import { buildCityQuestBoard } from './questBoard';
import type { World, WorldStep } from './world';

/* Every few days a city gets new goods, recruits and contracts. */

const marketDays = 3;
const recruitDays = 3;
const boardDays: Readonly<Record<CityType, number>> = { VILLAGE: 5, TOWN: 4, CAPITAL: 3 };

const isDue = (day: number, lastDay: number, days: number): boolean => day - (lastDay || 1) >= days;

/** Returns the same record when nothing is due. */
export function refreshCity(city: City, world: World, rng: RandomSource): City {
  const { party } = world;
  const day = Math.floor(party.day);
  let now = city;
  if (isDue(day, now.lastMarketRefreshDay, marketDays)) now = refreshCityMarket(now, day, party.unlockedBlueprintIds, rng);
  if (isDue(day, now.lastRecruitRefreshDay, recruitDays)) now = refreshCityRecruits(now, day, party, rng);
  if (isDue(day, now.lastQuestRefreshDay, boardDays[now.type])) {
    const posted = refreshCityQuests(now, day, { knownBlueprintIds: party.unlockedBlueprintIds, rng });
    now = { ...posted, quests: buildCityQuestBoard(posted.quests, posted, world, rng) };
  }
  return now;
}

/** Refreshes one city a frame: all at once would hold up the map. */
export const refreshNextCity: WorldStep = (world, { rng }) => {
  for (const [index, city] of world.cities.entries()) {
    const refreshed = refreshCity(city, world, rng);
    if (refreshed !== city) return { ...world, cities: world.cities.with(index, refreshed) };
  }
  return world;
};
