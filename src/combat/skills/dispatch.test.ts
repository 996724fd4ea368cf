/*
 * Sends orders to the first unit of small battles and checks three things: the state afterwards,
 * the log lines, and the answer that tells what stays selected. The cases follow the checks of
 * useAbility: who may act at all, what hinders a unit, how the spear wall ends, and then attacks
 * and the throw with its two taps.
 */
import { describe, expect, it } from 'vitest';
import { getUnitAbilities } from '../rules/unitAbilities';
import { battleOf, enact, fighter, foe, gear, servicesFor } from '../testBattle';
import type { CombatState, Hex } from '../types';
import { type AbilityAnswer, useAbility } from './dispatch';

const hexAt = (q: number, r = 0): Hex => ({ q, r });

/**
 * The ability is looked up among those of the first unit, so that unit must have it through its
 * gear or perks. The answer is caught in a variable because enact hands back the state and the
 * events.
 */
function order(state: CombatState, abilityId: string, hex?: Hex, heldTargetId?: string, isBusy = false) {
  const ability = getUnitAbilities(state.units[0]!).find(({ id }) => id === abilityId)!;
  let answer: AbilityAnswer | undefined;
  const after = enact(state, servicesFor(0.01, { isBusy: () => isBusy }), (battle) => {
    answer = useAbility({ ability, hex, heldTargetId })(battle);
  });
  const lines = after.events.flatMap((event) => (event.type === 'log' ? [event.text] : []));
  return { state: after.state, actor: after.state.units[0]!, answer: answer!, lines };
}

const swordsman = (given: Parameters<typeof fighter>[0] = {}) =>
  fighter({ equipment: { mainHand: gear('w_sword_3') }, ...given });
const enemy = foe({ combatPos: hexAt(1) });

describe('an order is carried out only', () => {
  // Both orders must leave no trace, neither a change nor a log line. In the first battle there is
  // no fighter of the player's at all.
  it.each([
    ['on the player’s turn', battleOf([foe()]), false],
    ['while no net is in the air', battleOf([swordsman()]), true],
  ])('%s', (_, state, isBusy) => {
    expect(order(state, 'BG_BANDAGE', hexAt(0), undefined, isBusy)).toMatchObject({ state, lines: [] });
  });

  // Riposte costs 20 fatigue here, and at 95 only 5 are left, which are the two numbers in the
  // message.
  it('by a unit that isn’t fleeing and can take the fatigue', () => {
    expect(order(battleOf([swordsman({ morale: 'FLEEING' })]), 'RIPOSTE').lines).toEqual(['fighter 正在逃跑，无法行动！']);
    const tired = order(battleOf([swordsman({ fatigue: 95 })]), 'RIPOSTE');
    expect(tired.lines).toEqual(['体力不足！反击 需要 20 点，当前仅剩 5 点。']);
  });

  it('for a shot with no enemy beside the shooter', () => {
    const archer = fighter({ equipment: { mainHand: gear('w_bow_1') } });
    expect(order(battleOf([archer, enemy]), 'SHOOT', hexAt(1)).lines).toEqual([
      '⚔️ fighter 被敌方近战贴身：弓手被近战贴身，无法射击。',
    ]);
  });
});

describe('in the spear wall stance', () => {
  // Exhausted and without action points on purpose: ending the stance must work before any cost is
  // looked at.
  const spearman = fighter({
    isHalberdWall: true,
    perks: ['recover'],
    fatigue: 100,
    currentAP: 0,
    equipment: { mainHand: gear('w_spear_2') },
  });

  it('a unit can end it at no cost', () => {
    const lowered = order(battleOf([spearman]), 'SPEARWALL');
    // Compares the whole unit, so a change to anything but the stance would fail.
    expect(lowered.actor).toEqual({ ...spearman, isHalberdWall: false });
    expect(lowered.answer.staysSelected).toBe(false);
  });

  it('a unit can’t attack, and any other ability ends it first', () => {
    const rested = { ...spearman, fatigue: 20, currentAP: 9 };
    // A refused attack must leave the stance up, so the refusal has to come before the stance is
    // ended.
    const struck = order(battleOf([rested, enemy]), 'THRUST', hexAt(1));
    expect(struck).toMatchObject({ lines: ['🚧 fighter 处于矛墙架势，无法主动攻击！'], actor: { isHalberdWall: true } });
    const recovered = order(battleOf([rested]), 'RECOVER_SKILL');
    expect(recovered).toMatchObject({ actor: { isHalberdWall: false, fatigue: 10 }, answer: { staysSelected: false } });
    // One line for leaving the stance and one for the recovery itself.
    expect(recovered.lines).toHaveLength(2);
  });
});

// The strike takes action points from 9 to 5. A tap on the empty hex at q 2 finds no target and
// costs nothing.
it('an attack strikes the enemy on the tapped hex, and its ability stays selected', () => {
  const struck = order(battleOf([swordsman(), enemy]), 'SLASH', hexAt(1));
  expect(struck.actor.currentAP).toBe(5);
  expect(struck.state.units[1]!.hp).toBeLessThan(100);
  expect(struck.answer).toEqual({ staysSelected: true });
  expect(order(battleOf([swordsman(), enemy]), 'SLASH', hexAt(2)).actor.currentAP).toBe(9);
});

describe('throwing an enemy over the shoulder', () => {
  const captor = fighter({ equipment: { mainHand: gear('w_unique_xiangyu') }, perks: ['polearm_mastery'] });
  const state = battleOf([captor, { ...enemy, hp: 300, maxHp: 300 }]);

  it('takes two taps', () => {
    // Nothing is remembered between orders, so the test passes the held enemy's id itself, as the
    // caller has to. The enemy stands at q 1 and the captor at q 0: q 3 isn't behind him and is
    // turned down with the hold kept, while q -1 is right behind him and completes the throw.
    const first = order(state, 'XIANGYU_CAPTURE', hexAt(1));
    expect(first.answer.hold).toMatchObject({ targetId: 'foe', hint: { primary: '已锁定 foe' } });
    const wide = order(state, 'XIANGYU_CAPTURE', hexAt(3), 'foe');
    expect(wide.answer.hold?.hint.primary).toBe('该地块不能作为抛投落点');
    const thrown = order(state, 'XIANGYU_CAPTURE', hexAt(-1), 'foe');
    expect(thrown.answer.hold).toBeUndefined();
    expect(thrown.state.units[1]!.combatPos).toEqual(hexAt(-1));
  });

  // The boss is turned down at the first tap, so no hold begins and no second tap is awaited. This
  // depends on the combat constant for throwing bosses being 0 or less.
  it('does not work on a boss', () => {
    const boss = battleOf([captor, { ...enemy, isBossUnit: true }]);
    const refused = order(boss, 'XIANGYU_CAPTURE', hexAt(1));
    expect(refused.answer.hold).toBeUndefined();
    expect(refused.lines[0]).toContain('无法被「霸王擒将」抛投');
  });
});
