/*
 * Breaks equipment from the shared inventory into materials by a table of rules. A quote finds the
 * rules that fit a piece, or the reason for refusing it; salvageItem rolls those rules and swaps
 * the piece for the stacks; salvageAllOfRarity repeats that for each candidate, handing the party
 * on from one to the next. The rules are filtered and sorted once at loading, and both the
 * fallback and the order of the draws depend on that sorting.
 */
import { itemTemplateId, materialItemsById } from '../data/items/catalogue';
import { gearType, rarity } from '../data/items/fields';
import { isEquipmentItem, isItemLocked, unlockedEquipmentOfRarity } from '../data/items/locks';
import { isItemEquipped, withoutInventoryItems } from '../data/items/ownedItems';
import { isRarityAllowedFor, itemRarity, rarityLabel } from '../data/items/rarity';
import { addToInventory } from '../data/items/stacks';
import type { ItemInstance, Rarity } from '../data/items/types';
import { randomIntWithRng, type RandomSource } from '../data/random';
import { firstRefusal, refuse } from '../data/refusals';
import { flag, integer, number, optionalText, readTable, text } from '../data/table/schema';
import { compareTexts } from '../data/texts';
import type { Party } from '../world/types';

/* Melts gear down into materials. Its gems and affixes are lost. */

/** A rule that leaves type, rarity or template open applies to all of them. */
const salvageRules = readTable('salvage_rules', {
  enabled: flag(true),
  ruleId: text(),
  itemType: gearType,
  rarity,
  forgedOnly: flag(),
  templateId: optionalText(),
  materialId: text(),
  minQty: integer(1, { min: 1 }),
  maxQty: integer(1, { min: 1 }),
  chance: number(0, { min: 0, max: 1 }),
  priority: number(),
})
  .filter(({ enabled, materialId, chance }) => enabled && materialItemsById.has(materialId) && chance > 0)
  .sort((a, b) => b.priority - a.priority || compareTexts(a.ruleId, b.ruleId));

export type SalvageRule = (typeof salvageRules)[number];

/**
 * Only undefined leaves a field open; any other value has to match exactly.
 */
const isOpenOr = <T>(wanted: T | undefined, value: T): boolean => wanted === undefined || wanted === value;

/**
 * All conditions must hold. A rule without forgedOnly fits forged pieces too, so these get the
 * ordinary rules and the forged ones together.
 */
const salvageRuleMatches = (item: ItemInstance, rule: SalvageRule): boolean =>
  isOpenOr(rule.itemType, item.type) &&
  isOpenOr(rule.rarity, itemRarity(item)) &&
  isOpenOr(rule.templateId, itemTemplateId(item)) &&
  (!rule.forgedOnly || Boolean(item.forgedFromBlueprintId));

/** The rules for this piece, the highest priority first. */
const getSalvageRules = (item: ItemInstance): SalvageRule[] => salvageRules.filter((rule) => salvageRuleMatches(item, rule));

export interface PossibleMaterial {
  readonly ruleId: string;
  readonly materialId: string;
  readonly materialName: string;
  readonly minQty: number;
  readonly maxQty: number;
  readonly chance: number;
}

/**
 * The material lookup can't fail, because rules with an unknown material were dropped at loading.
 */
const describeSalvageRule = ({ ruleId, materialId, minQty, maxQty, chance }: SalvageRule): PossibleMaterial => ({
  ruleId,
  materialId,
  materialName: materialItemsById.get(materialId)!.name,
  minQty,
  maxQty,
  chance,
});

export interface SalvageQuote {
  readonly item: ItemInstance | null;
  readonly canSalvage: boolean;
  readonly reason?: string;
  /**
   * Empty whenever the quote refuses, even if rules would fit, as with a locked piece.
   */
  readonly possibleMaterials: readonly PossibleMaterial[];
}

export function getSalvageQuote(party: Party, itemId: string): SalvageQuote {
  // Only the shared inventory is searched. A worn piece is therefore not found, and isItemEquipped
  // below just selects the more helpful message.
  const item = party.inventory.find(({ id }) => id === itemId) ?? null;
  const rules = item && isEquipmentItem(item) ? getSalvageRules(item) : [];
  // An empty rule table also leaves this piece without rules, so that reason has to stand before
  // the last one to be reported.
  const reason = item
    ? firstRefusal([
        [!isEquipmentItem(item), '只能分解背包中的装备'],
        [isItemLocked(item), '装备已锁定，无法分解'],
        [salvageRules.length === 0, '分解规则未启用'],
        [rules.length === 0, '该装备暂无分解规则'],
      ])
    : isItemEquipped(party, itemId)
      ? '请先将该装备卸下再分解'
      : '未找到可分解物品';
  const possibleMaterials = reason === undefined ? rules.map(describeSalvageRule) : [];
  return { item, canSalvage: reason === undefined, reason, possibleMaterials };
}

/** Each rule has its chance. When all fail, the first certain rule, or else the last, still gives its least: there is always some material. */
function rollSalvageMaterials(
  item: ItemInstance,
  rules: readonly SalvageRule[],
  rng: RandomSource = Math.random,
): ItemInstance[] {
  const stacks: ItemInstance[] = [];
  const gain = ({ materialId }: SalvageRule, stackCount: number): void => {
    // The running number keeps the ids apart when two rules give the same material.
    const id = ['salvage', item.id, materialId, stacks.length].join('-');
    stacks.push({ ...materialItemsById.get(materialId)!, id, stackCount });
  };
  // The amount is drawn only after a rule has passed, so a failed rule uses one draw. With a
  // chance of 0.3, a draw of 0.25 passes and 0.31 does not.
  for (const rule of rules) if (rng() <= rule.chance) gain(rule, randomIntWithRng(rule.minQty, rule.maxQty, rng));
  // The rules come with the highest priority first, so the last one is the lowest. It is undefined
  // only for an empty list, which the quote has already refused.
  const surest = rules.find(({ chance }) => chance >= 1) ?? rules.at(-1);
  if (stacks.length === 0 && surest) gain(surest, surest.minQty);
  return stacks;
}

export interface SalvageResult {
  readonly nextParty: Party;
  readonly removedItems: readonly ItemInstance[];
  /** In the order in which they came; the same material may come twice. */
  readonly materialItems: readonly ItemInstance[];
  readonly message: string;
}

/** The materials always find room: they take no slot. Throws the refusal of the quote. */
export function salvageItem(party: Party, itemId: string, rng?: RandomSource): SalvageResult {
  const { item, reason } = getSalvageQuote(party, itemId);
  refuse(reason);
  // An rng left undefined makes the default, Math.random, apply.
  const materialItems = rollSalvageMaterials(item!, getSalvageRules(item!), rng);
  const rest = withoutInventoryItems(party, [itemId]);
  // Each stack is added to the inventory that the one before it left, starting without the melted
  // piece. The list of materialItems itself stays as it was rolled.
  const inventory = materialItems.reduce((items, stack) => addToInventory(items, stack).inventory, rest.inventory);
  return { nextParty: { ...rest, inventory }, removedItems: [item!], materialItems, message: `已分解 ${item!.name}` };
}

/** All pieces of a rarity that one press would melt down. */
export const getSalvageCandidates = (party: Party, rarity: Rarity): ItemInstance[] =>
  unlockedEquipmentOfRarity(party, rarity).filter((item) => getSalvageRules(item).length > 0);

export function salvageAllOfRarity(party: Party, rarity: Rarity, rng?: RandomSource): SalvageResult {
  const candidates = getSalvageCandidates(party, rarity);
  // Both checks come before any piece is melted. The rarity is checked first, so a rarity that
  // isn't allowed is named as such even when there are no candidates.
  refuse(
    firstRefusal([
      [!isRarityAllowedFor('SALVAGE', rarity), '该品质不支持一键分解'],
      [candidates.length === 0, '没有可分解的该品质装备'],
    ]),
  );
  // Progress is held in local variables, so if one piece throws, the caller still has the party it
  // passed in.
  let nextParty = party;
  const materialItems: ItemInstance[] = [];
  // The candidates were chosen once, from the starting party, so materials gained along the way
  // can't join them. Each piece is quoted again against the party as it then stands.
  for (const { id } of candidates) {
    const salvaged = salvageItem(nextParty, id, rng);
    nextParty = salvaged.nextParty;
    materialItems.push(...salvaged.materialItems);
  }
  // Counts the pieces melted, not the materials gained.
  const message = `已一键分解${rarityLabel(rarity)}装备 ${candidates.length} 件`;
  return { nextParty, removedItems: candidates, materialItems, message };
}
