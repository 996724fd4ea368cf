/*
 * Derives the garrison from the band's mercenaries, who stay in the party's list and carry the id
 * of their stronghold.
 */
import type { Mercenary } from '../../people/types';
import { strongholdDefenseScore } from '../../world/stronghold/founding';
import { strongholdGarrisonCapacity } from '../../world/stronghold/garrison';
import { useParty, useStronghold } from './strongholdState';

export interface Garrison {
  readonly members: readonly Mercenary[];
  readonly places: number;
  readonly defence: number;
}

export function useGarrison(): Garrison {
  const { mercenaries } = useParty();
  const stronghold = useStronghold();
  const members = mercenaries.filter(({ stationedStrongholdId }) => stationedStrongholdId === stronghold.id);
  // The counted members replace the stored `garrison` on a copy, so the defence score fits the
  // list shown beside it.
  return {
    members,
    places: strongholdGarrisonCapacity(stronghold),
    defence: strongholdDefenseScore({ ...stronghold, garrison: members.length }),
  };
}
