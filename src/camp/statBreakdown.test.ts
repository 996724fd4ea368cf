/*
 * Checks what the breakdown says about traits, gear, perks and injuries, both in the numbers it
 * adds and in the texts it lists. Members start from makeMercenary and get just the sources that a
 * case is about. sumOf totals the adjustments of one stat, and entryOf finds a summary entry by
 * its id, so a test can tell a source that counts from one that is merely listed.
 */
import { describe, expect, it } from 'vitest';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { emptyEquipment } from '../data/items/labels';
import type { Equipment, ItemInstance } from '../data/items/types';
import { traitsById } from '../data/traits';
import { makeMercenary } from '../people/testPeople';
import type { Mercenary, RollKey } from '../people/types';
import { buildStatBreakdown, sumAdjustments } from './statBreakdown';

const cloth: ItemInstance = equipmentTemplatesById.get('a_cloth')!;
/**
 * The cost and the bonuses are set here, so that the numbers expected below don't depend on the
 * catalogue.
 */
const shield: ItemInstance = {
  ...equipmentTemplatesById.get('s_round')!,
  name: '圆盾',
  fatigueCost: 6,
  defenseBonus: 10,
  rangedBonus: 12,
};
/**
 * `own` is spread last, so an `equipment` in it would replace the whole set built here.
 */
const wearing = (equipment: Partial<Equipment>, own: Partial<Mercenary> = {}) =>
  makeMercenary({ equipment: { ...emptyEquipment, ...equipment }, ...own });
const sumOf = (member: Mercenary, key: RollKey) => sumAdjustments(buildStatBreakdown(member).statAdjustments[key]);
const entryOf = (member: Mercenary, id: string) => buildStatBreakdown(member).summaryEntries.find((entry) => entry.id === id);

it('is empty for a member without traits, gear and perks', () => {
  const { statAdjustments, summaryEntries } = buildStatBreakdown(makeMercenary());
  expect([Object.values(statAdjustments).flat(), summaryEntries]).toEqual([[], []]);
});

it('lists traits without counting them twice', () => {
  // Two traits are needed, because the total is listed only from two on. Both raise hit points,
  // yet the sum below stays 0, as the stored stats already contain them.
  const [first, second] = [...traitsById.values()].filter(({ hpMod }) => hpMod > 0);
  const member = makeMercenary({ traits: [first!.id, second!.id] });
  expect(sumOf(member, 'hp')).toBe(0);
  expect(entryOf(member, `trait-${first!.id}`)).toMatchObject({ name: first!.name, timing: '已计入基础值' });
  expect(entryOf(member, 'trait-total')?.name).toBe('特质合计');
});

describe('gear', () => {
  it('costs stamina by its weight, and a shield defends until it breaks', () => {
    // The 10 of the armour and the 4 of the helmet come out as one line of -14, while the shield's
    // 6 has a line of its own.
    const armor = { ...cloth, maxFatiguePenalty: 10 };
    const member = wearing({ armor, helmet: { ...cloth, type: 'HELMET', maxFatiguePenalty: 4 }, offHand: shield });
    expect(buildStatBreakdown(member).statAdjustments).toMatchObject({
      fatigue: [
        { label: '护甲负重', value: -14 },
        { label: '圆盾', value: -6 },
      ],
      meleeDefense: [{ label: '圆盾', value: 10 }],
      rangedDefense: [{ label: '圆盾', value: 12 }],
    });
    expect(entryOf(member, 'equipment-fatigue-penalty')?.details).toEqual(['体力 -14']);
    // A shield with durability 0 is still carried, so its 6 stamina stay lost, but its defence is
    // gone.
    const broken = wearing({ offHand: { ...shield, durability: 0 } });
    expect([sumOf(broken, 'fatigue'), sumOf(broken, 'meleeDefense')]).toEqual([-6, 0]);
  });

  it('counts gems up to their cap, and says what is lost', () => {
    // Three gems of 14 make 42. With 40 in effect, 2 are reported as lost.
    const gem = { id: 'g', gemId: 'gem_max_hp', qualityId: 'FLAWLESS', value: 14 } as const;
    const member = wearing({ armor: { ...cloth, socketCount: 3, socketedGems: [gem, gem, gem] } });
    expect(sumOf(member, 'hp')).toBe(40);
    expect(entryOf(member, 'equipment-gems')?.details[0]).toMatch('+40（超出累计生效上限 2 点不生效）');
  });
});

describe('perks', () => {
  it('show their gain, or its condition', () => {
    const stats = { ...makeMercenary().stats, initiative: 100 };
    const fresh = makeMercenary({ perks: ['dodge', 'lone_wolf'], stats });
    // Both sums come to 15 at initiative 100, while the gain of lone_wolf depends on allies nearby
    // and appears only as text.
    expect([sumOf(fresh, 'meleeDefense'), sumOf(fresh, 'rangedDefense')]).toEqual([15, 15]);
    expect(entryOf(fresh, 'perk-lone-wolf')).toMatchObject({
      timing: '条件生效',
      details: ['周围 3 格内无盟友时，近战命中/远程命中/近战防御/远程防御 +15%'],
    });
    // So much fatigue brings the effective initiative down to 0. The gain disappears, but the
    // entry stays and tells why.
    const spent = { ...fresh, fatigue: 100 };
    expect(sumOf(spent, 'meleeDefense')).toBe(0);
    expect(entryOf(spent, 'perk-dodge')?.details).toEqual(['按当前有效先手转化近防/远防，当前有效先手 0']);
  });

  it('that ease the weight of armour don’t add up', () => {
    const member = wearing({ armor: { ...cloth, maxFatiguePenalty: 20 } }, { perks: ['bg_labor_load'] });
    // The armour keeps its full -20 and the perk gives 3 back in a separate adjustment, which
    // leaves -17. With both perks the sum is -14, so 6 come back in all.
    expect(buildStatBreakdown(member).statAdjustments.fatigue.map(({ value }) => value)).toEqual([-20, 3]);
    expect(sumOf({ ...member, perks: ['bg_labor_load', 'brawny'] }, 'fatigue')).toBe(-14);
  });
});

it('applies injuries after all other sources', () => {
  // The 4.2 days that remain are shown as 4.5, since they are rounded up to half days.
  const wound = {
    instanceId: 'i',
    templateId: 'temp_arm_trauma',
    initialRecoveryDays: 9,
    remainingRecoveryDays: 4.2,
    inflictedDay: 1,
  };
  const hurt = makeMercenary({ temporaryInjuries: [wound] });
  const { statAdjustments, summaryEntries } = buildStatBreakdown(hurt);
  expect(statAdjustments.meleeSkill).toEqual([{ label: '临时伤势', value: expect.any(Number) }]);
  expect(sumAdjustments(statAdjustments.meleeSkill)).toBeLessThan(0);
  // No injury lowers hit points here, as they have no multiplier.
  expect(statAdjustments.hp).toEqual([]);
  expect(summaryEntries[0]).toMatchObject({ iconId: 'temp_arm_trauma', details: [expect.any(String), '预计还需 4.5 天'] });
  // The defence is below 0 before the injury. The change is then 0, and an adjustment of 0 isn't
  // listed.
  const exposed = {
    ...hurt,
    stats: { ...hurt.stats, meleeDefense: -3 },
    temporaryInjuries: [{ ...wound, templateId: 'temp_deep_cut' }],
  };
  expect(buildStatBreakdown(exposed).statAdjustments.meleeDefense).toEqual([]);
});
