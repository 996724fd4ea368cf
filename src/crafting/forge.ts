/*
 * Turns a blueprint, gold and materials into a finished item, and hands back a new party instead
 * of editing the given one. Forging starts from the same quote that tells whether it is possible,
 * so price and refusal agree with it for an equal party and price modifier. The pattern supplies
 * the plain item, which the blueprint then renames, reprices and ranks before affixes and sockets
 * are drawn. Seed and count are kept in the party per blueprint, so the next forging has to start
 * from the returned party, or it would repeat the same turn.
 */
import { forgedAffixChanceByTier } from '../data/items/affixes';
import { blueprintsById, type BlueprintDefinition } from '../data/items/blueprints';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { rarityOrder } from '../data/items/fields';
import { countMaterial, removeMaterial } from '../data/items/stacks';
import { isRoomFor } from '../data/items/supplyWagon';
import type { ItemAffix, ItemInstance, ItemTemplate } from '../data/items/types';
import type { RandomSource } from '../data/random';
import { firstRefusal, refuse } from '../data/refusals';
import type { Party } from '../world/types';
import { discoverAffixes, rollAffixes } from './affixes';
import { instanceFromTemplate } from './itemInstances';
import { countedTurns, settledSeed, turnRandom } from './seeds';
import { assignSockets } from './sockets';

/* The smith makes the item of a blueprint. It is based on a plain item, the blueprint's pattern. */

function findBlueprint(id: string): BlueprintDefinition {
  const blueprint = blueprintsById.get(id);
  if (!blueprint) throw new Error(`未找到图谱：${id}`);
  return blueprint;
}

function findPattern({ baseTemplateId }: BlueprintDefinition): ItemTemplate {
  const pattern = equipmentTemplatesById.get(baseTemplateId);
  if (!pattern) throw new Error(`未找到底稿：${baseTemplateId}`);
  return pattern;
}

export interface ForgeQuote {
  readonly blueprint: BlueprintDefinition;
  readonly fee: number;
  readonly materials: readonly { readonly materialId: string; readonly required: number; readonly owned: number }[];
  readonly canCraft: boolean;
  readonly reason?: string;
}

export function getForgeQuote(party: Party, blueprintId: string, priceModifier: number): ForgeQuote {
  const blueprint = findBlueprint(blueprintId);
  // Rounded to whole coins and held at zero, so that a negative modifier can't pay the party. A
  // craft fee of 120 at a modifier of 0.85 gives 102.
  const fee = Math.max(0, Math.round(blueprint.craftFee * priceModifier));
  const materials = blueprint.materialReq.map(({ materialId, count }) => ({
    materialId,
    required: count,
    owned: countMaterial(party.inventory, materialId),
  }));
  // All four conditions are worked out before the list is passed on, so a blueprint whose pattern
  // is missing throws here even if gold or materials would already refuse it. Room is judged with
  // the materials still in the inventory.
  const reason = firstRefusal([
    [!(party.unlockedBlueprintIds ?? []).includes(blueprint.id), '图谱未解锁'],
    [party.gold < fee, '铜钱不足'],
    [materials.some(({ owned, required }) => owned < required), '材料不足'],
    [!isRoomFor(party, findPattern(blueprint)), '背包已满'],
  ]);
  return { blueprint, fee, materials, canCraft: reason === undefined, reason };
}

export interface ForgeState {
  readonly recipeSeed: number;
  /** How often the blueprint was forged before. */
  readonly sequenceIndex: number;
  readonly random: RandomSource;
}

/** The seed, the count and the random source for the next forging of a blueprint. */
function getForgeState(party: Party, blueprintId: string): ForgeState {
  // A party that never forged this blueprint has no entry in either record, so both helpers must
  // cope with undefined.
  const recipeSeed = settledSeed(party.forgeRecipeSeeds?.[blueprintId], party, blueprintId);
  const sequenceIndex = countedTurns(party.forgeRecipeCounts?.[blueprintId]);
  return { recipeSeed, sequenceIndex, random: turnRandom(recipeSeed, sequenceIndex) };
}

/**
 * The affix roll reads `valueMultiplier`, which on a blueprint scales the price of the item, so it
 * is replaced by the multiplier meant for affixes. A tier without an entry gets a chance of 0.
 */
const rollForgeAffixes = (blueprint: BlueprintDefinition, random: RandomSource): ItemAffix[] =>
  rollAffixes(
    { ...blueprint, valueMultiplier: blueprint.affixValueMultiplier },
    random,
    forgedAffixChanceByTier.get(blueprint.tier) ?? 0,
  );

function makePiece(blueprint: BlueprintDefinition, { recipeSeed, sequenceIndex, random }: ForgeState): ItemInstance {
  const pattern = findPattern(blueprint);
  // Seed and count make the id differ from one forging of a blueprint to the next: a seed of 1295
  // and a count of 0 end it in `-zz-0`.
  const id = ['forged', blueprint.id, recipeSeed.toString(36), sequenceIndex].join('-');
  // The fields after the spread must stay after it, as they override the pattern's. The value
  // multiplier never lowers the price: a pattern worth 100 with multiplier 0.8 and a blueprint
  // value of 50 gives 150, with 1.5 it gives 200.
  const piece: ItemInstance = {
    ...instanceFromTemplate(pattern, id),
    name: blueprint.resultName,
    durability: pattern.maxDurability,
    value: Math.round(pattern.value * Math.max(1, blueprint.valueMultiplier) + blueprint.value),
    rarity: blueprint.tier,
    affixes: rollForgeAffixes(blueprint, random),
    forgedFromBlueprintId: blueprint.id,
    forgedAffixValueMultiplier: blueprint.affixValueMultiplier,
  };
  // Sockets draw from the same source after the affixes; swapping the two steps would change what
  // a given seed yields.
  return assignSockets(piece, 'FORGED', random);
}

export interface ForgeResult {
  readonly nextParty: Party;
  readonly forgedItem: ItemInstance;
  readonly message: string;
}

/** Throws the refusal of the quote. */
export function forgeItem(party: Party, blueprintId: string, priceModifier: number): ForgeResult {
  const { blueprint, fee, reason } = getForgeQuote(party, blueprintId, priceModifier);
  // Has to come before anything is rolled or paid, since the steps below don't check gold or
  // materials again.
  refuse(reason);
  const state = getForgeState(party, blueprint.id);
  const forgedItem = makePiece(blueprint, state);
  // The seed is written back along with the raised count, so that later forgings go on in the same
  // sequence. Other blueprints keep their entries.
  const nextParty: Party = {
    ...party,
    gold: party.gold - fee,
    inventory: [...consumeBlueprintMaterials(party.inventory, blueprint), forgedItem],
    discoveredAffixIds: discoverAffixes(party, forgedItem.affixes),
    forgeRecipeSeeds: { ...party.forgeRecipeSeeds, [blueprint.id]: state.recipeSeed },
    forgeRecipeCounts: { ...party.forgeRecipeCounts, [blueprint.id]: state.sequenceIndex + 1 },
  };
  return { nextParty, forgedItem, message: `已打造 ${forgedItem.name}` };
}

/**
 * Each requirement is taken from what the one before it left, so the inventory passes through the
 * whole list.
 */
const consumeBlueprintMaterials = (
  inventory: readonly ItemInstance[],
  { materialReq }: BlueprintDefinition,
): readonly ItemInstance[] =>
  materialReq.reduce((left, { materialId, count }) => removeMaterial(left, materialId, count), inventory);

/** The finest first, then in the order in which they were learnt. */
export const listUnlockedBlueprints = ({ unlockedBlueprintIds = [] }: Party): BlueprintDefinition[] =>
  unlockedBlueprintIds
    .flatMap((id) => blueprintsById.get(id) ?? [])
    .sort((a, b) => rarityOrder.indexOf(b.tier) - rarityOrder.indexOf(a.tier));
