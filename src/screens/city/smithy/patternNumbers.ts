/*
 * Turns an item template into a list of labelled numbers, each with a tone that grades it. Every
 * reader looks at one property of the template and gives a finished entry or a falsy value, and
 * patternNumbers keeps the entries in the order of the readers. The grading tables and gradeOf
 * choose the tones, except for fatigue, where a lower number is better.
 */
import type { ItemTemplate, Rarity } from '../../../data/items/types';

interface PatternNumber {
  readonly label: string;
  readonly value: string;
  /** Tells how good it is, in the colours of rarity. */
  readonly tone: Rarity | 'BURDEN';
}

/**
 * Pairs must run from the highest threshold down, because gradeOf stops at the first one that the
 * amount reaches.
 */
type Grades = readonly (readonly [least: number, tone: Rarity])[];

const harm: Grades = [
  [90, 'LEGENDARY'],
  [70, 'EPIC'],
  [45, 'RARE'],
];
const piercing: Grades = [
  [40, 'LEGENDARY'],
  [30, 'EPIC'],
  [20, 'RARE'],
];
const breaking: Grades = [
  [180, 'LEGENDARY'],
  [130, 'EPIC'],
  [90, 'RARE'],
];
const guarding: Grades = [
  [25, 'LEGENDARY'],
  [18, 'RARE'],
];
const lasting: Grades = [
  [300, 'LEGENDARY'],
  [180, 'RARE'],
];
const reaching: Grades = [
  [6, 'LEGENDARY'],
  [4, 'RARE'],
];

/**
 * An amount equal to a threshold reaches it. With harm, 75 misses 90 but reaches 70, so it is
 * EPIC; 44 reaches none and is COMMON.
 */
const gradeOf = (amount: number, grades: Grades): Rarity => grades.find(([least]) => amount >= least)?.[1] ?? 'COMMON';

/** A low penalty is good. */
const burdenOf = (penalty: number): PatternNumber['tone'] => (penalty <= 10 ? 'RARE' : penalty <= 18 ? 'COMMON' : 'BURDEN');

type Reader = (pattern: ItemTemplate) => PatternNumber | false | undefined;

const ifSet = (amount: number | undefined, read: (amount: number) => PatternNumber) => amount !== undefined && read(amount);

/**
 * The share is a fraction, but the thresholds are whole percents: 0.3 becomes 30, which is EPIC in
 * piercing. A share of 0 still counts as set and shows 0%.
 */
const percent = (label: string, share: number | undefined, grades: Grades) =>
  ifSet(share && Math.round(share * 100), (amount) => ({ label, value: `${amount}%`, tone: gradeOf(amount, grades) }));

const bonus = (label: string, amount: number | undefined) =>
  ifSet(amount, (amount) => ({ label, value: `+${amount}`, tone: gradeOf(amount, guarding) }));

/**
 * Damage is graded by its rounded mean: 60 - 79 gives 69.5, so 70 and EPIC. A durability of 1 or
 * less gives no entry.
 */
const readers: readonly Reader[] = [
  ({ damage }) =>
    damage && {
      label: '伤害',
      value: damage.join(' - '),
      tone: gradeOf(Math.round((damage[0] + damage[1]) / 2), harm),
    },
  ({ armorPen }) => percent('穿甲', armorPen, piercing),
  ({ armorDmg }) => percent('破甲', armorDmg, breaking),
  ({ defenseBonus }) => bonus('近防', defenseBonus),
  ({ rangedBonus }) => bonus('远防', rangedBonus),
  ({ maxDurability }) =>
    maxDurability > 1 && { label: '耐久', value: String(maxDurability), tone: gradeOf(maxDurability, lasting) },
  ({ range }) => ifSet(range, (range) => ({ label: '距离', value: String(range), tone: gradeOf(range, reaching) })),
  ({ maxFatiguePenalty }) =>
    ifSet(maxFatiguePenalty, (penalty) => ({ label: '负重', value: `-${penalty}`, tone: burdenOf(penalty) })),
];

export const patternNumbers = (pattern: ItemTemplate): PatternNumber[] => readers.flatMap((read) => read(pattern) || []);
