/*
 * Checks the choices behind the board's pictures: the animation frame for a time, the ground
 * variant for a hex, and whether an object is shown.
 */
import { expect, test } from 'vitest';
import { isTerrainObjectVisible } from './objects';
import { groundVisualIdsByLogicType, pickGroundVariantSprite, spriteSheetFrame } from './sprites';

// 430 / 140 is just over 3, hence frame 3; 560 is four full frames, so the sheet starts again.
test.each([
  [0, 0],
  [140, 1],
  [430, 3],
  [560, 0],
])('a fire of four frames at %i ms shows number %i', (time, frameIndex) => {
  expect(spriteSheetFrame(2, 2, 140, time)).toMatchObject({
    frameIndex,
    column: frameIndex % 2,
    row: Math.floor(frameIndex / 2),
  });
});

test('a ground shows all its pictures, and each hex always the same one', () => {
  const ids = groundVisualIdsByLogicType.get('PLAINS')!;
  const seen = new Set<string>();
  // Negative coordinates are included, since the hash must give a valid index for them too.
  for (let q = -8; q <= 8; q++) {
    for (let r = -8; r <= 8; r++) {
      const id = pickGroundVariantSprite(ids, q, r, 7)!;
      expect(pickGroundVariantSprite(ids, q, r, 7)).toBe(id);
      seen.add(id);
    }
  }
  expect([...seen].sort()).toEqual([...ids].sort());
  expect(pickGroundVariantSprite([], 1, 1, 7)).toBeUndefined();
});

test('a large object is known once any of its hexes was seen', () => {
  const seen = new Set(['tower']);
  // An object without an id can't have been seen, so only `rendersInFog` can show it.
  const isVisible = (id?: string, rendersInFog = false) => isTerrainObjectVisible(false, id, seen, rendersInFog);
  expect([isVisible('tower'), isVisible('tent'), isVisible(), isVisible(undefined, true)]).toEqual([true, false, false, true]);
});
