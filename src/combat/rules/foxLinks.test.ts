/*
 * Checks how charms and bonds start, run down and end. Small lists of units go through the
 * functions of `foxLinks`, each returned list feeds the next call, and the result is read by unit
 * id. Since changed units are copies, one starting list can serve several checks.
 */
import { describe, expect, it } from 'vitest';
import { fighter, foe } from '../testBattle';
import type { CombatUnit } from '../types';
import {
  charmUnit,
  clearOrphanQingqiuLinks,
  getHexLinkTarget,
  getOriginalTeam,
  linkHexTarget,
  restoreCharmedTeams,
  rollCharmResistance,
  tickQingqiuStatuses,
} from './foxLinks';

const boss = foe({ id: 'boss', aiConfig: ['BOSS_NINE_TAIL'] });
const charmer = foe({ id: 'charmer', aiConfig: ['QINGQIU_CHARMER'] });
const victim = fighter({ id: 'victim' });

const find = (units: readonly CombatUnit[], id: string) => units.find((unit) => unit.id === id)!;
const change = (units: readonly CombatUnit[], id: string, changes: Partial<CombatUnit>) =>
  units.map((unit) => (unit.id === id ? { ...unit, ...changes } : unit));

describe('a charm', () => {
  it('is resisted by resolve, luck and a banner nearby', () => {
    // Dividing by 31 undoes the scaling inside the roll, so 18.5 becomes a roll of 18. With a
    // resolve of 50 and 6 from the banner that makes 74, one short of 75; a roll of 19 just
    // reaches it.
    const resists = (random: number) => rollCharmResistance(victim, -6, 75, () => random / 31).success;
    expect([18.5, 19].map(resists)).toEqual([false, true]);
  });

  it('works only on the player’s units, and keeps their original team', () => {
    const units = [boss, charmer, victim];
    // The charmer is already on the enemy side, so nothing changes and the very same list comes
    // back.
    expect(charmUnit(units, 'boss', 'charmer', 2)).toBe(units);
    // The team is set back by hand because a charm skips units that aren't on the player's side.
    const twice = charmUnit(change(charmUnit(units, 'boss', 'victim', 2), 'victim', { team: 'PLAYER' }), 'charmer', 'victim', 1);
    expect(find(twice, 'victim')).toMatchObject({ team: 'ENEMY', qingqiuCharmSourceId: 'charmer' });
    expect(getOriginalTeam(find(twice, 'victim'))).toBe('PLAYER');
  });

  it('of two rounds lasts this round and the next', () => {
    // The boss must be in the list: each tick first frees units whose fox is missing. The turns
    // then go from 2 to 1, and the second tick ends the charm.
    const later = tickQingqiuStatuses(charmUnit([boss, victim], 'boss', 'victim', 2));
    expect(find(later, 'victim').team).toBe('ENEMY');
    expect(find(tickQingqiuStatuses(later), 'victim')).toMatchObject({ team: 'PLAYER', qingqiuCharmSourceId: undefined });
  });

  it('ends when the fox dies, together with its bond on the same unit', () => {
    // The bond still takes hold after the charm has switched the victim's team, as linking doesn't
    // look at teams.
    const held = linkHexTarget(charmUnit([boss, charmer, victim], 'boss', 'victim', 2), 'boss', 'victim', 2);
    expect(clearOrphanQingqiuLinks(held)).toBe(held);
    const free = clearOrphanQingqiuLinks(change(held, 'boss', { isDead: true }));
    expect(find(free, 'victim')).toMatchObject({ team: 'PLAYER', qingqiuHexSourceId: undefined, qingqiuHexTurns: 0 });
  });
});

describe('a bond', () => {
  const bound = linkHexTarget([boss, victim], 'boss', 'victim', 2);

  it('makes a unit take the boss’s damage until its rounds are over', () => {
    expect(getHexLinkTarget({ units: bound }, find(bound, 'boss'))?.id).toBe('victim');
    const last = tickQingqiuStatuses(bound);
    expect(find(last, 'victim').qingqiuHexTurns).toBe(1);
    const over = tickQingqiuStatuses(last);
    expect(getHexLinkTarget({ units: over }, find(over, 'boss'))).toBeNull();
  });

  it('ends when the bound unit dies', () => {
    // Here the fox is alive, so the link is cleared from the victim's end: the dead unit loses its
    // bond first, then the boss lets go of a target that is no longer bound.
    const after = clearOrphanQingqiuLinks(change(bound, 'victim', { isDead: true }));
    expect(find(after, 'boss').qingqiuHexTargetId).toBeUndefined();
  });
});

it('after the battle every unit has its original team and no links', () => {
  const held = linkHexTarget(charmUnit([boss, victim], 'boss', 'victim', 9), 'boss', 'victim', 9);
  const home = restoreCharmedTeams(held);
  expect(home.map(({ team }) => team)).toEqual(['ENEMY', 'PLAYER']);
  // The chain yields the first link id that is still set, so a single leftover on either unit
  // would fail this.
  expect(home.some((unit) => unit.qingqiuHexTargetId ?? unit.qingqiuHexSourceId ?? unit.qingqiuCharmSourceId)).toBe(false);
});
