/*
 * Makes plain cities, contracts and maps for tests, where a test names only the fields that matter
 * to it.
 */
import type { City, Quest, WorldTile } from './types';

/** For tests: a city, a contract and a map, with defaults for everything. */
export const makeCity = (own: Partial<City> = {}): City => ({
  id: 'city-1',
  name: '安邑',
  x: 10,
  y: 10,
  type: 'TOWN',
  originalNationId: 'WEI',
  isNationCapital: false,
  faction: 'WEI',
  state: 'NORMAL',
  biome: 'CENTRAL_PLAINS',
  facilities: ['MARKET', 'RECRUIT'],
  recruits: [],
  market: [],
  quests: [],
  lastMarketRefreshDay: 1,
  lastRecruitRefreshDay: 1,
  lastQuestRefreshDay: 1,
  priceModifier: 1,
  ...own,
});

/**
 * Its source is the id of the default city, so a contract and a city made without arguments belong
 * together.
 */
export const makeQuest = (own: Partial<Quest> = {}): Quest => ({
  id: 'q-1-1',
  type: 'HUNT',
  title: '剿灭流寇',
  description: '',
  difficulty: 1,
  rewardGold: 200,
  rewardReputation: 5,
  sourceCityId: 'city-1',
  isCompleted: false,
  daysLeft: 9,
  ...own,
});

/** Row by row, as the world keeps them. */
export const makeTiles = (size: number, typeAt: (x: number, y: number) => string = () => 'PLAINS'): WorldTile[] =>
  Array.from({ length: size * size }, (_, index) => {
    // With a size of 128, index 130 is x = 2, y = 1. So the tile at (x, y) is found at y * size +
    // x.
    const [x, y] = [index % size, Math.floor(index / size)];
    return { x, y, type: typeAt(x, y), height: 0, explored: false };
  });
