import type { Party } from '../world/types';
import type { Mercenary } from './types';

type Band = Pick<Party, 'mercenaries'>;

export const findMember = ({ mercenaries }: Band, memberId: string | null | undefined): Mercenary | undefined =>
  mercenaries.find(({ id }) => id === memberId);

export function requireMember(party: Band, memberId: string): Mercenary {
  const member = findMember(party, memberId);
  if (!member) throw new Error('成员不在队伍中');
  return member;
}

/** The band with one member changed; the same band when he is the very same. */
export function replaceMember<T extends Band>(party: T, changed: Mercenary): T {
  const place = party.mercenaries.findIndex(({ id }) => id === changed.id);
  if (place < 0 || party.mercenaries[place] === changed) return party;
  return { ...party, mercenaries: party.mercenaries.with(place, changed) };
}

/** The member whose death ends the campaign, in bands that have such a hero. */
export function protagonistIdOf({ protagonistId, protagonistDeath, originId, mercenaries }: Party): string | undefined {
  const isLone = protagonistDeath || originId === 'LONE_WOLF';
  return protagonistId ?? mercenaries.find(({ isProtagonist }) => isProtagonist)?.id ?? (isLone ? mercenaries[0]?.id : undefined);
}
