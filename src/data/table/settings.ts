/*
 * Reads tables of keys and values in three ways. `SettingsTable` holds typed cells and answers key
 * by key, with a fallback for what it can't use. `readSettings` gathers the raw values into one
 * row and lets a schema read it as a record. The `require` functions accept no fallback and throw
 * at the first bad key; the two stricter ones build on `requireNumbers`.
 */
import { clamp } from '../numbers';
import { isUnset, numericValue, textOf, toNumberOr } from './cells';
import type { PipeTableCell, PipeTableRow, RawRow } from './pipeTable';
import { readRecord, tablesRead, type RecordOf, type Schema } from './schema';
import { catalogRows, rawRows } from './tables';

/** Key|value tables. The first row with a key wins. */
export class SettingsTable {
  readonly #cells = new Map<string, PipeTableCell>();

  constructor(rows: readonly PipeTableRow[]) {
    // Testing with `has` and not by value lets an empty first row hold its key against later ones.
    // Keys that were typed as numbers or switches are skipped.
    for (const row of rows) if (typeof row.key === 'string' && !this.#cells.has(row.key)) this.#cells.set(row.key, row.value);
  }

  /**
   * An empty value reads as 0; the fallback is for missing keys, lists and words.
   */
  readonly readConfigNumber = (key: string, fallback: number): number =>
    this.#cells.has(key) ? toNumberOr(this.#cells.get(key), fallback) : fallback;

  readonly readConfigBoolean = (key: string, fallback: boolean): boolean => {
    // Typed cells are turned back into words first, so true and 1 are matched in the same way as
    // "yes".
    const word = this.readConfigText(key, '').toLowerCase();
    if (['1', 'true', 'yes', 'on'].includes(word)) return true;
    return ['0', 'false', 'no', 'off'].includes(word) ? false : fallback;
  };

  readonly readConfigText = (key: string, fallback: string): string => {
    const cell = this.#cells.get(key);
    // Only an unset cell gives the fallback; an empty one gives empty text.
    return isUnset(cell) ? fallback : textOf(cell).trim();
  };

  /** Three numbers as "r, g, b". */
  readonly readConfigColor = (key: string, fallback: string): string => {
    // Parts may be separated by commas, blanks or both. Whatever is no number is dropped before
    // the count, so "x 1 2 3" still gives "1, 2, 3".
    const parts = this.readConfigText(key, '')
      .split(/[,\s]+/)
      .filter((part) => part !== '')
      .map(numericValue)
      .filter(Number.isFinite);
    return parts.length === 3 ? parts.map((part) => clamp(Math.round(part), 0, 255)).join(', ') : fallback;
  };

  readonly readConfigChoice = <T extends string>(key: string, fallback: T, allowed: readonly T[]): T => {
    // The match is exact, including upper and lower case.
    const word = this.readConfigText(key, fallback);
    return allowed.find((candidate) => candidate === word) ?? fallback;
  };
}

export const settingsTable = (name: string): SettingsTable => new SettingsTable(catalogRows(name));

/**
 * A settings table as one typed record: field → its key, default and bounds.
 *
 *     const campConfig = readSettings('camp', { healMultiplier: from('heal_multiplier', number(1, { min: 0 })) });
 */
export function readSettings<S extends Schema>(name: string, schema: S, keyColumn = 'key'): RecordOf<S> {
  // The whole table is registered as a single row with the keys as its columns, so a check of
  // `tablesRead` can treat it like any other table.
  tablesRead.push({ name, schema, rows: () => [valuesByKey(name, keyColumn)] });
  return readRecord(schema, valuesByKey(name, keyColumn));
}

function valuesByKey(name: string, keyColumn: string): RawRow {
  const values: Record<string, string | undefined> = {};
  for (const row of rawRows(name)) {
    const key = row[keyColumn];
    // The first value that is not undefined stays: an empty text keeps its key, while a row too
    // short to have a value leaves it to a later row.
    if (key) values[key] ??= row.value;
  }
  return values;
}

/** For tables that the game can't run without: each key must hold a finite number, else the start stops with `complaint + key`. */
export function requireNumbers<K extends string>(
  name: string,
  keys: readonly K[],
  complaint: string,
): Readonly<Record<K, number>> {
  // Building the map from pairs means that the last row with a key counts here.
  const cells = new Map(rawRows(name).map((row) => [row.key, row.value]));
  return Object.fromEntries(
    keys.map((key) => {
      const cell = cells.get(key);
      // The test for empty text comes first because `numericValue` would turn it into 0 and a
      // forgotten number would pass.
      const value = cell ? numericValue(cell) : Number.NaN;
      if (!Number.isFinite(value)) throw new Error(`${complaint}${key}`);
      return [key, value];
    }),
  ) as Record<K, number>;
}

/** As `requireNumbers`, for sizes, times and shares: none may be below 0. */
export function requireAmounts<K extends string>(
  name: string,
  keys: readonly K[],
  complaint: string,
): Readonly<Record<K, number>> {
  const amounts = requireNumbers(name, keys, complaint);
  // Runs after all keys have proved to be finite numbers; 0 is allowed.
  const negative = keys.find((key) => amounts[key] < 0);
  if (negative) throw new Error(complaint + negative);
  return amounts;
}

/** As `requireNumbers`, each within its own bounds. */
export function requireWithin<K extends string>(
  name: string,
  bounds: Readonly<Record<K, readonly [min: number, max: number]>>,
  complaint: string,
): Readonly<Record<K, number>> {
  const keys = Object.keys(bounds) as K[];
  for (const key of keys) {
    const [min, max] = bounds[key];
    // Reading one key at a time makes the complaint name the first key, in the order of `bounds`,
    // that is missing, unreadable or out of bounds. Both bounds are themselves allowed.
    const value = requireNumbers(name, [key], complaint)[key];
    if (value < min || value > max) throw new Error(complaint + key);
  }
  return requireNumbers(name, keys, complaint);
}
