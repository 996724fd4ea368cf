import type { Mercenary } from '../../people/types';
import type { Party } from '../../world/types';
import { equipmentSlotKeys } from './labels';
import { isItemLocked, setItemLocked } from './locks';
import type { Bag, Equipment, ItemInstance } from './types';

/* Everything that a band owns, wherever it is: in the wagon, on a member or in his bag. */

/** In the order in which a search goes through them: the six slots, then the bag. */
export const itemsOfMember = ({ equipment, bag }: Pick<Mercenary, 'equipment' | 'bag'>): ItemInstance[] =>
  [...equipmentSlotKeys.map((slot) => equipment[slot]), ...bag].filter((item) => item !== null && item !== undefined);

type Owner = Pick<Party, 'inventory' | 'mercenaries'>;

export const itemsOfParty = ({ inventory, mercenaries }: Owner): ItemInstance[] => [
  ...inventory,
  ...mercenaries.flatMap(itemsOfMember),
];

export const collectPartyItemIds = (party: Owner): Set<string> => new Set(itemsOfParty(party).map(({ id }) => id));

export const findPartyItem = (party: Owner, itemId: string): ItemInstance | undefined =>
  itemsOfParty(party).find(({ id }) => id === itemId);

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

/** Old saves may hold an id twice: both items are changed, each from its own state. */
const changeItemEverywhere = (party: Party, itemId: string, change: (item: ItemInstance) => ItemInstance): Party => ({
  ...party,
  inventory: party.inventory.map((item) => (item.id === itemId ? change(item) : item)),
  mercenaries: party.mercenaries.map((member) => changeItemOnMember(member, itemId, change)),
});

export const replaceItemEverywhere = (party: Party, itemId: string, replacement: ItemInstance): Party =>
  changeItemEverywhere(party, itemId, () => replacement);

/** Locks or unlocks a piece wherever it is; the same party when nobody has it. */
export const toggleItemLockInParty = (party: Party, itemId: string): Party =>
  findPartyItem(party, itemId) ? changeItemEverywhere(party, itemId, (item) => setItemLocked(item, !isItemLocked(item))) : party;

/** Removes items from the wagon and from the repair queue. */
export function withoutInventoryItems(party: Party, itemIds: readonly string[]): Party {
  const stays = (id: string): boolean => !itemIds.includes(id);
  return {
    ...party,
    inventory: party.inventory.filter(({ id }) => stays(id)),
    inventoryRepairQueueItemIds: (party.inventoryRepairQueueItemIds ?? []).filter(stays),
  };
}
