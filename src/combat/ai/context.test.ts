/*
 * Tests what a unit's context offers to the AI: who counts as friend or foe, which attacks are
 * usable, which refused actions are held back, and how a faction's tactics change ratings. Units
 * are placed by hand, so the hexes decide who is adjacent to whom. The tactics tests start from a
 * rating of 100, so the expected numbers read as percentages.
 */
import { describe, expect, it } from 'vitest';
import { abilitiesById } from '../../data/abilities';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatUnit } from '../types';
import { type AiAction, buildAiContext, getUsableAttackAbilities, isActionBlocked } from './context';

const at = (q: number, r: number) => ({ q, r });
const ids = (units: readonly { id: string }[]) => units.map(({ id }) => id);

it('sees only those in play, and itself in neither list', () => {
  // The dead and the escaped unit stand right beside `me`, so they would show up as adjacent if
  // they were not left out.
  const me = foe({ id: 'me' });
  const units = [
    me,
    foe({ id: 'friend', combatPos: at(0, 1) }),
    fighter({ id: 'near', combatPos: at(1, 0) }),
    fighter({ id: 'dead', combatPos: at(-1, 0), isDead: true }),
    fighter({ id: 'gone', combatPos: at(0, -1), hasEscaped: true }),
    fighter({ id: 'far', combatPos: at(5, 0) }),
  ];
  const { allies, enemies, adjacentEnemies, inZoC } = buildAiContext(me, battleOf(units));
  expect([ids(allies), ids(enemies), ids(adjacentEnemies), inZoC]).toEqual([['friend'], ['near', 'far'], ['near'], true]);
});

it('an attack must be paid for, and a crossbow loaded', () => {
  // The equipment is set after `given`, so every shooter holds the crossbow and a case changes
  // only its state.
  const shooter = (given: Partial<CombatUnit>) =>
    ids(getUsableAttackAbilities(fighter({ ...given, equipment: { mainHand: gear('w_xbow_1') } })));
  expect(shooter({})).toContain('SHOOT');
  // Each case fails for a single reason: no bolt, too few action points, too much fatigue.
  expect([shooter({ crossbowLoaded: false }), shooter({ currentAP: 1 }), shooter({ fatigue: 100 })]).toEqual([[], [], []]);
});

describe('what was refused', () => {
  const slash = abilitiesById.get('SLASH')!;
  const attack: AiAction = { type: 'ATTACK', targetUnitId: 'a', ability: slash };
  const move: AiAction = { type: 'MOVE', targetPos: at(1, 2) };

  // A field left out of the refusal matches anything, so a bare MOVE blocks every move. A field
  // that is given must be equal: an attack has no `targetPos`, so a refusal naming one does not
  // cover it.
  it.each([
    [attack, { type: 'ATTACK', targetUnitId: 'a', abilityId: 'SLASH' }, true],
    [attack, { type: 'ATTACK', targetUnitId: 'b' }, false],
    [attack, { type: 'ATTACK', abilityId: 'CHOP' }, false],
    [attack, { type: 'ATTACK', targetPos: at(0, 0) }, false],
    [move, { type: 'MOVE' }, true],
    [move, { type: 'MOVE', targetPos: at(1, 2) }, true],
    [move, { type: 'MOVE', targetPos: at(2, 1) }, false],
  ] as const)('%o is not proposed again after %o: %s', (action, refused, isBlocked) => {
    expect(isActionBlocked(action, [refused])).toBe(isBlocked);
  });
});

describe('a side has its way of fighting', () => {
  const me = foe({ id: 'me', aiType: 'ARMY' });
  // Both friends stand next to the target at 4,0, on nearly opposite sides, while `me` is not
  // beside it.
  const friends = [at(3, 0), at(5, -1)].map((combatPos, index) => foe({ id: `friend-${index}`, combatPos }));
  const target = fighter({ id: 'target', combatPos: at(4, 0), hp: 40 });
  // Only the faction differs between the cases, so any change in the numbers comes from its
  // tactics.
  const contextOf = (factionTactics?: string) => buildAiContext(me, battleOf([me, ...friends, target], { factionTactics }));

  it.each([
    ['UNDEAD', 140],
    ['BEAST', 160],
    ['NOMAD', 125],
    ['BANDIT', 120],
    ['CULT', 115],
    ['STRANGERS', 100],
    [undefined, 100],
  ])('%s: a wounded, lonely, half surrounded target is worth %d', (type, worth) => {
    const context = contextOf(type);
    // A faction without a modifier leaves the 100 as it is. The comparison allows for rounding in
    // fractional factors.
    expect(context.tactics.targetModifier?.(target, 100, context) ?? 100).toBeCloseTo(worth, 9);
  });

  it.each([
    ['UNDEAD', 130],
    ['BEAST', 140],
    ['NOMAD', 103],
    ['BANDIT', 100],
    ['CULT', 116],
  ])('%s: a place at the side of both friends and the target is worth %d', (type, worth) => {
    const context = contextOf(type);
    // The hex 4,-1 touches the target and both friends at once, so bonuses for company and for
    // contact can apply together.
    expect(context.tactics.positionModifier?.(at(4, -1), 100, context) ?? 100).toBe(worth);
  });
});
