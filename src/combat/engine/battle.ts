import type { HitCheck } from '../rules/hitRoll';
import type { BattleRandom, CombatState, CombatUnit } from '../types';
import { applyBloodForStateChange, type BloodAttackLine, type BloodSource } from './blood';
import type { BattleEvent, LogKind } from './events';
import { findUnit, isUnitInPlay, updateUnit } from './units';

/** What a command may ask of the world around the battle. */
export interface BattleServices {
  /** The battle's dice. Every draw says what it is for; a recorded battle can be played again draw by draw. */
  readonly random: BattleRandom;
  readonly rollHit: HitRoller;
  readonly clock: () => number;
  /** The day on the world's calendar, stamped on injuries. */
  readonly day: number;
  /** Takes from the party's stores; false, and nothing taken, when they hold less. */
  readonly spend: (resource: CombatResource, amount: number) => boolean;
  /** For the diagnostics file only. */
  readonly record: (state: CombatState, type: string, message: string, data?: object) => void;
  /** A line for the console. */
  readonly trace: (line: string) => void;
  /** True while the animation of a net runs. The player's orders are refused meanwhile. */
  readonly isBusy: () => boolean;
  /** Shots in the air, which lend a spray of blood its direction. */
  readonly attackLines: () => readonly BloodAttackLine[];
}

export type CombatResource = 'medicine' | 'repairSupplies';

export type HitRoller = (
  state: CombatState,
  attacker: CombatUnit,
  target: CombatUnit,
  chance: number,
  label: string,
  stream?: string,
) => HitCheck;

/** What one command works with: the battle as it found it, its changes so far, and its events. */
export class Battle {
  /** As the command found it. Positions are read here: a unit that was pushed away still strikes back from where it stood. */
  readonly view: CombatState;
  readonly services: BattleServices;
  readonly events: BattleEvent[] = [];
  #now: CombatState;
  #delayMs = 0;

  constructor(view: CombatState, services: BattleServices) {
    this.view = view;
    this.#now = view;
    this.services = services;
  }

  /** With everything that this command has done so far. Hit points, armour and death are read here. */
  get now(): CombatState {
    return this.#now;
  }

  /** The update runs at once and exactly once. It only computes: dice and log lines belong outside it. */
  change(update: (state: CombatState) => CombatState, blood?: BloodSource): void {
    const before = this.#now;
    const after = update(before);
    this.#now =
      before.units === after.units
        ? after
        : applyBloodForStateChange(before, after, this.services.clock(), blood, this.services.attackLines());
  }

  changeUnit(id: string, update: (unit: CombatUnit) => CombatUnit, blood?: BloodSource): void {
    this.change((state) => updateUnit(state, id, update), blood);
  }

  /** The unit as it is now; undefined only for an id that was never in this battle. */
  unit(id: string | undefined): CombatUnit | undefined {
    return findUnit(this.#now, id);
  }

  /** The unit as it is now, but at the position where the command found it. Undefined when it is out of play. */
  standing(id: string | undefined): CombatUnit | undefined {
    const unit = this.unit(id);
    const before = findUnit(this.view, id);
    return isUnitInPlay(unit) && before ? { ...unit, combatPos: before.combatPos } : undefined;
  }

  tell(...events: readonly BattleEvent[]): void {
    const delay = this.#delayMs;
    this.events.push(...(delay > 0 ? events.map((event) => ({ ...event, delayMs: delay + (event.delayMs ?? 0) })) : events));
  }

  log(text: string, kind: LogKind = 'info'): void {
    this.tell({ type: 'log', text, kind });
  }

  /** Events told inside `act` are shown `delayMs` later. Its changes take effect at once. */
  shownAfter(delayMs: number, act: () => void): void {
    this.#delayMs += delayMs;
    act();
    this.#delayMs -= delayMs;
  }

  readonly random: BattleRandom = (label) => this.services.random(label);

  rollHit(attacker: CombatUnit, target: CombatUnit, chance: number, label: string): HitCheck {
    return this.services.rollHit(this.view, attacker, target, chance, label);
  }

  record(type: string, message: string, data?: object): void {
    this.services.record(this.#now, type, message, data);
  }

  trace(line: string): void {
    this.services.trace(line);
  }
}

/** A rule or order of the player or of the computer: plain and synchronous, from one state to the next. */
export type Command<Result = void> = (battle: Battle) => Result;
