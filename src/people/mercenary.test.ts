/*
 * Checks the arithmetic on a person's numbers: average initiative, shifts of single stats,
 * accessory bonuses and the fatigue cost of gear. The cases start from `makeMercenary`, whose
 * maximum of 60 hit points underlies the expected values, and look at the returned copies. Most of
 * them sit at a limit, where a plain addition would give another result.
 */
import { describe, expect, it } from 'vitest';
import type { ItemInstance } from '../data/items/types';
import {
  applyStatDelta,
  defaultInitiative,
  getAccessoryStatBonus,
  setEquipmentAdjustFatigue,
  shiftStat,
  takeBackStat,
} from './mercenary';
import { makeMercenary } from './testPeople';

describe('initiative', () => {
  it('follows background and traits, but not an enemy’s background', () => {
    // Both records carry the same `background` text; the lookup goes by `backgroundId`, so the
    // text has no say in the result.
    expect(defaultInitiative(makeMercenary({ backgroundId: 'HUNTER', background: '猎户', traits: ['quick'] }))).toBe(130);
    expect(defaultInitiative(makeMercenary({ backgroundId: 'ENEMY_HUNTER', background: '猎户' }))).toBe(105);
  });
});

describe('shifting a stat', () => {
  it('moves hit points with their maximum, and kills nobody', () => {
    expect(shiftStat(makeMercenary({ hp: 40 }), 'maxHp', 10)).toMatchObject({ hp: 50, maxHp: 70 });
    expect(shiftStat(makeMercenary({ hp: 3 }), 'maxHp', -15)).toMatchObject({ hp: 1, maxHp: 45 });
    // 15 - 20 would be -5, but a maximum stops at 1, and the hit points follow it.
    expect(shiftStat(makeMercenary({ hp: 15, maxHp: 15 }), 'maxHp', -20)).toMatchObject({ hp: 1, maxHp: 1 });
    // The floor of 1 holds for the living only: somebody at 0 must not be revived by a shift.
    expect(shiftStat(makeMercenary({ hp: 0 }), 'maxHp', -5).hp).toBe(0);
  });

  it('takes a gain back without touching wounds', () => {
    expect(takeBackStat(makeMercenary({ hp: 40 }), 'maxHp', 10)).toMatchObject({ hp: 40, maxHp: 50 });
    expect(takeBackStat(makeMercenary({ hp: 58 }), 'maxHp', 10)).toMatchObject({ hp: 50, maxHp: 50 });
  });

  it('by `applyStatDelta` lowers no stat below 0, and doesn’t raise one that is lower already', () => {
    const defenseAfter = (meleeDefense: number, delta: number): number =>
      applyStatDelta(makeMercenary({ stats: { ...makeMercenary().stats, meleeDefense } }), 'meleeDefense', delta).stats
        .meleeDefense;
    // From 1, a loss of 2 is cut to 1. From -5 nothing is left to lose, so the loss becomes 0. A
    // gain is added in full: -5 + 2 = -3.
    expect([defenseAfter(1, -2), defenseAfter(-5, -2), defenseAfter(-5, 2)]).toEqual([0, -5, -3]);
  });
});

describe('gear', () => {
  const item = (facts: Partial<ItemInstance>): ItemInstance => facts as ItemInstance;

  it('counts an accessory only for the stat it names', () => {
    const wearing = (accessoryEffectType: string) =>
      getAccessoryStatBonus({
        equipment: { ...makeMercenary().equipment, accessory: item({ accessoryEffectType, accessoryEffectValue: 5 }) },
      });
    expect(wearing('RESOLVE')).toMatchObject({ resolve: 5, maxHp: 0 });
    expect(Object.values(wearing('LINE_OF_FIRE_BLOCK_CHANCE_MULT'))).toEqual([0, 0, 0, 0, 0, 0]);
  });

  it('gives back the fatigue that a lost shield cost, also in the base from which injuries are calculated', () => {
    const shield = item({ type: 'SHIELD', fatigueCost: 12 });
    const bare = makeMercenary().equipment;
    const bearer = { ...makeMercenary({ maxFatigue: 88, equipment: { ...bare, offHand: shield } }), injuryBaseMaxFatigue: 90 };
    const freed = setEquipmentAdjustFatigue(bearer, bare);
    expect(freed).toMatchObject({ maxFatigue: 100, injuryBaseMaxFatigue: 102 });
    // The way back costs 12 again: 100 - 12 = 88, and fatigue of 95 is cut to the new maximum.
    const burdened = setEquipmentAdjustFatigue({ ...freed, fatigue: 95 }, bearer.equipment);
    expect(burdened).toMatchObject({ maxFatigue: 88, fatigue: 88, injuryBaseMaxFatigue: 90 });
  });
});
