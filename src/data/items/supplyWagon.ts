/*
 * Loads the wagon's levels from a table, works out capacity and room from the party's current
 * level, and sells the next level. The table is checked at import, and the rest relies on that
 * check: a level's number is also its index. An upgrade returns a new party and leaves the old one
 * untouched.
 */
import type { Party } from '../../world/types';
import { number, readTable, text } from '../table/schema';
import { inventorySlotsAfterAdding, isMaterialItem } from './stacks';
import type { ItemInstance } from './types';

/* The wagon decides how much the band can carry. */

export interface SupplyWagonLevel {
  readonly level: number;
  readonly name: string;
  readonly capacity: number;
  /** The price of coming to this level. */
  readonly goldCost: number;
}

/**
 * NaN fails the checks below, since it equals no place and is no integer, so a figure that reads
 * as NaN stops the load.
 */
const figure = number(Number.NaN);

const supplyWagonLevels: readonly SupplyWagonLevel[] = checked(
  readTable('supply_wagon_levels', { level: figure, name: text(), capacity: figure, goldCost: figure }),
);

/**
 * Levels must count up from 0 without gaps, and each capacity must be larger than the one before,
 * the first larger than 0. Capacities of 20, 30, 30 fail at index 2, which the message reports as
 * 3.
 */
function checked(levels: readonly SupplyWagonLevel[]): readonly SupplyWagonLevel[] {
  const broken = levels.findIndex(
    ({ level, name, capacity, goldCost }, place) =>
      level !== place ||
      name === '' ||
      !Number.isInteger(capacity) ||
      capacity <= (levels[place - 1]?.capacity ?? 0) ||
      !Number.isInteger(goldCost) ||
      goldCost < 0,
  );
  // `findIndex` gives -1 for an empty table as well as for a good one, so the empty table is made
  // faulty here.
  const faulty = levels.length === 0 ? 0 : broken;
  if (faulty >= 0) throw new Error(`辎重升级配置无效：第 ${faulty + 1} 档`);
  return levels;
}

type Carrier = Pick<Party, 'inventoryUpgradeLevel'>;

/**
 * A party without a level is at 0, and one beyond the table gets the last level: with five levels,
 * 7 becomes 4.
 */
export const getSupplyWagonLevel = ({ inventoryUpgradeLevel: level = 0 }: Carrier): number =>
  Math.min(level, supplyWagonLevels.length - 1);

const currentLevel = (party: Carrier): SupplyWagonLevel => supplyWagonLevels[getSupplyWagonLevel(party)]!;

export const getInventoryCapacity = (party: Carrier): number => currentLevel(party).capacity;

/** Materials take no slot, so even an overfull wagon takes them. */
export const isRoomFor = (party: Carrier & Pick<Party, 'inventory'>, item: ItemInstance): boolean =>
  isMaterialItem(item) || inventorySlotsAfterAdding(party.inventory, [item]) <= getInventoryCapacity(party);

export interface SupplyWagonUpgrade {
  readonly current: SupplyWagonLevel;
  readonly next: SupplyWagonLevel | null;
  readonly canUpgrade: boolean;
}

export function getSupplyWagonUpgrade(party: Party): SupplyWagonUpgrade {
  const current = currentLevel(party);
  const next = supplyWagonLevels[current.level + 1] ?? null;
  // Gold equal to the price is enough: 300 gold buys a level for 300 and leaves 0.
  return { current, next, canUpgrade: next !== null && party.gold >= next.goldCost };
}

/** `seenLevel` is what the player was shown, so that a stale offer never buys another level. */
export function upgradeSupplyWagon(party: Party, seenLevel: number): { readonly party: Party; readonly error?: string } {
  const { current, next, canUpgrade } = getSupplyWagonUpgrade(party);
  // The stale offer is refused first, because the price the player saw belonged to another level.
  // Every refusal returns the same party object.
  if (current.level !== seenLevel) return { party, error: '辎重等级已变化，请重新查看。' };
  if (!next) return { party, error: '辎重已升至最高级。' };
  if (!canUpgrade) return { party, error: `金币不足，需要 ${next.goldCost} 金。` };
  return { party: { ...party, gold: party.gold - next.goldCost, inventoryUpgradeLevel: next.level } };
}
