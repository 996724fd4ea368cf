/*
 * Checks that influence becomes percentages, with a negative value counted as 0 before the total
 * is taken: 30 of 40 is 75.
 */
import { expect, test } from 'vitest';
import { routeShares } from './routeShares';

test('each route has its share of the band’s influence; without any influence all are equal', () => {
  expect(routeShares({ QIN: 30, FEUDATORY: -5, SELF: 10 })).toEqual({ QIN: 75, FEUDATORY: 0, SELF: 25 });
  const even = 100 / 3;
  expect(routeShares({ QIN: 0, FEUDATORY: 0, SELF: -3 })).toEqual({ QIN: even, FEUDATORY: even, SELF: even });
});
