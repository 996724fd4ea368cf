import { gameStore, update } from '../../game/gameStore';
import { showToast } from '../../game/toast';
import { useGame } from '../../game/useGame';
import { errorMessageOr } from '../../platform/errorMessage';
import type { City, Party } from '../../world/types';

/** What all of a city's screens share: who is where, and how a deed becomes true. */

export const useParty = (): Party => useGame(({ party }) => party);
/** Only for what is shown inside a city. */
export const useCity = (): City => useGame(({ currentCity }) => currentCity!);

export const tell = (text: string): void => showToast(text, 2000);

export interface Deed {
  readonly nextParty: Party;
  readonly nextCity?: City;
  readonly message: string;
}

/** Does what a rule allows. The player hears what came of it, or why nothing did. */
export function perform<Done extends Deed>(deed: (party: Party, city: City) => Done, silentFailure: string): Done | null {
  const { party, currentCity } = gameStore.getState();
  let done: Done;
  try {
    done = deed(party, currentCity!);
  } catch (error) {
    tell(errorMessageOr(error, silentFailure));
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
