/** A priority queue. Equal items come out in any order: a caller that cares puts a running number into its comparison. */
export class BinaryHeap<T> {
  readonly #compare: (a: T, b: T) => number;
  readonly #items: T[] = [];

  /** `compare` is negative when `a` must come out first. */
  constructor(compare: (a: T, b: T) => number) {
    this.#compare = compare;
  }

  get size(): number {
    return this.#items.length;
  }

  push(item: T): void {
    this.#items.push(item);
    this.#bubbleUp(this.#items.length - 1);
  }

  pop(): T | undefined {
    const items = this.#items;
    const last = items.pop();
    if (last === undefined || items.length === 0) return last;
    const first = items[0]!;
    items[0] = last;
    this.#bubbleDown(0);
    return first;
  }

  #bubbleUp(start: number): void {
    for (let index = start; index > 0;) {
      const parent = (index - 1) >> 1;
      if (!this.#isBefore(index, parent)) return;
      this.#swap(index, parent);
      index = parent;
    }
  }

  #bubbleDown(start: number): void {
    for (let index = start; ;) {
      let first = index;
      for (const child of [2 * index + 1, 2 * index + 2]) {
        if (child < this.#items.length && this.#isBefore(child, first)) first = child;
      }
      if (first === index) return;
      this.#swap(index, first);
      index = first;
    }
  }

  #isBefore(index: number, other: number): boolean {
    return this.#compare(this.#items[index]!, this.#items[other]!) < 0;
  }

  #swap(index: number, other: number): void {
    [this.#items[index], this.#items[other]] = [this.#items[other]!, this.#items[index]!];
  }
}
