import type { CombatState } from '../../combat/types';
import { waitTwoFrames } from '../../platform/frames';
import { combatLoadingConfig } from '../combatLoading';
import { loadBattle, type LoadingProgress, type LoadingReport, type PreparedBattle, type Stage } from './loadBattle';

/* Loads a battle that the player hasn't chosen yet. If he does, the loading screen goes on with what is there. */

const begun = new WeakMap<CombatState, BattleAhead>();

/** Returns a function that calls the battle off, and leaves nothing of it behind. */
export function loadAhead(state: CombatState): () => void {
  const ahead = new BattleAhead(state);
  begun.set(state, ahead);
  const callOff = (): void => {
    begun.delete(state);
    ahead.stop();
  };
  // the loading screen then starts from the beginning
  ahead.battle.catch(callOff);
  return callOff;
}

/** Loads a battle, or what is left of one that was begun ahead. */
export async function finishLoading(state: CombatState, report: LoadingReport): Promise<PreparedBattle> {
  const ahead = begun.get(state);
  if (!ahead) return loadBattle(state, report);
  // a second attempt starts from the beginning
  begun.delete(state);
  ahead.showOn(report);
  // so that the loading screen is painted before the board, which takes a moment
  await waitTwoFrames(report.signal);
  return ahead.battle;
}

class BattleAhead {
  readonly battle: Promise<PreparedBattle>;
  readonly #loading = new AbortController();
  #stage: Stage | undefined;
  #progress: LoadingProgress | undefined;
  #screen: LoadingReport | undefined;

  constructor(state: CombatState) {
    this.battle = loadBattle(state, {
      signal: this.#loading.signal,
      onStage: (stage) => {
        this.#stage = stage;
        this.#screen?.onStage(stage);
      },
      onProgress: (progress) => {
        this.#progress = progress;
        this.#screen?.onProgress(progress);
      },
    });
    this.battle.then((battle) => this.#composeGround(battle)).catch(() => {});
  }

  readonly stop = (): void => this.#loading.abort();

  /** From now on the loading screen shows how far it is, and can end it. */
  showOn(screen: LoadingReport): void {
    this.#screen = screen;
    if (this.#stage) screen.onStage(this.#stage);
    if (this.#progress) screen.onProgress(this.#progress);
    screen.signal.addEventListener('abort', this.stop, { once: true });
  }

  /** What the board would otherwise have to do behind the loading screen. */
  async #composeGround({ ground }: PreparedBattle): Promise<void> {
    do {
      await waitTwoFrames(this.#loading.signal);
      ground.beginFrame(combatLoadingConfig.terrainComposeSliceMs);
      ground.compose();
    } while (!this.#screen && (ground.isPending || ground.isDeferring));
  }
}
