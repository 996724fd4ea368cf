/*
 * Works out what a contract is worth, puts that into words and pays it when the band hands the
 * contract in. The preview and the payment run the same campaign calculation, so the influence
 * shown matches what would be given at that moment. Payment builds one new party step by step,
 * from gold and crisis through nation relations to items, and updates the cities last, from the
 * finished party.
 */
import { signedNumber } from '../../data/numbers';
import { countDeed } from '../../data/ambitionState';
import type { RandomSource } from '../../data/random';
import { receiveItem } from '../../people/inventory';
import { applyCampaignQuestCompletion } from '../campaign/campaignContracts';
import { getQuestReputationReward } from '../gen/contractTables';
import type { Announcement, City, Party, Quest } from '../types';
import { addCrisisIntervention, addMandate, crisisQuestsOfType, mandateChanges } from './crises';
import type { CrisisManager } from './crisisTypes';
import { updateCities } from './dailyTick';
import { settleQuestNationRelation } from './nations';
import { crisisQuestTemplateId, isCrisisQuest, type Realm } from './questBoard';

/* The rewards of contracts, and what a completed one changes in the world. */

export function questReputationReward({ rewardReputation = 0, type, difficulty }: Quest): number {
  // A positive reward on the contract wins. Zero, a missing or a negative one falls back to the
  // table for its type and difficulty, rounded down and never below 0.
  return rewardReputation > 0 ? rewardReputation : Math.max(0, Math.floor(getQuestReputationReward(type, difficulty)));
}

export function questRewardSummary(quest: Quest): string {
  const { rewardGold, rewardInfluence, rewardQinProgress } = quest;
  // Influence or Qin progress that is 0 or missing is falsy and drops out of the line, so no "+0"
  // is shown.
  return [
    `${rewardGold} 金币`,
    `声望 +${questReputationReward(quest)}`,
    rewardInfluence && `路线影响 +${rewardInfluence}`,
    rewardQinProgress && `秦势压力 ${signedNumber(rewardQinProgress)}`,
  ]
    .filter(Boolean)
    .join('，');
}

/** The contract with the rewards that it would bring now: after its major event it no longer changes influence or Qin's progress. */
export function withCurrentRewards(quest: Quest, party: Party): Quest {
  // Runs the completion as a trial and keeps only the differences; the party itself stays as it
  // is. If influence would go from 30 to 40, the contract shows 10. Without a route there is
  // nothing to work out.
  const { routeId } = quest;
  if (!routeId) return quest;
  const before = party.campaignState;
  const { campaignState: after } = applyCampaignQuestCompletion(before, quest, Math.floor(party.day));
  return {
    ...quest,
    rewardInfluence: after.routeInfluence[routeId] - before.routeInfluence[routeId],
    rewardQinProgress: after.qinProgress - before.qinProgress,
  };
}

/**
 * Stands in when the contract's template isn't found for the active crisis or names no progress of
 * its own.
 */
const usualIntervention = 20;

/** Every completed contract raises the mandate of heaven. One against the crisis also brings its end nearer. */
function settleCrisis(manager: CrisisManager, quest: Quest, rng: RandomSource): CrisisManager {
  // Comes before the crisis check, so that ordinary contracts and times without a crisis raise the
  // mandate too.
  const thanked = addMandate(manager, mandateChanges.questComplete(rng));
  const { activeCrisis } = thanked;
  if (!isCrisisQuest(quest) || !activeCrisis) return thanked;
  const template = crisisQuestsOfType(activeCrisis.type).find(({ id }) => id === crisisQuestTemplateId(quest));
  const relieved = addCrisisIntervention(thanked, template?.interventionProgress ?? usualIntervention);
  return addMandate(relieved, template?.rewardMandate ?? 5);
}

/**
 * Party and cities belong together: the cities were updated from this very party.
 */
export interface TurnIn {
  readonly party: Party;
  readonly cities: readonly City[];
  readonly announcement: Announcement | null;
}

/** Pays the reward of the band's contract. Null when that isn't completed. */
export function completeQuest(realm: Realm, rng: RandomSource = Math.random): TurnIn | null {
  const { party, cities, camps } = realm;
  const { activeQuest: quest } = party;
  if (!quest?.isCompleted) return null;
  // A contract without a group counts as a standard one and leaves the campaign state alone.
  const isOfCampaign = (quest.questGroup ?? 'STANDARD') !== 'STANDARD';
  const { campaignState, announcement } = isOfCampaign
    ? applyCampaignQuestCompletion(party.campaignState, quest, Math.floor(party.day))
    : { campaignState: party.campaignState, announcement: null };
  // Clearing the contract here is what prevents a second payment, as the next call finds none and
  // returns null.
  const paid: Party = {
    ...party,
    gold: party.gold + quest.rewardGold,
    reputation: party.reputation + questReputationReward(quest),
    activeQuest: null,
    crisisManager: settleCrisis(party.crisisManager, quest, rng),
    campaignState,
  };
  // Gets the contract passed in separately, because the paid party no longer holds it.
  const thanked = settleQuestNationRelation(countDeed(paid, 'contractsCompleted'), quest, cities);
  // Either item may be missing; the party then passes through unchanged.
  const rewarded = [quest.rewardItem, quest.rewardAccessory].reduce(
    (now, item) => (item ? receiveItem(now, item).party : now),
    thanked,
  );
  return { party: rewarded, cities: updateCities({ party: rewarded, cities, camps }, rng), announcement };
}
