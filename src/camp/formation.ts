/*
 * Moves members between battle places and the reserve, and reorders the band's list, by returning
 * a new party, or the same object when nothing changes. A place is the number in `formationIndex`,
 * with null for the reserve; the order of `mercenaries` is independent of it and changes only
 * through `reorderRoster`. Deploying looks for a free place and then takes the ordinary move, so
 * both ways meet the same refusals.
 */
import { firstRefusal, refuse } from '../data/refusals';
import { replaceMember, requireMember } from '../people/members';
import { canAssignFormationSlot, findFreeFormationSlot, isMemberUnavailable, unavailabilityLabel } from '../people/roster';
import type { Party } from '../world/types';

/* Who stands where in battle, and in which order the band is listed. */

const lineNames = ['前', '中', '后'];
const lineLength = 9;

export const formationSlotLabel = (slot: number): string =>
  `${lineNames[Math.floor(slot / lineLength)]}${(slot % lineLength) + 1}`;

const lineIsFull = '上阵人数已满';

/** `target` null is the reserve, where everybody may go. */
export function formationRefusal(party: Party, memberId: string, target: number | null): string | undefined {
  if (target === null) return undefined;
  const member = requireMember(party, memberId);
  return firstRefusal([
    [isMemberUnavailable(member, party.day), `${member.name} ${unavailabilityLabel(member, party.day)}，不能上阵`],
    [!canAssignFormationSlot(party.mercenaries, memberId, target, party.maxDeploySize), lineIsFull],
  ]);
}

/** A member who stands there already changes places with him. Throws the refusal. */
export function moveToFormationSlot(party: Party, memberId: string, target: number | null): Party {
  const member = requireMember(party, memberId);
  // Comes before the refusal, so a resting member who is left where he stands raises no error, and
  // nobody is found as his own occupant below.
  if (member.formationIndex === target) return party;
  refuse(formationRefusal(party, memberId, target));
  const occupant = target === null ? undefined : party.mercenaries.find(({ formationIndex }) => formationIndex === target);
  const moved = replaceMember(party, { ...member, formationIndex: target });
  // Builds on `moved`, or the first change would be lost. The occupant inherits the mover's old
  // place, which is null when the mover came from the reserve.
  return occupant ? replaceMember(moved, { ...occupant, formationIndex: member.formationIndex }) : moved;
}

/** From the reserve to the first free place. */
export function deployMember(party: Party, memberId: string): Party {
  const slot = findFreeFormationSlot(party.mercenaries, party.maxDeploySize);
  // Compared with null because slot 0 is a real place.
  if (slot === null) throw new Error(lineIsFull);
  return moveToFormationSlot(party, memberId, slot);
}

export function reorderRoster(party: Party, draggedId: string, targetId: string, insertAfter: boolean): Party {
  const dragged = party.mercenaries.find(({ id }) => id === draggedId);
  const others = party.mercenaries.filter((member) => member !== dragged);
  const place = others.findIndex(({ id }) => id === targetId);
  // A member dropped on himself ends here too, since `others` no longer holds him.
  if (!dragged || place < 0) return party;
  // `place` counts in the list without the dragged member. With a, b, c and a dropped after c,
  // `others` is b, c, `place` is 1, and inserting at 2 gives b, c, a.
  return { ...party, mercenaries: others.toSpliced(insertAfter ? place + 1 : place, 0, dragged) };
}
