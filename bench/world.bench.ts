/*
 * Times 444 steps of 1/60 through a world that has already run to its twelfth day.
 */
import { stringSeededRandom } from '../src/data/random';
import { foundWorld } from '../src/tools/livingWorld';
import { advanceWorld, type World } from '../src/world/sim/worldLoop';
import { figure } from './figures';

const rng = stringSeededRandom('bench');
const frame = 1 / 60;

/** The twelfth day of a new world, when all its parties are under way. */
function findMorning(): World {
  let world: World = { ...foundWorld({ seed: '1' }, rng), isEncamped: true };
  // Coarser steps than the timed ones get there sooner; clearing the encounter keeps it from being
  // carried into the next step.
  while (world.party.day < 12) world = { ...advanceWorld(world, 0.1, rng).world, timeScale: 1, pendingEncounter: null };
  return world;
}

let morning: World | undefined;

figure('A day of the world, 444 frames', () => {
  // Found in the untimed first run; later rounds start from it again, while rng runs on.
  let world = (morning ??= findMorning());
  for (let frames = 0; frames < 444; frames++) {
    world = { ...advanceWorld(world, frame, rng).world, timeScale: 1, pendingEncounter: null, isEncamped: true };
  }
});
