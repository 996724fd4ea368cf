/*
 * Checks the rules for bleeding, stagger, stun and shield blocks mostly at their borders: the last
 * value that fails beside the first that passes. Attackers come from `armed`, which puts a weapon
 * in the main hand and adds perks, and abilities are bare ids where the rule reads nothing else.
 * The expected numbers depend on the game's constants and item data, so a change of balance there
 * can fail these tests without any change in the rules.
 */
import { describe, expect, it } from 'vitest';
import { fighter, foe, gear } from '../testBattle';
import { isNineTailBoss, linkHexTarget } from './foxLinks';
import {
  applyShieldBlockStatus,
  appliesHammerStagger,
  buildShieldBlockReaction,
  canBeStunned,
  causesBleed,
  createBleedEffect,
  getShieldBlockDamageMult,
  getShieldBlockReaction,
  getStaggeredInitiative,
  stunUnitInList,
  tickBleeding,
} from './statuses';

const armed = (weapon: string, ...perks: string[]) => fighter({ perks, equipment: { mainHand: gear(weapon) } });
const ability = (id: string) => ({ id });

describe('bleeding', () => {
  it.each([
    ['w_cleaver_2', [], 5, 2],
    ['w_cleaver_2', ['cleaver_mastery'], 10, 2],
    ['w_cleaver_5', [], 7, 3],
    ['w_cleaver_5', ['cleaver_mastery'], 15, 3],
  ])('%s with %j: %i a turn for %i turns', (weapon, perks, damagePerTurn, remainingTurns) => {
    // The damage of 6 is enough to open a wound. In the last row 15 is more than twice the 7 above
    // it, which fits multiplying mastery and weapon size before the result is made whole.
    const bleed = createBleedEffect(ability('CLEAVE'), armed(weapon, ...perks), foe(), 6);
    expect(bleed).toEqual({ sourceUnitId: 'fighter', damagePerTurn, remainingTurns });
  });

  it('needs enough damage by a cutting ability, and a living target that survives', () => {
    const butcher = armed('w_cleaver_2');
    expect(causesBleed(ability('CLEAVE'), butcher, foe(), 5)).toBe(false);
    // Even 20 damage with a cleaver in hand opens no wound here, because the ability is not
    // CLEAVE.
    expect(causesBleed(ability('DECAPITATE'), butcher, foe(), 20)).toBe(false);
    // The same 6 damage that makes others bleed leaves this target at 0 hp, and the dead don't
    // bleed.
    expect(causesBleed(ability('CLEAVE'), butcher, foe({ hp: 6 }), 6)).toBe(false);
    expect(causesBleed(ability('CLEAVE'), butcher, foe({ unitType: 'UNDEAD' }), 20)).toBe(false);
    const tiger = foe({ aiConfig: ['BEAST_TIGER'] });
    // A bite is measured by the creature's own threshold, not the cleaver's: for the tiger 10 is
    // enough and 9 is not.
    expect([9, 10].map((damage) => causesBleed(ability('BITE'), tiger, fighter(), damage))).toEqual([false, true]);
  });

  it('of two wounds adds up, and a wound’s last turn still hurts', () => {
    const wounds = [
      { sourceUnitId: 'a', damagePerTurn: 5, remainingTurns: 2 },
      { sourceUnitId: 'b', damagePerTurn: 7, remainingTurns: 1 },
    ];
    const first = tickBleeding(wounds);
    // Both wounds hurt in this tick, 5 + 7. The second had one turn left, so it is gone from the
    // list afterwards, and the next tick deals only 5.
    expect(first.damage).toBe(12);
    expect(first.remainingEffects).toEqual([{ ...wounds[0], remainingTurns: 1 }]);
    expect(tickBleeding(first.remainingEffects)).toEqual({ damage: 5, remainingEffects: [] });
  });
});

it('only two-handed hammers and one unique hammer stagger', () => {
  const staggers = (weapon: string) => appliesHammerStagger(ability('BASH'), armed(weapon));
  expect(['w_hammer_3', 'w_hammer_1', 'w_unique_pojun', 'w_longhaft_hammer_1'].map(staggers)).toEqual([true, false, true, false]);
  const reeling = fighter({ stats: { initiative: 81 }, staggeredUntilRound: 4 });
  // The stagger still holds in round 4, the round it names, and is over in round 5. The reduced
  // initiative is rounded down.
  expect([4, 5].map((round) => getStaggeredInitiative(reeling, round))).toEqual([40, 81]);
});

it('a stun ends stances and the nine-tailed boss’s bond, and some bosses are immune', () => {
  const boss = foe({ id: 'boss', aiConfig: ['BOSS_NINE_TAIL'], isRiposte: true });
  const units = linkHexTarget([boss, fighter()], 'boss', 'fighter', 2);
  const stunned = stunUnitInList(units, 'boss');
  // The bond is stored on both units, so the boss must lose his target and the fighter, checked
  // next, his source.
  expect(stunned.find(isNineTailBoss)).toMatchObject({ stunnedTurns: 1, isRiposte: false, qingqiuHexTargetId: undefined });
  expect(stunned[1]).toMatchObject({ qingqiuHexSourceId: undefined, qingqiuHexTurns: 0 });
  // Being a boss doesn't decide alone: the nine-tailed one can be stunned, while a unit with
  // nothing but the boss flag is immune.
  expect([boss, foe({ aiConfig: ['BOSS_SHANKUI'] }), foe({ isBossUnit: true }), foe()].map(canBeStunned)).toEqual([
    true,
    false,
    false,
    true,
  ]);
});

describe('a unique shield', () => {
  const shielded = foe({ equipment: { offHand: gear('s_unique_xuanwu') } });
  // The shield accounts for the rolls above 40 and up to 55. At 40 the blow hits in spite of it,
  // and above 55 it would have missed anyway.
  const breakdown = { shieldDef: 15, shieldWallDef: 0, final: 40, chanceWithoutShield: 55 };
  const slash = { id: 'SLASH', type: 'ATTACK' } as const;

  it.each([
    [40, false],
    [40.5, true],
    [55, true],
    [55.5, false],
  ])('stops a blow that rolled %d: %s', (roll, blocked) => {
    expect(buildShieldBlockReaction(shielded, breakdown, roll) !== null).toBe(blocked);
  });

  it('weakens an attacker in melee, not an archer', () => {
    // The roll of 50 lies within the shield's range, so only the bow can be the cause of the null.
    expect(getShieldBlockReaction(armed('w_bow_1'), shielded, slash, breakdown, 50)).toBeNull();
    const reaction = getShieldBlockReaction(armed('w_sword_1'), shielded, slash, breakdown, 50)!;
    const numb = applyShieldBlockStatus(fighter(), reaction);
    expect(getShieldBlockDamageMult(numb)).toBe(0.8);
    // The older status is weaker but longer. The merged one takes the stronger multiplier, 0.8,
    // from the new block and the 5 turns from the old.
    const before = { effectId: 'x', name: 'x', damageMultiplier: 0.9, remainingTurns: 5 };
    const again = applyShieldBlockStatus(fighter({ shieldBlockDamageReduction: before }), reaction);
    expect(again.shieldBlockDamageReduction).toMatchObject({ damageMultiplier: 0.8, remainingTurns: 5 });
  });
});
