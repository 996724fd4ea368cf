import type { DifficultyId } from '../../data/difficulty';
import { clamp } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import { requireNumbers } from '../../data/table/settings';
import { rawRows } from '../../data/table/tables';
import type { BattleRandom, CombatUnit, Team } from '../types';

/** How chances become hits: whether streaks are kept short, and how much the player is helped. */
export interface HitRandomPolicy {
  readonly prdEnabled: boolean;
  readonly assistMinChance: number;
  readonly assistMaxChance: number;
  /** The share of the miss chance that players are spared. */
  readonly missReduction: Readonly<Record<DifficultyId, number>>;
}

/** The roller's memory, carried by the battle so that it can be stored and replayed. */
export interface CombatHitRandomState {
  readonly version: 1;
  readonly policy: HitRandomPolicy;
  /** Misses in a row, by attacker and adjusted chance. */
  readonly failures: Readonly<Record<string, number>>;
  /** For diagnostics, by attacker and shown chance. */
  readonly statistics: Readonly<Record<string, HitStatistics>>;
}

export interface HitStatistics {
  readonly checks: number;
  readonly hits: number;
  readonly baseExpectedHits: number;
  readonly adjustedExpectedHits: number;
  readonly conditionalExpectedHits: number;
  readonly currentMissStreak: number;
  readonly maxMissStreak: number;
}

export interface HitCheck {
  readonly attackerId: string;
  readonly targetId: string;
  readonly team: Team;
  readonly label: string;
  /** The chance that was shown. */
  readonly baseChance: number;
  readonly adjustedChance: number;
  /** The chance that was rolled against. It depends on the misses before. */
  readonly effectiveChance: number;
  readonly roll: number;
  readonly isHit: boolean;
  /** A miss converted to a roll against the shown chance, which tells whether the shield stopped the blow. */
  readonly defenseRoll: number;
  readonly failuresBefore: number;
  readonly failuresAfter: number;
  readonly mode: 'PRD' | 'INDEPENDENT';
  readonly streamKey: string;
}

const numbers = requireNumbers(
  'combat_hit_random',
  [
    'assist_min_chance',
    'assist_max_chance',
    'easy_miss_reduction',
    'normal_miss_reduction',
    'hard_miss_reduction',
    'expert_miss_reduction',
  ],
  'Invalid combat hit random config: ',
);

const clampPercent = (chance: number): number => clamp(chance, 0, 100);

export const combatHitRandomConfig: HitRandomPolicy = {
  prdEnabled: rawRows('combat_hit_random').find((row) => row.key === 'prd_enabled')?.value === 'true',
  assistMinChance: clampPercent(numbers.assist_min_chance),
  assistMaxChance: clampPercent(numbers.assist_max_chance),
  missReduction: {
    EASY: numbers.easy_miss_reduction,
    NORMAL: numbers.normal_miss_reduction,
    HARD: numbers.hard_miss_reduction,
    EXPERT: numbers.expert_miss_reduction,
  },
};

export function applyMissAssist(
  chance: number,
  team: Team,
  difficulty: DifficultyId | undefined,
  policy: HitRandomPolicy = combatHitRandomConfig,
): number {
  const base = clampPercent(chance);
  if (team !== 'PLAYER' || !difficulty || base < policy.assistMinChance || base >= 100) return base;
  const spared = clamp(policy.missReduction[difficulty] ?? 0, 0, 1);
  return Math.max(base, Math.min(policy.assistMaxChance, base + (100 - base) * spared));
}

interface PrdTable {
  /** The chance grows by this with every try since the last hit. */
  readonly coefficient: number;
  /** Cumulative odds of how many misses a long-running stream has behind it. */
  readonly stationaryCdf: readonly number[];
}

const negligible = 1e-14;
const bisectionSteps = 48;
const prdTables = new Map<number, PrdTable>();

/** The odds of missing 0, 1, 2 … times in a row, down to the negligible. */
function missStreakOdds(coefficient: number): number[] {
  const odds = [1];
  for (let odd = 1; odd > negligible; odds.push(odd)) odd *= 1 - Math.min(1, coefficient * odds.length);
  return odds;
}

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

/**
 * The pseudo-random distribution whose long-run rate is `percent`: the chance starts low after a hit and climbs with each miss,
 * so that neither luck nor bad luck lasts long. Costs a search; each percentage is worked out once.
 */
export function prdCoefficient(percent: number): PrdTable {
  if (!(percent > 0 && percent < 100)) throw new Error('PRD requires a probability between 0 and 100');
  const known = prdTables.get(percent);
  if (known) return known;

  const rate = percent / 100;
  let [low, high] = [0, rate];
  for (let step = 0; step < bisectionSteps; step++) {
    const middle = (low + high) / 2;
    if (1 / sum(missStreakOdds(middle)) < rate) low = middle;
    else high = middle;
  }
  const coefficient = (low + high) / 2;

  let total = 0;
  const stationaryCdf = missStreakOdds(coefficient)
    .slice(0, -1)
    .map((odd) => (total += rate * odd));
  stationaryCdf[stationaryCdf.length - 1] = 1;

  const table = { coefficient, stationaryCdf };
  prdTables.set(percent, table);
  return table;
}

const noStatistics: HitStatistics = {
  checks: 0,
  hits: 0,
  baseExpectedHits: 0,
  adjustedExpectedHits: 0,
  conditionalExpectedHits: 0,
  currentMissStreak: 0,
  maxMissStreak: 0,
};

function countCheck(before: HitStatistics, check: HitCheck): HitStatistics {
  const currentMissStreak = check.isHit ? 0 : before.currentMissStreak + 1;
  return {
    checks: before.checks + 1,
    hits: before.hits + (check.isHit ? 1 : 0),
    baseExpectedHits: before.baseExpectedHits + check.baseChance / 100,
    adjustedExpectedHits: before.adjustedExpectedHits + check.adjustedChance / 100,
    conditionalExpectedHits: before.conditionalExpectedHits + check.effectiveChance / 100,
    currentMissStreak,
    maxMissStreak: Math.max(before.maxMissStreak, currentMissStreak),
  };
}

/** Maps a roll that missed onto the range above the shown chance. */
const missAsDefenseRoll = (roll: number, base: number, effective: number): number =>
  Math.min(100, Math.max(base + 1e-9, base + ((100 - base) * (roll - effective)) / (100 - effective)));

function draw(random: BattleRandom, label: string): number {
  const value = random(label);
  if (!(value >= 0 && value < 1)) throw new Error(`Invalid combat random value (${label}): ${value}`);
  return value;
}

/** Rolls all attacks of one battle. Its state is replaced, never edited, so a snapshot costs nothing. */
export class CombatHitRandom {
  #state: CombatHitRandomState;

  /** A saved state brings its own policy. */
  constructor(saved?: CombatHitRandomState | null, policy: HitRandomPolicy = combatHitRandomConfig) {
    if (saved && saved.version !== 1) throw new Error('Unsupported combat hit random state');
    this.#state = saved ?? { version: 1, policy, failures: {}, statistics: {} };
  }

  snapshot(): CombatHitRandomState {
    return this.#state;
  }

  roll(
    attacker: Pick<CombatUnit, 'id' | 'team'>,
    target: Pick<CombatUnit, 'id'>,
    chance: number,
    difficulty: DifficultyId | undefined,
    label: string,
    random: BattleRandom,
    streamLabel = 'attack',
  ): HitCheck {
    if (!Number.isFinite(chance)) throw new Error('Non-finite attack hit chance');
    const baseChance = clampPercent(chance);
    const adjustedChance = applyMissAssist(baseChance, attacker.team, difficulty, this.#state.policy);
    const streamKey = JSON.stringify([attacker.team, attacker.id, streamLabel, adjustedChance]);
    const bendsStreaks = this.#state.policy.prdEnabled && adjustedChance > 0 && adjustedChance < 100;

    const failuresBefore = bendsStreaks ? this.#failuresOf(streamKey, adjustedChance, label, random) : 0;
    const effectiveChance = bendsStreaks
      ? Math.min(100, prdCoefficient(adjustedChance).coefficient * (failuresBefore + 1) * 100)
      : adjustedChance;
    const roll = draw(random, label) * 100;
    const isHit = roll < effectiveChance;

    const check: HitCheck = {
      attackerId: attacker.id,
      targetId: target.id,
      team: attacker.team,
      label,
      baseChance,
      adjustedChance,
      effectiveChance,
      roll,
      isHit,
      defenseRoll: isHit ? 0 : missAsDefenseRoll(roll, baseChance, effectiveChance),
      failuresBefore,
      failuresAfter: isHit ? 0 : failuresBefore + 1,
      mode: bendsStreaks ? 'PRD' : 'INDEPENDENT',
      streamKey,
    };
    if (bendsStreaks) this.#setFailures(streamKey, check.failuresAfter);
    this.#count(check);
    return check;
  }

  /** A new stream starts as if it had long been running, else every unit's first attack would have too low a chance. */
  #failuresOf(streamKey: string, chance: number, label: string, random: BattleRandom): number {
    const known = this.#state.failures[streamKey];
    if (known !== undefined) return known;
    const place = draw(random, `${label}.prd.initial`);
    const failures = prdCoefficient(chance).stationaryCdf.findIndex((total) => total > place);
    this.#setFailures(streamKey, failures);
    return failures;
  }

  #setFailures(streamKey: string, failures: number): void {
    this.#state = { ...this.#state, failures: { ...this.#state.failures, [streamKey]: failures } };
  }

  #count(check: HitCheck): void {
    const { statistics } = this.#state;
    const key = JSON.stringify([check.team, check.attackerId, check.baseChance]);
    const counted = countCheck(statistics[key] ?? noStatistics, check);
    this.#state = { ...this.#state, statistics: { ...statistics, [key]: counted } };
  }
}

/** For chances other than attacks: stopping a mover, stuns, nets. */
export function rollPercentHit(chance: number, random: RandomSource = Math.random): { isHit: boolean; roll: number } {
  const roll = Math.floor(random() * 100) + 1;
  return { isHit: roll <= chance, roll };
}
