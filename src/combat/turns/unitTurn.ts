import { endTurnWhenIdle } from '../engine/commands';
import type { OpenBattle } from '../engine/openBattle';
import type { Turn } from '../engine/store';
import { isOwnUnitActive } from '../engine/turnOrder';
import { findUnit } from '../engine/units';
import { fleeMove, retreatMove } from '../move/flight';
import type { CombatUnit } from '../types';
import { runAiTurn } from './aiTurn';
import { type Course, openTurn } from './openTurn';
import { runSiegeRamTurn } from './ramTurn';

/**
 * Plays every turn that isn't the player's: call it once, before the battle's store opens.
 *
 * `openTurn` runs at once, so that the player can't give orders to a unit that is stunned or flees. The unit's own actions follow
 * with pauses.
 */
export function playTurns(battle: OpenBattle): void {
  const { store, automation } = battle;
  const playsItself = ({ team, isAiControlled }: CombatUnit): boolean =>
    team === 'ENEMY' || isAiControlled === true || automation?.autoPlayPlayer === true;
  const play = (turn: Turn, course: Course | undefined): void => {
    if (!course || course === 'ORDERS') return;
    void courses[course](battle, turn).catch((error: unknown) => loseTurn(battle, turn, error));
  };

  store.onTurn((turn) => play(turn, store.runInTurn(turn, openTurn(playsItself))));

  // The order to retreat already applies to the turn in which it is given.
  let isRetreating = false;
  store.subscribe(() => {
    const state = store.getState();
    if (isRetreating || !state.retreatAllActive) return;
    isRetreating = true;
    if (isOwnUnitActive(state)) play(store.turn, 'RETREAT');
  });
}

/** An error in an automatic turn costs only that turn. It is thrown again outside, so that it is reported as uncaught. */
async function loseTurn({ store }: OpenBattle, turn: Turn, error: unknown): Promise<void> {
  queueMicrotask(() => {
    throw error;
  });
  await endTurnWhenIdle(store, turn);
}

/** The pause before a unit moves: longer for enemies, so that the player can find them. */
const leadIn = ({ store }: OpenBattle, { unitId }: Turn): Promise<void> =>
  store.wait(findUnit(store.getState(), unitId)?.team === 'ENEMY' ? 600 : 300);

const runOff =
  (run: typeof fleeMove) =>
  async (battle: OpenBattle, turn: Turn): Promise<void> => {
    await leadIn(battle, turn);
    await run(battle.store, turn);
    await battle.store.wait(500);
    await endTurnWhenIdle(battle.store, turn);
  };

const standStill =
  (ms: number) =>
  async ({ store }: OpenBattle, turn: Turn): Promise<void> => {
    await store.wait(ms);
    await endTurnWhenIdle(store, turn);
  };

const courses: Readonly<Record<Exclude<Course, 'ORDERS'>, (battle: OpenBattle, turn: Turn) => Promise<void>>> = {
  ACTIONS: runAiTurn,
  STUN: standStill(800),
  PANIC: standStill(800),
  FLIGHT: runOff(fleeMove),
  RETREAT: runOff(retreatMove),
  STRUCTURE: standStill(220),
  RAM: ({ store }, turn) => runSiegeRamTurn(store, turn),
};
