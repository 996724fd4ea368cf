import type { ItemInstance } from '../../data/items/types';
import { percentText } from '../../data/texts';

type Stat = readonly [label: string, value: string | number];
type Reader = (item: ItemInstance) => readonly [label: string, value: string | number | false | null | undefined];

const wearAndHarm: readonly Reader[] = [
  ({ damage }) => ['基础杀伤', damage?.join(' - ')],
  ({ armorPen }) => ['穿甲能力', armorPen && percentText(armorPen)],
  ({ armorDmg }) => ['破甲效率', armorDmg && percentText(armorDmg)],
  ({ durability, maxDurability }) => ['护甲耐久', maxDurability > 1 && `${durability} / ${maxDurability}`],
  ({ type, fatigueCost }) => [type === 'SHIELD' ? '最大体力' : '体力消耗', fatigueCost && `-${fatigueCost}`],
  ({ maxFatiguePenalty }) => ['负重惩罚', maxFatiguePenalty && `-${maxFatiguePenalty}`],
  ({ defenseBonus }) => ['近战防御', defenseBonus && `+${defenseBonus}`],
  ({ rangedBonus }) => ['远程防御', rangedBonus && `+${rangedBonus}`],
];

const attack: readonly Reader[] = [
  ({ range }) => ['攻击距离', range],
  ({ attackApCost }) => ['攻击 AP', attackApCost],
  ({ attackFatCost }) => ['攻击耗疲', attackFatCost],
];

const read = (readers: readonly Reader[], item: ItemInstance): Stat[] =>
  readers.flatMap((reader) => {
    const [label, value] = reader(item);
    return value ? [[label, value] as const] : [];
  });

/** What an item does in battle, as lines. Values that are missing or 0 have none. */
export const itemStats = (item: ItemInstance): Stat[] => read(wearAndHarm, item);
/** The range of a weapon's attacks, and their costs if the weapon has costs of its own. */
export const attackStats = (item: ItemInstance): Stat[] => read(attack, item);
