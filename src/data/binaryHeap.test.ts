/*
 * Compares the heap with a plain array that is sorted again before each removal.
 */
import { expect, it } from 'vitest';
import { BinaryHeap } from './binaryHeap';
import { createSeededRandom, randomIntWithRng } from './random';

it('hands everything out in order, whatever is pushed in between', () => {
  const random = createSeededRandom(5);
  // Keys repeat often among 500 items, so the place breaks ties and leaves one valid order.
  const heap = new BinaryHeap<{ key: number; place: number }>((a, b) => a.key - b.key || a.place - b.place);
  const kept: { key: number; place: number }[] = [];
  for (let place = 0; place < 500; place++) {
    const item = { key: randomIntWithRng(0, 20, random), place };
    heap.push(item);
    kept.push(item);
    // Places 0, 3, 6 and so on pop: 167 items leave early and 333 remain.
    if (place % 3 > 0) continue;
    kept.sort((a, b) => a.key - b.key || a.place - b.place);
    expect(heap.pop()).toBe(kept.shift());
  }
  kept.sort((a, b) => a.key - b.key || a.place - b.place);
  expect(Array.from({ length: heap.size }, () => heap.pop())).toEqual(kept);
  expect(heap.pop()).toBeUndefined();
});
