/*
 * Lets a game master push the campaign to a chosen point. Locking a route and triggering an event
 * write the state directly, whereas `gmResolveMajorEvent` and `gmForceFinale` prepare a state and
 * run `advanceCampaignDay` on it, so that the ordinary rules produce the result. The preparation
 * has to get past that function's early exits and meet its conditions. `orElse` then supplies a
 * text if the tick has none.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import type { DifficultyId } from '../../data/difficulty';
import type { Announcement } from '../types';
import { advanceCampaignDay } from './dailyTick';
import type { CampaignResult } from './finale';
import { announceMajorEvent, buildMajorEvent } from './majorEvents';
import { majorEvents, routeNames } from './tables';
import type { ByRoute, CampaignState, RouteId } from './types';

/* The game master's tools for the campaign. */

const wholeDay = (day: number): number => Math.max(1, Math.floor(day));

/**
 * Only raises: 45 with a least of 60 becomes 60, while 80 stays.
 */
const withAtLeast = (values: ByRoute<number>, route: RouteId, least: number): ByRoute<number> => ({
  ...values,
  [route]: Math.max(values[route], least),
});

/** Withdraws a pending choice of the route, because `advanceCampaignDay` does nothing during one. It asks again if necessary. */
const undecided = { pendingRouteChoice: false, pendingFinale: false };

const orElse = ({ campaignState, announcement }: CampaignResult, fallback: Announcement): CampaignResult => ({
  campaignState,
  announcement: announcement ?? fallback,
});

export function gmLockCampaignRoute(state: CampaignState, route: RouteId): CampaignResult {
  const threshold = getCampaignConfig('lockThreshold', 60);
  return {
    campaignState: {
      ...state,
      lockedRoute: route,
      routeInfluence: withAtLeast(state.routeInfluence, route, threshold),
    },
    announcement: {
      title: '主路线已锁定',
      description: `当前战局已锁定为「${routeNames[route]}」。后续天下大事委托会优先按这条路线展开。`,
      effectSummary: `${routeNames[route]}影响至少 ${threshold}`,
      hint: '可继续触发天下大事，或直接进入该路线终局。',
    },
  };
}

export function gmTriggerMajorEvent(state: CampaignState, eventId: string, day: number): CampaignResult {
  const config = majorEvents.find(({ id }) => id === eventId) ?? majorEvents[0];
  if (!config) {
    const announcement = {
      title: '天下暂无大事',
      description: '当前 CSV 中没有可用的天下大事配置。',
      effectSummary: '战局未改变',
      hint: '检查 major_events.csv 后再测试。',
    };
    return { campaignState: state, announcement };
  }
  const startDay = wholeDay(day);
  const event = buildMajorEvent(config, startDay);
  // Clearing the finale returns the campaign to the phase of events; otherwise the next tick would
  // drop this event as a leftover. The event has no front until a tick with cities assigns one.
  const campaignState = {
    ...state,
    activeMajorEvent: event,
    eventIndex: state.eventIndex + 1,
    nextEventDay: startDay,
    finalPhaseStarted: false,
    finaleState: null,
  };
  return { campaignState, announcement: announceMajorEvent(event) };
}

export function gmResolveMajorEvent(
  state: CampaignState,
  route: RouteId,
  day: number,
  difficulty: DifficultyId = 'NORMAL',
): CampaignResult {
  const event = state.activeMajorEvent;
  if (!event) {
    const announcement = {
      title: '当前没有进行中的天下大事',
      description: '当前战局没有正在进行的天下大事，无法按路线结算。',
      effectSummary: '战局未改变',
      hint: '先在 GM 战局页触发一个天下大事。',
    };
    return { campaignState: state, announcement };
  }
  const won = {
    ...state,
    ...undecided,
    activeMajorEvent: { ...event, contributions: withAtLeast(event.contributions, route, 999) },
  };
  // The tick must reach the event's full duration: begun on day 30 with 18 days, it ends on day 48
  // even if today is 31.
  const lastDay = Math.max(Math.floor(day), event.startDay + event.duration);
  return orElse(advanceCampaignDay(won, lastDay, difficulty), {
    title: `${event.name}落幕`,
    description: `「${routeNames[route]}」在此番天下大事中占了上风。`,
    effectSummary: `${routeNames[route]}获得本轮大事主导权`,
    hint: '可继续触发下一轮大事，或直接进入路线终局。',
  });
}

export function gmForceFinale(
  state: CampaignState,
  route: RouteId,
  day: number,
  difficulty: DifficultyId = 'NORMAL',
): CampaignResult {
  // Progress of 100 decides the war on any day, and the locked route avoids the question. The
  // running event is removed because its end could lower progress, say by 4 to 96, and the finale
  // wouldn't start. `finalPhaseStarted` is reset since the tick would otherwise take the branch
  // for a finale under way.
  const decided: CampaignState = {
    ...state,
    qinProgress: 100,
    lockedRoute: route,
    routeInfluence: withAtLeast(state.routeInfluence, route, 100),
    activeMajorEvent: null,
    finalPhaseStarted: false,
    finaleState: null,
    ...undecided,
  };
  return orElse(advanceCampaignDay(decided, wholeDay(day), difficulty), {
    title: '天下将定',
    description: `大势已成，接下来战团将按「${routeNames[route]}」路线迎来终局。`,
    effectSummary: '当前秦势压力 100 / 100',
    hint: '前往任一城邑酒肆接取终局委托，也可继续用 GM 切换其他路线。',
  });
}
