/*
 * Defines the order of the morale states, their display values and their effects in battle. The
 * effects are read from a table once, when the module loads, and matched to the states by their
 * Chinese labels. The index functions turn a state into its place in the order and back.
 */
import { clamp } from '../../data/numbers';
import { flag, number, readTable, text } from '../../data/table/schema';
import type { MoraleState } from '../../people/types';

/** From best to worst; a state's place is its morale index. */
export const moraleLevels: readonly MoraleState[] = ['CONFIDENT', 'STEADY', 'WAVERING', 'BREAKING', 'FLEEING'];

/**
 * More than display text: the `status` column must hold exactly these words, or the state falls
 * back to `neutral`.
 */
export const moraleLabels: Readonly<Record<MoraleState, string>> = {
  CONFIDENT: '自信',
  STEADY: '稳定',
  WAVERING: '动摇',
  BREAKING: '崩溃',
  FLEEING: '逃跑',
};

export const moraleColors: Readonly<Record<MoraleState, string>> = {
  CONFIDENT: '#22c55e',
  STEADY: '#94a3b8',
  WAVERING: '#eab308',
  BREAKING: '#f97316',
  FLEEING: '#ef4444',
};

export const moraleEmoji: Readonly<Record<MoraleState, string>> = {
  CONFIDENT: '😤',
  STEADY: '😐',
  WAVERING: '😰',
  BREAKING: '😱',
  FLEEING: '🏃',
};

export interface MoraleEffects {
  readonly hitChanceMod: number;
  readonly damageMod: number;
  readonly defenseMod: number;
  readonly skipActionChance: number;
  readonly isControllable: boolean;
}

const rows = readTable('morale_states', {
  status: text(),
  hitChanceMod: number(),
  damageMod: number(),
  defenseMod: number(),
  skipActionChance: number(),
  isControllable: flag(true),
});

const neutral: MoraleEffects = { hitChanceMod: 0, damageMod: 0, defenseMod: 0, skipActionChance: 0, isControllable: true };

/**
 * Built from `moraleLevels`, so each state gets an entry. Of several rows with the same status the
 * first counts.
 */
const moraleStateEffects: Readonly<Record<MoraleState, MoraleEffects>> = Object.fromEntries(
  moraleLevels.map((state) => [state, rows.find((row) => row.status === moraleLabels[state]) ?? neutral]),
) as Record<MoraleState, MoraleEffects>;

export const getMoraleEffects = (state: MoraleState): MoraleEffects => moraleStateEffects[state] ?? neutral;

/** −1 for what is no morale state. */
export const getMoraleIndex = (state: MoraleState): number => moraleLevels.indexOf(state);
/**
 * Places outside the list end at the nearest state: 7 gives FLEEING, and −1 gives CONFIDENT.
 */
export const moraleFromIndex = (index: number): MoraleState => moraleLevels[clamp(index, 0, moraleLevels.length - 1)]!;
