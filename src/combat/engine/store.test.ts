/*
 * Plays small battles with instant pauses and dice fixed at 0.5, to check how the store runs
 * commands, turns and endings. `begin` opens a store and collects its events and hand-overs. The
 * commit and the follow-ups are done before `store.run` returns, so the state can be read at once.
 * `onEnd` is called later, through a promise, so tests await one before they read the final
 * `ends`.
 */
import { describe, expect, it } from 'vitest';
import { applyDamage } from '../damage/applyDamage';
import { battleOf, fighter, foe } from '../testBattle';
import type { CombatState } from '../types';
import type { Command } from './battle';
import { endTurn, endTurnWhenIdle, handleEndTurn, handleWait, orderGeneralRetreat } from './commands';
import type { BattleEvent } from './events';
import { changeTerrainSeed, winAtOnce } from './gmCommands';
import { type BattleOptions, createInstantPace, openBattle } from './openBattle';
import { chaseRoutedEnemies, type CombatHandOver, stopChase } from './outcome';
import { activeUnit, findUnit } from './units';

const apart = { combatPos: { q: 9, r: 0 } };
const units = [fighter({ id: 'first' }), fighter({ id: 'second', combatPos: { q: 0, r: 3 } }), foe(apart)];

function begin(state: CombatState = battleOf(units), options: Partial<BattleOptions> = {}) {
  const ends: CombatHandOver[] = [];
  const events: BattleEvent[] = [];
  const { store } = openBattle({
    state,
    pace: createInstantPace(),
    random: () => 0.5,
    onEnd: (end) => ends.push(end),
    onEvents: (told) => events.push(...told),
    ...options,
  });
  // Opening settles the follow-ups and announces the first turn, so a listener added after `begin`
  // hears only later turns.
  store.open();
  const lines = () => events.flatMap((event) => (event.type === 'log' ? [event.text] : []));
  return { store, ends, events, lines };
}

/**
 * Takes all ids in one command, so several units fall before any follow-up looks at the battle.
 * Damage goes through `applyDamage`, whereas `changeUnits` sets fields directly.
 */
const kill =
  (...ids: string[]): Command =>
  (battle) =>
    ids.forEach((targetId) => applyDamage(battle, { targetId, damage: 999, sourceId: 'first' }));
const changeUnits =
  (change: Partial<CombatState['units'][number]>, ...ids: string[]): Command =>
  (battle) =>
    ids.forEach((id) => battle.changeUnit(id, (unit) => ({ ...unit, ...change })));

describe('a command', () => {
  it('sees its changes in the now, not in the view, and each is made once', () => {
    const { store } = begin();
    let runs = 0;
    store.run((battle) => {
      // `++runs` shows whether the change is computed again: once gives 100 − 1 − 10 = 89 and a
      // count of 1.
      battle.changeUnit('first', (unit) => ({ ...unit, hp: unit.hp - ++runs }));
      battle.changeUnit('first', (unit) => ({ ...unit, hp: unit.hp - 10 }));
      expect([findUnit(battle.view, 'first')?.hp, battle.unit('first')?.hp]).toEqual([100, 89]);
    });
    expect([runs, findUnit(store.getState(), 'first')?.hp]).toEqual([1, 89]);
  });

  it('is played to the view before the board changes', () => {
    const seen: (number | undefined)[] = [];
    const presentation = {
      busy: false,
      whenIdle: () => Promise.resolve(),
      play: (events: readonly BattleEvent[]) => {
        // Reads the store in the middle of a commit, where the old state with 100 hp still stands.
        // Looking only at the shake also keeps events played during `begin` from touching `store`
        // before it is assigned, which would throw.
        if (events.some((event) => event.type === 'shake')) seen.push(findUnit(store.getState(), 'foe')?.hp);
      },
    };
    const { store } = begin(undefined, { presentation });
    store.run((battle) => {
      changeUnits({ hp: 1 }, 'foe')(battle);
      battle.tell({ type: 'shake', strength: 'light' });
    });
    expect([seen, findUnit(store.getState(), 'foe')?.hp]).toEqual([[100], 1]);
  });

  it('that fails leaves the battle as it was, and the next one runs', () => {
    const { store } = begin();
    const before = store.getState();
    // The kill changes only the draft in `battle`. An error skips the commit, so the same state
    // object remains. The running flag is cleared even then, or the next command would be refused.
    const fails: Command = (battle) => {
      kill('foe')(battle);
      throw new Error('no');
    };
    expect(() => store.run(fails)).toThrow('no');
    expect(store.getState()).toBe(before);
    store.run(endTurn);
    expect(activeUnit(store.getState())?.id).toBe('second');
  });
});

describe('a turn', () => {
  it('is announced once, and its late commands do nothing', async () => {
    const { store } = begin();
    const announced: string[] = [];
    store.onTurn((turn) => announced.push(turn.unitId));
    const first = store.turn;
    await endTurnWhenIdle(store, first);
    // The token is stale by now, so this second call must not end the turn of 'second' as well.
    await endTurnWhenIdle(store, first);
    expect(store.runInTurn(first, kill('second'))).toBeUndefined();
    expect([announced, activeUnit(store.getState())?.id]).toEqual([['second'], 'second']);
  });

  it('of a unit that comes back after a wait is a new one', () => {
    const { store } = begin(battleOf([units[0]!, units[1]!]));
    const first = store.turn;
    // After both have waited, 'first' has the turn again. The unit id matches the old token, so it
    // takes the turn's number to tell them apart.
    store.run(handleWait);
    store.run(handleWait);
    expect([store.turn.unitId, store.isCurrent(first)]).toEqual(['first', false]);
  });

  it('ends by itself when its unit falls', () => {
    const { store } = begin();
    store.run(kill('first'));
    expect(activeUnit(store.getState())?.id).toBe('second');
  });

  it('that an automatic step has taken over takes no orders', () => {
    const { store } = begin();
    // Setting the flag changes neither unit nor round, so the turn stays the same. The player's
    // orders are refused, but the plain `endTurn` goes through, and the commit that starts the
    // next turn clears the flag.
    store.run((battle) => battle.change((state) => ({ ...state, automaticTurn: true })));
    const { turn } = store;
    store.run(handleWait);
    store.run(handleEndTurn);
    expect(store.turn).toBe(turn);
    store.run(endTurn);
    expect(store.getState().automaticTurn).toBe(false);
  });

  it('ends only after the animation of a net', async () => {
    // A promise runs its function at once, so `land` can resolve `landed` from here on. `busy`
    // stays true throughout: it refuses the player's order, while `endTurnWhenIdle` waits for the
    // promise.
    let land = () => {};
    const landed = new Promise<void>((resolve) => (land = resolve));
    const { store } = begin(undefined, { presentation: { busy: true, whenIdle: () => landed, play: () => {} } });
    const ended = endTurnWhenIdle(store, store.turn);
    store.run(handleEndTurn);
    expect(activeUnit(store.getState())?.id).toBe('first');
    land();
    await ended;
    expect(activeUnit(store.getState())?.id).toBe('second');
  });

  it('begins with the damage of bleeding, once a round', () => {
    const bleedingEffects = [{ sourceUnitId: 'foe', damagePerTurn: 5, remainingTurns: 2 }];
    const { store, lines } = begin(battleOf([units[0]!, { ...units[1]!, bleedingEffects }, units[2]!]));
    store.run(handleEndTurn);
    // 'second' has bled from 100 to 95 as its turn began. It gets the turn back after the foe, and
    // bleeding again then would leave 90.
    store.run(handleWait);
    store.run(endTurn);
    expect(activeUnit(store.getState())).toMatchObject({ id: 'second', hp: 95, waitCount: 1 });
    expect(lines()).toContain('🩸 second 的伤口流血，生命 -5。');
  });
});

describe('a battle is over', () => {
  it('once, after the pause that shows the victory', async () => {
    const { store, ends } = begin();
    store.run(kill('foe'));
    // The outcome is already set, so losing both fighters doesn't change it, and only one
    // hand-over follows.
    store.run(kill('first', 'second'));
    expect(ends).toEqual([]);
    await Promise.resolve();
    expect(ends).toMatchObject([{ victory: true, isRetreat: false }]);
  });

  it('by a retreat only if a unit has escaped', async () => {
    const massacre = begin();
    massacre.store.run(orderGeneralRetreat);
    massacre.store.run(kill('first', 'second'));
    const escape = begin();
    escape.store.run(orderGeneralRetreat);
    escape.store.run(kill('first'));
    // One dead and one escaped make a retreat; with both dead, the same order ends in a plain
    // defeat.
    escape.store.run(changeUnits({ hasEscaped: true }, 'second'));
    await Promise.resolve();
    expect([massacre.ends, escape.ends]).toMatchObject([
      [{ victory: false, isRetreat: false }],
      [{ victory: false, isRetreat: true }],
    ]);
  });

  it('not while the gate stands, though the defenders lie dead', () => {
    const gate = foe({
      id: 'gate',
      combatRole: 'SIEGE_GATE',
      isCombatStructure: true,
      countsForTeamRout: false,
      combatPos: { q: 5, r: 0 },
    });
    const siege = { gateUnitId: 'gate', engineerUnitIds: [], requiredEngineers: 0, layoutId: 'SIEGE_LEGACY' } as never;
    const { store } = begin(battleOf([...units, gate], { siege }));
    // The gate doesn't count for the rout, yet victory waits until it falls too.
    store.run(kill('foe'));
    expect(store.getState().outcome).toBeUndefined();
    store.run(kill('gate'));
    expect(store.getState().outcome).toEqual({ victory: true, isRetreat: false });
  });

  it('when the player lets the routed run; he is asked once a rout', () => {
    const { store, lines } = begin();
    const rout = changeUnits({ morale: 'FLEEING' }, 'foe');
    store.run(rout);
    expect(store.getState().routChoicePending).toBe(true);
    store.run(handleEndTurn);
    expect(activeUnit(store.getState())?.id).toBe('first');
    store.run(chaseRoutedEnemies);
    // The foe still flees, but the player has answered for this rout, so the turn can end and he
    // isn't asked again. Once the foe has been steady, fleeing asks anew, which makes two log
    // lines.
    store.run(handleEndTurn);
    expect(store.getState().routChoicePending).toBe(false);
    store.run(changeUnits({ morale: 'STEADY' }, 'foe'));
    store.run(rout);
    store.run(stopChase);
    expect(store.getState().outcome?.victory).toBe(true);
    expect(lines().filter((line) => line.startsWith('敌军全体溃逃'))).toHaveLength(2);
  });
});

describe('the game master', () => {
  it('wins at once, in the name of a unit that is still in play', async () => {
    const { store, ends } = begin();
    // 'first' is out of play though alive, so the kill is credited to 'second'.
    store.run(changeUnits({ hasEscaped: true }, 'first'));
    store.run(winAtOnce);
    await Promise.resolve();
    expect(ends).toMatchObject([{ victory: true, enemyUnits: [{ isDead: true, hp: 0, killedBy: 'second' }] }]);
  });

  it('puts other ground under the battle', () => {
    const { store } = begin(battleOf(units, { terrainSeed: 3 }));
    // The seed is cut to the whole number 4. 721 hexes are a full disc of radius 15: 1 + 3 × 15 ×
    // 16.
    store.run(changeTerrainSeed(4.7));
    const { terrainGrid, terrainSeed } = store.getState();
    expect([terrainSeed, terrainGrid?.size]).toEqual([4, 721]);
  });
});
