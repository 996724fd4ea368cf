import { clamp } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import { scaleTimeWhenEncamped } from './camping';
import { relocateDestroyedCamps, respawnCampEntities, syncCampGuards } from './camps';
import { refreshNextCity } from './cityRounds';
import { passDays } from './dailyTick';
import { stepWorldEntities } from './entityStep';
import { followEscort, followTarget, reachPatrol } from './guidance';
import { travel } from './travel';
import { applyHalfDayUpkeep } from './upkeep';
import type { World, WorldEvent, WorldStep } from './world';

export * from './world';

/** In seconds: a longer frame counts as one of this length. */
const longestFrame = 0.1;

/** The player has to decide something first. */
const isHeld = ({ pendingEncounter, party }: World): boolean =>
  pendingEncounter !== null || party.campaignState.pendingRouteChoice === true;

const passHalfDays: WorldStep = (world, { rng }) => {
  const { party, lastHalfDayIndex, isEncamped } = world;
  const halfDay = Math.floor(party.day * 2);
  if (halfDay <= lastHalfDayIndex) return world;
  const kept = applyHalfDayUpkeep(party, halfDay - lastHalfDayIndex, isEncamped, rng);
  return { ...world, party: kept, lastHalfDayIndex: halfDay };
};

const tendCamps: WorldStep = (world, { rng }) => {
  const { tiles, cities, party, entities } = world;
  const site = { tiles, cities, party, day: Math.floor(party.day), difficulty: party.difficulty, rng };
  const { camps, spawnedEntities } = respawnCampEntities(relocateDestroyedCamps(world.camps, site), entities, site);
  const everybody = spawnedEntities.length > 0 ? [...entities, ...spawnedEntities] : entities;
  const guarded = syncCampGuards(everybody, camps);
  return camps === world.camps && guarded === entities ? world : { ...world, camps, entities: guarded };
};

/** These steps also run while time stands still, because an escort starts it again. */
const guidance: readonly WorldStep[] = [followTarget, followEscort, reachPatrol];

/** The steps of a moment. When one of them stops time, those after it don't run. */
const course: readonly WorldStep[] = [travel, passHalfDays, passDays, refreshNextCity, stepWorldEntities, tendCamps];

/**
 * Advances the world by `elapsed` seconds of the player's time. It needs no page, so a whole year can be run in a loop:
 *
 *     for (let day = 0; day < 365;) ({ world } = advanceWorld(world, 0.1));
 */
export function advanceWorld(
  world: World,
  elapsed: number,
  rng: RandomSource = Math.random,
  onFault?: (error: unknown) => void,
): { readonly world: World; readonly events: readonly WorldEvent[] } {
  if (isHeld(world)) return { world: world.timeScale === 0 ? world : { ...world, timeScale: 0 }, events: [] };
  const events: WorldEvent[] = [];
  const frame = clamp(elapsed, 0, longestFrame);
  const secondsOf = ({ timeScale, isEncamped }: World): number => frame * scaleTimeWhenEncamped(timeScale, isEncamped);
  /** With `onFault`, a step that throws is skipped with all its events, and the other steps still run. */
  const take = (now: World, step: WorldStep, seconds: number): World => {
    const told: WorldEvent[] = [];
    try {
      const isDated = now.party.day > world.party.day;
      const next = step(now, { seconds, isDated, rng, tell: (event) => told.push(event) });
      events.push(...told);
      return next;
    } catch (error) {
      if (!onFault) throw error;
      onFault(error);
      return now;
    }
  };
  const guided = guidance.reduce((now, step) => take(now, step, secondsOf(now)), world);
  const seconds = secondsOf(guided);
  const advanced = course.reduce((now, step) => (now.timeScale > 0 ? take(now, step, seconds) : now), guided);
  return { world: advanced, events };
}
