/*
 * Turns one typed table cell into a number, a text, a list or a range. Numbers pass through
 * `numericValue`, which reports failure as NaN so that each caller can choose its own fallback.
 * Lists pass through `filled`, which trims the entries and drops the empty ones.
 */
import { numberLiteral, type PipeTableCell } from './pipeTable';

/* What loaders make of one typed cell. "Unset" is absent or null; "blank" is unset, empty text, false or 0. */

export const isUnset = (cell: PipeTableCell): cell is null | undefined => cell === undefined || cell === null;
/**
 * The text "0" is not blank, only the number is. `readTable` tests untyped cells with this, so a
 * required column holding "0" keeps its row.
 */
export const isBlank = (cell: PipeTableCell): boolean => isUnset(cell) || cell === '' || cell === false || cell === 0;

const isList = (cell: PipeTableCell): cell is readonly (number | string)[] => Array.isArray(cell);

export function numericValue(cell: PipeTableCell): number {
  if (cell === null || cell === false || cell === '') return 0;
  if (cell === true) return 1;
  if (typeof cell === 'number') return cell;
  // `numberLiteral` is stricter than `Number`: "0x10" and "Infinity" end as NaN here.
  if (typeof cell === 'string') return cell.trim() === '' ? 0 : (numberLiteral(cell) ?? Number.NaN);
  return Number.NaN;
}

/**
 * Joining with a bare comma restores a sentence that `typedCell` cut, as its pieces keep their
 * blanks. An unset cell would come out as the word "null" or "undefined", so callers rule that out
 * first.
 */
export const textOf = (cell: PipeTableCell): string => (isList(cell) ? cell.join(',') : String(cell));
export const textOrEmpty = (cell: PipeTableCell): string => (isBlank(cell) ? '' : textOf(cell));
/**
 * Unlike `textOrEmpty`, this keeps 0 and false as words.
 */
const textOrEmptyWhenUnset = (cell: PipeTableCell): string => (isUnset(cell) ? '' : textOf(cell));

export function toNumberOr(cell: PipeTableCell, fallback: number): number {
  const value = numericValue(cell);
  return Number.isFinite(value) ? value : fallback;
}

/**
 * Here blank text and null mean "no number", where `toNumberOr` would read 0.
 */
export function toOptionalNumber(cell: PipeTableCell): number | undefined {
  if (isUnset(cell) || (typeof cell === 'string' && cell.trim() === '')) return undefined;
  const value = numericValue(cell);
  return Number.isFinite(value) ? value : undefined;
}

export type Range = readonly [number, number];

/**
 * Takes a list of exactly two finite numbers and keeps their order; anything else gives the whole
 * fallback, never half of it.
 */
export function toRangePair(cell: PipeTableCell, fallback: Range = [0, 0]): Range {
  if (!isList(cell) || cell.length !== 2) return fallback;
  const [low, high] = cell.map(numericValue);
  return Number.isFinite(low) && Number.isFinite(high) ? [low!, high!] : fallback;
}

const filled = (texts: readonly string[]): string[] => texts.map((text) => text.trim()).filter((text) => text !== '');

/** A single text is one item, never cut at commas. */
export function toStringList(cell: PipeTableCell): string[] {
  if (isList(cell)) return filled(cell.map(textOf));
  return typeof cell === 'string' ? filled([cell]) : [];
}

/**
 * A single text is cut at commas, but the entries of a list are not cut again.
 */
export const parseTrimmedList = (cell: PipeTableCell): string[] =>
  filled(isList(cell) ? cell.map(textOf) : textOrEmpty(cell).split(','));

export function splitClassList(cell: PipeTableCell): string[] {
  if (!isList(cell) && typeof cell !== 'string') return [];
  const texts = isList(cell) ? cell.map(textOrEmptyWhenUnset) : [cell];
  // Entries of a list are cut at commas too, and the set keeps the place of the first naming:
  // ['axe', 'mace, axe'] gives axe, mace.
  return [...new Set(filled(texts.flatMap((text) => text.split(','))))];
}

/**
 * Lets the two parsers below answer undefined instead of an empty list.
 */
const orAbsent = (list: string[]): string[] | undefined => (list.length > 0 ? list : undefined);

export const parseMasteryClasses = (cell: PipeTableCell): string[] | undefined => orAbsent(splitClassList(cell));
export const parseAbilityIdList = (cell: PipeTableCell): string[] | undefined => orAbsent(toStringList(cell));

export const toUpperIdList = (cell: PipeTableCell): string[] =>
  filled(textOrEmpty(cell).split(',')).map((id) => id.toUpperCase());
