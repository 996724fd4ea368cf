/*
 * Checks the compass, the choice of a hunt's target, the city a quest leads to and the categories
 * of the information panel. The functions are called directly with small made-up parties, cities
 * and entities, without rendering anything.
 */
import { expect, test } from 'vitest';
import { defaultParty } from '../../game/defaultParty';
import { makeCity, makeQuest } from '../../world/testWorld';
import type { Quest, WorldEntity } from '../../world/types';
import { findHuntTarget, isHuntTargetCandidate } from '../markers/huntTarget';
import { findQuestCity, getBearing } from './compass';
import { listInfoCategories, pickInfoCategory } from './infoCategories';

test.each([
  [10, 0, '东'],
  [10, 4.1, '东'],
  [10, 4.2, '东南'],
  [0, 10, '南'],
  [-10, 0, '西'],
  [0, -10, '北'],
  [10, -4.2, '东北'],
  [10, -4.1, '东'],
])('%d across and %d down lies in the %s', (dx, dy, direction) =>
  expect(getBearing({ x: 50, y: 50 }, { x: 50 + dx, y: 50 + dy }).direction).toBe(direction),
);

/**
 * The band stands at 60, 60, far from both cities, so nearness to a city and nearness to the band
 * can't be confused.
 */
const bandWith = (quest: Partial<Quest>) => ({ ...defaultParty, x: 60, y: 60, activeQuest: makeQuest(quest) });
const cities = [makeCity({ id: 'city-1', x: 10, y: 10 }), makeCity({ id: 'far', name: '蓟', x: 90, y: 10 })];
/**
 * By default the foe stands 10 tiles east of city-1 and meets every condition; each case below
 * changes what it is about.
 */
const foe = (own: Partial<WorldEntity>): WorldEntity => ({
  id: 'foe',
  name: '铁面匪首',
  type: 'BANDIT',
  faction: 'HOSTILE',
  isQuestTarget: true,
  x: 20,
  y: 10,
  ...own,
});

// At x 27 the foe is 17 tiles from the city, which is too far for a hunt, while a siege accepts
// 90. With an unknown source city, the foe about 14 tiles from the band still counts.
test.each([
  ['near the city', {}, {}, true],
  ['too far from the city', {}, { x: 27 }, false],
  ['far away in a siege', { type: 'SIEGE' }, { x: 100 }, true],
  ['near the band, when nobody knows the city', { sourceCityId: 'gone' }, { x: 50, y: 50 }, true],
  ['neutral', {}, { faction: 'NEUTRAL' }, false],
  ['of another name', {}, { name: '山贼' }, false],
  ['nobody special', {}, { isQuestTarget: false }, false],
] satisfies [string, Partial<Quest>, Partial<WorldEntity>, boolean][])('a target %s', (_, quest, own, isOne) => {
  const band = bandWith({ targetEntityName: '铁面匪首', ...quest });
  expect(isHuntTargetCandidate(foe(own), band, cities)).toBe(isOne);
});

test('the compass points at the contract’s own target, else at the nearest party that could be it', () => {
  const band = bandWith({ targetEntityName: '铁面匪首', targetEntityId: 'own' });
  // From the band, a is about 64.0 tiles away and b about 62.8. The contract's own target is
  // farther and bears another name, so it can win by its id alone.
  const [near, nearer, own] = [foe({ id: 'a' }), foe({ id: 'b', x: 22 }), foe({ id: 'own', x: 130, name: '改名者' })];
  expect(findHuntTarget(band, [near, nearer, own], cities)).toBe(own);
  expect(findHuntTarget(band, [near, nearer], cities)).toBe(nearer);
  expect(findHuntTarget(bandWith({ type: 'PATROL', targetEntityId: 'own' }), [own], cities)).toBeUndefined();
});

test('goods go to the city that the contract names', () => {
  // No city has this id, so the search has to fall back on the name.
  const delivery = makeQuest({ type: 'DELIVERY', targetCityId: 'renamed', targetCityName: '蓟' });
  expect(findQuestCity(delivery, cities)?.id).toBe('far');
  expect(findQuestCity({ ...delivery, type: 'HUNT' }, cities)).toBeUndefined();
});

// A choice that is still available is kept even when a more urgent category exists; one that isn't
// gives way to the first in the list.
test('the panel tells about what there is, and keeps to the player’s choice', () => {
  expect(listInfoCategories({ ...defaultParty, activeQuest: null })).toEqual([]);
  expect(listInfoCategories(bandWith({}))).toEqual(['QUEST']);
  expect(pickInfoCategory('CRISIS', ['RAID', 'CRISIS'])).toBe('CRISIS');
  expect(pickInfoCategory('QUEST', ['RAID', 'CRISIS'])).toBe('RAID');
  expect(pickInfoCategory('QUEST', [])).toBeUndefined();
});
