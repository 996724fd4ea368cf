import { createStore, type StoreApi } from 'zustand/vanilla';
import { sameHex } from '../../combat/rules/hex';
import type { CombatUnit } from '../../combat/types';
import type { BattleView } from '../battleView';
import type { AttackMotionDirector, AttackShot } from './attackDirector';
import { prepareCorpse } from './corpses';
import { combatPresentationSettings as settings } from './motionTables';

/** Below this share of his hit points a fighter's corpse is made ready. */
const nearDeath = 0.25;
/** How long a dead unit is shown standing at most, while the picture of its corpse isn't ready. */
const longestWaitMs = 400;

/** The blows of one command, by the id of the unit that they strike. What the command changes in other units shows with the last blow. */
export interface Blows {
  readonly byTarget: ReadonlyMap<string, AttackShot>;
  readonly last: AttackShot | undefined;
}
const noBlows: Blows = { byTarget: new Map(), last: undefined };

export type HeldUnits = ReadonlyMap<string, CombatUnit>;

/**
 * The rules have decided a blow before the player sees it. Until it lands, the board shows the units that it changes as they were: their
 * bars, their flags, the hex that they are pushed from. A unit that dies is shown standing for a moment after the contact, and then as a
 * corpse.
 */
export class UnitsAsSeen {
  /** Units as they were, by id, until their blow lands. */
  readonly held: StoreApi<HeldUnits> = createStore<HeldUnits>(() => new Map());
  readonly #view: BattleView;
  readonly #director: AttackMotionDirector;
  readonly #standing = new Set<string>();
  #units: readonly CombatUnit[] | undefined;
  #blows = noBlows;
  #stopWatching = (): void => {};

  constructor(view: BattleView, director: AttackMotionDirector) {
    this.#view = view;
    this.#director = director;
  }

  /** Whether a unit that is dead is still shown standing. */
  readonly isStanding = (unitId: string): boolean => this.#standing.has(unitId);

  /** Must be called with a command's blows before the battle's state changes. */
  expect(blows: Blows): void {
    this.#blows = blows;
    if (this.#units) return;
    // not in the constructor: the view doesn't have its battle yet
    const { store } = this.#view;
    this.#units = store.getState().units;
    this.#stopWatching = store.subscribe(() => this.#look(store.getState().units));
  }

  dispose(): void {
    this.#stopWatching();
  }

  #look(units: readonly CombatUnit[]): void {
    if (units === this.#units) return;
    const before = new Map(this.#units?.map((unit) => [unit.id, unit]));
    this.#units = units;
    for (const unit of units) {
      const old = before.get(unit.id);
      if (!old || unit === old) continue;
      const blow = blowThatChanges(old, unit, this.#blows);
      if (blow) this.#hold(old, blow);
      if (unit.isCombatStructure || unit.hasEscaped || unit.hp >= unit.maxHp * nearDeath) continue;
      const corpse = prepareCorpse(this.#view, unit);
      const lastBlow = this.#blows.byTarget.get(unit.id) ?? this.#blows.last;
      if (unit.isDead && !old.isDead && lastBlow && lastBlow.phase !== 'landed') this.#keepInSight(unit.id, lastBlow, corpse);
    }
    this.#blows = noBlows;
  }

  #hold(unit: CombatUnit, blow: AttackShot): void {
    if (this.held.getState().has(unit.id)) return;
    this.held.setState(new Map(this.held.getState()).set(unit.id, unit), true);
    this.#director.effect(blow, () => {
      const held = new Map(this.held.getState());
      held.delete(unit.id);
      this.held.setState(held, true);
      this.#view.requestRedraw();
    });
  }

  #keepInSight(unitId: string, blow: AttackShot, corpse: Promise<unknown>): void {
    this.#standing.add(unitId);
    const fall = (): void => {
      if (!this.#standing.delete(unitId)) return;
      this.#view.requestRedraw();
    };
    this.#director.effect(
      blow,
      () => {
        void corpse.then(fall);
        this.#director.at(performance.now() + longestWaitMs, fall);
      },
      settings.corpseHoldMs,
    );
  }
}

/** The blow until whose contact a unit is shown as it was, if there is one. A unit that is struck on its way isn't held back. */
export function blowThatChanges(before: CombatUnit, after: CombatUnit, { byTarget, last }: Blows): AttackShot | undefined {
  const aimed = byTarget.get(before.id);
  const blow = aimed ?? last;
  const isStruckThere = sameHex(before.combatPos, aimed ? aimed.order.to : after.combatPos);
  return blow && blow.phase !== 'landed' && isStruckThere ? blow : undefined;
}
