/*
 * Loads the weapon, armour, helmet, shield, net and accessory tables when the module is first
 * imported, and exports each as a list of templates. The tables share the columns in `gearColumns`
 * and some add their own. Each row then gets a fixed `type`, which decides the slot it fits, and a
 * `maxDurability` copied from its `durability`, so a template describes an undamaged piece.
 */
import { flag, number, optionalNumber, optionalText, readTable } from '../table/schema';
import { abilityIds, itemColumns, masteryClasses, rarity, weaponClass } from './fields';
import type { ItemTemplate } from './types';

/* Everything that can be worn or wielded. */

const gearColumns = { ...itemColumns, value: number(), weight: number(), durability: number(), rarity };

/**
 * `damage` repeats `dmgMin` and `dmgMax` as a pair, so a row with 30 and 45 carries [30, 45] as
 * well. A `combatClass` that reads as undefined falls back to `weaponClass`. The derived fields
 * stand after the spread because they must win over the row's own.
 */
export const weaponTemplates: readonly ItemTemplate[] = readTable('weapon_templates', {
  ...gearColumns,
  dmgMin: number(),
  dmgMax: number(),
  armorPen: number(),
  armorDmg: number(),
  shieldDamage: number(),
  fatigueCost: number(),
  range: number(1),
  hitChanceMod: number(),
  twoHanded: flag(),
  weaponClass,
  combatClass: weaponClass,
  attackApCost: optionalNumber(),
  attackFatCost: optionalNumber(),
  adjacentHitPenalty: optionalNumber(),
  preferredRange: optionalNumber(),
  weaponKind: optionalText(),
  masteryClasses,
  grantedAbilities: abilityIds,
  replaceBaseAbilities: flag(),
}).map((weapon) => ({
  ...weapon,
  type: 'WEAPON',
  maxDurability: weapon.durability,
  damage: [weapon.dmgMin, weapon.dmgMax],
  combatClass: weapon.combatClass ?? weapon.weaponClass,
}));

/**
 * Armour and helmets need exactly the same columns; shields burden the wearer through
 * `fatigueCost` instead.
 */
const wornColumns = { ...gearColumns, maxFatiguePenalty: number() };

export const armorTemplates: readonly ItemTemplate[] = readTable('armor_templates', wornColumns).map((armor) => ({
  ...armor,
  type: 'ARMOR',
  maxDurability: armor.durability,
}));

export const helmetTemplates: readonly ItemTemplate[] = readTable('helmet_templates', wornColumns).map((helmet) => ({
  ...helmet,
  type: 'HELMET',
  maxDurability: helmet.durability,
}));

export const shieldTemplates: readonly ItemTemplate[] = readTable('shield_templates', {
  ...gearColumns,
  defenseBonus: number(),
  rangedBonus: number(),
  fatigueCost: number(),
  grantedAbilities: abilityIds,
}).map((shield) => ({ ...shield, type: 'SHIELD', maxDurability: shield.durability }));

/**
 * `gearTypes` does not list NET, so `isEquipmentItem` is false for nets and lists of unlocked gear
 * by rarity leave them out.
 */
export const netTemplates: readonly ItemTemplate[] = readTable('net_templates', {
  ...gearColumns,
  fatigueCost: number(),
  marketChanceVillage: number(),
  marketChanceTown: number(),
  marketChanceCapital: number(),
  startingBackupWeaponId: optionalText(),
}).map((net) => ({ ...net, type: 'NET', maxDurability: net.durability }));

export const accessoryTemplates: readonly ItemTemplate[] = readTable('accessory_templates', {
  ...gearColumns,
  grantedAbilities: abilityIds,
  accessoryEffectType: optionalText(),
  accessoryEffectValue: number(),
}).map((accessory) => ({ ...accessory, type: 'ACCESSORY', maxDurability: accessory.durability }));
