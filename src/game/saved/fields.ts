import { isRecord } from '../../platform/saveSlots';

/*
 * A save may come from any version or a foreign file, and may be damaged. Each of its records is read by a list of its fields. The
 * compiler asks for every field that the record has, so that none is forgotten.
 *
 *     const wound = record<TemporaryInjury>({ templateId: needed(text), inflictedDay: or(day, 1), … });
 */

/** Returns a sound value as it is, a record with damaged fields mended, and `undefined` for a value that can't be used. */
export type Reader<T> = (stored: unknown) => T | undefined;

/** A reader for each field. Only one that is optional in the record may return `undefined`. */
export type Fields<T> = { readonly [K in keyof T]-?: (stored: unknown) => T[K] };

const lost = Symbol('without this the record means nothing');

/** Unknown fields are kept, because a newer version may know them. */
export function record<T extends object>(fields: Fields<T>): Reader<T> {
  const readers = Object.entries<(stored: unknown) => unknown>(fields);
  return (stored) => {
    if (!isRecord(stored)) return undefined;
    let mended: Record<string, unknown> | undefined;
    for (const [name, read] of readers) {
      const value = stored[name];
      const sound = read(value);
      if (sound === value) continue;
      if (sound === lost) return undefined;
      mended ??= { ...stored };
      if (sound === undefined) delete mended[name];
      else mended[name] = sound;
    }
    return (mended ?? stored) as T;
  };
}

/** Replaces a missing or damaged value by the fallback. */
export const or =
  <T>(read: Reader<T>, fallback: T) =>
  (stored: unknown): T =>
    read(stored) ?? fallback;

/** As `or`, but a missing value stays missing, because that tells the version of an old save. */
export const orIfDamaged =
  <T>(read: Reader<T>, fallback: T): Reader<T> =>
  (stored) =>
    stored === undefined ? undefined : (read(stored) ?? fallback);

/** Without this field the whole record is dropped. */
export const needed =
  <T>(read: Reader<T>) =>
  (stored: unknown): T =>
    read(stored) ?? (lost as T);

export const nullable =
  <T>(read: Reader<T>): Reader<T | null> =>
  (stored) =>
    stored === null ? null : read(stored);

const isSameList = (list: readonly unknown[], stored: readonly unknown[]): boolean =>
  list.every((entry, place) => entry === stored[place]);

/** Entries that can't be read are left out. */
export const list =
  <T>(read: Reader<T>): Reader<readonly T[]> =>
  (stored) => {
    if (!Array.isArray(stored)) return undefined;
    const entries = stored.map(read);
    return isSameList(entries, stored) ? stored : entries.filter((entry) => entry !== undefined);
  };

/** As `list`, but `undefined` for an empty one. */
export const some =
  <T>(read: Reader<T>): Reader<readonly T[]> =>
  (stored) => {
    const sound = list(read)(stored);
    return sound?.length ? sound : undefined;
  };

/** The whole list is refused when one entry is damaged. */
export const every =
  <T>(read: Reader<T>): Reader<readonly T[]> =>
  (stored) => {
    const sound = list(read)(stored);
    return sound?.length === (stored as readonly unknown[] | undefined)?.length ? sound : undefined;
  };

/** A list in which each place has its meaning: an entry that can't be read becomes null. */
export const places =
  <T>(read: Reader<T>): Reader<readonly (T | null)[]> =>
  (stored) => {
    if (!Array.isArray(stored)) return undefined;
    const entries = stored.map((entry) => read(entry) ?? null);
    return isSameList(entries, stored) ? stored : entries;
  };

export const byKey =
  <T>(read: Reader<T>): Reader<Readonly<Record<string, T>>> =>
  (stored) => {
    if (!isRecord(stored)) return undefined;
    const entries = Object.entries(stored);
    const sound = entries.flatMap(([key, value]): [string, T][] => {
      const entry = read(value);
      return entry === undefined ? [] : [[key, entry]];
    });
    const isSame = sound.length === entries.length && sound.every(([, value], place) => value === entries[place]![1]);
    return isSame ? (stored as Readonly<Record<string, T>>) : Object.fromEntries(sound);
  };

/** For fields that matter only for a moment: they aren't loaded. */
export const passing: Reader<never> = () => undefined;

export const text: Reader<string> = (stored) => (typeof stored === 'string' ? stored : undefined);
export const texts = list(text);
/** A text with more than spaces in it. */
export const filled: Reader<string> = (stored) => (text(stored)?.trim() ? (stored as string) : undefined);
export const flag: Reader<boolean> = (stored) => (typeof stored === 'boolean' ? stored : undefined);

/** An id that the tables know. */
export const idIn =
  (table: { readonly has: (id: string) => boolean }): Reader<string> =>
  (stored) =>
    typeof stored === 'string' && table.has(stored) ? stored : undefined;

/** One of the keys of `words`. */
export const oneOf =
  <T extends string>(words: Readonly<Record<T, unknown>>): Reader<T> =>
  (stored) =>
    typeof stored === 'string' && Object.hasOwn(words, stored) ? (stored as T) : undefined;

/** Old saves wrote some numbers as text. */
const asNumber = (stored: unknown): unknown => (typeof stored === 'string' && stored.trim() !== '' ? Number(stored) : stored);

/** Numbers outside the bounds are damaged: no game reaches them. */
export const number =
  (min: number, max: number): Reader<number> =>
  (stored) => {
    const value = asNumber(stored);
    return typeof value === 'number' && value >= min && value <= max ? value : undefined;
  };

/** Without a fraction. */
export const whole =
  (min: number, max: number): Reader<number> =>
  (stored) => {
    const value = number(min, max)(stored);
    return value && Math.floor(value);
  };

export const amount = number(-1e9, 1e9);
export const count = number(0, 1e9);
/** The seed of a random generator. */
export const seed = number(Number.MIN_SAFE_INTEGER, Number.MAX_SAFE_INTEGER);
/** A day of the game. Events that never happened have one far below 0. */
export const day = number(-1000, 1e6);
/** Stats of people and bonuses on them. */
export const skill = number(-1e4, 1e4);
/** A factor on a price, a speed and the like. */
export const factor = number(0, 100);
