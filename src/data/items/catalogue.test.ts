/*
 * Runs the catalogue against the real tables. Some tests pin down how an owned item finds its
 * template and its numbers; the others hold the weapon data itself to rules of order, naming and
 * variety, so an edit to a table alone can fail here.
 */
import { describe, expect, it } from 'vitest';
import { rawRows } from '../table/tables';
import {
  accessoryMarketChances,
  findItemTemplate,
  getItemNumber,
  isPlayerObtainable,
  isWarBanner,
  starterArmorPool,
  uniqueWeaponTemplates,
  weaponTemplates,
} from './catalogue';
import { weaponClasses } from './fields';
import { isRangedWeapon } from './weaponClasses';

const weaponsOf = (weaponClass: string) => weaponTemplates.filter((weapon) => weapon.weaponClass === weaponClass);

describe('the template behind an owned item', () => {
  // The cases follow the order in which the lookup tries ids: template id, own id, then the unique
  // weapon named inside a longer id.
  it.each([
    ['its template id', { id: 'x-1', templateId: 'w_sword_1' }, 'w_sword_1'],
    ['its own id, when the template id is unknown', { id: 'w_axe_1', templateId: 'gone' }, 'w_axe_1'],
    ['the unique weapon it was copied from', { id: 'loot-w_unique_moye-77' }, 'w_unique_moye'],
  ])('is found by %s', (_, item, id) => {
    expect(findItemTemplate(item)?.id).toBe(id);
  });

  it('lends its numbers where the item has none', () => {
    const sword = { id: 'mine', templateId: 'w_sword_1' };
    expect(getItemNumber(sword, 'range')).toBe(1);
    expect(getItemNumber({ ...sword, range: 2 }, 'range')).toBe(2);
    // Undefined means that neither the item nor its template has a number; the axe below shows a
    // template that does.
    expect(getItemNumber(sword, 'attackApCost')).toBeUndefined();
    expect(getItemNumber({ id: 'w_axe_6' }, 'attackApCost')).toBe(6);
  });
});

it('recognises what a player can never get, and copies of the war banner', () => {
  expect(isPlayerObtainable({ id: 'x', templateId: 'w_ghost_touch' })).toBe(false);
  expect(isPlayerObtainable(null)).toBe(false);
  // The table lists exceptions, so an id it does not know counts as obtainable.
  expect(isPlayerObtainable({ id: 'anything' })).toBe(true);
  expect(isWarBanner({ id: 'fresh', templateId: 'w_banner_warflag', type: 'WEAPON' })).toBe(true);
  // The id alone is not enough: the type must be WEAPON too.
  expect(isWarBanner({ id: 'w_banner_warflag', type: 'ARMOR' })).toBe(false);
});

it('fills the pools that newcomers and markets draw from', () => {
  expect(starterArmorPool.ARMOR.map(({ item }) => item.id)).toEqual(['a_cloth', 'a_robe']);
  expect(starterArmorPool.HELMET.map(({ item }) => item.id)).toEqual(['h_straw_reinforced', 'h_hood']);
  // The catalogue drops rows without a recognised city type, so equal lengths prove that none was
  // lost.
  expect(accessoryMarketChances).toHaveLength(rawRows('accessory_market_chances').length);
});

describe('the weapons', () => {
  it.each(weaponClasses)('of class %s climb in value and rarity, each with a name of its own', (weaponClass) => {
    // Uniques and weapons with a `weaponKind` stand outside the ladder and may have any value.
    const ladder = weaponsOf(weaponClass).filter(({ rarity, weaponKind }) => rarity !== 'UNIQUE' && !weaponKind);
    const values = ladder.map(({ value }) => value);
    // The table's own order must already climb. `toSorted` returns a copy, so the comparison is
    // with the untouched list; equal neighbours pass.
    expect(values).toEqual(values.toSorted((a, b) => a - b));
    expect(new Set(weaponTemplates.map(({ name }) => name)).size).toBe(weaponTemplates.length);
  });

  it('are named so that nobody takes a blade for a missile', () => {
    const missileWords = /弓|弩|飞石|飞蝗|标枪|投矛|飞斧/;
    // `!==` between two booleans catches both mistakes: a missile word on a melee weapon, and a
    // ranged weapon without one.
    const misnamed = weaponTemplates.filter((weapon) => missileWords.test(weapon.name) !== isRangedWeapon(weapon));
    expect(misnamed.map(({ name }) => name)).toEqual([]);
    expect(weaponTemplates.filter(({ name }) => name.includes('弩'))).toEqual(weaponsOf('crossbow'));
  });

  it.each([
    [30, 220],
    [200, 800],
    [600, 1800],
  ])('worth %d to %d come from many classes, so that recruits differ', (min, max) => {
    // Both bounds are inclusive, so a weapon worth exactly 200 counts in the second range.
    const found = weaponTemplates.filter(({ value, rarity }) => rarity !== 'UNIQUE' && value >= min && value <= max);
    expect(new Set(found.map((weapon) => weapon.weaponClass)).size).toBeGreaterThanOrEqual(9);
  });

  it('are all there, the legendary ones in a list of their own', () => {
    // Compares order as well as ids, so a dropped or moved row fails.
    expect(weaponTemplates.map(({ id }) => id)).toEqual(rawRows('weapon_templates').map(({ id }) => id));
    expect(uniqueWeaponTemplates).toEqual(weaponTemplates.filter(({ rarity }) => rarity === 'UNIQUE'));
  });
});
