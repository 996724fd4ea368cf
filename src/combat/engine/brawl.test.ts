/*
 * Plays whole seeded battles and checks what has to hold for them: one ending, no failures, no
 * dead unit that rises or moves, and the same log on a replay. `fight` opens the battle and
 * listens to its store; a turn that the store announces starts a `takeTurn`, which lets the unit
 * act and then ends the turn, so that the next can come. Listeners collect lines, results and
 * failures meanwhile, and the tests compare what `fight` returns.
 */
import { describe, expect, it } from 'vitest';
import { createSeededRandom } from '../../data/random';
import { aiAttack } from '../attack/attack';
import { resolveAttack } from '../attack/resolveAttack';
import { fleeMove } from '../move/flight';
import { aiMoveStyle, carryOutMove, planMove } from '../move/move';
import { isActiveUnit } from '../rules/footprint';
import { hexDistance } from '../rules/hex';
import { getUnitAbilities } from '../rules/unitAbilities';
import { battleOf, fighter, gear } from '../testBattle';
import type { CombatState, CombatUnit } from '../types';
import type { CombatAutomation } from './automation';
import type { Command } from './battle';
import { endTurnWhenIdle } from './commands';
import type { CombatHandOver } from './outcome';
import { createInstantPace, openBattle } from './openBattle';
import type { BattleStore, Turn } from './store';
import { resolveTurnStartMorale } from './services';

/* Both sides are played by simple rules: attack if possible, else walk to the nearest enemy; flee when morale says so. */

const weapons = ['w_sword_3', 'w_axe_2', 'w_spear_2', 'w_bow_1', 'w_mace_2', 'w_cleaver_2'];

/**
 * Places the units two hexes apart in one column: with a size of 4, r runs -4, -2, 0, 2. Perks,
 * riposte and weapon follow from the place alone, so both companies are equally equipped.
 */
function company(team: CombatUnit['team'], column: number, size: number): CombatUnit[] {
  return Array.from({ length: size }, (_, place) =>
    fighter({
      id: `${team}-${place}`,
      team,
      combatPos: { q: column, r: place * 2 - size },
      perks: place % 3 === 0 ? ['nine_lives', 'berserk'] : ['overwhelm', 'fast_adaptation'],
      isRiposte: place % 2 === 0,
      stats: { meleeSkill: 70, initiative: 100 + place },
      equipment: { mainHand: gear(weapons[place % weapons.length]!), armor: gear('a_leather'), offHand: null },
    }),
  );
}

/**
 * Does one action and tells whether it did any; false ends the loop in `takeTurn`. A refused
 * attack is tried on the next nearest enemy, then with the next ability, before the unit walks.
 */
const strikeOrWalk: Command<boolean> = (battle) => {
  const unit = battle.view.units.find(({ id }) => id === battle.view.turnOrder[battle.view.currentUnitIndex])!;
  const enemies = battle.view.units
    .filter((other) => other.team !== unit.team && isActiveUnit(other))
    .sort((a, b) => hexDistance(a.combatPos, unit.combatPos) - hexDistance(b.combatPos, unit.combatPos));
  for (const ability of getUnitAbilities(unit).filter(({ type }) => type === 'ATTACK')) {
    for (const enemy of enemies) if (!resolveAttack(battle, unit, enemy, ability, aiAttack).refusal) return true;
  }
  // Without an active enemy there is no plan, and the unit does nothing. The goal is the enemy's
  // own hex, so the path has to end on a free one.
  const plan = enemies[0] && planMove(unit, enemies[0].combatPos, battle.view, { endsOnFreeHex: true });
  if (!plan || plan.cost.apCost > unit.currentAP || plan.cost.fatigueCost > unit.maxFatigue - unit.fatigue) return false;
  carryOutMove(battle, plan, aiMoveStyle);
  return true;
};

async function takeTurn(store: BattleStore, turn: Turn): Promise<void> {
  await store.wait(600);
  const morale = store.runInTurn(turn, (battle) => resolveTurnStartMorale(battle, turn.unitId));
  if (morale === 'FLEEING') await fleeMove(store, turn);
  else for (let action = 0; action < 3 && store.runInTurn(turn, strikeOrWalk); action++) await store.wait(400);
  await endTurnWhenIdle(store, turn);
}

async function fight(state: CombatState, seed: number, automation: CombatAutomation = {}) {
  const lines: string[] = [];
  const results: CombatHandOver[] = [];
  const failures: string[] = [];
  const risen: string[] = [];
  const battle = openBattle({
    state,
    pace: createInstantPace(),
    random: createSeededRandom(seed),
    automation: { actionDelayMs: 0, onFailure: ({ message }) => failures.push(message), ...automation },
    onEvents: (events) => lines.push(...events.flatMap((event) => (event.type === 'log' ? [event.text] : []))),
    onEnd: (result) => results.push(result),
  });
  const { store } = battle;
  let before = store.getState();
  store.subscribe(() => {
    const now = store.getState();
    // Units are matched by their place in the array. A position counts as moved when its object is
    // another one, even with equal coordinates.
    for (const [place, { isDead, combatPos }] of before.units.entries()) {
      const unit = now.units[place]!;
      if (isDead && (!unit.isDead || unit.hp > 0 || unit.combatPos !== combatPos)) risen.push(unit.id);
    }
    before = now;
  });
  const turns: Promise<void>[] = [];
  store.onTurn((turn) => turns.push(takeTurn(store, turn)));
  store.open();
  // The list grows while it is awaited, because the end of a turn can start the next. Reading
  // `length` anew follows the battle to its end; `Promise.all` would take only the turns known at
  // the call.
  for (let turn = 0; turn < turns.length; turn++) await turns[turn];
  await Promise.resolve();
  return { lines, results, failures, risen, recording: battle.buildDiagnosticPackage!() };
}

const twoCompanies = (size: number): CombatState =>
  battleOf([...company('PLAYER', -4, size), ...company('ENEMY', 4, size)], { terrainSeed: 1 });

describe('a battle that runs by itself', () => {
  it('ends once, keeps the rules of the state, and never revives or moves the dead', async () => {
    for (let seed = 1; seed <= 15; seed++) {
      const { results, failures, risen } = await fight(twoCompanies(2 + (seed % 7)), seed);
      expect({ seed, failures, risen, ends: results.length }).toEqual({ seed, failures: [], risen: [], ends: 1 });
    }
  });

  it('has the same log when it is played again from its recorded draws', async () => {
    const { lines, recording } = await fight(twoCompanies(4), 7);
    // The package holds the grid as a list of cells, not in the form a `CombatState` uses, so the
    // replay starts without it.
    const { terrainGrid: _, ...state } = recording.initialState;
    const replayed = await fight(state, 8, { randomSequence: recording.randomTrace });
    // Two empty logs would be equal too.
    expect(lines.length).toBeGreaterThan(20);
    expect(replayed.lines).toEqual(lines);
  });

  it('stops for good at its first failure', async () => {
    const { results, failures } = await fight(twoCompanies(6), 1, { maxRounds: 1 });
    expect(failures).toEqual(['Combat exceeded maxRounds=1 at round 2.']);
    expect(results).toEqual([]);
  });
});
