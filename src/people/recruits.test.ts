/*
 * Checks how recruits are drawn and judged: the weight of a background in a place, the pick among
 * candidates, the size of the offer, and the label for a recruit's stats. Random draws are fixed
 * by small functions, so each result follows from the rules tables alone. Because those tables are
 * read as they are, changing a multiplier, pool size or base range there can break the numbers
 * here.
 */
import { describe, expect, it, test } from 'vitest';
import { backgroundsById } from '../data/backgrounds';
import {
  assessRecruitStats,
  getBackgroundRecruitWeight,
  pickRecruitBackground,
  rollRecruitPoolSize,
  statRollDistribution,
} from './recruits';
import { makeMercenary } from './testPeople';

const place = (cityType: string, biome: string, ...facilities: string[]) => ({ cityType, biome, facilities });

// Each pair differs in how well the place suits the background. One failed preference divides the
// weight by five, as in 3 to 0.6, and two divide it by 25, as in 32 to 1.28.
test.each([
  ['NOBLE', place('CAPITAL', 'CENTRAL_PLAINS'), 3],
  ['NOBLE', place('VILLAGE', 'CENTRAL_PLAINS'), 0.6],
  ['MONK', place('TOWN', 'CENTRAL_PLAINS', 'TAVERN', 'TEMPLE'), 8],
  ['MONK', place('TOWN', 'CENTRAL_PLAINS'), 1.6],
  ['FISHERMAN', place('VILLAGE', 'SOUTHERN_WETLANDS'), 32],
  ['FISHERMAN', place('CAPITAL', 'NORTHERN_TUNDRA'), 1.28],
])('%s in %j weighs %s', (backgroundId, context, weight) => {
  expect(getBackgroundRecruitWeight(backgroundsById.get(backgroundId)!, context)).toBeCloseTo(weight);
});

test('a list of recruits without a known background is an error', () => {
  expect(() => pickRecruitBackground(backgroundsById, ['NO_SUCH_LIFE'], () => 0)).toThrow(
    'No recruitable backgrounds are available.',
  );
});

test('cities offer more people than villages', () => {
  // Draws of 0 and 0.999 reach the two ends of the pool size. PORT is no known size and gets the
  // numbers of a town.
  const sizes = (cityType?: string) => [0, 0.999].map((draw) => rollRecruitPoolSize(cityType, () => draw));
  expect([sizes('VILLAGE'), sizes('CAPITAL'), sizes('PORT')]).toEqual([
    [3, 4],
    [5, 8],
    [3, 7],
  ]);
});

describe('a recruit’s assessment', () => {
  it('knows what to expect of a farmer', () => {
    // The range 8 to 12 holds five whole numbers, so it adds a variance of (25 - 1) / 12 = 2.
    const { mean, stdDev } = statRollDistribution('base_hp', [8, 12], 0);
    expect(mean).toBe(67.5);
    expect(stdDev).toBeCloseTo(4.82, 2);
  });

  it('names stats far above or below what is expected; with an unknown background all are normal', () => {
    const toneOf = (points: number, own = {}) => {
      const { stats, maxHp } = makeMercenary();
      const shifted = Object.fromEntries(Object.entries(stats).map(([key, value]) => [key, value + points]));
      return assessRecruitStats(makeMercenary({ maxHp: maxHp + points, stats: shifted as typeof stats, ...own })).label;
    };
    expect([toneOf(20), toneOf(-20), toneOf(20, { backgroundId: '', background: '天外来客' })]).toEqual([
      '属性偏高',
      '属性偏低',
      '属性正常',
    ]);
  });
});
