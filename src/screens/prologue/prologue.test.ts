/*
 * Steps through the typing functions without timers or rendering, and checks the line lengths of
 * the real pages.
 */
import { expect, test } from 'vitest';
import { prologuePages } from './pages';
import { isWritten, nextStroke, nothingWritten, writtenLines, type Written } from './typing';

test('a page is written letter by letter, with a pause at each empty line', () => {
  const lines = ['周室', '', '衰'];
  const seen: [string, number][] = [];
  let written: Written = nothingWritten;
  while (!isWritten(lines, written)) {
    const { afterMs, next } = nextStroke(lines, written);
    written = next;
    seen.push([writtenLines(lines, written).join('/'), afterMs]);
  }
  // Each entry holds the text after a stroke and the pause before it. The second '周室' is the end
  // of that line, which takes 200 ms but adds nothing visible.
  expect(seen).toEqual([
    ['周', 50],
    ['周室', 50],
    ['周室', 200],
    ['周室/', 300],
    ['周室//衰', 50],
    ['周室//衰', 200],
  ]);
});

test('every line fits on a phone held tall', () => {
  for (const { lines } of prologuePages) for (const line of lines) expect(line.length).toBeLessThanOrEqual(17);
});
