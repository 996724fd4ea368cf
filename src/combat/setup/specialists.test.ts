/*
 * Checks how many enemies learn a perk, who is eligible, and that start perks change HP. A seeded
 * random source makes the picks repeatable, and eight archers with the same bow make the expected
 * perk the same whoever is picked.
 */
import { expect, test } from 'vitest';
import type { DifficultyId } from '../../data/difficulty';
import { stringSeededRandom } from '../../data/random';
import { fighter, foe, gear } from '../testBattle';
import { assignSpecialistPerks } from './specialists';

const archer = (id: number) =>
  foe({ id: `${id}`, unitType: 'HUMANOID', aiType: 'ARCHER', equipment: { mainHand: gear('w_bow_1') } });
const archers = Array.from({ length: 8 }, (_, id) => archer(id));

const learnedBy = (units: Parameters<typeof assignSpecialistPerks>[0], tier: number, difficulty: DifficultyId, hasQuota = true) =>
  assignSpecialistPerks(units, tier, difficulty, stringSeededRandom('school'), hasQuota).flatMap(({ perks }) => perks);

// On EXPERT the share decides: three in ten of 8 archers is 2.4, rounded down to 2, which is below
// the quota of 3.
test.each<[number, DifficultyId, string[]]>([
  [0, 'EXPERT', []],
  [2, 'EASY', []],
  [2, 'HARD', ['bow_mastery', 'bow_mastery']],
  // a quota of 3, but no more than three in ten
  [2, 'EXPERT', ['bow_mastery', 'bow_mastery']],
])('tier %d on %s: %j', (tier, difficulty, perks) => {
  expect(learnedBy(archers, tier, difficulty)).toEqual(perks);
});

// Nine humans still allow only 2 specialists. The master is one of them, so one archer learns a
// perk, and the two perks found are his dodge and the new one.
test('enemies with a perk of their own count, and a fixed battle adds none', () => {
  const master = { ...archer(9), perks: ['dodge'] };
  expect(learnedBy([master, ...archers], 2, 'HARD')).toHaveLength(2);
  expect(learnedBy(archers, 3, 'EXPERT', false)).toEqual([]);
});

// The first eight fail by unitType, the other eight because a bow doesn't fit what a TANK can
// learn.
test('only humans get perks, and only those that fit their gear', () => {
  const unfit = [
    ...archers.map((unit) => ({ ...unit, unitType: 'UNDEAD' })),
    ...archers.map((unit) => ({ ...unit, id: `tank${unit.id}`, aiType: 'TANK' as const })),
  ];
  expect(learnedBy(unfit, 3, 'EXPERT')).toEqual([]);
});

// No quota is needed for this: the perk is there from the start, and even an undead enemy gets the
// bonus, while the player's fighter doesn't.
test('enemies with the perk colossus start with its HP', () => {
  const given = { perks: ['colossus'], maxHp: 100, hp: 100 };
  const [enemy, friend] = assignSpecialistPerks([foe({ ...given, unitType: 'UNDEAD' }), fighter(given)], 0, 'EASY');
  expect([enemy!.maxHp, friend!.maxHp]).toEqual([125, 100]);
});
