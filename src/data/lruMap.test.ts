/*
 * Checks which entries LruMap drops to stay within its limit, and that size and count follow.
 */
import { expect, test } from 'vitest';
import { LruMap } from './lruMap';

test('forgets what was used longest ago', () => {
  const map = new LruMap<string, number>(2);
  map.set('a', 1);
  map.set('b', 2);
  map.get('a');
  expect(map.set('c', 3)).toBe(1);
  expect([...map.keys()]).toEqual(['a', 'c']);
});

test('measures by size; a value above the limit drops no other entry, only an older value under its own key', () => {
  const map = new LruMap<string, string>(100, (text) => text.length);
  map.set('a', 'x'.repeat(64));
  // 64 + 64 is above 100, so a has to go.
  expect(map.set('b', 'x'.repeat(64))).toBe(1);
  expect([map.size, map.count]).toEqual([64, 1]);
  expect(map.set('c', 'x'.repeat(101))).toBe(0);
  expect([...map.keys()]).toEqual(['b']);
  // The old b is deleted before the new one is measured, so nothing remains.
  map.set('b', 'x'.repeat(101));
  expect([map.size, map.count]).toEqual([0, 0]);
});
