/*
 * Checks how a person's record leads to a background and what follows from that background: its
 * perk groups, who may be hired at a tier, and enemy defence ranges. The expectations use ids from
 * the real tables, so an edit to those rows can fail them.
 */
import { describe, expect, it } from 'vitest';
import { backgroundIdsWithinTier, enemyBackgroundsById, isBackgroundWithinTier, resolveBackgroundId } from './backgrounds';
import { backgroundPerkIds, getBackgroundPerkGroups } from './perks';
import { rawRows } from './table/tables';

describe('backgrounds', () => {
  // The enemy id is unknown among recruits, so the name decides; an id may also stand in the name
  // field.
  it.each([
    [{ backgroundId: 'ENEMY_BANDIT', background: '山贼' }, 'BANDIT'],
    [{ background: 'HUNTER' }, 'HUNTER'],
    [{ background: ' 猎户 ' }, 'HUNTER'],
    [{ backgroundId: 'NOBODY', background: '无名' }, null],
    [{}, null],
  ])('of %j is %s', (member, id) => {
    expect(resolveBackgroundId(member)).toBe(id);
  });

  it('gives an enemy the perk groups of the background with the same name', () => {
    const groups = getBackgroundPerkGroups({ backgroundId: 'ENEMY_BANDIT', background: '山贼' });
    expect([groups?.primary.id, groups?.secondary.id]).toEqual(['MENACE', 'TRICK']);
    expect([groups!.primary.basePerkId, 'colossus'].map((id) => backgroundPerkIds.has(id))).toEqual([true, false]);
  });

  it('lets a band hire up to its tier', () => {
    const everybody = rawRows('backgrounds').map(({ id }) => id);
    // Without a limit nobody is left out, and the order of the table is kept.
    expect(backgroundIdsWithinTier()).toEqual(everybody);
    expect(everybody.filter((id) => !backgroundIdsWithinTier(1).includes(id!))).toContain('MOHIST');
    expect(isBackgroundWithinTier('MOHIST', 1)).toBe(false);
    expect(isBackgroundWithinTier('MOHIST', 2)).toBe(true);
    // An id without a recruit background is refused at any tier.
    expect(isBackgroundWithinTier('ENEMY_BANDIT', 2)).toBe(false);
  });

  it('gives an enemy one range for both defences', () => {
    expect(enemyBackgroundsById.get('ENEMY_MONK')).toMatchObject({ meleeDefMod: [10, 20], rangedDefMod: [10, 20] });
  });
});
