/*
 * Drives the loops by hand: requested frames pile up in `pending`, and `nextFrame` runs them and
 * tells how many there were.
 */
import { expect, test, vi } from 'vitest';
import { FrameLoops } from './frameLoops';

let pending: FrameRequestCallback[] = [];
// `push` returns the new length, which is never 0. That matters, as `FrameLoops` takes 0 to mean
// that no frame is pending.
vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => pending.push(frame));
const nextFrame = (): number => {
  // The queue is swapped before it runs, so a frame requested during drawing waits for the next
  // call.
  const due = pending;
  pending = [];
  for (const frame of due) frame(0);
  return due.length;
};

test('one animation frame serves all loops that are awake, and none is requested while all sleep', () => {
  const frames = new FrameLoops();
  const drawn: string[] = [];
  let isMoving = true;
  const board = frames.join(() => {
    drawn.push('board');
    return false;
  });
  frames.join(() => {
    drawn.push('pawns');
    return isMoving;
  });
  board.wake();
  expect(nextFrame()).toBe(1);
  isMoving = false;
  nextFrame();
  // Frame one draws both, frame two only the pawns, which then fall asleep, so the third call
  // finds nothing.
  expect([nextFrame(), drawn]).toEqual([0, ['board', 'pawns', 'pawns']]);
  board.wake();
  nextFrame();
  expect(drawn.at(-1)).toBe('board');
});

test('a loop that wakes itself while it draws gets its frame', () => {
  const frames = new FrameLoops();
  let draws = 0;
  const loop = frames.join(() => {
    draws += 1;
    // The loop returns false afterwards, and that must not cancel this wake-up.
    if (draws === 1) loop.wake();
    return false;
  });
  nextFrame();
  nextFrame();
  expect([draws, nextFrame()]).toEqual([2, 0]);
});

test('a loop that throws draws again in the next frame, and doesn’t hold up the others', () => {
  const told = vi.fn<() => void>();
  vi.stubGlobal('reportError', told);
  const frames = new FrameLoops();
  const drawn: string[] = [];
  frames.join(() => {
    drawn.push('pawns');
    if (drawn.length === 1) throw new Error('no picture');
    return false;
  });
  // The new length is never below 0, so this loop draws once and sleeps.
  frames.join(() => drawn.push('board') < 0);
  nextFrame();
  nextFrame();
  expect([drawn, told.mock.calls.length]).toEqual([['pawns', 'board', 'pawns'], 1]);
});
