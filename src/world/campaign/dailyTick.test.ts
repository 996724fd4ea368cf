/*
 * Exercises `advanceCampaignDay` and the game master's tools against small campaigns from
 * `makeCampaign`. Each test builds its own state, runs one or more steps and compares the returned
 * state and announcement, so no test depends on another. Follow-up steps receive the state
 * returned by an earlier step. Calls that leave out the cities run in a world without fronts.
 */
import { describe, expect, test } from 'vitest';
import { advanceCampaignDay } from './dailyTick';
import { gmForceFinale, gmLockCampaignRoute, gmResolveMajorEvent, gmTriggerMajorEvent } from './gmCampaign';
import { chooseCampaignRoute } from './routes';
import { makeCampaign, makeMajorEvent, makeRealm } from './testCampaign';

const realm = makeRealm();

describe('a major event', () => {
  const event = makeMajorEvent({ startDay: 40.2 });

  test('ends exactly when its duration is over', () => {
    const state = makeCampaign({ activeMajorEvent: event });
    const running = advanceCampaignDay(state, 58.1);
    // 58.1 - 40.2 need not be exactly 17.9 in floating point, hence the loose comparison.
    expect(running.campaignState.activeMajorEvent?.daysElapsed).toBeCloseTo(17.9);
    const ended = advanceCampaignDay(running.campaignState, 59.1, 'NORMAL', realm);
    expect(ended.campaignState).toMatchObject({ activeMajorEvent: null, majorEventHistory: ['GRAIN_LEVY'] });
    // The next event is dated from the day on which this one ended, 59.1, and not from its start
    // on 40.2.
    expect(ended.campaignState.nextEventDay).toBeGreaterThanOrEqual(59.1 + 25);
  });

  // No cities are passed, so the event gets no front and `worldOutcomes` stays empty. In the first
  // row FEUDATORY and SELF tie at 20, and the event's own route QIN wins with a contribution of 0.
  test.each([
    ['a tie goes to the event’s own route', { QIN: 0, FEUDATORY: 20, SELF: 20 }, 'QIN', '秦势压力 +6，秦廷影响 +8'],
    ['the best wins', { QIN: 5, FEUDATORY: 20, SELF: 0 }, 'FEUDATORY', '秦势压力 -4，诸侯影响 +8'],
  ] as const)('is won: %s', (_, contributions, winner, summary) => {
    const state = makeCampaign({ activeMajorEvent: { ...event, contributions } });
    const { campaignState, announcement } = advanceCampaignDay(state, 60);
    expect(campaignState.routeInfluence[winner]).toBe(8);
    expect(campaignState.worldOutcomes).toEqual([]);
    expect(announcement?.effectSummary).toBe(summary);
  });

  // `assignMajorEventFront` rewrites the description, so the two texts match only if the front is
  // assigned before the announcement is made.
  test('is announced together with its front', () => {
    const { campaignState, announcement } = advanceCampaignDay(makeCampaign(), 100, 'NORMAL', realm);
    expect(campaignState.activeMajorEvent?.targetCityId).toBeDefined();
    expect(announcement?.description).toBe(campaignState.activeMajorEvent?.description);
  });

  test('comes six times at most', () => {
    const state = makeCampaign({ eventIndex: 6 });
    expect(advanceCampaignDay(state, 100).campaignState.activeMajorEvent).toBeNull();
    expect(advanceCampaignDay({ ...state, eventIndex: 5 }, 100).campaignState.eventIndex).toBe(6);
  });
});

describe('the end of the war', () => {
  test('asks a band without a route to choose one, and waits for the answer', () => {
    const event = makeMajorEvent();
    // Progress is just short of 100, so the war is decided only by what the ending event adds on
    // day 58.
    const state = makeCampaign({ qinProgress: 98, activeMajorEvent: event, nextEventDay: 999 });
    const asked = advanceCampaignDay(state, 58);
    expect(asked.announcement?.title).toBe('天下将定，请表明立场');
    // The event's bonus is already counted in the suggestion; with equal influence it would have
    // been SELF.
    expect(asked.campaignState).toMatchObject({ pendingFinale: true, suggestedRoute: 'QIN', majorEventHistory: [event.type] });
    expect(advanceCampaignDay(asked.campaignState, 90)).toEqual({ campaignState: asked.campaignState, announcement: null });
    expect(chooseCampaignRoute(asked.campaignState, 'NOBODY')).toBe(asked.campaignState);
    // The answer need not follow the suggestion, and because `pendingFinale` is set it opens the
    // first stage at once.
    const chosen = chooseCampaignRoute(asked.campaignState, 'FEUDATORY');
    expect(chosen).toMatchObject({ lockedRoute: 'FEUDATORY', pendingRouteChoice: false, finalPhaseStarted: true });
    expect(chosen.finaleState?.currentStageIndex).toBe(1);
  });

  test('a choice before the end leaves the event running', () => {
    const event = makeMajorEvent();
    const state = makeCampaign({ pendingRouteChoice: true, activeMajorEvent: event });
    expect(chooseCampaignRoute(state, 'SELF')).toMatchObject({ lockedRoute: 'SELF', finaleState: null, activeMajorEvent: event });
  });

  test.each([
    ['Qin’s progress at 100', 100, 60, 'NORMAL', true],
    ['day 280', 45, 280, 'NORMAL', true],
    ['day 339 on EASY', 45, 339, 'EASY', false],
    ['day 340 on EASY', 45, 340, 'EASY', true],
  ] as const)('whether it comes with %s', (_, qinProgress, day, difficulty, isOver) => {
    // The event starts on the very day tested, so its duration can't have ended it. If it is gone,
    // the finale removed it.
    const state = makeCampaign({ qinProgress, lockedRoute: 'QIN', activeMajorEvent: makeMajorEvent({ startDay: day }) });
    const { campaignState } = advanceCampaignDay(state, day, difficulty);
    expect(campaignState.finalPhaseStarted).toBe(isOver);
    expect(campaignState.activeMajorEvent === null).toBe(isOver);
  });
});

describe('a tester', () => {
  test('begins an event, ends it and forces the finale, also while the band should choose', () => {
    const locked = gmLockCampaignRoute(makeCampaign({ pendingRouteChoice: true }), 'QIN').campaignState;
    expect(locked.routeInfluence.QIN).toBe(60);
    const begun = gmTriggerMajorEvent(locked, 'PLAGUE_LOCKDOWN', 30.5).campaignState;
    expect(begun.activeMajorEvent).toMatchObject({ id: 'major-PLAGUE_LOCKDOWN-30', duration: 18 });
    // Day 31 is far from the end of an event of 18 days begun on day 30; the tool moves the tick
    // to day 48.
    const ended = gmResolveMajorEvent(begun, 'SELF', 31);
    expect(ended.announcement?.title).toBe('疫后乡里依附');
    expect(ended.campaignState.activeMajorEvent).toBeNull();
    const finale = gmForceFinale({ ...ended.campaignState, pendingRouteChoice: true }, 'FEUDATORY', 31);
    expect(finale.campaignState.finaleState).toMatchObject({ routeId: 'FEUDATORY', currentStageIndex: 1 });
    expect(gmTriggerMajorEvent(finale.campaignState, '', 32).campaignState.finaleState).toBeNull();
  });

  test('learns that there is nothing to end', () => {
    const state = makeCampaign();
    const { campaignState, announcement } = gmResolveMajorEvent(state, 'QIN', 5);
    expect(campaignState).toBe(state);
    expect(announcement?.title).toBe('当前没有进行中的天下大事');
  });
});
