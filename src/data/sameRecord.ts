/** `record` itself when `next` holds the same values, so that a comparison by identity shows that nothing has changed. */
export const keepRecord = <T extends object>(record: Partial<T>, next: T): T =>
  (Object.keys(next) as (keyof T)[]).every((key) => Object.is(record[key], next[key])) ? (record as T) : next;

/** The same for lists, entry by entry. */
export const keepList = <T>(list: readonly unknown[], next: readonly T[]): readonly T[] =>
  list.length === next.length && next.every((entry, place) => entry === list[place]) ? (list as readonly T[]) : next;
