/*
 * Handles a reforge in two steps with a decision between them. A quote settles what is kept and
 * what it costs; starting takes the payment and writes the rolled result into the piece as
 * pendingReforge; resolving applies that result or drops it. Which affixes, sockets and costs
 * apply follows from where the piece came from, through getReforgeRule, and quote, roll and
 * application all consult it. Since both steps return a new party, the decision has to be made on
 * the party that the start returned.
 */
import {
  affixRulesByItemType,
  enemyLootAffixRulesByItemType,
  forgedAffixChanceByTier,
  type AffixPool,
  type AffixRule,
} from '../data/items/affixes';
import { blueprintsById } from '../data/items/blueprints';
import { materialItemsById } from '../data/items/catalogue';
import { equipmentSlotKeys } from '../data/items/labels';
import { findPartyItem, replaceItemEverywhere } from '../data/items/ownedItems';
import { countMaterial, removeMaterial } from '../data/items/stacks';
import type { ItemInstance, PendingReforge, SocketSource } from '../data/items/types';
import { clamp } from '../data/numbers';
import type { RandomSource } from '../data/random';
import { firstRefusal, refuse } from '../data/refusals';
import { number } from '../data/table/schema';
import { readSettings } from '../data/table/settings';
import type { Party } from '../world/types';
import { discoverAffixes, rollAffixesWithGuarantee } from './affixes';
import { isSocketableItem } from './gems';
import { countedTurns, settledSeed, turnRandom } from './seeds';
import { assignSockets, rollSocketCount } from './sockets';
import { isEnemyLootUnique, isLegendaryCampUnique } from './uniqueItems';

/* Rolls the affixes and sockets of a piece again. The player sees the result and then takes it, or keeps the piece as it was. */

const fees = readSettings(
  'reforge_fees',
  {
    standardSellMultiplier: number(0.5),
    baseSellRatio: number(0.2),
    minimumBaseFee: number(50),
    preserveSocketMultiplierAdd: number(0.5),
    preserveFirstAffixMultiplierAdd: number(0.75),
    preserveAdditionalAffixMultiplierAdd: number(1.5),
    roundingUnit: number(10, { min: 1 }),
  },
  'paramId',
);

/**
 * One shape for blueprints and for affix rules of unique pieces, so that quote and roll need not
 * know which of them it came from.
 */
export interface ReforgeRule extends AffixPool {
  readonly source: 'FORGED' | 'ENEMY_LOOT' | 'LEGENDARY_CAMP';
  readonly guaranteedAffixCount: number;
  readonly successChance: number;
  readonly socketSource: SocketSource;
  /** Only unique pieces cost material. */
  readonly cost?: AffixRule;
}

/** Plain gear has none: there is nothing in it to change. */
function getReforgeRule(item: ItemInstance): ReforgeRule | null {
  // The blueprint is looked at first. A piece whose blueprint is unknown gets no rule, and the
  // checks for unique pieces are not tried.
  if (item.forgedFromBlueprintId) return forgedRule(item.forgedFromBlueprintId);
  if (isEnemyLootUnique(item)) return uniqueRule('ENEMY_LOOT', enemyLootAffixRulesByItemType.get(item.type));
  return isLegendaryCampUnique(item) ? uniqueRule('LEGENDARY_CAMP', affixRulesByItemType.get(item.type)) : null;
}

function forgedRule(blueprintId: string): ReforgeRule | null {
  const blueprint = blueprintsById.get(blueprintId);
  if (!blueprint) return null;
  const { affixCount, affixTags, affixValueMultiplier: valueMultiplier, tier } = blueprint;
  // A tier without an entry gets chance 0.
  const successChance = forgedAffixChanceByTier.get(tier) ?? 0;
  const pool = { affixCount, affixTags, valueMultiplier };
  // There is no cost here, so forged pieces pay gold alone.
  return { ...pool, source: 'FORGED', guaranteedAffixCount: 0, successChance, socketSource: 'FORGED' };
}

/**
 * An item type without an affix rule can't be reforged. The whole rule is passed on as cost,
 * because the material and its amounts are fields of it.
 */
function uniqueRule(source: ReforgeRule['source'], rule: AffixRule | undefined): ReforgeRule | null {
  if (!rule) return null;
  const { affixCount, affixTags, valueMultiplier, guaranteedAffixCount, successChance } = rule;
  const pool = { affixCount, affixTags, valueMultiplier };
  return { ...pool, source, guaranteedAffixCount, successChance, socketSource: 'DROPPED', cost: rule };
}

export interface ReforgeableItemEntry {
  readonly item: ItemInstance;
  readonly locationLabel: string;
  readonly isEquipped: boolean;
  readonly source: ReforgeRule['source'];
  readonly affixCount: number;
}

type Place = Pick<ReforgeableItemEntry, 'locationLabel' | 'isEquipped'>;

/** Results that wait for a decision come first, then what is worn. */
export function listReforgeableItems({ inventory, mercenaries }: Party): ReforgeableItemEntry[] {
  // Gives a list of one entry or none, so that flatMap drops empty slots and pieces that can't be
  // reforged.
  const entryOf = (item: ItemInstance | null, place: Place): ReforgeableItemEntry[] => {
    const rule = item && getReforgeRule(item);
    // With no affixes in the rule and no sockets on the piece, a roll would have nothing to
    // change.
    if (!rule || (rule.affixCount === 0 && !isSocketableItem(item))) return [];
    return [{ item, ...place, source: rule.source, affixCount: rule.affixCount }];
  };
  const entries = [
    ...inventory.flatMap((item) => entryOf(item, { locationLabel: '背包', isEquipped: false })),
    ...mercenaries.flatMap(({ name, equipment, bag }) => [
      ...equipmentSlotKeys.flatMap((slot) => entryOf(equipment[slot], { locationLabel: `${name}·已装备`, isEquipped: true })),
      ...bag.flatMap((item) => entryOf(item, { locationLabel: `${name}·行囊`, isEquipped: false })),
    ]),
  ];
  // A waiting result outranks being worn, so a worn piece with one gets 0 and not 1. Equal ranks
  // keep the order of collection, as the sort is stable.
  const rank = ({ item, isEquipped }: ReforgeableItemEntry): number => (item.pendingReforge ? 0 : isEquipped ? 1 : 2);
  return entries.sort((a, b) => rank(a) - rank(b));
}

/** What the player wants to stay as it is. */
export interface KeepChoices {
  readonly preserveSockets: boolean;
  readonly preservedAffixIds: readonly string[];
}

/**
 * The keep choices in here are the settled ones and can differ from what the player asked for.
 */
export interface ReforgeQuote extends KeepChoices {
  readonly item: ItemInstance;
  readonly source: ReforgeRule['source'];
  readonly affixCount: number;
  readonly guaranteedAffixCount: number;
  /** Gems are never thrown away: they keep their sockets whatever the player chose. */
  readonly socketsForced: boolean;
  readonly fee: number;
  readonly materialId?: string;
  readonly materialCost: number;
  /**
   * Counted in the shared inventory; what mercenaries carry in their bags is left out.
   */
  readonly materialOwned: number;
  readonly canStart: boolean;
  readonly reason?: string;
}

/**
 * Empty sockets are null entries and don't count.
 */
const hasSocketedGems = ({ socketedGems = [] }: ItemInstance): boolean => socketedGems.some(Boolean);

/**
 * Halves go up: 225 with a unit of 10 gives 230. A negative amount ends at 0.
 */
const roundToUnit = (amount: number, unit: number): number => Math.max(0, Math.round(amount / unit) * unit);

/**
 * With the default settings, a base value of 1000 gives a sell price of 500 and a base fee of 100.
 * Keeping the sockets and two affixes multiplies that by 1 + 0.5 + 0.75 + 1.5 = 3.75, and 375 is
 * rounded to 380. The first kept affix and each further one have their own surcharge.
 */
function reforgeFee({ socketBaseValue, value }: ItemInstance, keep: KeepChoices, priceModifier: number): number {
  // Only a missing socketBaseValue falls back to value; a stored 0 counts as 0 and leads to the
  // minimum fee.
  const sellPrice = Math.floor(Math.max(0, socketBaseValue ?? value) * fees.standardSellMultiplier);
  const keptAffixes = keep.preservedAffixIds.length;
  const multiplier =
    1 +
    (keep.preserveSockets ? fees.preserveSocketMultiplierAdd : 0) +
    (keptAffixes > 0 ? fees.preserveFirstAffixMultiplierAdd : 0) +
    Math.max(0, keptAffixes - 1) * fees.preserveAdditionalAffixMultiplierAdd;
  // The minimum holds before the multiplier and the price modifier, so the final fee can be lower:
  // 50 at a modifier of 0.5 is 25, rounded to 30.
  const base = Math.max(fees.minimumBaseFee, sellPrice * fees.baseSellRatio);
  return roundToUnit(base * multiplier * Math.max(0, priceModifier), fees.roundingUnit);
}

/**
 * Unlike the gold fee, each kept affix costs the same here, the first one included.
 */
function materialCostOf(rule: AffixRule | undefined, { preserveSockets, preservedAffixIds }: KeepChoices): number {
  if (!rule?.reforgeMaterialId) return 0;
  const { reforgeBaseCost, reforgePreserveSocketCost, reforgePreserveAffixCost } = rule;
  return (
    reforgeBaseCost + (preserveSockets ? reforgePreserveSocketCost : 0) + preservedAffixIds.length * reforgePreserveAffixCost
  );
}

/** What is really kept of this piece: no affix that it lacks, and its sockets in any case while gems are in them. */
function settleChoices(item: ItemInstance, { affixCount }: ReforgeRule, wish: KeepChoices): KeepChoices {
  // Filtering the piece's own ids, and not the wished ones, drops affixes it lacks and keeps its
  // order. The slice then limits them to the rule's affixCount: of three wished affixes with an
  // affixCount of 2, the first two on the piece stay.
  const affixIds = (item.affixes ?? []).map(({ id }) => id);
  return {
    preserveSockets: isSocketableItem(item) && (hasSocketedGems(item) || wish.preserveSockets),
    preservedAffixIds: affixIds.filter((id) => wish.preservedAffixIds.includes(id)).slice(0, affixCount),
  };
}

/** Null for a piece that can't be reforged. */
export function getReforgeQuote(party: Party, itemId: string, wish: KeepChoices, priceModifier: number): ReforgeQuote | null {
  const item = findPartyItem(party, itemId);
  const rule = item && getReforgeRule(item);
  if (!rule) return null;
  // Settled before anything is priced, so the player pays for what is really kept, including
  // sockets that gems force.
  const keep = settleChoices(item, rule, wish);
  const fee = reforgeFee(item, keep, priceModifier);
  const materialId = rule.cost?.reforgeMaterialId || undefined;
  const materialCost = materialCostOf(rule.cost, keep);
  const materialOwned = materialId ? countMaterial(party.inventory, materialId) : 0;
  const isSocketable = isSocketableItem(item);
  // A piece that can't have sockets counts as if they were kept, so its affixes alone decide
  // whether anything is left to roll.
  const keepsAll = (keep.preserveSockets || !isSocketable) && keep.preservedAffixIds.length >= rule.affixCount;
  // The first reason that holds is reported. A waiting result comes first, because a second start
  // would overwrite what has already been paid for.
  const reason = firstRefusal([
    [Boolean(item.pendingReforge), '请先处理当前重铸结果'],
    [keepsAll, isSocketable ? '宝石槽和可重铸词条已全部保留' : '可重铸词条已全部保留'],
    [materialOwned < materialCost, `${materialItemsById.get(materialId ?? '')?.name ?? '重铸材料'}不足`],
    [party.gold < fee, '金币不足'],
  ]);
  const { source, affixCount, guaranteedAffixCount } = rule;
  return {
    ...keep,
    item,
    source,
    affixCount,
    guaranteedAffixCount,
    socketsForced: isSocketable && hasSocketedGems(item),
    fee,
    materialId,
    materialCost,
    materialOwned,
    canStart: reason === undefined,
    reason,
  };
}

/**
 * A whole number from 0 to 3, with a missing count read as 0: 2.7 gives 2 and 5 gives 3.
 */
const currentSocketCount = ({ socketCount = 0 }: ItemInstance): number => clamp(Math.floor(socketCount), 0, 3);

/** The draws come in a fixed order: the affixes, then the sockets. */
function rollCandidate(item: ItemInstance, rule: ReforgeRule, keep: KeepChoices, random: RandomSource) {
  // Kept affixes are carried over with their values unchanged and count against both the total and
  // the guarantee. With an affixCount of 4, a guarantee of 2 and one kept, 3 are still to roll and
  // 1 of them is guaranteed.
  const kept = (item.affixes ?? []).filter(({ id }) => keep.preservedAffixIds.includes(id));
  const fresh = rollAffixesWithGuarantee(
    { ...rule, affixCount: rule.affixCount - kept.length },
    rule.guaranteedAffixCount - kept.length,
    random,
    rule.successChance,
    keep.preservedAffixIds,
  );
  // A function, so that nothing is drawn for sockets when they are kept, and otherwise the draw
  // comes after those for the affixes.
  const rollSockets = () => (isSocketableItem(item) ? rollSocketCount(rule.socketSource, item.rarity, random) : 0);
  return {
    candidateAffixes: [...kept, ...fresh],
    candidateSocketCount: keep.preserveSockets ? currentSocketCount(item) : rollSockets(),
  };
}

export interface ReforgeStart {
  readonly nextParty: Party;
  /** The piece as it is, with the result that waits. */
  readonly currentItem: ItemInstance;
  /**
   * For display: it is not placed in nextParty, where the old piece stays until the decision.
   */
  readonly candidateItem: ItemInstance;
  readonly message: string;
}

/** Pays, and stores the result in the piece until the player decides. Throws the refusal of the quote. */
export function startReforge(party: Party, itemId: string, wish: KeepChoices, priceModifier: number): ReforgeStart {
  const quote = getReforgeQuote(party, itemId, wish, priceModifier);
  if (!quote) throw new Error('该装备无法重铸');
  refuse(quote.reason);
  const { item, fee, materialId, materialCost, preserveSockets, preservedAffixIds } = quote;
  const reforgeSeed = settledSeed(item.reforgeSeed, party, item.forgedFromBlueprintId ?? item.templateId ?? item.id, item.id);
  // Seed and turn number together fix the draws, so the same save gives the same result. Both are
  // written back into the piece below.
  const sequenceIndex = countedTurns(item.reforgeCount);
  // Keeps what was paid and what was kept next to the rolled result. The material fields are left
  // out when no material was taken.
  const pendingReforge: PendingReforge = {
    sequenceIndex,
    fee,
    ...(materialId && materialCost > 0 ? { materialId, materialCount: materialCost } : {}),
    preserveSockets,
    preservedAffixIds,
    ...rollCandidate(item, getReforgeRule(item)!, quote, turnRandom(reforgeSeed, sequenceIndex)),
  };
  // The affixes and sockets are still the old ones. The count goes up now and not at the decision,
  // so declining a result does not bring the same draw back.
  const currentItem = { ...item, reforgeSeed, reforgeCount: sequenceIndex + 1, pendingReforge };
  // The piece is replaced before the material is removed, and the removal works on the replaced
  // inventory. Taking party.inventory there would bring back the piece without its waiting result.
  const replaced = replaceItemEverywhere(party, itemId, currentItem);
  const nextParty = {
    ...replaced,
    gold: party.gold - fee,
    inventory: materialId ? removeMaterial(replaced.inventory, materialId, materialCost) : replaced.inventory,
    discoveredAffixIds: discoverAffixes(party, pendingReforge.candidateAffixes),
  };
  const candidateItem = applyReforgeCandidate(currentItem, pendingReforge);
  return { nextParty, currentItem, candidateItem, message: `已重铸 ${item.name}，请选择保留结果` };
}

function withoutPendingReforge(item: ItemInstance): ItemInstance {
  // Removes the field itself and leaves reforgeSeed and reforgeCount, which the next try needs.
  const { pendingReforge: _decided, ...rest } = item;
  return rest;
}

/** A gem that was set while the result waited keeps the sockets as well. */
function applyReforgeCandidate(item: ItemInstance, pending: PendingReforge): ItemInstance {
  // The new affixes apply in every case; the line below decides whether the sockets change too.
  const reforged = { ...withoutPendingReforge(item), affixes: pending.candidateAffixes };
  // Looks at the gems as they are now, not as they were at the start.
  if (!isSocketableItem(item) || pending.preserveSockets || hasSocketedGems(item)) return reforged;
  // No gems can be in the piece at this point, so emptying the list loses none.
  const resocketed = { ...reforged, socketCount: pending.candidateSocketCount, socketedGems: [] };
  return assignSockets(resocketed, getReforgeRule(item)?.socketSource ?? 'FORGED');
}

/** The piece as it would be with the waiting result; null when none waits. */
export const previewPendingReforge = (item: ItemInstance): ItemInstance | null =>
  item.pendingReforge ? applyReforgeCandidate(item, item.pendingReforge) : null;

export interface ReforgeDecision {
  readonly nextParty: Party;
  readonly resolvedItem: ItemInstance;
  readonly message: string;
}

/** Takes the new piece or keeps the old one; the fee is gone either way. */
export function resolvePendingReforge(party: Party, itemId: string, accept: boolean): ReforgeDecision {
  const item = findPartyItem(party, itemId);
  // Stays empty both for an item that isn't found and for one without a waiting result, so the two
  // share one error.
  const candidate = item && previewPendingReforge(item);
  if (!candidate) throw new Error('没有待处理的重铸结果');
  // The candidate is worked out from the stored result, so accepting rolls nothing new.
  const resolvedItem = accept ? candidate : withoutPendingReforge(item);
  const message = accept ? '已采用新的重铸结果' : '已保留原装备';
  return { nextParty: replaceItemEverywhere(party, itemId, resolvedItem), resolvedItem, message };
}
