/*
 * Turns the difficulty tables into one complete profile for each of the four ids and answers
 * questions about them by id. Raw rows are keyed by id, read through the schema into
 * `difficultySettings`, and then copied into a map that accepts any string, so the getters can
 * take an unknown or missing id and fall back. Contracts have a table and a scale of their own.
 * The display lines are sorted once and joined to the profiles to make the options that the player
 * sees.
 */
import { choice, integer, number, readRecord, readTable, text, type RecordOf } from './table/schema';
import { rawRows } from './table/tables';

export type DifficultyId = 'EASY' | 'NORMAL' | 'HARD' | 'EXPERT';

/** From the gentlest to the hardest, as the player is offered them. */
export const difficultyIds: readonly DifficultyId[] = ['EASY', 'NORMAL', 'HARD', 'EXPERT'];

export type ByDifficulty<T> = Readonly<Record<DifficultyId, T>>;

/**
 * Writing out the four keys lets the compiler object when an id is added to the type but not here.
 */
const byDifficulty = <T>(valueOf: (id: DifficultyId) => T): ByDifficulty<T> => ({
  EASY: valueOf('EASY'),
  NORMAL: valueOf('NORMAL'),
  HARD: valueOf('HARD'),
  EXPERT: valueOf('EXPERT'),
});

const profileSchema = {
  label: text(),
  subtitle: text(),
  desc: text(),
  incomeMultiplier: number(1),
  enemyCountMultiplier: number(1),
  enemyStatMultiplier: number(1),
  recruitMultiplier: number(1),
  playerHitChanceModifier: number(),
  enemyHitChanceModifier: number(),
  crisisRespiteMin: number(),
  crisisRespiteMax: number(),
  crisisDurationMult: number(1),
  finalDay: number(),
  bossCampRespawnCooldownMultiplier: number(1, { min: 0 }),
  bossCampDifficultyDayOffset: integer(0, { min: 0 }),
  siegeArcherCount: integer(0, { min: 0 }),
  finaleSiegeArcherCount: integer(0, { min: 0 }),
};

export type DifficultyProfile = RecordOf<typeof profileSchema>;

const profileRows = new Map(rawRows('difficulties').map((row) => [row.difficulty, row]));

/**
 * An id without a row is read from an empty record, so it gets the schema's defaults and every id
 * has a profile.
 */
export const difficultySettings: ByDifficulty<DifficultyProfile> = byDifficulty((id) =>
  readRecord(profileSchema, profileRows.get(id) ?? {}),
);

/**
 * The wider key type lets the getters look up any string, or undefined, without a cast. Undefined
 * is never a key, so a missing id takes the same path as an unknown one.
 */
const profiles = new Map<string | undefined, DifficultyProfile>(Object.entries(difficultySettings));

/**
 * A multiplier falls back to 1, which leaves the amount as it was.
 */
export const getIncomeMultiplier = (id?: string): number => profiles.get(id)?.incomeMultiplier ?? 1;
export const getEnemyCountMultiplier = (id?: string): number => profiles.get(id)?.enemyCountMultiplier ?? 1;
export const getEnemyStatMultiplier = (id?: string): number => profiles.get(id)?.enemyStatMultiplier ?? 1;
export const getRecruitMultiplier = (id?: string): number => profiles.get(id)?.recruitMultiplier ?? 1;
/**
 * `??` replaces only a missing profile, so a known difficulty whose count is 0 keeps its 0.
 */
export const getSiegeArcherCount = (id?: string): number => profiles.get(id)?.siegeArcherCount ?? 2;
export const getFinaleSiegeArcherCount = (id?: string): number => profiles.get(id)?.finaleSiegeArcherCount ?? 2;
export const getBossCampRespawnCooldownMultiplier = (id?: string): number =>
  profiles.get(id)?.bossCampRespawnCooldownMultiplier ?? 1;
export const getBossCampDifficultyDayOffset = (id?: string): number => profiles.get(id)?.bossCampDifficultyDayOffset ?? 0;
/**
 * No day would be neutral, so an unknown id borrows the whole NORMAL profile instead of a fixed
 * number.
 */
export const getFinalDay = (id?: string): number => (profiles.get(id) ?? difficultySettings.NORMAL).finalDay;

export function getDifficultyHitChanceModifier(id: string | undefined, attackerTeam: string): number {
  const profile = profiles.get(id);
  if (!profile) return 0;
  // Every team other than PLAYER gets the enemy's modifier. On EASY that is +20 for the player and
  // -9 for the rest.
  return attackerTeam === 'PLAYER' ? profile.playerHitChanceModifier : profile.enemyHitChanceModifier;
}

/** The values between two sets, at `t` from the first to the second. */
export const lerpByDifficulty = (
  from: ByDifficulty<number>,
  to: ByDifficulty<number>,
  t: number,
  rounded = false,
): ByDifficulty<number> =>
  byDifficulty((id) => {
    // `t` is not clamped, so a value outside 0 to 1 runs past the ends. From 2 to 3 at 0.5 this
    // gives 2.5.
    const value = from[id] + (to[id] - from[id]) * t;
    // Halves round upwards: 2.5 becomes 3.
    return rounded ? Math.round(value) : value;
  });

const contractDifficulties = readTable('contract_difficulties', {
  difficulty: number(1, { min: 1, max: 3 }),
  enemyCountMultiplier: number(1),
  bossEnemyCountMultiplier: number(1),
});

/** A contract's own difficulty (1 to 3), not the game's. */
export function getQuestEnemyCountMultiplier(contractDifficulty: number | undefined, isBoss = false): number {
  // The match is exact, so undefined or a value between two rows finds nothing and ends as 1.
  const row = contractDifficulties.find(({ difficulty }) => difficulty === contractDifficulty);
  const multiplier = isBoss ? row?.bossEnemyCountMultiplier : row?.enemyCountMultiplier;
  // A multiplier of 0 or less also counts as 1, so a row cannot empty a contract of enemies.
  return multiplier !== undefined && multiplier > 0 ? multiplier : 1;
}

/** One line on a difficulty's card; the tones choose the colours of its two halves. */
const displayLineSchema = {
  difficulty: text(),
  order: number(),
  label: text(),
  value: text(),
  labelTone: choice(['accuracy', 'enemy-count', 'enemy-strength', 'economy', 'refresh', 'timeline', 'roster'], 'accuracy'),
  valueTone: choice(['positive', 'neutral', 'pressure', 'danger', 'special'], 'neutral'),
};

export type DifficultyDisplayLine = RecordOf<typeof displayLineSchema>;

/**
 * Sorting the whole list once is enough, because the filter for each difficulty below keeps this
 * order.
 */
const displayLines = readTable('difficulty_display_lines', displayLineSchema, ['label', 'value']).sort(
  (one, other) => one.order - other.order,
);

export interface DifficultyOption {
  readonly value: DifficultyId;
  readonly label: string;
  readonly subtitle: string;
  readonly desc: string;
  readonly modifiers: readonly DifficultyDisplayLine[];
}

export const difficultyOptions: readonly DifficultyOption[] = difficultyIds.map((value) => {
  const { label, subtitle, desc } = difficultySettings[value];
  // A line whose difficulty is none of the four ids appears on no card.
  return { value, label, subtitle, desc, modifiers: displayLines.filter(({ difficulty }) => difficulty === value) };
});
