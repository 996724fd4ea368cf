import { createItemInstanceId, reassignItemId, settleItem, type ItemIdFactory } from '../crafting/itemInstances';
import { createId, type IdOptions } from '../data/ids';
import { equipmentSlotKeys } from '../data/items/labels';
import { isItemLocked, setItemLocked } from '../data/items/locks';
import type { Bag, Equipment, ItemInstance } from '../data/items/types';
import type { Party } from '../world/types';
import type { Mercenary } from './types';

/** Every member of a band and every item it owns has an id of its own; these keep it so. */

export { createItemInstanceId, reassignItemId };

export interface RepairOptions extends IdOptions {
  readonly reservedIds?: Iterable<string>;
}

/** Gives a new id to each member who has none, or whose id an earlier one holds already. */
export function repairMercenaryIds(
  members: readonly Mercenary[],
  { reservedIds = [], ...options }: RepairOptions = {},
): readonly Mercenary[] {
  const taken = new Set(reservedIds);
  const freshId = (prefix: string): string => {
    const id = createId(prefix, options);
    return taken.has(id) ? freshId(prefix) : id;
  };
  const repaired = members.map((member, index) => {
    const keeps = member.id !== '' && !taken.has(member.id);
    const id = keeps ? member.id : freshId(`${member.id || 'merc'}-repair-${index}`);
    taken.add(id);
    return keeps ? member : { ...member, id };
  });
  return repaired.every((member, index) => member === members[index]) ? members : repaired;
}

/** In the order in which a search goes through them: the six slots, then the bag. */
export const itemsOfMember = ({ equipment, bag }: Pick<Mercenary, 'equipment' | 'bag'>): ItemInstance[] =>
  [...equipmentSlotKeys.map((slot) => equipment[slot]), ...bag].filter((item) => item !== null && item !== undefined);

export const collectPartyItemIds = ({ inventory, mercenaries }: Pick<Party, 'inventory' | 'mercenaries'>): Set<string> =>
  new Set([...inventory, ...mercenaries.flatMap(itemsOfMember)].map(({ id }) => id));

/** Gear is born with its template's id, so whoever joins the band gets new ids for all that he carries. */
export function reassignEquipmentIds(
  party: Pick<Party, 'inventory' | 'mercenaries'>,
  member: Mercenary,
  idFactory: ItemIdFactory = createItemInstanceId,
): Mercenary {
  const usedIds = collectPartyItemIds(party);
  const renew = (item: ItemInstance | null | undefined, place: string): ItemInstance | null =>
    item ? reassignItemId(item, usedIds, `${member.id}-${place}`, idFactory) : null;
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
  idFactory: ItemIdFactory = createItemInstanceId,
): Stored {
  const usedIds = collectPartyItemIds({ inventory, mercenaries });
  const reassignedId = usedIds.has(item.id);
  const stored = reassignedId ? reassignItemId(item, usedIds, 'inventory', idFactory) : settleItem(item);
  return { inventory: [...inventory, stored], item: stored, reassignedId };
}

export const findPartyItem = (party: Party, itemId: string): ItemInstance | undefined =>
  party.inventory.find(({ id }) => id === itemId) ?? party.mercenaries.flatMap(itemsOfMember).find(({ id }) => id === itemId);

export const isItemEquipped = (party: Party, itemId: string): boolean =>
  party.mercenaries.some((member) => itemsOfMember(member).some(({ id }) => id === itemId));

export const getInventoryIndex = (party: Party, itemId: string): number => party.inventory.findIndex(({ id }) => id === itemId);

/** The same member when he has nothing with this id. */
function changeItemOnMember(member: Mercenary, itemId: string, change: (item: ItemInstance) => ItemInstance): Mercenary {
  if (!itemsOfMember(member).some(({ id }) => id === itemId)) return member;
  const changed = (item: ItemInstance | null): ItemInstance | null => (item?.id === itemId ? change(item) : item);
  const worn = equipmentSlotKeys.map((slot) => [slot, changed(member.equipment[slot])]);
  const bag: Bag = member.bag.map(changed);
  return { ...member, equipment: Object.fromEntries(worn) as Equipment, bag };
}

/** Old saves may hold an id twice: each of the two is changed as it is. */
const changeItemEverywhere = (party: Party, itemId: string, change: (item: ItemInstance) => ItemInstance): Party => ({
  ...party,
  inventory: party.inventory.map((item) => (item.id === itemId ? change(item) : item)),
  mercenaries: party.mercenaries.map((member) => changeItemOnMember(member, itemId, change)),
});

export const replaceItemOnMember = (member: Mercenary, itemId: string, replacement: ItemInstance): Mercenary =>
  changeItemOnMember(member, itemId, () => replacement);

export const replaceItemEverywhere = (party: Party, itemId: string, replacement: ItemInstance): Party =>
  changeItemEverywhere(party, itemId, () => replacement);

/** Locks or unlocks a piece wherever it is; the same party when nobody has it. */
export const toggleItemLockInParty = (party: Party, itemId: string): Party =>
  findPartyItem(party, itemId) ? changeItemEverywhere(party, itemId, (item) => setItemLocked(item, !isItemLocked(item))) : party;
