/*
 * Turns the time between animation frames into steps of the simulation. Each step takes the state
 * from the store, writes the advanced world back and then passes the events on, together with
 * handlers for arrivals and days of travel. Frames follow one another only while the game is alive
 * and time runs; otherwise a subscription to the store wakes the loop. Upkeep and autosaving start
 * and stop together with it.
 */
import { recordFrameSample, recordPerfSample } from '../platform/performance';
import { reportOnce } from '../platform/reportOnce';
import { advanceWorld } from '../world/sim/worldLoop';
import type { City } from '../world/types';
import { keepSaving } from './autoSaving';
import { enterCity } from './cityUpkeep';
import { gameStore, update, type Game } from './gameStore';
import { isPlayerAsked } from './guards';
import { tryTriggerStoryEvent } from './stories';
import { enterStronghold } from './worldHandlers';
import { tellWorldNews } from './worldNews';
import { keepWorldInStep } from './worldUpkeep';

/* Advances the world frame by frame, while the map is on screen and the player has nothing to answer. */

const isAlive = (game: Game): boolean =>
  game.isGameActive &&
  game.view === 'WORLD_MAP' &&
  !game.worldMapLoading &&
  !game.isLoadingSave &&
  !game.corpsePreview &&
  !isPlayerAsked(game);

function arriveInCity(city: City): void {
  // Set before the story is tried, because its return view is the city. `enterCity` is called here
  // only when no story was triggered.
  update(() => ({ currentCity: city }));
  if (!tryTriggerStoryEvent({ trigger: 'CITY_ENTER', returnView: 'CITY', city })) enterCity(city);
}

const arrivals = {
  cityReached: ({ city }: { readonly city: City }) => arriveInCity(city),
  strongholdReached: ({ strongholdId }: { readonly strongholdId: string }) => enterStronghold(strongholdId),
  dayOnTheRoad: ({ biome }: { readonly biome: string }) =>
    void tryTriggerStoryEvent({ trigger: 'WORLD_TRAVEL', returnView: 'WORLD_MAP', biome }),
};

export function passFrame(seconds: number): void {
  const { world, events } = advanceWorld(gameStore.getState(), seconds, Math.random, reportOnce);
  // Stored before the news is told, so that the arrival handlers start from the advanced world.
  update(() => world);
  tellWorldNews(events, arrivals);
}

function liveOneFrame(gapMs: number): void {
  const { view, timeScale, isEncamped, entities, camps } = gameStore.getState();
  const detail = { view, timeScale, isWorldCampActive: isEncamped, entityCount: entities.length, campCount: camps.length };
  const startMs = performance.now();
  passFrame(gapMs / 1000);
  recordFrameSample('app.worldLoop.frameGap', gapMs, detail);
  recordPerfSample({ metric: 'app.worldLoop.work', durationMs: performance.now() - startMs, detail });
}

/** Requests no frames while time stands still. After any change of the game it runs one, because an escort may set time going again. */
function startFrames(): () => void {
  let frame = 0;
  let lastMs = 0;
  function run(nowMs: number): void {
    // A frame's timestamp can be earlier than the `performance.now()` taken in `wake`: 1000 after
    // 1005 gives 0 instead of a step back in time.
    const gapMs = Math.max(0, nowMs - lastMs);
    lastMs = nowMs;
    try {
      if (isAlive(gameStore.getState())) liveOneFrame(gapMs);
    } catch (error) {
      reportOnce(error);
    }
    // Read again, because the frame may have asked the player something or changed the time scale.
    const game = gameStore.getState();
    frame = isAlive(game) && game.timeScale > 0 ? requestAnimationFrame(run) : 0;
  }
  const wake = (): void => {
    // During a frame `frame` still holds its old handle, so the changes it makes to the store
    // don't request a second one.
    if (frame !== 0 || !isAlive(gameStore.getState())) return;
    // Restarts the clock, so that a long pause doesn't count as one huge gap.
    lastMs = performance.now();
    frame = requestAnimationFrame(run);
  };
  const unsubscribe = gameStore.subscribe(wake);
  // The subscription reports only changes, so a world that is already alive needs this first call.
  wake();
  return () => {
    cancelAnimationFrame(frame);
    unsubscribe();
  };
}

/** Runs until the returned function is called. */
export function runWorld(): () => void {
  const stops = [keepWorldInStep(), keepSaving(), startFrames()];
  return () => {
    for (const stop of stops) stop();
  };
}
