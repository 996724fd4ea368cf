/*
 * Covers the way from the text of a table to typed cells: splitting into rows, telling numbers
 * from words, and cutting at commas.
 */
import { describe, expect, test } from 'vitest';
import { numberLiteral, parseCatalogTable, parseRawRows, typedCell } from './pipeTable';

describe('a pipe table', () => {
  test('names each cell by its column, whatever the line ends and blanks', () => {
    // `trim` also removes the byte order mark, which would otherwise become part of the first
    // column's name. The short row still gets a `name` key, holding undefined.
    expect(parseRawRows('\uFEFF id | name \r\n\r\n  w_1| 铁 剑 \r\nw_2\n')).toEqual([
      { id: 'w_1', name: '铁 剑' },
      { id: 'w_2', name: undefined },
    ]);
  });

  test('may have no rows, but a catalogue refuses to be empty', () => {
    expect(parseCatalogTable('id|name')).toEqual([]);
    // A header without rows is a valid empty table; blank text has no header and throws.
    expect(() => parseCatalogTable(' ')).toThrow('header');
  });

  test.each([
    ['null', null],
    ['true', true],
    ['TRUE', 'TRUE'],
    ['-1.5e2', -150],
    ['.5', 0.5],
    ['5.', 5],
    ['0x10', '0x10'],
    ['Infinity', 'Infinity'],
    ['', ''],
    ['1,b', [1, 'b']],
  ])('types the cell "%s"', (text, value) => {
    expect(typedCell(text)).toEqual(value);
  });

  test('a catalogue keeps the blanks in a sentence that a comma cut, so that it can be joined again', () => {
    // Joined with a comma, the two pieces give "one, two" again.
    expect(parseCatalogTable('a\none, two')[0]!.a).toEqual(['one', ' two']);
  });

  test('a number is the whole text or none of it', () => {
    expect(['12', ' 7 ', '12px', '1 2', '', '+'].map(numberLiteral)).toEqual([12, 7, undefined, undefined, undefined, undefined]);
  });
});
