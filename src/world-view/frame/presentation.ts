import type { LayerStats } from '../mapLayer';
import type { MapStatus } from '../mapUi';

/**
 * Whether the player may see the map: not before all of it is there, so that nothing pops up under his eyes. A picture that can't be had is
 * reported once; after that the map does without it.
 */
export function worldMapPresentationStatus(
  surface: MapStatus,
  layers: readonly (LayerStats | undefined)[],
  others: readonly (LayerStats | undefined)[],
  mayLackPictures = false,
): MapStatus {
  const isLacking = surface === 'error' || layers.some((stats) => stats && stats.failures.length > 0);
  if (isLacking && !mayLackPictures) return 'error';
  const isWaiting = [...layers, ...others].some((stats) => stats && stats.pending > 0);
  return surface === 'loading' || isWaiting ? 'loading' : 'ready';
}
