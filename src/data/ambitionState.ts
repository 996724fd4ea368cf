import type { AmbitionState, Party } from '../world/types';

/* What the band has done so far: its ambitions are fulfilled by these counts. */

export const defaultAmbitionState: AmbitionState = {
  currentAmbition: null,
  completedIds: [],
  lastCancelledIds: [],
  nextSelectionDay: 1,
  noAmbitionUntilDay: 0,
  totalCompleted: 0,
  pityCounters: {},
  battlesWon: 0,
  contractsCompleted: 0,
  campsDestroyed: 0,
  citiesVisited: [],
};

export type CountedDeed = 'battlesWon' | 'contractsCompleted' | 'campsDestroyed';

/** To be called once for each battle won, contract handed in and camp destroyed. */
export function countDeed(party: Party, deed: CountedDeed): Party {
  const state = party.ambitionState;
  return { ...party, ambitionState: { ...state, [deed]: state[deed] + 1 } };
}

/** To be called whenever the band enters a city; the same party when it has been there. */
export function countCityVisit(party: Party, cityId: string): Party {
  const state = party.ambitionState;
  if (state.citiesVisited.includes(cityId)) return party;
  return { ...party, ambitionState: { ...state, citiesVisited: [...state.citiesVisited, cityId] } };
}
