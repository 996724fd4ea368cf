import { readTable, text, optionalNumber } from './table/schema';

const rules = new Map(
  readTable('mercenary_generation_rules', { key: text(), value: optionalNumber() }).map(({ key, value }) => [key, value]),
);

/** No character can be generated without these, so a missing one is an error. */
export function getMercenaryGenerationRule(key: string): number {
  const value = rules.get(key);
  if (value === undefined) throw new Error(`Missing mercenary generation rule '${key}'.`);
  return value;
}
