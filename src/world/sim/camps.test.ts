/*
 * Checks the life of camps from the making of a world to the hunts that target them: guards,
 * relocation, new parties, returning bosses and the replacement of lost patrols and caravans. The
 * tests call the functions directly on small hand-made camps and feed results back in to check
 * repeated calls. Many use toBe on lists, because handing back the same array is how these
 * functions report that nothing changed. One seeded generator serves the whole file, so its draws
 * depend on the order in which the code runs.
 */
import { describe, expect, test } from 'vitest';
import { bossCampDefinitions } from '../../data/bossCamps';
import { stringSeededRandom } from '../../data/random';
import { makeQuest, makeTiles } from '../testWorld';
import { relocateDestroyedCamps, respawnCampEntities, retargetHuntQuestToCamp, syncCampGuards, type CampSite } from './camps';
import { generateInitialEntities, generateWorldCamps, replaceLostParty } from './population';
import { cityAt, makeCamp, makeEntity, makeWorld, smallMap } from './testLife';
import type { Camp } from '../types';

const rng = stringSeededRandom('camps');
const { tiles } = makeWorld();
/**
 * The defaults leave out cities and put the band at (39, 39), so each test overrides just the
 * condition that it is about.
 */
const site = (day: number, own: Partial<CampSite> = {}): CampSite => ({
  tiles,
  cities: [],
  party: { x: 39, y: 39 },
  day,
  rng,
  ...own,
});

const champion = { name: '悍匪' } as Camp['champion'];

describe('guards', () => {
  const standing = makeCamp();
  const burnt = makeCamp({ id: 'burnt', destroyed: true });
  const peaceful = makeCamp({ id: 'peaceful', faction: 'NEUTRAL' });
  const boss = makeCamp({ id: 'boss_forge', isBoss: true });

  test('each standing enemy camp has one; a list that has them is left alone', () => {
    const camps = [standing, burnt, peaceful, boss];
    // A guard left over from a destroyed camp must go; with the peaceful and the boss camp needing
    // none, a single guard remains.
    const stray = makeEntity({ id: 'guard-burnt', campId: 'burnt', isCampGuard: true });
    const guarded = syncCampGuards([stray], camps);
    expect(guarded.map(({ id, name }) => [id, name])).toEqual([['guard-camp-central-3-0', '山贼营地']]);
    expect(syncCampGuards(guarded, camps)).toBe(guarded);
  });

  test('they are renamed when the champion of their camp becomes known', () => {
    const guarded = syncCampGuards([], [standing]);
    expect(syncCampGuards(guarded, [{ ...standing, champion }])[0]!.name).toBe('山贼营地 · 强敌');
  });

  test('one that a damaged save has parted from his camp guards it again', () => {
    // The guard keeps its id, and the id alone is enough to find its camp and restore campId.
    const guarded = syncCampGuards([], [standing]);
    expect(syncCampGuards([{ ...guarded[0]!, campId: undefined }], [standing])).toEqual(guarded);
  });
});

describe('destroyed camps', () => {
  const burnt = makeCamp({ destroyed: true, lastSpawnDay: 20, champion, championDiscoveredDay: 3 });

  test('are rebuilt elsewhere after twelve days, without their champion', () => {
    // Counted from day 20, day 31 is only 11 days later and day 32 is the twelfth.
    expect(relocateDestroyedCamps([burnt], site(31))).toEqual([burnt]);
    const [moved] = relocateDestroyedCamps([burnt], site(32, { party: { x: 0, y: 0 } }));
    expect(moved).toMatchObject({ id: 'camp-central-3-0~1', generation: 1, destroyed: false, lastSpawnDay: 32 });
    expect(moved).not.toHaveProperty('champion');
    expect(Math.hypot(moved!.x - burnt.x, moved!.y - burnt.y)).toBeGreaterThanOrEqual(12);
    // Destroyed again, the camp has waited 18 days since day 32. Its suffix is replaced, not
    // extended to ~1~2.
    const again = relocateDestroyedCamps([{ ...moved!, destroyed: true }], site(50, { party: { x: 0, y: 0 } }));
    expect(again[0]!.id).toBe('camp-central-3-0~2');
  });

  test('stay destroyed while mountains or cities leave no place', () => {
    const camps = [burnt];
    expect(relocateDestroyedCamps(camps, site(40, { tiles: makeTiles(smallMap, () => 'MOUNTAIN') }))).toBe(camps);
    // Cities stand in a grid of five by five, 9 tiles apart: number 7 is at (18, 9). Inside the
    // grid no point is more than about 6.4 tiles from a city.
    const cities = Array.from({ length: 25 }, (_, place) => cityAt(`${place}`, (place % 5) * 9, Math.floor(place / 5) * 9));
    expect(relocateDestroyedCamps(camps, site(40, { cities }))).toBe(camps);
  });
});

describe('parties of camps', () => {
  test('come first from the camp that has waited longest, and never exceed the limit of the world', () => {
    const camps = [7, 3, 5].map((lastSpawnDay) => makeCamp({ id: `camp-${lastSpawnDay}`, lastSpawnDay, x: lastSpawnDay }));
    // These 11 belong to no listed camp but still count as roamers, which leaves room for one more
    // party.
    const out = Array.from({ length: 11 }, (_, place) => makeEntity({ id: `${place}`, campId: 'elsewhere' }));
    const { spawnedEntities, camps: sent } = respawnCampEntities(camps, out, site(20));
    expect(spawnedEntities.map(({ campId }) => campId)).toEqual(['camp-3']);
    // The camps keep their order in the result; only the middle one, which last sent a party on
    // day 3, has changed.
    expect(sent.map(({ currentAlive, lastSpawnDay }) => [currentAlive, lastSpawnDay])).toEqual([
      [0, 7],
      [1, 20],
      [0, 5],
    ]);
    expect(respawnCampEntities(camps, [...out, ...spawnedEntities], site(20)).camps).toBe(camps);
  });

  test('don’t appear while the band is near', () => {
    // Day 99 rules out a cooldown as the reason, so the nearness of the band is what holds both
    // camps back, the boss included.
    const camps = [makeCamp(), makeCamp({ id: 'boss_forge', isBoss: true })];
    expect(respawnCampEntities(camps, [], site(99, { party: { x: 12, y: 5 } })).camps).toBe(camps);
  });

  test('a beaten boss returns after its cooldown, which is shorter on EASY; one that was lost without a fight returns at once', () => {
    const beaten = makeCamp({ id: 'boss_forge', isBoss: true, cleared: true, lastSpawnDay: 10, spawnCooldown: 28 });
    const isBack = (camp: Camp, day: number, difficulty: 'EASY' | 'HARD') =>
      respawnCampEntities([camp], [], { ...site(day), difficulty }).spawnedEntities.length === 1;
    // With a cooldown of 28 days from day 10, EASY brings the boss back after 28 days and HARD
    // after 56.
    expect([
      isBack(beaten, 37, 'EASY'),
      isBack(beaten, 38, 'EASY'),
      isBack(beaten, 65, 'HARD'),
      isBack(beaten, 66, 'HARD'),
    ]).toEqual([false, true, false, true]);
    expect(isBack({ ...beaten, cleared: false }, 11, 'HARD')).toBe(true);
  });
});

test('an ordinary hunt becomes an attack on the nearest enemy camp', () => {
  const city = cityAt('安邑', 10, 10);
  // The peaceful camp is nearest, 2 tiles from the city, but has no guard to attack. The next is
  // 20 tiles away and is chosen.
  const camps = [
    makeCamp({ id: 'peaceful', x: 10, y: 12, faction: 'NEUTRAL' }),
    makeCamp({ x: 10, y: 30 }),
    makeCamp({ id: 'far', x: 39, y: 39 }),
  ];
  const hunt = makeQuest({ type: 'HUNT' });
  expect(retargetHuntQuestToCamp(hunt, city, camps)).toMatchObject({
    targetCampId: 'camp-central-3-0',
    targetEntityId: 'guard-camp-central-3-0',
    title: '清剿山贼营地',
    rewardGold: hunt.rewardGold,
  });
  for (const other of [makeQuest({ type: 'PATROL' }), makeQuest({ questGroup: 'MAJOR_EVENT' })])
    expect(retargetHuntQuestToCamp(other, city, camps)).toBe(other);
  // At 31 tiles the only camp is out of reach, so the hunt stays the same object.
  expect(retargetHuntQuestToCamp(hunt, city, [makeCamp({ x: 10, y: 41 })])).toBe(hunt);
});

describe('a new world', () => {
  const cities = [cityAt('a', 8, 8), cityAt('b', 30, 8), cityAt('c', 20, 30)];
  // The body of a describe runs while tests are collected, so this world takes its draws from the
  // shared generator before the tests above take theirs.
  const camps = generateWorldCamps(tiles, cities, rng);
  const { entities, camps: populated } = generateInitialEntities(cities, tiles, camps, rng);
  const countOf = (type: string) => entities.filter(({ worldAIType }) => worldAIType === type).length;

  test('has its camps with guards and bosses, patrols and caravans, and no roamers yet', () => {
    const bossIds = camps.filter(({ isBoss }) => isBoss).map(({ id }) => id);
    expect(bossIds).toEqual(bossCampDefinitions.map(({ id }) => id));
    // Only bosses count as alive parties here: guards aren't included in currentAlive, and
    // ordinary camps have sent nobody yet.
    expect(populated.filter(({ currentAlive }) => currentAlive).map(({ id }) => id)).toEqual(bossIds);
    const guards = camps.filter(({ isBoss, faction }) => !isBoss && faction !== 'NEUTRAL').length;
    expect(entities.filter(({ isCampGuard }) => isCampGuard).length).toBe(guards);
    // Guards and bosses share the type BOSS_CAMP, hence the sum.
    expect([countOf('BOSS_CAMP'), countOf('ARMY'), countOf('TRADER')]).toEqual([guards + bossIds.length, 3, 3]);
    expect(entities.length).toBe(guards + bossIds.length + 6);
    expect(entities.find(({ id }) => id === 'trader-0')!.name).toBe('药材商队');
  });

  test('replaces lost patrols and caravans, out of the band’s sight', () => {
    // Two parties are missing, and the caravan is the one expected at the end of the list.
    const lost = entities.filter(({ id }) => id !== 'trader-1' && id !== 'army-0');
    expect(replaceLostParty(lost, cities, tiles, cities[0]!, rng).at(-1)!.id).toBe('trader-1');
    expect(replaceLostParty(entities, cities, tiles, cities[0]!, rng)).toBe(entities);
  });
});
