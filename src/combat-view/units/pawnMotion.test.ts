/*
 * Checks that a walk follows the clock and not the number of frames, and that a new target or
 * shifted land changes it without a jump. Calls are chained, because the place that one returns
 * carries the way for the next.
 */
import { expect, test } from 'vitest';
import { type PawnPlace, reprojectPawnMotion, stepPawnMotion } from './pawnMotion';

const at = (x: number, y = 0): PawnPlace => ({ x, y, groundY: y });

/** Walks until it stands still; returns how long that took. */
function walk(place: PawnPlace, target: PawnPlace, frameMs: number): number {
  let now = 5000;
  // Setting out is dated one step back and the duration has one step more, so a walk ends steps ×
  // stepMs after 5000.
  while ((place = stepPawnMotion(place, target, now)).way) now += frameMs;
  expect(place).toEqual(target);
  return now - 5000;
}

test('a walk takes equally long at every frame rate', () => {
  expect(walk(at(0), at(100), 50 / 3)).toBeCloseTo(700);
  expect(walk(at(0), at(100), 100)).toBe(700);
  expect(walk(at(0), at(67.5), 50 / 3)).toBeCloseTo(650);
  expect(walk(at(0), at(0.4), 16)).toBe(0);
});

test('a unit that stands still keeps the very same record, frame after frame', () => {
  const place = at(3);
  expect(stepPawnMotion(place, at(3), 1)).toBe(place);
});

test('a new target turns a walker where he is', () => {
  const first = stepPawnMotion(stepPawnMotion(at(0), at(100), 0), at(100), 200);
  // The new way already counts one step at the same `now`, so he goes back by one step's share of
  // `first.x`.
  const turned = stepPawnMotion(first, at(0), 200);
  expect(first.x).toBeGreaterThan(50);
  expect(turned.x).toBeLessThan(first.x);
  expect(first.x - turned.x).toBeLessThan(0.13 * first.x);
});

test('a walking unit moves down with land that is shown lower', () => {
  const walking = stepPawnMotion(stepPawnMotion(at(0), at(100), 0), at(100), 200);
  const lowered = reprojectPawnMotion(walking, ({ y }) => y + 24);
  expect([lowered.x, lowered.y]).toEqual([walking.x, walking.y + 24]);
  // The target moved with the land still equals `way.to`, so the walk goes on instead of setting
  // out anew.
  expect(stepPawnMotion(lowered, { ...at(100), y: 24 }, 200)).toEqual(lowered);
  expect(reprojectPawnMotion(at(5), ({ y }) => y - 24)).toEqual({ x: 5, y: -24, groundY: 0 });
});
