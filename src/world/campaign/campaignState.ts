import { getCampaignConfig } from '../../data/campaignConfig';
import { clamp } from '../../data/numbers';
import { quietWorld } from '../../data/quietWorld';
import type { RandomSource } from '../../data/random';
import { normalizeStronghold, withStrongholds } from '../stronghold/stronghold';
import type { Stronghold } from '../stronghold/types';
import { hashToUnitFloat } from './roll';
import { routeIds } from './tables';
import type { ByRoute, CampaignState, RouteId } from './types';

export { hashToUnitFloat };

/* The state of the campaign: how it begins, how that of a save is completed, and when the band must choose a route. */

export const emptyRouteInfluence = (): ByRoute<number> => ({ QIN: 0, FEUDATORY: 0, SELF: 0 });

export const randomCampaignSeed = (rng: RandomSource = Math.random): number => Math.max(1, Math.floor(rng() * 2147483646));

export function createCampaignState(rng: RandomSource = Math.random): CampaignState {
  const state: CampaignState = {
    ...quietWorld.campaignState,
    qinProgress: getCampaignConfig('initialQinProgress', 45),
    eventSeed: randomCampaignSeed(rng),
  };
  return { ...state, nextEventDay: computeNextMajorEventDay(state, 0, true) };
}

/** Older saves lack much of it. */
export type StoredCampaign = Omit<Partial<CampaignState>, 'strongholds' | 'stronghold'> & {
  readonly strongholds?: readonly Partial<Stronghold>[];
  readonly stronghold?: Partial<Stronghold> | null;
};

/** A campaign from a save: what it lacks is as in a new one. */
export function normalizeCampaignState(stored: StoredCampaign = {}): CampaignState {
  const fresh = createCampaignState();
  const { strongholds = [], stronghold } = stored;
  const held = strongholds.length === 0 && stronghold ? [stronghold] : strongholds;
  const state: CampaignState = {
    ...fresh,
    ...stored,
    strongholds: [],
    stronghold: null,
  };
  return withStrongholds(state, held.map(normalizeStronghold));
}

export const clampProgress = (progress: number): number => clamp(progress, 0, 100);

export const addInfluence = (influence: ByRoute<number>, route: RouteId, gain: number): ByRoute<number> => ({
  ...influence,
  [route]: influence[route] + gain,
});

/** The route with the highest value, or the fallback when two share it. */
export function leadingRoute(values: ByRoute<number>, fallback: RouteId): RouteId {
  const [first, second] = routeIds.toSorted((one, other) => values[other] - values[one]);
  return values[first!] === values[second!] ? fallback : first!;
}

export interface DayWindow {
  readonly min: number;
  readonly max: number;
}

/** The days from one major event to the next. */
export function getMajorEventGapWindow(day: number, isFirst = false): DayWindow {
  const [low, high] = gapBounds(day, isFirst);
  return { min: Math.max(1, Math.floor(Math.min(low, high))), max: Math.max(1, Math.floor(Math.max(low, high))) };
}

function gapBounds(day: number, isFirst: boolean): readonly [number, number] {
  const setting = getCampaignConfig;
  if (isFirst) {
    const firstDay = setting('firstMajorEventDay', 40);
    return [setting('firstMajorEventMinDay', firstDay), setting('firstMajorEventMaxDay', firstDay)];
  }
  if (day >= setting('majorEventLateStartDay', 160)) {
    return [setting('majorEventLateGapMin', 20), setting('majorEventLateGapMax', 40)];
  }
  const interval = setting('majorEventInterval', 40);
  return [setting('majorEventGapMin', interval), setting('majorEventGapMax', interval)];
}

/** Campaign rolls of one day differ by their salt. */
export const rollCampaign = (state: CampaignState, day: number, salt: number): number => {
  const { eventSeed, eventIndex, qinProgress, routeInfluence } = state;
  const influences = routeIds.map((route) => routeInfluence[route]);
  return hashToUnitFloat(eventSeed, day, eventIndex, Math.round(qinProgress), ...influences, salt);
};

export function computeNextMajorEventDay(state: CampaignState, day: number, isFirst = false): number {
  const { min, max } = getMajorEventGapWindow(day, isFirst);
  return day + min + Math.floor(rollCampaign(state, day, isFirst ? 1 : 2) * (max - min + 1));
}

/** Asks the band to choose a route as soon as one has a large enough share of all influence, or the last day for it has come. */
export function checkRouteLock(state: CampaignState, day: number): CampaignState {
  if (state.lockedRoute || state.pendingRouteChoice) return state;
  const { routeInfluence } = state;
  const suggestedRoute = leadingRoute(routeInfluence, 'SELF');
  const total = routeIds.reduce((sum, route) => sum + Math.max(0, routeInfluence[route]), 0);
  const share = total > 0 ? (routeInfluence[suggestedRoute] / total) * 100 : 0;
  const isDecided =
    day >= getCampaignConfig('lockCheckStartDay', 160) && total > 0 && share >= getCampaignConfig('routeLockShareThreshold', 50);
  const isOverdue = day >= getCampaignConfig('forceLockDay', 240);
  return isDecided || isOverdue ? { ...state, pendingRouteChoice: true, suggestedRoute } : state;
}
