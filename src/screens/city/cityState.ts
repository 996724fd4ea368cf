import { gameStore, update } from '../../game/gameStore';
import { showToast } from '../../game/toast';
import { useGame } from '../../game/useGame';
import { errorMessageOr } from '../../platform/errorMessage';
import type { City, Party } from '../../world/types';

/* What all screens of a city share: how they read the game, and how they change it. */

export const useParty = (): Party => useGame(({ party }) => party);
/** Only for components inside a city: elsewhere `currentCity` is null. */
export const useCity = (): City => useGame(({ currentCity }) => currentCity!);

export const tell = (text: string): void => showToast(text, 2000);

export interface Deed {
  readonly nextParty: Party;
  readonly nextCity?: City;
  readonly message: string;
}

/** Applies a change to band and city, and tells its message. When a rule refuses it by throwing, the player is told the reason. */
export function perform<Done extends Deed>(deed: (party: Party, city: City) => Done, fallbackText: string): Done | null {
  const { party, currentCity } = gameStore.getState();
  let done: Done;
  try {
    done = deed(party, currentCity!);
  } catch (error) {
    tell(errorMessageOr(error, fallbackText));
    return null;
  }
  const { nextParty, nextCity, message } = done;
  update(({ cities }) => ({
    party: nextParty,
    cities: nextCity ? cities.map((city) => (city.id === nextCity.id ? nextCity : city)) : cities,
  }));
  tell(message);
  return done;
}
