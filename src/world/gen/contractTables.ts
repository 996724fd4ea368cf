/*
 * Holds the tables behind contracts and the small rules for reading them. Text templates, names
 * and places supply the wording, with fallbacks for missing titles and words. Pay, deadlines,
 * kills and item rewards are looked up by kind and difficulty in one rule table, and each lookup
 * has its own answer for a pair without a rule. Rolls take the caller's rng, and some paths draw
 * nothing from it.
 */
import { accessoryTemplates, blueprintItems, isPlayerObtainable } from '../../data/items/catalogue';
import type { ItemInstance, ItemTemplate } from '../../data/items/types';
import { pickWithRng, randomIntWithRng, type RandomSource } from '../../data/random';
import { choice, from, integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';

/* What contracts say, who gives them, and what they pay. */

export const questTypes = ['HUNT', 'PATROL', 'DELIVERY', 'SIEGE', 'ESCORT'] as const;
export type QuestType = (typeof questTypes)[number];
export const questType = () => choice(questTypes, 'HUNT');

const templateSchema = {
  biome: text(),
  questType: questType(),
  target: text(),
  /** By difficulty. */
  title1: text(),
  title2: text(),
  title3: text(),
  /** With places for {npc}, {place} and {target}. */
  description: text(),
};

/**
 * Shared by elite templates and reward rules, so both keep to the range 1 to 3.
 */
const difficulty = integer(1, { min: 1, max: 3 });

export const questTextTemplates = readTable('quest_text_templates', { ...templateSchema, siegeCommanderName: text() });
/**
 * Built from the common columns alone, so ordinary and elite rows both fit it.
 */
export type QuestTextTemplate = RecordOf<typeof templateSchema>;

/** For contracts that need reputation. */
export const eliteQuestTemplates = readTable('elite_quest_templates', {
  ...templateSchema,
  minDifficulty: difficulty,
  requiredReputation: number(),
});

function namesByGroup(
  rows: readonly { readonly group: string; readonly name: string }[],
): ReadonlyMap<string, readonly string[]> {
  const names = new Map<string, string[]>();
  // Names keep the order of the table, and a name listed twice stays in the list twice.
  for (const { group, name } of rows) names.set(group, [...(names.get(group) ?? []), name]);
  return names;
}

export const npcNamesByGroup = namesByGroup(readTable('quest_npc_names', { group: text(), name: text() }));
/**
 * Renames the columns biome and place, so the same grouping serves both tables.
 */
export const placeNamesByBiome = namesByGroup(
  readTable('quest_places', { group: from('biome', text()), name: from('place', text()) }),
);

type Titles = Pick<QuestTextTemplate, 'title1' | 'title2' | 'title3'>;

export function pickQuestTitle({ title1, title2, title3 }: Titles, wanted: number): string {
  // The wanted title comes first, then the substitutes. Any number other than 1 or 2 is treated as
  // 3. For 2 with no second title, the first is taken before the third.
  const titles = wanted === 1 ? [title1, title2, title3] : wanted === 2 ? [title2, title1, title3] : [title3, title2, title1];
  return titles.find(Boolean) ?? '任务';
}

export interface QuestWords {
  readonly target?: string;
  readonly place?: string;
  readonly npc?: string;
}

/**
 * Replaces every occurrence in a single pass, so braces inside an inserted word aren't filled in
 * turn. Other words in braces stay as they are.
 */
export const fillQuestTemplate = (description: string, words: QuestWords): string =>
  description.replace(/\{(target|place|npc)\}/g, (_, word: keyof QuestWords) => words[word] ?? '');

const chance = number(0, { min: 0, max: 1 });

/**
 * Here questType is free text, because ELITE is a kind of pay and not one of questTypes.
 */
export const questRewardRules = readTable('quest_reward_rules', {
  questType: text(),
  difficulty,
  rewardMin: number(),
  rewardMax: number(),
  daysLeft: number(7),
  patrolKillsRequired: number(),
  rewardReputation: number(),
  rewardBlueprintPool: list(),
  rewardBlueprintChance: chance,
  rewardAccessoryPool: list(),
  rewardAccessoryChance: chance,
});
export type QuestRewardRule = (typeof questRewardRules)[number];

/**
 * If two rules share kind and difficulty, the first in the table wins.
 */
export const getQuestRewardRule = (questType: string, wanted: number): QuestRewardRule | undefined =>
  questRewardRules.find((rule) => rule.questType === questType && rule.difficulty === wanted);

export function rollQuestGoldReward(questType: string, wanted: number, rng: RandomSource = Math.random): number {
  const rule = getQuestRewardRule(questType, wanted);
  // The fixed 100 is paid without drawing a random number.
  return rule ? randomIntWithRng(rule.rewardMin, rule.rewardMax, rng) : 100;
}

export const getQuestReputationReward = (questType: string, wanted: number): number =>
  getQuestRewardRule(questType, wanted)?.rewardReputation ?? 0;

/**
 * Where no rule exists, harder contracts get more time: 9 days for difficulty 1, 13 for 3.
 */
export const getQuestDaysLeft = (questType: string, wanted: number): number =>
  getQuestRewardRule(questType, wanted)?.daysLeft ?? 7 + 2 * wanted;

export const getPatrolKillsRequired = (wanted: number): number => getQuestRewardRule('PATROL', wanted)?.patrolKillsRequired ?? 4;

/** Without a chance of a reward no random number is drawn. */
function rollReward(items: readonly ItemTemplate[], odds: number, rng: RandomSource): ItemInstance | null {
  // A roll equal to the odds still wins, so odds of 1 never fail.
  if (odds <= 0 || rng() > odds) return null;
  const item = pickWithRng(items, rng);
  // The copy keeps changes to the reward's own fields out of the catalogue. An empty list gives
  // null even after a winning roll.
  return item ? { ...item } : null;
}

/** Only blueprints that the band doesn't know. */
export function rollQuestRewardBlueprint(
  questType: string,
  wanted: number,
  knownBlueprintIds: readonly string[],
  rng: RandomSource = Math.random,
): ItemInstance | null {
  const { rewardBlueprintPool = [], rewardBlueprintChance = 0 } = getQuestRewardRule(questType, wanted) ?? {};
  // Known blueprints are removed before the roll, so the chance stays the same as long as one
  // unknown blueprint is left.
  const blueprints = blueprintItems.filter(({ id }) => rewardBlueprintPool.includes(id) && !knownBlueprintIds.includes(id));
  return rollReward(blueprints, rewardBlueprintChance, rng);
}

export function rollQuestRewardAccessory(
  questType: string,
  wanted: number,
  rng: RandomSource = Math.random,
): ItemInstance | null {
  const { rewardAccessoryPool = [], rewardAccessoryChance = 0 } = getQuestRewardRule(questType, wanted) ?? {};
  // Listing an accessory in the pool isn't enough: unique ones and those that players can't obtain
  // are left out.
  const isOffered = (item: ItemTemplate): boolean =>
    rewardAccessoryPool.includes(item.id) && item.rarity !== 'UNIQUE' && isPlayerObtainable(item);
  return rollReward(accessoryTemplates.filter(isOffered), rewardAccessoryChance, rng);
}
