/*
 * Checks the rolling of affixes, their upkeep on unique items across loads, and the choice of who
 * may get such items. Most expectations state limits that hold for any draw, such as counts, tags
 * and ranges. Where a piece must be left alone, `toBe` asks for the very same object and not just
 * an equal one.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from '../data/items/catalogue';
import type { ItemInstance } from '../data/items/types';
import { createSeededRandom } from '../data/random';
import { affixPoolForRule, affixRulesByItemType, migrateForgedAffixValues, rollAffixesWithGuarantee } from './affixes';
import {
  applyEnemyLootAffixes,
  ensureEnemyLootAffixes,
  ensureLegendaryCampAffixes,
  instantiateUniqueDrop,
  isLegendaryCampAffixCurrent,
  rollMarketUniqueItems,
  uniqueItemCandidates,
} from './uniqueItems';

const gear = (id: string, changes: Partial<ItemInstance> = {}): ItemInstance => ({
  ...equipmentTemplatesById.get(id)!,
  ...changes,
});
const weaponRule = affixRulesByItemType.get('WEAPON')!;
/**
 * Shared by the tests, so a draw added in one of them shifts the numbers that later ones get.
 */
const random = createSeededRandom(7);
const idsOf = (affixes: readonly { readonly id: string }[]) => affixes.map(({ id }) => id);

describe('a roll of affixes', () => {
  it('gives the guaranteed number even when every chance fails, and none twice', () => {
    for (let round = 0; round < 50; round++) {
      // With a chance of 0 only the guarantee can bring affixes, and the set would shrink if one
      // came twice.
      const affixes = rollAffixesWithGuarantee(weaponRule, 4, random, 0);
      expect(new Set(idsOf(affixes)).size).toBe(4);
    }
    expect(rollAffixesWithGuarantee(weaponRule, 0, () => 0.5, 0)).toEqual([]);
  });

  it('stays within the tags and the values of its rule', () => {
    const pool = affixPoolForRule(weaponRule);
    expect(pool).toHaveLength(9);
    // Nine affixes from a pool of nine must give each of them once. The ids are sorted because the
    // order is left to the draw.
    const weak = { affixCount: 9, affixTags: weaponRule.affixTags, valueMultiplier: 0.1 };
    const affixes = rollAffixesWithGuarantee(weak, 9, random);
    expect(idsOf(affixes).toSorted()).toEqual(idsOf(pool).toSorted());
    // Even at a multiplier of 0.1 no value may fall below 1.
    expect(affixes.every(({ value }) => value >= 1 && value <= 5)).toBe(true);
  });
});

it('forged affixes follow their blueprint once', () => {
  const affix = { id: 'crit_rate', name: '', value: 9, valueType: 'percent' } as const;
  const old = gear('w_sword_3', { forgedFromBlueprintId: 'bp_pofeng_jian', affixes: [affix] });
  const mended = migrateForgedAffixValues(old);
  expect(mended.affixes?.[0]?.value).toBe(8);
  // The second pass finds nothing to do and hands back the same object.
  expect(migrateForgedAffixValues(mended)).toBe(mended);
});

describe('affixes of unique items', () => {
  // Made while the tests are being collected, so it takes the first draws from `random`, before
  // any test runs.
  const champions = instantiateUniqueDrop(equipmentTemplatesById.get('w_unique_moye')!, 'champion-1-w_unique_moye', random);

  it('come with the piece and stay when it is looted', () => {
    expect(isLegendaryCampAffixCurrent(champions, weaponRule)).toBe(true);
    expect(champions.socketCount).toBeGreaterThan(0);
    // The new id starts like that of ordinary loot. The stored source still marks the piece as a
    // camp treasure, and the affixes it already has rule out another roll.
    const looted = { ...champions, id: `loot-${champions.id}` };
    expect(applyEnemyLootAffixes(looted, random)).toBe(looted);
    expect(ensureLegendaryCampAffixes(looted)).toBe(looted);
  });

  it('of an older rule are rolled anew, the same on every load', () => {
    // The main affix alone would make the piece out of date, since a current one may not have any.
    const old = { ...champions, legendaryAffixRuleVersion: 1, mainAffix: champions.affixes![0]! };
    const loaded = ensureLegendaryCampAffixes(old);
    expect(isLegendaryCampAffixCurrent(loaded, weaponRule)).toBe(true);
    // Both calls make a new object, so they can only be equal, which shows that the seed is the
    // same each time.
    expect(ensureLegendaryCampAffixes(old)).toEqual(loaded);
  });

  it('of old loot are given once', () => {
    // No source is stored here; the prefix of the id is all that marks it as loot.
    const loot = gear('w_smith_unique_sword_1', { id: 'loot-sword-1' });
    const loaded = ensureEnemyLootAffixes(loot);
    expect(loaded).toMatchObject({ affixSource: 'ENEMY_LOOT', enemyLootAffixRuleVersion: 1 });
    expect(loaded.affixes!.length).toBeGreaterThan(0);
    expect(ensureEnemyLootAffixes(loaded)).toBe(loaded);
    // The same template under another id is not loot and gets nothing.
    expect(ensureEnemyLootAffixes({ ...loot, id: 'bought-1' }).affixes).toBeUndefined();
  });
});

describe('who gets unique items', () => {
  it('an archer only what he can shoot or wear', () => {
    const ids = uniqueItemCandidates('CHAMPION', 'ARCHER').map(({ template }) => template.id);
    // The order is that of the rule table.
    expect(ids).toEqual(['w_unique_yangyouji', 'w_unique_liannu', 'h_unique_lacquer_face']);
  });

  it('a market, rarely, and a village never', () => {
    // A draw of 0 would pass any chance above zero, so the village must have none.
    expect(rollMarketUniqueItems('VILLAGE', () => 0)).toEqual([]);
    expect(rollMarketUniqueItems('TOWN', () => 0.02)).toEqual([]);
    // The list must hold exactly one piece, with the price from its rule.
    expect(rollMarketUniqueItems('CAPITAL', () => 0.01)).toMatchObject([{ rarity: 'UNIQUE', marketBaseBuyPrice: 30000 }]);
  });
});
