/*
 * Checks the material tables against the item and gem catalogues, then the rolls that read them.
 * Constant random sources make each roll predictable: 0 passes any positive chance and takes the
 * smallest count, while higher values probe where a chance ends. Several expected results come
 * from the tables, so editing the data can change them.
 */
import { describe, expect, it, test } from 'vitest';
import { gemMaterialsById } from '../../crafting/gems';
import { materialItemsById } from '../../data/items/catalogue';
import { makeParty } from '../../people/testPeople';
import { foe } from '../testBattle';
import {
  addGemMaterials,
  bossMaterialDrops,
  gemMaterialPoolFor,
  gemMaterialPools,
  gemMaterialPoolSelectors,
  materialDropsByAiType,
  rollEnemyMaterialDrops,
  rollGemMaterialRewards,
  rollMaterialDropByAiType,
} from './materialDrops';

test('every material that a table promises exists', () => {
  const promised = [...materialDropsByAiType.values(), bossMaterialDrops].flat().map(({ materialId }) => materialId);
  expect(promised.filter((id) => !materialItemsById.has(id))).toEqual([]);
  // A selector that names an unknown pool gets an empty list, which fails the length check below.
  const pools = gemMaterialPoolSelectors.map(({ poolId }) => gemMaterialPools.get(poolId) ?? []);
  expect(pools.every((pool) => pool.length > 0 && pool.every(({ materialId }) => gemMaterialsById.has(materialId)))).toBe(true);
});

describe('materials', () => {
  it('come one stack an enemy, and none from ghosts', () => {
    // The same 0.5 serves for the chance, the choice by weight and the size of the stack.
    expect(rollMaterialDropByAiType('BEAST', () => 0.5)).toMatchObject({ templateId: 'tanned_hide', stackCount: 3 });
    expect(rollMaterialDropByAiType('BEAST', () => 0.96)).toBeNull();
    // Even a roll of 0 gives nothing, because this type has no rows.
    expect(rollMaterialDropByAiType('GHOST', () => 0)).toBeNull();
  });

  it('of a boss are his own, or those that bosses share', () => {
    const from = (...ids: string[]) => rollEnemyMaterialDrops(ids, () => 0).map((item) => [item.templateId, item.stackCount]);
    // One matching id is enough to replace the shared rows; the other id has no rows and is
    // ignored.
    expect(from('BOSS_QIONGQI', 'MORALE_IMMUNE')).toEqual([['qiongqi_wing_bone', 1]]);
    // No row names this boss, so the shared ones apply, each with its own roll and in table order.
    expect(from('BOSS_JINGKE').map(([id]) => id)).toEqual([
      'meteor_iron',
      'forged_iron',
      'steel_ingot',
      'beast_sinew',
      'fire_flint',
    ]);
  });
});

describe('gem materials', () => {
  it('depend on the kind of enemy', () => {
    // The wolf matches by config and by type, and the config wins.
    expect([
      gemMaterialPoolFor(foe({ aiType: 'BEAST', aiConfig: ['BEAST_WOLF'] })),
      gemMaterialPoolFor(foe({ aiType: 'BEAST' })),
      gemMaterialPoolFor(foe()),
    ]).toEqual(['GEM_POOL_WOLF', 'GEM_POOL_BEAST', 'GEM_POOL_BANDIT']);
  });

  it('always drop from a boss, seldom from others, and never from enemies who escaped', () => {
    const boss = { isDead: true, isBossUnit: true };
    const rewards = (...fallen: object[]) =>
      rollGemMaterialRewards(
        fallen.map((own) => foe(own)),
        () => 0.2,
      );
    // A roll of 0.2 is under the chance for bosses but not under that for others, so two bosses
    // give one piece each and the third enemy none.
    expect(rewards(boss, boss, { isDead: true })).toEqual({ gem_mat_turquoise: 2 });
    expect(rewards({ ...boss, hasEscaped: true }, { hasEscaped: true })).toEqual({});
  });

  it('are added to the party’s counters, except unknown ones', () => {
    const party = makeParty({ gemMaterialCounts: { gem_mat_amber: 2 } });
    expect(addGemMaterials(party, { gem_mat_amber: 3, mud: 9 }).gemMaterialCounts).toEqual({ gem_mat_amber: 5 });
    // `toBe` asks for the same object, so adding nothing must not create a new party.
    expect(addGemMaterials(party, {})).toBe(party);
  });
});
