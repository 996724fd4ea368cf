import { affixDefinitions, type AffixDefinition, type AffixPool } from '../data/items/affixes';
import { blueprintsById } from '../data/items/blueprints';
import type { ItemAffix, ItemInstance } from '../data/items/types';
import { pickWeighted, randomIntWithRng, type RandomSource } from '../data/random';
import type { Party } from '../world/types';

export * from '../data/items/affixes';

export const affixPoolForRule = ({ affixTags }: Pick<AffixPool, 'affixTags'>): AffixDefinition[] =>
  affixDefinitions.filter(({ tag }) => affixTags.includes(tag));

export function scaledAffixRange(min: number, max: number, multiplier: number): readonly [low: number, high: number] {
  const low = Math.max(1, Math.round(min * multiplier));
  return [low, Math.max(low, Math.round(max * multiplier))];
}

/**
 * One chance for each slot of the rule; no affix comes twice. Seeded forges rely on the draws:
 * one for the chance (also when it is certain), one for the affix, one for its value.
 */
export function rollAffixes(
  rule: AffixPool,
  rng: RandomSource,
  successChance = 1,
  excludedIds: readonly string[] = [],
): ItemAffix[] {
  let pool = affixPoolForRule(rule).filter(({ id }) => !excludedIds.includes(id));
  const affixes: ItemAffix[] = [];
  for (let slots = Math.min(rule.affixCount, pool.length); slots > 0; slots--) {
    if (rng() > successChance) continue;
    const picked = pickWeighted(pool, ({ weight }) => weight, rng);
    if (!picked) break;
    pool = pool.filter((affix) => affix !== picked);
    affixes.push(rollAffix(picked, rule.valueMultiplier, rng));
  }
  return affixes;
}

function rollAffix(definition: AffixDefinition, multiplier: number, rng: RandomSource): ItemAffix {
  const { id, name, type, valueMin, valueMax, tag, description } = definition;
  const [low, high] = scaledAffixRange(valueMin, valueMax, multiplier);
  return { id, name, value: randomIntWithRng(low, high, rng), valueType: type, tag, description };
}

/** The certain affixes first, then those left to chance. */
export function rollAffixesWithGuarantee(
  rule: AffixPool,
  guaranteedCount: number,
  rng: RandomSource,
  successChance = 1,
  excludedIds: readonly string[] = [],
): ItemAffix[] {
  const slots = Math.max(0, Math.floor(rule.affixCount));
  const certain = Math.min(Math.max(0, Math.floor(guaranteedCount)), slots);
  const first = rollAffixes({ ...rule, affixCount: certain }, rng, 1, excludedIds);
  const left = Math.max(0, rule.affixCount - first.length);
  const taken = [...excludedIds, ...first.map(({ id }) => id)];
  return [...first, ...rollAffixes({ ...rule, affixCount: left }, rng, successChance, taken)];
}

/** Forged pieces follow their blueprint when its strength was changed after they were made. */
export function migrateForgedAffixValues(item: ItemInstance): ItemInstance {
  const blueprint = blueprintsById.get(item.forgedFromBlueprintId ?? '');
  if (!blueprint) return item;
  const target = blueprint.affixValueMultiplier;
  const stored = item.forgedAffixValueMultiplier;
  const previous = stored && stored > 0 ? stored : blueprint.valueMultiplier;
  if (stored === target) return item;
  const rescale = (affix: ItemAffix): ItemAffix => ({
    ...affix,
    value: Math.max(1, Math.round((affix.value * target) / previous)),
  });
  const affixes = previous === target ? item.affixes : item.affixes?.map(rescale);
  return { ...item, affixes, forgedAffixValueMultiplier: target };
}

/** Adds these affixes to those that the band has seen. The smithy hides the names of all others. */
export const discoverAffixes = (
  { discoveredAffixIds = [] }: Pick<Party, 'discoveredAffixIds'>,
  affixes: readonly ItemAffix[] = [],
): readonly string[] => [...new Set([...discoveredAffixIds, ...affixes.map(({ id }) => id)])];
