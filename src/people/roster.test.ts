/*
 * Checks the limits of the roster and the formation, moves between slots and reserve, and the
 * wording of an absence. The bands are built from lists of slots, where null means the reserve and
 * the position gives the id, from m0 upwards. Most cases sit right at a limit, where an off-by-one
 * would show.
 */
import { describe, expect, it, test } from 'vitest';
import {
  canAssignFormationSlot,
  findFreeFormationSlot,
  getDeployableMembers,
  getMaxDeploySize,
  isRosterFull,
  trimFormationToDeployLimit,
  unavailabilityLabel,
} from './roster';
import { makeMercenary } from './testPeople';

const inSlots = (...slots: (number | null)[]) => slots.map((formationIndex, i) => makeMercenary({ id: `m${i}`, formationIndex }));

// 40 is cut to the 27 slots. 0.5 is positive and so counts as a limit, but rounds down to 0 and is
// raised to 1. 0 and -1 are no limits, so the fallback or the default of 12 steps in.
test.each([
  [40, undefined, 27],
  [0.5, undefined, 1],
  [0, 5, 5],
  [-1, undefined, 12],
])('a deploy limit of %s, else %s, means %s', (stored, fallback, limit) => {
  expect(getMaxDeploySize(stored, fallback)).toBe(limit);
});

test('a garrison leaves room in the band', () => {
  const band = inSlots(...Array.from({ length: 20 }, () => null));
  expect(isRosterFull(band, 20)).toBe(true);
  expect(isRosterFull([...band.slice(1), makeMercenary({ stationedStrongholdId: 's' })], 20)).toBe(false);
});

test('newcomers take the first free slot until enough are in the field', () => {
  // Slots 0, 1 and 3 are held, so 2 is the first gap. With a limit of 3 the field is already full.
  expect(findFreeFormationSlot(inSlots(0, 1, 3), 12)).toBe(2);
  expect(findFreeFormationSlot(inSlots(0, 1, 3), 3)).toBe(null);
});

// Two members are deployed and the limit is 2. A swap is allowed because it leaves that number
// unchanged.
test.each([
  ['a reserve member onto a free slot', 'm2', 5, false],
  ['a reserve member into somebody’s place', 'm2', 1, true],
  ['a fighter onto a free slot', 'm0', 5, true],
  ['a fighter into the reserve', 'm0', null, true],
  ['off the grid', 'm0', 27, false],
  ['between two slots', 'm0', 2.5, false],
  ['a stranger', 'm9', 1, false],
])('at the deploy limit, moving %s', (_case, memberId, target, allowed) => {
  expect(canAssignFormationSlot(inSlots(0, 1, null), memberId, target, 2)).toBe(allowed);
});

test('who stands beyond the limit goes to the reserve', () => {
  const band = inSlots(26, 3, 10);
  // By slot the order is 3, 10, 26, so 26 falls beyond the limit of 2, although its holder comes
  // first in the list.
  expect(trimFormationToDeployLimit(band, 2).map((member) => member.formationIndex)).toEqual([null, 3, 10]);
  expect(trimFormationToDeployLimit(band, 3)).toBe(band);
});

describe('rest', () => {
  const resting = makeMercenary({ formationIndex: 0, unavailableUntilDay: 5 });

  it('keeps a member away until the day has come', () => {
    expect(getDeployableMembers([resting], 4.9)).toEqual([]);
    expect(getDeployableMembers([resting], 5)).toEqual([resting]);
  });

  it('is told in whole days', () => {
    // The 0.1 days left are rounded up to 1, and below 2.5 becomes 3.
    expect(unavailabilityLabel(resting, 4.9)).toBe('休战 1 天');
    expect(unavailabilityLabel({ ...resting, unavailableUntilDay: 7.4, unavailableReason: '养伤' }, 4.9)).toBe('养伤 3 天');
    expect(unavailabilityLabel({ ...resting, stationedStrongholdId: 's' }, 1)).toBe('驻扎中');
    expect(unavailabilityLabel(resting, 5)).toBe(null);
  });
});
