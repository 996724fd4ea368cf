/*
 * Turns item facts into the Chinese words that the player reads, and decides which item fits which
 * equipment slot. The functions read the item they are given and change nothing. Weapon classes
 * come from `weaponClasses`, which is exported again here so that callers need one import.
 */
import { stackCount } from './stacks';
import type { Bag, Equipment, EquipmentSlot, ItemFacts, ItemInstance, ItemType, WeaponClass } from './types';
import { getWeaponClass, isLonghaftWeapon } from './weaponClasses';

export * from './weaponClasses';

/**
 * The order matters: `itemsOfMember` goes through the slots in this order. A slot missing here
 * would be skipped by searches and dropped when `changeItemOnMember` rebuilds a member's
 * equipment.
 */
export const equipmentSlotKeys: readonly EquipmentSlot[] = ['mainHand', 'offHand', 'armor', 'helmet', 'ammo', 'accessory'];

export const equipmentSlotLabels: Readonly<Record<EquipmentSlot, string>> = {
  mainHand: '主手',
  offHand: '副手',
  armor: '身甲',
  helmet: '头盔',
  ammo: '弹药',
  accessory: '饰品',
};

export const emptyEquipment: Equipment = {
  mainHand: null,
  offHand: null,
  armor: null,
  helmet: null,
  ammo: null,
  accessory: null,
};
export const emptyBag: Bag = [null, null, null, null];

/**
 * The off hand takes shields and nets but no weapons, so nobody wields two weapons.
 */
const typesOfSlot: Readonly<Record<EquipmentSlot, readonly ItemType[]>> = {
  mainHand: ['WEAPON'],
  offHand: ['SHIELD', 'NET'],
  armor: ['ARMOR'],
  helmet: ['HELMET'],
  ammo: ['AMMO'],
  accessory: ['ACCESSORY'],
};

interface Wearer {
  readonly equipment: Equipment;
}

/**
 * Without a member, only the item itself is judged. A two-handed piece blocks the off hand whether
 * it is the item or already in the main hand. The reverse is not refused here: a two-handed axe
 * fits the main hand even while a shield is held, so the caller must deal with the off hand.
 */
export function canEquipInSlot(item: Partial<ItemFacts>, slot: EquipmentSlot, member?: Wearer | null): boolean {
  const needsBothHands = item.twoHanded === true || member?.equipment.mainHand?.twoHanded === true;
  if (slot === 'offHand' && needsBothHands) return false;
  return item.type !== undefined && typesOfSlot[slot].includes(item.type);
}

const cardClassLabels: Readonly<Record<WeaponClass, string>> = {
  sword: '剑',
  axe: '斧',
  mace: '锤',
  flail: '连枷',
  cleaver: '刀',
  spear: '矛',
  polearm: '长柄',
  dagger: '匕首',
  bow: '弓',
  crossbow: '弩',
  throw: '投掷',
  hammer: '重锤',
};

/** As item cards and the smithy name it. */
export function weaponClassLabel(item: Partial<ItemFacts>): string | undefined {
  const weaponClass = getWeaponClass(item);
  return weaponClass && (cardClassLabels[weaponClass] ?? weaponClass);
}

/** As market and loot lists name it, where a mace must not read like a hammer. */
export function getWeaponClassLabel(item: Partial<ItemFacts>): string | undefined {
  if (item.type !== 'WEAPON') return undefined;
  // This must come before the class lookup: a longhaft axe would otherwise be listed simply as
  // '斧'.
  if (isLonghaftWeapon(item)) return '长柄双手';
  return getWeaponClass(item) === 'mace' ? '锤棒' : weaponClassLabel(item);
}

/**
 * The limit is inclusive: a weapon with `attackFatCost` 18 is tagged as tiring, one with 17 is
 * not, and a missing cost counts as 0.
 */
const TIRING_ATTACK = 18;

export function getWeaponTags(item: Partial<ItemFacts>): string[] {
  if (item.type !== 'WEAPON') return [];
  // Longhaft weapons get both tags whatever their own `twoHanded` and `attackFatCost` say.
  if (isLonghaftWeapon(item)) return ['双手占位', '高体耗'];
  return [...(item.twoHanded ? ['双手武器'] : []), ...((item.attackFatCost ?? 0) >= TIRING_ATTACK ? ['高体耗'] : [])];
}

const typeLabels: Readonly<Record<string, string>> = {
  WEAPON: '兵器',
  ARMOR: '甲胄',
  HELMET: '头盔',
  SHIELD: '盾牌',
  NET: '网具',
  CONSUMABLE: '消耗',
  AMMO: '弹药',
  ACCESSORY: '饰品',
  TRADE_GOOD: '货物',
  MATERIAL: '材料',
  BLUEPRINT: '图谱',
  CAPTIVE: '俘虏',
};

/**
 * A type without a label is shown as its raw word.
 */
export const itemTypeLabel = (type: string): string => typeLabels[type] ?? type;

export function itemDisplayName(item: ItemInstance): string {
  if (item.type === 'CAPTIVE' && item.captive) return `俘虏-${item.captive.character.name}`;
  const count = stackCount(item);
  // A single piece gets no count, so a stack of 1 reads like any other item.
  return count > 1 ? `${item.name} x${count}` : item.name;
}

/** Cards and the new game speak of rarity one way, the smithy another; a few words mean different ranks in the two. */
const cardRarities: Readonly<Record<string, string>> = {
  COMMON: '凡品',
  UNCOMMON: '良品',
  RARE: '珍品',
  EPIC: '史诗',
  LEGENDARY: '传说',
  UNIQUE: '传世',
};

/**
 * '珍品' is RARE on cards but EPIC here, and '传世' is UNIQUE on cards but LEGENDARY here, so the two
 * tables cannot be merged.
 */
const smithyRarities: Readonly<Record<string, string>> = {
  COMMON: '凡品',
  UNCOMMON: '良品',
  RARE: '精品',
  EPIC: '珍品',
  LEGENDARY: '传世',
  UNIQUE: '红装',
};

/**
 * `||` makes an empty string count as COMMON, just as null does.
 */
export const rarityName = (rarity: string | null | undefined): string => cardRarities[rarity || 'COMMON'] ?? '';
export const rarityDisplayName = (rarity: string | null | undefined): string => smithyRarities[rarity || 'COMMON'] ?? '凡品';
