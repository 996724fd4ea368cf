/*
 * Guards the raw item tables against broken references, duplicate ids and names, and descriptions
 * that other readers would split. It works on the rows as text, before any schema fills in
 * defaults, so a gap in the data can't hide behind a fallback. Bad entries are mostly collected
 * into a list and compared with an empty one, so a failure prints the offending ids.
 */
import { describe, expect, it } from 'vitest';
import { cityTypes } from '../data/items/fields';
import { rawRows } from '../data/table/tables';

/* Every id that an item table names must exist in the table that owns it. */

const idsOf = (table: string, column = 'id'): string[] => rawRows(table).map((row) => row[column]!);

/**
 * The six equipment tables count as one pool, so a reference to gear may point into any of them.
 */
const gear = ['weapon', 'armor', 'helmet', 'shield', 'net', 'accessory'].flatMap((kind) => idsOf(`${kind}_templates`));
const materials = idsOf('crafting_materials');
const gemMaterials = idsOf('gem_materials', 'materialId');
const gems = idsOf('gem_definitions', 'gemId');
const abilities = idsOf('abilities');
/**
 * Several affixes may share a tag. Repeats do no harm, since the list is only searched.
 */
const affixTags = idsOf('affix_definitions', 'tag');
const goods = [...idsOf('trade_goods'), ...idsOf('consumable_templates')];
const creatures = idsOf('creature_configs', 'aiConfig');

/**
 * Each entry names a table, the column that refers to something, and the ids allowed there. A new
 * column that holds ids is unchecked until it gets an entry here.
 */
const references: readonly (readonly [table: string, column: string, known: readonly string[]])[] = [
  ['weapon_templates', 'grantedAbilities', abilities],
  ['shield_templates', 'grantedAbilities', abilities],
  ['accessory_templates', 'grantedAbilities', abilities],
  ['net_templates', 'startingBackupWeaponId', gear],
  ['starting_armor_pool', 'itemId', gear],
  ['accessory_market_chances', 'itemId', gear],
  ['unique_item_rules', 'itemId', gear],
  ['unique_weapon_skills', 'weaponId', gear],
  ['unique_equipment_effects', 'equipmentId', gear],
  ['blueprints', 'baseTemplateId', gear],
  ['blueprints', 'materialReq', materials],
  ['blueprints', 'affixTags', affixTags],
  ['blueprint_market_rules', 'blueprintId', idsOf('blueprints')],
  ['unique_affix_rules', 'affixTags', affixTags],
  ['unique_affix_rules', 'reforgeMaterialId', materials],
  ['material_drops', 'materialId', materials],
  ['boss_material_drops', 'materialId', materials],
  ['boss_material_drops', 'aiConfig', creatures],
  ['material_market_offers', 'materialId', materials],
  ['gem_recipes', 'materialA', gemMaterials],
  ['gem_recipes', 'materialB', gemMaterials],
  ['gem_recipes', 'gemId', gems],
  ['gem_values', 'gemId', gems],
  ['gem_slot_rules', 'gemId', gems],
  ['gem_material_pools', 'materialId', gemMaterials],
  ['gem_material_pool_selectors', 'poolId', idsOf('gem_material_pools', 'poolId')],
  ['biome_trade_supply', 'goodId', goods],
  ['backgrounds', 'preferredCityTypes', cityTypes],
  ['gm_material_grant_kit', 'materialId', [...materials, ...gemMaterials]],
  ['gm_gem_grant_kit', 'gemId', gems],
  ['gm_gem_grant_kit', 'qualityId', idsOf('gem_qualities', 'qualityId')],
];

it.each(references)('%s names only known ids in %s', (table, column, known) => {
  const rows = rawRows(table);
  // Handles single ids, lists and lists with amounts alike: `iron:3, wood:2` gives `iron` and
  // `wood`, and a plain id passes through whole. A missing cell becomes an empty string.
  const named = rows.flatMap((row) => (row[column] ?? '').split(',')).map((id) => id.split(':')[0]!.trim());
  // Without this, an empty table would pass, as it names no wrong ids.
  expect(rows.length).toBeGreaterThan(0);
  // Empty cells are allowed, since a reference may be optional.
  expect(named.filter((id) => id !== '' && !known.includes(id))).toEqual([]);
});

describe('all that can be owned', () => {
  const tables = [
    ...['weapon', 'armor', 'helmet', 'shield', 'net', 'accessory', 'consumable'].map((kind) => `${kind}_templates`),
    'trade_goods',
    'crafting_materials',
    'blueprints',
  ];
  // All ten tables go into one list, so an id or name has to be unique across them and not just
  // within its own table.
  const rows = tables.flatMap(rawRows);

  it('has an id and a name of its own', () => {
    expect(new Set(rows.map(({ id }) => id)).size).toBe(rows.length);
    expect(new Set(rows.map(({ name }) => name)).size).toBe(rows.length);
  });

  it('is described, in text that no reader takes for a list', () => {
    // Commas and bars separate list entries, so a description may hold neither; the full-width
    // Chinese comma is a different character and passes. The length must be 4 to 60.
    const wrong = rows.filter(({ description }) => !description || !/^[^,|]{4,60}$/.test(description));
    expect(wrong.map(({ id }) => id)).toEqual([]);
  });

  it('says the number that an accessory gives', () => {
    // Only values from 1 upwards are checked. A fraction such as 0.1 is skipped, and so is an
    // empty or missing cell, which becomes 0 or NaN.
    const flat = rawRows('accessory_templates').filter((row) => Number(row.accessoryEffectValue) >= 1);
    // The cell is compared as text: a value of 5 needs 增加5点 in the description, exactly as the
    // table writes the number.
    expect(flat.filter((row) => !row.description!.includes(`增加${row.accessoryEffectValue}点`))).toEqual([]);
    // Makes sure that the filter above found something to check.
    expect(flat.length).toBeGreaterThan(0);
  });
});
