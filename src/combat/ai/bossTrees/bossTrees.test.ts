/*
 * Checks which action each monster's tree picks in small staged battles. `run` puts the monster
 * and the others into a battle, builds the monster's context, lets the tree decide and flattens
 * the action into a line of text such as `MOVE 2,0`, which the tests compare. Each test then
 * shifts a distance, a piece of gear or a counter to tip one decision.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe, gear } from '../../testBattle';
import type { CombatState, CombatTerrainCell, CombatUnit } from '../../types';
import { buildAiContext, keyOfAction } from '../context';
import { runBossBehaviorTree } from './run';

const at = (q: number, r: number) => ({ q, r });
const bow = { mainHand: gear('w_bow_1') };
const shield = { mainHand: gear('w_sword_1'), offHand: gear('s_buckler') };

const run = (monster: CombatUnit, others: readonly CombatUnit[], given: Partial<CombatState> = {}) => {
  const state = battleOf([monster, ...others], given);
  // The `!` holds only for a unit whose `aiConfig` leads to a tree; for others the result is null.
  const { type, abilityId, targetUnitId, targetPos } = keyOfAction(runBossBehaviorTree(buildAiContext(monster, state))!);
  // Parts that the action lacks drop out, so the words keep the order type, ability, target, hex.
  return [type, abilityId, targetUnitId, targetPos && `${targetPos.q},${targetPos.r}`].filter(Boolean).join(' ');
};

const monster = (aiConfig: string, given: Partial<CombatUnit> = {}) =>
  foe({ id: 'monster', aiConfig: [aiConfig], unitType: 'BEAST', currentAP: 12, ...given });

describe('the leapers', () => {
  const near = fighter({ id: 'near', combatPos: at(1, 0), equipment: shield, stats: { meleeSkill: 60 } });
  const archer = fighter({ id: 'archer', combatPos: at(4, 0), equipment: bow });

  it('the winged boss leaps at an archer even out of a fight; a boar doesn’t', () => {
    expect(run(monster('BOSS_QIONGQI'), [near, archer])).toMatch(/^LEAP_ATTACK QIONGQI_POUNCE archer/);
    // The boar gets its leap from the weapon it holds, so the ability is granted there and the
    // rest of the default equipment is kept.
    const tusks = { ...gear('w_sword_1'), grantedAbilities: ['BEAST_CHARGE'] };
    const boar = monster('BEAST_BOAR', { equipment: { ...monster('').equipment, mainHand: tusks } });
    // The fourth word, the landing hex, is cut off, as several hexes beside the archer would do.
    expect([run(boar, [near, archer]), run(boar, [archer]).split(' ').slice(0, 3)]).toEqual([
      expect.stringMatching(/^ATTACK \w+ near/),
      ['LEAP_ATTACK', 'BEAST_CHARGE', 'archer'],
    ]);
  });

  it('rests a round between two leaps, and never lands below a cliff', () => {
    // After a leap in round 5, round 6 is one round later and too early; round 7 is two later and
    // allowed.
    const leapsIn = (round: number) =>
      run(monster('BOSS_QIONGQI', { qiongqiLastLeapRound: 5 }), [archer], { round }).startsWith('LEAP');
    expect([leapsIn(6), leapsIn(7)]).toEqual([false, true]);
    // Only the archer's own hex is raised to height 4, so no hex around him passes the height
    // check between landing place and target.
    const plateau = new Map([['4,0', { type: 'PLAINS', height: 4, groundHeight: 4 } as CombatTerrainCell]]);
    expect(run(monster('BOSS_QIONGQI'), [archer], { terrainGrid: plateau })).not.toMatch(/^LEAP/);
  });
});

describe('the devourer', () => {
  const corpse = fighter({ id: 'corpse', combatPos: at(3, 0), isDead: true, hp: 0 });
  const enemy = fighter({ id: 'enemy', combatPos: at(-6, 0) });

  it('goes to corpses rather than enemies, unless an enemy is beside it', () => {
    // The goal is the hex beside the corpse, not the corpse's own hex 3,0.
    expect(run(monster('BOSS_TAOYAN'), [corpse, enemy])).toBe('MOVE 2,0');
    expect(run(monster('BOSS_TAOYAN'), [corpse, { ...enemy, combatPos: at(-1, 0) }])).toBe('ATTACK BITE enemy');
    // A corpse that was removed no longer attracts, so the monster turns to the enemy on the
    // negative side.
    expect(run(monster('BOSS_TAOYAN'), [{ ...corpse, corpseRemoved: true }, enemy])).toMatch(/^MOVE -/);
  });
});

describe('the giant', () => {
  const giant = monster('BOSS_SHANKUI');
  it('slams an enemy beside it, throws rocks at others, archers first', () => {
    // Archer and soldier are both 3 hexes away, so distance does not settle who gets the rock; the
    // soldier's shield keeps him out of the back line.
    const archer = fighter({ id: 'archer', combatPos: at(3, 0), equipment: bow });
    const soldier = fighter({ id: 'soldier', combatPos: at(0, 3), equipment: shield });
    expect(run(giant, [soldier, archer])).toBe('ATTACK ROCK_THROW archer');
    expect(run(giant, [archer, { ...soldier, combatPos: at(0, 1) }])).toBe('ATTACK GRAB_SLAM soldier');
  });
});

describe('the wailing dead', () => {
  const howls = (given: Partial<CombatUnit>, distance: number) =>
    run(monster('GHOST_WAILER', given), [fighter({ id: 'enemy', combatPos: at(distance, 0) })]).startsWith('SKILL GHOST_HOWL');
  it('howl as soon as an enemy is in range, but not during the cooldown', () => {
    // The howl reaches 3 hexes, and a single turn of cooldown is enough to hold it back.
    expect([howls({}, 1), howls({}, 3), howls({}, 4), howls({ terrorCooldownTurns: 1 }, 3)]).toEqual([true, true, false, false]);
  });

  it('keep behind their allies who fight in melee', () => {
    // The enemy is on the negative side of the line at q = 2, so behind it means q of 3 or more.
    // The cooldown rules out a howl, which leaves the move to be tested.
    const [line, enemy] = [foe({ id: 'line', combatPos: at(2, 0) }), fighter({ id: 'enemy', combatPos: at(-4, 0) })];
    const [, hex = ''] = run(monster('GHOST_WAILER', { combatPos: at(7, 0), terrorCooldownTurns: 1 }), [line, enemy]).split(' ');
    expect(Number(hex.split(',')[0])).toBeGreaterThanOrEqual(3);
  });
});

describe('the foxes', () => {
  const strong = fighter({ id: 'strong', combatPos: at(5, 0), maxHp: 140, stats: { resolve: 70 } });
  const timid = fighter({ id: 'timid', combatPos: at(4, 1), stats: { resolve: 20 } });

  it('bind the enemy with the most HP, then charm the one with the least resolve', () => {
    const boss = monster('BOSS_NINE_TAIL');
    expect(run(boss, [timid, strong])).toBe('SKILL QINGQIU_HEX strong');
    // The bond is recorded on both sides: the victim names its source, the boss its target. The
    // test sets both for the boss to count as already binding.
    const bound = { ...strong, qingqiuHexSourceId: 'monster', qingqiuHexTurns: 2 };
    expect(run({ ...boss, qingqiuHexTargetId: 'strong' }, [timid, bound])).toBe('SKILL QINGQIU_CHARM timid');
    // The death of the bound enemy ends the bond, so the boss binds again, and the timid one is
    // the only living enemy left.
    expect(run({ ...boss, qingqiuHexTargetId: 'strong' }, [timid, { ...bound, isDead: true }])).toBe('SKILL QINGQIU_HEX timid');
    expect(run(monster('QINGQIU_CHARMER'), [timid, strong])).toBe('SKILL QINGQIU_CHARM timid');
  });

  it('never charm the last enemy, who would have no turn any more', () => {
    const bound = { ...timid, qingqiuHexSourceId: 'monster', qingqiuHexTurns: 2 };
    // The charmed unit has changed teams and is no enemy of the boss now, so only the bound one
    // remains, and a last enemy is spared.
    const charmed = { ...strong, team: 'ENEMY', qingqiuOriginalTeam: 'PLAYER', qingqiuCharmSourceId: 'monster' } as const;
    expect(run(monster('BOSS_NINE_TAIL', { qingqiuHexTargetId: 'timid' }), [bound, charmed])).toMatch(/^MOVE/);
    expect(run(monster('QINGQIU_CHARMER'), [timid])).toMatch(/^MOVE/);
  });
});
