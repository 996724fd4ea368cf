/*
 * Turns the numbers of an item into labelled bars. Each gauge reads the fields it needs and yields
 * either a measure or false; itemMeasures collects the measures in the order of the gauges, and
 * Measure draws one of them.
 */
import type { CSSProperties } from 'react';
import { percentText } from '../../../data/texts';
import type { ItemInstance } from '../../../data/items/types';
import { clamp, signedNumber } from '../../../data/numbers';

interface ItemMeasure {
  /**
   * Also used as the React key by the item's sheet, so no two measures of one item may share it.
   */
  readonly label: string;
  readonly value: string;
  /** How much of the bar is filled, from 0 to 1. */
  readonly share: number;
  /**
   * Passed on as data-tone for the styles; without a tone the attribute is absent.
   */
  readonly tone?: 'good' | 'bad' | 'helmet' | 'armour' | 'stamina';
}

/**
 * False means that the item gets no such bar. This covers more than missing fields: a range of 1
 * or a maximum durability of 1 gives no bar either.
 */
type Gauge = (item: ItemInstance) => ItemMeasure | false;

/** One bar for each number that an item has. The divisors are high values of their kind, at which the bar is full. */
const gauges: readonly Gauge[] = [
  ({ damage }) => damage !== undefined && { label: '杀伤力', value: damage.join('-'), share: (damage[0] + damage[1]) / 2 / 90 },
  ({ armorPen = 0 }) => armorPen > 0 && { label: '穿甲能力', value: percentText(armorPen), share: armorPen },
  ({ armorDmg = 0 }) => armorDmg > 0 && { label: '破甲效率', value: percentText(armorDmg), share: armorDmg / 2 },
  ({ durability, maxDurability, type }) =>
    durability > 0 &&
    maxDurability > 1 && {
      label: '护甲耐久',
      value: `${durability} / ${maxDurability}`,
      share: durability / maxDurability,
      tone: type === 'HELMET' ? 'helmet' : type === 'ARMOR' ? 'armour' : undefined,
    },
  ({ defenseBonus = 0 }) => defenseBonus > 0 && { label: '近战防御', value: `+${defenseBonus}`, share: defenseBonus / 30 },
  ({ rangedBonus = 0 }) => rangedBonus > 0 && { label: '远程防御', value: `+${rangedBonus}`, share: rangedBonus / 35 },
  ({ fatigueCost = 0, type }) =>
    fatigueCost > 0 && {
      label: type === 'SHIELD' ? '最大体力' : '体力消耗',
      value: `-${fatigueCost}`,
      share: fatigueCost / 22,
      tone: 'stamina',
    },
  ({ maxFatiguePenalty = 0 }) =>
    maxFatiguePenalty > 0 && { label: '负重惩罚', value: `-${maxFatiguePenalty}`, share: maxFatiguePenalty / 34 },
  ({ hitChanceMod = 0 }) =>
    hitChanceMod !== 0 && {
      label: '命中修正',
      value: `${signedNumber(hitChanceMod)}%`,
      share: Math.abs(hitChanceMod) / 20,
      tone: hitChanceMod > 0 ? 'good' : 'bad',
    },
  ({ range = 0 }) => range > 1 && { label: '攻击距离', value: `${range} 格`, share: range / 6 },
];

/**
 * flatMap drops the empty arrays that replace false, so only real measures remain.
 */
export const itemMeasures = (item: ItemInstance): ItemMeasure[] => gauges.flatMap((gauge) => gauge(item) || []);

/**
 * Gauges may return a share above 1, so it is clamped here. Damage of 30-50 averages 40 and fills
 * 40 / 90, about 0.44; damage of 80-120 gives 1.11 and is drawn as a full bar. The cast is needed
 * because CSSProperties does not know the custom property `--v`.
 */
export const Measure = ({ label, value, share, tone }: ItemMeasure) => (
  <div className="stat-bar" data-tone={tone} style={{ '--v': clamp(share, 0, 1) } as CSSProperties}>
    <div className="line">
      <span className="label">{label}</span>
      <b className="num end">{value}</b>
    </div>
    <span className="track" />
  </div>
);
