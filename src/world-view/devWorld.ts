import { stringSeededRandom } from '../data/random';
import { beginGame, update } from '../game/gameStore';
import { foundWorld } from '../tools/livingWorld';
import { worldMapSize } from '../world/gen/tiles';
import { revealTilesInRadius } from '../world/exploration';

/**
 * For whoever works on the map: `/?world=1&seed=1` opens a new world without a menu. Further words: `explored=1` (all of it is known),
 * `at=80,70` (where the band stands). Development builds only.
 */
export function startDevWorld(): void {
  const asked = new URLSearchParams(location.search);
  if (!asked.has('world')) return;
  const seed = asked.get('seed') ?? '1';
  const world = foundWorld({ seed }, stringSeededRandom(`world ${seed}`));
  const [x, y] = asked.get('at')?.split(',').map(Number) ?? [];
  // keeps the choice of an ambition from opening over the map
  const ambitionState = { ...world.party.ambitionState, noAmbitionUntilDay: 9999 };
  const party = { ...world.party, x: x ?? world.party.x, y: y ?? world.party.y, ambitionState };
  const sight = asked.has('explored') ? 2 * worldMapSize : 6;
  const tiles = revealTilesInRadius(world.tiles, worldMapSize, party, sight);
  update(() => ({ privacyConsented: true }));
  beginGame({ ...world, tiles, party, timeScale: 0, view: 'WORLD_MAP' });
}
