/*
 * Prices and carries out the smelting of one material into another. The quote works out amounts,
 * limits and a possible refusal without changing the party, and the refining itself starts from a
 * fresh quote, so the price shown and the price paid come from the same sums. The result carries a
 * new party object, which the caller has to store.
 */
import { materialItemsById } from '../data/items/catalogue';
import { addToInventory, countMaterial, removeMaterial } from '../data/items/stacks';
import type { ItemInstance, ItemTemplate } from '../data/items/types';
import { firstRefusal, refuse } from '../data/refusals';
import { flag, number, readTable, text } from '../data/table/schema';
import { compareTexts } from '../data/texts';
import type { Party } from '../world/types';

/* Much of a common material becomes a little of a better one. */

const amount = number(0, { min: 0 });

/**
 * Disabled recipes stay in this list, so that a quote can tell a disabled recipe from an unknown
 * one. Rows whose material is missing from the catalogue on either side are dropped, and the
 * non-null lookups in getRefineQuote rely on that. Equal sortOrder values are settled by recipeId.
 */
const smeltingRecipes = readTable(
  'smelting_recipes',
  {
    enabled: flag(true),
    recipeId: text(),
    label: text(),
    fromMaterialId: text(),
    fromQty: amount,
    toMaterialId: text(),
    toQty: amount,
    goldCost: amount,
    sortOrder: number(),
  },
  ['recipeId', 'label', 'fromQty', 'toQty'],
)
  .filter(({ fromMaterialId, toMaterialId }) => materialItemsById.has(fromMaterialId) && materialItemsById.has(toMaterialId))
  .sort((a, b) => a.sortOrder - b.sortOrder || compareTexts(a.recipeId, b.recipeId));

export type SmeltingRecipe = (typeof smeltingRecipes)[number];

export const getEnabledSmeltingRecipes = (): SmeltingRecipe[] => smeltingRecipes.filter(({ enabled }) => enabled);

/**
 * Gives a whole number of at least 1: 2.9 becomes 2, while 0, -5 and NaN become 1.
 */
const normalizeRefineCount = (count: number): number => Math.max(1, Math.floor(count) || 1);

export interface RefineQuote {
  readonly recipe: SmeltingRecipe;
  readonly fromMaterial: ItemTemplate;
  readonly toMaterial: ItemTemplate;
  readonly fromOwned: number;
  readonly refineCount: number;
  /**
   * The most that stock and gold allow, whatever count was asked for. With 12 owned at 4 each and
   * 89 gold at 30 each it is min(3, 2) = 2. A disabled recipe gives 0.
   */
  readonly maxRefineCount: number;
  readonly totalFromQty: number;
  readonly totalToQty: number;
  readonly totalGoldCost: number;
  readonly canRefine: boolean;
  readonly reason?: string;
}

/**
 * An unknown recipe throws. A disabled one, or a lack of material or gold, comes back as a reason
 * in a complete quote, so a screen can still show the numbers.
 */
export function getRefineQuote(party: Party, recipeId: string, count = 1): RefineQuote {
  const recipe = smeltingRecipes.find((known) => known.recipeId === recipeId);
  if (!recipe) throw new Error(`未找到熔炼配方：${recipeId}`);
  const { enabled, fromMaterialId, fromQty, toMaterialId, toQty, goldCost } = recipe;
  const refineCount = normalizeRefineCount(count);
  const fromOwned = countMaterial(party.inventory, fromMaterialId);
  // A free recipe is limited by material alone. Dividing by its cost would give NaN for a party
  // without gold, and that would spoil the Math.min below.
  const affordable = goldCost > 0 ? Math.floor(party.gold / goldCost) : Infinity;
  const totalFromQty = fromQty * refineCount;
  const totalGoldCost = goldCost * refineCount;
  // The order picks the message when several reasons hold: a party short of both material and gold
  // hears about the material.
  const reason = firstRefusal([
    [!enabled, '该熔炼配方未启用'],
    [fromOwned < totalFromQty, '材料不足'],
    [party.gold < totalGoldCost, '金币不足'],
  ]);
  return {
    recipe,
    fromMaterial: materialItemsById.get(fromMaterialId)!,
    toMaterial: materialItemsById.get(toMaterialId)!,
    fromOwned,
    refineCount,
    maxRefineCount: enabled ? Math.max(0, Math.min(Math.floor(fromOwned / fromQty), affordable)) : 0,
    totalFromQty,
    totalToQty: toQty * refineCount,
    totalGoldCost,
    canRefine: reason === undefined,
    reason,
  };
}

export interface RefineResult {
  readonly nextParty: Party;
  /** What this refining brought. */
  readonly materialItem: ItemInstance;
  readonly refineCount: number;
  readonly message: string;
}

/** Throws the refusal of the quote. */
export function refineMaterials(party: Party, recipeId: string, count = 1): RefineResult {
  const quote = getRefineQuote(party, recipeId, count);
  refuse(quote.reason);
  const { recipe, toMaterial, refineCount, totalFromQty, totalToQty, totalGoldCost } = quote;
  // Time and random characters make it unlikely that two refinings share an id, even within one
  // millisecond.
  const id = ['refine', recipeId, toMaterial.id, Date.now(), Math.random().toString(36).slice(2, 6)].join('-');
  // Counts what this refining made, not the stack it joins: 3 new ingots beside 2 old ones give 3
  // here and 5 in the inventory.
  const materialItem = { ...toMaterial, id, stackCount: totalToQty };
  const left = removeMaterial(party.inventory, recipe.fromMaterialId, totalFromQty);
  // Adds to what is left after the removal. Starting from party.inventory would bring the spent
  // material back.
  const { inventory } = addToInventory(left, materialItem);
  const nextParty = { ...party, gold: party.gold - totalGoldCost, inventory };
  const times = refineCount > 1 ? `（${refineCount} 次）` : '';
  return { nextParty, materialItem, refineCount, message: `已熔炼 ${toMaterial.name} x${totalToQty}${times}` };
}
