import { createItemInstanceId, settleItem } from '../crafting/itemInstances';
import { itemTemplateId } from '../data/items/catalogue';
import { equipmentSlotKeys } from '../data/items/labels';
import type { Equipment, ItemInstance, ItemTemplate } from '../data/items/types';
import type { Party } from '../world/types';

/** What the game master does for the band with one press. */

/** Wounds stay; breath, strength and heart come back. */
export const restoreAllMembers = (party: Party): Party => ({
  ...party,
  mercenaries: party.mercenaries.map((member) => ({ ...member, hp: member.maxHp, fatigue: 0, morale: 'STEADY' })),
});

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
