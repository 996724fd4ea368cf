/*
 * Gathers the equipment templates into one index and answers, for an owned item, which kind it is,
 * whether a player can get it and what its numbers are. An item reaches its template through up to
 * three ids, and `getItemNumber` uses that lookup to fill what the item lacks. The pools for
 * recruits and markets are built while the module loads and already call `isPlayerObtainable`, so
 * the set of unobtainable ids must be declared before them.
 */
import { remembered } from '../remember';
import { toOptionalNumber } from '../table/cells';
import type { PipeTableCell } from '../table/pipeTable';
import { flag, indexById, number, readTable, text } from '../table/schema';
import {
  accessoryTemplates,
  armorTemplates,
  helmetTemplates,
  netTemplates,
  shieldTemplates,
  weaponTemplates,
} from './equipmentTemplates';
import { cityType } from './fields';
import { materialItems } from './goods';
import type { ItemFacts, ItemTemplate } from './types';
import { resolveUniqueWeaponId, type NamedItem } from './uniqueWeapons';

export * from './equipmentTemplates';
export * from './goods';
export { itemTemplateId } from './templateId';

/* Every kind of item, built once. Owned items carry copies and never point back here. */

export const equipmentTemplatesById = indexById([
  ...weaponTemplates,
  ...armorTemplates,
  ...helmetTemplates,
  ...shieldTemplates,
  ...netTemplates,
  ...accessoryTemplates,
]);

/**
 * Materials have an index of their own, which `findItemTemplate` does not search.
 */
export const materialItemsById = indexById(materialItems);

const isUnique = ({ rarity }: ItemTemplate): boolean => rarity === 'UNIQUE';

/** Named one-of-a-kind pieces, which generators and markets leave out. */
export const uniqueWeaponTemplates = weaponTemplates.filter(isUnique);
export const uniqueArmorTemplates = armorTemplates.filter(isUnique);
export const uniqueHelmetTemplates = helmetTemplates.filter(isUnique);
export const uniqueShieldTemplates = shieldTemplates.filter(isUnique);

export const warBannerItemId = 'w_banner_warflag';
/** The ambition whose completion grants a copy of the banner. */
export const warBannerAmbitionId = 'obtain_war_banner';

/**
 * Holds only the ids whose row switches the flag off; an id without a row is therefore obtainable.
 */
const unobtainableIds: ReadonlySet<string> = new Set(
  readTable('item_obtainability', { itemId: text(), playerObtainable: flag(true) }, ['itemId'])
    .filter((row) => !row.playerObtainable)
    .map((row) => row.itemId),
);

type MaybeItem = NamedItem | null | undefined;

export function isPlayerObtainable(item: MaybeItem): boolean {
  if (!item) return false;
  // One barred id is enough: an item with a fresh id is still refused when its template id is in
  // the set.
  return ![item.templateId, item.id].some((id) => id !== undefined && unobtainableIds.has(id));
}

/**
 * Checking both ids recognises the template itself and copies that have ids of their own. Null or
 * undefined fails the type test and gives false.
 */
export const isWarBanner = (item: (NamedItem & Partial<Pick<ItemFacts, 'type'>>) | null | undefined): boolean =>
  item?.type === 'WEAPON' && [item.templateId, item.id].includes(warBannerItemId);

/** What ordinary people wear and markets sell. */
export const isCommonGear = (item: ItemTemplate): boolean => !isUnique(item) && isPlayerObtainable(item) && !isWarBanner(item);

/** The kind of equipment that an owned item is. */
const templateOf = remembered((item: NamedItem): ItemTemplate | null => {
  // The order is the precedence. With the unknown template id 'gone' and the id 'w_axe_1' the
  // second finds the axe; 'loot-w_unique_moye-77' needs the third.
  const ids = [item.templateId, item.id, resolveUniqueWeaponId(item)];
  for (const id of ids) {
    const template = id ? equipmentTemplatesById.get(id) : undefined;
    if (template) return template;
  }
  return null;
});

export const findItemTemplate = (item: MaybeItem): ItemTemplate | null => (item ? templateOf(item) : null);

const numberIn = (item: object, field: string): number | undefined =>
  toOptionalNumber((item as Record<string, PipeTableCell>)[field]);

/** The item's own number, else that of its kind. */
export function getItemNumber(
  item: (NamedItem & Partial<ItemFacts>) | null | undefined,
  field: keyof ItemFacts,
): number | undefined {
  if (!item) return undefined;
  const template = findItemTemplate(item);
  // `??` keeps an item's own 0 and turns to the template only when the item has no number. A copy
  // of w_sword_1 with range 2 gives 2, one without gives 1.
  return numberIn(item, field) ?? (template ? numberIn(template, field) : undefined);
}

export interface WeightedTemplate {
  readonly item: ItemTemplate;
  readonly weight: number;
}

const startingPool = readTable('starting_armor_pool', { slot: text(), itemId: text(), weight: number() });

function startingPoolOf(slot: 'ARMOR' | 'HELMET', templates: readonly ItemTemplate[]): WeightedTemplate[] {
  // Slots match in any case, and a weight of 0 or less takes a row out of the pool.
  const rows = startingPool.filter((row) => row.slot.toUpperCase() === slot && row.weight > 0);
  return rows.flatMap(({ itemId, weight }) => {
    // Only templates of the slot's own kind are searched, so a helmet's id in an ARMOR row adds
    // nothing.
    const item = templates.find((template) => template.id === itemId);
    return item && !isUnique(item) && isPlayerObtainable(item) ? [{ item, weight }] : [];
  });
}

/** The plain pieces that a recruit may wear when his budget buys nothing better. */
export const starterArmorPool = {
  ARMOR: startingPoolOf('ARMOR', armorTemplates),
  HELMET: startingPoolOf('HELMET', helmetTemplates),
};

/**
 * A row without a recognised city type could apply to no market and is dropped.
 */
export const accessoryMarketChances = readTable(
  'accessory_market_chances',
  { cityType, itemId: text(), chance: number(0, { min: 0, max: 1 }) },
  ['itemId'],
).filter((row) => row.cityType !== undefined);
