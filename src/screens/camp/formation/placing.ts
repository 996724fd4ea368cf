import { deployMember, moveToFormationSlot } from '../../../camp/formation';
import { onTutorialEvent } from '../../../game/tutorialEvents';
import type { Party } from '../../../world/types';
import { attempt, party } from '../campState';

/* What presses and drops do with the formation. Null stands for the reserve. */

function arrange(deed: (party: Party) => Party): void {
  const before = party();
  if (attempt(deed) && party() !== before) onTutorialEvent('FORMATION_CHANGE');
}

export function moveTo(memberId: string, target: number | null): void {
  if (target === null) attempt((party) => moveToFormationSlot(party, memberId, null));
  else arrange((party) => moveToFormationSlot(party, memberId, target));
}

export const deploy = (memberId: string): void => arrange((party) => deployMember(party, memberId));

/** `place` is the `data-place` on which the member was dropped. Anywhere else nothing changes. */
export function dropOn(memberId: string, place: string | null): void {
  const [kind, slot] = place?.split(' ') ?? [];
  if (kind === 'line') moveTo(memberId, Number(slot));
  if (kind === 'reserve') moveTo(memberId, null);
}
