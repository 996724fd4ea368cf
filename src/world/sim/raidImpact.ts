/*
 * Foretells what a fight with a nation's party does to the relation, with the texts to show for
 * it. The result is null for a party without a raid profile, and nothing is assigned to the band
 * or the party here.
 */
import type { Party, WorldEntity } from '../types';
import {
  getNationRelation,
  getNationRule,
  getWorldRaidProfile,
  isAtWarWithNation,
  nationDisplayName,
  raidRelationPenalty,
  relationLabel,
  type WorldRaidProfile,
} from './nations';

/** How a fight with a nation's patrol or caravan would change the relation to that nation. */
export interface RaidRelationImpact {
  readonly profile: WorldRaidProfile;
  readonly before: number;
  readonly after: number;
  readonly penalty: number;
  /** The nation is an enemy afterwards. */
  readonly hostile: boolean;
  readonly relationLabel: string;
  readonly consequence: string;
  readonly actionLabel: string;
}

export function getRaidRelationImpact(party: Party, entity: WorldEntity): RaidRelationImpact | null {
  const profile = getWorldRaidProfile(entity);
  if (!profile) return null;
  const { nationId } = entity;
  const isAtWar = isAtWarWithNation(party, nationId);
  // Only an explicit `false` means that the band was attacked; a missing value counts as its own
  // attack.
  const isForced = entity.pendingPlayerInitiated === false;
  const penalty = raidRelationPenalty(party, entity);
  const before = getNationRelation(party, nationId);
  // Stops at the lowest relation: with a minimum of -100, -95 less 10 gives -100, while `penalty`
  // still reads 10.
  const after = Math.max(getNationRule('relation_min'), before - penalty);
  const label = isAtWar ? '交战中' : relationLabel(after);
  const withoutPenalty = `${isForced ? '自卫接战' : '战时交战'} · 不降低好感`;
  const withPenalty = `${nationDisplayName(nationId)}好感 ${before} → ${after} · ${label}`;
  const attack = profile.targetType === 'TRADER' ? '劫掠' : '袭击';
  return {
    profile,
    before,
    after,
    penalty,
    hostile: isAtWar || after <= getNationRule('hostile_threshold'),
    relationLabel: label,
    consequence: penalty > 0 ? withPenalty : withoutPenalty,
    actionLabel: isForced ? '迎战' : attack,
  };
}
