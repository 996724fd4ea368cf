import { itemTemplateId } from './templateId';
import type { ItemFacts, ItemInstance } from './types';

/* Crafting materials lie in stacks, one for each kind, and take no slot; every other item is one thing in one slot. */

type Items = readonly ItemInstance[];

export const isMaterialItem = (item: Pick<ItemFacts, 'type'> | null | undefined): boolean => item?.type === 'MATERIAL';

export const stackCount = (item: Pick<ItemInstance, 'type' | 'stackCount'>): number =>
  isMaterialItem(item) ? (item.stackCount ?? 1) : 1;

const normalizeMaterialStack = (material: ItemInstance): ItemInstance => ({
  ...material,
  templateId: itemTemplateId(material),
  stackCount: stackCount(material),
});

const isStackOf = (templateId: string, item: ItemInstance): boolean =>
  isMaterialItem(item) && itemTemplateId(item) === templateId;

/** A later stack joins the earlier one of its kind, which keeps its place and its id. */
export function mergeMaterialStacks(items: Items): ItemInstance[] {
  const merged: ItemInstance[] = [];
  const places = new Map<string, number>();
  for (const item of items) {
    if (!isMaterialItem(item)) {
      merged.push(item);
      continue;
    }
    const stack = normalizeMaterialStack(item);
    const place = places.get(stack.templateId!);
    if (place === undefined) places.set(stack.templateId!, merged.push(stack) - 1);
    else merged[place] = { ...merged[place]!, stackCount: stackCount(merged[place]!) + stackCount(stack) };
  }
  return merged;
}

export const countInventorySlots = (items: Items): number => items.filter((item) => !isMaterialItem(item)).length;

export const inventorySlotsAfterAdding = (items: Items, added: Items): number =>
  countInventorySlots(items) + countInventorySlots(added);

export function countMaterials(items: Items): Map<string, number> {
  const counts = new Map<string, number>();
  for (const item of items.filter(isMaterialItem)) {
    const id = itemTemplateId(item);
    counts.set(id, (counts.get(id) ?? 0) + stackCount(item));
  }
  return counts;
}

export const countMaterial = (items: Items, templateId: string): number => countMaterials(items).get(templateId) ?? 0;

/** Takes what there is; callers count first. */
export function removeMaterial(items: Items, templateId: string, count: number): ItemInstance[] {
  const taken = Math.max(0, count);
  return mergeMaterialStacks(items).flatMap((item) => {
    if (taken === 0 || !isStackOf(templateId, item)) return [item];
    const left = stackCount(item) - taken;
    return left > 0 ? [{ ...item, stackCount: left }] : [];
  });
}

export interface AddOptions {
  /** The id for an item that gets a place of its own; without one it keeps its id. */
  readonly createInventoryItemId?: (item: ItemInstance) => string | undefined;
}

export interface Placed {
  readonly inventory: readonly ItemInstance[];
  /** The item as stored, or the stack that it joined. */
  readonly inventoryItem: ItemInstance;
  readonly consumedSlot: boolean;
}

/** Places an item without asking whether there is room. */
export function addToInventory(items: Items, item: ItemInstance, options: AddOptions = {}): Placed {
  const merged = mergeMaterialStacks(items);
  const templateId = itemTemplateId(item);
  const place = isMaterialItem(item) ? merged.findIndex((other) => isStackOf(templateId, other)) : -1;
  if (place >= 0) {
    const stack = { ...merged[place]!, stackCount: stackCount(merged[place]!) + stackCount(item) };
    return { inventory: merged.with(place, stack), inventoryItem: stack, consumedSlot: false };
  }
  const id = options.createInventoryItemId?.(item) ?? item.id;
  const stored = isMaterialItem(item) ? { ...normalizeMaterialStack(item), id } : { ...item, id, templateId };
  return { inventory: [...merged, stored], inventoryItem: stored, consumedSlot: !isMaterialItem(item) };
}
