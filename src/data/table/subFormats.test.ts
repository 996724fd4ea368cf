/*
 * Pins down how the parsers of small cell formats treat odd input: some drop the bad piece, some
 * put 0 in its place, and the affix parser returns null when a part is missing.
 */
import { expect, test } from 'vitest';
import { parseAffixSpec, parseAffixValue, parseHeightList, parseHexOffsets, parseMaterialRequirements } from './subFormats';

// "iron:0" and "coal" fall to the same filter, since neither has a count above 0.
test('materials with a count above 0', () => {
  expect(parseMaterialRequirements(['steel:2', 'iron:0', 'coal', 'hide:1.5'])).toEqual([
    { materialId: 'steel', count: 2 },
    { materialId: 'hide', count: 1.5 },
  ]);
  expect(parseMaterialRequirements('steel:2')).toHaveLength(1);
});

// A single percent sign is removed, so "5%%" leaves "5%", which is no number: the value becomes 0
// while the ending still makes it a percentage.
test.each([
  ['+12%', 12, 'percent'],
  ['-5', -5, 'flat'],
  ['5%%', 0, 'percent'],
  ['much', 0, 'flat'],
])('the affix value %s', (text, value, valueType) => {
  expect(parseAffixValue(text)).toEqual({ value, valueType });
});

test('an affix keeps its own kind of value, and an unknown one its id for a name', () => {
  const known = new Map([['crit', { name: '会心', type: 'flat' as const, tag: 'attack' }]]);
  expect(parseAffixSpec('crit : +8%', known)).toMatchObject({ name: '会心', value: 8, valueType: 'flat', tag: 'attack' });
  expect(parseAffixSpec('luck:+8%', known)).toMatchObject({ id: 'luck', name: 'luck', valueType: 'percent' });
  expect([parseAffixSpec('crit', known), parseAffixSpec('', known)]).toEqual([null, null]);
});

// The pieces are joined again before parsing: 1.7, "-2.9;3" and 4 become the pairs 1.7,-2.9 and
// 3,4, which are then cut towards zero.
test('hexes as whole numbers, however the reader has cut the cell', () => {
  expect(parseHexOffsets([1.7, '-2.9;3', 4])).toEqual([
    { q: 1, r: -2 },
    { q: 3, r: 4 },
  ]);
  expect([parseHexOffsets('a,1'), parseHexOffsets('')]).toEqual([[], []]);
});

test('an empty height is ground level', () => {
  expect([parseHeightList('1;2'), parseHeightList(''), parseHeightList('1;;x;3')]).toEqual([[1, 2], [0], [1, 0, 3]]);
});
