/*
 * Reads the campaign state and turns it into figures for each route and one line on where the
 * campaign stands, changing nothing.
 */
import { clamp } from '../data/numbers';
import { routeShares } from '../world/campaign/routeShares';
import { routeIds, routeNames } from '../world/campaign/tables';
import type { CampaignState, RouteId } from '../world/campaign/types';

/* The state of the campaign, for the game master. */

export interface RouteStanding {
  readonly route: RouteId;
  readonly influence: number;
  /** Of all influence, from 0 to 100. */
  readonly share: number;
}

export function routeStandings({ routeInfluence }: CampaignState): RouteStanding[] {
  const shares = routeShares(routeInfluence);
  return routeIds.map((route) => ({ route, influence: routeInfluence[route], share: clamp(shares[route], 0, 100) }));
}

/**
 * The first case that holds wins. A finale that is set while the final phase has not started falls
 * through to the current event.
 */
export function campaignStatus({ finaleState: finale, finalPhaseStarted, activeMajorEvent: event }: CampaignState): string {
  if (finale?.resolved) return `终局已完成（${finale.endingTitle ?? routeNames[finale.routeId]}）`;
  if (finale && finalPhaseStarted) return `${routeNames[finale.routeId]}终局第 ${finale.currentStageIndex} 章`;
  // An event of 10 days with 12 elapsed shows 0, not -2.
  if (event) return `天下大事「${event.name}」，剩余 ${Math.max(0, event.duration - event.daysElapsed)} 天`;
  return '常规行军，等待下一轮天下大事';
}
