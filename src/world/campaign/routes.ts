import { leadingRoute } from './campaignState';
import { isRouteId } from './tables';
import type { CampaignState } from './types';

/* The band's choice of a route, and the beginning of the finale. */

export function startFinale(state: CampaignState): CampaignState {
  const routeId = state.lockedRoute ?? leadingRoute(state.routeInfluence, 'SELF');
  return {
    ...state,
    lockedRoute: routeId,
    finaleState: {
      routeId,
      currentStageIndex: 1,
      completedStageIds: [],
      failedStageIds: [],
      capturedCityIds: [],
      resolved: false,
    },
  };
}

/** From here on no major event runs, and taverns offer the stages of the finale. */
export const enterFinalPhase = (state: CampaignState): CampaignState =>
  startFinale({ ...state, finalPhaseStarted: true, activeMajorEvent: null });

export function chooseCampaignRoute(state: CampaignState, routeId: string): CampaignState {
  if (!state.pendingRouteChoice || !isRouteId(routeId)) return state;
  const locked = { ...state, lockedRoute: routeId, pendingRouteChoice: false, pendingFinale: false };
  return state.pendingFinale ? enterFinalPhase(locked) : locked;
}
