import type { Mercenary } from '../../people/types';
import type { Party } from '../../world/types';

const placeInLine = ({ formationIndex }: Mercenary): number => formationIndex ?? Infinity;

/** The member whose figure stands for the band on the map: the hero, else the first in line, else anybody present. */
export function partyLeaderForMap({ mercenaries, protagonistId }: Party): Mercenary | undefined {
  const present = mercenaries.filter(({ hp, stationedStrongholdId }) => hp > 0 && !stationedStrongholdId);
  const hero = present.find(({ id, isProtagonist }) => id === protagonistId || isProtagonist);
  const [foremost] = present
    .filter(({ formationIndex }) => formationIndex !== null)
    .toSorted((a, b) => placeInLine(a) - placeInLine(b));
  return hero ?? foremost ?? present[0];
}
