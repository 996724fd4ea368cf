import type { AdPlacementId } from './adUsage';
import { getAdStatus, type AdStatus } from './placements';
import { useGame } from './useGame';

/** How often a favour is still to be had today. */
export function useAdStatus(id: AdPlacementId): AdStatus {
  useGame((game) => game.adStatusRevision);
  return getAdStatus(id);
}
