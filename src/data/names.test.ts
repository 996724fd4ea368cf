/*
 * Feeds fixed fractions to the name and legend rolls in place of chance, so each result follows
 * from the order in which the code draws. One more draw in there would shift the later fractions.
 */
import { describe, expect, it } from 'vitest';
import { getLegendaryHeroId, legendaryHeroes, randomPersonName, rollLegendaryHero } from './names';

/** Gives these fractions in turn; one draw too many gives no number. */
function draws(...fractions: number[]) {
  const left = [...fractions];
  return Object.assign(() => left.shift() ?? Number.NaN, { left });
}

describe('names', () => {
  it('takes a compound name, or one character, or two that differ', () => {
    expect(randomPersonName(draws(0, 0, 0))).toBe('赵无忌');
    expect(randomPersonName(draws(0, 0.5, 0, 0.3))).toBe('赵平');
    // The first 0.5 rules out a compound name and the second asks for another character; two zeros
    // repeat 平, then 0.999 gives 纪.
    const rng = draws(0, 0.5, 0, 0.5, 0, 0, 0.999);
    expect(randomPersonName(rng)).toBe('赵平纪');
    expect(rng.left).toEqual([]);
  });
});

describe('legends', () => {
  const everyone = legendaryHeroes.map(({ id }) => id);

  it('come one time in twenty, and never twice', () => {
    // The roll must be below 0.05, so 0.05 itself fails.
    expect(rollLegendaryHero([], draws(0.05))).toBeNull();
    expect(rollLegendaryHero(everyone, draws(0.01))).toBeNull();
    expect(rollLegendaryHero(everyone.slice(1), draws(0.01, 0.9))?.id).toBe(everyone[0]);
  });

  it('are known by name in old records, unless a common man bears it', () => {
    const member = { name: '孙膑', backgroundStory: '' };
    expect(getLegendaryHeroId(member)).toBeNull();
    expect(getLegendaryHeroId({ ...member, isLegendary: true })).toBe('sun_bin');
    expect(getLegendaryHeroId({ ...member, isLegendary: true, legendaryHeroId: 'wu_qi' })).toBe('wu_qi');
  });
});
