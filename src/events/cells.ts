/*
 * Reads the text in event table cells into key-value maps, lists, ranges, slot conditions, checks
 * and effects. The larger parsers first split a cell with `parseEventKeyValues` and then read the
 * values by key. Stat names are taken over unchecked, so the code that uses them must cope with
 * unknown ones.
 */
import type { Range } from '../data/table/cells';
import { numberLiteral } from '../data/table/pipeTable';
import type { StatKey } from '../people/types';
import type { EventCheck, EventEffect, EventSlotConditions } from './types';

/* The small formats inside the cells of the event tables. */

export type KeyValues = ReadonlyMap<string, string>;

/** "food=0-60;morale=-20-5" */
export const parseEventKeyValues = (cell: string): KeyValues =>
  new Map(
    cell.split(';').flatMap((part) => {
      // Only the first equals sign separates, so a value may contain others. A part without one
      // gets an empty key and is dropped; of two equal keys the later value counts.
      const equals = part.indexOf('=');
      const key = part.slice(0, Math.max(0, equals)).trim();
      return key === '' ? [] : [[key, part.slice(equals + 1).trim()] as const];
    }),
  );

/** "brave+fearless" */
export const splitEventList = (cell: string): string[] =>
  cell
    .split('+')
    .map((item) => item.trim())
    .filter((item) => item !== '');

/** "-20-5" is from -20 to 5. Null: no limit. */
export function parseEventRange(cell: string): Range | null {
  // The low end may start with a minus but holds no other, so the next minus separates: "-20--5"
  // is from -20 to -5.
  const [, low = '', high = ''] = /^(-?[^-]+)-(.+)$/.exec(cell.trim()) ?? [];
  const [from, to] = [numberLiteral(low), numberLiteral(high)];
  return from === undefined || to === undefined ? null : [from, to];
}

/**
 * A missing key gives undefined, a key with a blank value an empty list.
 */
const listOf = (values: KeyValues, key: string): string[] | undefined => {
  const cell = values.get(key);
  return cell === undefined ? undefined : splitEventList(cell);
};

const numberOf = (text: string | undefined): number | undefined => (text ? numberLiteral(text) : undefined);

export function parseSlotConditions(cell: string): EventSlotConditions {
  const values = parseEventKeyValues(cell);
  return {
    requiresTraits: listOf(values, 'traits'),
    forbidsTraits: listOf(values, 'forbidTraits'),
    requiresBackgrounds: listOf(values, 'backgrounds'),
    requiresInjuries: listOf(values, 'injuries'),
  };
}

/** Undefined without a stat or a difficulty. */
export function parseEventCheck(cell: string): EventCheck | undefined {
  const values = parseEventKeyValues(cell);
  const [stat, difficulty] = [values.get('stat'), values.get('difficulty')];
  if (!stat || !difficulty) return undefined;
  return {
    stat: stat as StatKey,
    difficulty: numberLiteral(difficulty) ?? 1,
    participantSlot: values.get('slot'),
    target: values.get('target'),
    bonusTraitIds: listOf(values, 'bonusTraits') ?? [],
    bonus: numberOf(values.get('bonus')),
  };
}

/** Each field's names in the tables; the first that is filled counts. */
const textFields = {
  statKey: ['stat'],
  textValue: ['value', 'traitId', 'itemId', 'backgroundId', 'enemyName', 'state', 'flag', 'entityType', 'questType', 'tag'],
  textValue2: ['value2', 'name', 'enemyType', 'cityId', 'title'],
  textValue3: ['value3', 'worldAIType', 'biome', 'description', 'faction'],
  textValue4: ['value4', 'faction'],
} as const;

/**
 * A name may serve two fields. With `difficulty=1;rewardGold=150`, `numValue2` is 1 and
 * `numValue3` is 150; without the difficulty both are 150. `daysLeft` counts only when `num3` and
 * `rewardGold` are blank.
 */
const numberFields = {
  amount: ['amount'],
  numValue2: ['num2', 'difficulty', 'rewardGold'],
  numValue3: ['num3', 'rewardGold', 'daysLeft'],
} as const;

/** Null without a type. */
export function parseEventEffect(scope: string, cell: string): EventEffect | null {
  const values = parseEventKeyValues(cell);
  const type = values.get('type');
  if (!type) return null;
  // Blank values are passed over. For numbers the choice falls before the text is read, so a first
  // name filled with something other than a number leaves the field out, even if a later name
  // holds one.
  const find = (keys: readonly string[]): string | undefined => keys.map((key) => values.get(key)).find(Boolean);
  const texts = Object.entries(textFields).map(([field, keys]) => [field, find(keys)]);
  const numbers = Object.entries(numberFields).map(([field, keys]) => [field, numberOf(find(keys))]);
  const filled = [...texts, ...numbers].filter(([, value]) => value !== undefined);
  return { scope, type, ...Object.fromEntries(filled) };
}
