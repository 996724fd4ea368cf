/*
 * Reads the brackets of days from the table and answers how strong and how rich enemies are on a
 * given day. The schedule is read, sorted and checked once on loading. `locate` finds the bracket
 * of a day and how far the day has come in it. `getEncounterTier` and `getEquipmentBudgetRule`
 * both build on that and blend the previous bracket's values into the present one's, while
 * `getEnemyEquipmentBudget` goes by tier alone.
 */
import { difficultyIds, lerpByDifficulty, type ByDifficulty } from '../../data/difficulty';
import { clamp } from '../../data/numbers';
import type { RawRow } from '../../data/table/pipeTable';
import { choice, integer, list, number, readRecord, text, type Field } from '../../data/table/schema';
import { rawRows } from '../../data/table/tables';

/* How strong and how rich enemies are on a day of the world. */

const tierSchema = {
  /** The last day of the bracket. */
  maxDay: integer(1, { min: 1 }),
  tier: integer(0, { min: 0 }),
  label: text(),
  valueLimit: number(0, { min: 0 }),
  statMult: number(1, { min: 0 }),
  smoothEquipmentTransition: choice(['1', 'true', 'yes', ''], ''),
  uniqueMaxPerEncounter: integer(0, { min: 0, max: 1 }),
  uniqueItemIds: list(),
};

const share = number(0, { min: 0, max: 1 });
const budget = number(0, { min: 0 });

/** "armorBudget" → the columns armorBudgetEasy to armorBudgetExpert. */
function readByDifficulty(row: RawRow, column: string, field: Field<number>): ByDifficulty<number> {
  const columnOf = (id: string) => `${column}${id.charAt(0)}${id.slice(1).toLowerCase()}`;
  return Object.fromEntries(difficultyIds.map((id) => [id, field.read(row[columnOf(id)])])) as ByDifficulty<number>;
}

/** What an enemy's gear may be worth, by difficulty. */
export interface EquipmentBudgetRule {
  readonly tier: number;
  readonly armorBudgetByDifficulty: ByDifficulty<number>;
  readonly helmetBudgetByDifficulty: ByDifficulty<number>;
  /**
   * A factor on the budget for weapons, with 1 as its default, while armour and helmets have sums
   * of their own.
   */
  readonly weaponBudgetMultiplierByDifficulty: ByDifficulty<number>;
  /** Pieces below this share of their budget are passed over where there are better ones. */
  readonly minSpendRatioByDifficulty: ByDifficulty<number>;
  readonly uniqueChanceByDifficulty: ByDifficulty<number>;
  readonly uniqueMaxPerEncounter: number;
  readonly uniqueItemIds: readonly string[];
}

function parseEquipmentBudgetRow(row: RawRow): EquipmentBudgetRule {
  const { tier, uniqueMaxPerEncounter, uniqueItemIds } = readRecord(tierSchema, row);
  return {
    tier,
    armorBudgetByDifficulty: readByDifficulty(row, 'armorBudget', budget),
    helmetBudgetByDifficulty: readByDifficulty(row, 'helmetBudget', budget),
    weaponBudgetMultiplierByDifficulty: readByDifficulty(row, 'weaponBudgetMultiplier', number(1, { min: 0 })),
    minSpendRatioByDifficulty: readByDifficulty(row, 'minSpendRatio', share),
    uniqueChanceByDifficulty: readByDifficulty(row, 'uniqueChance', share),
    uniqueMaxPerEncounter,
    uniqueItemIds,
  };
}

/**
 * The same row is read twice, once for the bracket and once for its budgets, which stay with it
 * under `budgets`.
 */
const bracketOf = (row: RawRow) => {
  const { smoothEquipmentTransition, ...bracket } = readRecord(tierSchema, row);
  return { ...bracket, isSmooth: smoothEquipmentTransition !== '', budgets: parseEquipmentBudgetRow(row) };
};

type TierBracket = ReturnType<typeof bracketOf>;

/**
 * `locate` takes the first bracket whose last day has not passed, which is right only in ascending
 * order.
 */
export const enemyTierSchedule: readonly TierBracket[] = rawRows('enemy_equipment_tiers')
  .map(bracketOf)
  .sort((a, b) => a.maxDay - b.maxDay);

// The non-null assertions below and `Math.max` rely on at least one bracket; of an empty list the
// highest tier would be −Infinity.
if (enemyTierSchedule.length === 0) throw new Error('enemy_equipment_tiers.csv: no tier of enemies');

/**
 * Taken over all brackets, as the last one by day need not have the highest tier.
 */
export const maxEnemyTier = Math.max(...enemyTierSchedule.map(({ tier }) => tier));

/** A day's bracket, the one before it (none for the first) and how far the day lies between their ends. */
function locate(day: number): { readonly bracket: TierBracket; readonly previous?: TierBracket; readonly progress: number } {
  const today = Math.max(1, day);
  const index = enemyTierSchedule.findIndex(({ maxDay }) => today <= maxDay);
  // After the last bracket `findIndex` gives −1, and `at(-1)` is just that last bracket. Its
  // predecessor is then `at(-2)`.
  const bracket = enemyTierSchedule.at(index)!;
  // Index 0 needs its own case, because `at(-1)` would name the last bracket as the one before the
  // first.
  const previous = index === 0 ? undefined : enemyTierSchedule.at(index - 1);
  if (!previous) return { bracket, progress: 1 };
  // If the previous bracket ends on day 10 and this one on day 30, day 15 gives 5 / 20 = 0.25, and
  // day 30 gives 1. Later days stay at 1. The inner `Math.max` prevents a division by 0 where two
  // brackets end on the same day.
  return { bracket, previous, progress: clamp((today - previous.maxDay) / Math.max(1, bracket.maxDay - previous.maxDay), 0, 1) };
}

export interface EncounterTier {
  readonly tier: number;
  /** Has a fraction where gear grows from day to day. */
  readonly equipmentTier: number;
  /**
   * Where the table leaves it blank, T and the number of the tier, such as T2.
   */
  readonly label: string;
  /** What one enemy's gear may be worth. */
  readonly valueLimit: number;
  readonly statMult: number;
}

export function getEncounterTier(day: number): EncounterTier {
  // The first bracket stands in for its own predecessor, so its values stay level. Elsewhere a
  // limit going from 850 to 4000 is 1637 at a quarter of the way, rounded down from 1637.5.
  const { bracket, previous = bracket, progress } = locate(day);
  const between = (from: number, to: number) => from + (to - from) * progress;
  return {
    tier: bracket.tier,
    equipmentTier: bracket.isSmooth ? between(previous.tier, bracket.tier) : bracket.tier,
    label: bracket.label || `T${bracket.tier}`,
    valueLimit: Math.floor(between(previous.valueLimit, bracket.valueLimit)),
    statMult: between(previous.statMult, bracket.statMult),
  };
}

/** Of that tier, else of the next below. */
export function getEnemyEquipmentBudget(tier: number): EquipmentBudgetRule {
  const wanted = Math.max(0, Math.floor(tier));
  // `filter` makes a new array, so sorting by tier leaves the schedule in order of days. Of
  // several brackets with the same tier the earliest wins.
  const below = enemyTierSchedule.filter((bracket) => bracket.tier <= wanted).sort((a, b) => b.tier - a.tier);
  // A tier below all those written gets the first bracket's budgets.
  return (below[0] ?? enemyTierSchedule[0]!).budgets;
}

export function getEquipmentBudgetRule(day: number): EquipmentBudgetRule {
  const { bracket, previous, progress } = locate(Number.isFinite(day) ? day : 1);
  const to = getEnemyEquipmentBudget(bracket.tier);
  // Without the smooth flag the budgets jump on the first day of the bracket, although value limit
  // and stats still grow from day to day.
  if (!previous || !bracket.isSmooth) return to;
  const from = getEnemyEquipmentBudget(previous.tier);
  // Sums are rounded, while ratios and chances keep their fractions. From 4800 to 7000 at 41/81 of
  // the way, a budget is 5914.
  const between = (pick: (rule: EquipmentBudgetRule) => ByDifficulty<number>, rounded = false) =>
    lerpByDifficulty(pick(from), pick(to), progress, rounded);
  // What is not blended, such as the list of unique pieces, comes from the new bracket from its
  // first day on.
  return {
    ...to,
    armorBudgetByDifficulty: between((rule) => rule.armorBudgetByDifficulty, true),
    helmetBudgetByDifficulty: between((rule) => rule.helmetBudgetByDifficulty, true),
    weaponBudgetMultiplierByDifficulty: between((rule) => rule.weaponBudgetMultiplierByDifficulty),
    minSpendRatioByDifficulty: between((rule) => rule.minSpendRatioByDifficulty),
    uniqueChanceByDifficulty: between((rule) => rule.uniqueChanceByDifficulty),
  };
}
