import { reassignItemId, settleItem } from '../crafting/itemInstances';
import { createId } from '../data/ids';
import { equipmentSlotKeys } from '../data/items/labels';
import { collectPartyItemIds } from '../data/items/ownedItems';
import type { Equipment, ItemInstance } from '../data/items/types';
import type { Party } from '../world/types';
import type { Mercenary } from './types';

/* Every member of a band and every item it owns has an id of its own; these keep it so. */

export { reassignItemId };
export * from '../data/items/ownedItems';

/** Gives a new id to each member who has none, or whose id an earlier one holds already. */
export function repairMercenaryIds(members: readonly Mercenary[]): readonly Mercenary[] {
  const taken = new Set<string>();
  const repaired = members.map((member, index) => {
    const keeps = member.id !== '' && !taken.has(member.id);
    const id = keeps ? member.id : createId(`${member.id || 'merc'}-repair-${index}`);
    taken.add(id);
    return keeps ? member : { ...member, id };
  });
  return repaired.every((member, index) => member === members[index]) ? members : repaired;
}

/** Generated gear has the id of its template, so everything that a new member carries gets a new id. */
export function reassignEquipmentIds(party: Pick<Party, 'inventory' | 'mercenaries'>, member: Mercenary): Mercenary {
  const usedIds = collectPartyItemIds(party);
  const renew = (item: ItemInstance | null | undefined, place: string): ItemInstance | null =>
    item ? reassignItemId(item, usedIds, `${member.id}-${place}`) : null;
  const worn = equipmentSlotKeys.map((slot) => [slot, renew(member.equipment[slot], slot)]);
  return {
    ...member,
    equipment: Object.fromEntries(worn) as Equipment,
    bag: member.bag.map((item, index) => renew(item, `bag-${index}`)),
  };
}

export interface Stored {
  readonly inventory: readonly ItemInstance[];
  readonly item: ItemInstance;
  readonly reassignedId: boolean;
}

/**
 * Puts an item into the inventory, whether there is room or not. It gets a new id only where the old one is taken,
 * in the inventory or by something that the members still wear or carry.
 */
export function addItemWithUniqueId(
  inventory: readonly ItemInstance[],
  item: ItemInstance,
  mercenaries: readonly Mercenary[],
): Stored {
  const usedIds = collectPartyItemIds({ inventory, mercenaries });
  const reassignedId = usedIds.has(item.id);
  const stored = reassignedId ? reassignItemId(item, usedIds, 'inventory') : settleItem(item);
  return { inventory: [...inventory, stored], item: stored, reassignedId };
}
