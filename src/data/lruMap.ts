/**
 * A map that forgets what was used longest ago as soon as it holds more than it may. The limit counts entries, or whatever `sizeOf`
 * measures (bytes of pictures, say).
 */
export class LruMap<Key, Value> {
  readonly limit: number;
  readonly #sizeOf: (value: Value) => number;
  /** From the entry used longest ago to the newest. */
  readonly #entries = new Map<Key, Value>();
  #size = 0;

  constructor(limit: number, sizeOf: (value: Value) => number = () => 1) {
    this.limit = limit;
    this.#sizeOf = sizeOf;
  }

  /** What all entries measure together. */
  get size(): number {
    return this.#size;
  }

  get count(): number {
    return this.#entries.size;
  }

  keys(): IterableIterator<Key> {
    return this.#entries.keys();
  }

  /** The value without counting as a use. */
  peek(key: Key): Value | undefined {
    return this.#entries.get(key);
  }

  get(key: Key): Value | undefined {
    const value = this.#entries.get(key);
    if (value === undefined) return undefined;
    this.#entries.delete(key);
    this.#entries.set(key, value);
    return value;
  }

  /** Returns how many entries were dropped for it. A value above the limit isn't kept, and nothing is dropped for it. */
  set(key: Key, value: Value): number {
    this.delete(key);
    const size = this.#sizeOf(value);
    if (size > this.limit) return 0;
    const dropped = this.trim(this.limit - size);
    this.#entries.set(key, value);
    this.#size += size;
    return dropped;
  }

  delete(key: Key): boolean {
    const value = this.#entries.get(key);
    if (value === undefined) return false;
    this.#size -= this.#sizeOf(value);
    return this.#entries.delete(key);
  }

  /** Drops the entries used longest ago until the rest measures no more than this; returns how many went. */
  trim(size: number): number {
    let dropped = 0;
    for (const key of this.#entries.keys()) {
      if (this.#size <= size) break;
      this.delete(key);
      dropped += 1;
    }
    return dropped;
  }
}
