/*
 * Checks how cities are furnished, brought up from old saves and staffed with recruits, and how an
 * origin leads to a starting city. Functions that upgrade old data are also tested for identity:
 * when nothing needs to change, the very same object must come back. The origin tests read the
 * real tables and look every id up in its catalogue. The last tests share a map of two by two
 * tiles with one city inside the origin's biome and one outside it.
 */
import { expect, test } from 'vitest';
import { backgroundsById, getBackground } from '../../data/backgrounds';
import { biomesById } from '../../data/biomes';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { legendaryHeroes } from '../../data/names';
import { perksById } from '../../data/perks';
import { stringSeededRandom } from '../../data/random';
import { makeMercenary, makeParty } from '../../people/testPeople';
import { makeCity, makeTiles } from '../testWorld';
import type { City, PreviewWorld } from '../types';
import {
  assignLegacyNations,
  assignTileTerritories,
  ensureStableFacility,
  rollCityFacilities,
  withLinkedFacilities,
} from './cities';
import { generateCityRecruits, refreshCityRecruits } from './cityRecruits';
import { originChoices, origins, originsById, parseOriginMercenaries } from './origins';
import { eligibleStartCities, pickStartCity, validateWorldSetupSelection } from './worldLayouts';

/**
 * The fixed seed makes the recruit draws repeatable; the exact smallest and largest list sizes
 * checked below rest on it.
 */
const rng = stringSeededRandom('cities');

// The roll is given no random source, so the village's list can be pinned in full. A gem workshop
// alone brings a smithy with it, placed before it.
test('a city always rolls the same facilities, and a smithy and a gem workshop come together', () => {
  const village = { id: 'city-5', name: '青石', type: 'VILLAGE', x: 15, y: 7 } as const;
  expect(rollCityFacilities(village)).toEqual(['MARKET', 'RECRUIT', 'TAVERN', 'TRAINING', 'TEMPLE']);
  expect(rollCityFacilities({ ...village, type: 'CAPITAL' })).toHaveLength(9);
  expect(withLinkedFacilities(['GEM_WORKSHOP'])).toEqual(['SMITHY', 'GEM_WORKSHOP']);
});

// Both cities share id, name and position and differ only in type, so the type alone decides that
// the capital gains a stable and the village doesn't.
test('cities of old saves get a stable where a new world would have one', () => {
  const greenstone = { id: 'city-5', name: '青石', x: 15, y: 7 };
  const capital = makeCity({ ...greenstone, type: 'CAPITAL' });
  const village = makeCity({ ...greenstone, type: 'VILLAGE' });
  expect(ensureStableFacility(capital).facilities).toEqual(['MARKET', 'RECRUIT', 'STABLE']);
  expect(ensureStableFacility(village)).toBe(village);
});

test('cities of old saves are given to nations, and tiles to the nearest city', () => {
  // An undefined nation and capital flag are what mark a city as coming from an old save.
  const cityAt = (id: string, x: number, y: number, faction = 'NEUTRAL') =>
    makeCity({ id, x, y, faction, originalNationId: undefined, isNationCapital: undefined });
  const xianyang = cityAt('west', 16, 43);
  const old = [
    cityAt('near-west', 17, 40, 'SELF'),
    xianyang,
    ...[54, 48, 61, 83, 80, 45].map((x, i) => cityAt(`c${i}`, x, 82 - i * 10)),
  ];
  // Eight cities yield seven capitals. The first two both fall to QIN, but only the second becomes
  // its capital, although the other is listed earlier. A city held by SELF keeps that faction and
  // gets only its original nation.
  const cities = assignLegacyNations(old, 100);
  expect(cities.slice(0, 2)).toMatchObject([
    { originalNationId: 'QIN', isNationCapital: false, faction: 'SELF' },
    { originalNationId: 'QIN', isNationCapital: true, faction: 'QIN' },
  ]);
  expect(cities.filter(({ isNationCapital }) => isNationCapital)).toHaveLength(7);
  expect(assignLegacyNations(cities, 100)).toBe(cities);
  const tiles = makeTiles(50);
  // The tile in column 17, row 41 has a squared distance of 1 to near-west and 5 to the capital,
  // so near-west gets it.
  expect(assignTileTerritories(tiles, cities)[41 * 50 + 17]!.territoryCityId).toBe('near-west');
  // Without nations on the cities, the tile list comes back untouched.
  expect(assignTileTerritories(tiles, old)).toBe(tiles);
});

test('recruits keep to the band’s highest tier, and no legendary hero appears twice', () => {
  const city = makeCity({ type: 'CAPITAL', facilities: ['TRAINING'] });
  const [own, ...others] = legendaryHeroes;
  const legend = makeMercenary({ isLegendary: true, legendaryHeroId: own!.id });
  // Two hundred lists are enough for rare results, such as each remaining hero, to turn up at
  // least once with this seed.
  const recruitsOf = (maxRecruitTier?: number) =>
    Array.from({ length: 200 }, () => generateCityRecruits(city, 3, makeParty({ mercenaries: [legend], maxRecruitTier }), rng));

  const lists = recruitsOf();
  expect([Math.min(...lists.map((list) => list.length)), Math.max(...lists.map((list) => list.length))]).toEqual([5, 8]);
  expect(new Set(lists.flat().map(({ id }) => id)).size).toBe(lists.flat().length);
  const heroes = lists.map((list) => list.flatMap(({ legendaryHeroId }) => legendaryHeroId ?? []));
  // Two claims in one: the hero already in the band never appears, and every other one does.
  expect(new Set(heroes.flat())).toEqual(new Set(others.map(({ id }) => id)));
  // Duplicates are looked for within a list only; separate lists may offer the same hero.
  expect(heroes.filter((ids) => new Set(ids).size < ids.length)).toEqual([]);
  expect(
    new Set(
      recruitsOf(0)
        .flat()
        .map((recruit) => getBackground(recruit)!.recruitTier),
    ),
  ).toEqual(new Set([0]));
  // Only the recruit day moves to 6; the market keeps its own.
  expect(refreshCityRecruits(city, 6, makeParty(), rng)).toMatchObject({ lastRecruitRefreshDay: 6, lastMarketRefreshDay: 1 });
});

test('every origin is made of things that exist', () => {
  expect(originChoices.map(({ id }) => id)).toEqual(['BLANK_SLATE', ...origins.slice(1).map(({ id }) => id)]);
  for (const { startBiomePool, mercenaries, startPerks, introStory, gold } of origins) {
    // Equipment holds a list of ids per slot, and members without any add nothing. The filters
    // below keep the unknown ids, so a failure names them.
    const gear = mercenaries.flatMap(({ equipment }) => Object.values(equipment ?? {}).flat());
    expect(gear.filter((id) => !equipmentTemplatesById.has(id))).toEqual([]);
    expect(mercenaries.filter(({ bg }) => !backgroundsById.has(bg))).toEqual([]);
    expect(startBiomePool.filter((id) => !biomesById.has(id))).toEqual([]);
    expect(startPerks.filter((id) => !perksById.has(id))).toEqual([]);
    expect([introStory.length >= 4, introStory.length <= 6, gold > 0]).toEqual([true, true, true]);
  }
  expect(originsById.get('LONE_WOLF')).toMatchObject({
    protagonistDeath: true,
    startLevel: 3,
    modifiers: { battleXpMultiplier: 1.3 },
  });
  expect(originsById.get('REFUGEE_BAND')).toMatchObject({ protagonistDeath: undefined, maxRecruitTier: 0, maxDeploySize: 20 });
});

test('the members of an origin are read without their empty fields', () => {
  // Semicolons part the members, colons their fields, and commas the ids within a slot. The second
  // member has no name and no gear, so neither key is expected.
  expect(parseOriginMercenaries('甲:FARMER:0:w_a,w_b::a_c:;:NOBLE:9::::')).toEqual([
    { name: '甲', bg: 'FARMER', formationIndex: 0, equipment: { mainHand: ['w_a', 'w_b'], armor: ['a_c'] } },
    { bg: 'NOBLE', formationIndex: 9 },
  ]);
  expect(parseOriginMercenaries(undefined)).toEqual([]);
});

const north = makeCity({ id: 'north', biome: 'NORTHERN_TUNDRA', x: 1, y: 0 });
const plain = makeCity({ id: 'plain', x: 0, y: 1 });
const map: PreviewWorld = { tiles: makeTiles(2), cities: [north, plain], seed: 1, layout: 'CLASSIC', size: 2 };
const northerner = { startBiomePool: ['NORTHERN_TUNDRA'] };

test('a band starts in a biome of its origin, in the city chosen before if that still fits', () => {
  // An empty pool means no restriction, so both cities qualify.
  expect(eligibleStartCities({ startBiomePool: [] }, map)).toEqual([north, plain]);
  // The earlier choice lies outside the pool and gives way to a city that fits.
  expect(pickStartCity(northerner, map, 'plain')).toBe(north);
  expect(pickStartCity({ startBiomePool: [] }, map, 'plain')).toBe(plain);
  expect(pickStartCity({ startBiomePool: ['FAR_SOUTH_DESERT'] }, map)).toBeNull();
});

test.each<[string, Partial<PreviewWorld>, string]>([
  ['地图尺寸无效，请重新生成地图。', { size: 0 }, 'north'],
  ['地图地形不完整，请重新生成地图。', { tiles: makeTiles(1) }, 'north'],
  ['地图地形坐标无效，请重新生成地图。', { tiles: makeTiles(2).toReversed() }, 'north'],
  ['所选落脚城池已失效，请重新选择。', {}, 'south'],
  ['所选落脚城池不符合当前起源的区域限制，请重新选择。', {}, 'plain'],
  ['所选落脚城池坐标无效，请重新生成地图。', { cities: [{ ...north, x: 2 }] as City[] }, 'north'],
])('a broken selection is refused: %s', (complaint, broken, startCityId) => {
  // The intact selection must pass first, which shows that the refusal comes from the row's one
  // change. Reversed tiles, for instance, keep the right count but stand at the wrong indices, and
  // x 2 is off a map whose columns are 0 and 1.
  expect(validateWorldSetupSelection(northerner, { map, startCityId: 'north' }).startCity).toBe(north);
  expect(() => validateWorldSetupSelection(northerner, { map: { ...map, ...broken }, startCityId })).toThrow(complaint);
});
