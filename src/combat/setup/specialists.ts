/*
 * Gives perks to some human enemies and then applies the start effects of perks to the enemy team.
 * A quota table says how many specialists a tier and difficulty allow, and a weighted pool says
 * which perks suit a unit's AI type, tier and gear. Both tables are read when the module loads.
 * Picked perks are first collected in a map and then written to copies, so the given units stay
 * unchanged.
 */
import type { DifficultyId } from '../../data/difficulty';
import { getWeaponClass } from '../../data/items/labels';
import { perksById } from '../../data/perks';
import { pickWeighted, pickWithRng, type RandomSource } from '../../data/random';
import { integer, list, number, readTable, text } from '../../data/table/schema';
import { applyBrawny, applyColossus, applyFortifiedMind } from '../rules/perkEffects';
import type { CombatUnit } from '../types';

/* Some of the human enemies get a perk that fits their gear. */

const atLeastZero = integer(0, { min: 0 });

/**
 * The ascending order is what getSpecialistQuota relies on: its findLast must meet the highest
 * fitting tier last. A tier below the first row gets the first row.
 */
const specialistQuotas = readTable('specialist_quotas', {
  tier: atLeastZero,
  easyQuota: atLeastZero,
  normalQuota: atLeastZero,
  hardQuota: atLeastZero,
  expertQuota: atLeastZero,
  maxSpecialistRatio: number(0, { min: 0, max: 1 }),
})
  .sort((a, b) => a.tier - b.tier)
  .map(({ tier, maxSpecialistRatio, easyQuota, normalQuota, hardQuota, expertQuota }) => ({
    tier,
    maxSpecialistRatio,
    quotaByDifficulty: { EASY: easyQuota, NORMAL: normalQuota, HARD: hardQuota, EXPERT: expertQuota },
  }));

type SpecialistQuota = (typeof specialistQuotas)[number];

/** Of that tier, else of the next below. */
const getSpecialistQuota = (tier: number): SpecialistQuota =>
  specialistQuotas.findLast((quota) => quota.tier <= tier) ?? specialistQuotas[0]!;

const enemyPerkPool = readTable(
  'enemy_perk_pool',
  {
    aiType: text(),
    perkId: text(),
    minTier: atLeastZero,
    maxTier: integer(Infinity, { min: 0 }),
    weight: number(0, { min: 0 }),
    requiredMainHandClasses: list(),
    requiredOffHandType: text(),
  },
  ['aiType'],
).filter(({ weight }) => weight > 0);

type SpecialistPerkRule = (typeof enemyPerkPool)[number];

// Stops the program at load when the pool names an unknown perk, instead of in the middle of a
// battle. Rows with weight 0 are already gone and aren't checked.
for (const { perkId } of enemyPerkPool) {
  if (!perksById.has(perkId)) throw new Error(`Enemy perk pool references unknown perk id: ${perkId || 'EMPTY'}`);
}

/**
 * An empty requirement in a rule fits any gear. A unit without a weapon class gets '', so it
 * normally matches only rules that ask for no class.
 */
function getSpecialistPerkRules({ aiType, perks, equipment }: CombatUnit, tier: number): SpecialistPerkRule[] {
  const weaponClass = getWeaponClass(equipment.mainHand) ?? '';
  return enemyPerkPool.filter(
    (rule) =>
      rule.aiType === aiType &&
      rule.minTier <= tier &&
      tier <= rule.maxTier &&
      (rule.requiredMainHandClasses.length === 0 || rule.requiredMainHandClasses.includes(weaponClass)) &&
      (rule.requiredOffHandType === '' || rule.requiredOffHandType === equipment.offHand?.type) &&
      !perks.includes(rule.perkId),
  );
}

const isHumanEnemy = ({ team, unitType, isCombatStructure }: CombatUnit): boolean =>
  team === 'ENEMY' && unitType === 'HUMANOID' && !isCombatStructure;

/** Enemies with perks from the table count as specialists. */
function countMissingSpecialists(humans: readonly CombatUnit[], tier: number, difficulty: DifficultyId): number {
  const { quotaByDifficulty, maxSpecialistRatio } = getSpecialistQuota(tier);
  // The share counts all human enemies, not just those who can learn something. With 10 humans, a
  // ratio of 0.3 and a quota of 5, wanted is 3; if one has a perk already, 2 are missing.
  const wanted = Math.min(quotaByDifficulty[difficulty], Math.floor(humans.length * maxSpecialistRatio));
  return Math.max(0, wanted - humans.filter(({ perks }) => perks.length > 0).length);
}

const applyEnemyStartPerks = (unit: CombatUnit): CombatUnit => applyBrawny(applyFortifiedMind(applyColossus(unit)));

export function assignSpecialistPerks(
  units: readonly CombatUnit[],
  tier: number,
  difficulty: DifficultyId,
  rng: RandomSource = Math.random,
  hasQuota = true,
): CombatUnit[] {
  const humans = units.filter(isHumanEnemy);
  const learned = new Map<CombatUnit, string>();
  let candidates = humans.filter((unit) => unit.perks.length === 0 && getSpecialistPerkRules(unit, tier).length > 0);
  let missing = hasQuota ? countMissingSpecialists(humans, tier, difficulty) : 0;
  // Ends early when the candidates run out, so the quota is an upper limit and not a promise. Each
  // pick leaves the list, so nobody learns twice.
  for (; missing > 0 && candidates.length > 0; missing--) {
    const specialist = pickWithRng(candidates, rng)!;
    candidates = candidates.filter((unit) => unit !== specialist);
    // There is at least one rule to pick from, since candidates without any were filtered out
    // above.
    learned.set(specialist, pickWeighted(getSpecialistPerkRules(specialist, tier), ({ weight }) => weight, rng)!.perkId);
  }
  // The map is keyed by the unit objects themselves, so this has to be given the same objects that
  // came in, not copies.
  const teach = (unit: CombatUnit): CombatUnit => {
    const perk = learned.get(unit);
    return perk ? { ...unit, perks: [...unit.perks, perk] } : unit;
  };
  // Teaching comes before the start effects, so that a perk learned just now takes effect too.
  // Enemies who aren't human, and those in battles without a quota, still get the effects of perks
  // they already have.
  return units.map((unit) => (unit.team === 'ENEMY' ? applyEnemyStartPerks(teach(unit)) : unit));
}
