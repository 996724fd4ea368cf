import type { ItemInstance } from '../data/items/types';

/* The filters for the goods of a market and for those of the band. */

type Items = readonly ItemInstance[];

export const marketTypeFilters = [
  { key: 'ALL', label: '全部' },
  { key: 'WEAPON', label: '兵器' },
  { key: 'ARMOR', label: '甲胄' },
  { key: 'HELMET', label: '头盔' },
  { key: 'SHIELD', label: '盾牌' },
  { key: 'NET', label: '网具' },
  { key: 'CONSUMABLE', label: '消耗' },
  { key: 'TRADE_GOOD', label: '货物' },
  { key: 'MATERIAL', label: '材料' },
  { key: 'BLUEPRINT', label: '图谱' },
  { key: 'CAPTIVE', label: '俘虏' },
] as const;

export const consumableSubFilters = [
  { key: 'ALL', label: '全部' },
  { key: 'FOOD', label: '粮食' },
  { key: 'MEDICINE', label: '医药' },
  { key: 'REPAIR_KIT', label: '修甲工具' },
] as const;

export type MarketTypeFilter = (typeof marketTypeFilters)[number]['key'];
export type ConsumableSubFilter = (typeof consumableSubFilters)[number]['key'];

/** One of each kind in turn, so that the first page has something of everything. */
export function interleaveConsumables(items: Items): ItemInstance[] {
  const kinds = consumableSubFilters.map(({ key }) => items.filter(({ subType }) => subType === key));
  const turns = Math.max(...kinds.map(({ length }) => length));
  const inTurn = Array.from({ length: turns }).flatMap((_, turn) => kinds.flatMap((kind) => kind[turn] ?? []));
  return [...inTurn, ...items.filter((item) => !inTurn.includes(item))];
}

/** `kind` is only used among consumables. */
export function filterMarketItems(items: Items, type: MarketTypeFilter, kind: ConsumableSubFilter = 'ALL'): Items {
  if (type === 'ALL') return items;
  const ofType = items.filter((item) => item.type === type);
  if (type !== 'CONSUMABLE') return ofType;
  return kind === 'ALL' ? interleaveConsumables(ofType) : ofType.filter(({ subType }) => subType === kind);
}
