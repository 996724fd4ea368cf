/*
 * Checks the chance and course of an escape from a net, who can be netted, and what throwing a net
 * does to its thrower. The expected numbers rest on the values in the `combat_net_rules` table, so
 * a change there can break these tests.
 */
import { describe, expect, it } from 'vitest';
import { fighter, foe, gear } from '../testBattle';
import { applyNet, canBeNetted, dropNetFromOffHand, getNetEscapeChance, rollNetEscape } from './nets';

describe('escaping a net', () => {
  // The first two rows show a penalty of 10 and a bonus of 10 for each failure. The others reach
  // the limits: 12 − 10 = 2 is raised to 5, and 120 − 10 = 110 is cut to 95.
  it.each([
    [50, 0, 40],
    [50, 2, 60],
    [12, 0, 5],
    [120, 0, 95],
  ])('skill %i after %i attempts: %i %%', (meleeSkill, netEscapeAttempts, chance) => {
    expect(getNetEscapeChance(fighter({ stats: { meleeSkill } }), { netEscapeAttempts })).toBe(chance);
  });

  it('fails on a tie, loosens the net, and starts anew in the next one', () => {
    const netted = applyNet(foe());
    // A roll of 40 against a chance of 40 fails; the same roll succeeds next time, when the
    // failure has raised the chance.
    const stuck = rollNetEscape(fighter(), netted, () => 0.4);
    expect(stuck).toMatchObject({ success: false, target: { nettedTurns: 1, netEscapeAttempts: 1 } });
    const free = rollNetEscape(fighter(), stuck.target, () => 0.4).target;
    expect(free).toMatchObject({ nettedTurns: 0, netEscapeAttempts: 0 });
    expect(applyNet({ ...free, netEscapeAttempts: 3 }).netEscapeAttempts).toBe(0);
    expect(() => rollNetEscape(fighter(), netted, () => 1)).toThrow('Invalid net escape random roll');
  });
});

it('ghosts, structures, and large, dead or netted units can’t be netted', () => {
  const wide = [
    { q: 0, r: 0 },
    { q: 1, r: 0 },
  ];
  expect(canBeNetted(foe())).toBe(true);
  const slippery = [
    foe({ aiType: 'GHOST' }),
    foe({ combatFootprintOffsets: wide }),
    foe({ hp: 0 }),
    foe({ isCombatStructure: true }),
    applyNet(foe()),
  ];
  expect(slippery.map(canBeNetted)).toEqual([false, false, false, false, false]);
});

it('a thrown net no longer costs its thrower fatigue', () => {
  const thrower = fighter({ maxFatigue: 98, equipment: { offHand: gear('n_plain') } });
  expect(dropNetFromOffHand(thrower)).toMatchObject({ maxFatigue: 100, equipment: { offHand: null } });
  const shielded = fighter({ equipment: { offHand: gear('s_round') } });
  // `toBe` demands the same object, so a shield leaves the unit untouched.
  expect(dropNetFromOffHand(shielded)).toBe(shielded);
});
