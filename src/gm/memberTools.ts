import { clamp } from '../data/numbers';
import { gainExperience, getXpForLevel, maxLevel, normalizePendingLevelUps } from '../people/levels';
import type { Mercenary, RollKey, StatKey } from '../people/types';
import { parseWholeNumber } from './typedNumber';

/* Changes of one member by the game master: they cost nothing and have no conditions. */

/** Upwards he earns every level; downwards he keeps what he has learnt and loses only what is still to be spent. */
export function setMemberLevel(person: Mercenary, wished: number): Mercenary {
  const member = normalizePendingLevelUps(person);
  const target = clamp(Math.floor(wished), 1, maxLevel);
  const lost = member.level - target;
  if (lost <= 0) return earnLevels(member, -lost);
  const pendingLevelUps = Math.max(0, member.pendingLevelUps - lost);
  return {
    ...member,
    level: target,
    xp: 0,
    perkPoints: Math.max(0, member.perkPoints - lost),
    pendingLevelUps,
    pendingLevelUpRolls: member.pendingLevelUpRolls.slice(0, pendingLevelUps),
  };
}

function earnLevels(member: Mercenary, count: number): Mercenary {
  const experience = Array.from({ length: count }, (_, step) => getXpForLevel(member.level + step));
  return gainExperience(
    member,
    experience.reduce((sum, xp) => sum + xp, 0),
  ).char;
}

/** Full health, no fatigue, steady morale. Lasting injuries stay. */
export const restoreMember = (member: Mercenary): Mercenary => ({ ...member, hp: member.maxHp, fatigue: 0, morale: 'STEADY' });

export const memberNumbers = ['hp', 'maxHp', 'fatigue', 'maxFatigue', 'perkPoints'] as const;
export type MemberNumber = (typeof memberNumbers)[number];

export const setMemberNumber = (member: Mercenary, field: MemberNumber, typed: string): Mercenary => ({
  ...member,
  [field]: parseWholeNumber(typed, member[field], 0),
});

export const setMemberStat = (member: Mercenary, stat: StatKey, typed: string): Mercenary => ({
  ...member,
  stats: { ...member.stats, [stat]: parseWholeNumber(typed, member.stats[stat], 0) },
});

export const setMemberStars = (member: Mercenary, stat: RollKey, typed: string): Mercenary => ({
  ...member,
  stars: { ...member.stars, [stat]: parseWholeNumber(typed, member.stars[stat], 0, 3) },
});

/** The perk point that a removed perk cost isn't given back. */
export const toggleMemberPerk = (member: Mercenary, perkId: string): Mercenary =>
  member.perks.includes(perkId)
    ? {
        ...member,
        perks: member.perks.filter((id) => id !== perkId),
        paidPerkIds: member.paidPerkIds?.filter((id) => id !== perkId),
      }
    : { ...member, perks: [...member.perks, perkId] };
