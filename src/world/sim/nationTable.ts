import { numericValue } from '../../data/table/cells';
import { indexById, integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { rawRows } from '../../data/table/tables';

const nationSchema = {
  id: text(),
  name: text(),
  capital: text(),
  /** With the capital. */
  cityCount: integer(),
  /** Where its capital should lie, as shares of the map's side. */
  anchorX: number(),
  anchorY: number(),
  color: text(),
  /** Of the cities besides the capital. */
  cityNames: list(),
};

export type Nation = RecordOf<typeof nationSchema>;

export const nationList: readonly Nation[] = readTable('nations', nationSchema);

const nationsById = indexById(nationList);

/** Undefined for SELF, which is the band's own faction, and for local powers. */
export const findNation = (id: string | null | undefined): Nation | undefined => nationsById.get(id ?? '');

export const nationDisplayName = (faction: string | null | undefined): string =>
  findNation(faction)?.name ?? (faction === 'SELF' ? '战团' : '地方势力');

const rules = new Map(rawRows('nation_rules').map(({ key, value }) => [key, value ? numericValue(value) : Number.NaN]));

export function getNationRule(key: string): number {
  const value = rules.get(key) ?? Number.NaN;
  if (!Number.isFinite(value)) throw new Error(`nation_rules.csv: invalid ${key}`);
  return value;
}
