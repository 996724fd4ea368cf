import { clamp } from '../numbers';
import { isBlank, numericValue, toOptionalNumber, toRangePair, toStringList, type Range } from './cells';
import { typedCell, type PipeTableCell, type RawRow } from './pipeTable';
import { rawRows } from './tables';

/**
 * One schema a table: each field with its column, kind, default and bounds; the record's type follows from it.
 *
 *     const perkEffects = readTable('perk_effects', { perkId: text(), effectKey: text(), value: number() });
 *
 * Text fields read the cell as it is written, so a comma in a sentence stays a comma.
 */
export interface Field<T> {
  readonly column?: string;
  /** The whole row is for complaints that name it. */
  read(cell: string | undefined, row?: RawRow): T;
  /** Whether a filled cell is valid here. A running game takes the default for an invalid one; a test reports it to the table's author. */
  accepts?(cell: string): boolean;
}

export type Schema = Readonly<Record<string, Field<unknown>>>;
export type RecordOf<S extends Schema> = { readonly [K in keyof S]: S[K] extends Field<infer T> ? T : never };

export interface Bounds {
  readonly min?: number;
  readonly max?: number;
}

const withinBounds = (value: number, { min = -Infinity, max = Infinity }: Bounds): number => clamp(value, min, max);

/** Any field under another column name. */
export const from = <T>(column: string, field: Field<T>): Field<T> => ({ ...field, column });

export const isMissing = (cell: string | undefined): cell is undefined => cell === undefined || cell === '' || cell === 'null';
const isNumber = (cell: string): boolean => Number.isFinite(numericValue(cell));

export const text = (fallback = ''): Field<string> => ({ read: (cell) => (isMissing(cell) ? fallback : cell) });
export const optionalText = (): Field<string | undefined> => ({ read: (cell) => (isMissing(cell) ? undefined : cell) });

/** One of a few words; anything else is the fallback. */
export const choice = <T extends string>(allowed: readonly T[], fallback: T): Field<T> => ({
  read: (cell) => allowed.find((word) => word === cell) ?? fallback,
  accepts: (cell) => allowed.some((word) => word === cell),
});

/** An empty, missing or unreadable cell gives the fallback; 0 is a value. */
export const number = (fallback = 0, bounds: Bounds = {}): Field<number> => ({
  read: (cell) => withinBounds(isMissing(cell) ? fallback : finiteOr(numericValue(cell), fallback), bounds),
  accepts: isNumber,
});

/** As `number`, for what is never 0: such a cell counts as empty. */
export const nonZero = (fallback: number, bounds: Bounds = {}): Field<number> => ({
  read: (cell) => withinBounds(number(fallback).read(cell) || fallback, bounds),
  accepts: isNumber,
});

export const integer = (fallback = 0, bounds: Bounds = {}): Field<number> => ({
  read: (cell) => Math.floor(number(fallback, bounds).read(cell)),
  accepts: isNumber,
});

export const optionalNumber = (): Field<number | undefined> => ({
  read: (cell) => (isMissing(cell) ? undefined : toOptionalNumber(cell)),
  accepts: isNumber,
});

/** True only for "true", or for everything but "false" where the fallback is true. */
export const flag = (fallback = false): Field<boolean> => ({
  read: (cell) => (fallback ? cell?.toLowerCase() !== 'false' : cell?.toLowerCase() === 'true'),
  accepts: (cell) => ['true', 'false'].includes(cell.toLowerCase()),
});

export const list = (): Field<readonly string[]> => ({
  read: (cell) => (isMissing(cell) ? [] : toStringList(cell.split(','))),
});

export const range = (fallback: Range = [0, 0]): Field<Range> => ({
  read: (cell) => toRangePair(cell?.split(','), fallback),
  accepts: (cell) => cell.split(',').length === 2 && cell.split(',').every(isNumber),
});

/** A cell that a function such as `parseHexOffsets` converts. */
export const cell = <T>(convert: (cell: PipeTableCell) => T): Field<T> => ({ read: (raw) => convert(typedCell(raw)) });

const finiteOr = (value: number, fallback: number): number => (Number.isFinite(value) ? value : fallback);

export function readRecord<S extends Schema>(schema: S, row: RawRow): RecordOf<S> {
  const record: Record<string, unknown> = {};
  for (const [name, field] of Object.entries(schema)) record[name] = field.read(row[field.column ?? name], row);
  return record as RecordOf<S>;
}

/** Every table that was read since the program began, with its schema: a test checks their cells. */
export const tablesRead: { readonly name: string; readonly schema: Schema; readonly rows: () => readonly RawRow[] }[] = [];

/** All rows of a table; those that leave a `required` column blank are dropped. */
export function readTable<S extends Schema>(
  name: string,
  schema: S,
  required: readonly (keyof S & string)[] = [],
): RecordOf<S>[] {
  tablesRead.push({ name, schema, rows: () => rawRows(name) });
  const columns = required.map((field) => schema[field]?.column ?? field);
  return rawRows(name)
    .filter((row) => columns.every((column) => !isBlank(row[column])))
    .map((row) => readRecord(schema, row));
}

/** A map by id; a later row with the same id replaces an earlier one. */
export const indexById = <T extends { readonly id: string }>(records: readonly T[]): ReadonlyMap<string, T> =>
  new Map(records.map((record) => [record.id, record]));
