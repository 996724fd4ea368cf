/*
 * Fixes what loosely typed cells become as numbers, lists and ranges, above all where empty, null
 * and missing cells differ.
 */
import { expect, test } from 'vitest';
import { numericValue, parseTrimmedList, splitClassList, toNumberOr, toOptionalNumber, toRangePair, toStringList } from './cells';

test('an empty cell counts as 0, a missing one as no number', () => {
  expect(['', null, false, true, ' 7 ', 'seven', [1, 2], undefined].map(numericValue)).toEqual([0, 0, 0, 1, 7, NaN, NaN, NaN]);
  // Empty text is a finite 0, so the fallback is passed over; undefined and 'x' become NaN and
  // take the 5.
  expect([toNumberOr('', 5), toNumberOr(undefined, 5), toNumberOr('x', 5)]).toEqual([0, 5, 5]);
  expect([toOptionalNumber(' '), toOptionalNumber(null), toOptionalNumber(0)]).toEqual([undefined, undefined, 0]);
});

test.each([
  // cell, toStringList, parseTrimmedList
  [
    ['axe', ' spear ', ''],
    ['axe', 'spear'],
    ['axe', 'spear'],
  ],
  ['axe,spear', ['axe,spear'], ['axe', 'spear']],
  [5, [], ['5']],
  [0, [], []],
  [null, [], []],
])('the lists that %j can mean', (cell, strings, pieces) => {
  // The number 5 is no text, so `toStringList` ignores it while `parseTrimmedList` spells it out;
  // 0 counts as blank for both.
  expect([toStringList(cell), parseTrimmedList(cell)]).toEqual([strings, pieces]);
});

test('weapon classes are named once each, in the order of their first naming', () => {
  expect(splitClassList(['axe', 'mace, axe', 'flail'])).toEqual(['axe', 'mace', 'flail']);
});

test('a range is two numbers and nothing else', () => {
  // Each end is converted before it is checked, so '3' passes, while 'a' becomes NaN and brings
  // the fallback.
  expect([[3, 7], ['3', 7], [3, 7, 9], 3, ['a', 7]].map((cell) => toRangePair(cell, [1, 2]))).toEqual([
    [3, 7],
    [3, 7],
    [1, 2],
    [1, 2],
    [1, 2],
  ]);
});
