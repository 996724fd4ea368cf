/*
 * Reads the gem tables once, when the module loads, and offers them as sorted lists and as maps by
 * id. Rows that share a position are ordered by id, so lists come out the same regardless of row
 * order in the table. Gem ids tie definitions, values, slot rules and recipes together, and the
 * lookups for parameters and socket weights fall back to defaults when a row is missing.
 */
import { optionalChoice, rarity } from '../data/items/fields';
import type { GemQuality, ItemType, Rarity, SocketSource } from '../data/items/types';
import { choice, from, indexById, list, number, readTable, text } from '../data/table/schema';
import { compareTexts } from '../data/texts';

/* What gems there are, what they are cut from and where they may sit. */

interface Shown {
  readonly id: string;
  readonly displayOrder: number;
}

/**
 * Returns the difference in position first; only a difference of 0 lets the id decide.
 */
const byDisplayOrder = (a: Shown, b: Shown): number => a.displayOrder - b.displayOrder || compareTexts(a.id, b.id);

const atLeastZero = number(0, { min: 0 });

export const gemMaterials = readTable(
  'gem_materials',
  {
    id: from('materialId', text()),
    name: text(),
    baseValue: atLeastZero,
    description: text(),
    displayOrder: number(),
    tone: text('white'),
    assetPath: text(),
  },
  ['id', 'name'],
).toSorted(byDisplayOrder);

/**
 * Derived from the column list above, so a column added there shows up in the type by itself, as
 * with the other row types here.
 */
export type GemMaterial = (typeof gemMaterials)[number];
export const gemMaterialsById = indexById(gemMaterials);

export const gemRecipes = readTable(
  'gem_recipes',
  { recipeId: text(), materialA: text(), materialB: text(), gemId: text(), sortOrder: number() },
  ['recipeId', 'materialA', 'materialB', 'gemId'],
).toSorted((a, b) => a.sortOrder - b.sortOrder || compareTexts(a.recipeId, b.recipeId));

export type GemRecipe = (typeof gemRecipes)[number];

export type GemUnit = 'FLAT' | 'PERCENT' | 'PERCENTAGE_POINT';

/**
 * `cap` limits the sum of an effect over all worn items, not a single gem, and `unit` only decides
 * how an amount is written.
 */
export const gemDefinitions = readTable(
  'gem_definitions',
  {
    id: from('gemId', text()),
    name: text(),
    effectType: text(),
    unit: choice<GemUnit>(['FLAT', 'PERCENT', 'PERCENTAGE_POINT'], 'FLAT'),
    cap: atLeastZero,
    description: text(),
    displayOrder: number(),
    assetPath: text(),
  },
  ['id', 'name', 'effectType'],
).toSorted(byDisplayOrder);

export type GemDefinition = (typeof gemDefinitions)[number];
export const gemsById = indexById(gemDefinitions);

const valueRows = readTable(
  'gem_values',
  {
    gemId: text(),
    ROUGH: from('rough', number()),
    COMPLETE: from('complete', number()),
    REFINED: from('refined', number()),
    FLAWLESS: from('flawless', number()),
  },
  ['gemId'],
);
/**
 * The rows serve directly as records by quality, which is why their fields carry the quality ids
 * in place of the lower-case column names.
 */
export const gemValuesByQuality: ReadonlyMap<string, Readonly<Record<GemQuality, number>>> = new Map(
  valueRows.map((row) => [row.gemId, row]),
);

const slotRuleRows = readTable(
  'gem_slot_rules',
  { gemId: text(), equipmentSlots: list(), weaponMode: choice(['ANY', 'MELEE', 'RANGED', 'SHIELD_DAMAGE'], 'ANY') },
  ['gemId', 'equipmentSlots'],
);
export type GemSlotRule = (typeof slotRuleRows)[number];
export const gemSlotRules: ReadonlyMap<string, GemSlotRule> = new Map(slotRuleRows.map((rule) => [rule.gemId, rule]));

const qualityIds: readonly GemQuality[] = ['ROUGH', 'COMPLETE', 'REFINED', 'FLAWLESS'];

/**
 * Qualities without a positive weight are left out, as the roll subtracts the weights one by one.
 * They are then missing from `gemQualitiesById` too, so such a quality is shown by its bare id.
 */
export const gemQualities = readTable(
  'gem_qualities',
  { id: from('qualityId', choice(qualityIds, 'ROUGH')), name: text(), weight: number(), displayOrder: number() },
  ['id', 'name'],
)
  .filter(({ weight }) => weight > 0)
  .toSorted(byDisplayOrder);

export const gemQualitiesById: ReadonlyMap<string, (typeof gemQualities)[number]> = indexById(gemQualities);

/**
 * NaN marks a value that isn't there, so that `getGemParam` can tell it from a real 0.
 */
const params = new Map(
  readTable('gem_params', { paramId: text(), value: number(Number.NaN) }).map((row) => [row.paramId, row.value]),
);

/**
 * A stored 0 is kept; only a missing or non-finite value gives way to the fallback. A plain `??`
 * would let NaN through.
 */
export function getGemParam(paramId: string, fallback: number): number {
  const value = params.get(paramId);
  return value !== undefined && Number.isFinite(value) ? value : fallback;
}

/** The relative weights of 0, 1, 2 and 3 sockets. */
export type SocketWeights = readonly [number, number, number, number];

/**
 * Gives keys such as `FORGED|COMMON`. An undefined source becomes the word "undefined" in the key,
 * which `socketWeightsFor` doesn't ask for.
 */
const socketKey = (source: SocketSource | undefined, tier: Rarity | undefined): string => `${source}|${tier}`;

const socketWeights: ReadonlyMap<string, SocketWeights> = new Map(
  readTable('socket_count_weights', {
    sourceGroup: optionalChoice<SocketSource>(['DROPPED', 'FORGED']),
    rarity,
    slot0: atLeastZero,
    slot1: atLeastZero,
    slot2: atLeastZero,
    slot3: atLeastZero,
  }).map((row) => [socketKey(row.sourceGroup, row.rarity), [row.slot0, row.slot1, row.slot2, row.slot3]]),
);

/**
 * Tries the exact tier, then the common tier of the same source, and finally weights that put
 * everything on zero sockets. Forged items never borrow the weights of dropped ones, nor the other
 * way round.
 */
export const socketWeightsFor = (source: SocketSource, tier: Rarity = 'COMMON'): SocketWeights =>
  socketWeights.get(socketKey(source, tier)) ?? socketWeights.get(socketKey(source, 'COMMON')) ?? [100, 0, 0, 0];

/** The kinds of equipment that can hold gems. */
export const socketableTypes: readonly (ItemType | undefined)[] = ['WEAPON', 'ARMOR', 'HELMET'];
