/*
 * Checks the perk bookkeeping from both ends: learning, growth and refunds on current records, and
 * the migration of older ones. Most cases vary `hunter`, who has the level and points to buy, so
 * that a single changed field explains the outcome. The migration cases build records with an old
 * version or none, and compare what is kept, what counts as paid and whether a free new choice is
 * due.
 */
import { describe, expect, it, test } from 'vitest';
import { applyGrowthStatBonus, getPerkLearnBlocker, learnPerk, resetMemberPerks } from './perkLearning';
import { ensurePerkPoints, migrateBackgroundPerks } from './perkMigration';
import { makeMercenary } from './testPeople';

const hunter = makeMercenary({ backgroundId: 'HUNTER', background: '猎户', level: 12, perkPoints: 3 });

describe('learning a perk', () => {
  // Each row overrides a few fields of `hunter` and names the expected refusal; null means that
  // the perk may be learned.
  test.each([
    ['no_such_perk', {}, '未知专精'],
    ['colossus', { perks: ['colossus'] }, '已习得'],
    ['sword_mastery', { level: 3 }, '需要等级 4'],
    ['colossus', { perkPoints: 0 }, '无可用技能点'],
    ['bg_hunt_drag', {}, '先学习善网基础'],
    ['bg_hunt_drag', { perks: ['bg_hunt_net'] }, null],
    ['bg_hunt_net', { backgroundId: 'NOBLE', background: '' }, '此出身无法学习'],
  ])('%s with %j: %s', (perkId, own, refusal) => {
    expect(getPerkLearnBlocker({ ...hunter, ...own }, perkId)).toBe(refusal);
  });

  it('costs a point, and all of it comes back with a refund', () => {
    const wounded = { ...hunter, hp: 30 };
    const strong = learnPerk(wounded, 'colossus');
    // A quarter of 60 is 15, which raises the maximum to 75 and the current hit points from 30 to
    // 45.
    expect(strong).toMatchObject({ maxHp: 75, hp: 45, perkPoints: 2, paidPerkIds: ['colossus'] });
    // The maximum returns to 60, but the hit points stay at 45: the refund only cuts them where
    // they exceed the new maximum.
    expect(resetMemberPerks(strong)).toMatchObject({
      maxHp: 60,
      hp: 45,
      perkPoints: 3,
      perks: [],
      colossusPermanentApplied: false,
    });
  });
});

test('growth goes once to a stat with the fewest stars, and leaves with its perk', () => {
  const survivor = {
    ...hunter,
    perks: ['bg_survive_growth'],
    paidPerkIds: ['bg_survive_growth'],
    stars: { ...hunter.stars, hp: 1 },
  };
  // The star on `hp` puts it above the fewest, so the choice is refused and the same object comes
  // back.
  expect(applyGrowthStatBonus(survivor, 'hp')).toBe(survivor);
  const grown = applyGrowthStatBonus(survivor, 'resolve');
  expect(grown.stats.resolve).toBe(42);
  // `fatigue` would have qualified before, but the stat already recorded rules out a second bonus.
  expect(applyGrowthStatBonus(grown, 'fatigue')).toBe(grown);
  const refunded = resetMemberPerks(grown);
  expect(refunded.stats.resolve).toBe(40);
  expect(refunded.backgroundGrowthStat).toBeUndefined();
});

describe('records of older saves', () => {
  it('lose the perk that was given for free, and may choose anew', () => {
    // Without a list of paid perks, the migration estimates the points spent as level - 1 - points
    // left, and counts that many of the first remaining perks as paid. The free perk and the
    // duplicate have to go before that, or they would take up the places.
    const old = makeMercenary({
      level: 3,
      perks: ['bg_hunt_net', 'recover', 'recover'],
      freeBackgroundPerkId: 'bg_hunt_net',
      paidPerkIds: undefined,
      backgroundPerkVersion: undefined,
    });
    const migrated = migrateBackgroundPerks(old);
    expect(migrated).toMatchObject({ perks: ['recover'], paidPerkIds: ['recover'], backgroundFreeRespecAvailable: true });
    expect(migrated).not.toHaveProperty('freeBackgroundPerkId');
    expect(migrateBackgroundPerks(migrated)).toBe(migrated);
  });

  it('of version 2 keep everything, and choose anew only when their base perk was another', () => {
    // Here the free perk stays, since version 2 records drop nothing but duplicates.
    const version2 = { perks: ['pathfinder', 'recover'], freeBackgroundPerkId: 'pathfinder', backgroundPerkVersion: 2 };
    const herder = migrateBackgroundPerks(makeMercenary({ ...version2, backgroundId: 'HERDSMAN' }));
    const noble = migrateBackgroundPerks(makeMercenary({ ...version2, backgroundId: 'NOBLE' }));
    expect([herder.perks, noble.perks]).toEqual([version2.perks, version2.perks]);
    // The herder holds a perk that one of his groups names as its legacy base or its advanced
    // perk; the noble holds none of his.
    expect([herder.backgroundFreeRespecAvailable, noble.backgroundFreeRespecAvailable]).toEqual([true, false]);
  });

  it('get the points that their level earned', () => {
    const short = makeMercenary({ level: 5, perks: ['colossus'] });
    // Level 5 has earned 4 points and one perk used 1, so at least 3 must be left.
    expect(ensurePerkPoints(short).perkPoints).toBe(3);
    const rich = { ...short, perkPoints: 5 };
    // The computed value is only a minimum: points above it are not cut down.
    expect(ensurePerkPoints(rich)).toBe(rich);
  });
});
