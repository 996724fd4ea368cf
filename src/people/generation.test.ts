/*
 * Tests generation with seeded or constant generators, so that a run can be repeated and single
 * draws can be predicted. Batches come from one helper that ties id and seed to the position in
 * the batch; tests that need a certain kind of person search such a batch for it. Legendary people
 * are made without a generator, so only the values that the table settles are compared there.
 */
import { expect, test } from 'vitest';
import { backgroundsById, enemyBackgroundsById } from '../data/backgrounds';
import { legendaryHeroes } from '../data/names';
import { stringSeededRandom } from '../data/random';
import { negativeTraits, positiveTraits } from '../data/traits';
import { generateLegendaryRecruit, generateMercenary, rollAppearance } from './generation';
import type { Mercenary } from './types';

/**
 * The person at position 3 gets id p3 and seed "seed 3" however large the batch is. The generator
 * is spread in last, so wishes can't replace it.
 */
const people = (count: number, wishes = {}): Mercenary[] =>
  Array.from({ length: count }, (_, i) => generateMercenary(`p${i}`, { ...wishes, rng: stringSeededRandom(`seed ${i}`) }));

test('a seeded person is the same person everywhere, down to the sockets', () => {
  const [first] = people(1);
  expect(people(1)[0]).toEqual(first);
  expect(first!.equipment.mainHand).toHaveProperty('socketCount');
});

test('the lowest draws give the first of everything, the highest the last', () => {
  const [farmer, ...others] = [...backgroundsById.values()];
  // A constant 0 leads to two positive traits and one negative, no stars, and both armor and
  // helmet.
  const lowest = generateMercenary('a', { rng: () => 0 });
  expect(lowest.backgroundId).toBe(farmer!.id);
  expect(lowest.traits).toEqual([positiveTraits[0]!.id, positiveTraits[1]!.id, negativeTraits[0]!.id]);
  expect(Object.values(lowest.stars).every((stars) => stars === 0)).toBe(true);
  expect(lowest.equipment.armor && lowest.equipment.helmet).toBeTruthy();

  // 0.9999 stands in for the top because generators in the manner of Math.random stay below 1.
  const highest = generateMercenary('b', { rng: () => 0.9999 });
  expect(highest.backgroundId).toBe(others.at(-1)!.id);
  expect(highest.traits).toEqual([negativeTraits.at(-1)!.id]);
  expect(Object.values(highest.stars).filter((stars) => stars > 0)).toEqual([1, 1, 1, 1]);
});

test('hunters bring a net, and a dagger when both hands are full', () => {
  const hunters = people(60, { backgroundId: 'HUNTER' });
  // Takes the first hunter with a two-handed weapon and the first without. Sixty seeds must yield
  // both kinds, or the assertions below fail on undefined.
  const [bowman, spearman] = [true, false].map((twoHanded) =>
    hunters.find(({ equipment }) => Boolean(equipment.mainHand?.twoHanded) === twoHanded),
  );
  expect(bowman!.equipment.offHand).toBeNull();
  // An empty bag place reads as undefined here because of the optional chaining.
  expect(bowman!.bag.map((item) => item?.type)).toEqual(['NET', 'WEAPON', undefined, undefined]);
  expect(bowman!.bag[1]).toHaveProperty('socketCount');
  expect(spearman!.equipment.offHand?.type).toBe('NET');
  expect(people(20, { backgroundId: 'NOBLE' }).some(({ equipment }) => equipment.offHand)).toBe(false);
});

test('enemies have backgrounds of their own, and no record of paid perks', () => {
  // FARMER is asked for through the allowed list, which the enemy branch doesn't read; the result
  // must still come from the enemies' table.
  const [enemy] = people(1, { backgroundSource: 'ENEMY', allowedBackgroundIds: ['FARMER'] });
  expect(enemyBackgroundsById.has(enemy!.backgroundId)).toBe(true);
  expect(enemy).not.toHaveProperty('backgroundPerkVersion');
});

test('a legendary recruit has the name, the stats and the weapon that the table gives him', () => {
  const legend = legendaryHeroes.find(({ id }) => id === 'sun_bin')!;
  expect(generateLegendaryRecruit('x', legend)).toMatchObject({
    name: '孙膑',
    backgroundId: 'CRIPPLE',
    maxHp: 50,
    stats: { resolve: 80 },
    isLegendary: true,
    legendaryHeroId: 'sun_bin',
    stars: legend.stars,
  });
  const archer = legendaryHeroes.find(({ id }) => id === 'hou_yi')!;
  expect(generateLegendaryRecruit('y', archer).equipment.mainHand?.templateId).toBe('w_bow_2');
  // An unknown weapon id throws instead of falling back to a drawn weapon.
  expect(() => generateMercenary('z', { forcedStartingWeaponId: 'w_none' })).toThrow("Unknown forced starting weapon 'w_none'.");
});

test('without a generator the same seed always gives the same face', () => {
  expect(rollAppearance('m1:石勇')).toEqual(rollAppearance('m1:石勇'));
  // Guards against a generator that would give everybody one head: thirty seeds must show at least
  // two.
  expect(new Set(people(30).map(({ appearance }) => appearance.headNeckId)).size).toBeGreaterThan(1);
});
