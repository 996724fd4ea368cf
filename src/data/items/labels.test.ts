/*
 * Checks the label, slot and weapon-suitability helpers against real entries of the equipment
 * catalogue. The expected values therefore depend on the tables as well as on the code, and a
 * change to a listed item can break a case here.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from './catalogue';
import {
  canEquipInSlot,
  emptyEquipment,
  getWeaponClassLabel,
  getWeaponMasteryClasses,
  getWeaponTags,
  itemDisplayName,
  rarityDisplayName,
  rarityName,
  weaponClassLabel,
  weaponSuitsAiType,
} from './labels';

/**
 * The `!` only quiets the type checker: an id that is missing from the catalogue gives undefined,
 * and the test fails later, inside the helper.
 */
const gear = (id: string) => equipmentTemplatesById.get(id)!;

// The mace shows why two labels exist: '锤棒' in lists, '锤' on cards. The longhaft axe has two
// masteries but one class on its card.
it.each([
  ['w_longhaft_axe_1', ['axe', 'polearm'], '长柄双手', '斧', ['双手占位', '高体耗']],
  ['w_banner_warflag', ['polearm'], '长柄', '长柄', ['双手武器']],
  ['w_axe_6', ['axe'], '斧', '斧', ['双手武器']],
  ['w_mace_1', ['mace'], '锤棒', '锤', []],
])('%s is classed and labelled', (id, masteries, listLabel, cardLabel, tags) => {
  expect(getWeaponMasteryClasses(gear(id))).toEqual(masteries);
  expect(getWeaponClassLabel(gear(id))).toBe(listLabel);
  expect(weaponClassLabel(gear(id))).toBe(cardLabel);
  expect(getWeaponTags(gear(id))).toEqual(tags);
});

describe('what fits where', () => {
  const holding = (id: string) => ({ equipment: { ...emptyEquipment, mainHand: gear(id) } });
  // `w_axe_2` needs both hands, so it bars the shield from the off hand, yet it may go into the
  // main hand where another one is already held.
  it.each([
    ['s_round', 'offHand', 'w_sword_1', true],
    ['s_round', 'offHand', 'w_axe_2', false],
    ['w_axe_2', 'offHand', 'w_sword_1', false],
    ['w_axe_2', 'mainHand', 'w_axe_2', true],
    ['n_plain', 'offHand', 'w_sword_1', true],
    ['n_plain', 'mainHand', 'w_sword_1', false],
  ] as const)('%s in %s beside %s: %s', (id, slot, held, fits) => {
    expect(canEquipInSlot(gear(id), slot, holding(held))).toBe(fits);
  });
});

it.each([
  ['ARCHER', 'w_bow_1', true],
  ['ARCHER', 'w_throw_1', false],
  ['SKIRMISHER', 'w_sword_1', true],
  ['SKIRMISHER', 'w_unique_taie', false],
  ['BERSERKER', 'w_axe_6', false],
  ['TANK', 'w_axe_2', false],
  ['BANDIT', 'w_dagger_1', true],
  ['BEAST', 'w_dagger_1', false],
])('%s with %s: %s', (aiType, id, suits) => {
  expect(weaponSuitsAiType(aiType, gear(id))).toBe(suits);
});

it('names stacks, and rarity in both tongues', () => {
  // The cloth armour is turned into a MATERIAL because `stackCount` is ignored for other types.
  const iron = { ...gear('a_cloth'), type: 'MATERIAL', name: '生铁锭' } as const;
  expect(itemDisplayName({ ...iron, stackCount: 3 })).toBe('生铁锭 x3');
  expect(itemDisplayName({ ...iron, stackCount: 1 })).toBe('生铁锭');
  // Null counts as COMMON in both tongues, while an unknown word gives an empty string in one and
  // '凡品' in the other.
  expect([rarityName('EPIC'), rarityDisplayName('EPIC'), rarityName(null), rarityName('odd'), rarityDisplayName('odd')]).toEqual([
    '史诗',
    '珍品',
    '凡品',
    '',
    '凡品',
  ]);
});
