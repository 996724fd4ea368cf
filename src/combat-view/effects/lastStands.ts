import type { CombatUnit } from '../../combat/types';
import type { BattleView } from '../battleView';
import type { AttackMotionDirector, AttackShot } from './attackDirector';
import { prepareCorpse } from './corpses';
import { combatPresentationSettings as settings } from './motionTables';

/** Below this share of his hit points a fighter's corpse is made ready. */
const nearDeath = 0.25;
/** So long a dead man stands at most until his corpse can be shown. */
const patienceMs = 400;

/** The blows of one command, by whom they strike; deaths without a blow of their own come with the last. */
export interface Blows {
  readonly byTarget: ReadonlyMap<string, AttackShot>;
  readonly last: AttackShot | undefined;
}
const noBlows: Blows = { byTarget: new Map(), last: undefined };

/** Who is dead for the rules stands for the eye until the blow has landed and been felt. Then he lies there. */
export class LastStands {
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

  readonly has = (unitId: string): boolean => this.#standing.has(unitId);

  /** Told of a command's blows before the battle changes by them. */
  expect(blows: Blows): void {
    this.#blows = blows;
    if (this.#units) return;
    // the view is made before its battle, so this is the first chance to look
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
      if (unit === old || unit.isCombatStructure || unit.hasEscaped || unit.hp >= unit.maxHp * nearDeath) continue;
      const corpse = prepareCorpse(this.#view, unit);
      const blow = this.#blows.byTarget.get(unit.id) ?? this.#blows.last;
      if (unit.isDead && old && !old.isDead && blow && blow.phase !== 'landed') this.#keepInSight(unit.id, blow, corpse);
    }
    this.#blows = noBlows;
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
        this.#director.at(performance.now() + patienceMs, fall);
      },
      settings.corpseHoldMs,
    );
  }
}
