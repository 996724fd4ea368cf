/*
 * Reads two rows through one schema with a field of each common kind: one row is filled in
 * properly, the other has gaps and unusable cells.
 */
import { expect, test } from 'vitest';
import { choice, flag, from, integer, list, number, optionalNumber, range, readRecord, text } from './schema';

const schema = {
  story: text(),
  price: from('value', number(10, { min: 0 })),
  size: integer(1),
  weight: optionalNumber(),
  tier: choice(['LOW', 'HIGH'], 'LOW'),
  isShown: flag(true),
  classes: list(),
  days: range([1, 2]),
};

test('fields read their cells as written; commas part only what is a list', () => {
  // `price` takes its cell from the column `value`, and its "0" counts as a value, not as a gap.
  // The size 2.9 is rounded down.
  expect(
    readRecord(schema, {
      story: '他说, 走',
      value: '0',
      size: '2.9',
      weight: '',
      tier: 'HIGH',
      isShown: 'false',
      classes: 'axe, mace',
      days: '3,7',
    }),
  ).toEqual({
    story: '他说, 走',
    price: 0,
    size: 2,
    weight: undefined,
    tier: 'HIGH',
    isShown: false,
    classes: ['axe', 'mace'],
    days: [3, 7],
  });
});

test('what a row leaves out or garbles takes the default, within its bounds', () => {
  // "-5" is a readable number, so it is raised to the minimum 0 and does not become the default
  // 10. "big", "MIDDLE" and the lone "3" can't be read and take their defaults.
  expect(readRecord(schema, { value: '-5', size: 'big', tier: 'MIDDLE', days: '3' })).toEqual({
    story: '',
    price: 0,
    size: 1,
    weight: undefined,
    tier: 'LOW',
    isShown: true,
    classes: [],
    days: [1, 2],
  });
});
