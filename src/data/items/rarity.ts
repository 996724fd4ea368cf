/*
 * Reads the rules that say, for each rarity, whether its items may be sold or salvaged in bulk,
 * and answers questions about them. The rules are sorted once at load by `sortOrder`, then by id,
 * and the option lists keep that order.
 */
import { compareTexts } from '../texts';
import { choice, flag, number, readTable, text, type RecordOf } from '../table/schema';
import { rarityOrder } from './fields';
import type { ItemFacts, Rarity } from './types';

const ruleSchema = {
  id: text(),
  label: text(),
  rarity: choice(rarityOrder, 'COMMON'),
  allowSalvage: flag(),
  allowSell: flag(),
  sortOrder: number(),
};

export type RarityRule = RecordOf<typeof ruleSchema>;

/** Whether all items of a rarity may be sold or melted down with one press. */
const rarityRules: readonly RarityRule[] = readTable('rarity_rules', ruleSchema, ['id', 'label', 'rarity']).sort(
  (a, b) => a.sortOrder - b.sortOrder || compareTexts(a.id, b.id),
);

/**
 * Items may lack a rarity; compare through this function, or they match no rarity at all.
 */
export const itemRarity = ({ rarity }: Pick<ItemFacts, 'rarity'>): Rarity => rarity || 'COMMON';

/** As lists of rarities name it. */
export const rarityLabel = (rarity: Rarity | null | undefined): string =>
  rarityRules.find((rule) => rule.rarity === (rarity || 'COMMON'))?.label ?? rarity ?? '';

export type BulkDeed = 'SALVAGE' | 'SELL';

export const rarityOptionsFor = (deed: BulkDeed): RarityRule[] =>
  rarityRules.filter(({ allowSalvage, allowSell }) => (deed === 'SALVAGE' ? allowSalvage : allowSell));

/**
 * A rarity without a rule is refused for both deeds.
 */
export const isRarityAllowedFor = (deed: BulkDeed, rarity: Rarity): boolean =>
  rarityOptionsFor(deed).some((rule) => rule.rarity === rarity);
