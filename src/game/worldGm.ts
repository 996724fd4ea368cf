/*
 * Lets a game master force steps of the campaign, start crises and clear the map of hostile
 * parties. The campaign tools share one path: the current party goes through a function of the
 * campaign, and applyCampaignActionResult stores the new state, announces it and returns it as
 * text. Both campaign and crisis changes go through changeRealm, so cities are brought up to date
 * and time stops.
 */
import { gmForceFinale, gmLockCampaignRoute, gmResolveMajorEvent, gmTriggerMajorEvent } from '../world/campaign/gmCampaign';
import type { CampaignResult } from '../world/campaign/finale';
import type { RouteId } from '../world/campaign/types';
import { startCrisis, type CrisisKind } from '../world/sim/crises';
import type { Party } from '../world/types';
import { gameStore, update, type Game } from './gameStore';
import { changeRealm } from './worldHandlers';
import { announce } from './worldNews';

/* The game master's tools for the campaign and for crises. Most return a text with the result. */

/** Leads from any scene to the map. A running battle is dropped. */
export const onMap: Partial<Game> = {
  view: 'WORLD_MAP',
  timeScale: 0,
  currentCity: null,
  pendingEncounter: null,
  story: null,
  combatState: null,
  battleHandOver: null,
  battleResult: null,
};

/**
 * A step may come without an announcement; the state is stored all the same, and the text returned
 * is then empty.
 */
function applyCampaignActionResult({ campaignState, announcement }: CampaignResult): string {
  changeRealm({ campaignState });
  announce(announcement);
  return announcement ? `${announcement.title}：${announcement.effectSummary}` : '';
}

const party = (): Party => gameStore.getState().party;

export const onGMLockCampaignRoute = (route: RouteId): string =>
  applyCampaignActionResult(gmLockCampaignRoute(party().campaignState, route));

export const onGMStartFinale = (route: RouteId): string =>
  applyCampaignActionResult(gmForceFinale(party().campaignState, route, party().day, party().difficulty));

export const onGMStartMajorEvent = (eventId: string): string =>
  applyCampaignActionResult(gmTriggerMajorEvent(party().campaignState, eventId, party().day));

export const onGMResolveMajorEvent = (route: RouteId): string =>
  applyCampaignActionResult(gmResolveMajorEvent(party().campaignState, route, party().day, party().difficulty));

export function onTriggerCrisis(type: CrisisKind): void {
  const { crisisManager, day, difficulty } = party();
  // Days have fractions on the map, whereas the crisis is given the whole day: 12.7 counts as 12.
  const started = startCrisis(crisisManager, type, difficulty, Math.floor(day));
  changeRealm({ crisisManager: started.crisisManager });
  // a battle and its result stay on screen
  update(({ combatState, battleResult }) => (combatState || battleResult ? {} : { view: 'WORLD_MAP' }));
  announce(started.announcement);
}

/**
 * Goes by faction, not by type: a neutral army or caravan stays on the map.
 */
export const onKillAllEnemies = (): void =>
  update(({ entities }) => ({ entities: entities.filter(({ faction }) => faction !== 'HOSTILE') }));
