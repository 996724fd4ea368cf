/*
 * Decides whether a member may learn a perk, books the purchase, and undoes purchases in a refund.
 * `paidPerkIds` ties the two together: learning adds to it, and a refund removes just the perks
 * listed there. Two perks also change stats, `colossus` and `bg_survive_growth`; what they added
 * is kept on the member, so that a refund can take it back. Members are never changed in place,
 * and an action that isn't allowed returns the same object.
 */
import { backgroundPerkIds, getBackgroundPerkGroups, getPerkEffectValue, getPerkPointCost, perksById } from '../data/perks';
import { levelUpStatKeys, shiftStat, statOfRollKey, takeBackStat } from './mercenary';
import { migrateBackgroundPerks } from './perkMigration';
import type { Mercenary, RollKey } from './types';

/** Why the member may not learn the perk, in the words shown to the player; null when it may. */
export function getPerkLearnBlocker(member: Mercenary, perkId: string): string | null {
  // The first obstacle found is the one reported, so a perk that is both too high and too dear is
  // refused for its level.
  const perk = perksById.get(perkId);
  if (!perk) return '未知专精';
  if (member.perks.includes(perkId)) return '已习得';
  if (member.level < perk.tier) return `需要等级 ${perk.tier}`;
  if (member.perkPoints < getPerkPointCost(perkId)) return '无可用技能点';
  return backgroundPerkIds.has(perkId) ? getBackgroundPerkBlocker(member, perkId) : null;
}

function getBackgroundPerkBlocker(member: Mercenary, perkId: string): string | null {
  const groups = getBackgroundPerkGroups(member);
  const group =
    groups &&
    [groups.primary, groups.secondary].find(
      ({ basePerkId, advancedPerkId }) => basePerkId === perkId || advancedPerkId === perkId,
    );
  if (!group) return '此出身无法学习';
  // Only the advanced perk of a group has a condition, its base perk; the base perk itself is open
  // to whoever has the group.
  const lacksBase = perkId === group.advancedPerkId && !member.perks.includes(group.basePerkId);
  return lacksBase ? `先学习${perksById.get(group.basePerkId)?.name ?? group.name}基础` : null;
}

export function learnPerk(member: Mercenary, perkId: string): Mercenary {
  if (getPerkLearnBlocker(member, perkId)) return member;
  const learned = {
    ...member,
    perks: [...member.perks, perkId],
    paidPerkIds: [...(member.paidPerkIds ?? []), perkId],
    perkPoints: member.perkPoints - getPerkPointCost(perkId),
  };
  // Does nothing for other perks, unless the member holds `colossus` from before without its
  // bonus; then it is added now.
  return applyColossusBonus(learned);
}

/** `colossus` adds its hit points once, for good. */
export function applyColossusBonus(member: Mercenary): Mercenary {
  if (!member.perks.includes('colossus') || member.colossusPermanentApplied) return member;
  // The amount is stored because it can't be read off later, once the maximum has changed in other
  // ways. With a multiplier of 0.25, 61 hit points gain 15.
  const colossusHpBonus = Math.floor(member.maxHp * getPerkEffectValue('colossus', 'hpMult'));
  return { ...shiftStat(member, 'maxHp', colossusHpBonus), colossusPermanentApplied: true, colossusHpBonus };
}

/** Removes the bought perks, with the stat bonus of `bg_survive_growth`, and gives their points back. */
function refundPaidPerks(member: Mercenary): Mercenary {
  // Must come first: older records may have no `paidPerkIds`, and the migration fills it in.
  const current = migrateBackgroundPerks(member);
  const paid = new Set(current.paidPerkIds);
  if (paid.size === 0) return current;
  return takeBackGrowth({
    ...current,
    perks: current.perks.filter((perk) => !paid.has(perk)),
    paidPerkIds: [],
    perkPoints: current.perkPoints + paid.size,
    backgroundFreeRespecAvailable: false,
  });
}

function takeBackGrowth(member: Mercenary): Mercenary {
  const { backgroundGrowthStat, ...rest } = member;
  // Nothing is taken back while the perk is still held, as when it wasn't among the paid ones.
  // Otherwise `rest` goes on without the recorded stat, which opens the choice again if the perk
  // is relearned.
  if (!backgroundGrowthStat || member.perks.includes('bg_survive_growth')) return member;
  return takeBackStat(rest, statOfRollKey(backgroundGrowthStat), growthBonus());
}

const growthBonus = (): number => getPerkEffectValue('bg_survive_growth', 'statBonus');

/** A refund that also takes the hit points of a refunded `colossus` back. */
export function resetMemberPerks(member: Mercenary): Mercenary {
  const refunded = refundPaidPerks(member);
  // A `colossus` that wasn't paid for survives the refund, and its bonus stays with it.
  if (refunded === member || refunded.perks.includes('colossus')) return refunded;
  // Read from `member`, not `refunded`: the perk is gone there, and the bonus would come out as 0.
  const bonus = colossusHpBonusOf(member);
  return { ...takeBackStat(refunded, 'maxHp', bonus), colossusPermanentApplied: false, colossusHpBonus: 0 };
}

/** Older saves know that the bonus was added, but not how much it was. */
function colossusHpBonusOf(member: Mercenary): number {
  if (!member.perks.includes('colossus')) return 0;
  const stored = Math.floor(member.colossusHpBonus ?? 0);
  // The cap leaves at least 1 of the maximum after the bonus is taken off.
  if (stored > 0) return Math.min(stored, member.maxHp - 1);
  if (!member.colossusPermanentApplied) return 0;
  // Rounding up reverses the rounding down of the gain: at 0.25, a maximum of 76 gives 60.8, so 61
  // before and a bonus of 15.
  const before = Math.ceil(member.maxHp / (1 + getPerkEffectValue('colossus', 'hpMult')));
  return Math.max(0, member.maxHp - Math.max(1, before));
}

/** The stats that `bg_survive_growth` may raise: those with the fewest stars, once, from its level on. */
export function growthStatChoices(member: Mercenary): readonly RollKey[] {
  const isOpen = member.perks.includes('bg_survive_growth') && !member.backgroundGrowthStat;
  if (!isOpen || member.level < getPerkEffectValue('bg_survive_growth', 'level')) return [];
  const fewest = Math.min(...levelUpStatKeys.map((stat) => member.stars[stat]));
  return levelUpStatKeys.filter((stat) => member.stars[stat] === fewest);
}

/**
 * Recording the stat closes the choice, so a second call returns the member as he is.
 */
export const applyGrowthStatBonus = (member: Mercenary, stat: RollKey): Mercenary =>
  growthStatChoices(member).includes(stat)
    ? { ...shiftStat(member, statOfRollKey(stat), growthBonus()), backgroundGrowthStat: stat }
    : member;
