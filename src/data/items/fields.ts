/*
 * Defines the closed word lists and the column readers that several item tables share. A list such
 * as `rarityOrder` serves both as data for other modules and, through `optionalChoice`, as the
 * rule for what a table cell may hold.
 */
import { parseAbilityIdList, parseMasteryClasses } from '../table/cells';
import { cell, text, type Field } from '../table/schema';
import type { ItemType, Rarity, WeaponClass } from './types';

/* Columns that several item tables share. */

export const rarityOrder: readonly Rarity[] = ['COMMON', 'UNCOMMON', 'RARE', 'EPIC', 'LEGENDARY', 'UNIQUE'];

/**
 * The match is exact, case included: 'EPIC' is found in `rarityOrder`, while 'epic' reads as
 * undefined and is not accepted. `read` itself does not throw on an unknown word.
 */
export const optionalChoice = <T extends string>(words: readonly T[]): Field<T | undefined> => ({
  read: (cell) => words.find((word) => word === cell),
  accepts: (cell) => words.some((word) => word === cell),
});

export const rarity = optionalChoice(rarityOrder);

/** Arms and armour: what enemies drop, smiths forge and melt down, and the player locks. */
export const gearTypes: readonly ItemType[] = ['WEAPON', 'ARMOR', 'HELMET', 'SHIELD'];
export const gearType = optionalChoice(gearTypes);

/**
 * A class added to the `WeaponClass` type must be added here too, or its cells read as undefined.
 */
export const weaponClasses: readonly WeaponClass[] = [
  'sword',
  'axe',
  'mace',
  'flail',
  'cleaver',
  'spear',
  'polearm',
  'dagger',
  'bow',
  'crossbow',
  'throw',
  'hammer',
];

export const weaponClass = optionalChoice(weaponClasses);
export const masteryClasses = cell((value) => parseMasteryClasses(value) as WeaponClass[] | undefined);
export const abilityIds = cell(parseAbilityIdList);

export const cityTypes = ['VILLAGE', 'TOWN', 'CAPITAL'] as const;
export const cityType = optionalChoice(cityTypes);

export const itemColumns = { id: text(), name: text(), description: text() };
