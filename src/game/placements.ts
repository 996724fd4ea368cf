/*
 * Checks a request for a favour, changes the city, a member or the battle result, and returns the
 * text for the player. The handlers of daily favours first refuse what makes no sense in the
 * present state. Then they pass a grant and a description to one shared function, which checks
 * consent and limit, runs the grant, counts it and builds the message. Limits and labels come from
 * a table, the counts from `adUsage`, which keeps them outside the game store.
 */
import { getReviveRefusal, restDayAfter, reviveAfterDefeat } from '../combat/result/completeBattle';
import { flag, indexById, number, readTable, text, type RecordOf } from '../data/table/schema';
import { rerollLevelUp, undoLevelUpAllocations } from '../people/levels';
import { resetMemberPerks } from '../people/perkLearning';
import type { Mercenary } from '../people/types';
import { refreshCityRecruits } from '../world/gen/cityRecruits';
import { refreshCityMarket } from '../world/gen/markets';
import { adPlacementIds, countToday, countUse, forgetToday, type AdPlacementId } from './adUsage';
import { updateCityById } from './cityUpkeep';
import { gameStore, update } from './gameStore';

/* Favours: free extras such as a new roll or new goods, each a few times a day. No ad is shown for them, whatever their names say. */

const placementSchema = {
  id: text(),
  enabled: flag(true),
  dailyLimit: number(0, { min: 0 }),
  label: text(),
  description: text(),
  slotKey: text(),
  rewardName: text(),
  rewardAmount: number(0, { min: 0 }),
};
/**
 * Follows from the schema, so a column is added or removed in one place.
 */
export type AdPlacement = RecordOf<typeof placementSchema>;

const placements = indexById(readTable('ad_placements', placementSchema, ['id']));

/**
 * The `!` holds because the loop at the end of this module has thrown for any id that the table
 * lacks.
 */
export const getAdPlacement = (id: AdPlacementId): AdPlacement => placements.get(id)!;

export interface AdStatus extends AdPlacement {
  readonly usedToday: number;
  readonly remainingToday: number;
  readonly available: boolean;
}

/**
 * Worked out anew at each call, so a new day shows at once. The remainder stops at 0: with a limit
 * of 5 and 7 uses counted it is 0, not -2. `available` says nothing about consent, which is
 * checked only when the favour is used.
 */
export function getAdStatus(id: AdPlacementId): AdStatus {
  const placement = getAdPlacement(id);
  const usedToday = countToday(id);
  const remainingToday = Math.max(0, placement.dailyLimit - usedToday);
  return { ...placement, usedToday, remainingToday, available: placement.enabled && remainingToday > 0 };
}

/**
 * The counts aren't part of the store, so its subscribers wouldn't notice that one has changed.
 * The raised revision tells them.
 */
const tellScreens = (): void => update(({ adStatusRevision }) => ({ adStatusRevision: adStatusRevision + 1 }));

/** Returns the text for the player. Only favours that were granted are counted. */
function runRewardedAd(id: AdPlacementId, grant: () => void, describe: () => string): string {
  // All refusals come before the grant, so a refused request changes neither the game nor the
  // counts.
  if (!gameStore.getState().privacyConsented) return '请先阅读并同意隐私政策';
  const { label, enabled, remainingToday } = getAdStatus(id);
  if (!enabled) return `${label} 当前未启用`;
  if (remainingToday <= 0) return `${label} 今日次数已用尽`;
  // Granting comes before counting: when the grant throws, the player loses no use.
  grant();
  countUse(id);
  tellScreens();
  // Read again because the count has just risen: the first of 10 uses reports 9/10. `describe`
  // runs after the grant as well, so a caller that needs a value from before it must take it
  // beforehand.
  const after = getAdStatus(id);
  return `${describe()}（剩余 ${after.remainingToday}/${after.dailyLimit}）`;
}

// In a city

const notInCity = '当前不在城镇中';

export function onUseRecruitRefreshAd(): string {
  const { currentCity: city, party } = gameStore.getState();
  if (!city) return notInCity;
  // The change is made to the city that `updateCityById` passes in; the one read above gives only
  // its id and name. The day has a fraction, so 4.5 counts as day 4.
  const refresh = () => updateCityById(city.id, (now) => refreshCityRecruits(now, Math.floor(party.day), party));
  return runRewardedAd('RECRUIT_REFRESH', refresh, () => `${city.name} 的招募名单已刷新`);
}

export function onUseMarketRefreshAd(): string {
  const { currentCity: city, party } = gameStore.getState();
  if (!city) return notInCity;
  const restock = () =>
    updateCityById(city.id, (now) => refreshCityMarket(now, Math.floor(party.day), party.unlockedBlueprintIds));
  return runRewardedAd('MARKET_REFRESH', restock, () => `${city.name} 的市集货物已刷新`);
}

// For a member

const findMember = (id: string): Mercenary | undefined =>
  gameStore.getState().party.mercenaries.find((member) => member.id === id);

/**
 * Builds a new party and a new list in which the other members stay the same objects. An unknown
 * id changes no member.
 */
const changeMember = (id: string, change: (member: Mercenary) => Mercenary): void =>
  update(({ party }) => ({
    party: { ...party, mercenaries: party.mercenaries.map((member) => (member.id === id ? change(member) : member)) },
  }));

const unknownMember = '目标角色不存在';

export function onUseLevelUpRerollAd(memberId: string): string {
  const member = findMember(memberId);
  if (!member) return unknownMember;
  const { name, pendingLevelUps, pendingLevelUpRolls } = member;
  // Both are needed: a level that waits to be taken, and rolls for it that can be replaced.
  if (pendingLevelUps <= 0 || pendingLevelUpRolls.length === 0) return `${name} 当前没有可重投的升级结果`;
  return runRewardedAd(
    'LEVELUP_REROLL',
    () => changeMember(memberId, rerollLevelUp),
    () => `${name} 的本级升级结果已重投`,
  );
}

export function onUseLevelUpResetAd(memberId: string): string {
  const member = findMember(memberId);
  if (!member) return unknownMember;
  // Taken before the grant, because the message names the number of allocations that were undone.
  const count = member.levelUpAllocations.length;
  if (count === 0) return `${member.name} 没有可重置的加点记录`;
  return runRewardedAd(
    'LEVELUP_ATTRIBUTE_RESET',
    () => changeMember(memberId, undoLevelUpAllocations),
    () => `${member.name} 已重置 ${count} 次升级加点`,
  );
}

export function onUsePerkResetAd(memberId: string): string {
  const member = findMember(memberId);
  if (!member) return unknownMember;
  // Only a missing `paidPerkIds` falls back to all perks. An empty one counts as 0 and leads to
  // the refusal below.
  const count = (member.paidPerkIds ?? member.perks).length;
  if (count === 0) return `${member.name} 没有已学习的专精`;
  return runRewardedAd(
    'PERK_RESET',
    () => changeMember(memberId, resetMemberPerks),
    () => `${member.name} 已重置 ${count} 个专精`,
  );
}

/** Not a daily favour: members whose background perks have changed may choose again once. */
export function onUseFreePerkReset(memberId: string): string {
  const member = findMember(memberId);
  // Covers an unknown member too, who gets the same answer as one without the right to a free
  // reset.
  if (!member?.backgroundFreeRespecAvailable) return '没有可用的免费重配';
  // Unlike the daily reset, this one doesn't fall back to `perks`: a member without a list of paid
  // perks is refused.
  if (!member.paidPerkIds?.length) return '没有可重配的付费专精';
  changeMember(memberId, resetMemberPerks);
  return `${member.name} 已免费重配旧专精`;
}

// After a defeat

export function onDefeatRevive(memberId: string): string {
  const { battleResult: result, party } = gameStore.getState();
  if (!result) return '当前无法使用绝境求生';
  const refusal = getReviveRefusal(party, result, memberId);
  if (refusal) return refusal;
  // Worked out from the party as it was before the rescue. A fraction is cut off, so 7.5 is shown
  // as day 7.
  const restDay = Math.floor(restDayAfter(party));
  return runRewardedAd(
    'DEFEAT_LAST_CHANCE',
    () => update(() => ({ battleResult: reviveAfterDefeat(party, result, memberId) })),
    () => `${findMember(memberId)!.name} 已被救回，但需休战至第 ${restDay} 天`,
  );
}

/** For the game master: makes all of today's favours available again. */
export function onResetAdUsage(): string {
  // Must come before the texts are built, because `left` reads the counts afresh and would
  // otherwise show the old ones.
  forgetToday();
  tellScreens();
  const left = (id: AdPlacementId): string => `${getAdStatus(id).remainingToday}/${getAdPlacement(id).dailyLimit}`;
  return `今日广告次数已重置：市集 ${left('MARKET_REFRESH')}，招募 ${left('RECRUIT_REFRESH')}，全局观看 0/30`;
}

// Stops the game on loading rather than at the first use of a favour that has no row. Rows with
// other ids do no harm here.
for (const id of adPlacementIds) if (!placements.has(id)) throw new Error(`ad_placements.csv is missing ${id}`);
