/*
 * Checks the settings reader against the real table and against copies of it in which one value is
 * spoiled.
 */
import { expect, test } from 'vitest';
import { rawRows } from '../data/table/tables';
import { readLoadingScreenConfig } from './loadingScreenConfig';

/**
 * Only an existing row is changed. With an unknown key the rows stay valid and nothing would
 * throw.
 */
const changed = (key: string, value: string) =>
  rawRows('loading_screen').map((row) => (row.key === key ? { ...row, value } : row));

test('the shade keeps its commas', () => {
  expect(readLoadingScreenConfig().shade).toMatch(/^linear-gradient\(180deg, rgba\(0,0,0,0\.12\) 20%, /);
});

test.each([
  ['gapPx', '0', 'invalid gapPx'],
  ['gapPx', 'abc', 'invalid gapPx'],
  ['mapTitle', '', 'missing mapTitle'],
])('%s "%s" stops the start', (key, value, complaint) => {
  expect(() => readLoadingScreenConfig(changed(key, value))).toThrow(`loading_screen.csv: ${complaint}`);
});
