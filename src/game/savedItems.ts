import { ensureEnemyLootAffixes, ensureLegendaryCampAffixes } from '../crafting/uniqueItems';
import { migrateForgedAffixValues } from '../crafting/affixes';
import { assignSockets, socketSourceOf } from '../crafting/sockets';
import { affixesById } from '../data/items/affixes';
import {
  accessoryTemplates,
  armorTemplates,
  consumableTemplates,
  helmetTemplates,
  isPlayerObtainable,
  shieldTemplates,
  weaponTemplates,
} from '../data/items/catalogue';
import { equipmentSlotKeys } from '../data/items/labels';
import type { Equipment, ItemInstance, ItemTemplate } from '../data/items/types';
import { clamp } from '../data/numbers';
import { indexById } from '../data/table/schema';
import { migrateBackgroundPerks } from '../people/perkMigration';
import type { Mercenary } from '../people/types';

/* A save contains whole items, as their templates were then. When they are loaded, they follow the present templates. */

const templates: readonly ItemTemplate[] = [
  ...weaponTemplates,
  ...armorTemplates,
  ...shieldTemplates,
  ...helmetTemplates,
  ...accessoryTemplates,
  ...consumableTemplates,
];
const templatesById = indexById(templates);
const itemTypeNameKey = ({ type, name }: Partial<ItemTemplate>): string => `${type}:${name}`;
const templatesByTypeAndName = new Map(templates.map((template) => [itemTypeNameKey(template), template]));

export const presentTemplateOf = (item: Partial<ItemInstance>): ItemTemplate | undefined =>
  templatesById.get(item.templateId ?? '') ??
  templatesById.get(item.id ?? '') ??
  templatesByTypeAndName.get(itemTypeNameKey(item));

/** The fields that the template sets. Undefined ones must not overwrite those of the item. */
const saidBy = (template: ItemTemplate): Partial<ItemTemplate> =>
  Object.fromEntries(Object.entries(template).filter(([, value]) => value !== undefined));

const isKnownAffix = ({ id }: { readonly id: string }): boolean => affixesById.has(id);

/** The item by its present template, with what is its own: name and price of a forged one, affixes, sockets, captive and marks. */
export function rebaseItemOnTemplate(item: ItemInstance): ItemInstance {
  const template = presentTemplateOf(item);
  if (!template) return item;
  const { mainAffix, affixes, name, value, rarity, materialTheme, materialTier, ...kept } = item;
  const known = affixes?.filter(isKnownAffix) ?? [];
  return {
    ...kept,
    ...saidBy(template),
    id: item.id,
    templateId: template.id,
    ...(item.forgedFromBlueprintId && { name, value, rarity }),
    ...(mainAffix && isKnownAffix(mainAffix) && { mainAffix }),
    ...(known.length > 0 && { affixes: known }),
    ...(materialTheme && { materialTheme }),
    ...(materialTier && { materialTier }),
  } as ItemInstance;
}

/** Gives the item the same share of its durability as the saved one had. One that wasn't broken keeps at least 1. */
function wearLike(saved: ItemInstance, item: ItemInstance): ItemInstance {
  const { durability: left, maxDurability: whole } = saved;
  const { maxDurability } = item;
  if (whole <= 0 || maxDurability <= 0) return item;
  return { ...item, durability: left <= 0 ? 0 : clamp(Math.round((maxDurability * left) / whole), 1, maxDurability) };
}

/** Null for an item that the player can't own any more. */
export function normalizeSavedItem(saved: ItemInstance | null): ItemInstance | null {
  const based = saved && rebaseItemOnTemplate(saved);
  if (!based || !isPlayerObtainable(based)) return null;
  const current = ensureLegendaryCampAffixes(ensureEnemyLootAffixes(migrateForgedAffixValues(based)));
  const socketed = 'socketCount' in saved ? assignSockets(current, saved.socketSource ?? socketSourceOf(saved)) : current;
  const item = wearLike(saved, socketed);
  const { captive } = item;
  return captive ? { ...item, captive: { ...captive, character: normalizeSavedMember(captive.character) } } : item;
}

/** The member with his gear and perks by today's rules. */
export function normalizeSavedMember(member: Mercenary): Mercenary {
  const worn = equipmentSlotKeys.map((slot) => [slot, normalizeSavedItem(member.equipment[slot])]);
  return migrateBackgroundPerks({
    ...member,
    equipment: Object.fromEntries(worn) as Equipment,
    bag: member.bag.map(normalizeSavedItem),
  });
}
