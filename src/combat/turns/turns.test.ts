/*
 * Plays small battles through the battle store and checks the turns that the player doesn't
 * control: stun, panic, flight, special abilities, the siege ram and plain enemy attacks. `begin`
 * opens a battle, connects `playTurns` and lets the queued promises run. Log lines, battle ends
 * and automation reports are collected as they come, while units and state are read afresh from
 * the store. A test that gives an order afterwards calls `store.run` and then `settle` again,
 * because automatic turns go on asynchronously.
 */
import { describe, expect, it } from 'vitest';
import type { CombatAutomation } from '../engine/automation';
import { chaseRoutedEnemies } from '../engine/outcome';
import { handleEndTurn, orderGeneralRetreat } from '../engine/commands';
import { createInstantPace, openBattle } from '../engine/openBattle';
import { isPlayerTurn } from '../engine/turnOrder';
import { activeUnit, findUnit } from '../engine/units';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatState, CombatUnit, SiegeScenario } from '../types';
import { playTurns } from './unitTurn';

const at = (q: number, r: number) => ({ q, r });
const sword = { mainHand: gear('w_sword_1') };

/** Opens the battle and lets the computer play until it is the player's turn, or the battle is over. */
async function begin(units: readonly CombatUnit[], given: Partial<CombatState> = {}, luck = 0.5, automation?: CombatAutomation) {
  // Holds the log texts in the order they were sent, oldest first, unlike `combatLog`. Automation
  // reports are pushed into the same array.
  const lines: string[] = [];
  const ends: unknown[] = [];
  const pace = createInstantPace();
  const { store, buildDiagnosticPackage } = openBattle({
    state: battleOf(units, given),
    pace,
    // One fixed number answers each call, so a result doesn't depend on how many draws came before
    // it.
    random: () => luck,
    automation,
    onEvents: (events) => lines.push(...events.flatMap((event) => (event.type === 'log' ? [event.text] : []))),
    onEnd: (end) => ends.push(end),
  });
  // Has to come before `store.open()`, or the first turn would begin with nobody listening to play
  // it.
  playTurns({ store, automation, reportAutomationFailure: (_code, message) => lines.push(message) });
  store.open();
  const settle = async () => {
    // Each await lets promise callbacks that are already queued run. The instant pace needs no
    // real time, so microtasks are enough to get through the pauses. A chain of more than 500
    // steps would be cut off, and the test would then look at a half-played turn.
    for (let tick = 0; tick < 500; tick++) await Promise.resolve();
  };
  await settle();
  const unit = (id: string) => findUnit(store.getState(), id)!;
  // `state` and `unit` are functions because every change makes a new record: a unit read before
  // `settle` would still show its old values.
  return { store, lines, ends, unit, settle, pace, state: () => store.getState(), record: buildDiagnosticPackage };
}

const me = fighter({ id: 'me', combatPos: at(-10, 0), equipment: sword });
const enemy = foe({ id: 'enemy', combatPos: at(10, 0), equipment: sword });

describe('how a turn opens', () => {
  it('the stunned lose theirs, the player’s people too, once for each turn lost', async () => {
    // `me` goes from 1 lost turn to 0 and `enemy` from 2 to 1. Play then stops at `next`, so the
    // second lost turn of `enemy` is still to come and each name is logged just once.
    const { lines, unit, state } = await begin([
      { ...me, stunnedTurns: 1 },
      { ...enemy, stunnedTurns: 2 },
      fighter({ id: 'next' }),
    ]);
    expect(lines.filter((line) => line.includes('被击晕'))).toEqual(['😵 me 被击晕，无法行动！', '😵 enemy 被击晕，无法行动！']);
    expect([unit('me').stunnedTurns, unit('enemy').stunnedTurns, activeUnit(state())!.id]).toEqual([0, 1, 'next']);
  });

  it('nobody can give orders to a unit that runs or panics', async () => {
    // The enemy stands on the hex beside the runner, but its free attack is already marked as
    // used. With `me` gone, the turn passes to `next`, who can take orders.
    const { lines, state, unit } = await begin([
      { ...me, morale: 'FLEEING', combatPos: at(-14, 0) },
      fighter({ id: 'next' }),
      { ...enemy, combatPos: at(-13, 0), hasUsedFreeAttack: true },
    ]);
    expect(unit('me').hasEscaped).toBe(true);
    expect(lines).toContain('me 趁乱冲到边缘，成功逃离战场！');
    expect(isPlayerTurn(state())).toBe(true);
    // A breaking unit panics at a draw of 0.1. It stays in the battle and loses only this turn.
    const panicked = await begin([{ ...me, morale: 'BREAKING' }, fighter({ id: 'next' }), enemy], {}, 0.1);
    expect(panicked.lines[0]).toMatch('me 惊慌失措，无法行动！');
    expect(activeUnit(panicked.state())!.id).toBe('next');
  });

  it('the giant heals itself once, unless a heavy blow has stopped that', async () => {
    // `given` is spread last, so a test can override any value of the giant, its health included.
    const giant = (given: Partial<CombatUnit>) => [{ ...enemy, aiConfig: ['BOSS_SHANKUI'], maxHp: 200, hp: 100, ...given }, me];
    const whole = await begin(giant({}));
    const broken = await begin(giant({ regenBlockedTurns: 1 }));
    // Unblocked, 100 health becomes 120. Blocked, it stays at 100, and the counter drops from 1 to
    // 0, so the block is used up by the turn it spoils.
    expect([whole.unit('enemy').hp, broken.unit('enemy').hp, broken.unit('enemy').regenBlockedTurns]).toEqual([120, 100, 0]);
    expect(whole.lines.filter((line) => line.includes('岩质再生'))).toEqual(['🧱 enemy 岩质再生，回复 20 生命。']);
  });

  it('the devourer eats one corpse beside it', async () => {
    // Both (9, 0) and (9, 1) touch the devourer's hex (10, 0), so either could be eaten; only the
    // first may disappear.
    const corpses = [0, 1].map((place) => fighter({ id: `corpse-${place}`, combatPos: at(9, place), isDead: true, hp: 0 }));
    const { unit, lines } = await begin([{ ...enemy, aiConfig: ['BOSS_TAOYAN'], hp: 50 }, me, ...corpses]);
    expect(corpses.map(({ id }) => unit(id).corpseRemoved ?? false)).toEqual([true, false]);
    expect(unit('enemy').hp).toBeGreaterThan(50);
    expect(lines.filter((line) => line.includes('吞噬尸体'))).toHaveLength(1);
  });
});

// The third value is the time in milliseconds that the pace has counted when the player's turn
// comes. A sword blow costs 4 points here, so 1 point is too few for any, and 5 points leave 1
// after the first. That blow accounts for the 900 ms between the rows.
it.each([
  ['has no action points', 1, 900],
  ['has none left after one blow', 5, 1800],
])('an enemy who %s ends his turn without further pauses', async (_, currentAP, ms) => {
  const { pace } = await begin([
    { ...enemy, combatPos: at(-9, 0), currentAP },
    { ...me, hp: 500, maxHp: 500 },
  ]);
  expect(pace.now()).toBe(ms);
});

it('the record tells what an enemy’s turn came to', async () => {
  const { record } = await begin([
    { ...enemy, combatPos: at(-9, 0), currentAP: 5 },
    { ...me, hp: 500, maxHp: 500 },
  ]);
  // The player's unit doesn't play itself, so the one automatic turn so far is the enemy's: 5
  // points less one blow of 4 leaves 1.
  const end = record!().events.find(({ type }) => type === 'ai.turn.end');
  expect(end).toMatchObject({ message: 'enemy AI turn completed', data: { actionsPerformed: 1, remainingAP: 1 } });
});

describe('who plays', () => {
  it('the enemies come and strike; then it is the player’s turn again', async () => {
    const { store, state, lines, settle } = await begin([me, { ...enemy, combatPos: at(-7, 0) }]);
    expect([isPlayerTurn(state()), lines]).toEqual([true, []]);
    store.run(handleEndTurn);
    await settle();
    expect([state().round, isPlayerTurn(state())]).toEqual([2, true]);
    // Leaves open whether the blow hit. The letters "me" don't occur inside "enemy", so the second
    // check can't be met by the attacker's own name.
    expect(lines.some((line) => line.startsWith('enemy') && line.includes('me'))).toBe(true);
  });

  it('the order to retreat takes everybody off the field, from the turn in which it is given', async () => {
    const { store, unit, ends, settle } = await begin([
      { ...me, combatPos: at(-14, 0) },
      fighter({ id: 'other', combatPos: at(0, 14) }),
      enemy,
    ]);
    // `me` already has the turn, so no new turn announces the retreat; the store subscription in
    // `playTurns` has to start it. The single entry in `ends` also shows that the battle ends just
    // once.
    store.run(orderGeneralRetreat);
    await settle();
    expect([unit('me').hasEscaped, unit('other').hasEscaped]).toEqual([true, true]);
    expect(ends).toEqual([expect.objectContaining({ victory: false, isRetreat: true })]);
  });

  it('nobody moves on while the player is asked whether to let the enemy run', async () => {
    // `as const` keeps the morale a literal type; a widened string wouldn't fit `CombatUnit`.
    const runner = { ...enemy, morale: 'FLEEING' } as const;
    const { store, state, unit, settle } = await begin([runner, me]);
    // The only enemy flees, so the whole side is in flight and the question comes up. Although
    // `begin` has let the promises run, the runner hasn't left its hex.
    expect([state().routChoicePending, unit('enemy').combatPos]).toEqual([true, at(10, 0)]);
    store.run(chaseRoutedEnemies);
    await settle();
    expect(unit('enemy').combatPos).not.toEqual(at(10, 0));
  });

  it('under automation a unit that uses up its actions, but not its action points, is reported', async () => {
    const automation = { actionDelayMs: 0, maxActionsPerTurn: 1 };
    const { lines, state } = await begin([{ ...enemy, combatPos: at(-9, 0) }, me], {}, 0.5, automation);
    expect(lines.at(-1)).toBe('enemy reached maxActionsPerTurn=1 with 5 AP remaining.');
    // The report doesn't end the turn: the enemy stays the active unit with its 5 points unspent.
    expect(activeUnit(state())!.id).toBe('enemy');
  });
});

describe('what only the computer’s units do', () => {
  const archer = fighter({ id: 'archer', combatPos: at(6, 0), hp: 300, maxHp: 300, equipment: { mainHand: gear('w_bow_1') } });

  it('a leap lands beside its victim, strikes at once and leaves the leaper open', async () => {
    const { unit, lines } = await begin([{ ...enemy, aiConfig: ['BOSS_QIONGQI'], currentAP: 9 }, archer]);
    expect(lines.slice(0, 2)).toEqual(['🪽 enemy 飞扑到 archer 身侧，落地后露出破绽！', expect.stringContaining('飞扑')]);
    // The leap takes all 9 points, yet the blow after it still happens, so that blow can't depend
    // on points being left.
    expect([unit('enemy').qiongqiVulnerableTurns, unit('enemy').qiongqiLastLeapRound, unit('enemy').currentAP]).toEqual([
      1, 1, 0,
    ]);
  });

  it('a man whom a boar has rammed out of reach can’t strike back', async () => {
    const mainHand = { ...gear('w_sword_1'), grantedAbilities: ['BEAST_CHARGE'] };
    const boar = foe({ aiConfig: ['BEAST_BOAR'], combatPos: at(10, 0), currentAP: 9, equipment: { mainHand } });
    // The archer is ready to riposte, but the charge pushes him away first. The distance is
    // measured after the push, so at 2 hexes his answer is refused and logged.
    const { unit, lines } = await begin([boar, { ...archer, isRiposte: true }], {}, 0.05);
    expect(unit('archer').combatPos).not.toEqual(archer.combatPos);
    expect(lines).toContain('🔄 archer 未反击：本次攻击距离为 2，不属于贴身攻击。');
  });

  it('a fox charms units with little resolve, and must pause whether she succeeds or not', async () => {
    const fox = { ...enemy, aiConfig: ['QINGQIU_CHARMER'], currentAP: 5 };
    const weak = fighter({ id: 'weak', combatPos: at(7, 0), stats: { resolve: 10 } });
    const { unit, lines } = await begin([fox, me, weak]);
    expect(lines[0]).toBe('🦊 weak 未能抵抗婴啼摄魂，暂时倒戈！');
    expect([unit('weak').team, unit('enemy').qingqiuCharmCooldownTurns]).toEqual(['ENEMY', 3]);
    // At the same draw of 0.5, resolve 10 gives in and 90 holds. The cooldown is 3 in both cases,
    // so a failed attempt costs the fox as much as a successful one.
    const firm = await begin([fox, me, { ...weak, stats: { ...weak.stats, resolve: 90 } }]);
    expect([firm.unit('weak').team, firm.unit('enemy').qingqiuCharmCooldownTurns]).toEqual(['PLAYER', 3]);
  });

  it('the ram moves or strikes the gate, and the log says what is in its way', async () => {
    // Only some fields of the scenario are filled in, hence the cast.
    const siege = {
      layoutId: 'SIEGE_BORDER',
      gateUnitId: 'gate',
      ramUnitId: 'ram',
      engineerUnitIds: ['hand'],
      requiredEngineers: 1,
      ramDamage: 90,
      ramAdvanceDistance: 2,
    } as unknown as SiegeScenario;
    const ram = fighter({ id: 'ram', combatPos: at(0, 0), isCombatStructure: true, combatRole: 'SIEGE_RAM' });
    const hand = fighter({ id: 'hand', combatPos: at(-1, 0), isAiControlled: true, combatRole: 'SIEGE_ENGINEER' });
    const gate = foe({ id: 'gate', combatPos: at(6, 0), isCombatStructure: true, combatRole: 'SIEGE_GATE' });
    const free = await begin([ram, hand, gate, me], { siege });
    expect([free.unit('ram').combatPos, free.lines]).toEqual([at(2, 0), ['🛞 工程队推动攻城车向城门前进。']]);
    // `me` stands on the very next hex of the lane, so the ram doesn't even go part of its 2
    // hexes.
    const blocked = await begin([ram, hand, gate, { ...me, combatPos: at(1, 0) }], { siege });
    expect([blocked.unit('ram').combatPos, blocked.lines]).toEqual([at(0, 0), ['🛑 攻城车停止推进：me占住中央车道，请移开。']]);
    // The ram starts on the hex before the gate, with its engineer moved along to stay beside it.
    // The log gives the full 90 damage although the gate has just 50 health left.
    const arrived = await begin([{ ...ram, combatPos: at(5, 0) }, { ...hand, combatPos: at(4, 0) }, { ...gate, hp: 50 }, me], {
      siege,
    });
    expect(arrived.lines).toEqual(['💥 攻城车猛撞城门，造成 90 点结构伤害！', '🏯 城门轰然倒塌，城内守军已经暴露！']);
  });
});
