import type { Stronghold } from '../stronghold/types';
import type { CityState } from '../types';

/** The causes that a band can serve in the war: Qin's, the other lords', its own. */
export type RouteId = 'QIN' | 'FEUDATORY' | 'SELF';
export type ByRoute<T> = Readonly<Record<RouteId, T>>;

/** The campaign: Qin's rise to power, the influence of the three routes, and the band's strongholds. */
export interface CampaignState {
  /** How near Qin is to ruling all under heaven: 0 to 100. */
  readonly qinProgress: number;
  /** Drawn once; all rolls of the campaign are calculated from it, so that they repeat. */
  readonly eventSeed: number;
  readonly nextEventDay: number;
  /** Major events so far. */
  readonly eventIndex: number;
  readonly routeInfluence: ByRoute<number>;
  readonly lockedRoute: RouteId | null;
  readonly activeMajorEvent: MajorEvent | null;
  /** Types of the events that ended, oldest first. */
  readonly majorEventHistory: readonly string[];
  readonly worldOutcomes: readonly WorldOutcome[];

  readonly strongholds: readonly Stronghold[];
  readonly activeStrongholdId: string | null;
  /** The active one. Old saves knew no other. */
  readonly stronghold: Stronghold | null;

  readonly finalPhaseStarted: boolean;
  readonly finaleState: FinaleState | null;
  /** The player must choose a route; time stands still until he has. */
  readonly pendingRouteChoice?: boolean;
  /** The choice also begins the finale. */
  readonly pendingFinale?: boolean;
  readonly suggestedRoute?: RouteId;
}

/** An event that one of the routes wins: the one to which completed contracts have contributed most. */
export interface MajorEvent {
  readonly id: string;
  readonly type: string;
  readonly name: string;
  readonly description: string;
  readonly hint: string;
  readonly startDay: number;
  readonly duration: number;
  readonly daysElapsed: number;
  readonly cityState: CityState;
  readonly affectedBiomes: readonly string[];
  /** Wins when the two best contributions are equal. */
  readonly defaultRoute: RouteId;
  readonly contributions: ByRoute<number>;
  readonly completedQuestKeys: readonly string[];

  /** The front, in worlds with nations: the city fought over, whose it is, and the cities around the fight. */
  readonly targetCityId?: string;
  readonly defenderNationId?: string;
  readonly relatedCityIds?: readonly string[];
}

/** What an ended event left on the map. */
export interface WorldOutcome {
  /** The id of the event. */
  readonly id: string;
  readonly eventType: string;
  readonly routeId: RouteId;
  readonly cityId: string;
  readonly nationId: string;
  readonly day: number;
}

export interface FinaleState {
  readonly routeId: RouteId;
  /** From 1. */
  readonly currentStageIndex: number;
  readonly completedStageIds: readonly string[];
  readonly failedStageIds: readonly string[];
  readonly capturedCityIds: readonly string[];
  readonly resolved: boolean;
  /** Days taken from the time limit of the next attempt. */
  readonly failurePressure?: number;
  readonly endingTitle?: string;
  readonly endingDescription?: string;
}
