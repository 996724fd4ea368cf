/*
 * Cuts two stones into a gem: the pair is looked up as a recipe, a quote checks stones and gold,
 * and the cut then rolls a quality and builds the new party. The lookup key is sorted, so the
 * order of the stones is irrelevant. The cut works from the counts and fee in its own quote, so
 * callers have to pass the same price multiplier as for the quote they showed.
 */
import type { GemInstance, GemQuality } from '../data/items/types';
import { clamp } from '../data/numbers';
import type { RandomSource } from '../data/random';
import type { Party } from '../world/types';
import { gemQualities, gemRecipes, gemsById, gemValue, getGemParam, type GemRecipe } from './gems';

/* Two pieces of gem material and a fee make a gem of random quality. */

export const gemRecipeKey = (materialA: string, materialB: string): string =>
  [materialA.trim(), materialB.trim()].toSorted().join('|');

/**
 * If two recipes share a pair of stones, the one later in table order wins.
 */
export const gemRecipesByKey: ReadonlyMap<string, GemRecipe> = new Map(
  gemRecipes.map((recipe) => [gemRecipeKey(recipe.materialA, recipe.materialB), recipe]),
);

const findGemRecipe = (materialA: string, materialB: string): GemRecipe | null =>
  gemRecipesByKey.get(gemRecipeKey(materialA, materialB)) ?? null;

/**
 * Makes a usable count of whatever the party holds: 2.7 becomes 2, while missing, NaN and negative
 * entries become 0.
 */
export const gemMaterialCount = ({ gemMaterialCounts }: Pick<Party, 'gemMaterialCounts'>, materialId: string): number =>
  Math.max(0, Math.floor(gemMaterialCounts?.[materialId] || 0));

/**
 * A multiplier of 0 or NaN counts as 1, like a missing one; a negative one makes the cut free.
 * With a base of 200, 1.5 gives 300.
 */
export const gemCraftFee = (priceMultiplier?: number): number =>
  Math.max(0, Math.round(getGemParam('craftBaseGold', 200) * Math.max(0, priceMultiplier || 1)));

export interface GemCraftQuote {
  readonly recipe: GemRecipe;
  readonly materialAOwned: number;
  readonly materialBOwned: number;
  readonly materialARequired: number;
  readonly materialBRequired: number;
  readonly fee: number;
  readonly canCraft: boolean;
  readonly reason?: string;
}

/**
 * Null means that the stones have no recipe; a known recipe that can't be afforded still gives a
 * quote, with the reason.
 */
export function getGemCraftQuote(
  party: Party,
  materialA: string,
  materialB: string,
  priceMultiplier?: number,
): GemCraftQuote | null {
  const recipe = findGemRecipe(materialA, materialB);
  if (!recipe) return null;
  const fee = gemCraftFee(priceMultiplier);
  // Two equal stones come from one pile, so each side asks for 2 of it. Both sides then describe
  // the same two stones, not four.
  const required = recipe.materialA === recipe.materialB ? 2 : 1;
  const materialAOwned = gemMaterialCount(party, recipe.materialA);
  const materialBOwned = gemMaterialCount(party, recipe.materialB);
  const short = Math.min(materialAOwned, materialBOwned) < required;
  const reason = short ? '宝石材料不足' : party.gold < fee ? '金币不足' : undefined;
  return {
    recipe,
    materialAOwned,
    materialBOwned,
    materialARequired: required,
    materialBRequired: required,
    fee,
    canCraft: reason === undefined,
    reason,
  };
}

/**
 * Walks through the weights until the draw is used up. With weights 60, 25 and 15, a draw of 0.8
 * starts at 80, leaves 20 after the first and goes below zero at the second. The clamp keeps a
 * draw of 1 inside the last weight.
 */
export function rollGemQuality(rng: RandomSource): GemQuality {
  const total = gemQualities.reduce((sum, { weight }) => sum + weight, 0);
  let rest = clamp(rng(), 0, 0.999999999) * total;
  // The search changes `rest` as it goes, so the order of the qualities decides which draw gives
  // which. The fallbacks serve rounding and an empty table.
  return (gemQualities.find(({ weight }) => (rest -= weight) < 0) ?? gemQualities.at(-1))?.id ?? 'ROUGH';
}

const createGemId = (): string => `gem-${Date.now()}-${Math.random().toString(36).slice(2, 9)}`;

export interface GemCraftResult {
  readonly nextParty: Party;
  readonly gem: GemInstance;
  readonly recipe: GemRecipe;
  readonly qualityId: GemQuality;
  readonly recipeKey: string;
  readonly fee: number;
  readonly firstDiscovery: boolean;
}

/** Throws the refusal of the quote. */
export function craftGem(
  party: Party,
  materialA: string,
  materialB: string,
  priceMultiplier?: number,
  rng: RandomSource = Math.random,
  idFactory: () => string = createGemId,
): GemCraftResult {
  const quote = getGemCraftQuote(party, materialA, materialB, priceMultiplier);
  if (!quote) throw new Error('这两种材料无法形成有效配方');
  if (!quote.canCraft) throw new Error(quote.reason);
  const { recipe, fee } = quote;
  const qualityId = rollGemQuality(rng);
  const value = gemValue(recipe.gemId, qualityId);
  // `gemValue` gives 0 for a missing entry. Stopping here keeps the party from paying for a gem
  // that `normalizeGemInstance` would turn into null.
  if (value <= 0 || !gemsById.has(recipe.gemId)) throw new Error('宝石配置不完整');

  const gem = { id: idFactory(), gemId: recipe.gemId, qualityId, value };
  const recipeKey = gemRecipeKey(recipe.materialA, recipe.materialB);
  const firstDiscovery = !party.discoveredGemRecipeKeys.includes(recipeKey);
  // With equal stones both computed keys name one entry and write the same number: 5 owned less 2
  // is 3, not 1.
  const nextParty = {
    ...party,
    gold: party.gold - fee,
    gemMaterialCounts: {
      ...party.gemMaterialCounts,
      [recipe.materialA]: quote.materialAOwned - quote.materialARequired,
      [recipe.materialB]: quote.materialBOwned - quote.materialBRequired,
    },
    gemInventory: [...party.gemInventory, gem],
    discoveredGemRecipeKeys: firstDiscovery ? [...party.discoveredGemRecipeKeys, recipeKey] : party.discoveredGemRecipeKeys,
  };
  return { nextParty, gem, recipe, qualityId, recipeKey, fee, firstDiscovery };
}
