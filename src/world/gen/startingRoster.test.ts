/*
 * Builds whole starting rosters from the real origins and checks names, gear, levels and the
 * leader. The random source has a fixed seed, so a failure can be repeated. The test that runs
 * over all origins guards their data as much as the code: an item id that no template has shows up
 * there as an empty slot.
 */
import { describe, expect, test } from 'vitest';
import { createLcgRandom } from '../../data/random';
import { originChoices, originsById } from './origins';
import { buildStartingRosterPreview, renameLeader } from './startingRoster';

const rosterOf = (originId: string, name = '') =>
  buildStartingRosterPreview(originsById.get(originId)!, name, { rng: createLcgRandom(7) });

describe('a new band', () => {
  test('has only the gear that its origin gives, and nothing in the other slots', () => {
    const roster = rosterOf('BLANK_SLATE');
    expect(roster.map(({ id, name }) => [id, name])).toEqual([
      ['1', '阿平'],
      ['2', '二壮'],
      ['3', '老郭'],
    ]);
    for (const { equipment } of roster) {
      expect(equipment).toMatchObject({ offHand: null, helmet: null });
      expect(equipment.mainHand?.templateId).toMatch(/^w_/);
      expect(equipment.armor?.templateId).toMatch(/^a_/);
    }
  });

  test('of a lone wolf starts at level 3, with two level-ups to choose', () => {
    // The spaces around the typed name have to be trimmed away.
    const [wolf, ...others] = rosterOf('LONE_WOLF', ' 荆轲 ');
    expect(others).toEqual([]);
    // Level 3 is two above level 1, hence two perk points and two waiting rolls.
    expect(wolf).toMatchObject({ name: '荆轲', level: 3, perkPoints: 2, pendingLevelUps: 2, isProtagonist: true });
    expect(wolf!.pendingLevelUpRolls).toHaveLength(2);
  });

  test.each(originChoices.map((origin) => [origin.id, origin] as const))('%s: everything it names exists', (id, origin) => {
    const roster = rosterOf(id);
    origin.mercenaries.forEach((spec, index) => {
      expect(roster[index]!.backgroundId).toBe(spec.bg);
      for (const slot of ['mainHand', 'offHand', 'armor', 'helmet'] as const) {
        // A slot must be filled exactly when the origin has a pool for it. This also requires that
        // members without any pools come with four empty slots.
        expect(roster[index]!.equipment[slot] !== null, `${spec.name} ${slot}`).toBe(spec.equipment?.[slot] !== undefined);
      }
    });
  });
});

test('only the leader is renamed', () => {
  const roster = rosterOf('REFUGEE_BAND');
  const renamed = renameLeader(roster, '陈胜');
  expect(renamed.map(({ name }) => name)).toEqual(['陈胜', '石头', '田七', '二麦', '大槐']);
  // Compared by identity: members other than the leader are passed on, not copied.
  expect(renamed[1]).toBe(roster[1]);
});
