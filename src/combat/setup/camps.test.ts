/*
 * Checks what an ordinary camp adds to a battle: a champion among its guards, stores for the
 * victor, and the final sum of gold. One bandit camp and one guard are the base, and cases spread
 * their own changes over the camp. Champions are followed from the chance on a given day, through
 * the decision for one camp or a whole map, to the fighter who is altered. Nothing is mocked, so
 * expected numbers such as 0.005 or 151 depend on the balance tables.
 */
import { describe, expect, test } from 'vitest';
import { stringSeededRandom } from '../../data/random';
import type { Camp, WorldEntity, WorldTile } from '../../world/types';
import { foe, gear } from '../testBattle';
import { computeBattleGoldReward, rollCampStockpileReward, type BattleRewardBundle } from './campRewards';
import {
  applyCampChampion,
  findChampionSlot,
  getChampionChance,
  refreshCampChampion,
  refreshExploredCampChampions,
} from './champions';
import { enemyCompositions } from './compositions';

const camp: Camp = { id: 'camp-1', x: 3, y: 2, entityType: 'BANDIT' };
/**
 * The stores depend on this pair: campId must equal the camp's id and isCampGuard must be set, or
 * getCampRewardRule returns null.
 */
const guard: WorldEntity = { id: 'guard', name: '山贼', type: 'BANDIT', x: 3, y: 2, campId: 'camp-1', isCampGuard: true };

/** The first draw is 0, which gives a champion; the others are random. */
const lucky = (seed: string) => {
  const rng = stringSeededRandom(seed);
  let isFirst = true;
  // The comma expression clears the flag and yields 0. rollChampion gives up when the draw is not
  // below the chance, so 0 passes any chance above zero.
  return () => (isFirst ? ((isFirst = false), 0) : rng());
};

describe('champions', () => {
  test('the chance follows the day, and late in the world the difficulty', () => {
    expect(getChampionChance(20, 'EXPERT')).toBe(0.005);
    // A rule row has one chance for all difficulties, so two different results can only come
    // through inheritLateUniqueChance.
    expect([getChampionChance(130, 'NORMAL'), getChampionChance(130, 'EXPERT')]).toEqual([0.04, 0.06]);
  });

  test.each(['BANDIT', 'NOMAD', 'CULT', 'UNDEAD'])(
    'a camp of %s can hold one at any time after its first month',
    (entityType) => {
      for (const day of [50, 100, 160, 300]) {
        const { champion, championDiscoveredDay } = refreshCampChampion({ ...camp, entityType }, day, 'HARD', 7, lucky(`${day}`));
        expect(championDiscoveredDay).toBe(day);
        // Days 50, 100, 160 and 300 give tiers 1, 2, 3 and 3 here, which must agree with
        // getEncounterTier.
        const tier = enemyCompositions.get(entityType)![Math.min(3, day < 70 ? 1 : day < 120 ? 2 : 3)]!;
        const guards = tier.flatMap(({ units }) => units);
        const slot = findChampionSlot(guards, champion!);
        expect(guards[slot]).toMatchObject({ name: champion!.composition.name });
        expect(champion!.name).toMatch(/^..·.+$/);
        expect(champion!.extraPerkIds).toHaveLength(1);
        expect(champion!.equipment).toMatchObject({ rarity: 'UNIQUE', guaranteedEquipmentLoot: true });
      }
    },
  );

  test('a camp’s champion is decided once, from the camp’s own seed', () => {
    const seen = refreshCampChampion(camp, 80.6, 'EXPERT', 7);
    expect(seen).toEqual(refreshCampChampion(camp, 80.2, 'EXPERT', 7));
    expect(seen.championDiscoveredDay).toBe(80);
    // The recorded day blocks a second roll, and toBe demands the very same object, not an equal
    // copy.
    expect(refreshCampChampion(seen, 300, 'EXPERT', 7)).toBe(seen);
    const without: Partial<Camp>[] = [{ isBoss: true }, { destroyed: true }, { faction: 'NEUTRAL' }, { entityType: 'BEAST' }];
    for (const given of without) {
      const other = { ...camp, ...given };
      expect(refreshCampChampion(other, 80, 'EXPERT', 7, lucky('x'))).toBe(other);
    }
  });

  test('a champion is decided only for camps that the band has seen', () => {
    const tiles = Array.from({ length: 16 }, (_, i): WorldTile => ({
      x: i % 4,
      y: i >> 2,
      type: 'PLAINS',
      height: 0,
      explored: i === 11,
    }));
    // With a width of 4, the first camp at (3, 2) lies on tile 2 * 4 + 3 = 11, the explored one.
    // This camp at (0, 2) lies on tile 8 and stays unseen.
    const hidden = { ...camp, id: 'camp-2', x: 0 };
    const camps = [camp, hidden];
    const refreshed = refreshExploredCampChampions(camps, tiles, 4, 20, 'NORMAL');
    expect(refreshed[0]!.championDiscoveredDay).toBe(20);
    expect(refreshed[1]).toBe(hidden);
    expect(refreshExploredCampChampions(refreshed, tiles, 4, 21, 'NORMAL')).toBe(refreshed);
  });

  test('he is stronger than others of his kind, and bears his unique piece', () => {
    const { champion } = refreshCampChampion(camp, 100, 'HARD', 7, lucky('a'));
    const treasure = { ...gear('w_unique_taie'), guaranteedEquipmentLoot: true };
    // He has the extra perks beforehand, so that the last check can show that none is doubled. The
    // odd 101 shows the rounding: 151 is what a multiplier of 1.5 leaves of 151.5.
    const one = foe({ maxHp: 101, hp: 40, perks: champion!.extraPerkIds, equipment: { offHand: gear('s_round') } });
    const risen = applyCampChampion(one, { ...champion!, equipment: treasure });
    expect(risen).toMatchObject({ isChampion: true, name: champion!.name, maxHp: 151, hp: 151, championEquipmentLoot: treasure });
    expect(risen.stats).toMatchObject({ meleeSkill: 60, rangedSkill: 60, meleeDefense: 12, rangedDefense: 12 });
    // The sword takes both hands, so the shield is gone, and its weight too.
    expect(risen.equipment).toMatchObject({ mainHand: treasure, offHand: null });
    expect(risen.maxFatigue).toBeGreaterThan(one.maxFatigue);
    expect(risen.perks).toEqual(one.perks);
  });
});

describe('stores', () => {
  const roll = (given: Partial<Camp> = {}, day = 10, victory = true, retreated = false) =>
    rollCampStockpileReward(guard, [{ ...camp, ...given }], day, victory, retreated);

  test('are the same for the same camp, and richer later', () => {
    const early = roll()!;
    expect(early).toEqual(roll());
    expect(early.goldReward).toBeGreaterThanOrEqual(50);
    expect(early.goldReward).toBeLessThanOrEqual(90);
    expect(early.lootItems).toMatchObject([{ type: 'MATERIAL' }]);
    expect(roll({}, 300)!.goldReward).toBeGreaterThanOrEqual(150);
  });

  test('are for those who beat the guards of an ordinary camp', () => {
    // The first two are refused by rollCampStockpileReward itself, the last two by
    // getCampRewardRule.
    expect([roll({}, 10, false), roll({}, 10, true, true), roll({ isBoss: true }), roll({ destroyed: true })]).toEqual([
      null,
      null,
      null,
      null,
    ]);
  });
});

test('gold is rounded down at every step', () => {
  const bundle = (goldMode: BattleRewardBundle['goldMode']): BattleRewardBundle => ({
    goldMode,
    goldReward: 60,
    resourceRewards: { food: 0, medicine: 0, repairSupplies: 0 },
    lootItems: [],
  });
  // (100 + 60) * 1.1 = 176, then 176 * 1.3 = 228.8, which becomes 228. With REPLACE the base of
  // 100 is dropped: 60 * 1.1 = 66, then 85.8 becomes 85.
  expect(computeBattleGoldReward(100, bundle('ADD'), 10, 1.3)).toBe(228);
  expect(computeBattleGoldReward(100, bundle('REPLACE'), 10, 1.3)).toBe(85);
  expect(computeBattleGoldReward(100, null, 0, 1)).toBe(100);
});
