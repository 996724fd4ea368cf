/*
 * Decides who can be hired in a place and how good a recruit's stats look. A background's own
 * weight is multiplied by how well city type, biome and facilities suit it, and the weighted pick
 * uses the product. The pool size comes from the rule values for the size of the city. The
 * assessment rebuilds the expected roll of each stat from base range, background and traits, then
 * averages how far the recruit lies from it.
 */
import { getBackground, type Background } from '../data/backgrounds';
import { getMercenaryGenerationRule as rule } from '../data/generationRules';
import { pickWeighted, pickWithRng, randomIntWithRng, type RandomSource } from '../data/random';
import type { Range } from '../data/table/cells';
import { sumTraitModifiers } from '../data/traits';
import { getValuationStat, middle, personStats } from './mercenary';
import type { Mercenary } from './types';

/** Where somebody is hired. Each place draws its own kind of people. */
export interface RecruitContext {
  readonly cityType: string;
  readonly biome: string;
  readonly facilities?: readonly string[];
}

/**
 * Both multipliers are read once, when the module loads.
 */
const atHome = rule('recruit_context_preferred_mult');
const outOfPlace = rule('recruit_context_off_preference_mult');

/** Backgrounds without a preference are at home everywhere. */
function placeWeight(preferred: readonly string[], here: readonly string[]): number {
  if (preferred.length === 0) return 1;
  // One match is enough, and further matches don't raise the weight.
  return preferred.some((id) => here.includes(id)) ? atHome : outOfPlace;
}

const recruitContextWeight = (preferred: readonly string[], value: string): number =>
  value === '' ? 1 : placeWeight(preferred, [value]);

/**
 * The factors multiply, so a background that misses two preferences is reduced twice. Without a
 * context the plain weight counts, while a context without facilities is treated as a place that
 * has none.
 */
export function getBackgroundRecruitWeight(background: Background, context?: RecruitContext): number {
  if (!context) return background.recruitWeight;
  const { preferredCityTypes, preferredBiomes, preferredFacilities } = background;
  return (
    background.recruitWeight *
    recruitContextWeight(preferredCityTypes, context.cityType) *
    recruitContextWeight(preferredBiomes, context.biome) *
    placeWeight(preferredFacilities, context.facilities ?? [])
  );
}

export function pickRecruitBackground(
  backgrounds: ReadonlyMap<string, Background>,
  candidateIds: Iterable<string>,
  rng: RandomSource,
  context?: RecruitContext,
): string {
  // Unknown ids drop out here. An id given twice stays twice and so has two chances.
  const candidates = [...candidateIds].flatMap((id) => backgrounds.get(id) ?? []);
  // When the weighted pick yields nothing, the draw is repeated among the same candidates without
  // weights, so an error is left for the case where that finds nobody either.
  const picked =
    pickWeighted(candidates, (background) => getBackgroundRecruitWeight(background, context), rng) ??
    pickWithRng(candidates, rng);
  if (!picked) throw new Error('No recruitable backgrounds are available.');
  return picked.id;
}

const citySizes = ['village', 'town', 'capital'];

/** How many people a city offers. */
export function rollRecruitPoolSize(cityType?: string, rng: RandomSource = Math.random): number {
  // The case of the letters doesn't matter. A missing or unknown city type counts as a town.
  const size = citySizes.find((known) => known === cityType?.toLowerCase()) ?? 'town';
  const min = Math.max(0, Math.round(rule(`city_recruit_pool_${size}_min`)));
  // A maximum below the minimum is raised to it, so the range is never reversed.
  return randomIntWithRng(min, Math.max(min, Math.round(rule(`city_recruit_pool_${size}_max`))), rng);
}

export interface StatAssessment {
  readonly label: string;
  readonly tone: 'positive' | 'negative' | 'neutral';
  readonly score: number;
}

/** The variance of a whole number drawn evenly from the range. */
function varianceOf([low, high]: Range): number {
  // Both ends count: 8 to 12 gives 12 - 8 + 1 = 5 numbers.
  const count = Math.max(1, Math.floor(high) - Math.ceil(low) + 1);
  // A range of a single number would have variance 0; it gets 1 / 12 instead.
  return Math.max(1, count * count - 1) / 12;
}

/** The mean and the standard deviation of a stat that is rolled from the base range and the background's. */
export function statRollDistribution(
  rulePrefix: string,
  backgroundRange: Range,
  offset: number,
): { mean: number; stdDev: number } {
  const base: Range = [rule(`${rulePrefix}_min`), rule(`${rulePrefix}_max`)];
  // The two rolls are independent, so their variances add up. The deviation is at least 1, which
  // keeps the division in the assessment from blowing up on narrow ranges.
  return {
    mean: middle(base) + middle(backgroundRange) + offset,
    stdDev: Math.max(1, Math.sqrt(varianceOf(base) + varianceOf(backgroundRange))),
  };
}

/** Compares a recruit's stats with the average for his background and traits. */
export function assessRecruitStats(recruit: Mercenary): StatAssessment {
  const background = getBackground(recruit);
  // An unknown background leaves nothing to compare with, so the score is 0.
  const score = background ? meanDeviation(recruit, background) : 0;
  const threshold = rule('recruit_roll_assessment_threshold');
  if (score >= threshold) return { label: '属性偏高', tone: 'positive', score };
  if (score <= -threshold) return { label: '属性偏低', tone: 'negative', score };
  return { label: '属性正常', tone: 'neutral', score };
}

/**
 * Dividing by the deviation puts stats of different scales on one footing before they are
 * averaged. With a mean of 67.5 and a deviation of 4.82, a value of 77 counts about 2. A high stat
 * can be cancelled out by a low one.
 */
function meanDeviation(recruit: Mercenary, background: Background): number {
  const traits = sumTraitModifiers(recruit.traits);
  const deviations = personStats.map(({ stat, modifier, rule: prefix }) => {
    const { mean, stdDev } = statRollDistribution(prefix, background[modifier], traits[modifier]);
    return (getValuationStat(recruit, stat) - mean) / stdDev;
  });
  return deviations.reduce((sum, deviation) => sum + deviation, 0) / deviations.length;
}
