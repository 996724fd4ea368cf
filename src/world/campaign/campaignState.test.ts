/*
 * Pins the numbers behind the campaign's schedule, the choice of a route and the repair of saved
 * campaigns. Rolls are hashes of the state, so exact days can be expected as long as the seed is
 * fixed; where a new seed is drawn, only ranges are checked.
 */
import { describe, expect, test } from 'vitest';
import {
  checkRouteLock,
  computeNextMajorEventDay,
  createCampaignState,
  getMajorEventGapWindow,
  hashToUnitFloat,
  leadingRoute,
  normalizeCampaignState,
} from './campaignState';
import { makeCampaign } from './testCampaign';
import type { ByRoute } from './types';

const influence = (QIN: number, FEUDATORY: number, SELF: number): ByRoute<number> => ({ QIN, FEUDATORY, SELF });

// Exact values, because a changed hash would move the events of campaigns already under way.
test('the same numbers give the same roll', () => {
  expect(hashToUnitFloat(1, 0, 0, 45, 0, 0, 0, 1)).toBe(0.9774631534237415);
  expect(hashToUnitFloat(12345, 0, 0, 45, 0, 0, 0, 1)).toBe(0.6825338539201766);
});

test('the first event comes between the 30th and the 45th day, later ones at shorter intervals from day 160 on', () => {
  // The window from 30 to 45 holds 16 days. A roll of 0.6825 gives floor(0.6825 × 16) = 10, and so
  // day 30 + 10 = 40.
  expect(computeNextMajorEventDay(makeCampaign(), 0, true)).toBe(40);
  expect([getMajorEventGapWindow(159.9), getMajorEventGapWindow(160)]).toEqual([
    { min: 25, max: 50 },
    { min: 20, max: 40 },
  ]);
});

test('two leading routes leave the choice to the fallback', () => {
  expect(leadingRoute(influence(10, 10, 0), 'SELF')).toBe('SELF');
  expect(leadingRoute(influence(5, 20, 0), 'QIN')).toBe('FEUDATORY');
});

describe('a campaign from a save', () => {
  test('that is complete comes back as it is', () => {
    // Normalized once to fill in the stronghold; the second pass must then find nothing left to
    // change.
    const state = normalizeCampaignState({ ...createCampaignState(), strongholds: [{ id: 's', x: 1, y: 2 }] });
    expect(normalizeCampaignState(state)).toEqual(state);
  });

  test('gets what it lacks', () => {
    // The seed is random here, so the first event can fall on any day of its window.
    const state = normalizeCampaignState({});
    expect(state.eventSeed).toBeGreaterThan(0);
    expect(state.nextEventDay).toBeGreaterThanOrEqual(30);
    expect(state.nextEventDay).toBeLessThanOrEqual(45);
  });

  test('may have a single stronghold with a level instead of a rank, or an active one that is gone', () => {
    const old = normalizeCampaignState({ stronghold: { x: 4, y: 5, level: 2, underSiege: true, lastVisitedDay: 50 } });
    expect(old.strongholds).toHaveLength(1);
    expect(old.stronghold).toMatchObject({
      id: 'stronghold-4-5-1',
      rank: 'FORT',
      status: 'UNDER_SIEGE',
      nextRaidDay: 66,
      storedFood: 0,
    });
    // The id of a missing stronghold can't stay active, so the first one held takes its place.
    const two = normalizeCampaignState({ activeStrongholdId: 'gone', strongholds: [{ id: 'a' }, { id: 'b' }] });
    expect(two.activeStrongholdId).toBe('a');
  });

  test('may have a relocation without its last day', () => {
    // Without a last day the move could never be finished, so it is called off and the stronghold
    // stays in use.
    const { stronghold } = normalizeCampaignState({
      strongholds: [{ id: 'a', status: 'RELOCATING', relocationTargetX: 3, relocationTargetY: 3 }],
    });
    expect(stronghold).toMatchObject({ status: 'ACTIVE', underSiege: false });
  });
});

// In the third case the total is 50 + 0 + 50.1 = 100.1, of which SELF has just over 50%. With 30,
// 30 and 10, the tie falls back to SELF, whose share is only 10 of 70.
test.each([
  ['too early', 159, influence(90, 5, 5), undefined],
  ['half of all influence', 160, influence(90, 5, 5), 'QIN'],
  ['negative influence counts as 0', 160, influence(50, -200, 50.1), 'SELF'],
  ['two routes lead', 170, influence(30, 30, 10), undefined],
  ['no influence at all', 200, influence(0, 0, 0), undefined],
  ['the last day for a choice', 240, influence(0, 0, 0), 'SELF'],
])('whether the band must choose a route: %s', (_, day, routeInfluence, suggestedRoute) => {
  const state = makeCampaign({ routeInfluence });
  const next = checkRouteLock(state, day);
  expect(next.suggestedRoute).toBe(suggestedRoute);
  // While no choice is due, the very same state comes back and not a copy.
  expect(next === state).toBe(!next.pendingRouteChoice);
});
