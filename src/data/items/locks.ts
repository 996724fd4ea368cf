import type { Party } from '../../world/types';
import { gearTypes } from './fields';
import { itemRarity } from './rarity';
import type { ItemFacts, ItemInstance, Rarity } from './types';

/* The player locks what he never wants to sell or melt down by accident. */

export const isEquipmentItem = (item: Pick<ItemFacts, 'type'> | null | undefined): boolean =>
  gearTypes.some((type) => type === item?.type);

/** A piece whose reforging waits for a decision is locked whatever the player says. */
export const isItemLocked = ({ isLocked, pendingReforge }: Pick<ItemInstance, 'isLocked' | 'pendingReforge'>): boolean =>
  Boolean(isLocked || pendingReforge);

export const isLockedGear = (item: ItemInstance): boolean => isEquipmentItem(item) && isItemLocked(item);

export function setItemLocked(item: ItemInstance, locked: boolean): ItemInstance {
  const { isLocked: _, ...unlocked } = item;
  return locked ? { ...item, isLocked: true } : unlocked;
}

export const unlockedEquipmentOfRarity = ({ inventory }: Pick<Party, 'inventory'>, rarity: Rarity): ItemInstance[] =>
  inventory.filter((item) => isEquipmentItem(item) && !isItemLocked(item) && itemRarity(item) === rarity);
