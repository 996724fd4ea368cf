import { getCampaignConfig } from '../../data/campaignConfig';
import { clamp } from '../../data/numbers';
import type { RandomSource } from '../../data/random';
import { remembered } from '../../data/remember';
import { keepRecord } from '../../data/sameRecord';
import { normalizeStrongholdList } from '../stronghold/stronghold';
import type { Stronghold } from '../stronghold/types';
import type { Party } from '../types';
import { hashToUnitFloat } from './roll';
import { routeIds } from './tables';
import type { ByRoute, CampaignState, FinaleState, MajorEvent, RouteId } from './types';

export { hashToUnitFloat };

/** The record of the war around the band: how it begins, how it is read, and when it asks for a decision. */

export const emptyRouteInfluence = (): ByRoute<number> => ({ QIN: 0, FEUDATORY: 0, SELF: 0 });

export const randomCampaignSeed = (rng: RandomSource = Math.random): number => Math.max(1, Math.floor(rng() * 2147483646));

export function createCampaignState(rng: RandomSource = Math.random): CampaignState {
  const state: CampaignState = {
    qinProgress: getCampaignConfig('initialQinProgress', 45),
    eventSeed: randomCampaignSeed(rng),
    nextEventDay: 0,
    eventIndex: 0,
    routeInfluence: emptyRouteInfluence(),
    lockedRoute: null,
    activeMajorEvent: null,
    majorEventHistory: [],
    strongholds: [],
    activeStrongholdId: null,
    stronghold: null,
    finalPhaseStarted: false,
    finaleState: null,
  };
  return { ...state, nextEventDay: computeNextMajorEventDay(state, 0, true) };
}

/** A campaign as a save may hold it: of any age, with anything missing. */
export type StoredCampaign = Omit<Partial<CampaignState>, 'strongholds' | 'stronghold' | 'activeMajorEvent' | 'finaleState'> & {
  readonly strongholds?: readonly Partial<Stronghold>[];
  readonly stronghold?: Partial<Stronghold> | null;
  readonly activeMajorEvent?: Partial<MajorEvent> | null;
  readonly finaleState?: Partial<FinaleState> | null;
};

/** How everybody reads the campaign. What is complete comes back as it is; without a record a new campaign begins. */
export const normalizeCampaignState = (stored?: StoredCampaign | null): CampaignState =>
  stored ? completed(stored) : createCampaignState();

const completed = remembered((stored: StoredCampaign): CampaignState => {
  const fresh = createCampaignState();
  const { strongholds = [], stronghold } = stored;
  const state = {
    ...fresh,
    ...stored,
    eventSeed: stored.eventSeed || fresh.eventSeed,
    routeInfluence: keepRecord(stored.routeInfluence ?? {}, { ...fresh.routeInfluence, ...stored.routeInfluence }),
    activeMajorEvent: stored.activeMajorEvent ? withLists(stored.activeMajorEvent, ['completedQuestKeys']) : null,
    finaleState: stored.finaleState
      ? withLists(stored.finaleState, ['completedStageIds', 'failedStageIds', 'capturedCityIds'])
      : null,
    strongholds: strongholds.length === 0 && stronghold ? [stronghold] : strongholds,
  } as CampaignState;
  return keepRecord(stored as CampaignState, normalizeStrongholdList(state));
});

/** Lists that an old record lacks are empty. */
const withLists = <T extends object>(record: T, names: readonly (keyof T)[]): T =>
  keepRecord(record, { ...record, ...Object.fromEntries(names.map((name) => [name, record[name] ?? []])) });

export const campaignOf = ({ campaignState }: Party): CampaignState => normalizeCampaignState(campaignState);

export const clampProgress = (progress: number): number => clamp(progress, 0, 100);

export const addInfluence = (influence: ByRoute<number>, route: RouteId, gain: number): ByRoute<number> => ({
  ...influence,
  [route]: influence[route] + gain,
});

/** The first among the routes; where two lead, neither does. */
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

/** Whether one route has grown so strong, or the war so old, that the band must declare itself. */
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
