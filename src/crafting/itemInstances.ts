import { itemTemplateId } from '../data/items/catalogue';
import type { ItemInstance, ItemTemplate } from '../data/items/types';
import type { RandomSource } from '../data/random';
import { assignSockets, socketSourceOf } from './sockets';

/* From kinds of items to owned ones, each with an id of its own. */

export type ItemIdFactory = (item: ItemInstance, suffix: string) => string;

export const createItemInstanceId = (item: { readonly id: string; readonly templateId?: string }, suffix = 'inventory'): string =>
  [itemTemplateId(item), suffix, Date.now(), Math.random().toString(36).slice(2, 8)].join('-');

/** A new item of a kind, under the given id. */
export const instanceFromTemplate = (template: ItemTemplate, id: string): ItemInstance => ({
  ...template,
  id,
  templateId: itemTemplateId(template),
});

function firstFree(base: string, usedIds: ReadonlySet<string>): string {
  let id = base;
  for (let attempt = 2; usedIds.has(id); attempt++) id = `${base}-${attempt}`;
  return id;
}

/** Fills in what every owned item has: the id of its template, and its sockets. */
export const settleItem = (item: ItemInstance, rng?: RandomSource): ItemInstance =>
  assignSockets({ ...item, templateId: itemTemplateId(item) }, socketSourceOf(item), rng);

/** A copy under a new id that is not in `usedIds`, which learns it, so that later calls with the same set avoid it too. */
export function reassignItemId(
  item: ItemInstance,
  usedIds: Set<string>,
  suffix: string,
  idFactory: ItemIdFactory = createItemInstanceId,
): ItemInstance {
  const base = idFactory(item, suffix).trim() || createItemInstanceId(item, suffix);
  const id = firstFree(base, usedIds);
  usedIds.add(id);
  return settleItem({ ...item, templateId: itemTemplateId(item), id });
}
