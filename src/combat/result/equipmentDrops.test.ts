/*
 * Checks what the gear of beaten enemies turns into, mostly by fixing the random source. Chances
 * are measured over 2000 seeded rolls, while the other cases use a constant source: 0 passes a
 * chance check, and 0.999 fails unless the chance is almost 1. So a drop at 0.999 shows that no
 * roll was needed. The last tests cover boss camps, limited room and the player's own dead.
 */
import { describe, expect, it, test } from 'vitest';
import { stringSeededRandom } from '../../data/random';
import type { ItemInstance } from '../../data/items/types';
import { fighter, foe, gear } from '../testBattle';
import { markGuaranteedEquipmentLoot, rollBossCampLoot, rollEquipmentDrops, selectLootWithinCapacity } from './equipmentDrops';

/**
 * `own` is spread last, so a durability given there replaces the one worked out from `condition`.
 */
const worn = (templateId: string, condition: number, own: Partial<ItemInstance> = {}): ItemInstance =>
  gear(templateId, { durability: Math.round(gear(templateId).maxDurability * condition), ...own });

const fallen = (equipment: object, own: object = {}) => foe({ isDead: true, equipment, ...own });

/** How often the piece drops, and in what condition. */
function drops(item: ItemInstance, slot: string): ItemInstance[] {
  // Seeding by the item's id repeats the same sequence on every run, so the measured shares don't
  // wander between runs.
  const rng = stringSeededRandom(item.id);
  // Only one slot is filled, so a roll gives one piece or none, and after `flat` the length is the
  // number of successes.
  return Array.from({ length: 2000 }, () => rollEquipmentDrops([fallen({ [slot]: item })], rng)).flat();
}

describe('the gear of the fallen', () => {
  test.each([
    ['a worn-out axe', worn('w_axe_1', 0.2), 'mainHand', 0],
    ['an axe', worn('w_axe_1', 0.5), 'mainHand', 0.4],
    ['armour that is half gone', worn('a_leather', 0.5), 'armor', 0.567],
    ['whole armour', worn('a_leather', 1), 'armor', 1],
  ])('%s drops with its chance', (_what, item, slot, chance) => {
    // One decimal place of precision accepts a difference below 0.05, which leaves space for the
    // scatter of 2000 rolls.
    expect(drops(item, slot).length / 2000).toBeCloseTo(chance, 1);
  });

  it('often loses durability, when it is armour in good condition', () => {
    const armour = worn('a_leather', 1);
    const conditions = drops(armour, 'armor').map(({ durability }) => durability / armour.maxDurability);
    // Untouched armour drops on practically all rolls, so dividing by 2000 gives the share that
    // kept full durability.
    expect(conditions.filter((condition) => condition === 1).length / 2000).toBeCloseTo(0.5, 1);
    expect(Math.min(...conditions)).toBeGreaterThanOrEqual(0.3);
    expect(
      drops(worn('a_leather', 0.6), 'armor').every(({ durability }) => durability === worn('a_leather', 0.6).durability),
    ).toBe(true);
  });

  it('doesn’t drop from enemies who escaped', () => {
    // A roll of 0 would pass the drop chance, so the empty result comes from the escape alone.
    expect(rollEquipmentDrops([foe({ hasEscaped: true, equipment: { armor: worn('a_leather', 1) } })], () => 0)).toEqual([]);
  });
});

describe('guaranteed pieces', () => {
  it('are the best that the fallen wore, and drop without a roll', () => {
    const patrol = [
      fallen({ mainHand: worn('w_axe_1', 1), armor: worn('a_leather', 0.3, { value: 9000 }) }),
      fallen({ helmet: worn('h_hood', 1, { value: 5000, rarity: 'UNIQUE' }) }),
      foe({ equipment: { armor: worn('a_leather', 1, { value: 99999 }) } }),
    ];
    // The armour scores 9000 × 0.3 = 2700 and beats the axe. The helmet would score 5000 but is
    // unique, and the dearest armour is on a foe who hasn't fallen.
    const marked = markGuaranteedEquipmentLoot(patrol, 1);
    // Units without a marked piece must come back as the same objects; only the first is a copy.
    expect(marked.map((unit) => unit === patrol[marked.indexOf(unit)])).toEqual([false, true, true]);
    const [drop, ...others] = rollEquipmentDrops(marked, () => 0.999);
    expect(others).toEqual([]);
    expect(drop).toMatchObject({
      value: expect.any(Number),
      templateId: 'a_leather',
      durability: worn('a_leather', 0.3).durability,
    });
    expect(drop).not.toHaveProperty('guaranteedEquipmentLoot');
  });

  it('include the champion’s unique piece, from his bag too, unless he escaped', () => {
    const prize = worn('w_axe_1', 0);
    const champion = { isChampion: true, championEquipmentLoot: prize };
    const durabilities = (unit: object) =>
      rollEquipmentDrops([fallen({}, { ...champion, ...unit })], () => 0.999).map((item) => item.durability);
    // The prize is neither worn nor in the bag, so it starts at durability 0 and is raised to 1.
    expect(durabilities({})).toEqual([1]);
    // The bag holds a piece with the prize's id, and its durability of 7 is kept.
    expect(durabilities({ bag: [{ ...prize, durability: 7 }, null, null, null] })).toEqual([7]);
    expect(durabilities({ isDead: false, hasEscaped: true })).toEqual([]);
  });
});

test('a boss camp drops a unique piece, never the war banner', () => {
  const treasure = rollBossCampLoot(['w_unique_pojun']);
  expect(treasure).toMatchObject({ templateId: 'w_unique_pojun', affixSource: 'LEGENDARY_CAMP' });
  expect(treasure!.id).toMatch(/^loot-unique-w_unique_pojun-/);
  // The banner's id is picked, but banners are left out of the camp's treasures, so the lookup
  // finds nothing.
  expect([rollBossCampLoot(['w_banner_warflag']), rollBossCampLoot([])]).toEqual([null, null]);
});

test('loot is selected in its order, and materials take no room', () => {
  const material: ItemInstance = { ...gear('w_axe_1'), type: 'MATERIAL', stackCount: 3 };
  const loot = [gear('w_axe_1'), material, gear('h_hood'), gear('a_leather')];
  // One slot is taken at the start. The axe makes two, the material adds none, the hood makes
  // three, and the last armour would need a fourth.
  expect([...selectLootWithinCapacity(loot, [gear('a_leather')], 3)]).toEqual([0, 1, 2]);
});

test('the gear of the player’s own dead is never marked as loot', () => {
  expect(
    markGuaranteedEquipmentLoot([fighter({ isDead: true, equipment: { armor: worn('a_leather', 1) } })], 3)[0]!.equipment.armor,
  ).not.toHaveProperty('guaranteedEquipmentLoot');
});
