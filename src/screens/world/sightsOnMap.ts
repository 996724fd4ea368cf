import { gameStore } from '../../game/gameStore';
import type { Box, Sight } from '../../ui/clearPlace';

/** The name above a city. */
const nameHeightPx = 35;
/** So high that not even a corner of it is covered to keep a button free. */
const weight = 5000;

/** The map is drawn on a canvas, so the page doesn't know what it shows: the band in the middle, often in a city. */
export function sightsOnMap({ x, y, width, height }: Box): readonly Sight[] {
  const { view, pendingEncounter } = gameStore.getState();
  // the dialog of an encounter covers the map, and its words count instead
  if (view !== 'WORLD_MAP' || pendingEncounter) return [];
  // a city's picture at the zoom with which a game begins
  const city = { width: width / 3, height: width / 6 };
  const top = y + (height - city.height) / 2 - nameHeightPx;
  return [{ x: x + (width - city.width) / 2, y: top, width: city.width, height: city.height + nameHeightPx, weight }];
}
