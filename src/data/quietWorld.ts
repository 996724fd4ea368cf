import type { Party } from '../world/types';
import { defaultAmbitionState } from './ambitionState';

/**
 * The world around a party before a game begins: no war, no calamity, no story, no goal, and all nations neutral. A new game draws its
 * own war and takes its numbers from the tables (`newParty`); here they would have to be read before the menu can be shown.
 */
export const quietWorld: Pick<Party, 'nationState' | 'campaignState' | 'crisisManager' | 'ambitionState' | 'eventState'> = {
  nationState: {
    version: 1,
    layout: 'CLASSIC',
    relations: {},
    lastHostileDays: {},
    lastRecoveryDay: 1,
    settledQuestIds: [],
    wars: [],
  },
  campaignState: {
    qinProgress: 0,
    eventSeed: 0,
    nextEventDay: 0,
    eventIndex: 0,
    routeInfluence: { QIN: 0, FEUDATORY: 0, SELF: 0 },
    lockedRoute: null,
    activeMajorEvent: null,
    majorEventHistory: [],
    worldOutcomes: [],
    strongholds: [],
    activeStrongholdId: null,
    stronghold: null,
    finalPhaseStarted: false,
    finaleState: null,
  },
  crisisManager: {
    activeCrisis: null,
    mandateOfHeaven: 100,
    crisisHistory: [],
    totalCrisisResolved: 0,
    respiteDaysLeft: 0,
    lastCrisisType: null,
  },
  ambitionState: defaultAmbitionState,
  eventState: {
    /** No event yet: earlier than any day of the game. */
    lastEventDay: -999,
    cooldownUntilDay: 0,
    seenIds: [],
    lastSeenById: {},
    chainFlags: [],
    activeEvent: null,
  },
};
