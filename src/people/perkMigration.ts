import { getBackgroundPerkGroups } from '../data/perks';
import type { Mercenary } from './types';

/* Records of older saves, brought to today's bookkeeping of perks and their points. */

/** Which scheme of background perks a player's record follows. */
export const backgroundPerkVersion = 3;

/** A perk that an older save gave for free cost no point. */
const minimumPerkPoints = ({ level, perks, freeBackgroundPerkId }: Mercenary): number =>
  Math.max(0, level - 1 - perks.filter((perk) => perk !== freeBackgroundPerkId).length);

export function ensurePerkPoints(member: Mercenary): Mercenary {
  const minimum = minimumPerkPoints(member);
  return member.perkPoints >= minimum ? member : { ...member, perkPoints: minimum };
}

export function migrateBackgroundPerks(member: Mercenary): Mercenary {
  if (member.backgroundPerkVersion === backgroundPerkVersion) return member;
  const { freeBackgroundPerkId, ...kept } = member;
  const isVersion2 = member.backgroundPerkVersion === 2;
  const recordedPaid = member.paidPerkIds && new Set(member.paidPerkIds);
  const isDropped = (perk: string): boolean => !isVersion2 && perk === freeBackgroundPerkId && !recordedPaid?.has(perk);

  const perks = [...new Set(member.perks)].filter((perk) => !isDropped(perk));
  const spentPoints = Math.max(0, member.level - 1 - member.perkPoints);
  return {
    ...kept,
    perks,
    paidPerkIds: recordedPaid ? [...recordedPaid].filter((perk) => perks.includes(perk)) : perks.slice(0, spentPoints),
    backgroundPerkVersion,
    backgroundFreeRespecAvailable: !isVersion2 || member.backgroundFreeRespecAvailable === true || holdsLegacyPerk(member),
  };
}

/** Whether a member holds perks of a group whose base perk was another one in version 2: he may then choose again for free. */
function holdsLegacyPerk(member: Mercenary): boolean {
  const groups = getBackgroundPerkGroups(member);
  if (!groups) return false;
  return [groups.primary, groups.secondary].some(
    ({ legacyBasePerkId, advancedPerkId }) =>
      legacyBasePerkId && (member.perks.includes(legacyBasePerkId) || member.perks.includes(advancedPerkId)),
  );
}
