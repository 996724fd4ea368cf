/*
 * Runs one loading attempt per effect: it fetches the prepared battle, builds a view from it,
 * waits for the first frame and the mounted images, then reveals the scene and opens the battle.
 * Phase and progress feed the loading screen meanwhile. A failure or the time limit ends the
 * attempt and shows the error; retrying starts a fresh one. Each attempt owns its abort
 * controller, timer and view, and gives them up together.
 */
import { useEffect, useReducer, useRef, useState } from 'react';
import type { CombatHost } from '../../game/battle';
import { BattleView } from '../battleView';
import { combatLoadingConfig } from '../combatLoading';
import { BattleScreen } from '../screen/BattleScreen';
import { CombatLoadingScreen, type LoadingPhase } from './CombatLoadingScreen';
import { finishLoading } from './loadAhead';
import { type LoadingProgress, waitForMountedImages } from './loadBattle';

const nothingLoaded: LoadingProgress = { completed: 0, total: 0 };

/** Prepares a battle behind the loading screen and shows it when its first picture is complete. */
export function CombatSceneLoader({ host }: { readonly host: CombatHost }) {
  // The count is a dependency of the effect, so raising it from 1 to 2 cleans up the first attempt
  // before the second begins.
  const [attempt, retry] = useReducer((count: number) => count + 1, 1);
  const [phase, setPhase] = useState<LoadingPhase>('ASSETS');
  const [progress, setProgress] = useState(nothingLoaded);
  const [view, setView] = useState<BattleView>();
  const scene = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const attempting = new AbortController();
    const { signal } = attempting;
    const startedAt = performance.now();
    // Only for the log: tells how far the attempt had come when it failed.
    let stage = 'TERRAIN';
    let opened: BattleView | undefined;

    const prepare = async (): Promise<void> => {
      const prepared = await finishLoading(host.state, {
        signal,
        onProgress: setProgress,
        onStage: (next) => {
          stage = next;
          setPhase(next === 'ASSETS' ? 'ASSETS' : 'SCENE');
        },
      });
      stage = 'FIRST_FRAME';
      opened = new BattleView({ ...host, state: prepared.state }, prepared.pictures, prepared.ground);
      setView(opened);
      // The race lets an abort end the wait even if no first frame comes.
      await Promise.race([opened.firstFrame, aborted(signal)]);
      stage = 'MOUNTED_IMAGES';
      await waitForMountedImages(scene.current!, signal);
      // From here on the time limit can't turn a finished battle into an error.
      clearInterval(timer);
      setPhase('READY');
      opened.open();
    };

    const fail = (error: unknown): void => {
      // Calling stop() below aborts this signal, so the rejection that a timeout causes in
      // prepare() ends here and isn't reported twice. Leaving the screen is no failure either.
      if (signal.aborted) return;
      const { terrainSeed, terrainType, encounterKind, campId, units } = host.state;
      const elapsedMs = Math.round(performance.now() - startedAt);
      const battle = { terrainSeed, terrainType, encounterKind, campId, unitCount: units.length };
      console.warn('[CombatLoading] Scene preparation failed', { stage, attempt, elapsedMs, ...battle }, error);
      stop();
      setView(undefined);
      setPhase('ERROR');
    };
    const stop = (): void => {
      clearInterval(timer);
      attempting.abort();
      opened?.close();
    };
    // while the page is out of sight no frame comes, so that time doesn't count
    let secondsLeft = combatLoadingConfig.timeoutMs / 1000;
    const timer = setInterval(() => {
      // With a timeoutMs of 30000, the 30th tick on a visible page fails the attempt.
      if (!document.hidden && --secondsLeft <= 0) fail(new Error('Combat preparation timed out'));
    }, 1000);
    prepare().catch(fail);
    return stop;
  }, [host, attempt]);

  const isReady = phase === 'READY';
  const tryAgain = (): void => {
    setProgress(nothingLoaded);
    setPhase('ASSETS');
    retry();
  };
  // The scene is mounted while still hidden, because the view's images must be in it to be waited
  // for; inert keeps input away until then.
  return (
    <>
      <div ref={scene} className="combat-scene" inert={!isReady} aria-hidden={!isReady} data-combat-ready={isReady}>
        {view && <BattleScreen view={view} />}
      </div>
      {!isReady && <CombatLoadingScreen phase={phase} {...progress} onRetry={tryAgain} onBack={host.onCancel} />}
    </>
  );
}

const aborted = (signal: AbortSignal): Promise<never> =>
  new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason), { once: true }));
