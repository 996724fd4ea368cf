/*
 * Turns the table of enemy parties into a nested store and draws one party from it for an
 * encounter. While the module loads, each row is checked and filed by enemy type, then by tier as
 * an array index, then by variant. `pickEnemyComposition` goes down the same path to the variants
 * of one tier, where a forced id or a weighted draw settles which party comes. Where that finds
 * nobody, it tries again with bandits.
 */
import { enemyBackgroundsById } from '../../data/backgrounds';
import { clamp } from '../../data/numbers';
import { perksById } from '../../data/perks';
import { pickWeighted, type RandomSource } from '../../data/random';
import { choice, flag, integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { AiType } from '../types';
import { maxEnemyTier } from './enemyTiers';

/* The members of enemy parties. Every party is one variant of its enemy type and tier. */

const aiTypes = ['BANDIT', 'ARCHER', 'SKIRMISHER', 'BERSERKER', 'ARMY', 'TANK', 'BEAST', 'GHOST'] as const satisfies AiType[];

const rowSchema = {
  enemyType: text(),
  tier: integer(),
  variantId: text('default'),
  variantWeight: number(1, { min: 1 }),
  name: text(),
  bg: text(),
  aiType: choice<AiType>(aiTypes, 'BANDIT'),
  type: text('HUMANOID'),
  aiConfig: list(),
  perkIds: list(),
  forcedOnly: flag(),
};

type EnemyCompositionRow = RecordOf<typeof rowSchema>;

/** One place in a party, and who fills it. */
export interface EnemyCompositionUnit {
  readonly enemyType: string;
  readonly tier: number;
  readonly variantId: string;
  readonly variantWeight: number;
  readonly name: string;
  readonly bg: string;
  readonly aiType: AiType;
  readonly unitType: string;
  readonly aiConfig: readonly string[];
  readonly perkIds: readonly string[];
}

export interface EnemyComposition {
  readonly variantId: string;
  readonly variantWeight: number;
  /** Never drawn, only used when it is asked for by its id. */
  readonly forcedOnly: boolean;
  readonly units: readonly EnemyCompositionUnit[];
}

type Variants = readonly EnemyComposition[];
type Tiers = readonly Variants[];

/**
 * The same shape, but still open to change while rows are being added. Outside, the store is seen
 * through the read-only types.
 */
interface VariantInMaking extends EnemyComposition {
  forcedOnly: boolean;
  readonly units: EnemyCompositionUnit[];
}

/**
 * Has to exist before the next line, which fills it at once. `banditCompositions` further down
 * relies on it being full by then.
 */
const store = new Map<string, VariantInMaking[][]>();
readTable('enemy_compositions', rowSchema).forEach(addEnemyCompositionRow);

/** By enemy type, then by tier. */
export const enemyCompositions: ReadonlyMap<string, Tiers> = store;

/**
 * The first row of a variant sets its weight, and later rows only add units. One row marked
 * `forcedOnly` is enough to mark the whole variant.
 */
function addEnemyCompositionRow(row: EnemyCompositionRow): void {
  const { type: unitType, forcedOnly, ...place } = checked(row);
  const { enemyType, tier, variantId, variantWeight } = place;
  const tiers = store.get(enemyType) ?? [];
  store.set(enemyType, tiers);
  // Tiers are array indexes, so gaps are filled with empty lists: a first row of tier 2 creates
  // tiers 0, 1 and 2, of which the first two stay empty until rows arrive for them.
  while (tiers.length <= tier) tiers.push([]);
  const variants = tiers[tier]!;
  let variant = variants.find((known) => known.variantId === variantId);
  if (!variant) variants.push((variant = { variantId, variantWeight, forcedOnly, units: [] }));
  variant.forcedOnly ||= forcedOnly;
  variant.units.push({ ...place, unitType });
}

function checked(row: EnemyCompositionRow): EnemyCompositionRow {
  const { enemyType, tier, name, bg, perkIds } = row;
  const unknownPerk = perkIds.find((id) => !perksById.has(id));
  if (unknownPerk) throw new Error(`Enemy composition row references unknown perk id: ${unknownPerk}`);
  if (!bg) throw new Error(`Enemy composition row missing bg for ${enemyType} tier ${tier} unit ${name || 'UNKNOWN'}.`);
  if (!enemyBackgroundsById.has(bg)) throw new Error(`Enemy composition row references unknown enemy background: ${bg}`);
  return row;
}

/**
 * `findLastIndex` gives −1 where no tier has a party, and this becomes 0. A result of 0 therefore
 * does not prove that tier 0 has anybody in it.
 */
export const highestPopulatedTier = (tiers: Tiers): number =>
  Math.max(
    0,
    tiers.findLastIndex((variants) => variants.length > 0),
  );

export function pickCompositionVariant(
  variants: Variants,
  rng: RandomSource,
  forcedVariantId?: string,
): readonly EnemyCompositionUnit[] {
  // An id that no variant here bears is not an error: the usual draw follows.
  const forced = variants.find(({ variantId }) => variantId === forcedVariantId);
  if (forced) return forced.units;
  const open = variants.filter(({ forcedOnly }) => !forcedOnly);
  // Where all variants are `forcedOnly`, they are drawn from after all, so that the tier still
  // yields a party.
  const candidates = open.length > 0 ? open : variants;
  // A single candidate costs no draw.
  const picked = candidates.length > 1 ? pickWeighted(candidates, ({ variantWeight }) => variantWeight, rng) : candidates[0];
  return picked?.units ?? [];
}

const banditCompositions: Tiers = enemyCompositions.get('BANDIT') ?? [];

/** Enemy types without parties of their own use those of bandits. */
export const compositionsOf = (enemyType: string): Tiers => enemyCompositions.get(enemyType) ?? banditCompositions;

export function pickEnemyComposition(
  enemyType: string,
  tier: number,
  { rng, forcedVariantId }: { readonly rng: RandomSource; readonly forcedVariantId?: string },
): readonly EnemyCompositionUnit[] {
  const pickFrom = (tiers: Tiers) => {
    // With three tiers written, tier 3.6 becomes index 2, provided that `maxEnemyTier` is no
    // lower. Without any tiers no index finds a list, and the empty one steps in.
    const index = clamp(Math.floor(tier), 0, Math.min(maxEnemyTier, tiers.length - 1));
    return pickCompositionVariant(tiers[index] ?? [], rng, forcedVariantId);
  };
  const units = pickFrom(enemyCompositions.get(enemyType) ?? []);
  // An empty tier leads to bandits of the wanted tier, not to a neighbouring tier of the same
  // enemy type.
  return units.length > 0 ? units : pickFrom(banditCompositions);
}
