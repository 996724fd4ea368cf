/*
 * Checks which blow, if any, holds back the change of a unit, by comparing the unit before and
 * after a command with the blows of that command.
 */
import { expect, test } from 'vitest';
import { foe } from '../../combat/testBattle';
import type { AttackShot } from './attackDirector';
import { blowThatChanges } from './unitsAsSeen';

/**
 * Has just the fields that the decision reads: the phase and the hex aimed at.
 */
const shotAt = (q: number, phase: AttackShot['phase'] = 'flight') => ({ phase, order: { to: { q, r: 0 } } }) as AttackShot;
const at = (q: number, hp = 100) => foe({ combatPos: { q, r: 0 }, hp });

test.each([
  ['a struck unit shows its old health until the blow lands', at(1), at(1, 60), shotAt(1), true],
  ['a pushed unit stays in its place until the blow lands', at(1), at(2, 60), shotAt(1), true],
  ['a unit that is struck on its way walks on', at(1), at(3, 60), shotAt(2), false],
  ['a blow that has landed holds nothing back', at(1), at(1, 60), shotAt(1, 'landed'), false],
])('%s', (_, before, after, shot, isHeld) => {
  // The shot is also the last one, but the entry by target is looked up first.
  const blows = { byTarget: new Map([[before.id, shot]]), last: shot };
  expect(blowThatChanges(before, after, blows)).toBe(isHeld ? shot : undefined);
});

test('the morale of witnesses changes when the blow lands; a unit that moves without being struck moves at once', () => {
  // Aimed at hex 5, far from the witness: without a blow of its own, a unit is held if it hasn't
  // moved, wherever the last blow lands.
  const last = shotAt(5);
  const blows = { byTarget: new Map(), last };
  expect(blowThatChanges(at(1), { ...at(1), morale: 'WAVERING' }, blows)).toBe(last);
  expect(blowThatChanges(at(1), at(2), blows)).toBeUndefined();
});
