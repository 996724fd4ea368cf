/*
 * Pins down wages, hiring prices and captive values with exact numbers, so a change to the rule
 * tables can break these tests as well as a change to the formulas.
 */
import { expect, test } from 'vitest';
import { makeMercenary } from './testPeople';
import { computeHireCost, getDailyWage, getHiringPrice, getMercenarySellValue } from './wages';

// In the third row the wage is first rounded to 16 and only then reduced to 8; the fifth shows
// that a garrison still costs at least 1.
test.each([
  [10, 1, undefined, 10],
  [10, 10, undefined, 16],
  [10, 10, 's', 8],
  [10, 20, undefined, 19],
  [1, 1, 's', 1],
  [0, 5, undefined, 0],
])('a salary of %s costs at level %s (stationed: %s) %s a day', (salary, level, stationedStrongholdId, wage) => {
  expect(getDailyWage(makeMercenary({ salary, level, stationedStrongholdId }))).toBe(wage);
});

test('gear and traits make the price, which never falls below the least', () => {
  // The fixed 0.5 picks the middle of the random range, and null is an empty equipment slot.
  const priceOf = (value: number, ...traits: string[]) => computeHireCost(0.8, traits, [{ value }, null], () => 0.5);
  expect(priceOf(120, 'strong', 'asthmatic')).toEqual({ salary: 8, hireCost: 207 });
  expect(computeHireCost(0.1, ['craven', 'clumsy'], [], () => 0).hireCost).toBe(30);
  expect(getHiringPrice(makeMercenary({ hireCost: 100 }), { difficulty: 'HARD', recruitCostMultiplier: 0.9 })).toBe(103);
});

test('a person is worth his stats, within bounds', () => {
  const worth = (meleeSkill: number) => getMercenarySellValue(makeMercenary({ stats: { ...makeMercenary().stats, meleeSkill } }));
  // Ten points add 36 here, so 500 and -500 would land far outside 420 and 156 without the
  // clamping.
  expect([worth(52), worth(62), worth(500), worth(-500)]).toEqual([240, 276, 420, 156]);
});
