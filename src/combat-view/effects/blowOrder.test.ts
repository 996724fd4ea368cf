/*
 * Checks which blow an event is matched with, on short event lists in the engine's order: a hit
 * stands before its shot, consequences after it. The units are stubs with an id and a position,
 * cast to fit.
 */
import { expect, it } from 'vitest';
import type { BattleEvent } from '../../combat/engine/events';
import type { Hex } from '../../combat/types';
import { blowAnswered, blowBefore, blowOf, type ShotEvent } from './blowOrder';

const places: Record<string, Hex> = { man: { q: 0, r: 0 }, wolf: { q: 1, r: 0 }, bear: { q: 0, r: 1 } };
const unit = (id: string) => ({ id, combatPos: places[id] }) as never;
const shot = (from: string, to: string, delayMs?: number): ShotEvent => ({
  type: 'shot',
  from: places[from]!,
  to: places[to]!,
  color: '',
  attacker: unit(from),
  target: unit(to),
  delayMs,
});
const hit = (id: string, delayMs?: number): BattleEvent => ({ type: 'hit', unitId: id, delayMs });

it('gives every hit to its own blow', () => {
  const first = shot('man', 'wolf');
  const answer = shot('wolf', 'man');
  const second = shot('man', 'bear');
  const events = [hit('wolf'), first, hit('wolf'), hit('man'), answer, hit('bear'), second];
  // The hit at place 2 is followed by a shot at the man, not the wolf, so it goes back to `first`.
  const hits = [0, 2, 3, 5].map((place) => blowOf(events, place, places[(events[place] as { unitId: string }).unitId]));
  expect(hits).toEqual([first, first, answer, second]);
  expect(blowAnswered(events, answer)).toBe(first);
  expect(blowAnswered(events, second)).toBeUndefined();
});

it('keeps several strikes at one passer-by apart', () => {
  const [first, second] = [shot('wolf', 'man'), shot('bear', 'man', 100)];
  // Both shots have the same target, so the delay decides: the hit at place 2 has none and skips
  // `second`, while the one at place 3 shares its 100.
  const events = [hit('man'), first, hit('man'), hit('man', 100), second, hit('man', 100)];
  expect([0, 2, 3, 5].map((place) => blowOf(events, place, places.man))).toEqual([first, first, second, second]);
});

it('gives an event without a blow of its own to the last one before it, else to the next', () => {
  const blow = shot('man', 'wolf');
  const events = [hit('bear'), blow, hit('bear')];
  expect([0, 2].map((place) => blowOf(events, place, places.bear))).toEqual([blow, blow]);
  // Unlike `blowOf`, `blowBefore` doesn't look ahead, so the first event gets nothing.
  expect([0, 2].map((place) => blowBefore(events, place))).toEqual([undefined, blow]);
  expect(blowOf([hit('man')], 0, places.man)).toBeUndefined();
});
