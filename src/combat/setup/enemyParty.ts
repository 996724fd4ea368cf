import { getAiBehaviorConfig } from '../../data/creatures';
import { pickWithRng, type RandomSource } from '../../data/random';
import { findChampionSlot } from './champions';
import {
  compositionsOf,
  enemyCompositions,
  highestPopulatedTier,
  pickCompositionVariant,
  pickEnemyComposition,
  type EnemyCompositionUnit,
} from './compositions';
import type { EncounterPlan } from './encounterPlan';
import { roamingBossesById } from './roamingBosses';

/** Who comes: a party of the table, cut or filled to the size that the encounter asks for. */
export interface EnemyParty {
  readonly units: readonly EnemyCompositionUnit[];
  /** The highest tier that this kind of enemy is written for. */
  readonly topTier: number;
  /** How many stand against the band; in a siege those inside the gate come on top. */
  readonly baseCount: number;
  /** The place of the camp's champion; −1 without one. */
  readonly championIndex: number;
}

export function gatherEnemyParty(plan: EncounterPlan): EnemyParty {
  const { units: written, topTier } = pickParty(plan);
  if (written.length === 0) {
    throw new Error(`No enemy compositions available for ${plan.enemyType} at tier ${plan.tier}.`);
  }
  const baseCount = countEnemies(written.length, plan);
  const units = fitToCount(written, baseCount + (plan.siege?.tier.interiorDefenderBonus ?? 0), plan);
  const champion = plan.isCampDefense ? plan.camp?.champion : null;
  const championIndex = champion ? findChampionSlot(units, champion) : -1;
  return {
    units: units.map((unit, index) => (index === championIndex ? champion!.composition : unit)),
    topTier,
    baseCount,
    championIndex,
  };
}

function pickParty({ boss, enemyType, tier, variantId, context }: EncounterPlan): Pick<EnemyParty, 'units' | 'topTier'> {
  const { rng } = context;
  if (!boss.isBossEntity || !boss.compositionKey) {
    const units = pickEnemyComposition(enemyType, tier, { rng, forcedVariantId: variantId });
    return { units, topTier: highestPopulatedTier(compositionsOf(enemyType)) };
  }
  // Drawn even where it goes unused: the same seed gives the same people, whatever the boss.
  const bandits = compositionsOf('BANDIT');
  const fallback = pickCompositionVariant(bandits[highestPopulatedTier(bandits)] ?? [], rng);
  const tiers = enemyCompositions.get(boss.compositionKey);
  if (!tiers) return { units: fallback, topTier: highestPopulatedTier(bandits) };
  const topTier = highestPopulatedTier(tiers);
  const variants = tiers[tier]?.length ? tiers[tier] : tiers[topTier]!;
  const units = pickCompositionVariant(variants, rng);
  return { units: units.length > 0 ? units : fallback, topTier };
}

function countEnemies(written: number, { count, boss }: EncounterPlan): number {
  const base = Math.max(count.least, Math.round(count.factors.reduce((size, factor) => size * factor, written)));
  if (!boss.composition) return base;
  const { enemyCountMultiplier, minimumExtraEnemies } = boss.composition;
  return Math.max(Math.round(base * enemyCountMultiplier), base + minimumExtraEnemies);
}

/** Removes or doubles random members. Great leaders and monsters are never removed or doubled, the chief is never doubled. */
function fitToCount(
  written: readonly EnemyCompositionUnit[],
  count: number,
  { boss, context }: EncounterPlan,
): readonly EnemyCompositionUnit[] {
  const great = [...(boss.composition?.protectedNames ?? []), roamingBossesById.get(boss.compositionKey)?.name];
  const chief = chiefOf(written);
  const isFixed = (unit: EnemyCompositionUnit): boolean =>
    getAiBehaviorConfig(unit)?.fixedCountOnScale === true || great.includes(unit.name);
  const isAlone = (unit: EnemyCompositionUnit): boolean => isFixed(unit) || unit === chief;
  const units = [...written];
  while (units.length !== count) {
    const index = pickPlace(units, units.length > count ? isFixed : isAlone, context.rng);
    if (index === undefined) break;
    if (units.length > count) units.splice(index, 1);
    else units.push(units[index]!);
  }
  return units;
}

/** The chief is the first in the table, unless others there have the same name or he is alone. */
function chiefOf([first, ...others]: readonly EnemyCompositionUnit[]): EnemyCompositionUnit | undefined {
  return others.length > 0 && others.every(({ name }) => name !== first!.name) ? first : undefined;
}

const pickPlace = (
  units: readonly EnemyCompositionUnit[],
  isFixed: (unit: EnemyCompositionUnit) => boolean,
  rng: RandomSource,
): number | undefined => {
  const places = units.flatMap((unit, index) => (isFixed(unit) ? [] : [index]));
  return places.length > 0 ? pickWithRng(places, rng) : undefined;
};
