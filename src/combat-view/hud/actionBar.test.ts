/*
 * Checks what the action bar offers and says: refusals of abilities, which buttons exist, the two
 * taps that end a turn, the list of coming turns, and the labels for whose turn it is and for a
 * unit's role. Battles are built afresh by `battleOf`, and variants are made by spreading over
 * shared units, so no test changes another's fixtures. Only the tests of the two taps depend on
 * time, and they run on fake timers. Expected texts are compared literally, so a change of wording
 * in the code has to be made here too.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import type { CombatUnit } from '../../combat/types';
import { abilitiesById } from '../../data/abilities';
import { viewOf } from '../testView';
import { abilityRefusal, barAbilities } from './abilityBar';
import { confirmTurnAction } from './confirmTurnAction';
import { turnBarEntries, whoActs } from './turnOrder';
import { unitRoleLabel } from './unitFacts';

/**
 * Must be exactly one hex from where `fighter()` stands, because the spear wall is refused only at
 * distance 1.
 */
const near = foe({ combatPos: { q: 1, r: 0 } });
const far = foe({ combatPos: { q: 6, r: 0 } });
const spearman = fighter({ equipment: { mainHand: gear('w_spear_1') } });
const crossbowman = fighter({ equipment: { mainHand: gear('w_xbow_2') } });

describe('an ability says why it can’t be used', () => {
  // The costs are fixed at 4 and 12 so that the refusals for action points and fatigue contain
  // known numbers, whatever the ability table says.
  const refusal = (unit: CombatUnit, abilityId: string, enemy = far) =>
    abilityRefusal(battleOf([unit, enemy]), unit, { ...abilitiesById.get(abilityId)!, apCost: 4, fatCost: 12 });

  // The third row has 0 action points and an enemy beside it, yet expects null: lowering a raised
  // wall is decided before the ladder of refusals is looked at. The two RELOAD rows reach the same
  // text by different ways, once without a crossbow and once with one already loaded.
  it.each([
    [spearman, 'SPEARWALL', far, null],
    [spearman, 'SPEARWALL', near, '附近有敌人时无法架起矛墙'],
    [{ ...spearman, isHalberdWall: true, currentAP: 0 }, 'SPEARWALL', near, null],
    [spearman, 'RELOAD', far, '当前无需装填'],
    [crossbowman, 'RELOAD', far, '当前无需装填'],
    [{ ...crossbowman, crossbowLoaded: false }, 'SHOOT', far, '弩未装填，先使用装填'],
    [{ ...spearman, currentAP: 1 }, 'BG_BANDAGE', near, '行动点不足（需要 4）'],
    [{ ...spearman, fatigue: 99 }, 'BG_BANDAGE', near, '体力不足（需要 12）'],
  ])('%#', (unit, abilityId, enemy, expected) => {
    expect(refusal(unit, abilityId, enemy)).toBe(expected);
  });
});

test('freeing an ally has a button only while one within reach is caught in a net', () => {
  const unit = fighter();
  const shown = (friend: CombatUnit) => barAbilities(battleOf([unit, friend]), unit).map(({ ability }) => ability.id);
  const friend = fighter({ id: 'friend', combatPos: { q: 0, r: 1 } });
  // The same friend is tried free, then netted one hex away, then netted five hexes away, so each
  // step differs from the one before in a single condition.
  expect(shown(friend)).not.toContain('BG_FREE_ALLY');
  expect(shown({ ...friend, nettedTurns: 1 })).toContain('BG_FREE_ALLY');
  expect(shown({ ...friend, nettedTurns: 1, combatPos: { q: 0, r: 5 } })).not.toContain('BG_FREE_ALLY');
});

describe('an order that ends the turn', () => {
  // The question is removed by a `setTimeout`, so without fake timers `advanceTimersByTime` could
  // not make it expire.
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // Each pair is a button and the milliseconds that pass before it is tapped, counted from the
  // previous tap.
  const taps = (...later: (readonly ['wait' | 'end', number])[]) => {
    const view = viewOf(battleOf([fighter(), far]));
    const order = vi.fn<() => void>();
    for (const [action, ms] of later) {
      vi.advanceTimersByTime(ms);
      confirmTurnAction(view, action, order);
    }
    return { view, times: order.mock.calls.length };
  };

  // 1300 ms must still be in time and 1400 ms too late, so the configured duration of the hint has
  // to lie above 1300 and at most at 1400.
  it('takes two taps on the same button, the second while the question is shown', () => {
    expect(taps(['wait', 0], ['wait', 1300]).times).toBe(1);
    expect(taps(['wait', 0], ['wait', 1400]).times).toBe(0);
    expect(taps(['wait', 0], ['end', 100]).times).toBe(0);
    // The second tap gives the order and clears the question, so the third only asks again: one
    // order, not two.
    expect(taps(['end', 0], ['end', 100], ['end', 100]).times).toBe(1);
  });

  it('shows its question for a moment', () => {
    const { view } = taps(['end', 0]);
    expect(view.ui.getState().turnActionHint?.primary).toBe('再次点击结束回合以确认');
    vi.advanceTimersByTime(1400);
    expect(view.ui.getState().turnActionHint).toBeNull();
  });
});

// With index 2 active, 'b' gets 0. The dead 'c' is left out but still uses up place 1, so after
// wrapping round, 'own' gets 2 and 'a' gets 3.
test('the coming turns begin with the active unit, skip the fallen and number namesakes', () => {
  const archer = foe({ id: 'a', name: '弓手' });
  const units = [fighter({ id: 'own', name: '公孙无忌' }), archer, { ...archer, id: 'b' }, { ...archer, id: 'c', isDead: true }];
  const entries = (units: readonly CombatUnit[]) =>
    turnBarEntries({ ...battleOf(units), currentUnitIndex: 2 }).map(({ orderNum, shortName }) => `${orderNum} ${shortName}`);
  expect(entries(units)).toEqual(['0 弓手2', '2 公孙无', '3 弓手1']);
  // Once 'a' has escaped, only one archer is left in the list, and it loses its number.
  expect(entries(units.map((unit) => (unit.id === 'a' ? { ...unit, hasEscaped: true } : unit)))).toEqual(['0 弓手', '2 公孙无']);
});

test('names that begin alike are told apart by how they end', () => {
  const names = ['秦军锐士', '秦军甲士', '秦军锐士', '秦军校尉', '山贼', '城头弓手·乱民', '工程兵2'].map((name, place) =>
    foe({ id: `${place}`, name }),
  );
  const entries = turnBarEntries(battleOf(names)).map(({ shortName }) => shortName);
  // Cut to three characters, the two 锐士 would read the same as each other, so they show their
  // ending and a number. The part after a dot is preferred, and a number at the end of a name
  // survives the cut.
  expect(entries).toEqual(['锐士1', '秦军甲', '锐士2', '秦军校', '山贼', '乱民', '工程2']);
});

test('a player who can’t give orders reads why', () => {
  const battle = battleOf([fighter(), far]);
  expect(whoActs({ ...battle, currentUnitIndex: 1 })).toBe('敌军行动');
  // A pending choice about the rout takes precedence over the plain text for an enemy's turn.
  expect(whoActs({ ...battle, currentUnitIndex: 1, routChoicePending: true })).toBe('敌军已溃');
  expect(whoActs(battleOf([fighter({ isAiControlled: true }), far]))).toBe('友军行动');
  expect(whoActs({ ...battle, automaticTurn: true })).toBe('无法听令');
  expect(whoActs({ ...battle, retreatAllActive: true })).toBe('我军撤退');
});

test('enemies are labelled by how they fight, the player’s units by their background', () => {
  expect([foe({ aiType: 'BANDIT' }), foe({ aiType: 'TANK' }), fighter({ backgroundId: '?' })].map(unitRoleLabel)).toEqual([
    '贼寇',
    '盾兵',
    '?',
  ]);
});
