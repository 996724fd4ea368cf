/*
 * Checks that an old record is filled up to a full member and that unusable level-up records are
 * dropped. Items play no part, so the restoring function just returns null.
 */
import { expect, test } from 'vitest';
import { restoreMember, type SavedMember } from './savedMember';
import { makeMercenary, makeRoll } from './testPeople';
import type { LevelUpRoll, RollKey } from './types';

const early: SavedMember = {
  ...makeMercenary(),
  pendingLevelUps: undefined,
  pendingLevelUpRolls: undefined,
  levelUpAllocations: undefined,
  bag: undefined,
};

test('a record of the first saves gets what it lacks', () => {
  // Level 4 means three level-ups beyond the first level. The hp of 99 is cut to the stored
  // maximum of 60 before the later steps lift both to 75.
  const saved: SavedMember = { ...early, level: 4, hp: 99, perks: ['colossus'], backgroundPerkVersion: undefined };
  const member = restoreMember(saved, () => null);
  expect(member).toMatchObject({
    pendingLevelUps: 3,
    perkPoints: 2,
    maxHp: 75,
    hp: 75,
    backgroundPerkVersion: 3,
    bag: [null, null, null, null],
  });
  expect(member.pendingLevelUpRolls).toHaveLength(3);
  // Restoring twice must change nothing, or bonuses would pile up with each load.
  expect(restoreMember(member, () => null)).toEqual(member);
});

test('only level-ups that can be taken back are remembered', () => {
  const spent = (selectedStats: string[], roll?: Partial<LevelUpRoll>) => ({
    selectedStats: selectedStats as RollKey[],
    roll: roll as LevelUpRoll,
  });
  // The first entry has no roll and the second keeps no valid stat, so both vanish. The third
  // loses luck, and the gains its roll lacks are read as 0.
  const saved = {
    ...makeMercenary(),
    levelUpAllocations: [spent(['luck']), spent(['luck'], makeRoll(1)), spent(['hp', 'luck'], { hp: 5 })],
  };
  expect(restoreMember(saved, () => null).levelUpAllocations).toEqual([
    { selectedStats: ['hp'], roll: { ...makeRoll(0), hp: 5 } },
  ]);
});
