import { signedNumber } from '../data/numbers';
import { levelUpStatKeys } from '../people/mercenary';
import type { RollKey } from '../people/types';

/* The records in which traits, gear, perks and injuries tell how they change a member's stats. */

export interface StatAdjustment {
  readonly label: string;
  readonly value: number;
}

export interface StatSummaryEntry {
  readonly id: string;
  readonly name: string;
  readonly type: 'trait' | 'equipment' | 'perk';
  readonly timing: '已计入基础值' | '战斗中生效' | '条件生效';
  readonly details: readonly string[];
  /** The picture of an injury. */
  readonly iconId?: string;
}

export const statLabels: Readonly<Record<RollKey, string>> = {
  hp: '生命',
  fatigue: '体力',
  resolve: '胆识',
  initiative: '先手',
  meleeSkill: '近战命中',
  rangedSkill: '远程命中',
  meleeDefense: '近战防御',
  rangedDefense: '远程防御',
};

export type StatChanges = Partial<Record<RollKey, number>>;

export const describeChanges = (changes: StatChanges): string[] =>
  levelUpStatKeys.filter((key) => changes[key]).map((key) => `${statLabels[key]} ${signedNumber(changes[key]!)}`);

/** One thing that changes stats, or would under a condition. */
export interface StatSource {
  readonly label?: string;
  readonly changes?: StatChanges;
  readonly entry?: StatSummaryEntry;
}
