/*
 * Hands in a fixed clock and draw to check that ids stay distinct and well formed even when either
 * source misbehaves.
 */
import { describe, expect, it } from 'vitest';
import { createGenerationContext, createId, createRecruitId } from './ids';

const at = (time: number, draw: number) => ({ now: () => time, rng: () => draw });

describe('createId', () => {
  it('differs for twins of one millisecond', () => {
    // Time and draw are equal here, so only the counter can tell the two apart.
    const [one, two] = [createId('x', at(1000, 0.5)), createId('x', at(1000, 0.5))];
    expect(one).not.toBe(two);
    expect(one.split('-')).toHaveLength(4);
  });

  // A draw of 7 is clamped to just under 1, so its expected part comes from that draw.
  it.each([
    [0, '000000'],
    [Number.NaN, '000000'],
    [Infinity, '000000'],
    [7, createId('x', at(0, 0.999999999)).split('-')[3]],
  ])('takes a draw of %d as a fraction', (draw, part) => {
    expect(createId('x', at(0, draw)).split('-')[3]).toBe(part);
  });

  it('survives a broken clock', () => {
    expect(createRecruitId('city', 3, 1, at(Number.NaN, 0))).toMatch(/^rec-city-3-1-0-[0-9a-z]+-000000$/);
    expect(createId('x', at(-5, 0)).split('-')[1]).toBe('0');
  });
});

it('draws the ids of a seeded generator from its own random source', () => {
  const context = createGenerationContext({ rng: () => 0.5, now: () => 36 });
  // 36 in base 36 is "10"; this id has no counter.
  expect(context.idFactory('enemy')).toBe(`enemy-10-${Math.floor(0.5 * 16777215).toString(36)}`);
});
