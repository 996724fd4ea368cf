/*
 * Checks what perks do at the start of a battle, on a hit and at the change of rounds. Most cases
 * call one function with a small made-up unit and compare numbers that stem from the perk table,
 * so they guard the table as well as the code. Where `toBe` compares units, it proves that the
 * same object came back.
 */
import { describe, expect, it } from 'vitest';
import { fighter, foe, gear } from '../testBattle';
import {
  applyBrawny,
  applyColossus,
  applyFortifiedMind,
  checkNineLives,
  clearRoundFlags,
  getBerserkApOnKill,
  getExecutionerMult,
  getNimbleDamageMult,
  getOverwhelmAttackMult,
  getThrowingMasteryMult,
  moveAdrenalineUnitsFirst,
  updateReachAdvantage,
} from './perkEffects';

/**
 * Only the fatigue penalties matter here, since they decide the results of brawny and nimble.
 */
const armored = (armor: number, helmet: number) => ({
  armor: gear('a_scale', { maxFatiguePenalty: armor }),
  helmet: gear('h_iron', { maxFatiguePenalty: helmet }),
});

describe('as the battle begins', () => {
  it('the perk colossus raises HP and maximum HP once', () => {
    // The bonus of 30 is taken from the maximum of 120, not from the current 100, and is added to
    // both.
    const grown = applyColossus(fighter({ hp: 100, maxHp: 120, perks: ['colossus'] }));
    expect(grown).toMatchObject({ hp: 130, maxHp: 150 });
    expect(applyColossus(grown)).toBe(grown);
  });

  it('perks raise resolve and maximum fatigue', () => {
    expect(applyFortifiedMind(fighter({ perks: ['fortified_mind'] })).stats.resolve).toBe(62);
    // The penalties add up to 27. Both perks lighten the load, but the larger share alone counts;
    // the two aren't summed.
    const porter = fighter({ perks: ['brawny', 'bg_labor_load'], equipment: armored(20, 7) });
    expect(applyBrawny(porter).maxFatigue).toBe(108);
  });
});

// In the last row the perk stays unused, as 10 − 9 leaves 1 HP anyway. The damage is 9 in every
// row, so the check of `triggered` tells the cases apart.
it.each([
  [10, 25, 9],
  [10, 10, 9],
  [10, 9, 9],
])('nine lives at %i hit points against %i damage let %i through', (hp, damage, suffered) => {
  const cat = fighter({ hp, perks: ['nine_lives'] });
  expect(checkNineLives(cat, damage).adjustedDamage).toBe(suffered);
  expect(checkNineLives(cat, damage).triggered).toBe(damage >= hp);
  // Once used up, the perk lets the full damage through, even if it kills.
  expect(checkNineLives({ ...cat, nineLivesUsed: true }, damage).adjustedDamage).toBe(damage);
});

it('the perk nimble protects less the heavier the armour is', () => {
  const factor = (penalty: number) => getNimbleDamageMult(fighter({ perks: ['nimble'], equipment: armored(penalty, 0) }));
  expect(factor(15)).toBe(0.4);
  expect(factor(30)).toBeCloseTo(0.68, 2);
  // The factor stops at 1: heavy armour can use up the perk's benefit but doesn't add damage.
  expect(factor(60)).toBe(1);
});

it('damage factors of perks apply only under their conditions', () => {
  const deepCut = {
    instanceId: 'i',
    templateId: 'temp_deep_cut',
    initialRecoveryDays: 6,
    remainingRecoveryDays: 6,
    inflictedDay: 1,
  };
  expect(getExecutionerMult(fighter({ perks: ['executioner'] }), foe({ temporaryInjuries: [deepCut] }))).toBe(1.2);
  expect(getExecutionerMult(fighter({ perks: ['executioner'] }), foe())).toBe(1);
  // Each stack takes away 0.1. The comparison is approximate because 3 × 0.1 isn't exact in
  // floating point.
  expect(getOverwhelmAttackMult(3)).toBeCloseTo(0.7);
  const thrower = fighter({ perks: ['throwing_mastery'], equipment: { mainHand: gear('w_throw_2') } });
  const at = (q: number) => getThrowingMasteryMult(thrower, foe({ combatPos: { q, r: 0 } }));
  expect([at(1), at(2), at(3)]).toEqual([1.3, 1.15, 1]);
});

it('a two-handed weapon gains defence with every hit, up to five', () => {
  const lancer = fighter({ perks: ['reach_advantage'], equipment: { mainHand: gear('w_pole_1') } });
  expect(updateReachAdvantage(lancer, 2)).toBe(10);
  // Two hits at 5 each would make 30, but five stacks are the most, so it ends at 25.
  expect(updateReachAdvantage({ ...lancer, reachAdvantageBonus: 20 }, 2)).toBe(25);
  // Without a two-handed weapon nothing is gained, but the 20 already earned stays.
  expect(updateReachAdvantage({ ...lancer, equipment: fighter().equipment, reachAdvantageBonus: 20 }, 2)).toBe(20);
});

describe('a new round', () => {
  it('ends what lasts a round and counts the rest down', () => {
    const shock = { effectId: 'x', name: '震腕', damageMultiplier: 0.8, remainingTurns: 2 };
    const raging = fighter({ perks: ['berserk'], berserkTriggeredThisRound: true, shieldBlockDamageReduction: shock });
    expect(getBerserkApOnKill(raging)).toBe(0);
    // One call stands for one change of rounds: the frenzy goes from 2 to 1, while stacks and
    // stances end at once.
    const next = clearRoundFlags({ ...raging, killingFrenzyTurns: 2, overwhelmStacks: 3, isShieldWall: true });
    expect(next).toMatchObject({ killingFrenzyTurns: 1, overwhelmStacks: 0, isShieldWall: false });
    expect(getBerserkApOnKill(next)).toBe(4);
    expect(next.shieldBlockDamageReduction?.remainingTurns).toBe(1);
    // At 1 turn left the status is removed altogether, not kept with 0.
    expect(clearRoundFlags(next).shieldBlockDamageReduction).toBeUndefined();
  });

  it('lets units with adrenaline act first', () => {
    const units = [fighter({ id: 'a' }), fighter({ id: 'b', adrenalineActive: true }), fighter({ id: 'c' })];
    // Units that aren't rushing keep the order of the given list, c before a, and not that of
    // `units`.
    expect(moveAdrenalineUnitsFirst(['c', 'a', 'b'], units)).toEqual(['b', 'c', 'a']);
  });
});
