import type { Party } from '../../world/types';
import type { ItemInstance } from './types';

/* The repair queue: gear in the wagon that is mended once no member wears anything damaged. */

export const isRepairable = ({ type, maxDurability }: ItemInstance): boolean => type !== 'CONSUMABLE' && maxDurability > 0;

export const isDamaged = (item: ItemInstance): boolean => isRepairable(item) && item.durability < item.maxDurability;

/** The damaged pieces that are still in the wagon, in the order in which the player chose them. */
export function getRepairQueue({ inventory, inventoryRepairQueueItemIds: queue = [] }: Party): readonly string[] {
  const waiting = new Set(inventory.filter(isDamaged).map(({ id }) => id));
  return queue.every((id) => waiting.has(id)) ? queue : queue.filter((id) => waiting.has(id));
}

/** The same party when nothing has to leave the queue. */
export function pruneRepairQueue(party: Party): Party {
  const queue = getRepairQueue(party);
  return queue.length === (party.inventoryRepairQueueItemIds ?? []).length
    ? party
    : { ...party, inventoryRepairQueueItemIds: queue };
}
