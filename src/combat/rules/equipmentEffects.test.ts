import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from '../../data/items/catalogue';
import { uniqueWeaponSkills } from '../../data/items/uniqueWeapons';
import { rawRows } from '../../data/table/tables';
import { fighter, gear } from '../testBattle';
import {
  formatAffixValue,
  getPartyGoldBonusPct,
  getShieldBlockEffect,
  getUniqueItemEffect,
  getUnitAffixTotals,
  resolveUniqueWeaponId,
  twoHandedDamageTakenMultiplier,
} from './equipmentEffects';

const affix = (id: string, value: number) => ({ id, name: id, value, valueType: 'percent' as const });

describe('affixes', () => {
  it('add up over worn gear; the bag and unknown affixes count for nothing', () => {
    const totals = getUnitAffixTotals(
      fighter({
        equipment: {
          mainHand: gear('w_sword_1', { mainAffix: affix('crit_rate', 5), affixes: [affix('forgotten', 9)] }),
          helmet: gear('h_cap', { affixes: [affix('crit_rate', 3), affix('attack_speed', -10)] }),
        },
        bag: [gear('w_axe_1', { mainAffix: affix('crit_rate', 50) }), null, null, null],
      }),
    );
    expect(totals).toMatchObject({ critRatePct: 8, attackSpeedPct: -10, goldBonusPct: 0 });
  });

  it('show their sign and unit', () => {
    expect(formatAffixValue({ value: 5, valueType: 'percent' })).toBe('+5%');
    expect(formatAffixValue({ value: 0, valueType: 'flat' })).toBe('+0');
    expect(formatAffixValue({ value: -3, valueType: 'flat' })).toBe('-3');
  });

  it('of the fallen raise the gold that is found too, and their gear is read from the roster', () => {
    const greedy = { equipment: { armor: gear('a_cloth', { mainAffix: affix('gold_bonus', 10) }) } };
    const fallen = fighter({ id: 'fallen', isDead: true });
    expect(getPartyGoldBonusPct([fallen, fighter(greedy)], [fighter({ id: 'fallen', ...greedy })])).toBe(20);
  });
});

it('the heart-guard jade protects only those who fight with both hands on a melee weapon', () => {
  const withJade = (weapon: string) => fighter({ equipment: { mainHand: gear(weapon), accessory: gear('a_heartguard_jade') } });
  expect(['w_sword_1', 'w_axe_2', 'w_bow_1'].map((weapon) => twoHandedDamageTakenMultiplier(withJade(weapon)))).toEqual([
    1, 0.9, 1,
  ]);
});

describe('unique pieces', () => {
  it('with an effect are all in the catalogue', () => {
    const named = [...uniqueWeaponSkills.keys(), ...rawRows('unique_equipment_effects').map((row) => row.equipmentId!)];
    expect(named.filter((id) => !equipmentTemplatesById.has(id))).toEqual([]);
  });

  it('are recognised by the id of any copy, or else by their name', () => {
    expect(resolveUniqueWeaponId('loot-w_unique_moye-17')).toBe('w_unique_moye');
    expect(resolveUniqueWeaponId({ id: 'w_unique_liannu-inventory-1' })).toBe('w_unique_liannu');
    expect(resolveUniqueWeaponId({ id: 'x', templateId: 'gone', name: '影刺' })).toBe('w_unique_moye');
    expect(resolveUniqueWeaponId('w_unique_forgotten')).toBeNull();
  });

  it('have the effect that the tables give them', () => {
    const bearer = fighter({ equipment: { offHand: gear('s_unique_xuanwu') } });
    expect(getShieldBlockEffect(bearer)).toMatchObject({ shieldBlockDamageMultiplier: 0.8, shieldBlockDurationTurns: 2 });
    expect(getShieldBlockEffect(fighter({ equipment: { offHand: gear('s_tower') } }))).toBeNull();
    expect(getUniqueItemEffect(gear('w_unique_ganjiang'))?.name).toBe('焚剑');
  });
});
