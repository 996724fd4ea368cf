/*
 * Checks whole decisions: each test sets up a small battle, asks decideAiAction for one action and
 * compares the result. The helper decide puts the deciding unit and the others into one battle and
 * fixes the random number at 0.5, so outcomes repeat. Where the exact choice matters, sum shortens
 * the action to a string; where several hexes would do, the tests check the distance or coordinate
 * of the move instead. The groups go from the urgent cases to archers, then hand-to-hand fighters,
 * and end with repeatability and refused actions.
 */
import { describe, expect, it } from 'vitest';
import { hexDistance } from '../rules/hex';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatState, CombatUnit, SiegeScenario } from '../types';
import { type AiAction, type AiOptions, keyOfAction } from './context';
import { decideAiAction } from './decide';

const at = (q: number, r: number) => ({ q, r });
const sword = { mainHand: gear('w_sword_1') };
const bow = { mainHand: gear('w_bow_1') };

/** In one word and a name or hex: "ATTACK near", "MOVE 1,0", "SKILL RELOAD". */
function sum(action: AiAction): string {
  // The ability is named for a SKILL alone, so "ATTACK near" leaves open which attack was used. A
  // unit's id takes precedence over a hex, and filter(Boolean) drops the parts that are missing,
  // which makes a wait plain "WAIT".
  const { abilityId, targetUnitId, targetPos } = keyOfAction(action);
  const object = targetUnitId ?? (targetPos && `${targetPos.q},${targetPos.r}`);
  return [action.type, action.type === 'SKILL' && abilityId, object].filter(Boolean).join(' ');
}

/**
 * The options are spread after the default rng, so a test can replace it.
 */
const decide = (unit: CombatUnit, others: readonly CombatUnit[], given: Partial<CombatState> = {}, options: AiOptions = {}) =>
  decideAiAction(unit, battleOf([unit, ...others], given), { rng: () => 0.5, ...options });

describe('first things first', () => {
  const near = fighter({ id: 'near', combatPos: at(1, 0), equipment: sword });
  const soldier = foe({ id: 'soldier', aiType: 'ARMY', equipment: sword });

  // Each row changes a few fields of the soldier, who otherwise stands at 0,0 with the enemy near
  // beside him. In the taunt row both near and rude are one step away, so distance can't explain
  // the choice.
  it.each<[string, Partial<CombatUnit>, readonly CombatUnit[], string]>([
    ['netted, it tries to escape', { nettedTurns: 1 }, [near], 'SKILL BG_ESCAPE_NET'],
    ['netted and at full fatigue, it waits', { nettedTurns: 1, fatigue: 100 }, [near], 'WAIT'],
    ['fleeing, it goes to the edge', { morale: 'FLEEING', combatPos: at(13, 0) }, [near], 'FLEE 15,0'],
    [
      'a netted comrade beside it is cut free',
      {},
      [near, foe({ id: 'friend', combatPos: at(0, 1), nettedTurns: 1 })],
      'SKILL BG_FREE_ALLY friend',
    ],
    ['a netted comrade far off is not', {}, [near, foe({ id: 'friend', combatPos: at(0, 5), nettedTurns: 1 })], 'ATTACK near'],
    [
      'taunted, it attacks the one who did it',
      { tauntedById: 'rude' },
      [near, fighter({ id: 'rude', combatPos: at(0, -1), equipment: { offHand: gear('s_buckler') } })],
      'ATTACK rude',
    ],
  ])('%s', (_, given, others, expected) => {
    expect(sum(decide({ ...soldier, ...given }, others))).toBe(expected);
  });

  // The key names no target, so it covers any use of the ability. With the escape turned down, the
  // netted branch falls through to an attack without a move.
  it('a netted unit whose escape was refused attacks from where it is', () => {
    const blockedActions = [{ type: 'SKILL', abilityId: 'BG_ESCAPE_NET' }] as const;
    expect(sum(decide({ ...soldier, nettedTurns: 1 }, [near], {}, { blockedActions }))).toBe('ATTACK near');
  });

  // The archer stands two hexes off and near only one, so the net follows threat and not distance.
  it('a net goes to the worst threat in reach', () => {
    const hunter = foe({ id: 'hunter', equipment: { ...sword, offHand: gear('n_plain') } });
    const archer = fighter({ id: 'archer', combatPos: at(0, 2), equipment: bow });
    expect(sum(decide(hunter, [near, archer]))).toBe('SKILL BG_THROW_NET archer');
  });

  // With the gate up, an enemy three hexes away is left alone, while one beside the guard is
  // attacked. Once the gate is dead, the same distant enemy draws the guard out.
  it('the reserve waits behind the gate until it is destroyed', () => {
    const siege = { layoutId: 'SIEGE_BORDER', gateUnitId: 'gate' } as SiegeScenario;
    const gate = (hp: number) =>
      foe({ id: 'gate', combatPos: at(-8, 0), isCombatStructure: true, combatRole: 'SIEGE_GATE', hp, isDead: hp === 0 });
    const guard = { ...soldier, siegeReserveUntilGateBreached: true };
    const far = fighter({ id: 'far', combatPos: at(-3, 0) });
    expect([sum(decide(guard, [far, gate(100)], { siege })), sum(decide(guard, [near, gate(100)], { siege }))]).toEqual([
      'WAIT',
      'ATTACK near',
    ]);
    expect(decide(guard, [far, gate(0)], { siege }).type).toBe('MOVE');
  });
});

describe('archers', () => {
  const archer = foe({ id: 'archer', aiType: 'ARCHER', combatPos: at(4, 0), stats: { rangedSkill: 60 }, equipment: bow });

  it('shoot when they can, and come no nearer than they must', () => {
    // The target is four hexes away, so the archer shoots without moving.
    expect(sum(decide(archer, [fighter({ id: 'target', combatPos: at(0, 0) })]))).toBe('ATTACK target');
    const target = fighter({ id: 'target', combatPos: at(-6, 0) });
    const move = decide(archer, [target]);
    // If the action isn't a MOVE, the expression is false, and the matcher fails on anything that
    // isn't a number. The line therefore checks the kind of action as well as the distance.
    expect(move.type === 'MOVE' && hexDistance(move.targetPos, target.combatPos)).toBeGreaterThanOrEqual(4);
  });

  // The enemy is on the side of low q, so a q of at least 3 keeps the archer level with the shield
  // or behind it, and a q below 9 shows that he has followed.
  it('stay behind their allies, but keep up with them', () => {
    const shield = foe({ id: 'shield', combatPos: at(3, 0), equipment: sword });
    const left = decide({ ...archer, combatPos: at(9, 0) }, [shield, fighter({ id: 'target', combatPos: at(-8, 0) })]);
    expect(left.type === 'MOVE' && left.targetPos.q).toBeGreaterThanOrEqual(3);
    expect(left.type === 'MOVE' && left.targetPos.q).toBeLessThan(9);
  });

  // The number in SWAP_WEAPONS_0 matches the first slot of the bag, which holds the sword in the
  // first case and the bow in the second. In the third case attacks are refused as a type, so the
  // archer has to use his legs.
  it('step away from enemies nearby, take a sword in a zone of control, and the bow again outside', () => {
    const bag = [gear('w_sword_1'), null, null, null];
    const assailant = fighter({ id: 'assailant', combatPos: at(3, 0), equipment: sword });
    expect(sum(decide({ ...archer, bag }, [assailant]))).toBe('SKILL SWAP_WEAPONS_0');
    const freed = { ...archer, equipment: { ...archer.equipment, ...sword }, bag: [gear('w_bow_1'), null, null, null] };
    expect(sum(decide(freed, [fighter({ id: 'far', combatPos: at(-2, 0) })]))).toBe('SKILL SWAP_WEAPONS_0');
    const away = decide(
      archer,
      [fighter({ id: 'archer too', combatPos: at(3, 0), equipment: bow })],
      {},
      {
        blockedActions: [{ type: 'ATTACK' }],
      },
    );
    expect(away.type === 'MOVE' && hexDistance(away.targetPos, at(3, 0))).toBeGreaterThan(2);
  });

  // With 3 action points the follower can take one plain step, which costs 2. Stepping to 6,0
  // leaves the enemy at 0,0 six hexes away, but the one at 4,1 only two, so in the second case he
  // stays where he is.
  it('when they can’t shoot, go to no hex from which they would step back', () => {
    const friend = foe({ id: 'friend', combatPos: at(3, 0), equipment: sword });
    const follower = { ...archer, combatPos: at(7, 0), currentAP: 3 };
    const behind = (enemy: CombatUnit) => sum(decide(follower, [friend, enemy]));
    expect(behind(fighter({ combatPos: at(0, 0) }))).toBe('MOVE 6,0');
    expect(behind(fighter({ combatPos: at(4, 1) }))).toBe('WAIT');
  });

  // The friend at 1,0 is on the straight line from the archer at 4,0 to the target at 0,0. That is
  // enough to turn the shot of the earlier test into a move.
  it('reload a crossbow, and go somewhere else when a friend covers the target', () => {
    const crossbow = { ...archer, crossbowLoaded: false, equipment: { ...archer.equipment, mainHand: gear('w_xbow_1') } };
    const target = fighter({ id: 'target', combatPos: at(0, 0) });
    expect(sum(decide(crossbow, [target]))).toBe('SKILL RELOAD');
    expect(decide(archer, [target, foe({ id: 'friend', combatPos: at(1, 0), equipment: sword })]).type).toBe('MOVE');
  });
});

describe('those who fight hand to hand', () => {
  // At 30 of 100 hit points the unit counts as wounded. The same band is faced twice, and the
  // friend at 9,0 is the one difference between holding off and closing in.
  it('hang back when wounded while an unhurt ally fights on, but not as the last', () => {
    const band = [-1, 0, 1].map((r) => fighter({ id: `guard ${r}`, combatPos: at(-2, r), equipment: sword }));
    const wounded = foe({ id: 'wounded', aiType: 'BANDIT', hp: 30, maxHp: 100, equipment: sword });
    const friend = foe({ id: 'friend', combatPos: at(9, 0), equipment: sword });
    // True if the chosen hex lies beside one of the band. An action without a hex, such as WAIT,
    // counts as not coming.
    const comes = (others: readonly CombatUnit[]) => {
      const { targetPos } = keyOfAction(decide(wounded, others));
      return targetPos !== undefined && band.some(({ combatPos }) => hexDistance(combatPos, targetPos) === 1);
    };
    expect([comes([...band, friend]), comes(band)]).toEqual([false, true]);
  });

  it('close in, and then stay with the enemy they have reached', () => {
    const bandit = foe({ id: 'bandit', aiType: 'BANDIT', combatPos: at(3, 0), equipment: sword });
    const target = fighter({ id: 'target', equipment: sword });
    const move = decide(bandit, [target]);
    expect(move.type === 'MOVE' && hexDistance(move.targetPos, target.combatPos)).toBe(1);
    // The weak enemy is two hexes from 1,0, so a single step would bring the bandit beside it.
    // That step would leave the target he already stands next to, and he waits instead.
    const tempting = fighter({ id: 'tempting', combatPos: at(3, -2), hp: 5 });
    expect(sum(decide({ ...bandit, combatPos: at(1, 0), currentAP: 3 }, [target, tempting]))).toBe('WAIT');
  });

  // Both enemies are three hexes away, so the shield goes up before contact. With isShieldWall
  // already set, raising it again must not be chosen.
  it('raise their shields before the enemy is there', () => {
    const shield = foe({
      id: 'shield',
      aiType: 'TANK',
      combatPos: at(3, 0),
      equipment: { ...sword, offHand: gear('s_buckler') },
    });
    const enemies = [fighter({ id: 'a' }), fighter({ id: 'b', combatPos: at(0, 1) })];
    expect(sum(decide(shield, enemies))).toBe('SKILL SHIELDWALL');
    expect(sum(decide({ ...shield, isShieldWall: true }, enemies))).not.toBe('SKILL SHIELDWALL');
  });

  // Both calls use the same wounds and enemies, so morale alone makes the difference.
  it('run when they are hurt and shaken, never while steady', () => {
    const wounded = foe({ id: 'wounded', aiType: 'BANDIT', hp: 15, morale: 'BREAKING', combatPos: at(5, 0), equipment: sword });
    const enemies = [0, 1, 2].map((r) => fighter({ id: `${r}`, combatPos: at(0, r) }));
    expect(decide(wounded, enemies).type).toBe('FLEE');
    expect(decide({ ...wounded, morale: 'STEADY' }, enemies).type).not.toBe('FLEE');
  });

  // From 4,1 both victims are five steps away, so distance doesn't favour either. The two wolves
  // already beside held are what draws the third one there.
  it('wolves close the ring round one victim', () => {
    const wolf = (id: string, q: number, r: number) =>
      foe({ id, aiType: 'BEAST', unitType: 'BEAST', combatPos: at(q, r), equipment: { mainHand: gear('w_sword_1') } });
    const [held, other] = [fighter({ id: 'held' }), fighter({ id: 'other', combatPos: at(0, 6) })];
    const move = decide(wolf('third', 4, 1), [wolf('first', 1, 0), wolf('second', 1, -1), held, other], {
      factionTactics: 'BEAST',
    });
    expect(move.type === 'MOVE' && hexDistance(move.targetPos, held.combatPos)).toBe(1);
  });
});

// The refusal is the key of the very action that was chosen before, with its target and ability.
// The same battle then yields a wait and not the same attack again.
it('the same battle and random numbers give the same decision; what was refused is not proposed again', () => {
  const units = [
    foe({ id: 'me', aiType: 'ARMY', equipment: sword, combatPos: at(1, 0) }),
    fighter({ id: 'only', equipment: sword }),
  ];
  const first = decide(units[0]!, [units[1]!]);
  expect(decide(units[0]!, [units[1]!])).toEqual(first);
  expect(sum(first)).toBe('ATTACK only');
  expect(sum(decide(units[0]!, [units[1]!], {}, { blockedActions: [keyOfAction(first)] }))).toBe('WAIT');
});
