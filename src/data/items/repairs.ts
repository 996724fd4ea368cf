import type { Party } from '../../world/types';
import type { ItemInstance } from './types';

/** Gear in the wagon that the player wants mended once nobody wears anything broken. */

export const isRepairable = ({ type, maxDurability }: ItemInstance): boolean => type !== 'CONSUMABLE' && maxDurability > 0;

export const isDamaged = (item: ItemInstance): boolean => isRepairable(item) && item.durability < item.maxDurability;

/** The damaged pieces that are still in the wagon, in the order in which they were given. */
export function getRepairQueue({ inventory, inventoryRepairQueueItemIds: queue = [] }: Party): readonly string[] {
  const waiting = new Set(inventory.filter(isDamaged).map(({ id }) => id));
  return queue.every((id) => waiting.has(id)) ? queue : queue.filter((id) => waiting.has(id));
}

/** The same party when nobody has to be struck off the list. */
export function pruneRepairQueue(party: Party): Party {
  const queue = getRepairQueue(party);
  return queue.length === (party.inventoryRepairQueueItemIds ?? []).length
    ? party
    : { ...party, inventoryRepairQueueItemIds: queue };
}
