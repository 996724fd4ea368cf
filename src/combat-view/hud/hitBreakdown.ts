import type { HitChanceBreakdown } from '../../combat/rules/hitChance';
import { number, readTable, text } from '../../data/table/schema';

/* How a chance to hit comes about, in the words of the panels. */

type Term = keyof HitChanceBreakdown;

/** `multiplier` is negative for what protects the target, since that lowers the attacker's chance. */
const terms = readTable('hit_modifier_labels', { key: text(), label: text(), multiplier: number(1) }, ['key']);

export interface HitBreakdownRow {
  readonly key: string;
  readonly label: string;
  /** What it does to the chance. */
  readonly value: number;
}

/** Without terms of 0, except the attacker's skill. */
export const hitBreakdownRows = (breakdown: HitChanceBreakdown): HitBreakdownRow[] =>
  terms
    .map(({ key, label, multiplier }) => ({ key, label, value: termOf(breakdown, key as Term) * multiplier }))
    .filter(({ key, value }) => value !== 0 || key === 'baseSkill');

/** The part of an ability's penalty that applies after the limits isn't in the sum: it has a note of its own. */
const termOf = (breakdown: HitChanceBreakdown, key: Term): number =>
  key === 'abilityHitPenalty' ? breakdown.abilityHitPenalty - breakdown.postClampHitPenalty : breakdown[key];

export interface HitNote {
  readonly label: string;
  readonly value: string;
}

/** What changed the plain sum, in the order in which it applied. */
export function hitNotes(breakdown: HitChanceBreakdown, obstructionBlockChance = 0): HitNote[] {
  const { rawFinal, cappedFinal, guaranteedFinal, postClampHitPenalty, final } = breakdown;
  const notes: readonly (readonly [applies: boolean, label: string, value: string])[] = [
    [rawFinal !== cappedFinal, rawFinal > cappedFinal ? '命中上限' : '命中下限', `${cappedFinal}%`],
    [cappedFinal !== guaranteedFinal, guaranteedFinal === 100 ? '目标必中' : '武器保底', `${guaranteedFinal}%`],
    [postClampHitPenalty > 0, '技能修正', `−${postClampHitPenalty} → ${final}%`],
    [
      obstructionBlockChance > 0,
      `火线遮挡 ${Math.round(obstructionBlockChance * 100)}%`,
      `${final}% → ${Math.round(final * (1 - obstructionBlockChance))}%`,
    ],
  ];
  return notes.filter(([applies]) => applies).map(([, label, value]) => ({ label, value }));
}
