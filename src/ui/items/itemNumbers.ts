/*
 * Turns an item into the labelled, coloured numbers of its detail card. A table of readers is run
 * in order, and a reader that finds nothing to say adds no line. Adding a number to the card means
 * adding a reader at the right place.
 */
import type { ItemInstance } from '../../data/items/types';
import { percentText } from '../../data/texts';

/** What a number means. Its colour depends on that. */
export type NumberTone = 'harm' | 'pierce' | 'break' | 'gain' | 'loss' | 'toil' | 'plain';

export interface ItemNumber {
  /**
   * Empty for the note on two-handed weapons. The card uses it as React key, so labels must differ
   * within one item.
   */
  readonly label: string;
  readonly value: string;
  readonly tone: NumberTone;
}

const line = (label: string, value: string, tone: NumberTone = 'plain'): ItemNumber => ({ label, value, tone });

/**
 * The leading space is part of the text: food with an effect of 5 reads " 粮食 +5", an unlisted kind
 * " +5".
 */
const supplies: Readonly<Record<string, string>> = { FOOD: ' 粮食', MEDICINE: ' 医药', REPAIR_KIT: ' 修甲材料' };

type Reader = (item: ItemInstance) => ItemNumber | undefined;

/** One reader for each number that an item can have, in the order of the card. */
const readers: readonly Reader[] = [
  ({ damage }) => damage && line('基础杀伤：', damage.join('-'), 'harm'),
  ({ armorPen }) => ifSet(armorPen, (value) => line('穿甲能力：', percentText(value), 'pierce')),
  ({ armorDmg }) => ifSet(armorDmg, (value) => line('破甲效率：', percentText(value), 'break')),
  ({ hitChanceMod }) =>
    ifSet(hitChanceMod, (value) => line('命中修正：', `${value >= 0 ? '+' : ''}${value}%`, value >= 0 ? 'gain' : 'loss')),
  ({ range }) => ifSet(range, (value) => line('攻击距离：', String(value))),
  ({ defenseBonus }) => ifSet(defenseBonus, (value) => line('近战防御：', `+${value}`, 'gain')),
  ({ rangedBonus }) => ifSet(rangedBonus, (value) => line('远程防御：', `+${value}`, 'gain')),
  ({ durability, maxDurability }) =>
    maxDurability > 1 ? ifSet(durability, (value) => line('耐久：', `${value}/${maxDurability}`)) : undefined,
  ({ maxFatiguePenalty }) => ifSet(maxFatiguePenalty, (value) => line('负重惩罚：', `-${value}`, 'loss')),
  ({ fatigueCost, type }) =>
    ifSet(fatigueCost, (value) =>
      type === 'SHIELD' ? line('最大体力：', `-${value}`, 'toil') : line('技能体耗：', `+${value}`, 'toil'),
    ),
  ({ twoHanded }) => (twoHanded ? line('', '双手武器（占用副手）', 'break') : undefined),
  ({ type, subType = '', effectValue }) =>
    type === 'CONSUMABLE' ? ifSet(effectValue, (value) => line('效果：', `${supplies[subType] ?? ''} +${value}`)) : undefined,
];

/**
 * Tests for missing values and not for falsy ones, so a hit modifier of 0 still gives the line
 * "+0%". It may stand below the readers, as they call it only once the module has loaded.
 */
const ifSet = (value: number | null | undefined, read: (value: number) => ItemNumber): ItemNumber | undefined =>
  value === undefined || value === null ? undefined : read(value);

/**
 * `flatMap` drops the empty arrays that stand in for missing numbers and keeps the order of the
 * readers.
 */
export const itemNumbers = (item: ItemInstance): ItemNumber[] => readers.flatMap((read) => read(item) ?? []);
