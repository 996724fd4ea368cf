/*
 * Moves a campaign forward to a given day and returns its state with at most one announcement.
 * `advanceCampaignDay` passes a `CampaignResult` through a fixed chain: relocations, the front and
 * end of the running event, the start of a new one, then the check whether the war is decided. A
 * step with news replaces the announcement of the step before, and a step with nothing to do hands
 * its input on. A pending route choice stops the chain at the top, and a started finale leaves it
 * after the relocations.
 */
import { getFinalDay, type DifficultyId } from '../../data/difficulty';
import { findCity } from '../sim/places';
import { completeStrongholdRelocations } from '../stronghold/relocation';
import type { Announcement, City } from '../types';
import { addInfluence, checkRouteLock, clampProgress, computeNextMajorEventDay, leadingRoute } from './campaignState';
import type { CampaignResult } from './finale';
import {
  announceMajorEvent,
  assignMajorEventFront,
  createMajorEvent,
  findMajorEventOutcome,
  findMajorEventResolution,
  getMaxMajorEvents,
} from './majorEvents';
import { enterFinalPhase } from './routes';
import { routeNames } from './tables';
import type { CampaignState, MajorEvent, RouteId, WorldOutcome } from './types';

/** Advances the campaign by a day. Of several announcements only the last is returned. */
export function advanceCampaignDay(
  state: CampaignState,
  day: number,
  difficulty: DifficultyId = 'NORMAL',
  cities: readonly City[] = [],
): CampaignResult {
  if (state.pendingRouteChoice) return { campaignState: state, announcement: null };
  const settled = completeStrongholdRelocations(state, day);
  const today: CampaignResult = { campaignState: settled.state, announcement: settled.announcement };
  if (today.campaignState.finalPhaseStarted) return goOnWithFinale(today);

  // The front comes first so that an event ending today still has a city for its outcome. Ending
  // precedes beginning because the end sets the `nextEventDay` that `beginMajorEvent` tests.
  const ended = endMajorEvent(withFront(today, cities), day, cities);
  const begun = beginMajorEvent(ended, day, cities);
  // Comes after the event steps, since the end of an event can lift progress to the limit: 98 with
  // a change of +6 decides the war on the same day.
  const result = isWarDecided(begun.campaignState, day, difficulty) ? beginFinale(begun) : begun;
  return { ...result, campaignState: checkRouteLock(result.campaignState, day) };
}

/** An event that had no front yet gets one as soon as there are cities to fight over. */
function withFront(today: CampaignResult, cities: readonly City[]): CampaignResult {
  const { campaignState: state } = today;
  if (!state.activeMajorEvent) return today;
  return { ...today, campaignState: { ...state, activeMajorEvent: assignMajorEventFront(state.activeMajorEvent, cities) } };
}

const pressureText = ({ qinProgress }: CampaignState): string => `当前秦势压力 ${Math.round(qinProgress)} / 100`;

function goOnWithFinale({ campaignState: state, announcement }: CampaignResult): CampaignResult {
  const quiet = state.activeMajorEvent ? { ...state, activeMajorEvent: null } : state;
  if (state.finaleState) return { campaignState: quiet, announcement };
  const started = enterFinalPhase(quiet);
  return {
    campaignState: started,
    announcement: {
      title: '终局已启',
      description: `大势已成，战团将沿「${routeNames[started.lockedRoute!]}」路线进入最后的线性攻城战役。`,
      effectSummary: pressureText(started),
      hint: '前往任一城邑酒肆接取终局委托。',
    },
  };
}

function endMajorEvent(today: CampaignResult, day: number, cities: readonly City[]): CampaignResult {
  const { campaignState: state } = today;
  const event = state.activeMajorEvent;
  if (!event) return today;
  // Counted from the start day rather than added up, so skipped or fractional days do no harm.
  // With a start on 40 and a duration of 18, day 57.9 still runs and day 58 ends the event. A day
  // before the start counts as 0.
  const daysElapsed = Math.max(0, day - event.startDay);
  if (daysElapsed < event.duration) {
    return { ...today, campaignState: { ...state, activeMajorEvent: { ...event, daysElapsed } } };
  }
  const winner = leadingRoute(event.contributions, event.defaultRoute);
  const resolution = findMajorEventResolution(event.type, winner);
  // Built in two steps because the next date is computed from the state that already contains the
  // new influence and history.
  const ended: CampaignState = {
    ...state,
    qinProgress: clampProgress(state.qinProgress + (resolution?.qinProgressDelta ?? 0)),
    routeInfluence: addInfluence(state.routeInfluence, winner, resolution?.winnerInfluenceBonus ?? 0),
    majorEventHistory: [...state.majorEventHistory, event.type],
    worldOutcomes: [...state.worldOutcomes, ...outcomeOf(event, winner, day)],
    activeMajorEvent: null,
  };
  // The route lock is checked before the announcement is written, so its hint can name a route
  // that this event's bonus has just locked.
  const campaignState = checkRouteLock({ ...ended, nextEventDay: computeNextMajorEventDay(ended, day) }, day);
  return { campaignState, announcement: announceOutcome(event, winner, campaignState, cities) };
}

/** Only an event with a front changes the map. */
function outcomeOf({ id, type, targetCityId, defenderNationId }: MajorEvent, routeId: RouteId, day: number): WorldOutcome[] {
  if (!targetCityId || !defenderNationId) return [];
  return [{ id, eventType: type, routeId, cityId: targetCityId, nationId: defenderNationId, day }];
}

function announceOutcome(
  { type, name, targetCityId }: MajorEvent,
  winner: RouteId,
  { lockedRoute }: CampaignState,
  cities: readonly City[],
): Announcement {
  const resolution = findMajorEventResolution(type, winner);
  const change = resolution?.qinProgressDelta ?? 0;
  const summary = findMajorEventOutcome({ eventType: type, routeId: winner })?.summary ?? '局势改变';
  const aftermath = targetCityId ? ` ${findCity(cities, targetCityId)?.name ?? '边地'}：${summary}。` : '';
  // A negative change carries its own minus, so only the others get a plus: 6 becomes +6, -4 stays
  // -4 and 0 reads +0.
  return {
    title: resolution?.title ?? `${name}落幕`,
    description: (resolution?.description ?? `${routeNames[winner]}在此番天下大事中占了上风。`) + aftermath,
    effectSummary: `秦势压力 ${change < 0 ? '' : '+'}${change}，${routeNames[winner]}影响 +${resolution?.winnerInfluenceBonus ?? 0}`,
    hint: lockedRoute ? `主路线已锁定：${routeNames[lockedRoute]}` : '',
  };
}

function beginMajorEvent(today: CampaignResult, day: number, cities: readonly City[]): CampaignResult {
  const { campaignState: state } = today;
  // `eventIndex` counts events begun, not ended. If no event can be created, the index stays as it
  // is and the next tick tries again.
  const isDue = !state.activeMajorEvent && day >= state.nextEventDay && state.eventIndex < getMaxMajorEvents();
  const event = isDue ? createMajorEvent(state, day) : null;
  if (!event) return today;
  // The announcement copies the event's texts, so the front must be written into them first.
  const activeMajorEvent = assignMajorEventFront(event, cities);
  return {
    campaignState: { ...state, activeMajorEvent, eventIndex: state.eventIndex + 1 },
    announcement: announceMajorEvent(activeMajorEvent),
  };
}

const isWarDecided = ({ qinProgress }: CampaignState, day: number, difficulty: DifficultyId): boolean =>
  qinProgress >= 100 || day >= getFinalDay(difficulty);

/** A band without a route must choose one first. */
function beginFinale({ campaignState: state }: CampaignResult): CampaignResult {
  if (!state.lockedRoute) {
    // `pendingRouteChoice` halts further ticks, and `pendingFinale` lets the answer lead straight
    // into the finale. Equal influence suggests SELF.
    return {
      campaignState: {
        ...state,
        pendingRouteChoice: true,
        pendingFinale: true,
        suggestedRoute: leadingRoute(state.routeInfluence, 'SELF'),
      },
      announcement: {
        title: '天下将定，请表明立场',
        description: '战团必须决定接下来的道路。',
        effectSummary: '',
        hint: '表态后进入对应终局。',
      },
    };
  }
  const started = enterFinalPhase({ ...state, qinProgress: clampProgress(state.qinProgress) });
  return {
    campaignState: started,
    announcement: {
      title: '天下将定',
      description: `大势已成，接下来战团将按「${routeNames[state.lockedRoute]}」路线迎来终局。`,
      effectSummary: pressureText(started),
      hint: '前往任一城邑酒肆接取终局第一环。',
    },
  };
}
