import { describe, expect, it } from 'vitest';
import type { DamageResult } from '../damage/calculateDamage';
import { fighter, gear } from '../testBattle';
import { formatAttackLog, formatDamageRollDetail, formatHitChanceDetail, formatRollDetail } from './attackTexts';
import { getArmorPen, getDamageTag, getsOneHandedNoShieldBonus, rollBaseDamage } from './damageRolls';
import { isTwoHandedMelee } from './equipmentEffects';

it('a weapon deals each of its damages with equal odds; fists 5 to 15', () => {
  const weapon = gear('w_sword_1', { damage: [10, 20], armorPen: 0 });
  expect([0, 0.999].map((luck) => rollBaseDamage(weapon, () => luck).value)).toEqual([10, 20]);
  expect(rollBaseDamage(null, () => 0.5)).toEqual({ value: 10, min: 5, max: 15 });
  expect([getArmorPen(weapon), getArmorPen(null)]).toEqual([0, 0.3]);
});

it('the damage bonus for a free hand needs a one-handed melee weapon and no intact shield', () => {
  const holding = (main: string | null, off: ReturnType<typeof gear> | null) =>
    getsOneHandedNoShieldBonus(fighter({ equipment: { mainHand: main ? gear(main) : null, offHand: off } }));
  const shield = gear('s_buckler');
  expect([
    holding('w_sword_1', null),
    holding('w_sword_1', gear('n_plain')),
    holding('w_sword_1', { ...shield, durability: 0 }),
    holding('w_sword_1', shield),
    holding('w_axe_2', null),
    holding('w_throw_1', null),
    holding(null, null),
  ]).toEqual([true, true, true, false, false, false, false]);
  expect([gear('w_axe_2'), gear('w_bow_1')].map(isTwoHandedMelee)).toEqual([true, false]);
});

it.each([
  ['w_spear_1', undefined, 'PIERCE'],
  ['w_spear_1', 'bite', 'CUT'],
  ['w_spear_1', 'SLASH', 'PIERCE'],
  [null, undefined, 'BLUNT'],
])('%s with %s leaves a wound of kind %s', (weapon, ability, tag) => {
  expect(getDamageTag(fighter({ equipment: { mainHand: weapon ? gear(weapon) : null } }), ability)).toBe(tag);
});

describe('the log', () => {
  const blow: DamageResult = {
    hitLocation: 'HEAD',
    armorType: 'HELMET',
    baseDamage: 12,
    baseDamageRoll: 12,
    baseDamageRange: [10, 20],
    hitLocationRoll: 7,
    hitLocationThreshold: 25,
    armorDamageDealt: 4,
    oldArmorDurability: 4,
    newArmorDurability: 0,
    armorDestroyed: true,
    armorDirectDamageMitigated: 2,
    hpDamageDealt: 7,
    totalEffectiveDamage: 11,
    isCritical: false,
    willKill: true,
  };

  it('names the part that was hit, and the losses', () => {
    expect(formatAttackLog('甲', '乙', '剑', '劈砍', blow)).toBe(
      '甲 使用 剑施展劈砍，命中乙的头部，头盔耐久 -4（击穿），生命 -7（护甲抵消 2），目标被击杀',
    );
    expect(formatDamageRollDetail(blow)).toBe('〔伤害骰12/10-20·部位骰7/25〕');
  });

  it('tells what a gate lost', () => {
    const { hitLocationRoll: _, hitLocationThreshold: __, ...unlocated } = blow;
    const strike = { ...unlocated, isStructureDamage: true, structureDamageMult: 0.1, hpDamageDealt: 12 };
    expect(formatAttackLog('甲', '城门', '剑', '劈砍', strike)).toBe('甲 使用 剑施展劈砍，命中城门，造成 12 点结构伤害');
    expect(formatDamageRollDetail(strike)).toBe('〔伤害骰12/10-20·结构10%〕');
  });

  it('names no head or body of a ram', () => {
    const strike: DamageResult = { ...blow, hitLocation: 'BODY', isWithoutParts: true, armorType: null, willKill: false };
    expect(formatAttackLog('甲', '攻城车', '剑', '劈砍', strike)).toBe('甲 使用 剑施展劈砍，命中攻城车，生命 -7（护甲抵消 2）');
  });

  it('rounds chances', () => {
    expect([68.456, 70].map((baseChance) => formatHitChanceDetail({ baseChance }))).toEqual(['〔命中68.46%〕', '〔命中70%〕']);
    expect(formatRollDetail('击晕率', 75, 42)).toBe('〔击晕75%·骰42〕');
    expect(formatRollDetail('截停', 37.5, 80)).toBe('〔截停38%·骰80〕');
  });
});
