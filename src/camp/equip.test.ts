/*
 * Checks how gear moves between the wagon, a mercenary's slots and the bag, and how the stash
 * lists and sorts what the wagon carries. The tests share their parties and chain results, which
 * relies on each move returning a new party instead of changing the old one. A refused move throws
 * its reason as text, and a step with nothing to do returns the very same party, which toBe
 * checks.
 */
import { describe, expect, it } from 'vitest';
import { gemMaterials } from '../crafting/gems';
import { equipmentTemplatesById, materialItemsById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import type { GemInstance, ItemInstance } from '../data/items/types';
import { makeMercenary, makeParty } from '../people/testPeople';
import type { Party } from '../world/types';
import { equipItem, equipRefusal, gemOverflowQuestion, naturalSlotOf, putInBag, takeFromBag, unequipSlot } from './equip';
import { listStash, passesStashFilter, sortStash } from './stash';

/**
 * The id defaults to that of the template, which is enough for a single copy. Several copies in
 * one party need ids of their own, since moves find an item by its id.
 */
const own = (templateId: string, id = templateId): ItemInstance => ({
  ...equipmentTemplatesById.get(templateId)!,
  id,
  templateId,
});
const sword = own('w_sword_1');
const greatAxe = own('w_axe_2');
const shield = own('s_round');
const net = own('n_plain');
const idsOf = (party: Party) => party.inventory.map(({ id }) => id);

describe('gear', () => {
  const armed = makeMercenary({ equipment: { ...emptyEquipment, mainHand: sword, offHand: shield } });
  // The axe waits for repair, so that equipping it also shows an item leaving the queue together
  // with the wagon.
  const party = makeParty({ mercenaries: [armed], inventory: [greatAxe, net], inventoryRepairQueueItemIds: [greatAxe.id] });

  it('for both hands takes off what either held, and blocks the off hand', () => {
    const changed = equipItem(party, 'm1', 'mainHand', greatAxe.id);
    const [member] = changed.mercenaries;
    expect(member!.equipment).toMatchObject({ mainHand: { id: greatAxe.id }, offHand: null });
    // What was taken off goes to the end of the inventory, the main hand's item before the off
    // hand's.
    expect(idsOf(changed)).toEqual([net.id, sword.id, shield.id]);
    expect(changed.inventoryRepairQueueItemIds).toEqual([]);
    // The member already holds the axe here. The same reason comes back as text from equipRefusal
    // and as an error from equipItem.
    expect(equipRefusal(member!, 'offHand', shield)).toBe('主手持双手武器，腾不出副手');
    expect(() => equipItem(changed, 'm1', 'offHand', shield.id)).toThrow('主手持双手武器，腾不出副手');
  });

  it('comes off even into a full wagon', () => {
    // The 80 robes have ids from c0 to c79; the shield becomes the 81st item, because taking gear
    // off isn't held back by the wagon's limit.
    const full = { ...party, inventory: Array.from({ length: 80 }, (_, i) => own('a_cloth', `c${i}`)) };
    const bare = unequipSlot(full, 'm1', 'offHand');
    expect(bare.inventory).toHaveLength(81);
    expect(bare.mercenaries[0]!.equipment.offHand).toBeNull();
    expect(unequipSlot(bare, 'm1', 'offHand')).toBe(bare);
  });

  it('goes into the bag and back, in exchange for what is there', () => {
    // The net goes into place 2 first; the axe then takes that place and sends the net back to the
    // wagon. Places count from 0, so the axe is third in the bag.
    const packed = putInBag(putInBag(party, 'm1', 2, net.id), 'm1', 2, greatAxe.id);
    expect(packed.mercenaries[0]!.bag.map((item) => item?.id)).toEqual([undefined, undefined, greatAxe.id, undefined]);
    expect(idsOf(packed)).toEqual([net.id]);
    expect(idsOf(takeFromBag(packed, 'm1', 2))).toEqual([net.id, greatAxe.id]);
    const robe = { ...party, inventory: [own('a_cloth')] };
    expect(() => putInBag(robe, 'm1', 0, 'a_cloth')).toThrow('背包只能放兵器、盾牌和网具');
    expect(() => equipItem(robe, 'm1', 'helmet', 'a_cloth')).toThrow('此物不能放在这里');
  });

  it('has a slot of its own by its type', () => {
    // The ingot is a material and belongs in no slot, hence the undefined at the end.
    const places = [sword, greatAxe, shield, net, own('a_cloth'), materialItemsById.get('iron_ingot')!].map(naturalSlotOf);
    expect(places).toEqual(['mainHand', 'mainHand', 'offHand', 'offHand', 'armor', undefined]);
  });
});

const gem = (id: string, own: Partial<GemInstance> = {}): GemInstance => ({
  id,
  gemId: 'gem_max_hp',
  qualityId: 'FLAWLESS',
  value: 14,
  ...own,
});

it('asks before gems go to waste', () => {
  // Three gems of 14 add up to 42 against a limit of 40, so 2 points would have no effect. A robe
  // without gems raises no question.
  const robe = (id: string): ItemInstance => ({
    ...own('a_cloth', id),
    socketCount: 3,
    socketedGems: [gem('1'), gem('2'), gem('3')],
  });
  const member = makeMercenary();
  expect(gemOverflowQuestion(member, 'armor', robe('r'))).toBe(
    '装备后会有宝石效果超过累计生效上限：\n长生将累计到42，累计生效上限40，超出2点不生效\n\n仍要装备吗？',
  );
  expect(gemOverflowQuestion(member, 'armor', own('a_cloth'))).toBeUndefined();
});

describe('the stash', () => {
  const iron = { ...materialItemsById.get('iron_ingot')!, stackCount: 5 };
  const dear = { ...sword, id: 'dear', value: 999 };
  // Gems b and c are alike and share one tile with quantity 2, while the two swords keep a tile
  // each. The second gem material has a count of 0 and must not appear.
  const party = makeParty({
    inventory: [net, iron, sword, dear],
    gemInventory: [gem('a', { qualityId: 'ROUGH', value: 5 }), gem('b'), gem('c')],
    gemMaterialCounts: { [gemMaterials[0]!.id]: 2, [gemMaterials[1]!.id]: 0 },
  });

  it('shows everything the wagon carries in one order', () => {
    const tiles = listStash(party).map(({ item, quantity }) => [item.name, quantity]);
    expect(tiles).toEqual([
      [sword.name, 1],
      [sword.name, 1],
      ['无瑕·长生', 2],
      ['粗糙·长生', 1],
      [gemMaterials[0]!.name, 2],
      [iron.name, 5],
      [net.name, 1],
    ]);
    // Both swords have the same name, so only the identity of the item shows that the one worth
    // 999 comes first.
    expect(listStash(party)[0]!.item).toBe(dear);
    // These two are the iron and the gem material that the party has; the gems themselves don't
    // pass as material.
    expect(listStash(party).filter((entry) => passesStashFilter(entry, 'MATERIAL'))).toHaveLength(2);
  });

  it('stores the order that it shows, and changes nothing the second time', () => {
    const sorted = sortStash(party);
    expect(idsOf(sorted)).toEqual(['dear', sword.id, iron.id, net.id]);
    // Gems are sorted in a list of their own: the two flawless ones come before the rough one and
    // keep their order between themselves.
    expect(sorted.gemInventory.map(({ id }) => id)).toEqual(['b', 'c', 'a']);
    expect(sortStash(sorted)).toBe(sorted);
  });
});
