/*
 * Checks the getters, the contract multipliers and the blending of two sets against the real
 * tables, with 'BRUTAL' standing for an id that has no profile.
 */
import { expect, it } from 'vitest';
import {
  difficultyOptions,
  getDifficultyHitChanceModifier,
  getFinalDay,
  getQuestEnemyCountMultiplier,
  getSiegeArcherCount,
  lerpByDifficulty,
} from './difficulty';

it('offers four difficulties, each with its lines in order', () => {
  expect(difficultyOptions.map(({ value, modifiers }) => [value, modifiers.length])).toEqual([
    ['EASY', 7],
    ['NORMAL', 6],
    ['HARD', 6],
    ['EXPERT', 7],
  ]);
  expect(difficultyOptions[0]!.modifiers.map(({ label }) => label)).toEqual([
    '命中修正',
    '敌军数量',
    '敌军强度',
    '收入',
    '副本刷新时间',
    '传奇营地强度',
    '终局时间',
  ]);
});

it('treats an unknown difficulty as none', () => {
  // The fallback of 2 differs from NORMAL's 3, which shows that an unknown id is not simply read
  // as NORMAL.
  expect([getSiegeArcherCount('NORMAL'), getSiegeArcherCount('BRUTAL')]).toEqual([3, 2]);
  // The last day is the exception: here an unknown or missing id does get NORMAL's value, 280.
  expect([getFinalDay('EASY'), getFinalDay('BRUTAL'), getFinalDay()]).toEqual([340, 280, 280]);
  expect(getDifficultyHitChanceModifier('EASY', 'PLAYER')).toBe(20);
  expect(getDifficultyHitChanceModifier('EASY', 'ENEMY')).toBe(-9);
  expect(getDifficultyHitChanceModifier(undefined, 'PLAYER')).toBe(0);
});

// Difficulty 3 gives 1.25 or 1 depending on the boss flag, and an undefined difficulty matches no
// row and gives 1.
it.each([
  [1, false, 0.75],
  [3, false, 1.25],
  [3, true, 1],
  [undefined, false, 1],
])('counts the enemies of a contract of difficulty %s (boss: %s) %d times', (difficulty, isBoss, multiplier) => {
  expect(getQuestEnemyCountMultiplier(difficulty, isBoss)).toBe(multiplier);
});

it('finds values between two sets', () => {
  const from = { EASY: 0, NORMAL: 2, HARD: 4, EXPERT: 10 };
  const to = { EASY: 10, NORMAL: 3, HARD: 4, EXPERT: 0 };
  // EXPERT runs downwards: 10 + (0 - 10) * 0.5 = 5.
  expect(lerpByDifficulty(from, to, 0.5)).toEqual({ EASY: 5, NORMAL: 2.5, HARD: 4, EXPERT: 5 });
  expect(lerpByDifficulty(from, to, 0.5, true).NORMAL).toBe(3);
});
