/*
 * The text format of every data table: a header of column names, then one record a line, cells separated by "|".
 * There is no quoting: a cell can hold neither "|" nor a line break.
 */

export type PipeTableCell = null | boolean | number | string | readonly (number | string)[] | undefined;
export type PipeTableRow = Readonly<Record<string, PipeTableCell>>;

/** Cells as they stand in the file, trimmed. A column that a short row leaves out is undefined. */
export type RawRow = Readonly<Record<string, string | undefined>>;

const NUMBER_LITERAL = /^[+-]?(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?$/;

/** The number that a whole text spells, or undefined. */
export function numberLiteral(text: string): number | undefined {
  const trimmed = text.trim();
  return NUMBER_LITERAL.test(trimmed) ? Number(trimmed) : undefined;
}

export function parseRawRows(text: string): RawRow[] {
  const lines = text
    .trim()
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line !== '');
  const header = lines.shift();
  if (header === undefined) return [];
  const columns = header.split('|').map((name) => name.trim());
  return lines.map((line) => {
    const cells = line.split('|');
    return Object.fromEntries(columns.map((column, i) => [column, cells[i]?.trim()]));
  });
}

/** The blanks around a text item stay, so that a sentence with commas can be put together again as it was written. */
const listItem = (text: string): number | string => (text.trim() === '' ? 0 : (numberLiteral(text) ?? text));

/** One cell typed by what it looks like. */
export function typedCell(text: string | undefined): PipeTableCell {
  if (text === undefined) return undefined;
  if (text === 'null') return null;
  if (text === 'true') return true;
  if (text === 'false') return false;
  const number = numberLiteral(text);
  if (number !== undefined) return number;
  return text.includes(',') ? text.split(',').map(listItem) : text;
}

/** Every cell typed by what it looks like. */
export function parseCatalogTable(text: string): PipeTableRow[] {
  if (text.trim() === '') throw new Error('A data table is empty: its header line is missing');
  return parseRawRows(text).map((row) =>
    Object.fromEntries(Object.entries(row).map(([column, cell]) => [column, typedCell(cell)])),
  );
}
