/*
 * Checks where an item ends up when the party receives it: in a stack, in a place of its own, in
 * the stores or among the learnt blueprints. It also covers the two ways in, one that may refuse
 * for lack of room and one that takes gear back regardless, and the levels and price of the wagon.
 * Small builders make iron, coats and consumables from real catalogue entries, so the tests depend
 * on those entries existing.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById, findItemTemplate, materialItemsById } from '../data/items/catalogue';
import type { ItemInstance, ItemTemplate } from '../data/items/types';
import {
  addItemToParty,
  addLootToInventory,
  addToInventory,
  getInventoryCapacity,
  getSupplyWagonLevel,
  removeMaterial,
  upgradeSupplyWagon,
} from './inventory';
import { makeParty } from './testPeople';

const cloth = equipmentTemplatesById.get('a_cloth')!;
/**
 * Stacks made here share one template and can differ in id, which is what merging needs to be
 * tested.
 */
const iron = (count: number, id = 'iron'): ItemInstance => ({ ...materialItemsById.get('iron_ingot')!, id, stackCount: count });
const coats = (count: number): ItemInstance[] => Array.from({ length: count }, (_, i) => ({ ...cloth, id: `coat-${i}` }));
/**
 * Borrows the remaining fields from the coat; type, subtype and effect decide where it goes.
 */
const consumable = (subType: string, effectValue: number): ItemInstance => ({
  ...(cloth as ItemTemplate),
  id: 'c',
  type: 'CONSUMABLE',
  subType,
  effectValue,
});

describe('materials', () => {
  it('join the stack that lies there, and older double stacks with it', () => {
    // The 5 new pieces join the first stack, and the late stack of 1 is folded in: 3 + 1 + 5 = 9.
    // The oldest id and its position survive, and no new place is used.
    const { inventory, inventoryItem, consumedSlot } = addToInventory([iron(3, 'old'), ...coats(1), iron(1, 'late')], iron(5));
    expect(inventory.map(({ id }) => id)).toEqual(['old', 'coat-0']);
    expect(inventoryItem).toMatchObject({ id: 'old', stackCount: 9 });
    expect(consumedSlot).toBe(false);
  });

  it('are taken away up to the number that is there', () => {
    // Asking for 10 of 4 removes the stack itself instead of leaving one with a count of 0.
    expect(removeMaterial([iron(4)], 'iron_ingot', 10)).toEqual([]);
    expect(removeMaterial([iron(4)], 'iron_ingot', 3)[0]).toMatchObject({ stackCount: 1 });
  });
});

describe('a full wagon', () => {
  // 81 coats exceed the room of the default party, as the refusal below shows.
  const overfull = makeParty({ inventory: coats(81) });

  it('refuses gear and takes materials', () => {
    expect(addItemToParty(overfull, cloth)).toEqual({
      party: overfull,
      added: false,
      target: 'inventory',
      amount: 0,
      failureReason: 'inventory_full',
    });
    // There is no iron in the wagon yet, so this is a new stack and not a merge.
    expect(addItemToParty(overfull, iron(2)).inventoryItem).toMatchObject({ templateId: 'iron_ingot', stackCount: 2 });
  });

  it('still takes back what the fallen wore', () => {
    expect(addLootToInventory(overfull, coats(2)).inventory).toHaveLength(83);
    // An empty list must return the very same party object, hence toBe.
    expect(addLootToInventory(overfull, [])).toBe(overfull);
  });
});

describe('what never lies in the wagon', () => {
  it.each([
    ['FOOD', 'food'],
    ['MEDICINE', 'medicine'],
    ['REPAIR_KIT', 'repairSupplies'],
  ] as const)('%s goes to the stores', (subType, target) => {
    const party = makeParty();
    const result = addItemToParty(party, consumable(subType, 30));
    expect(result).toMatchObject({ added: true, target, amount: 30 });
    // The effect value, 30, is what the store grows by.
    expect(result.party[target]).toBe(party[target] + 30);
  });

  it('but food without an effect is stored as an item', () => {
    // An effect of 0 would add nothing to the stores, so the piece is kept instead.
    expect(addItemToParty(makeParty(), consumable('FOOD', 0)).target).toBe('inventory');
  });

  it('a blueprint is learnt once', () => {
    const blueprint: ItemInstance = { ...cloth, id: 'x', type: 'BLUEPRINT', blueprintId: 'bp_hantie_jian' };
    const learnt = addItemToParty(makeParty(), blueprint);
    expect(learnt.party.unlockedBlueprintIds).toEqual(['bp_hantie_jian']);
    // The second attempt reports failure and leaves the list of learnt blueprints as it was.
    expect(addItemToParty(learnt.party, blueprint)).toMatchObject({
      party: learnt.party,
      added: false,
      failureReason: 'blueprint_already_unlocked',
    });
  });
});

it('stored gear has an id of its own and remembers its template', () => {
  // The bare template is handed in; storing it must replace the id without losing the way back to
  // the template.
  const { inventoryItem } = addItemToParty(makeParty(), cloth);
  expect(inventoryItem?.id).not.toBe('a_cloth');
  expect(findItemTemplate(inventoryItem)?.id).toBe('a_cloth');
});

describe('the supply wagon', () => {
  // Levels above the highest are cut to 3, and a missing level counts as 0.
  it.each([
    [7, 3],
    [undefined, 0],
  ])('level %s reads as %d', (inventoryUpgradeLevel, level) => {
    expect(getSupplyWagonLevel({ inventoryUpgradeLevel })).toBe(level);
  });

  // The third number is the level the player was looking at. The second row has too little gold as
  // well, so it also fixes the order of the checks: a changed level is reported before the price.
  it.each([
    [1, 2000, 1, '金币不足，需要 9000 金。'],
    [1, 2000, 0, '辎重等级已变化，请重新查看。'],
    [3, 99999, 3, '辎重已升至最高级。'],
  ])('at level %d with %d gold, seen as %d: %s', (inventoryUpgradeLevel, gold, seen, error) => {
    const party = makeParty({ inventoryUpgradeLevel, gold });
    expect(upgradeSupplyWagon(party, seen)).toEqual({ party, error });
  });

  it('grows for gold', () => {
    // The first upgrade costs 3000: 3500 leaves 500, and the capacity becomes 120.
    const { party, error } = upgradeSupplyWagon({ ...makeParty(), gold: 3500 }, 0);
    expect(error).toBeUndefined();
    expect([party.gold, getInventoryCapacity(party)]).toEqual([500, 120]);
  });
});
