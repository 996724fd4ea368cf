import { getBackgroundPerkGroups, getPerkPointCost, perksById, backgroundPerkIds, type Perk } from '../data/perks';
import { refuse } from '../data/refusals';
import { uiConfig } from '../data/uiConfig';
import { confirmLevelUp as growByLevel, statsPerLevelUp } from '../people/levels';
import { replaceMember, requireMember } from '../people/members';
import { levelUpStatKeys } from '../people/mercenary';
import { applyGrowthStatBonus, getPerkLearnBlocker, growthStatChoices, learnPerk as learn } from '../people/perkLearning';
import type { Mercenary, RollKey } from '../people/types';
import type { Party } from '../world/types';
import { buildStatBreakdown, getDisplayedStat, sumAdjustments } from './statBreakdown';

/* A new level brings three gains of the player's choice and a point for a perk. */

export const statRowLabels: Readonly<Record<RollKey, string>> = {
  hp: '生命值',
  fatigue: '体力值',
  resolve: '胆识',
  initiative: '先手值',
  meleeSkill: '近战命中',
  rangedSkill: '远程命中',
  meleeDefense: '近战防御',
  rangedDefense: '远程防御',
};

export interface LevelUpChoice {
  readonly key: RollKey;
  readonly label: string;
  readonly gain: number;
  /** As it counts in battle. */
  readonly current: number;
  /** The part of `current` that gear, perks and injuries add or take. */
  readonly adjustment: number;
  readonly stars: number;
}

/** The oldest level-up that waits, stat by stat; nothing when none waits. */
export function listLevelUpChoices(member: Mercenary): LevelUpChoice[] {
  const [roll] = member.pendingLevelUpRolls;
  if (!roll || member.pendingLevelUps <= 0) return [];
  const { statAdjustments } = buildStatBreakdown(member);
  return levelUpStatKeys.map((key) => {
    const adjustment = sumAdjustments(statAdjustments[key]);
    const current = getDisplayedStat(member, key) + adjustment;
    return { key, label: statRowLabels[key], gain: roll[key], current, adjustment, stars: member.stars[key] };
  });
}

/** The choice after a press on `stat`: off again, or on while there is room. */
export function toggleLevelUpStat(chosen: readonly RollKey[], stat: RollKey): readonly RollKey[] {
  if (chosen.includes(stat)) return chosen.filter((other) => other !== stat);
  return chosen.length < statsPerLevelUp ? [...chosen, stat] : chosen;
}

/** Throws unless exactly three gains are chosen and a level-up waits. */
export function confirmLevelUp(party: Party, memberId: string, chosen: readonly RollKey[]): Party {
  const member = requireMember(party, memberId);
  const grown = growByLevel(member, chosen);
  refuse(grown === member ? `请选择 ${statsPerLevelUp} 项属性并确认` : undefined);
  return replaceMember(party, grown);
}

const tierLabel = (tier: number): string => uiConfig.squadPerkTierLabels[tier - 1] ?? `第${tier}阶`;

export interface PerkTier {
  /** The level that opens it. */
  readonly tier: number;
  readonly label: string;
  readonly perks: readonly Perk[];
}

const publicPerks = [...perksById.values()].filter(({ id }) => !backgroundPerkIds.has(id));

/** The perks that everybody can learn. */
export const publicPerkTiers: readonly PerkTier[] = [...new Set(publicPerks.map(({ tier }) => tier))]
  .sort((a, b) => a - b)
  .map((tier) => ({ tier, label: tierLabel(tier), perks: publicPerks.filter((perk) => perk.tier === tier) }));

export interface BackgroundPerk {
  readonly perk: Perk;
  readonly label: string;
  /** The perk to learn before. */
  readonly basePerk?: Perk;
}

export interface BackgroundPerkSection {
  readonly id: string;
  readonly name: string;
  /** What this line of perks is good for. */
  readonly purpose: string;
  readonly perks: readonly [base: BackgroundPerk, advanced: BackgroundPerk];
}

/** The perks that only members of his background can learn. */
export function listBackgroundPerks(member: Mercenary): BackgroundPerkSection[] {
  const groups = getBackgroundPerkGroups(member);
  if (!groups) return [];
  return [groups.primary, groups.secondary].map(({ id, name, purpose, basePerkId, advancedPerkId }) => {
    const basePerk = perksById.get(basePerkId)!;
    const base = { perk: basePerk, label: `${tierLabel(1)} · 基础` };
    const advanced = { perk: perksById.get(advancedPerkId)!, label: `${tierLabel(2)} · 进阶`, basePerk };
    return { id, name, purpose, perks: [base, advanced] };
  });
}

export interface PerkQuote {
  readonly isLearned: boolean;
  /** It couldn't be learned even with enough points. */
  readonly isLocked: boolean;
  readonly canLearn: boolean;
  readonly status: string;
  readonly cost: number;
}

export function getPerkQuote(member: Mercenary, perkId: string): PerkQuote {
  const blocker = getPerkLearnBlocker(member, perkId);
  const isLearned = member.perks.includes(perkId);
  return {
    isLearned,
    isLocked: !isLearned && getPerkLearnBlocker({ ...member, perkPoints: Infinity }, perkId) !== null,
    canLearn: blocker === null,
    status: blocker ?? '可学习',
    cost: getPerkPointCost(perkId),
  };
}

/** Throws the refusal of the quote. */
export function learnPerk(party: Party, memberId: string, perkId: string): Party {
  const member = requireMember(party, memberId);
  refuse(getPerkLearnBlocker(member, perkId) ?? undefined);
  return replaceMember(party, learn(member, perkId));
}

const growthLabels: Readonly<Record<RollKey, string>> = {
  hp: '生命',
  fatigue: '体力',
  meleeSkill: '近战',
  rangedSkill: '远攻',
  meleeDefense: '近防',
  rangedDefense: '远防',
  resolve: '胆识',
  initiative: '先手',
};

/** The stats of which the perk `bg_survive_growth` may raise one; empty when there is nothing to choose. */
export const listGrowthChoices = (member: Mercenary): { readonly key: RollKey; readonly label: string }[] =>
  growthStatChoices(member).map((key) => ({ key, label: growthLabels[key] }));

export const chooseGrowthStat = (party: Party, memberId: string, stat: RollKey): Party =>
  replaceMember(party, applyGrowthStatBonus(requireMember(party, memberId), stat));
