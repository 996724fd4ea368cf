/*
 * Works out how much a stronghold's storehouse can hold and moves items and supplies between it
 * and the band. A move first passes a shared gate that finds the stronghold, then checks that
 * there is something to move, and then returns a new party in which both sides have changed
 * together. A refused move hands back the same party with an error text. Items take up slots and
 * are bound by the capacity, while the three supplies are plain numbers without an upper limit
 * here.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { addToInventory, inventorySlotsAfterAdding } from '../../data/items/stacks';
import type { ItemInstance } from '../../data/items/types';
import { isRoomFor } from '../../people/inventory';
import type { Party } from '../types';
import { getBuildingLevel } from './bonuses';
import type { PartyChange } from './ranks';
import { findStronghold, updateStronghold } from './stronghold';
import { findStrongholdRank } from './tables';
import type { Stronghold } from './types';

/* A stronghold's storehouse. It is closed only while the stronghold is being moved. */

type RankAndBuildings = Pick<Stronghold, 'rank' | 'buildingLevels'>;

/**
 * Counts slots. If the settings have the values written here, a rank of level 2 with a granary of
 * level 1 gives 12 + 1 * 8 + 1 * 6 = 26. The lowest rank adds nothing, and the result doesn't fall
 * below 1.
 */
export function strongholdStorageCapacity(stronghold: RankAndBuildings): number {
  const setting = getCampaignConfig;
  const ranksAbove = Math.max(0, findStrongholdRank(stronghold.rank).level - 1);
  return Math.max(
    1,
    setting('strongholdStorageBaseCapacity', 12) +
      ranksAbove * setting('strongholdStoragePerRankLevel', 8) +
      getBuildingLevel(stronghold, 'GRANARY') * setting('strongholdStoragePerGranaryLevel', 6),
  );
}

export type SupplyName = 'food' | 'medicine' | 'repairSupplies';

export const supplyLabels: Readonly<Record<SupplyName, string>> = {
  food: '粮食',
  medicine: '医药',
  repairSupplies: '修甲材料',
};

/**
 * `satisfies` checks the names but keeps them literal, so that `stronghold[stored]` is typed as a
 * number and can be used in sums.
 */
export const storedSupplyKeys = {
  food: 'storedFood',
  medicine: 'storedMedicine',
  repairSupplies: 'storedRepairSupplies',
} as const satisfies Readonly<Record<SupplyName, keyof Stronghold>>;

/** Calls `deed` unless the storehouse is closed. */
function atStorehouse(party: Party, strongholdId: string, deed: (stronghold: Stronghold) => PartyChange): PartyChange {
  // An empty id has to be caught here, because `findStronghold` would answer it with the active
  // stronghold.
  const stronghold = strongholdId ? findStronghold(party.campaignState, strongholdId) : null;
  if (!stronghold) return { party, error: '尚未建立据点。' };
  return stronghold.status === 'RELOCATING' ? { party, error: '据点迁移中，不能使用仓库。' } : deed(stronghold);
}

/**
 * Builds on the party it is given, so the band's side of a move must already be changed in that
 * party.
 */
const withStore = (party: Party, strongholdId: string, change: Partial<Stronghold>): Party => ({
  ...party,
  campaignState: updateStronghold(party.campaignState, strongholdId, (stronghold) => ({ ...stronghold, ...change })),
});

/**
 * Compares by reference: the item must have been taken from this very list, as a copy with the
 * same id would remove nothing.
 */
const without = (items: readonly ItemInstance[], item: ItemInstance): ItemInstance[] => items.filter((other) => other !== item);

export const depositStrongholdItem = (party: Party, strongholdId: string, itemId: string): PartyChange =>
  atStorehouse(party, strongholdId, (stronghold) => {
    const { storageInventory } = stronghold;
    const item = party.inventory.find(({ id }) => id === itemId);
    if (!item) return { party, error: '行囊中没有该物品。' };
    // Counts the slots as they would be afterwards, so a storehouse may be filled exactly: with a
    // capacity of 12, a result of 12 passes and 13 is refused.
    const isFull = inventorySlotsAfterAdding(storageInventory, [item]) > strongholdStorageCapacity(stronghold);
    if (isFull) return { party, error: '据点仓库已满。' };
    // The item also leaves the repair queue, or the queue would name something that the band no
    // longer carries.
    const lighter = {
      ...party,
      inventory: without(party.inventory, item),
      inventoryRepairQueueItemIds: party.inventoryRepairQueueItemIds?.filter((id) => id !== itemId),
    };
    return { party: withStore(lighter, strongholdId, { storageInventory: addToInventory(storageInventory, item).inventory }) };
  });

export const withdrawStrongholdItem = (party: Party, strongholdId: string, itemId: string): PartyChange =>
  atStorehouse(party, strongholdId, ({ storageInventory }) => {
    const item = storageInventory.find(({ id }) => id === itemId);
    if (!item) return { party, error: '据点仓库中没有该物品。' };
    if (!isRoomFor(party, item)) return { party, error: '行囊已满。' };
    const heavier = { ...party, inventory: addToInventory(party.inventory, item).inventory };
    return { party: withStore(heavier, strongholdId, { storageInventory: without(storageInventory, item) }) };
  });

/**
 * A setting's key and its fallback, spread as the two arguments of `getCampaignConfig`.
 */
const stepSettings: Readonly<Record<SupplyName, readonly [string, number]>> = {
  food: ['strongholdTransferFoodStep', 50],
  medicine: ['strongholdTransferMedicineStep', 10],
  repairSupplies: ['strongholdTransferRepairStep', 10],
};

/** What one tap moves. */
export const getSupplyTransferStep = (supply: SupplyName): number =>
  Math.max(1, Math.floor(getCampaignConfig(...stepSettings[supply])));

/** The amount that is asked for, or one step, but no more than there is. */
const transferable = (supply: SupplyName, asked: number | undefined, available: number): number =>
  Math.max(0, Math.floor(Math.min(asked && asked > 0 ? asked : getSupplyTransferStep(supply), available)));

export const depositStrongholdSupply = (party: Party, strongholdId: string, supply: SupplyName, asked?: number): PartyChange =>
  atStorehouse(party, strongholdId, (stronghold) => {
    const stored = storedSupplyKeys[supply];
    // With 30.5 food, nothing asked and a step of 50, this is 30: the smaller number, rounded
    // down.
    const amount = transferable(supply, asked, party[supply]);
    if (amount === 0) return { party, error: '没有可存入的补给。' };
    const lighter = { ...party, [supply]: Math.floor(party[supply]) - amount };
    return { party: withStore(lighter, strongholdId, { [stored]: stronghold[stored] + amount }) };
  });

export const withdrawStrongholdSupply = (party: Party, strongholdId: string, supply: SupplyName, asked?: number): PartyChange =>
  atStorehouse(party, strongholdId, (stronghold) => {
    const stored = storedSupplyKeys[supply];
    // Asking for 20 when 7 are stored moves 7, and asking for 0 or less counts as asking for one
    // step.
    const amount = transferable(supply, asked, stronghold[stored]);
    if (amount === 0) return { party, error: '据点没有可取出的补给。' };
    const heavier = { ...party, [supply]: party[supply] + amount };
    return { party: withStore(heavier, strongholdId, { [stored]: stronghold[stored] - amount }) };
  });
