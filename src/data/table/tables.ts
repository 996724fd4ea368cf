/*
 * Holds the CSV texts of the game and hands them out by table name, either as catalogue rows or as
 * raw rows. Both ways go through one lookup, which throws for an unknown name and passes the text
 * through withPackageFiles before it is parsed, so neither kind of row skips that step.
 */
import { withPackageFiles } from '../packageFiles';
import { parseCatalogTable, parseRawRows, type PipeTableRow, type RawRow } from './pipeTable';

/** Every table of the game, compiled in as text: `csv/<name>.csv` is the table `<name>`. */
const texts = import.meta.glob<string>('/csv/*.csv', { query: '?raw', import: 'default', eager: true });

/**
 * Cuts the folder and the ending off the path: "/csv/traits.csv" becomes "traits".
 */
export const tableNames: readonly string[] = Object.keys(texts).map((path) => path.slice('/csv/'.length, -'.csv'.length));

export function tableText(name: string): string {
  const text = texts[`/csv/${name}.csv`];
  if (text === undefined) throw new Error(`${name}.csv is missing`);
  return withPackageFiles(text);
}

export const catalogRows = (name: string): PipeTableRow[] => parseCatalogTable(tableText(name));
export const rawRows = (name: string): RawRow[] => parseRawRows(tableText(name));
