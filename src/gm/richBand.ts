/*
 * Turns a party into a full band at its best, and holds the steps for doing so, two of which other
 * code can also call: adding one member and granting gems. The roster is filled first, then its
 * first twelve people are rebuilt by buildShowcaseMember, while inventory, gems and recipes are
 * worked out from the party as it came in. Amounts of materials and gems come from two tables that
 * are read once, when the module loads. The code here builds new objects and leaves the given
 * party as it was.
 */
import { gemRecipeKey } from '../crafting/gemCrafting';
import { gemMaterials, gemQualitiesById, gemRecipes, gemsById, gemValue } from '../crafting/gems';
import { backgroundsById } from '../data/backgrounds';
import { createId } from '../data/ids';
import { blueprintItems, consumableTemplates, materialItems } from '../data/items/catalogue';
import type { GemInstance, GemQuality, ItemInstance, ItemTemplate } from '../data/items/types';
import { choice, number, readTable, text } from '../data/table/schema';
import { enlist, type Enlisted } from '../people/enlist';
import { generateMercenary } from '../people/generation';
import { blueprintIdOf, getInventoryCapacity, mergeMaterialStacks } from '../people/inventory';
import { replaceMember } from '../people/members';
import { recountGuards } from '../world/stronghold/garrison';
import type { Party } from '../world/types';
import { cloneGmItem } from './partyTools';
import { buildShowcaseMember, gmShowcaseBestGear } from './showcase';

/**
 * Both the size to fill up to and the number kept: from a band of fifteen the preset drops the
 * last three.
 */
export const gmRosterFillLimit = 12;

/** Whatever the band is, it becomes twelve people at their best with full stores. */
export function applyGmRichPreset(party: Party): Party {
  // Newcomers must join before the members are rebuilt, so that they get the same level, gear and
  // formation places as the rest.
  const full = fillRoster(party);
  // Resources are raised but not lowered: 200 gold becomes 50000, while 80000 stays. The guards
  // are recounted on the finished party because buildShowcaseMember takes its members out of their
  // strongholds.
  return recountGuards({
    ...full,
    ...grantGmGemShowcase(party),
    gold: Math.max(party.gold, 50000),
    food: Math.max(party.food, 1500),
    medicine: Math.max(party.medicine, 300),
    repairSupplies: Math.max(party.repairSupplies, 300),
    reputation: Math.max(party.reputation, 3000),
    mercenaries: full.mercenaries.slice(0, gmRosterFillLimit).map(buildShowcaseMember),
    inventory: stockUp(party),
    inventoryRepairQueueItemIds: [],
    unlockedBlueprintIds: [...new Set([...(party.unlockedBlueprintIds ?? []), ...blueprintItems.map(blueprintIdOf)])],
  });
}

/** The best equipped backgrounds first. */
const backgroundIds = [...backgroundsById.values()]
  .sort((a, b) => b.gearQuality - a.gearQuality || b.salaryMult - a.salaryMult)
  .map(({ id }) => id);

/**
 * Adds one person per call and calls itself until the limit is reached, so it ends only if
 * enlisting makes the list longer. The present size picks the background: a band of five gets the
 * sixth one next, and the remainder starts the list again if it is shorter than that.
 */
function fillRoster(party: Party): Party {
  const count = party.mercenaries.length;
  if (count >= gmRosterFillLimit) return party;
  return fillRoster(addGmMercenary(party, { backgroundId: backgroundIds[count % backgroundIds.length] }).party);
}

/** The new member joins without a place in the formation. */
export function addGmMercenary(party: Party, wish: { readonly backgroundId?: string; readonly name?: string }): Enlisted {
  // The place is cleared on the member that enlist hands back, not on the generated one, so that
  // nothing set while joining can bring it back.
  const { party: joined, member } = enlist(party, generateMercenary(createId('gm'), wish));
  const resting = { ...member, formationIndex: null };
  return { member: resting, party: replaceMember(joined, resting) };
}

/**
 * The type admits undefined so that `includes` accepts templates that have no subType.
 */
const usefulSubTypes: readonly (string | undefined)[] = ['FOOD', 'MEDICINE', 'REPAIR_KIT'];

/**
 * At most twelve pieces of gear and six provisions. A kind without a best item is undefined and
 * drops out. A repeated piece is the same template twice; stockUp makes separate copies of them.
 */
function newGear(): ItemTemplate[] {
  const { oneHanded, twoHanded, polearm, ranged, shield, armor, helmet } = gmShowcaseBestGear;
  const gear = [twoHanded, twoHanded, oneHanded, oneHanded, polearm, ranged, shield, shield, armor, armor, helmet, helmet];
  const provisions = consumableTemplates.filter(({ subType }) => usefulSubTypes.includes(subType)).slice(0, 6);
  return [...gear.filter((item) => item !== undefined), ...provisions];
}

/**
 * Serves stockUp for material items and grantGmGemShowcase for gem materials. If an id stood in
 * two rows, the later count would win.
 */
const gmMaterialGrantKit: ReadonlyMap<string, number> = new Map(
  readTable('gm_material_grant_kit', { materialId: text(), count: number(0, { min: 0 }) }, ['materialId']).map((row) => [
    row.materialId,
    row.count,
  ]),
);

/**
 * Material stacks are added on top of the capacity; only gear, provisions and kept items are cut
 * to it.
 */
function stockUp(party: Party): ItemInstance[] {
  const materials = materialItems.flatMap((material) => {
    const stackCount = gmMaterialGrantKit.get(material.id) ?? 0;
    return stackCount > 0 ? [cloneGmItem({ ...material, stackCount })] : [];
  });
  // Old materials give way to the kit's stacks, and blueprints aren't needed as items because the
  // preset unlocks them.
  const kept = party.inventory.filter(({ type }) => type !== 'BLUEPRINT' && type !== 'MATERIAL');
  // New gear stands first, so a small capacity costs old items: with room for 20 and 18 new
  // things, two old ones stay.
  const carried = [...newGear(), ...kept].slice(0, getInventoryCapacity(party));
  // Kept items are cloned too and so change their ids, which is why the preset also empties the
  // repair queue.
  return mergeMaterialStacks([...materials, ...carried.map(cloneGmItem)]);
}

/**
 * Rows with an unknown gem, an unknown quality or a count of zero or less are left out, so
 * topUpGems can rely on its input.
 */
const gmGemGrantKit = readTable('gm_gem_grant_kit', {
  gemId: text(),
  qualityId: choice<GemQuality>(['ROUGH', 'COMPLETE', 'REFINED', 'FLAWLESS'], 'ROUGH'),
  count: number(),
}).filter(({ gemId, qualityId, count }) => gemsById.has(gemId) && gemQualitiesById.has(qualityId) && count > 0);

type GemStores = Pick<Party, 'gemMaterialCounts' | 'gemInventory' | 'discoveredGemRecipeKeys'>;

/**
 * A missing count is 0, 3.7 becomes 3 and -2 becomes 0.
 */
const wholeCount = (count: number | undefined): number => Math.max(0, Math.floor(count ?? 0));

/** Tops up to what the kit names, so that a second time adds nothing. */
export function grantGmGemShowcase({ gemMaterialCounts, gemInventory, discoveredGemRecipeKeys }: GemStores): GemStores {
  const counts = gemMaterials.map(({ id }) => [
    id,
    Math.max(wholeCount(gemMaterialCounts[id]), wholeCount(gmMaterialGrantKit.get(id))),
  ]);
  const recipeKeys = gemRecipes.map(({ materialA, materialB }) => gemRecipeKey(materialA, materialB));
  return {
    gemMaterialCounts: { ...gemMaterialCounts, ...Object.fromEntries(counts) },
    gemInventory: gmGemGrantKit.reduce(topUpGems, gemInventory),
    discoveredGemRecipeKeys: [...new Set([...discoveredGemRecipeKeys, ...recipeKeys])],
  };
}

/**
 * One step of the reduction over the kit: it gets the gems so far and returns them with those that
 * one row still lacks.
 */
function topUpGems(
  gems: readonly GemInstance[],
  { gemId, qualityId, count }: (typeof gmGemGrantKit)[number],
): readonly GemInstance[] {
  const owned = gems.filter((gem) => gem.gemId === gemId && gem.qualityId === qualityId).length;
  const taken = new Set(gems.map(({ id }) => id));
  const added: GemInstance[] = [];
  // The loop counts added gems, not numbers tried, so an id already taken costs nothing. With a
  // count of 3 and one such gem owned under number 0, it skips 0 and adds 1 and 2.
  for (let n = 0; owned + added.length < count; n++) {
    const id = `gm-rich-${gemId}-${qualityId.toLowerCase()}-${n}`;
    if (!taken.has(id)) added.push({ id, gemId, qualityId, value: gemValue(gemId, qualityId) });
  }
  return [...gems, ...added];
}
