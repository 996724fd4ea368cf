/*
 * Pins down which abilities a unit gets from its hands, bag, perks and monster kind, and then what
 * using them costs and how far they reach. Most tests build a small fighter, read the ids from
 * `getUnitAbilities` and compare them, often including their order. The price tests look up an
 * ability in that same list first and hand it to the cost functions together with the unit, so a
 * missing ability breaks them as well.
 */
import { describe, expect, it } from 'vitest';
import type { Ability } from '../../data/abilities';
import { fighter, foe, gear } from '../testBattle';
import { abilityRange, getAbilityApCost, getAbilityFatigueCost, getPathMoveCost } from './abilityCosts';
import { crossbowLoadedAfterShot, crossbowLoadedAfterSwap } from './crossbow';
import { getUnitAbilities } from './unitAbilities';

const idsOf = (unit: Parameters<typeof getUnitAbilities>[0]) => getUnitAbilities(unit).map(({ id }) => id);

/**
 * The `!` only quiets the type checker: an ability that the unit lacks comes back as undefined,
 * and the test fails where it is used.
 */
const find = (unit: Parameters<typeof getUnitAbilities>[0], id: string): Ability =>
  getUnitAbilities(unit).find((ability) => ability.id === id)!;

const armed = (weapon: string, ...perks: string[]) => fighter({ perks, equipment: { mainHand: gear(weapon) } });

describe('what a unit can do', () => {
  it('bare-handed: move, punch, bandage, free an ally, wait', () => {
    // The order matters here: moving comes first, waiting last, and the blow stands before the
    // bandage.
    expect(idsOf(fighter())).toEqual(['MOVE', 'SLASH', 'BG_BANDAGE', 'BG_FREE_ALLY', 'WAIT']);
    expect(find(fighter(), 'SLASH').name).toBe('拳击');
  });

  it.each([
    ['w_sword_0', ['SLASH']],
    ['w_sword_3', ['SLASH', 'RIPOSTE']],
    ['w_unique_chunjun', ['SLASH', 'RIPOSTE']],
    ['w_axe_2', ['TWO_HANDED_AXE_SWEEP', 'CHOP', 'SPLIT_SHIELD']],
    ['w_unique_taie', ['TAIE_THRUST', 'TAIE_SWEEP']],
    ['w_xbow_1', ['SHOOT', 'RELOAD']],
    ['w_unique_liannu', ['SHOOT']],
    ['w_dagger_1', ['PUNCTURE', 'SLASH']],
  ])('%s gives %j', (weapon, kit) => {
    // Cuts MOVE off the front and BG_BANDAGE, BG_FREE_ALLY and WAIT off the end. That leaves just
    // the weapon's part, because this fighter has no perks, accessory or bag pieces that would add
    // more.
    expect(idsOf(armed(weapon)).slice(1, -3)).toEqual(kit);
  });

  it('monsters have their own abilities, even in a net', () => {
    // The first `aiConfig` entry has no kit, so the second decides. The net adds the escape but
    // doesn't take MOVE away, and the taunt perk adds nothing, since a monster kit replaces
    // everything a human would get.
    const devourer = foe({ aiConfig: ['MORALE_IMMUNE', 'BOSS_TAOYAN'], nettedTurns: 1, perks: ['taunt'] });
    expect(idsOf(devourer)).toEqual(['MOVE', 'BG_ESCAPE_NET', 'BITE', 'WAIT']);
    // Without a weapon class the kit is chosen by the name, and the 牙 in it leads to BITE.
    const wolf = foe({
      equipment: { mainHand: gear('w_dagger_1', { name: '狼牙', weaponClass: undefined, combatClass: undefined }) },
    });
    expect(idsOf(wolf)).toContain('BITE');
  });

  it('the other hand: a whole shield, or a net beside a one-handed weapon', () => {
    // The durability goes to the off-hand piece only; at 0 it counts as broken and gives nothing.
    const with2 = (weapon: string, offHand: string, durability = 1) =>
      idsOf(fighter({ equipment: { mainHand: gear(weapon), offHand: gear(offHand, { durability }) } }));
    expect(with2('w_sword_0', 's_round')).toEqual(expect.arrayContaining(['SHIELDWALL', 'KNOCK_BACK']));
    expect(with2('w_sword_0', 's_round', 0)).not.toContain('SHIELDWALL');
    expect(with2('w_sword_0', 'n_plain')).toContain('BG_THROW_NET');
    // This axe takes both hands, so no hand is left to throw the net.
    expect(with2('w_axe_2', 'n_plain')).not.toContain('BG_THROW_NET');
  });

  it('perks, borrowed ones too; the bannerman doesn’t get the shout', () => {
    expect(idsOf(fighter({ perks: ['rally', 'bg_study_practice'] }))).toEqual(
      expect.arrayContaining(['RALLY_SKILL', 'BG_STUDY']),
    );
    // A borrowed perk opens its skill as if the unit had learned it. Having borrowed one also
    // closes BG_STUDY, although the pupil has the perk for it.
    const pupil = fighter({ perks: ['bg_study_practice'], backgroundBorrowedPerkId: 'recover' });
    expect(idsOf(pupil)).toContain('RECOVER_SKILL');
    expect(idsOf(pupil)).not.toContain('BG_STUDY');
    expect(idsOf(armed('w_banner_warflag', 'rally'))).not.toContain('RALLY_SKILL');
  });

  it('one swap for each piece in the bag that a hand can take', () => {
    // Place 0 is empty and place 2 holds armour, which no hand takes. The ids keep the places in
    // the bag, counted from 0, while the description counts from 1, so place 1 reads 第2格.
    const packed = fighter({ bag: [null, gear('w_bow_1'), gear('a_cloth'), gear('s_round')] });
    const swaps = getUnitAbilities(packed).filter(({ id }) => id.startsWith('SWAP_WEAPONS_'));
    expect(swaps.map(({ id }) => id)).toEqual(['SWAP_WEAPONS_1', 'SWAP_WEAPONS_3']);
    expect(swaps[0]?.description).toContain('第2格的「猎弓」到主手');
  });

  it('an item of an old save that grants what no longer exists grants nothing', () => {
    // The piece's own list isn't empty, so it is used instead of the template's; the unknown id in
    // it is then dropped, and the number of abilities stays the same.
    expect(idsOf(armed('w_sword_0')).length).toBe(
      idsOf(fighter({ equipment: { mainHand: gear('w_sword_0', { grantedAbilities: ['FORGOTTEN'] }) } })).length,
    );
  });
});

describe('the price', () => {
  const ap = (unit: ReturnType<typeof fighter>, id: string) => getAbilityApCost(unit, find(unit, id));
  const fatigue = (unit: ReturnType<typeof fighter>, id: string) => getAbilityFatigueCost(unit, find(unit, id));
  // Despite its name it can carry another affix too: the fatigue test passes `fatigue_resist`.
  const hasty = (value: number, id = 'attack_speed') =>
    fighter({
      equipment: { mainHand: gear('w_pole_1', { mainAffix: { id, name: id, value, valueType: 'percent' } }) },
    });

  it('of an attack follows weapon, mastery and haste', () => {
    expect(ap(armed('w_pole_1'), 'IMPALE')).toBe(6);
    expect(ap(armed('w_pole_1', 'polearm_mastery'), 'IMPALE')).toBe(5);
    expect(ap(armed('w_dagger_1', 'dagger_mastery'), 'SLASH')).toBe(3);
    expect(ap(armed('w_xbow_1'), 'SHOOT')).toBe(5);
    expect(ap(armed('w_xbow_1'), 'RELOAD')).toBe(4);
    // The price without haste is 6. Less 20 percent is 4.8, of which 4 is charged; less 80 percent
    // would be 1.2, yet 3 is charged; -50 adds half and gives 9.
    expect([20, 80, -50].map((speed) => ap(hasty(speed), 'IMPALE'))).toEqual([4, 3, 9]);
  });

  it('of anything else is what the table says', () => {
    // Polearm mastery is among the perks to show that it leaves these prices alone.
    const master = armed('w_pole_1', 'polearm_mastery', 'recover', 'bg_study_practice', 'bg_medic_bandage');
    expect(ap(master, 'RECOVER_SKILL')).toBe(9);
    expect(ap(master, 'BG_STUDY')).toBe(0);
    expect(ap(master, 'BG_BANDAGE')).toBe(3);
  });

  it('in fatigue is the ability’s or the weapon’s own, and less for mastered weapons', () => {
    expect(fatigue(armed('w_longhaft_axe_1'), 'CHOP')).toBe(20);
    // The axe with the long haft counts for both masteries. The figures fit a factor of 0.75 for
    // each: 20 × 0.75 × 0.75 = 11.25, charged as 11.
    expect(fatigue(armed('w_longhaft_axe_1', 'axe_mastery', 'polearm_mastery'), 'CHOP')).toBe(11);
    expect(fatigue(armed('w_mace_1'), 'KNOCK_OUT')).toBe(25);
    expect(fatigue(hasty(90, 'fatigue_resist'), 'IMPALE')).toBe(6);
    const thrower = (...perks: string[]) => fighter({ perks, equipment: { offHand: gear('n_plain') } });
    expect(fatigue(thrower(), 'BG_THROW_NET')).toBe(25);
    // One mastery lowers 25 to 18.75, charged as 19.
    expect(fatigue(thrower('throwing_mastery'), 'BG_THROW_NET')).toBe(19);
  });

  it('quick hands swap once a round for nothing', () => {
    const quick = fighter({ perks: ['quick_hands'], bag: [gear('w_bow_1'), null, null, null] });
    expect([ap(quick, 'SWAP_WEAPONS_0'), fatigue(quick, 'SWAP_WEAPONS_0')]).toEqual([0, 0]);
    // Once the free swap is used up in the round, the normal price of 4 action points and 15
    // fatigue applies again.
    const spent = { ...quick, freeSwapUsed: true };
    expect([ap(spent, 'SWAP_WEAPONS_0'), fatigue(spent, 'SWAP_WEAPONS_0')]).toEqual([4, 15]);
  });

  it.each([
    [[4, 4], false, 1, { apCost: 6, fatigueCost: 12 }],
    [[4, 2], true, 0, { apCost: 4, fatigueCost: 4 }],
    [[2, 2], false, 3, { apCost: 4, fatigueCost: 4 }],
  ])('a path over %j, pathfinder %s, eased by %i', (costs, pathfinder, eased, price) => {
    // In the first row one of the two steps is eased from 4 to 2, so the action points are 2 + 4 =
    // 6. In the second, pathfinder brings the 4 down to 2. In the third, more steps are eased than
    // there are, and steps of 2 stay at 2.
    expect(getPathMoveCost(costs, pathfinder, eased)).toEqual(price);
  });

  it('a wounded leg makes every step dearer', () => {
    const limping = fighter({
      temporaryInjuries: [
        { instanceId: 'x', templateId: 'temp_leg_trauma', initialRecoveryDays: 6, remainingRecoveryDays: 6, inflictedDay: 1 },
      ],
    });
    // Two steps of 2 would cost 4; the wound adds 1 to each.
    expect(getPathMoveCost([2, 2], false, 0, limping).apCost).toBe(6);
  });
});

it('the range of a bow is its own, one hex more with mastery, which lengthens nothing but attacks', () => {
  const archer = armed('w_bow_1', 'bow_mastery');
  // The ability itself carries the bow's reach of 6. The hex from mastery is added only by
  // `abilityRange`, so code that reads `range` directly misses it.
  expect(find(archer, 'SHOOT').range).toEqual([2, 6]);
  expect(abilityRange(archer, find(archer, 'SHOOT'))).toEqual([2, 7]);
  expect(abilityRange(archer, find(archer, 'BG_BANDAGE'))).toEqual([0, 1]);
});

it('a shot empties every crossbow but one', () => {
  // The bow isn't a crossbow, so it keeps the loaded state passed in.
  expect(['w_xbow_1', 'w_unique_liannu', 'w_bow_1'].map((weapon) => crossbowLoadedAfterShot(gear(weapon), true))).toEqual([
    false,
    true,
    true,
  ]);
  expect(crossbowLoadedAfterSwap(gear('w_unique_liannu'), false)).toBe(true);
});
