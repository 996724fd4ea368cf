/*
 * Pins down the worth of single enemies and then how that worth reaches the survivors. Expected
 * numbers are exact, so changing a factor, a table row or a rounding step shows up here. The later
 * tests cover the factors for origin, protagonist and mentor, which fall back to 1 when they don't
 * apply.
 */
import { describe, expect, it, test } from 'vitest';
import { fighter, foe, gear } from '../testBattle';
import {
  battleXpPoolFactor,
  getEnemyXpValue,
  mentorXpFactor,
  protagonistXpFactor,
  quickBattleXpFactor,
  splitBattleXp,
} from './experience';

// Tier 4 is held at the last factor: 50 × 1.5 = 75. The tiger's multiplier is applied twice, about
// 35 × 1.35 × 1.35 = 64. The boss without a row gets the general factor, 40 × 1.35 = 54. Ghosts
// have no base and use the bandit's, 40 × 1.1 = 44.
test.each([
  ['a bandit', { aiType: 'BANDIT', spawnTier: 1 }, 40],
  ['a soldier beyond the last tier', { aiType: 'ARMY', spawnTier: 4 }, 75],
  ['a tiger, which counts twice', { aiType: 'BEAST', spawnTier: 1, aiConfig: ['BEAST_TIGER'] }, 64],
  ['a bear, which counts once', { aiType: 'BEAST', spawnTier: 1, aiConfig: ['BEAST_BEAR'] }, 54],
  ['a boss without a row of its own', { aiType: 'BANDIT', spawnTier: 1, isBossUnit: true, aiConfig: ['BOSS_JINGKE'] }, 54],
  ['a boss with one', { aiType: 'BANDIT', spawnTier: 1, isBossUnit: true, aiConfig: ['BOSS_SHANKUI'] }, 60],
  ['the undead', { aiType: 'GHOST', spawnTier: 1, unitType: 'UNDEAD' }, 44],
] as const)('%s is worth %o: %s', (_who, own, xp) => {
  expect(getEnemyXpValue(foe(own))).toBe(xp);
});

test('an enemy’s gear adds experience, up to a limit', () => {
  const worthWith = (value: number) =>
    getEnemyXpValue(foe({ spawnTier: 1, equipment: { mainHand: gear('w_axe_1', { value }) } }));
  // 600 / 120 adds 5 to the base of 40, while the huge value is capped at 20.
  expect([worthWith(600), worthWith(99999)]).toEqual([45, 60]);
});

test('a quick battle gives more experience', () => {
  // One round is seven short of eight: 1 + 7 × 0.04 = 1.28. Zero rounds give no bonus.
  expect([0, 1, 8, 20].map(quickBattleXpFactor)).toEqual([1, 1.28, 1, 1]);
});

describe('the shares', () => {
  const band = ['a', 'b', 'c', 'd', 'e'].map((id) => fighter({ id }));
  // The enemy is worth 40, so 53 / 40 makes a pool of 53, which five can't share evenly. Eight
  // rounds add no bonus.
  const sharesOf = (own: object) => [...splitBattleXp(band, [foe({ spawnTier: 1, ...own })], 8, 53 / 40).values()];

  it('add up to the last point, with something extra for the killer', () => {
    // The killer gets floor(53 × 0.2) = 10. The other 43 give 8 each, and the 3 left over go to
    // the first three, so `b` has 10 + 9.
    expect(sharesOf({ isDead: true, killedBy: 'b' })).toEqual([9, 19, 9, 8, 8]);
    // A killer who isn't among the survivors takes no extra, and all 53 are split.
    expect(sharesOf({ isDead: true, killedBy: 'somebody who fell' })).toEqual([11, 11, 11, 10, 10]);
  });

  it('count enemies who have fled or are fleeing, not those who still fight', () => {
    expect(sharesOf({ hasEscaped: true })[0]).toBe(11);
    expect(sharesOf({ morale: 'FLEEING' })[0]).toBe(11);
    expect(sharesOf({ morale: 'BREAKING' })[0]).toBe(0);
  });
});

test('an origin’s factor is for the band, or for its protagonist alone', () => {
  // With a protagonist the pool stays at 1, so the factor isn't applied twice.
  expect([battleXpPoolFactor(1.5), battleXpPoolFactor(1.5, 'a'), battleXpPoolFactor(undefined)]).toEqual([1.5, 1, 1]);
  expect([
    protagonistXpFactor(1.5, 'a', 'a'),
    protagonistXpFactor(1.5, 'a', 'b'),
    protagonistXpFactor(1.5, undefined, 'a'),
  ]).toEqual([1.5, 1, 1]);
});

test('only a living ally of a higher level can be a teacher', () => {
  const pupil = fighter({ id: 'pupil', level: 2 });
  const teacher = fighter({ id: 'teacher', level: 3, perks: ['bg_study_teach'] });
  const factorWith = (own: object) => mentorXpFactor(pupil, [pupil, { ...teacher, ...own }]);
  expect([factorWith({}), factorWith({ isDead: true }), factorWith({ level: 2 }), factorWith({ perks: [] })]).toEqual([
    1.1, 1, 1, 1,
  ]);
  // The teacher has no ally above his own level, and his own perk doesn't count for him.
  expect(mentorXpFactor(teacher, [pupil, teacher])).toBe(1);
});
