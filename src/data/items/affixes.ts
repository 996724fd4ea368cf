import type { AffixValueType } from '../table/subFormats';
import { choice, indexById, integer, list, number, readTable, text } from '../table/schema';
import { gearType, rarity } from './fields';
import type { ItemType, Rarity } from './types';

/* The bonuses that equipment can carry, and the rules by which unique items get theirs. */

const tags = ['offense', 'defense', 'utility'] as const;
export type AffixTag = (typeof tags)[number];

export const affixDefinitions = readTable('affix_definitions', {
  id: text(),
  name: text(),
  type: choice<AffixValueType>(['percent', 'flat'], 'flat'),
  valueMin: number(),
  valueMax: number(),
  weight: number(),
  tag: choice<AffixTag>(tags, 'utility'),
  description: text(),
});

export type AffixDefinition = (typeof affixDefinitions)[number];
export const affixesById = indexById(affixDefinitions);

/** The chance that each affix slot of a forged item holds one. */
export const forgedAffixChanceByTier: ReadonlyMap<Rarity | undefined, number> = new Map(
  readTable('affix_chance_by_tier', { tier: rarity, successChance: number(0, { min: 0, max: 1 }) }).map(
    ({ tier, successChance }) => [tier, successChance],
  ),
);

/** What a roll of affixes needs to know. */
export interface AffixPool {
  readonly affixCount: number;
  readonly affixTags: readonly string[];
  readonly valueMultiplier: number;
}

const count = integer(0, { min: 0 });
const fraction = number(0, { min: 0, max: 1 });

const ruleRows = readTable('unique_affix_rules', {
  itemType: gearType,
  affixCount: count,
  guaranteedAffixCount: count,
  successChance: fraction,
  valueMultiplier: number(1, { min: 0 }),
  affixTags: list(),
  reforgeMaterialId: text(),
  reforgeBaseCost: count,
  reforgePreserveSocketCost: count,
  reforgePreserveAffixCost: count,
  /** Raised when the rule changes: items rolled by an older one are rolled again on load. */
  version: integer(1, { min: 1 }),
});

export type AffixRule = (typeof ruleRows)[number];

export const affixRulesByItemType: ReadonlyMap<ItemType, AffixRule> = new Map(
  ruleRows.flatMap((rule) => (rule.itemType ? [[rule.itemType, rule]] : [])),
);

/** Uniques looted from ordinary foes carry less than those of legendary camps, never more. */
export const enemyLootAffixRulesByItemType: ReadonlyMap<ItemType, AffixRule> = new Map(
  readTable('enemy_loot_affix_rules', {
    itemType: gearType,
    guaranteedAffixCount: count,
    successChance: fraction,
    version: integer(1, { min: 1 }),
  }).flatMap(({ itemType, guaranteedAffixCount, successChance, version }) => {
    const rule = itemType && affixRulesByItemType.get(itemType);
    if (!rule) return [];
    const lowered = {
      ...rule,
      guaranteedAffixCount: Math.min(rule.guaranteedAffixCount, guaranteedAffixCount),
      successChance: Math.min(rule.successChance, successChance),
      version,
    };
    return [[itemType, lowered]];
  }),
);
