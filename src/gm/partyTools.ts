import { createItemInstanceId, settleItem } from '../crafting/itemInstances';
import { itemTemplateId } from '../data/items/catalogue';
import { equipmentSlotKeys } from '../data/items/labels';
import type { Equipment, ItemInstance, ItemTemplate } from '../data/items/types';
import { addItemToParty } from '../people/inventory';
import type { Party } from '../world/types';
import { restoreMember } from './memberTools';

/* What the game master does for the band with one press. */

export type PartyResource = 'gold' | 'food' | 'medicine' | 'repairSupplies' | 'reputation';

export const adjustPartyResource = (party: Party, resource: PartyResource, amount: number): Party => ({
  ...party,
  [resource]: Math.max(0, Math.floor(party[resource] + amount)),
});

export const restoreAllMembers = (party: Party): Party => ({ ...party, mercenaries: party.mercenaries.map(restoreMember) });

const mend = (item: ItemInstance): ItemInstance => ({ ...item, durability: item.maxDurability });
const mendWorn = (item: ItemInstance | null): ItemInstance | null => item && mend(item);

export const repairAllEquipment = (party: Party): Party => ({
  ...party,
  inventory: party.inventory.map(mend),
  mercenaries: party.mercenaries.map((member) => ({
    ...member,
    equipment: Object.fromEntries(equipmentSlotKeys.map((slot) => [slot, mendWorn(member.equipment[slot])])) as Equipment,
    bag: member.bag.map(mendWorn),
  })),
});

/** A copy with an id of its own. */
export const cloneGmItem = (item: ItemTemplate | ItemInstance): ItemInstance =>
  settleItem({ ...item, templateId: itemTemplateId(item), id: createItemInstanceId(item, 'gm') });

/** Adds an item as if the band had found it: none when the inventory is full. */
export const grantCatalogueItem = (party: Party, template: ItemTemplate): Party =>
  addItemToParty(party, template, { createInventoryItemId: (item) => createItemInstanceId(item, 'gm') }).party;
