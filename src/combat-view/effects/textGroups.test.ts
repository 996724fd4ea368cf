/*
 * Checks how requests for texts become entries, how entries gather into groups by hex and time,
 * and where a group is placed. Merging gets its time as an argument, so each step passes a made-up
 * clock and the groups of the step before. The expected labels, delays and distances come from the
 * data tables, so an edit there can change them.
 */
import { describe, expect, it } from 'vitest';
import type { FloatingTextRequest } from '../../combat/engine/events';
import { type FloatingTextGroup, mergeFloatingTextGroups, placeTextGroup, reachOf, toFloatingTextEntry } from './textGroups';

let lastId = 0;
const ask = (text: string, more: Partial<FloatingTextRequest> = {}) => ({
  id: (lastId += 1),
  text,
  x: 0,
  y: 0,
  color: '#fff',
  type: 'damage' as const,
  size: 'md' as const,
  ...more,
});
const word = (text: string) => ask(text, { type: 'morale' });
/**
 * Leaves out ids and expiry, so that a comparison shows just the lanes, starts and delays.
 */
const shown = (groups: readonly FloatingTextGroup[]) =>
  groups.map(({ lane, startAt, entries }) => [lane, startAt, ...entries.map(({ text, delayMs }) => `${text}+${delayMs}`)]);

describe('a text', () => {
  // A lone pictograph leaves nothing once it is stripped, so its words must come from the table. A
  // shield sign with a minus number outranks the request's type, and `resource` then picks shield
  // over armor.
  it.each([
    [ask('-12'), 'damage', '-12'],
    [ask('⚡-7', { type: 'intercept' }), 'damage', '-7'],
    [ask('💥-30', { type: 'critical' }), 'critical', '-30'],
    [ask('🛡-4'), 'armor', '-4'],
    [ask('🛡💥-9', { resource: 'shield' }), 'shield_break', '-9'],
    [ask('BLOCKED', { type: 'block' }), 'block', '受阻'],
    [word('😰'), 'status', '士气动摇'],
    [word('💫 趔趄'), 'status', '趔趄'],
    [word('💫'), 'status', '状态变化'],
  ])('%o is shown in the style %s as %s', (request, style, text) => {
    expect(toFloatingTextEntry(request)).toMatchObject({ text, style: { id: style } });
  });
});

it('groups texts that come together over a hex, the most important first, words a little later', () => {
  // The text at x 3 gets lane 0 as well, because lanes are counted for each hex separately.
  const groups = mergeFloatingTextGroups([], [word('溃逃!'), ask('🛡-4'), ask('-12'), ask('-1', { x: 3 })], 1000);
  expect(shown(groups)).toEqual([
    [0, 1000, '-12+0', '-4+0', '溃逃!+110'],
    [0, 1000, '-1+0'],
  ]);
  // A group lasts until its slowest entry is done, delay included: 1000 + 110 + 1100 = 2210.
  expect(groups[0]!.expiresAt).toBe(1000 + 110 + 1100);
});

it('lets words join a fresh group; all else takes the lane that is free first', () => {
  const first = mergeFloatingTextGroups([], [ask('-12')], 1000);
  // 80 ms after the group was created is within the merge window, and 120 ms, as below, is past
  // it. Joining keeps the group's start.
  const joined = mergeFloatingTextGroups(first, [word('😰')], 1080);
  expect(shown(joined)).toEqual([[0, 1000, '-12+0', '士气动摇+110']]);
  const second = mergeFloatingTextGroups(first, [word('😰')], 1120);
  // Both lanes are taken at 1200. Lane 0 comes free first, so the number waits there until the old
  // group's end plus the gap of 70.
  const third = mergeFloatingTextGroups(second, [ask('-3')], 1200);
  expect(shown(third)).toEqual([
    [0, 1000, '-12+0'],
    [1, 1120, '士气动摇+0'],
    [0, first[0]!.expiresAt + 70, '-3+0'],
  ]);
  // Merging without requests still drops groups that have expired, here the first one.
  expect(mergeFloatingTextGroups(third, [], 1955).map(({ lane }) => lane)).toEqual([1, 0]);
});

it('keeps all lanes and their rise inside the board, one above the other', () => {
  const [low] = mergeFloatingTextGroups([], [ask('-12')], 0) as [FloatingTextGroup];
  const high = { ...low, lane: 1 };
  const place = (x: number, y: number, group = low, highest = group) =>
    placeTextGroup(group, { x, y, width: 400, height: 300 }, 60, { reach: reachOf(highest, 30, 40, 1), laneHeight: 40 });
  expect(place(200, 200)).toEqual({ x: 200, y: 194 });
  expect(place(200, 200, high)).toEqual({ x: 200, y: 194 - 40 });
  // Half the width plus the margin gives x = 30 + 12. The reach is 30 of height and 30 of rise,
  // below a margin of 12.
  expect(place(0, 10)).toEqual({ x: 42, y: 12 + 30 + 30 });
  // A group in lane 1 adds 40 to the shared reach, so the lower text moves down to 112 and the
  // upper one stays at 72.
  expect(place(400, 10, low, high)).toEqual({ x: 358, y: 12 + 30 + 30 + 40 });
  expect(place(400, 10, high)).toEqual({ x: 358, y: 12 + 30 + 30 });
});
