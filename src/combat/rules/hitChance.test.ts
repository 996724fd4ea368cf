/*
 * Checks the hit chance through small battles, each built so that one term or one limit stands
 * out. `strike` puts attacker, target and further units into a battle and returns the whole
 * breakdown, from which a case reads the fields it cares about. Cases about a single bonus
 * subtract two `rawFinal` values, because the capped figures could swallow the difference. The
 * surround bonus, the penalty at 1 hex and initiative are also called directly.
 */
import { describe, expect, it } from 'vitest';
import { abilitiesById } from '../../data/abilities';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatTerrainCell, CombatUnit } from '../types';
import { calculateHitChance, computeSurroundBonus, getEffectiveInitiative, reachWeaponAdjacentPenalty } from './hitChance';

const at = (q: number, r: number) => ({ q, r });
/**
 * `given` is spread last, so a case can break the shield or drop one of its bonuses and keep the
 * rest.
 */
const shield = (given = {}) => gear('s_buckler', { defenseBonus: 15, rangedBonus: 10, durability: 20, ...given });
const sword = (given = {}) => gear('w_sword_1', { hitChanceMod: 0, ...given });
/**
 * Only the ability's id is passed on, and `height` is the attacker's advantage. Cover, terrain and
 * the extra modifier stay at their defaults, so they add nothing to these sums.
 */
const strike = (attacker: CombatUnit, target: CombatUnit, ability?: string, others: readonly CombatUnit[] = [], height = 0) =>
  calculateHitChance(attacker, target, battleOf([attacker, target, ...others]), height, ability ? { id: ability } : null);

const beside = foe({ combatPos: at(1, 0) });
/** Friends of the attacker around `beside`. */
const ring = (count: number, given: Partial<CombatUnit> = {}) =>
  [at(2, 0), at(2, -1), at(1, 1), at(1, -1), at(0, 1)]
    .slice(0, count)
    .map((combatPos, index) => fighter({ id: `friend-${index}`, combatPos, ...given }));

describe('a blow', () => {
  it('adds up as the preview lists it', () => {
    const attacker = fighter({ stats: { meleeSkill: 55 }, equipment: { mainHand: sword({ hitChanceMod: 5 }) } });
    const target = foe({ combatPos: at(1, 0), equipment: { offHand: shield() } });
    // 55 skill + 5 weapon + 10 height + 2 × 5 surround - 10 defence - 15 shield = 55. Adding the
    // 15 back gives the 70 without a shield.
    expect(strike(attacker, target, undefined, ring(2), 1)).toMatchObject({
      baseSkill: 55,
      targetDefense: 10,
      weaponMod: 5,
      shieldDef: 15,
      heightMod: 10,
      surroundBonus: 10,
      rawFinal: 55,
      final: 55,
      chanceWithoutShield: 70,
    });
  });

  // 60 - 20 = 40 passes unchanged, 150 - 10 = 140 is cut to 95, and 10 - 60 = -50 is raised to 5.
  it.each([
    [60, 20, 40],
    [150, 10, 95],
    [10, 60, 5],
  ])('of skill %d against defence %d hits in %d %%', (meleeSkill, meleeDefense, final) => {
    expect(strike(fighter({ stats: { meleeSkill } }), foe({ combatPos: at(1, 0), stats: { meleeDefense } })).final).toBe(final);
  });

  it('meets less defence, shield and shield wall on a netted target', () => {
    const target = foe({
      combatPos: at(1, 0),
      nettedTurns: 1,
      isShieldWall: true,
      stats: { meleeDefense: 20 },
      equipment: { offHand: shield({ defenseBonus: 20 }) },
    });
    // The numbers fit a net factor of 0.55 with each term rounded down by itself: 20 becomes 11
    // twice, and the wall's 15 becomes 8.25, then 8.
    expect(strike(fighter(), target)).toMatchObject({ targetDefense: 11, shieldDef: 11, shieldWallDef: 8 });
  });

  it('with a flail ignores the shield, but not the shield wall; a broken shield gives neither', () => {
    const flail = fighter({ equipment: { mainHand: gear('w_flail_1') } });
    const behind = (durability: number) =>
      foe({ combatPos: at(1, 0), isShieldWall: true, equipment: { offHand: shield({ durability }) } });
    // The flail is looked up on the attacker and cancels only `shieldDef`. The wall depends on the
    // target alone, so it keeps its 15 until durability 0 makes the shield count as absent.
    expect(strike(flail, behind(20))).toMatchObject({ shieldDef: 0, shieldWallDef: 15 });
    expect(strike(fighter(), behind(0))).toMatchObject({ shieldDef: 0, shieldWallDef: 0 });
  });

  // The sweep's penalty and the defence of 90 do lower `rawFinal`, but for a melee attack on a
  // gate the result is set to 100 without looking at that sum.
  it('against a gate always lands, whatever the ability', () => {
    const gate = foe({ combatPos: at(1, 0), combatRole: 'SIEGE_GATE', stats: { meleeDefense: 90 } });
    expect(strike(fighter(), gate, 'TWO_HANDED_FLAIL_SWEEP')).toMatchObject({ final: 100, chanceWithoutShield: 100 });
  });

  it('with one unique sword has a minimum chance', () => {
    const master = fighter({ stats: { meleeSkill: 30 }, equipment: { mainHand: gear('w_unique_chunjun', { hitChanceMod: 0 }) } });
    const target = foe({ combatPos: at(1, 0), stats: { meleeDefense: 0 } });
    // 30 - 0 stays 30 in `cappedFinal`; the weapon's minimum of 75 shows only from
    // `guaranteedFinal` on.
    expect(strike(master, target)).toMatchObject({ cappedFinal: 30, guaranteedFinal: 75, final: 75 });
  });

  it('gains from the feint perk', () => {
    const [plain, tricky] = [[], ['bg_trick_feint']].map((perks) => strike(fighter({ perks }), beside));
    expect(tricky!.rawFinal - plain!.rawFinal).toBe(5);
  });
});

describe('a shot', () => {
  // The bow in the main hand is what makes these attacks ranged, even with no ability given. An
  // `equipment` in `given` would replace it.
  const archer = (given = {}) => fighter({ equipment: { mainHand: gear('w_bow_1', { hitChanceMod: 0 }) }, ...given });

  // Beyond 2 hexes each hex costs 8: 3 hexes lose 8 and 6 lose 32. At 9 hexes 7 × 8 = 56 is held
  // at 32, while 1 hex has its own penalty of 25.
  it.each([
    [1, undefined, 25],
    [2, undefined, 0],
    [3, undefined, 8],
    [6, undefined, 32],
    [9, undefined, 32],
    [9, 'YANGYOUJI_SNIPE', 0],
  ])('at %d hexes (%s) loses %d', (hexes, ability, penalty) => {
    expect(strike(archer(), foe({ combatPos: at(hexes, 0) }), ability).distancePenalty).toBe(penalty);
  });

  it('meets only the ranged bonus of a shield, and that of the shield perk', () => {
    const behind = (perks: string[]) =>
      foe({ combatPos: at(2, 0), perks, equipment: { offHand: shield({ rangedBonus: 0, defenseBonus: 15 }) } });
    // A `rangedBonus` of 0 is a real value and doesn't fall back to `defenseBonus`. The 3 is the
    // perk's share of the 15 `defenseBonus`, which counts against shots too.
    expect([[], ['shield_expert']].map((perks) => strike(archer(), behind(perks)).shieldDef)).toEqual([0, 3]);
  });

  // 120 - 0 is capped at 95 and then drops to 85. 18 - 10 = 8 is within the limits, but 8 - 10 =
  // -2 is raised to the minimum of 5 again.
  it.each([
    [120, 95, 85],
    [18, 8, 5],
  ])('a thrown rock of skill %d is capped at %d and then loses its 10', (rangedSkill, cappedFinal, final) => {
    const target = foe({ combatPos: at(2, 0), stats: { rangedDefense: rangedSkill === 120 ? 0 : 10 } });
    // This fighter carries no bow: the ability id alone makes the throw use `rangedSkill` and
    // `rangedDefense`.
    const rock = strike(fighter({ stats: { rangedSkill } }), target, 'ROCK_THROW');
    expect(rock).toMatchObject({ cappedFinal, final, postClampHitPenalty: 10, abilityHitPenalty: 10 });
  });
});

describe('a ring around the target', () => {
  const bonus = (friends: readonly CombatUnit[], perks: string[] = [], targetPerks: string[] = []) => {
    const [attacker, target] = [fighter({ perks }), { ...beside, perks: targetPerks }];
    return computeSurroundBonus(attacker, target, battleOf([attacker, target, ...friends]));
  };

  it('helps by 5 a friend up to 25, twice that for a backstabber, never against an underdog', () => {
    // `ring` leaves out one neighbour of the target, (0, 0), so the sixth friend fills it and all
    // six hexes count.
    const six = [...ring(5), fighter({ id: 'sixth', combatPos: at(0, 0) })];
    // 4 × 5 = 20; 6 × 5 = 30 is cut to 25. The backstabber's factor comes after that cut, hence
    // 50.
    expect([bonus(ring(4)), bonus(six), bonus(six, ['backstabber']), bonus(six, [], ['underdog'])]).toEqual([20, 25, 50, 0]);
  });

  it('is not closed by the dead, the escaped, or those who stand too high', () => {
    expect([bonus(ring(3, { isDead: true })), bonus(ring(3, { hasEscaped: true }))]).toEqual([0, 0]);
    const attacker = fighter();
    const cliff = { type: 'HILLS', height: 2, groundHeight: 2 } as CombatTerrainCell;
    // The only friend stands at (2, 0), right on the raised cell, so the step in height is all
    // that can take his 5 away.
    const state = battleOf([attacker, beside, ...ring(1)], { terrainGrid: new Map([['2,0', cliff]]) });
    expect(computeSurroundBonus(attacker, beside, state)).toBe(0);
  });
});

it('the lone wolf perk ignores allies who have left the field', () => {
  const wolf = fighter({ perks: ['lone_wolf'] });
  const company = (given: Partial<CombatUnit>) =>
    strike(wolf, beside, undefined, [fighter({ id: 'friend', combatPos: at(-2, 0), ...given })]);
  // An active friend 2 hexes off switches the perk off and leaves the skill at 50. Once he has
  // escaped, the raised skill is rounded down to 57.
  expect([company({}).baseSkill, company({ hasEscaped: true }).baseSkill]).toEqual([50, 57]);
});

it('wolves hit better near their pack leader, and so does he', () => {
  const wolf = (id: string, q: number, aiConfig: string) =>
    foe({ id, combatPos: at(q, 0), unitType: 'BEAST', aiConfig: [aiConfig] });
  const prey = fighter({ combatPos: at(1, 0) });
  const auraFor = (attacker: CombatUnit, leader: CombatUnit) => strike(attacker, prey, 'BITE', [leader]).beastPackAuraBonus;
  const young = wolf('young', 0, 'BEAST_WOLF');
  // Distance is measured from leader to attacker, not to the prey: 4 hexes are within the aura, 5
  // are not.
  expect(auraFor(young, wolf('alpha', -4, 'BEAST_ALPHA_WOLF'))).toBe(10);
  expect(auraFor(young, wolf('alpha', -5, 'BEAST_ALPHA_WOLF'))).toBe(0);
  expect(strike(wolf('alpha', 0, 'BEAST_ALPHA_WOLF'), prey, 'BITE').beastPackAuraBonus).toBe(10);
});

describe('abilities', () => {
  // The sweep's -45 is made of 5 for the sweep itself and 40 for lacking sword mastery, so mastery
  // leaves -5. The shield perk adds 15 to the knock back's 25.
  it.each([
    ['KNOCK_BACK', [], 25],
    ['KNOCK_BACK', ['shield_expert'], 40],
    ['TAIE_SWEEP', [], -45],
    ['TAIE_SWEEP', ['sword_mastery'], -5],
    ['MOYE_SHADOW', [], 25],
  ])('%s with %o changes the chance by %d', (ability, perks, change) => {
    const attacker = fighter({ perks });
    expect(strike(attacker, beside, ability).rawFinal - strike(attacker, beside).rawFinal).toBe(change);
  });

  it('a long-hafted weapon hits worse at 1 hex until it is mastered', () => {
    // The copy widens the range to 2 hexes without touching the shared ability; with a maximum of
    // 1 the penalty would never apply.
    const chop = { ...abilitiesById.get('CHOP')!, range: [1, 2] as const };
    const penalty = (weapon: string, perks: string[], hexes = 1) =>
      reachWeaponAdjacentPenalty(fighter({ perks, equipment: { mainHand: gear(weapon) } }), chop, hexes);
    expect(penalty('w_longhaft_axe_1', [])).toBe(-15);
    // A long-hafted axe counts as a polearm here, so axe mastery doesn't help.
    expect(penalty('w_longhaft_axe_1', ['axe_mastery'])).toBe(-15);
    expect(penalty('w_longhaft_axe_1', ['polearm_mastery'])).toBe(0);
    expect(penalty('w_longhaft_axe_1', [], 2)).toBe(0);
    expect(penalty('w_axe_6', ['axe_mastery'])).toBe(0);
    expect(penalty('w_pole_1', [])).toBe(0);
  });
});

it('nets and fatigue lower initiative', () => {
  expect(getEffectiveInitiative(fighter({ nettedTurns: 1, stats: { initiative: 80 } }))).toBe(44);
  // 40 fatigue costs only 20 with the perk: 80 - 40 × 0.5 = 60.
  expect(getEffectiveInitiative(fighter({ fatigue: 40, perks: ['relentless'], stats: { initiative: 80 } }))).toBe(60);
});
