/*
 * Plays small battles through the turn-order engine and checks who acts next, in what order and
 * with what left. Most cases start from a shared state, pass it through the engine's functions and
 * read the returned state; the functions leave their input alone, so the shared battles can be
 * used again. Many set `currentUnitIndex` by hand to start late in a round. Action points show
 * whether a turn has newly begun: test units are made with 1, and a refresh brings 9.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatState, CombatUnit } from '../types';
import { endAllPlayerTurns, remainingPlayerTurnIds, waitActiveUnit, waitAllPlayerUnits } from './commands';
import { applyStagger, moveUnitNextInTurnOrder, passTurn, sortTurnOrderByInitiative } from './turnOrder';
import { activeUnit } from './units';

/**
 * `given` is spread first, so the id, the initiative, the 1 AP and the fatigue of 0 override what
 * it holds.
 */
const named = (id: string, initiative: number, given: Partial<CombatUnit> = {}): CombatUnit =>
  fighter({ ...given, id, stats: { initiative }, currentAP: 1, fatigue: 0 });
const four = battleOf([named('A', 60), named('B', 50), named('C', 40), named('D', 30)]);

/**
 * The joined string can be read back only while ids are one letter long; battles with longer ids
 * compare arrays or use commas.
 */
const orderOf = (state: CombatState): string => state.turnOrder.join('');
const unitOf = (state: CombatState, id: string) => state.units.find((unit) => unit.id === id)!;

describe('a round', () => {
  it('goes on after waits, and the next begins by initiative again', () => {
    // A waits and moves to the end: BCDA. The turn passes to C, who waits too and lands behind A:
    // BDAC, with D now in the second place.
    const bActs = waitActiveUnit(four);
    expect([orderOf(bActs), activeUnit(bActs)?.id]).toEqual(['BCDA', 'B']);
    const dActs = waitActiveUnit(passTurn(bActs));
    expect([orderOf(dActs), activeUnit(dActs)?.id]).toEqual(['BDAC', 'D']);
    const aReturns = passTurn(dActs);
    // `giveTurn` skips `beginTurn` for a unit with a `waitCount` above 0, so A comes back with the
    // 1 AP it had left.
    expect(activeUnit(aReturns)).toMatchObject({ id: 'A', currentAP: 1, waitCount: 1 });
    const second = passTurn(passTurn(aReturns));
    // C takes its delayed turn, then the search wraps. The new order is sorted by initiative (60,
    // 50, 40, 30), so the waits of round 1 leave no trace in it.
    expect([orderOf(second), second.round, activeUnit(second)?.id]).toEqual(['ABCD', 2, 'A']);
    expect(activeUnit(second)).toMatchObject({ currentAP: 9, waitCount: 0 });
  });

  it('skips the dead and the gone, and wraps when nobody is left behind the active one', () => {
    // B and C are dead and D has escaped. The search from place 1 passes all three and meets A
    // again at step 3, where 1 + 3 reaches the length of 4 and counts as wrapped.
    const units = four.units.map((unit) =>
      unit.id === 'A' ? unit : { ...unit, isDead: unit.id !== 'D', hasEscaped: unit.id === 'D' },
    );
    const next = passTurn({ ...four, units });
    expect([next.round, activeUnit(next)?.id]).toEqual([2, 'A']);
  });

  it('begins with units that used adrenaline, and ends stances only for the first to act', () => {
    const stances = { isRiposte: true, isShieldWall: true };
    const units = four.units.map((unit) => ({ ...unit, ...stances, adrenalineActive: unit.id === 'C' }));
    // D is the last in the order, so passing its turn starts round 2. C goes ahead of A and B
    // despite its initiative of 40, and its adrenaline is used up by that.
    const next = passTurn({ ...four, units, currentUnitIndex: 3 });
    expect(orderOf(next)).toBe('CABD');
    expect(unitOf(next, 'C')).toMatchObject({ isRiposte: false, isShieldWall: false, adrenalineActive: false });
    // `startNewRound` copies the two stance flags back for units that aren't first, so A stays
    // protected until its own turn comes.
    expect(unitOf(next, 'A')).toMatchObject(stances);
  });

  it('keeps the former order of equal initiative, with new units last', () => {
    // The former order gives y place 0 and x place 1. The new unit gets 2, the length of that
    // order, plus its own index 1, so 3 puts it last.
    const equals = ['x', 'new', 'y'].map((id) => named(id, 50));
    expect(sortTurnOrderByInitiative(equals, ['y', 'x'])).toEqual(['y', 'x', 'new']);
  });

  it('ends a taunt after the taunted unit’s turn', () => {
    const taunted = { ...four, units: four.units.map((unit) => ({ ...unit, tauntedById: 'foe' })) };
    // A's turn ends, so its taunt goes. B has just got the turn and must still act under its
    // taunt.
    expect(passTurn(taunted).units.map((unit) => unit.tauntedById)).toEqual([undefined, 'foe', 'foe', 'foe']);
  });
});

describe('a stance', () => {
  const stances = { isShieldWall: true, isRiposte: true, reachAdvantageBonus: 25 };
  const none = { isShieldWall: false, isRiposte: false, reachAdvantageBonus: 0 };
  // Both units hold stances, so the test can tell the stance of the one who gets the turn from
  // that of the one who leaves it.
  const [first, next] = [named('A', 60, stances), foe({ ...stances, id: 'next' })];

  it.each([
    ['ends his turn', passTurn],
    ['waits', waitActiveUnit],
    ['lets all wait', waitAllPlayerUnits],
    ['ends the turns of all', endAllPlayerTurns],
  ])('ends when its unit gets the turn after one who %s', (_, leaveOff) => {
    expect(activeUnit(leaveOff(battleOf([first, next])))).toMatchObject({ id: 'next', ...none });
  });

  it('outlasts a wait that is ordered before its unit’s turn, or after which its unit keeps the turn', () => {
    // The enemy acts first after this order, and the unit `next` hasn't been on turn yet. Its
    // shield wall and riposte must therefore hold through the enemy's turn, and they end two
    // passes later.
    const waiting = waitAllPlayerUnits(battleOf([first, { ...next, team: 'PLAYER' }, foe()]));
    expect(unitOf(waiting, 'next')).toMatchObject({ isShieldWall: true, isRiposte: true });
    expect(activeUnit(passTurn(passTurn(waiting)))).toMatchObject({ id: 'next', ...none });
    // A is alone, so its wait gives the turn straight back to it. That isn't a new turn, and even
    // the reach bonus of 25 stays.
    expect(activeUnit(waitActiveUnit(battleOf([first])))).toMatchObject({ id: 'A', ...stances });
  });
});

it('a staggered unit acts last, and late in the next round too', () => {
  // B stands behind the active A, so it can still be moved to the end of round 1. The stagger then
  // lasts through round 2.
  const staggered = applyStagger(four, 'B');
  expect(orderOf(staggered)).toBe('ACDB');
  const next = passTurn({ ...staggered, currentUnitIndex: 3 });
  expect(orderOf(next)).toBe('ACDB');
  // Round 3 lies past the stagger's last round, so `beginRound` removes the mark.
  expect(unitOf(passTurn({ ...next, currentUnitIndex: 3 }), 'B').staggeredUntilRound).toBeUndefined();
});

it('an ally is called up only while it has yet to act', () => {
  const later = { ...four, currentUnitIndex: 1 };
  // B is active at place 1. D is taken out and put in at place 2, before C.
  expect(orderOf(moveUnitNextInTurnOrder(later, 'B', 'D'))).toBe('ABDC');
  // `toBe` compares identity: a refused call must return the very same state, which lets a caller
  // notice that nothing happened. A has already acted here, and in the next check A isn't on turn.
  expect(moveUnitNextInTurnOrder(later, 'B', 'A')).toBe(later);
  expect(moveUnitNextInTurnOrder(later, 'A', 'D')).toBe(later);
});

describe('orders for everybody', () => {
  const spear = { mainHand: gear('w_spear_2') };
  // The enemy stands between the player's units, so an order for everybody has to reach past it.
  const mixed = battleOf([
    named('A', 60),
    foe(),
    named('B', 50, { equipment: { ...fighter().equipment, ...spear } }),
    named('C', 40),
  ]);

  it('cover the player’s units from the active one on', () => {
    expect(remainingPlayerTurnIds({ ...mixed, currentUnitIndex: 2 })).toEqual(['B', 'C']);
    // With the enemy on turn there is nothing to command, although B and C are still to act.
    expect(remainingPlayerTurnIds({ ...mixed, currentUnitIndex: 1 })).toEqual([]);
  });

  it('leave out units that the player can’t command', () => {
    // One unit for each reason: led by the computer, stunned, or fleeing. They stand between A and
    // B, so the list of commanded units has to go on past them.
    const others = [
      named('ram', 1, { isAiControlled: true, combatRole: 'SIEGE_RAM' }),
      named('stunned', 1, { stunnedTurns: 1 }),
      named('fleeing', 1, { morale: 'FLEEING' }),
    ];
    const siege = battleOf([named('A', 60), ...others, named('B', 50)]);
    expect(remainingPlayerTurnIds(siege)).toEqual(['A', 'B']);
    expect(activeUnit(endAllPlayerTurns(siege))?.id).toBe('ram');
  });

  it('wait all: each keeps a turn, after everybody else', () => {
    const waited = waitAllPlayerUnits(mixed);
    expect(waited.turnOrder).toEqual(['foe', 'A', 'B', 'C']);
    expect(activeUnit(waited)).toMatchObject({ id: 'foe', currentAP: 9 });
    // A's turn had begun before the wait, so it keeps its 1 AP. B hadn't had its turn and comes
    // out with a full 9.
    expect([unitOf(waited, 'A').currentAP, unitOf(waited, 'B').currentAP]).toEqual([1, 9]);
    // Waiting again with A on turn puts A, B and C behind the enemy once more, which gives the
    // same order.
    expect(waitAllPlayerUnits({ ...waited, currentUnitIndex: 1 }).turnOrder).toEqual(waited.turnOrder);
  });

  it('end all: nobody of them acts again, and with nobody else left a new round begins', () => {
    const ended = endAllPlayerTurns(mixed);
    // The units that are done go before the enemy, so the round can't come to them again.
    expect([ended.turnOrder.join(), activeUnit(ended)?.id, ended.round]).toEqual(['A,B,C,foe', 'foe', 1]);
    // From B on, only B and C are left, and the enemy has had its place already. Ending both
    // finishes the round.
    expect(endAllPlayerTurns({ ...mixed, currentUnitIndex: 2 }).round).toBe(2);
  });

  it('the last to act keeps its turn when it waits', () => {
    const last = waitActiveUnit({ ...four, currentUnitIndex: 3 });
    // Nobody is behind D, so the wait is counted but doesn't start round 2.
    expect([activeUnit(last)?.id, activeUnit(last)?.waitCount, last.round]).toEqual(['D', 1, 1]);
  });
});
