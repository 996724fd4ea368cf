/*
 * Sets up a battle from a few wishes and plays it without a page, watching for broken rules.
 * setUpBattle makes the starting state; playBattle opens it without pauses, gathers log lines and
 * endings from the events, and compares each new state of the store with the last. Broken rules
 * don't throw but are collected in the report. The listeners share the local variables of
 * playBattle and are attached before the store is opened, so that they are in place for the first
 * turn.
 */
import type { CombatAutomation } from '../combat/engine/automation';
import type { Command } from '../combat/engine/battle';
import type { BattleEvent } from '../combat/engine/events';
import { createInstantPace, openBattle } from '../combat/engine/openBattle';
import type { CombatHandOver } from '../combat/engine/outcome';
import type { Turn } from '../combat/engine/store';
import { isPlayerTurn } from '../combat/engine/turnOrder';
import { findUnit } from '../combat/engine/units';
import { buildStandaloneEnvironment } from '../combat/field/environment';
import { prepareCombatState } from '../combat/field/prepareCombatState';
import { isActiveUnit } from '../combat/rules/footprint';
import { buildCombatState } from '../combat/setup/buildCombatState';
import { playTurns } from '../combat/turns/unitTurn';
import type { CombatState, CombatUnit } from '../combat/types';
import type { DifficultyId } from '../data/difficulty';
import { stringSeededRandom } from '../data/random';
import { defaultParty } from '../game/defaultParty';
import { raiseBand } from './band';
import { meetEnemy, type Whereabouts } from './encounter';

/* Whole battles without a page: both sides are the computer's. */

export interface BattleWishes extends Whereabouts {
  readonly enemy: string;
  readonly day: number;
  readonly seed: string;
  readonly land?: string;
  readonly difficulty?: DifficultyId;
  readonly size?: number;
  readonly variant?: string;
}

export function setUpBattle(wishes: BattleWishes): CombatState {
  const { enemy, day, seed, land = 'PLAINS', difficulty = 'NORMAL', variant } = wishes;
  // Seed 3 against BANDIT on day 5 draws from "3:BANDIT:5". The steps below share this one source,
  // so an added draw or another order of steps changes the draws after it.
  const rng = stringSeededRandom(`${seed}:${enemy}:${day}`);
  const band = raiseBand(day, rng, wishes.size);
  const { entity, camps, options } = meetEnemy(enemy, wishes);
  const party = { ...defaultParty, mercenaries: band.members, day, difficulty };
  const { combatState } = buildCombatState(party, [], camps, entity, {
    rng,
    // A fixed time instead of the clock keeps two set-ups of the same wishes alike.
    now: () => 0,
    forcedVariantId: variant,
    combatEnvironmentOverride: buildStandaloneEnvironment(land),
    playerAiOverrides: band.aiTypes,
    ...options,
  });
  // The terrain seed, from 0 to 99,999, is drawn before prepareCombatState goes on drawing from
  // the same source.
  return prepareCombatState({ ...combatState, terrainSeed: Math.floor(rng() * 100_000) }, rng);
}

export interface BattleReport {
  readonly lines: readonly string[];
  readonly end: CombatHandOver | undefined;
  /** Every rule of the state that was broken, in plain words. */
  readonly breaches: readonly string[];
  readonly rounds: number;
  readonly hasRouted: boolean;
  /** The round in which somebody first struck or shot at somebody else. */
  readonly firstBlow: number | undefined;
  readonly final: CombatState;
  readonly recording: ReturnType<NonNullable<ReturnType<typeof openBattle>['buildDiagnosticPackage']>> | undefined;
}

export interface PlayOptions {
  readonly automation?: CombatAutomation;
  /**
   * Called before the report takes in the same events.
   */
  readonly onEvents?: (events: readonly BattleEvent[], state: CombatState) => void;
  readonly trace?: (line: string) => void;
  readonly keepsRecording?: boolean;
  /** An order of the player's, given again until the turn is over; without it the computer plays his people too. */
  readonly orders?: Command;
}

/** Enough for any unit: a battle that plays itself counts a unit that can't stop as a fault. */
const plentyOfActions = 12;
/**
 * Counted for one turn. After that many orders the turn is left standing, and a battle that stops
 * there is reported as one whose turn nothing ends.
 */
const plentyOfOrders = 1000;

/** In rounds. Whoever can leave the field at all has left it by then. */
const longestRetreat = 90;

export async function playBattle(state: CombatState, seed: string, options: PlayOptions = {}): Promise<BattleReport> {
  const lines: string[] = [];
  const breaches: string[] = [];
  const ends: CombatHandOver[] = [];
  let hasRouted = false;
  let firstBlow: number | undefined;
  let finish: () => void;
  // A promise runs its function at once, so finish is set before the battle can call it.
  const isOver = new Promise<void>((resolve) => (finish = resolve));
  const battle = openBattle({
    state,
    pace: createInstantPace(),
    random: stringSeededRandom(`battle:${seed}`),
    trace: options.trace,
    automation: {
      actionDelayMs: 0,
      autoPlayPlayer: !options.orders,
      maxActionsPerTurn: plentyOfActions,
      ...options.automation,
      // Stands after the spread, so that the options can change the settings above but not take
      // away the record of failures.
      onFailure: ({ message }) => {
        breaches.push(message);
        finish();
      },
    },
    onEvents: (events) => {
      // The constant battle has a value only once openBattle has returned, so no event may arrive
      // during that call.
      const now = battle.store.getState();
      options.onEvents?.(events, now);
      for (const event of events) {
        if (event.type === 'log') lines.push(event.text);
        if (event.type === 'round') lines.push(`—— 第${event.round}回合 ——`);
        if (event.type === 'rout') hasRouted = true;
        if (event.type !== 'attackStart') continue;
        firstBlow ??= now.round;
        if (!isActiveUnit(findUnit(now, event.attacker.id)!)) {
          breaches.push(`${event.attacker.id} attacks although it is out of the battle`);
        }
      }
    },
    onEnd: (end) => {
      ends.push(end);
      finish();
    },
  });
  const { store } = battle;
  let before = store.getState();
  let retreatRound = Infinity;
  store.subscribe(() => {
    const now = store.getState();
    if (now.retreatAllActive && !before.retreatAllActive) retreatRound = now.round;
    // A retreat ordered in round 12 is reported when round 102 begins. The first condition keeps
    // later changes within that round from reporting it again. Without an order the sum stays
    // Infinity and never matches.
    if (now.round > before.round && now.round === retreatRound + longestRetreat) {
      breaches.push(`The retreat goes on ${longestRetreat} rounds after the order`);
      finish();
    }
    // Units are paired by their place in the list, so the comparison relies on no unit being
    // removed or moved within it.
    if (now.units !== before.units)
      before.units.forEach((unit, place) => breaches.push(...complaintsAbout(unit, now.units[place]!)));
    before = now;
  });
  playTurns(battle);
  const { orders } = options;
  const repeat = async (order: Command, turn: Turn): Promise<void> => {
    // Stops as soon as the turn has passed on or isn't the player's any more, so that no order
    // reaches into another turn.
    for (let given = 0; given < plentyOfOrders && store.isCurrent(turn) && isPlayerTurn(store.getState()); given++) {
      // Lets other waiting promises go on between two orders. It takes no timer, so the orders can
      // run on before the setImmediate below fires.
      await Promise.resolve();
      store.runInTurn(turn, order);
    }
  };
  if (orders) store.onTurn((turn) => void repeat(orders, turn));
  store.open();
  // No pause takes real time here: a battle that hasn't ended when the program comes to rest stands still.
  await Promise.race([isOver, new Promise((resolve) => setImmediate(resolve))]);
  // A breach that is already recorded explains why there is no end, so this one is added only when
  // there is neither.
  if (ends.length === 0 && breaches.length === 0) breaches.push(`Nothing ends the turn of ${store.turn.unitId}`);
  // A second end, or a turn that goes on after the first, would show by now.
  for (let tick = 0; tick < 20; tick++) await Promise.resolve();
  if (ends.length > 1) breaches.push(`The battle ended ${ends.length} times`);
  const recording = options.keepsRecording ? battle.buildDiagnosticPackage?.() : undefined;
  store.close();
  return { lines, end: ends[0], breaches, rounds: before.round, hasRouted, firstBlow, final: before, recording };
}

/** What must never happen to one unit from one state to the next. */
function complaintsAbout(before: CombatUnit, now: CombatUnit): string[] {
  // The same object means nothing has changed, which spares the checks for units untouched by this
  // step.
  if (before === now) return [];
  const complaints: string[] = [];
  if (before.isDead && (!now.isDead || now.hp > 0)) complaints.push(`${now.id} rose from the dead`);
  // Compares the objects, not the coordinates: a new position object with equal values would count
  // as a move too.
  if (before.isDead && now.combatPos !== before.combatPos) complaints.push(`${now.id} moved after its death`);
  if (before.hasEscaped && !now.hasEscaped) complaints.push(`${now.id} came back to the field`);
  if (!now.isDead && now.hp <= 0) complaints.push(`${now.id} stands without a hit point left`);
  for (const slot of ['armor', 'helmet', 'offHand'] as const) {
    const [old, worn] = [before.equipment[slot], now.equipment[slot]];
    // The ids must match, so that changing to a better piece is allowed: 10 to 12 on the same
    // helmet is a complaint, a new helmet with 12 isn't.
    if (old && worn && old.id === worn.id && worn.durability > old.durability)
      complaints.push(`The ${slot} of ${now.id} grew back`);
  }
  return complaints;
}
