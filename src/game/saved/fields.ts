/**
 * A save may come from any version, from a stranger's file or from a broken disk. Each of its records is read by one list of its fields;
 * the compiler asks for every field that the record has, so that none is forgotten.
 *
 *     const wound = record<TemporaryInjury>({ templateId: needed(text), inflictedDay: or(day, 1), … });
 */

/** What a game can hold comes back as it is: the very same record when all of it is sound. Anything else is `undefined`. */
export type Reader<T> = (stored: unknown) => T | undefined;

/** Reads a field; only one that the record may lack can be `undefined`. */
export type Fields<T> = { readonly [K in keyof T]-?: (stored: unknown) => T[K] };

const lost = Symbol('without this the record means nothing');

type Loose = Readonly<Record<string, unknown>>;

export const isRecord = (stored: unknown): stored is Loose =>
  typeof stored === 'object' && stored !== null && !Array.isArray(stored);

/** What nobody knows any more stays in it: a newer version may. */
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

/** Takes the place of a value that is missing or damaged. */
export const or =
  <T>(read: Reader<T>, fallback: T) =>
  (stored: unknown): T =>
    read(stored) ?? fallback;

/** As `or`, but what is missing stays missing: older saves tell by it how old they are. */
export const orIfDamaged =
  <T>(read: Reader<T>, fallback: T): Reader<T> =>
  (stored) =>
    stored === undefined ? undefined : (read(stored) ?? fallback);

/** The record goes with it. */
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

/** As `list`, where an empty one says nothing. */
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

/** A list in which each place has its meaning: what can't be read leaves it empty. */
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

/** Of the moment: it means nothing to whoever comes back later. */
export const passing: Reader<never> = () => undefined;

export const text: Reader<string> = (stored) => (typeof stored === 'string' ? stored : undefined);
export const texts = list(text);
/** With something to read in it. */
export const filled: Reader<string> = (stored) => (text(stored)?.trim() ? (stored as string) : undefined);
export const flag: Reader<boolean> = (stored) => (typeof stored === 'boolean' ? stored : undefined);

/** An id that the tables know. */
export const idIn =
  (table: { readonly has: (id: string) => boolean }): Reader<string> =>
  (stored) =>
    typeof stored === 'string' && table.has(stored) ? stored : undefined;

/** All the words that there are. */
export const oneOf =
  <T extends string>(words: Readonly<Record<T, unknown>>): Reader<T> =>
  (stored) =>
    typeof stored === 'string' && Object.hasOwn(words, stored) ? (stored as T) : undefined;

/** Old saves wrote some numbers as text. */
const asNumber = (stored: unknown): unknown => (typeof stored === 'string' && stored.trim() !== '' ? Number(stored) : stored);

/** Beyond its bounds no game gets. */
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
/** From which chance is drawn. */
export const seed = number(Number.MIN_SAFE_INTEGER, Number.MAX_SAFE_INTEGER);
/** Of the calendar; what never happened lies long before it. */
export const day = number(-1000, 1e6);
/** What somebody is good at, and what makes him better. */
export const skill = number(-1e4, 1e4);
/** By which a price or a speed is multiplied. */
export const factor = number(0, 100);
