/*
 * Turns placements into complete cities, one after another, and passes on the exports of the
 * placement, facility and territory modules. Facilities are rolled first, because recruits, goods
 * and contracts are all made from the resulting site. The growing list of cities goes into each
 * call: its length numbers the next city, and its recruits show which legendary heroes are taken.
 */
import type { RandomSource } from '../../data/random';
import type { City } from '../types';
import type { CityPlacement } from './cityPlacement';
import { musterRecruits } from './cityRecruits';
import { generateCityQuests } from './contractBoards';
import { rollCityFacilities } from './facilities';
import { generateMarketStock, rollPriceModifier } from './markets';

export * from './cityPlacement';
export * from './facilities';
export * from './territory';

/** The cities of a new world, with their facilities, recruits, goods and contracts. */
export function generateCities(placements: readonly CityPlacement[], rng: RandomSource = Math.random): City[] {
  const cities: City[] = [];
  // Order matters: the third placement becomes city-2 and is told of the heroes offered in the
  // first two.
  for (const placement of placements) cities.push(foundCity(placement, cities, rng));
  return cities;
}

function foundCity({ nationId, ...place }: CityPlacement, others: readonly City[], rng: RandomSource): City {
  const index = others.length;
  const id = `city-${index}`;
  const site = { id, ...place, state: 'NORMAL', facilities: rollCityFacilities({ id, ...place }) } as const;
  return {
    ...site,
    ...(nationId && { originalNationId: nationId, isNationCapital: place.type === 'CAPITAL' }),
    faction: nationId ?? 'NEUTRAL',
    recruits: musterRecruits(site, {
      // The city's index keeps recruit ids of different cities apart.
      idOf: (place) => `rec-${index}-${place}`,
      takenHeroIds: others.flatMap(({ recruits }) => recruits.flatMap(({ legendaryHeroId }) => legendaryHeroId ?? [])),
      rng,
    }),
    market: generateMarketStock(site, [], rng),
    quests: generateCityQuests(site, { rng }).map((quest) => (nationId ? { ...quest, issuerNationId: nationId } : quest)),
    lastMarketRefreshDay: 1,
    lastRecruitRefreshDay: 1,
    lastQuestRefreshDay: 1,
    priceModifier: rollPriceModifier(rng),
  };
}
