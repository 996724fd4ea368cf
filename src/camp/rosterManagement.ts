/*
 * Carries out the player's decisions about his band, each as a function from one party to the
 * next. Dismissals and meals come in pairs: a quote gives the cost and the first reason against
 * it, and the action asks the same quote again and throws that reason, so the two can't disagree.
 * Captives are handed on to the people module, whose answer is turned into a party and a message.
 * Gear of a dismissed member returns through `stowGear`.
 */
import { itemsOfMember } from '../data/items/ownedItems';
import { getRepairQueue, isDamaged } from '../data/items/repairs';
import type { ItemInstance } from '../data/items/types';
import { getPerkEffectValue } from '../data/perks';
import { firstRefusal, refuse } from '../data/refusals';
import { noRosterMarkId } from '../data/rosterMarks';
import { recruitCaptive, releaseCaptive } from '../people/captives';
import { protagonistIdOf, replaceMember, requireMember } from '../people/members';
import type { Mercenary } from '../people/types';
import { getDailyWage } from '../people/wages';
import { removeMember } from '../world/stronghold/garrison';
import type { Party } from '../world/types';
import { stowGear } from './equip';

/* What the player manages in camp: names, marks, dismissals, captives, repairs and meals. */

export const longestName = 8;

/** Rare characters count as two. One that the limit cuts in half is dropped. */
const fitName = (text: string): string =>
  text
    .trim()
    .slice(0, longestName)
    .replace(/[\uD800-\uDBFF]$/, '');

/** Throws for an empty name. */
export function renameMember(party: Party, memberId: string, text: string): Party {
  const member = requireMember(party, memberId);
  const name = fitName(text);
  refuse(name === '' ? '请输入姓名' : undefined);
  // Compared after fitting, so added spaces or letters beyond the limit don't count as a new name.
  return name === member.name ? party : replaceMember(party, { ...member, name });
}

export function setRosterMark(party: Party, memberId: string, markId: string): Party {
  // The mark for "none" is stored as undefined, so no reader has to know its id.
  const rosterMarkId = markId === noRosterMarkId ? undefined : markId;
  return replaceMember(party, { ...requireMember(party, memberId), rosterMarkId });
}

export interface DismissalQuote {
  readonly fee: number;
  readonly canDismiss: boolean;
  readonly reason?: string;
  /** To be asked before the dismissal. */
  readonly question: string;
}

export function getDismissalQuote(party: Party, member: Mercenary): DismissalQuote {
  // Three daily wages, but at least 10: a wage of 12 costs 36, a wage of 2 costs 10 and not 6.
  const fee = Math.max(10, 3 * getDailyWage(member));
  // The order decides which reason is shown when several apply; money comes last.
  const reason = firstRefusal([
    [protagonistIdOf(party) === member.id, '主角不可解雇'],
    [party.mercenaries.length <= 1, '至少保留 1 名成员'],
    [party.gold < fee, `金币不足（需要 ${fee} 金）`],
  ]);
  const question = `确认支付 ${fee} 金遣散 ${member.name} 吗？其装备将返回仓库。`;
  return { fee, canDismiss: reason === undefined, reason, question };
}

/** His gear stays with the band. Throws the refusal of the quote. */
export function dismissMember(party: Party, memberId: string): Party {
  const member = requireMember(party, memberId);
  const { fee, reason } = getDismissalQuote(party, member);
  refuse(reason);
  // He is removed before his gear is stowed. `stowGear` compares ids with the members' gear, and
  // his own pieces could otherwise stand in their own way. `member` was read earlier and still
  // lists them.
  return stowGear({ ...removeMember(party, member), gold: party.gold - fee }, itemsOfMember(member));
}

export interface CaptiveDecision {
  readonly nextParty: Party;
  readonly message: string;
  /** The new member. */
  readonly recruited?: Mercenary;
}

export function takeCaptiveIn(party: Party, itemId: string): CaptiveDecision {
  const { party: nextParty, recruited, error } = recruitCaptive(party, itemId);
  // A missing recruit is the sign of failure; `error` then says why.
  if (!recruited) throw new Error(error);
  const place = recruited.formationIndex === null ? '进入后备' : '已上阵';
  return { nextParty, recruited, message: `收编了 ${recruited.name}，${place}` };
}

export function letCaptiveGo(party: Party, itemId: string): CaptiveDecision {
  const { party: nextParty, error } = releaseCaptive(party, itemId);
  // Does nothing when `error` is undefined.
  refuse(error);
  return { nextParty, message: '已释放俘虏' };
}

/** Puts a damaged piece into the repair queue, or takes it out again. */
export function toggleRepairQueue(party: Party, item: ItemInstance): Party {
  // Read through `getRepairQueue` and not from the field, so ids of pieces that are gone disappear
  // with the next change.
  const queue = getRepairQueue(party);
  // Asked before the damage, so a queued piece can be taken out whatever its condition.
  if (queue.includes(item.id)) return { ...party, inventoryRepairQueueItemIds: queue.filter((id) => id !== item.id) };
  return isDamaged(item) ? { ...party, inventoryRepairQueueItemIds: [...queue, item.id] } : party;
}

const cookPerk = 'bg_supply_meal';

/**
 * The eater himself may be the cook.
 */
export const canCook = ({ perks }: Mercenary): boolean => perks.includes(cookPerk);

export interface MealQuote {
  readonly foodCost: number;
  readonly canPrepare: boolean;
  readonly reason?: string;
}

/** One meal a day, for one member, eaten in his next battle. */
export function getMealQuote(party: Party, eater: Mercenary): MealQuote {
  const foodCost = getPerkEffectValue(cookPerk, 'foodCost');
  // `day` has fractions, so it is floored before the comparison: 4.5 and 4.9 are both day 4.
  const reason = firstRefusal([
    [!party.mercenaries.some(canCook), '队中无人擅长备膳'],
    [party.food < foodCost, '粮食不足'],
    [party.lastMealPreparedDay === Math.floor(party.day), '今日已备过口粮'],
    [eater.preparedMeal === true, `${eater.name} 身上还有口粮`],
  ]);
  return { foodCost, canPrepare: reason === undefined, reason };
}

/** Throws the refusal of the quote. */
export function prepareMeal(party: Party, eaterId: string): Party {
  const eater = requireMember(party, eaterId);
  const { foodCost, reason } = getMealQuote(party, eater);
  refuse(reason);
  const packed = replaceMember(party, { ...eater, preparedMeal: true });
  // Starts from `packed` to keep the eater's meal. The day is stored floored, as the quote
  // compares it.
  return { ...packed, food: party.food - foodCost, lastMealPreparedDay: Math.floor(party.day) };
}
