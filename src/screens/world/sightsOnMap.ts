import { gameStore } from '../../game/gameStore';
import type { Box, Sight } from '../../ui/clearPlace';

const leastRisePx = 90;
const feetPx = 30;
/** So high that not even a corner of it is covered to keep a button free. */
const weight = 5000;

/** The map is drawn on a canvas, so the page doesn't know what it shows: the band in the middle, near cities and enemies beside it. */
export function sightsOnMap({ x, y, width, height }: Box): readonly Sight[] {
  const { view, pendingEncounter } = gameStore.getState();
  // the dialog of an encounter covers the map, and its words count instead
  if (view !== 'WORLD_MAP' || pendingEncounter) return [];
  const rise = Math.max(leastRisePx, width / 11);
  return [{ x, y: y + height / 2 - rise, width, height: rise + feetPx, weight }];
}
