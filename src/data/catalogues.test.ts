/*
 * Checks the game's tables against each other, so that a bad edit to the data fails here. Raw
 * cells are compared with the catalogues built from the tables: ids must exist, texts must be
 * present and distinct, and trait descriptions must agree with their numbers. The last test looks
 * at the shape of each table's text.
 */
import { describe, expect, it } from 'vitest';
import { abilitiesById } from './abilities';
import { backgroundsById } from './backgrounds';
import { aiBehaviorConfigs, creatureConfigs } from './creatures';
import { difficultySettings } from './difficulty';
import { equipmentTemplatesById } from './items/catalogue';
import { legendaryHeroes } from './names';
import { perkGroupsById, perksById } from './perks';
import { rawRows, tableNames, tableText } from './table/tables';
import { traitsById, type TraitModifiers } from './traits';

/**
 * A cell may hold several ids: 'a,b' gives two. Empty cells and the word 'null' mean no reference
 * and are dropped.
 */
const cellsOf = (table: string, column: string): string[] =>
  rawRows(table).flatMap((row) => (row[column] ?? '').split(',').filter((id) => id !== '' && id !== 'null'));

/** Perk effects also hold what all weapon masteries share. */
const perkEffectOwners = new Set([...perksById.keys(), 'weapon_mastery']);

it.each<[table: string, column: string, known: { has(id: string): boolean }]>([
  ['perk_groups', 'basePerkId', perksById],
  ['perk_groups', 'advancedPerkId', perksById],
  ['perk_groups', 'legacyBasePerkId', perksById],
  ['perk_effects', 'perkId', perkEffectOwners],
  ['borrowable_perk_priorities', 'perkId', perksById],
  ['background_perk_groups', 'backgroundId', backgroundsById],
  ['background_perk_groups', 'primaryGroupId', perkGroupsById],
  ['background_perk_groups', 'secondaryGroupId', perkGroupsById],
  ['backgrounds', 'preferredTraits', traitsById],
  ['enemy_backgrounds', 'preferredTraits', traitsById],
  ['legendary_recruits', 'bgKey', backgroundsById],
  ['legendary_recruits', 'traits', traitsById],
  ['legendary_recruits', 'startingWeaponId', equipmentTemplatesById],
  ['creature_configs', 'grantedAbilities', abilitiesById],
  ['weapon_templates', 'grantedAbilities', abilitiesById],
  ['shield_templates', 'grantedAbilities', abilitiesById],
  ['accessory_templates', 'grantedAbilities', abilitiesById],
  ['creature_configs', 'packAuraTargetAiConfigs', creatureConfigs],
  ['ai_behavior_configs', 'aiConfig', creatureConfigs],
  ['ai_behavior_configs', 'charmAbilityId', abilitiesById],
  ['ai_behavior_configs', 'hexAbilityId', abilitiesById],
  ['ai_behavior_configs', 'leapAbilityId', abilitiesById],
  ['difficulty_display_lines', 'difficulty', new Set(Object.keys(difficultySettings))],
])('%s names in %s only what exists', (table, column, known) => {
  const named = cellsOf(table, column);
  // An unknown column reads as empty cells, so without this line a misspelt name would pass with
  // nothing checked.
  expect(named).not.toHaveLength(0);
  expect(named.filter((id) => !known.has(id))).toEqual([]);
});

it('opens two different groups of perks to every recruit', () => {
  const rows = rawRows('background_perk_groups');
  // Comparing sets works both ways: a background without a row fails, and so does a row for an
  // unknown background.
  expect(new Set(rows.map((row) => row.backgroundId))).toEqual(new Set(backgroundsById.keys()));
  expect(rows.filter((row) => row.primaryGroupId === row.secondaryGroupId)).toEqual([]);
});

it('has a behaviour tree for every boss and its followers', () => {
  const trees = [...aiBehaviorConfigs.values()].map(({ behaviorTree }) => behaviorTree);
  expect(trees).not.toContain('');
});

describe('texts', () => {
  it.each([
    ['perks', 'description'],
    ['perk_groups', 'purpose'],
    ['backgrounds', 'desc'],
    ['traits', 'description'],
    ['abilities', 'description'],
    ['legendary_recruits', 'story'],
    ['creature_configs', 'weaponDesc'],
    ['difficulties', 'desc'],
  ])('%s: each row has a %s of its own', (table, column) => {
    const texts = rawRows(table).map((row) => row[column]);
    // Only the ASCII comma is refused; the full-width one used in Chinese text passes.
    expect(texts.filter((text) => !text || text.includes(','))).toEqual([]);
    expect(new Set(texts).size).toBe(texts.length);
  });

  // The order matters: the real modifiers are listed in this order and compared with the
  // description from left to right.
  const modifierLabels: Record<string, keyof TraitModifiers> = {
    生命: 'hpMod',
    体力: 'fatigueMod',
    胆识: 'resolveMod',
    近战命中: 'meleeSkillMod',
    远程命中: 'rangedSkillMod',
    近战防御: 'meleeDefMod',
    远程防御: 'rangedDefMod',
    先手: 'initMod',
  };

  it.each([...traitsById.values()])('the description of $id names its real modifiers', (trait) => {
    // '生命+5' becomes ['hpMod', 5]. The label is the whole run of Han characters before the sign,
    // so a word joined to it makes the label unknown and the test fails.
    const promised = [...trait.description.matchAll(/(\p{Script=Han}+)([+-]\d+)/gu)].map(([, label, value]) => [
      modifierLabels[label!],
      Number(value),
    ]);
    // Modifiers of zero are left out, so a description must not mention them.
    const kept = Object.values(modifierLabels)
      .filter((modifier) => trait[modifier] !== 0)
      .map((modifier) => [modifier, trait[modifier]]);
    expect(promised).toEqual(kept);
  });

  it('gives no common man the name of a legend', () => {
    const names = (category: string) =>
      rawRows('names')
        .filter((row) => row.category === category)
        .map((row) => row.name!);
    const given = names('MALE_NAME');
    // Builds each surname with each male given name, since a clash shows only in the joined name.
    const common = new Set(names('SURNAME').flatMap((surname) => given.map((name) => surname + name)));
    expect(legendaryHeroes.filter(({ name }) => common.has(name))).toEqual([]);
  });
});

it.each(tableNames)('%s has no row with more cells than columns', (table) => {
  const width = (line: string) => line.split('|').length;
  const [header = '', ...lines] = tableText(table).trim().split('\n');
  // Shorter rows pass; one separator too many fails.
  expect(lines.filter((line) => width(line) > width(header))).toEqual([]);
});
