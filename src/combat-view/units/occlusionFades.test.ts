/*
 * Checks stepFade with times given by hand, so no clock is needed.
 */
import { expect, test } from 'vitest';
import { type Fade, stepFade } from './occlusionFades';

test('fades out and in equally fast, and leaves no state when opaque again', () => {
  let fade = stepFade(undefined, 0.3, 1000, 180);
  expect(fade).toMatchObject({ opacity: 1 });
  fade = stepFade(fade, 0.3, 1063, 180);
  // 63 of 180 ms are a step of 0.35, from 1 down to 0.65.
  expect(fade!.opacity).toBeCloseTo(0.65);
  fade = stepFade(fade, 0.3, 1126, 180);
  expect(fade!.opacity).toBeCloseTo(0.3);
  // the way back begins where it is, a frame after the unit has gone
  fade = stepFade(fade, 1, 2000, 180);
  expect(fade!.opacity).toBeCloseTo(0.3);
  // 127 of 180 ms allow a step of about 0.706, enough for the 0.7 left to opaque.
  expect(stepFade(fade, 1, 2127, 180)).toBeUndefined();
});

test('what hides nobody has no state', () => {
  expect(stepFade(undefined, 1, 0, 180)).toBeUndefined();
  // With no duration the target is reached at once.
  expect(stepFade(undefined as Fade | undefined, 0.3, 0, 0)).toMatchObject({ opacity: 0.3 });
});
