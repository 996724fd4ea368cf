/*
 * Turns a party's items, gems and gem materials into entries of one shape, so that one comparator
 * and one filter serve them all. Gems and materials get an item built on the spot, and items keep
 * their own. listStash joins the three sources and sorts the result for display, without touching
 * the party. sortStash puts items and gems through the same entries and comparator, then takes
 * them out again and stores them in that order; gem materials are kept as counts and have no order
 * to store.
 */
import {
  formatGemEffectValue,
  gemDisplayName,
  gemMaterials,
  gemQualitiesById,
  gemsById,
  gemSlotLabel,
  groupGemStacks,
  type GemMaterial,
  type GemStack,
} from '../crafting/gems';
import { gemMaterialCount } from '../crafting/gemCrafting';
import { stackCount } from '../data/items/stacks';
import type { GemInstance, ItemInstance, Rarity } from '../data/items/types';
import { keepList, keepRecord } from '../data/sameRecord';
import { uiConfig } from '../data/uiConfig';
import { itemTotalValue } from '../people/inventory';
import type { Party } from '../world/types';

/* Everything in the wagon as one list of tiles: items, gems and gem materials. */

export interface StashEntry {
  /** For gems and gem materials an item that is only made to be shown. */
  readonly item: ItemInstance;
  /**
   * The position within its own source, so an item, a gem and a material can share a number. For
   * gems in listStash it counts stacks, not single gems.
   */
  readonly index: number;
  readonly source: 'INVENTORY' | 'GEM' | 'GEM_MATERIAL';
  /** By which it is sorted and filtered. */
  readonly kind: string;
  readonly quantity: number;
  readonly gem?: GemInstance;
}

const weightless = { weight: 0, durability: 1, maxDurability: 1 } as const;

const rarityOfQuality: Readonly<Record<GemInstance['qualityId'], Rarity>> = {
  ROUGH: 'COMMON',
  COMPLETE: 'RARE',
  REFINED: 'EPIC',
  FLAWLESS: 'LEGENDARY',
};

/**
 * A gem id that the catalogue doesn't know gets a general text instead of an error.
 */
function describeGem({ gemId, value }: GemInstance): string {
  const { description } = gemsById.get(gemId) ?? {};
  if (description === undefined) return '可镶嵌到适用装备上的宝石。';
  return `${description} ${formatGemEffectValue(gemId, value)}；适用：${gemSlotLabel(gemId)}`;
}

const itemEntry = (item: ItemInstance, index: number): StashEntry => ({
  item,
  index,
  source: 'INVENTORY',
  kind: item.type,
  quantity: stackCount(item),
});

/**
 * The item says ACCESSORY, but `kind` says GEM, and sorting and filtering go by `kind`.
 */
const gemEntry = ({ gem, count }: GemStack, index: number): StashEntry => ({
  item: {
    ...weightless,
    id: gem.id,
    templateId: gem.gemId,
    name: gemDisplayName(gem),
    type: 'ACCESSORY',
    value: gem.value,
    rarity: rarityOfQuality[gem.qualityId],
    description: describeGem(gem),
  },
  index,
  source: 'GEM',
  kind: 'GEM',
  quantity: count,
  gem,
});

const gemMaterialEntry = ({ id, name, baseValue, description }: GemMaterial, index: number, count: number): StashEntry => ({
  item: {
    ...weightless,
    id,
    templateId: id,
    name,
    type: 'MATERIAL',
    value: baseValue,
    stackCount: count,
    description,
    materialTheme: 'gem',
  },
  index,
  source: 'GEM_MATERIAL',
  kind: 'MATERIAL',
  quantity: count,
});

const ranks = new Map(uiConfig.stashSortTypeOrder.map((kind, rank) => [kind, rank]));
const rankOf = ({ kind }: StashEntry): number => ranks.get(kind) ?? ranks.size;
/**
 * Entries without a gem tie here, so that for them the comparison goes on to the total value.
 */
const qualityOf = ({ gem }: StashEntry): number => gemQualitiesById.get(gem?.qualityId ?? '')?.displayOrder ?? -1;

/**
 * Each step counts only when those before it gave 0. Quality and value run downwards: with totals
 * of 50 for a and 80 for b the result is 30, so b comes first. The index comes last and keeps
 * equal entries of one source in their stored order.
 */
const compareStashEntries = (a: StashEntry, b: StashEntry): number =>
  rankOf(a) - rankOf(b) ||
  qualityOf(b) - qualityOf(a) ||
  itemTotalValue(b.item) - itemTotalValue(a.item) ||
  a.item.name.localeCompare(b.item.name, 'zh-CN') ||
  a.index - b.index;

type Wagon = Pick<Party, 'inventory' | 'gemInventory' | 'gemMaterialCounts'>;

/** Always sorted, whatever order is stored. */
export const listStash = (party: Wagon): StashEntry[] =>
  [
    ...party.inventory.map(itemEntry),
    ...groupGemStacks(party.gemInventory).map(gemEntry),
    ...gemMaterials
      .map((material, index) => gemMaterialEntry(material, index, gemMaterialCount(party, material.id)))
      .filter(({ quantity }) => quantity > 0),
  ].sort(compareStashEntries);

/** Stores the order that the stash shows, for the lists that show the stored one. The same party when it has that order. */
export function sortStash(party: Party): Party {
  const inventory = party.inventory.map(itemEntry).sort(compareStashEntries);
  // Each gem gets an entry of its own with count 1, not one per stack, as every single gem has to
  // be written back.
  const gems = party.gemInventory.map((gem, index) => gemEntry({ gem, count: 1, instanceIds: [gem.id] }, index));
  return keepRecord(party, {
    ...party,
    inventory: keepList(
      party.inventory,
      inventory.map(({ item }) => item),
    ),
    gemInventory: keepList(
      party.gemInventory,
      gems.sort(compareStashEntries).map(({ gem }) => gem!),
    ),
  });
}

export const stashFilterTabs = [
  { key: 'ALL', label: '全部' },
  { key: 'WEAPON', label: '武器' },
  { key: 'ARMOR', label: '甲' },
  { key: 'HELMET', label: '头' },
  { key: 'SHIELD', label: '盾' },
  { key: 'NET', label: '网' },
  { key: 'TRADE_GOOD', label: '货物' },
  { key: 'CAPTIVE', label: '俘虏' },
  { key: 'GEM', label: '宝石' },
  { key: 'MATERIAL', label: '材料' },
] as const;

export type StashFilter = (typeof stashFilterTabs)[number]['key'];

/**
 * A kind without a tab of its own shows up only under ALL.
 */
export const passesStashFilter = ({ kind }: StashEntry, filter: StashFilter): boolean => filter === 'ALL' || filter === kind;
