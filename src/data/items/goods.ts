/*
 * Builds the templates for consumables, trade goods, crafting materials and blueprints when the
 * module loads. The first three come straight from tables and the last from the parsed blueprints;
 * all of them get the same fixed durability.
 */
import { number, readTable, text } from '../table/schema';
import { blueprints } from './blueprints';
import { itemColumns, rarity } from './fields';
import type { ItemTemplate } from './types';

/* What is carried, traded or used up, and never worn. */

const unworn = { durability: 1, maxDurability: 1 } as const;
const goodsColumns = { ...itemColumns, subType: text(), value: number(), weight: number() };

/**
 * `unworn` gives durability 1 of 1, so `isDamaged` is false for goods as they come from here.
 */
export const consumableTemplates: readonly ItemTemplate[] = readTable('consumable_templates', {
  ...goodsColumns,
  effectValue: number(),
}).map((consumable) => ({ ...consumable, ...unworn, type: 'CONSUMABLE' }));

export const tradeGoodTemplates: readonly ItemTemplate[] = readTable('trade_goods', goodsColumns).map((good) => ({
  ...good,
  ...unworn,
  type: 'TRADE_GOOD',
  tradeGoodId: good.id,
}));

/**
 * `tier`, `theme` and `baseValue` are taken out of the row, so they survive only under their new
 * names: a RARE tier becomes both `rarity` and `materialTier`. `templateId` is set because stacks
 * merge by it.
 */
export const materialItems: readonly ItemTemplate[] = readTable('crafting_materials', {
  ...itemColumns,
  tier: rarity,
  theme: text(),
  baseValue: number(),
}).map(({ tier, theme, baseValue, ...material }) => ({
  ...material,
  ...unworn,
  type: 'MATERIAL',
  templateId: material.id,
  value: baseValue,
  weight: 1,
  rarity: tier,
  materialTheme: theme,
  materialTier: tier,
}));

export const blueprintItems: readonly ItemTemplate[] = blueprints.map(
  ({ id, name, description, value, weight, marketWeight, tier }) => ({
    ...unworn,
    id,
    templateId: id,
    blueprintId: id,
    type: 'BLUEPRINT',
    name,
    description,
    value,
    weight,
    marketWeight,
    rarity: tier,
  }),
);
