/*
 * Checks on small hand-made battles how targets are valued, how chances to hit are estimated,
 * which attacks are allowed and what single abilities are worth. Most cases change one
 * circumstance against a common base, so a different result can be traced to it. The expected
 * numbers rest on the combat constants and the gear data, so rebalancing those can change them.
 */
import { describe, expect, it } from 'vitest';
import { abilitiesById } from '../../data/abilities';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatTerrainCell, CombatUnit } from '../types';
import { buildAiContext } from './context';
import {
  canAiUseAttack,
  estimateMeleeHitChance,
  estimateRangedHitChance,
  findBestAttack,
  getSpecialAttackBonus,
  getTargetThreat,
  scoreTarget,
} from './targets';

const at = (q: number, r: number) => ({ q, r });
const bow = gear('w_bow_1', { damage: [25, 35], hitChanceMod: 0 });
const ability = (id: string) => abilitiesById.get(id)!;

describe('what a target is worth', () => {
  const archer = foe({ id: 'archer', stats: { rangedSkill: 60 }, equipment: { mainHand: bow } });
  const prey = fighter({
    id: 'prey',
    combatPos: at(5, 0),
    hp: 30,
    maxHp: 60,
    stats: { meleeSkill: 40, rangedDefense: 0 },
    equipment: { mainHand: gear('w_bow_1') },
  });
  // Within two hexes of the prey, so it counts as an ally nearby and raises the prey's score.
  const friend = foe({ id: 'friend', combatPos: at(6, 1) });

  it('weighs wounds, skill, nearness and company, and what the shot would do', () => {
    const context = buildAiContext(archer, battleOf([archer, friend, prey]));
    expect(getTargetThreat(prey, archer, context.state)).toBe(50);
    expect(scoreTarget(prey, context)).toBe(70);
    // The bow's average damage of 30 equals the prey's 30 hit points, so the factor for a certain
    // kill applies: 70 * 1 * 1.7 = 119. A plain shot has no bonus of its own, and closeTo absorbs
    // the floating-point error.
    expect(findBestAttack(context, { abilityIds: ['SHOOT'] })).toMatchObject({ target: prey, score: expect.closeTo(119, 9) });
  });

  it('is higher for a taunter and for units with low morale', () => {
    // Takes off the 50 found above, so that each entry shows just what the changed field adds.
    const threatOf = (unit: Partial<CombatUnit>, target: Partial<CombatUnit>) =>
      getTargetThreat({ ...prey, ...target }, { ...archer, ...unit }, battleOf([])) - 50;
    expect([
      threatOf({ tauntedById: 'prey' }, {}),
      threatOf({ tauntedById: 'another' }, {}),
      threatOf({}, { morale: 'WAVERING' }),
      threatOf({}, { morale: 'FLEEING' }),
    ]).toEqual([350, 0, 15, 70]);
  });
});

describe('the estimated chance to hit', () => {
  const shielded = (given: Partial<CombatUnit> = {}, durability = 20) =>
    fighter({ ...given, combatPos: at(1, 0), equipment: { offHand: gear('s_buckler', { durability }) } });
  const chance = (target: CombatUnit, meleeSkill = 60) =>
    estimateMeleeHitChance(foe({ stats: { meleeSkill } }), target, battleOf([]), ability('SLASH'));
  const { defenseBonus = 0 } = gear('s_buckler');

  it('counts shields only while they hold, and never falls below 5 nor rises above 95', () => {
    // A shield with durability 0 gives nothing. The 15 for the shield wall come on top of the
    // shield's own bonus.
    expect([chance(shielded({}, 0)), chance(shielded()), chance(shielded({ isShieldWall: true }))]).toEqual([
      50,
      50 - defenseBonus,
      50 - defenseBonus - 15,
    ]);
    expect([chance(shielded(), 0), chance(shielded({ nettedTurns: 1 }), 300)]).toEqual([5, 95]);
  });

  it('is 0 without a clear view', () => {
    const [shooter, target] = [foe({ equipment: { mainHand: bow } }), fighter({ combatPos: at(4, 0) })];
    const wall = { type: 'CITY_WALL', height: 3, groundHeight: 0 } as CombatTerrainCell;
    const chanceOver = (terrainGrid?: ReadonlyMap<string, CombatTerrainCell>) =>
      estimateRangedHitChance(shooter, target, battleOf([shooter, target], { terrainGrid }));
    expect([chanceOver(), chanceOver(new Map([['2,0', wall]]))]).toEqual([40, 0]);
  });
});

describe('an attack that makes sense', () => {
  const archer = foe({ id: 'archer', equipment: { mainHand: bow } });
  const target = fighter({ id: 'target', combatPos: at(4, 0) });
  const canShoot = (...others: readonly CombatUnit[]) =>
    canAiUseAttack(archer, target, ability('SHOOT'), battleOf([archer, target, ...others]));

  it('spares the friend who fights beside the target, not the enemy', () => {
    // A friend on the near side of the target could catch the arrow, one behind it could not. An
    // enemy on that same near hex doesn't hold the shot back.
    expect([
      canShoot(),
      canShoot(foe({ id: 'friend', combatPos: at(3, 0) })),
      canShoot(foe({ id: 'friend', combatPos: at(5, 0) })),
      canShoot(fighter({ id: 'other', combatPos: at(3, 0) })),
    ]).toEqual([true, false, true, true]);
  });

  it('needs room where it drags its victim to', () => {
    const hook = { ...ability('HOOK_PULL'), range: [1, 2] as const };
    const puller = foe({ id: 'puller' });
    const victim = fighter({ id: 'victim', combatPos: at(2, 0) });
    const canHook = (...others: readonly CombatUnit[]) =>
      canAiUseAttack(puller, victim, hook, battleOf([puller, victim, ...others]));
    // The friend stands on the hex between the two, where the victim would land.
    expect([canHook(), canHook(foe({ id: 'friend', combatPos: at(1, 0) }))]).toEqual([true, false]);
  });

  // DESTROY_ARMOR loses points because this fighter has no armour with durability left. The
  // KNOCK_OUT row with 30 hit points sits on the boundary: they are not more than the average
  // damage of 30. SLASH has no entry among the special bonuses.
  it.each<[string, Partial<CombatUnit>, number]>([
    ['DECAPITATE', { hp: 25 }, 45],
    ['DESTROY_ARMOR', {}, -35],
    ['KNOCK_OUT', {}, 45],
    ['KNOCK_OUT', { stunnedTurns: 1 }, -45],
    ['KNOCK_OUT', { isBossUnit: true }, -45],
    ['KNOCK_OUT', { hp: 30 }, -45],
    ['SLASH', {}, 0],
  ])('%s is for %o: %d', (id, given, bonus) => {
    expect(getSpecialAttackBonus(archer, fighter(given), ability(id), battleOf([]))).toBe(bonus);
  });
});
