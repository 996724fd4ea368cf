/*
 * Turns the rule tables into whole-number prices for people. computeHireCost fixes a salary and a
 * hire cost from gear, traits and chance; the other functions later read those two stored numbers
 * and scale them by level, difficulty or stats. Each price is rounded and held above a minimum at
 * its own stage, so reordering the steps changes results.
 */
import { requireCampaignConfig } from '../data/campaignConfig';
import { getRecruitMultiplier } from '../data/difficulty';
import { getMercenaryGenerationRule as rule } from '../data/generationRules';
import { clamp } from '../data/numbers';
import type { RandomSource } from '../data/random';
import { traitsById } from '../data/traits';
import type { Party } from '../world/types';
import { captiveSettings, captiveValueWeights } from './captiveTables';
import { getValuationStat, type StatBearer } from './mercenary';
import type { Mercenary } from './types';

/* What people cost: to hire, by the day, and as captives on a market. */

const stationedWageShare = requireCampaignConfig('strongholdStationedWageMult');

const baseSalaryFor = (salaryMult: number): number => Math.floor(rule('base_salary') * salaryMult);

export interface HireCost {
  readonly salary: number;
  readonly hireCost: number;
}

export function computeHireCost(
  salaryMult: number,
  traitIds: readonly string[],
  equipment: readonly ({ readonly value: number } | null)[],
  rng: RandomSource = Math.random,
): HireCost {
  const salary = baseSalaryFor(salaryMult);
  // Empty slots and negative values count as 0, so gear can't lower the price.
  const gear = equipment.reduce((sum, item) => sum + Math.max(0, item?.value ?? 0), 0);
  const base = salary * rule('hire_cost_salary_factor') + gear * rule('hire_cost_equipment_factor');
  const low = rule('hire_cost_random_factor_min');
  // If the table has the maximum below the minimum, the range shrinks to the minimum instead of
  // running backwards.
  const high = Math.max(low, rule('hire_cost_random_factor_max'));
  const haggled = Math.floor(base * (low + rng() * (high - low)));
  // The least price is applied last, so no sum of negative traits gets below it.
  const hireCost = Math.max(rule('min_hire_cost'), Math.floor(haggled * traitPriceFactor(traitIds)));
  return { salary, hireCost };
}

/**
 * Modifiers are added to 1, not multiplied with each other: two of 0.1 would give 1.2, not 1.21.
 * Ids missing from the catalogue drop out through the empty array, and a type other than
 * 'positive' takes the negative modifier.
 */
const traitPriceFactor = (traitIds: readonly string[]): number =>
  traitIds
    .flatMap((id) => traitsById.get(id) ?? [])
    .reduce((sum, { type }) => sum + rule(type === 'positive' ? 'trait_positive_price_mod' : 'trait_negative_price_mod'), 1);

/** The price that a city shows for the recruit, and takes. */
export const getHiringPrice = (
  { hireCost }: Mercenary,
  { recruitCostMultiplier = 1, difficulty }: Pick<Party, 'recruitCostMultiplier' | 'difficulty'>,
): number => Math.max(1, Math.floor(hireCost * recruitCostMultiplier * getRecruitMultiplier(difficulty)));

/** The wage grows with the level, more slowly for veterans; a garrison costs less. */
export function getDailyWage(member: Mercenary): number {
  const salary = Math.max(0, Math.floor(member.salary || 0));
  if (salary === 0) return 0;
  const level = Math.max(1, Math.floor(member.level));
  // Splits the level at the cap. Were the cap 10, level 20 would get 9 steps of early growth and
  // 10 of veteran growth; level 1 gets none of either, so its wage is the salary itself.
  const earlyLevels = Math.min(level, Math.max(1, Math.floor(rule('wage_early_level_cap'))));
  const growth =
    (1 + rule('wage_early_level_growth')) ** (earlyLevels - 1) * (1 + rule('wage_veteran_level_growth')) ** (level - earlyLevels);
  const wage = Math.max(1, Math.round(salary * growth));
  // Works on the rounded wage and rounds up, so a stationed member with a wage of 1 still costs 1.
  return member.stationedStrongholdId ? Math.max(1, Math.ceil(wage * stationedWageShare)) : wage;
}

export const getDailyWages = (members: readonly Mercenary[]): number =>
  members.reduce((sum, member) => sum + getDailyWage(member), 0);

export const minCaptiveValue = (): number => Math.max(1, Math.floor(captiveSettings.valueMin));

/**
 * Each weighted stat counts by its distance from a baseline, so a person exactly at the baselines
 * has score 0 and multiplier 1.
 */
export function getMercenarySellValue(person: StatBearer & Pick<Mercenary, 'hireCost'>): number {
  const { valueStatScoreScale, valueStatMultiplierMin, valueStatMultiplierMax, sellDiscount } = captiveSettings;
  const score = captiveValueWeights.reduce(
    (sum, { stat, baseline, weight }) => sum + (getValuationStat(person, stat) - baseline) * weight,
    0,
  );
  // The divisor is kept at 1 or more, which rules out a division by zero. A score as large as the
  // scale doubles the value before the bounds apply.
  const multiplier = clamp(1 + score / Math.max(1, valueStatScoreScale), valueStatMultiplierMin, valueStatMultiplierMax);
  return Math.max(minCaptiveValue(), Math.floor(person.hireCost * sellDiscount * multiplier));
}
