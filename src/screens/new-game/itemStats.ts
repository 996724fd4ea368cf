/*
 * Turns an item into pairs of label and value for display. Each reader picks one property and
 * gives undefined where it doesn't apply. `itemStats` runs the readers in the order of their table
 * and drops those pairs, so that order is also the order of the result.
 */
import type { ItemInstance } from '../../data/items/types';

const percent = (fraction: number): string => `${Math.round(fraction * 100)}%`;

type Reader = (item: ItemInstance) => readonly [label: string, value: string | number | undefined];

/** What a thing does in a fight, line by line; what it lacks has no line. */
const readers: readonly Reader[] = [
  ({ damage }) => ['基础杀伤', damage?.join(' - ')],
  ({ armorPen }) => ['穿甲能力', armorPen === undefined ? undefined : percent(armorPen)],
  ({ armorDmg }) => ['破甲效率', armorDmg === undefined ? undefined : percent(armorDmg)],
  ({ durability, maxDurability }) => ['护甲耐久', maxDurability > 1 ? `${durability} / ${maxDurability}` : undefined],
  ({ type, fatigueCost }) => [type === 'SHIELD' ? '最大体力' : '体力消耗', signed('-', fatigueCost)],
  ({ maxFatiguePenalty }) => ['负重惩罚', signed('-', maxFatiguePenalty)],
  ({ defenseBonus }) => ['近战防御', signed('+', defenseBonus)],
  ({ rangedBonus }) => ['远程防御', signed('+', rangedBonus)],
  ({ range }) => ['攻击距离', range],
  ({ attackApCost }) => ['攻击 AP', attackApCost],
  ({ attackFatCost }) => ['攻击耗疲', attackFatCost],
];

/**
 * Only undefined counts as lacking: 0 with the sign '+' still gives "+0" and so keeps its line.
 */
const signed = (sign: string, value: number | undefined): string | undefined =>
  value === undefined ? undefined : `${sign}${value}`;

export const itemStats = (item: ItemInstance): (readonly [label: string, value: string | number])[] =>
  readers.flatMap((read) => {
    const [label, value] = read(item);
    // flatMap joins the returned arrays, so an empty one removes the line without leaving a gap.
    return value === undefined ? [] : [[label, value] as const];
  });
