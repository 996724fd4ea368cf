import { Battle, type BattleServices, type Command } from './battle';
import type { BattleEvent } from './events';
import { updateExploredHexes } from './fog';
import type { CombatLogEntry, LogBook } from './log';
import { activeUnit } from './units';
import type { CombatState } from '../types';

/**
 * Holds the state of a running battle. It needs no page, so a whole battle can be played in Node.
 *
 * How a command is written: a plain function that gets a `Battle`, looks, decides, changes and tells.
 *
 *     export const takeCover: Command = (battle) => {
 *       const unit = activeUnit(battle.view);
 *       if (!unit || unit.currentAP < 2) return battle.log('行动点不足！');
 *       battle.changeUnit(unit.id, (unit) => payFor(unit, 2, 5));
 *       if (battle.random('cover.slip') < 0.1) battle.log(`${unit.name} 滑倒了。`, 'skill');
 *       battle.tell({ type: 'sound', id: 'state_shieldwall' });
 *     };
 *     store.run(takeCover);
 *
 * - `battle.view` is the battle as the command found it, `battle.now` as it is after the changes made so far. Read positions in the
 *   view, life and armour in the now.
 * - Each change is applied once, in the order written, and only computes. Dice and log lines stand outside.
 * - When the command ends, the fog is lifted, the presentation gets the events, the new state is shown to all listeners, and the
 *   follow-ups run in their fixed order until nothing changes any more: see `followUps.ts`.
 * - Commands don't nest: a rule that needs another rule calls it with the same `battle`.
 *
 * How an automatic turn is written: an asynchronous function that holds the token of its turn.
 *
 *     await store.wait(600);
 *     store.runInTurn(turn, takeCover);   // nothing, when that turn is over or the battle decided
 */
export class BattleStore {
  #state: CombatState;
  #turn: Turn;
  #announced = 0;
  #isRunning = false;
  #isClosed = false;
  readonly #services: BattleServices;
  readonly #parts: StoreParts;
  readonly #listeners = new Set<() => void>();
  readonly #turnListeners = new Set<(turn: Turn) => void>();

  constructor(state: CombatState, services: BattleServices, parts: StoreParts) {
    this.#state = updateExploredHexes(state);
    this.#turn = turnOf(this.#state, 1);
    this.#services = services;
    this.#parts = parts;
  }

  readonly getState = (): CombatState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** The lines of the log panel, newest first. */
  readonly getLog = (): readonly CombatLogEntry[] => this.#parts.log.entries;

  get turn(): Turn {
    return this.#turn;
  }

  /** Called once for every turn, when everything that goes before it is settled and the player has no choice to make. */
  readonly onTurn = (listener: (turn: Turn) => void): (() => void) => {
    this.#turnListeners.add(listener);
    return () => this.#turnListeners.delete(listener);
  };

  /** To be called when the scene is ready. Runs the follow-ups and begins the first turn. */
  open(): void {
    this.#settle();
  }

  get isClosed(): boolean {
    return this.#isClosed;
  }

  /** After this nothing changes the battle any more. */
  close(): void {
    this.#isClosed = true;
    this.#listeners.clear();
    this.#turnListeners.clear();
  }

  run<Result>(command: Command<Result>): Result {
    const result = this.#enact(command);
    this.#settle();
    return result;
  }

  /** For questions: the command may look at everything, but roll no dice and spend no supplies. Its changes are dropped. */
  ask<Result>(command: Command<Result>): Result {
    return command(new Battle(this.#state, this.#services));
  }

  /** Undefined, and nothing done, when the turn is over. */
  runInTurn<Result>(turn: Turn, command: Command<Result>): Result | undefined {
    return this.isCurrent(turn) ? this.run(command) : undefined;
  }

  readonly isCurrent = (turn: Turn): boolean =>
    !this.#isClosed && turn.number === this.#turn.number && !this.#state.outcome && !this.#parts.isHalted();

  /**
   * A pause for the player's eye, shortened by the battle's speed; a headless battle doesn't pause. While the player is asked
   * whether to chase, it lasts until he has answered.
   */
  readonly wait = async (ms: number): Promise<void> => {
    await this.#parts.wait(ms);
    await this.#whenChosen();
  };

  /** While a net flies or tears, the player's orders are refused and automatic turns wait. */
  get isBusy(): boolean {
    return this.#parts.presentation?.busy ?? false;
  }

  readonly whenIdle = (): Promise<void> => this.#parts.presentation?.whenIdle() ?? Promise.resolve();

  #whenChosen(): Promise<void> {
    if (!this.#state.routChoicePending) return Promise.resolve();
    return new Promise((resolve) => {
      const stop = this.subscribe(() => {
        if (this.#state.routChoicePending) return;
        stop();
        resolve();
      });
    });
  }

  #enact<Result>(command: Command<Result>): Result {
    if (this.#isRunning) throw new Error('A battle command was run inside another one');
    const battle = new Battle(this.#state, this.#services);
    this.#isRunning = true;
    let result: Result;
    try {
      result = command(battle);
    } finally {
      this.#isRunning = false;
    }
    if (!this.#isClosed) this.#commit(battle);
    return result;
  }

  #commit(battle: Battle): void {
    const { log, presentation, onEvents } = this.#parts;
    const combatLog = log.write(battle.now.combatLog, battle.events);
    let next = combatLog === battle.now.combatLog ? battle.now : { ...battle.now, combatLog };
    if (next !== this.#state) {
      next = updateExploredHexes(next, this.#state);
      const turn = turnOf(next, this.#turn.number);
      if (turn.unitId !== this.#turn.unitId || turn.round !== this.#turn.round) {
        this.#turn = { ...turn, number: turn.number + 1 };
        if (next.automaticTurn) next = { ...next, automaticTurn: false };
        if (turn.round !== this.#state.round) battle.tell({ type: 'round', round: turn.round });
        battle.tell({ type: 'turn', unitId: turn.unitId });
      }
    }
    if (battle.events.length > 0) {
      onEvents(battle.events, next);
      presentation?.play(battle.events);
    }
    if (next === this.#state) return;
    this.#state = next;
    for (const listener of this.#listeners) listener();
  }

  #settle(): void {
    let before: CombatState;
    do {
      before = this.#state;
      for (const followUp of this.#parts.followUps) if (!this.#isClosed) this.#enact(followUp);
    } while (this.#state !== before);
    this.#announceTurn();
  }

  #announceTurn(): void {
    const turn = this.#turn;
    if (this.#announced === turn.number || this.#state.routChoicePending || !this.isCurrent(turn)) return;
    this.#announced = turn.number;
    for (const listener of this.#turnListeners) listener(turn);
  }
}

/** Identifies one turn of one unit. Asynchronous steps hold it, so that the store can refuse them once their turn is over. */
export interface Turn {
  readonly number: number;
  readonly round: number;
  readonly unitId: string;
}

export interface Presentation {
  /** Gets each command's events before the board shows what they did. */
  play(events: readonly BattleEvent[]): void;
  readonly busy: boolean;
  whenIdle(): Promise<void>;
}

export interface StoreParts {
  readonly followUps: readonly Command[];
  readonly log: LogBook;
  readonly wait: (ms: number) => Promise<void>;
  /** True once automatic play has failed: no turn goes on. */
  readonly isHalted: () => boolean;
  readonly presentation?: Presentation;
  readonly onEvents: (events: readonly BattleEvent[], state: CombatState) => void;
}

const turnOf = (state: CombatState, number: number): Turn => ({
  number,
  round: state.round,
  unitId: activeUnit(state)?.id ?? '',
});
