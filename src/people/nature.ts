/*
 * Rolls the inborn part of a person from a background and a random source. The generation rules
 * supply base ranges, weights, chances and limits. Traits have to be known before stats, since
 * `rollStats` adds their modifiers, while `rollStars` needs the background alone. Draws come from
 * the `rng` passed in, so with a seeded source their order matters: reordering `personStats`,
 * `starOrder` or the steps changes who comes out.
 */
import type { Background, BackgroundSource } from '../data/backgrounds';
import { getMercenaryGenerationRule as rule } from '../data/generationRules';
import { pickWeighted, randomIntWithRng, type RandomSource } from '../data/random';
import type { Range } from '../data/table/cells';
import { negativeTraits, positiveTraits, sumTraitModifiers, type Trait } from '../data/traits';
import { middle, personStats, type StatNames } from './mercenary';
import type { RollKey, ValuationKey } from './types';

/* What somebody is born with: traits, stats and talents. */

const traitWeights = { preferred: rule('preferred_trait_weight'), other: rule('default_trait_weight') };

/** One to three traits, those that suit the background more often. */
export function rollTraits({ preferredTraits }: Background, rng: RandomSource): string[] {
  const picked: string[] = [];
  const weightOf = ({ id }: Trait): number => (preferredTraits.includes(id) ? traitWeights.preferred : traitWeights.other);
  const pickFrom = (pool: readonly Trait[]): void => {
    // The filter reads `picked` at the moment of the draw, so a second positive trait can't repeat
    // the first.
    const trait = pickWeighted(
      pool.filter(({ id }) => !picked.includes(id)),
      weightOf,
      rng,
    );
    if (trait) picked.push(trait.id);
  };
  // The three chances are independent: the second may succeed where the first failed. Only when
  // all three fail does the last step draw one trait from both lists.
  if (rng() < rule('trait_first_positive_chance')) pickFrom(positiveTraits);
  if (rng() < rule('trait_second_positive_chance')) pickFrom(positiveTraits);
  if (rng() < rule('trait_negative_chance')) pickFrom(negativeTraits);
  if (picked.length === 0) pickFrom([...positiveTraits, ...negativeTraits]);
  return picked;
}

/**
 * With the prefix `enemy_`, `base_hp` is read from `enemy_base_hp_min` and `enemy_base_hp_max`.
 * Both defenses share the rule `base_defense`, so the map is keyed by stat, which keeps an entry
 * for each.
 */
const readBaseRanges = (prefix: string): ReadonlyMap<ValuationKey, Range> =>
  new Map(personStats.map(({ stat, rule: name }) => [stat, [rule(`${prefix}${name}_min`), rule(`${prefix}${name}_max`)]]));

/** What everybody of a side is born with, before background and traits. */
const baseRanges = { PLAYER: readBaseRanges(''), ENEMY: readBaseRanges('enemy_') };

const rollRange = ([low, high]: Range, rng: RandomSource): number => randomIntWithRng(low, high, rng);

/** Stats that are given, and bonuses on those that are rolled. */
export interface StatWishes {
  readonly fixedHp?: number;
  readonly fixedResolve?: number;
  readonly fatigueBonus?: number;
  readonly meleeDefenseBonus?: number;
  readonly rangedDefenseBonus?: number;
}

/**
 * A rolled stat is the sum of two draws, the trait modifiers and a bonus: 55 from the base, 3 from
 * the background, -10 from traits and a bonus of 2 make 50. The sum isn't clamped here, so low
 * rolls with strong negative modifiers can end below 0.
 */
export function rollStats(
  background: Background,
  traits: readonly string[],
  source: BackgroundSource,
  wishes: StatWishes,
  rng: RandomSource,
): Record<ValuationKey, number> {
  const modifiers = sumTraitModifiers(traits);
  const fixed: Partial<Record<ValuationKey, number>> = { maxHp: wishes.fixedHp, resolve: wishes.fixedResolve };
  const bonuses: Partial<Record<ValuationKey, number>> = {
    maxFatigue: wishes.fatigueBonus,
    meleeDefense: wishes.meleeDefenseBonus,
    rangedDefense: wishes.rangedDefenseBonus,
  };
  const roll = ({ stat, modifier }: StatNames): number => {
    const base = rollRange(baseRanges[source].get(stat)!, rng);
    return base + rollRange(background[modifier], rng) + modifiers[modifier] + (bonuses[stat] ?? 0);
  };
  // A given value replaces the whole sum, modifiers included, and makes no draws. Because of `??`
  // a given 0 counts as well; only a missing value is rolled.
  return Object.fromEntries(personStats.map((names) => [names.stat, fixed[names.stat] ?? roll(names)])) as Record<
    ValuationKey,
    number
  >;
}

/** Stars are given and graded in this order, which is not the one of the stats. */
const starOrder: readonly RollKey[] = [
  'meleeSkill',
  'rangedSkill',
  'meleeDefense',
  'rangedDefense',
  'resolve',
  'initiative',
  'hp',
  'fatigue',
];

/** Up to four stats get stars: more often, and more of them, where the background is strong. */
export function rollStars(background: Background, rng: RandomSource): Record<RollKey, number> {
  // The middle of the background's range stands for its strength in a stat: -5 to 3 gives -1,
  // which earns the negative weight.
  const leaning = new Map(personStats.map(({ roll, modifier }) => [roll, middle(background[modifier])]));
  const weightOf = (stat: RollKey): number => starWeight(leaning.get(stat)!);
  const talents = new Set<RollKey>();
  // The number of talents is drawn first. Each pick then leaves out the stats chosen before it, so
  // no stat takes up two of the picks.
  for (let left = rollStarCount(rng); left > 0; left--) {
    const talent = pickWeighted(
      starOrder.filter((stat) => !talents.has(stat)),
      weightOf,
      rng,
    );
    if (talent) talents.add(talent);
  }
  // Levels are drawn after all picks, and only for talents. The others enter as 0, so the record
  // has all eight keys.
  return Object.fromEntries(
    starOrder.map((stat) => [stat, talents.has(stat) ? rollStarLevel(leaning.get(stat)!, rng) : 0]),
  ) as Record<RollKey, number>;
}

const starCountLimits = ['star_count_zero_lt', 'star_count_one_lt', 'star_count_two_lt', 'star_count_three_lt'];

/**
 * The index of the first limit above the roll is the count, and a roll that reaches all four
 * limits gives 4. The limits must therefore rise: with 10, 30, 60 and 90, a roll of 45 gives 2.
 */
function rollStarCount(rng: RandomSource): number {
  const roll = rng() * 100;
  const count = starCountLimits.findIndex((limit) => roll < rule(limit));
  return count < 0 ? starCountLimits.length : count;
}

function starWeight(leaning: number): number {
  if (leaning >= rule('star_high_median')) return rule('star_high_weight');
  if (leaning >= rule('star_medium_median')) return rule('star_medium_weight');
  return rule(leaning < 0 ? 'star_negative_weight' : 'star_default_weight');
}

/**
 * Both limits are measured from 0, so the chance of two stars is the gap between them: with 10 and
 * 40, a roll of 25 gives 2 and one of 40 gives 1. A medium leaning uses the default limits.
 */
function rollStarLevel(leaning: number, rng: RandomSource): number {
  const kind = leaning >= rule('star_high_median') ? 'high' : 'default';
  const roll = rng() * 100;
  if (roll < rule(`star_${kind}_three_lt`)) return 3;
  return roll < rule(`star_${kind}_two_lt`) ? 2 : 1;
}
