/*
 * Turns experience into levels, and levels into stat gains that the player chooses. Two tables are
 * read and checked once, while the module loads, so bad data stops the program at the start. Each
 * gained level adds a perk point and a pending level-up with its own roll; confirming takes the
 * first roll in the queue, applies three of its stats and records it. That record is what allows
 * everything spent to be taken back later. Members are never changed in place: a new object is
 * returned, or the same one if there is nothing to do.
 */
import { randomIntWithRng, type RandomSource } from '../data/random';
import { number, readTable, text } from '../data/table/schema';
import { levelUpStatKeys, shiftStat, statOfRollKey, takeBackStat } from './mercenary';
import type { LevelUpRoll, Mercenary, RollKey } from './types';

/** Experience needed to leave each level: the entry at position 0 belongs to level 1. */
const xpToLeave = readLevels();

/**
 * One more than the number of rows, since the last row is the cost of reaching the top: 19 rows
 * make 20 levels.
 */
export const maxLevel = xpToLeave.length + 1;

/**
 * Rows without usable numbers are dropped, and the rest must run 1, 2, 3 without a gap. Levels 1,
 * 2, 4 throw for level 3, and so does a doubled 2.
 */
function readLevels(): readonly number[] {
  const rows = readTable('level_config', { level: number(Number.NaN), xpRequired: number(Number.NaN) })
    .filter(({ level, xpRequired }) => Number.isFinite(level) && Number.isFinite(xpRequired))
    .sort((a, b) => a.level - b.level);
  if (rows[0]?.level !== 1) throw new Error('level_config.csv must start at level 1');
  return rows.map(({ level, xpRequired }, i) => {
    if (level !== i + 1) throw new Error(`level_config.csv is missing level ${i + 1}`);
    // A cost of 0 or less is refused, so each level gained uses up experience.
    if (xpRequired <= 0) throw new Error(`level_config.csv has invalid xpRequired for level ${level}`);
    return xpRequired;
  });
}

interface RollRange {
  readonly minRoll: number;
  readonly maxRoll: number;
  /**
   * Added to both ends of the range for each star; 1 if the table doesn't say.
   */
  readonly starBonus: number;
}

const levelUpRollConfig: Readonly<Record<RollKey, RollRange>> = readRollRanges();

function readRollRanges(): Record<RollKey, RollRange> {
  // If a stat appears twice, the later row counts.
  const rows = new Map(
    readTable('level_up_rolls', {
      stat: text(),
      minRoll: number(Number.NaN),
      maxRoll: number(Number.NaN),
      starBonus: number(1),
    }).map((row) => [row.stat, row]),
  );
  return recordOfRolls((stat) => {
    const row = rows.get(stat);
    // Written as a negated comparison so that NaN, the mark of a missing number, fails too.
    if (!row || !(row.minRoll <= row.maxRoll) || row.starBonus < 0) throw new Error(`Invalid level up roll config for ${stat}`);
    return row;
  });
}

/**
 * Has to stay a function declaration: it is called while the constants above are being
 * initialised, when a const defined down here couldn't be used yet.
 */
export function recordOfRolls<T>(valueOf: (stat: RollKey) => T): Record<RollKey, T> {
  return Object.fromEntries(levelUpStatKeys.map((stat) => [stat, valueOf(stat)])) as Record<RollKey, T>;
}

export const isMaxLevel = (level: number): boolean => Math.floor(level) >= maxLevel;

/** 0 at the highest level. */
export const getXpForLevel = (level: number): number => xpToLeave[Math.max(1, Math.floor(level)) - 1] ?? 0;

/**
 * Negative stars count as 0 and fractions are cut off. A range of 1 to 3 with a bonus of 1 becomes
 * 3 to 5 at two stars.
 */
export function levelUpRangeFor(stat: RollKey, stars: number): [low: number, high: number] {
  const { minRoll, maxRoll, starBonus } = levelUpRollConfig[stat];
  const bonus = Math.max(0, Math.floor(stars)) * starBonus;
  return [minRoll + bonus, maxRoll + bonus];
}

/**
 * Draws for each stat in the fixed key order, including those that the player won't choose.
 */
export const rollLevelUpGains = (stars: Mercenary['stars'], rng: RandomSource = Math.random): LevelUpRoll =>
  recordOfRolls((stat) => randomIntWithRng(...levelUpRangeFor(stat, stars[stat]), rng));

/** Every pending level-up owns one roll, drawn when the level was gained. */
export function normalizePendingLevelUps(member: Mercenary): Mercenary {
  const { pendingLevelUps, pendingLevelUpRolls: drawn } = member;
  if (drawn.length === pendingLevelUps) return member;
  // New rolls are appended, so those already offered keep their place; surplus ones are cut from
  // the end.
  const missing = Array.from({ length: Math.max(0, pendingLevelUps - drawn.length) }, () => rollLevelUpGains(member.stars));
  return { ...member, pendingLevelUpRolls: [...drawn.slice(0, pendingLevelUps), ...missing] };
}

export interface ExperienceResult {
  readonly char: Mercenary;
  readonly levelsGained: number;
}

/** Spends the member's `xp` on levels; callers add new experience to `xp` first. */
export function applyExperience(member: Mercenary): ExperienceResult {
  // Rolls owed from before are filled in first, so that the new levels' rolls come after them.
  const before = normalizePendingLevelUps(member);
  let { level, xp } = before;
  // The check for the highest level also ends the loop: the cost there is 0, which any remaining
  // experience would meet for ever.
  while (!isMaxLevel(level) && xp >= getXpForLevel(level)) {
    xp -= getXpForLevel(level);
    level += 1;
  }
  if (isMaxLevel(level)) xp = 0;

  const levelsGained = level - before.level;
  // Returns the same object when the experience didn't change either, so callers can compare by
  // identity.
  if (levelsGained === 0) return { char: xp === before.xp ? before : { ...before, xp }, levelsGained };
  // `before` still has the old level, because raiseLevel adds the gained ones itself.
  return { char: raiseLevel({ ...before, xp }, levelsGained), levelsGained };
}

export const gainExperience = (member: Mercenary, xp: number): ExperienceResult =>
  applyExperience({ ...member, xp: member.xp + xp });

/** Each level brings a perk point and a level-up to spend. */
export const raiseLevel = (member: Mercenary, levels: number): Mercenary =>
  normalizePendingLevelUps({
    ...member,
    level: member.level + levels,
    perkPoints: member.perkPoints + levels,
    pendingLevelUps: member.pendingLevelUps + levels,
  });

export const statsPerLevelUp = 3;

/** Spends the next level-up on three different stats of its roll. */
export function confirmLevelUp(member: Mercenary, selectedStats: readonly RollKey[]): Mercenary {
  const [roll, ...laterRolls] = member.pendingLevelUpRolls;
  // With no roll waiting, or with a stat named twice among three, the member comes back unchanged.
  if (!roll || new Set(selectedStats).size !== statsPerLevelUp) return member;
  // The roll's keys differ from the member's stats, so each is translated before the gain is
  // applied.
  const grown = selectedStats.reduce((person, stat) => shiftStat(person, statOfRollKey(stat), roll[stat]), member);
  return {
    ...grown,
    pendingLevelUps: Math.max(0, member.pendingLevelUps - 1),
    pendingLevelUpRolls: laterRolls,
    levelUpAllocations: [...member.levelUpAllocations, { selectedStats, roll }],
  };
}

/**
 * Only the roll on offer is replaced; the number of rolls and the later ones stay as they are.
 */
export function rerollLevelUp(member: Mercenary): Mercenary {
  const [offered, ...laterRolls] = member.pendingLevelUpRolls;
  return offered ? { ...member, pendingLevelUpRolls: [rollLevelUpGains(member.stars), ...laterRolls] } : member;
}

/** Takes every spent level-up back, with the very roll it had. */
export function undoLevelUpAllocations(member: Mercenary): Mercenary {
  const spent = member.levelUpAllocations;
  if (spent.length === 0) return member;
  // One entry for each chosen stat, with the gain that the recorded roll gave it.
  const gains = spent.flatMap(({ selectedStats, roll }) => selectedStats.map((stat) => ({ stat, gain: roll[stat] })));
  const shrunk = gains.reduce((person, { stat, gain }) => takeBackStat(person, statOfRollKey(stat), gain), member);
  // Spent rolls go back in front of the waiting ones, in the order they were used: a spent 3 and a
  // waiting 1 become 3, 1. Count and rolls grow by the same number, so normalising draws nothing
  // new if they matched before.
  return normalizePendingLevelUps({
    ...shrunk,
    levelUpAllocations: [],
    pendingLevelUps: member.pendingLevelUps + spent.length,
    pendingLevelUpRolls: [...spent.map(({ roll }) => roll), ...member.pendingLevelUpRolls],
  });
}
