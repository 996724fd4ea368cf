/*
 * Checks that experience turns into levels, and levels into rolls that can be spent and taken
 * back. The expected numbers rest on the level and roll tables, so a change of balance there can
 * break these tests.
 */
import { describe, expect, it } from 'vitest';
import { applyExperience, confirmLevelUp, levelUpRangeFor, normalizePendingLevelUps, undoLevelUpAllocations } from './levels';
import { makeMercenary, makeRoll } from './testPeople';

describe('experience', () => {
  it('buys several levels at once, each with a perk point and a roll', () => {
    // The first two levels cost 300 together, which leaves 50 of the 350.
    const { char, levelsGained } = applyExperience(makeMercenary({ xp: 350 }));
    expect(levelsGained).toBe(2);
    expect(char).toMatchObject({ level: 3, xp: 50, perkPoints: 2, pendingLevelUps: 2 });
    expect(char.pendingLevelUpRolls).toHaveLength(2);
  });

  it('ends with the highest level', () => {
    const { char } = applyExperience(makeMercenary({ level: 19, xp: 15000 }));
    expect(char).toMatchObject({ level: 20, xp: 0 });
    // With nothing to change, the same object comes back.
    expect(applyExperience(char).char).toBe(char);
    // Experience left over at the highest level is wiped.
    expect(applyExperience({ ...char, xp: 500 }).char.xp).toBe(0);
  });
});

describe('level-ups', () => {
  it('roll higher with stars', () => {
    // Two stars move both ends of the range for resolve up by 2, from 1–3 to 3–5.
    expect([levelUpRangeFor('hp', 2), levelUpRangeFor('resolve', 2), levelUpRangeFor('resolve', 0)]).toEqual([
      [8, 13],
      [3, 5],
      [1, 3],
    ]);
  });

  it('keep their rolls in order and get what is missing', () => {
    const { pendingLevelUpRolls: rolls } = normalizePendingLevelUps(
      makeMercenary({ pendingLevelUps: 2, pendingLevelUpRolls: [makeRoll(2)] }),
    );
    expect(rolls).toHaveLength(2);
    expect(rolls[0]).toEqual(makeRoll(2));
    // No level-up is pending here, so the surplus roll is dropped.
    expect(normalizePendingLevelUps(makeMercenary({ pendingLevelUpRolls: [makeRoll(2)] })).pendingLevelUpRolls).toEqual([]);
  });

  it('are spent on three stats and can all be taken back', () => {
    // A negative start shows that gains are plainly added: -5 + 3 = -2.
    const defence = { ...makeMercenary().stats, meleeDefense: -5 };
    const before = makeMercenary({ stats: defence, pendingLevelUps: 2, pendingLevelUpRolls: [makeRoll(3), makeRoll(1)] });
    const grown = confirmLevelUp(before, ['hp', 'fatigue', 'meleeDefense']);
    expect(grown).toMatchObject({ hp: 63, maxHp: 63, maxFatigue: 103, stats: { meleeDefense: -2 }, pendingLevelUps: 1 });
    // Full equality also proves that the spent roll returns to the front, before the roll of 1.
    expect(undoLevelUpAllocations(grown)).toEqual(before);
    // Naming hp twice leaves two different stats, so nothing is spent.
    expect(confirmLevelUp(before, ['hp', 'hp', 'fatigue'])).toBe(before);
  });
});
