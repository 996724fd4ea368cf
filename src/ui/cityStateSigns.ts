import type { CityState } from '../world/types';

/** The sign of a city's special state, on the map and on the city's screen. The ordinary state has none. */
export interface CityStateSign {
  readonly label: string;
  /** A silhouette on 24 x 24 units. */
  readonly path: string;
  readonly color: string;
}

export const cityStateSigns: Readonly<Partial<Record<CityState, CityStateSign>>> = {
  // a flame
  WAR: {
    label: '战火',
    path: 'M13.2 1C14 6.2 20 8.8 20 15C20 19.8 16.6 23 12 23S4 19.9 4 15.3C4 12 5.9 9.9 7 7.2C8.5 8.3 9.3 9.5 9.7 11C11.9 8.4 13.1 4.9 13.2 1ZM12.3 13.2C11.9 15.3 9 15.9 9 18.4C9 20 10.3 21 12 21S15.1 20 15.1 18.3C15.1 16 12.9 15.4 12.3 13.2Z',
    color: '#ef4444',
  },
  // an empty bowl
  FAMINE: {
    label: '饥荒',
    path: 'M1.5 7.5H22.5C22.5 13.8 19.4 17.6 15.3 18.9L16.3 22H7.7L8.7 18.9C4.6 17.6 1.5 13.8 1.5 7.5ZM5 10.1C5.7 13 7.4 15.2 10 16.2C8.2 14.5 7.2 12.5 6.9 10.1Z',
    color: '#eab308',
  },
  // a coin
  PROSPEROUS: {
    label: '繁荣',
    path: 'M12 1.5a10.5 10.5 0 1 0 .1 0ZM8.4 8.4h7.2v7.2H8.4Z',
    color: '#22c55e',
  },
};
