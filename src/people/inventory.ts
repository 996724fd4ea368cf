import { createItemInstanceId } from '../crafting/itemInstances';
import { itemTemplateId } from '../data/items/catalogue';
import { addToInventory, stackCount, type AddOptions } from '../data/items/stacks';
import { isRoomFor } from '../data/items/supplyWagon';
import type { ItemInstance } from '../data/items/types';
import type { Party } from '../world/types';
import { itemSaleValue } from './captives';

export * from '../data/items/stacks';
export * from '../data/items/supplyWagon';

/** The value of one piece of a stack. That of a captive follows from his present stats. */
const itemUnitValue = (item: ItemInstance): number => (item.type === 'CAPTIVE' ? itemSaleValue(item) : item.value);
export const itemTotalValue = (item: ItemInstance): number => itemUnitValue(item) * stackCount(item);
export const itemTotalWeight = (item: ItemInstance): number => item.weight * stackCount(item);

type Supply = 'food' | 'medicine' | 'repairSupplies';

export interface AddItemResult {
  readonly party: Party;
  readonly added: boolean;
  readonly target: Supply | 'blueprints' | 'inventory';
  /** The supplies added. */
  readonly amount: number;
  readonly failureReason?: 'blueprint_already_unlocked' | 'inventory_full';
  readonly inventoryItem?: ItemInstance;
}

const suppliesOfConsumable: Readonly<Record<string, Supply>> = {
  FOOD: 'food',
  MEDICINE: 'medicine',
  REPAIR_KIT: 'repairSupplies',
};

const hasPositiveEffectValue = ({ effectValue = 0 }: Pick<ItemInstance, 'effectValue'>): boolean => effectValue > 0;

export const blueprintIdOf = (item: ItemInstance): string => item.blueprintId || itemTemplateId(item);

/** Gives the party an item that it may refuse: a purchase, a reward, loot. Callers turn `failureReason` into words. */
export function addItemToParty(party: Party, item: ItemInstance, options: AddOptions = {}): AddItemResult {
  if (item.type === 'BLUEPRINT') return learnBlueprint(party, blueprintIdOf(item));
  const { type, subType = '', effectValue: amount = 0 } = item;
  const target = type === 'CONSUMABLE' && hasPositiveEffectValue(item) ? suppliesOfConsumable[subType] : undefined;
  if (target) return { party: { ...party, [target]: party[target] + amount }, added: true, target, amount };
  return isRoomFor(party, item)
    ? stow(party, item, options)
    : { party, added: false, target: 'inventory', amount: 0, failureReason: 'inventory_full' };
}

function learnBlueprint(party: Party, blueprintId: string): AddItemResult {
  const known = party.unlockedBlueprintIds ?? [];
  const outcome = { target: 'blueprints', amount: 0 } as const;
  return known.includes(blueprintId)
    ? { ...outcome, party, added: false, failureReason: 'blueprint_already_unlocked' }
    : { ...outcome, party: { ...party, unlockedBlueprintIds: [...known, blueprintId] }, added: true };
}

function stow(party: Party, item: ItemInstance, { createInventoryItemId = createItemInstanceId }: AddOptions): AddItemResult {
  const { inventory, inventoryItem } = addToInventory(party.inventory, item, { createInventoryItemId });
  return { party: { ...party, inventory }, added: true, target: 'inventory', amount: 0, inventoryItem };
}

/** Gives the party what it has earned or paid for: a full wagon is no reason to lose it. */
export function receiveItem(party: Party, item: ItemInstance): AddItemResult {
  const received = addItemToParty(party, item);
  return received.failureReason === 'inventory_full' ? stow(party, item, {}) : received;
}

/** For gear that must always be taken back: no question of room, nothing learnt, nothing turned into supplies. */
export function addLootToInventory(party: Party, items: readonly ItemInstance[]): Party {
  if (items.length === 0) return party;
  const placed = items.map((item) => (item.type === 'BLUEPRINT' ? { ...item, blueprintId: blueprintIdOf(item) } : item));
  return { ...party, inventory: placed.reduce((inventory, item) => addToInventory(inventory, item).inventory, party.inventory) };
}
