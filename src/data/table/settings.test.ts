/*
 * Checks how the readers of `SettingsTable` treat repeated, empty and unusable values. Rows go
 * through `parseCatalogTable` first, so the readers meet typed cells: numbers, words and lists cut
 * at commas.
 */
import { describe, expect, test } from 'vitest';
import { parseCatalogTable } from './pipeTable';
import { SettingsTable } from './settings';

const table = (...lines: string[]) => new SettingsTable(parseCatalogTable(['key|value', ...lines].join('\n')));

describe('a settings table', () => {
  test('the first row with a key is the one that counts, also when it is empty', () => {
    // The readers can be taken off the table like this because they are arrow functions, which
    // keep their `this`.
    const { readConfigNumber } = table('zoom|', 'zoom|2', 'pair|1,2');
    // The empty first `zoom` reads as 0 and hides the 2; the pair is a list, hence no number, and
    // gives the fallback.
    expect([readConfigNumber('zoom', 7), readConfigNumber('pair', 7), readConfigNumber('missing', 7)]).toEqual([0, 7, 7]);
  });

  test.each([
    ['YES', true],
    ['Off', false],
    ['1', true],
    ['2', undefined],
    ['', undefined],
  ])('"%s" as a switch', (text, expected) => {
    const { readConfigBoolean } = table(`grid|${text}`);
    // Each word is read with both fallbacks, so an undefined expectation means that the fallback
    // itself comes back.
    expect([readConfigBoolean('grid', true), readConfigBoolean('grid', false)]).toEqual([expected ?? true, expected ?? false]);
  });

  test('a sentence with commas comes back as it was written', () => {
    const shade = 'linear-gradient(180deg, rgba(0,0,0,0.12) 20%, #000 100%)';
    expect(table(`shade|${shade}`).readConfigText('shade', '')).toBe(shade);
  });

  test('a colour is three numbers within 0 and 255, or the fallback as given', () => {
    const { readConfigColor } = table('a|255,128,0', 'b|300 -5 12.6', 'c|1,2');
    // 300 is lowered to 255, -5 raised to 0 and 12.6 rounded to 13; two numbers are too few for a
    // colour.
    expect(['a', 'b', 'c'].map((key) => readConfigColor(key, 'none'))).toEqual(['255, 128, 0', '255, 0, 13', 'none']);
  });

  test('a choice is one of the allowed words', () => {
    const { readConfigChoice } = table('size|M', 'mode|huge');
    expect([readConfigChoice('size', 'S', ['S', 'M']), readConfigChoice('mode', 'S', ['S', 'M'])]).toEqual(['M', 'S']);
  });
});
