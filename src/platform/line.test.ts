/*
 * Checks the download order by holding back one load in sight and watching which pictures are
 * requested after each step.
 */
import { expect, test, vi } from 'vitest';
import { fetchAhead, lineIsFree, loadFirst } from './line';

test('what is on the screen is fetched first, then what will be needed soon, then music', async () => {
  const asked: Picture[] = [];
  // Notes itself on creation, so `asked` shows requests in the order in which they were made.
  class Picture extends EventTarget {
    src = '';
    constructor() {
      super();
      asked.push(this);
    }
  }
  vi.stubGlobal('Image', Picture);
  const arrive = (): void => {
    // Empties the list first, so the next check sees only pictures requested after these arrived.
    for (const picture of asked.splice(0)) picture.dispatchEvent(new Event('load'));
  };
  // A timer fires after the pending promise callbacks, so whole chains of them have run by then.
  const afterwards = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));
  let finishLooking = (): void => {};
  void loadFirst(new Promise<void>((resolve) => (finishLooking = resolve)));
  void fetchAhead(['a', 'b', 'c', 'd', 'e', 'f']);
  const music = vi.fn<() => void>();
  void lineIsFree().then(music);

  await afterwards();
  expect(asked).toEqual([]);
  finishLooking();
  await afterwards();
  // One picture for each of the four lanes; the other two wait until a lane is free.
  expect(asked.map(({ src }) => src)).toEqual(['a', 'b', 'c', 'd']);
  arrive();
  await afterwards();
  expect(asked.map(({ src }) => src)).toEqual(['e', 'f']);
  expect(music).not.toHaveBeenCalled();
  arrive();
  await afterwards();
  expect(music).toHaveBeenCalledOnce();
});
