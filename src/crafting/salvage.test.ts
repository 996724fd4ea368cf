/*
 * Runs salvaging and refining on the real tables and compares the materials by total count, so
 * that the way they are stacked doesn't matter. Luck is handed in as a constant random source
 * where the outcome depends on it, which makes the expected amounts exact. Refining needs none, as
 * its amounts are fixed by the recipe.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById, materialItemsById, tradeGoodTemplates } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import { countMaterial, countMaterials } from '../data/items/stacks';
import type { ItemInstance, Rarity } from '../data/items/types';
import type { Party } from '../world/types';
import { getRefineQuote, refineMaterials } from './refine';
import { getSalvageQuote, salvageAllOfRarity, salvageItem } from './salvage';

const sword = equipmentTemplatesById.get('w_sword_1')!;
/**
 * The id comes from the rarity, so two pieces of one rarity in the same party need an id of their
 * own.
 */
const blade = (rarity: Rarity, own: Partial<ItemInstance> = {}): ItemInstance => ({
  ...sword,
  id: `b-${rarity}`,
  rarity,
  ...own,
});
const pile = (id: string, stackCount: number): ItemInstance => ({ ...materialItemsById.get(id)!, stackCount });
const band = (inventory: ItemInstance[], own: Partial<Party> = {}): Party =>
  ({ gold: 100, inventory, mercenaries: [], ...own }) as unknown as Party;

/**
 * A draw of 0 is within the chance of every rule that was loaded, since those have a chance above
 * 0.
 */
const always = () => 0;
/**
 * A draw this high fails ordinary chances but passes a certain rule, and it pushes a drawn amount
 * to its upper end.
 */
const never = () => 0.9999;

describe('melting gear down', () => {
  // The rare blade shows both ends: with luck it gives one steel ingot and the extra flint,
  // without luck no flint but two ingots. The forged one meets the same rules and one more that
  // asks for a blueprint.
  it.each<[string, ItemInstance, () => number, Record<string, number>]>([
    ['a plain weapon', blade('COMMON'), never, { iron_ingot: 1 }],
    ['a rare one, with luck', blade('RARE'), always, { steel_ingot: 1, fire_flint: 1 }],
    [
      'a forged one, with luck',
      blade('RARE', { forgedFromBlueprintId: 'x' }),
      always,
      { steel_ingot: 1, fire_flint: 1, forged_iron: 1 },
    ],
    ['a rare one, at most', blade('RARE'), never, { steel_ingot: 2 }],
    ['a unique one', blade('UNIQUE'), always, { meteor_iron: 1 }],
  ])('%s', (_, item, luck, materials) => {
    // The piece is also queued for repair, and melting it must take it out of that queue as well.
    const { nextParty, materialItems } = salvageItem(band([item], { inventoryRepairQueueItemIds: [item.id] }), item.id, luck);
    expect(Object.fromEntries(countMaterials(nextParty.inventory))).toEqual(materials);
    expect(Object.fromEntries(countMaterials(materialItems))).toEqual(materials);
    expect(nextParty.inventoryRepairQueueItemIds).toEqual([]);
  });

  const worn = blade('COMMON', { id: 'worn' });
  // The worn blade is in the equipment and not in the inventory, which is what gives it a message
  // different from that of an unknown id.
  const wearer = { equipment: { ...emptyEquipment, mainHand: worn }, bag: [] };
  it.each<[string, string]>([
    ['worn', '请先将该装备卸下再分解'],
    ['nowhere', '未找到可分解物品'],
    ['good', '只能分解背包中的装备'],
    ['locked', '装备已锁定，无法分解'],
  ])('refuses %s: %s', (id, reason) => {
    const inventory = [{ ...tradeGoodTemplates[0]!, id: 'good' }, blade('COMMON', { id: 'locked', isLocked: true })];
    const party = band(inventory, { mercenaries: [wearer] as unknown as Party['mercenaries'] });
    expect(getSalvageQuote(party, id)).toMatchObject({ canSalvage: false, reason, possibleMaterials: [] });
    expect(() => salvageItem(party, id)).toThrow(reason);
  });

  it('relieves even an overfull wagon', () => {
    // The 90 blades and the spare one put into the inventory here make 91 common pieces; the rare
    // one must survive.
    const heap = Array.from({ length: 90 }, (_, i) => blade('COMMON', { id: `b${i}` }));
    const { nextParty, removedItems, message } = salvageAllOfRarity(band([...heap, worn, blade('RARE')]), 'COMMON');
    expect(removedItems).toHaveLength(91);
    expect(nextParty.inventory.map(({ id }) => id)).toContain('b-RARE');
    expect(countMaterial(nextParty.inventory, 'iron_ingot')).toBe(91);
    expect(message).toBe('已一键分解凡品装备 91 件');
  });

  it('takes unique pieces only one by one, and says when there is nothing', () => {
    // The unique blade could be melted by itself, as shown above, but not by rarity. The locked
    // one is no candidate, which leaves the common rarity empty.
    const party = band([blade('UNIQUE'), blade('COMMON', { isLocked: true })]);
    expect(() => salvageAllOfRarity(party, 'UNIQUE')).toThrow('该品质不支持一键分解');
    expect(() => salvageAllOfRarity(party, 'COMMON')).toThrow('没有可分解的该品质装备');
  });
});

describe('refining', () => {
  // The recipe turns 4 ingots and 30 gold into 1 steel ingot. So 11 ingots allow 2 times, 89 gold
  // also 2, and 90 gold with 12 ingots 3. A count of -5 is treated as 1.
  it.each([
    [11, 3, 100, { maxRefineCount: 2, totalFromQty: 12, reason: '材料不足' }],
    [12, 3, 89, { maxRefineCount: 2, totalGoldCost: 90, reason: '金币不足' }],
    [12, 3, 90, { maxRefineCount: 3, totalToQty: 3, canRefine: true, reason: undefined }],
    [12, -5, 90, { refineCount: 1, canRefine: true }],
  ])('%d ingots, %d times, with %d gold', (owned, count, gold, quote) => {
    expect(getRefineQuote(band([pile('iron_ingot', owned)], { gold }), 'iron_to_steel', count)).toMatchObject(quote);
  });

  it('takes the shown price and joins the stack that is there', () => {
    // Three times cost 12 ingots and 90 gold: 13 leaves 1 ingot, 100 leaves 10 gold, and the 2
    // steel ingots become 5.
    const { nextParty, message } = refineMaterials(band([pile('iron_ingot', 13), pile('steel_ingot', 2)]), 'iron_to_steel', 3);
    expect(nextParty.gold).toBe(10);
    expect(Object.fromEntries(countMaterials(nextParty.inventory))).toEqual({ iron_ingot: 1, steel_ingot: 5 });
    expect(message).toBe('已熔炼 精钢锭 x3（3 次）');
    // Gold is short by now as well, but the material is checked first.
    expect(() => refineMaterials(nextParty, 'iron_to_steel')).toThrow('材料不足');
  });
});
