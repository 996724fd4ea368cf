/*
 * Checks with fake timers that two lines of news, repeated daily, neither crowd each other out nor
 * pile up.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gameStore } from './gameStore';
import { showNews } from './toast';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('news repeated before its time is over is shown once, so that other news gets its turn', () => {
  const seen = new Set<string | null>();
  for (let day = 0; day < 4; day++) {
    showNews({ text: '军饷不足', durationMs: 3000 });
    showNews({ text: '断粮', durationMs: 4200, topic: 'day' });
    // On day 0 the first line ends at 3000, so 断粮 is seen at 3700; that ends at 7200, so 军饷不足 is
    // seen at 7400.
    vi.advanceTimersByTime(3700);
    seen.add(gameStore.getState().toastText);
  }
  expect([...seen]).toEqual(expect.arrayContaining(['军饷不足', '断粮']));
  expect(gameStore.getState().waitingNews.length).toBeLessThan(3);
  vi.runAllTimers();
  expect(gameStore.getState()).toMatchObject({ toastText: null, waitingNews: [] });
});
