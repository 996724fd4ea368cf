/*
 * Sorts a finished contract by its group and applies its outcome, giving back a new state and an
 * announcement. Event contracts add to influence, to Qin's progress and to the running event,
 * after which the choice of a route is checked; contracts of the finale are passed on to `finale`.
 * Defences change one stronghold, and what a defeat does to it is listed per kind of defence in
 * `lostDefenses`. A contract that fits no case leaves the state as it is, without an announcement.
 */
import { signedNumber } from '../../data/numbers';
import { getCampaignConfig } from '../../data/campaignConfig';
import { getStrongholdBonuses } from '../stronghold/bonuses';
import { strongholdRankTitle } from '../stronghold/labels';
import { findStronghold, rollNextRaidDay, updateStronghold } from '../stronghold/stronghold';
import { findStrongholdRank } from '../stronghold/tables';
import type { Stronghold, StrongholdDefense } from '../stronghold/types';
import type { Announcement, Quest } from '../types';
import { addInfluence, checkRouteLock, clampProgress } from './campaignState';
import { completeFinaleStage, failFinaleStage, hasFinale, isFinaleQuest, type CampaignResult } from './finale';
import { questKey } from './majorEvents';
import { routeNames } from './tables';
import type { CampaignState, MajorEvent, RouteId } from './types';

/* What completed and failed contracts change in the campaign and in strongholds. */

type EventQuest = Quest & { readonly routeId: RouteId };
type DefenseQuest = Quest & { readonly strongholdId: string; readonly strongholdAction: StrongholdDefense };

/**
 * An event contract without a route has nobody to credit, so it doesn't count as one and changes
 * nothing.
 */
const isEventQuest = (quest: Quest): quest is EventQuest => quest.questGroup === 'MAJOR_EVENT' && !!quest.routeId;

/**
 * The group alone isn't enough: the functions below need the id and the action, and this guard is
 * what lets them use both without further checks.
 */
const isDefenseQuest = (quest: Quest): quest is DefenseQuest =>
  quest.questGroup === 'STRONGHOLD' && !!quest.strongholdId && !!quest.strongholdAction;

export function applyCampaignQuestCompletion(state: CampaignState, quest: Quest, day: number): CampaignResult {
  // Once the event is over, its contracts match none of the cases and bring nothing.
  if (isEventQuest(quest) && state.activeMajorEvent) return contribute(state, state.activeMajorEvent, quest, day);
  if (isDefenseQuest(quest)) return completeDefense(state, quest, day);
  if (isFinaleQuest(quest) && hasFinale(state)) return completeFinaleStage(state, quest);
  return { campaignState: state, announcement: null };
}

/** Counts for the major event that is running, even if the contract was offered for an earlier one. */
function contribute(state: CampaignState, event: MajorEvent, quest: EventQuest, day: number): CampaignResult {
  const { routeId, sourceCityId = '', type, title, rewardInfluence = 0, rewardQinProgress = 0 } = quest;
  // The bonus of the strongholds is applied before rounding: 10 with a bonus of 0.15 gives 11.5
  // and so 12. Even a reward of 0 counts as 1.
  const gain = Math.max(1, Math.round(rewardInfluence * (1 + getStrongholdBonuses(state).influenceMult)));
  // Made with the running event, in the same way as when contracts are offered, so that the
  // builder recognizes this one as done.
  const key = questKey(event, routeId, sourceCityId, type);
  // The check comes last and sees the new influence, so this very contract can bring on the choice
  // of a route.
  const campaignState = checkRouteLock(
    {
      ...state,
      qinProgress: clampProgress(state.qinProgress + rewardQinProgress),
      routeInfluence: addInfluence(state.routeInfluence, routeId, gain),
      activeMajorEvent: {
        ...event,
        contributions: addInfluence(event.contributions, routeId, gain),
        completedQuestKeys: [...new Set([...event.completedQuestKeys, key])],
      },
    },
    day,
  );
  // Tells the contract's own value, while the progress is kept between 0 and 100: at 99, a reward
  // of 3 is announced as +3 but adds 1.
  const pressure = rewardQinProgress === 0 ? '' : `，秦势压力 ${signedNumber(rewardQinProgress)}`;
  return {
    campaignState,
    announcement: {
      title: `${routeNames[routeId]}势力得势`,
      description: `你完成了「${title}」，对天下大事的影响已计入本轮局势。`,
      effectSummary: `路线影响 +${gain}${pressure}`,
      hint: state.lockedRoute ? `当前主路线：${routeNames[state.lockedRoute]}` : '',
    },
  };
}

/** The stronghold is saved. If it was being extended, it gets its new rank. */
function completeDefense(state: CampaignState, { strongholdId, strongholdAction }: DefenseQuest, day: number): CampaignResult {
  const isUpgrade = strongholdAction === 'UPGRADE_DEFENSE';
  const campaignState = updateStronghold(state, strongholdId, (stronghold) => {
    // Only an extension uses the pending rank. If none is noted, the stronghold keeps the rank it
    // has.
    const rank = (isUpgrade && stronghold.pendingRank) || stronghold.rank;
    const held: Stronghold = {
      ...stronghold,
      rank,
      level: findStrongholdRank(rank).level,
      pendingRank: null,
      status: 'ACTIVE',
      underSiege: false,
      integrity: Math.min(100, stronghold.integrity + 15),
      lastYieldDay: day,
    };
    // Rolled from the stronghold as it is now, with its new rank and status, and not from the one
    // before the fight.
    return { ...held, nextRaidDay: rollNextRaidDay(held, day) };
  });
  // Read from the new state, so that the text tells the new rank. If the stronghold no longer
  // exists, a general text is used.
  const held = findStronghold(campaignState, strongholdId);
  return {
    campaignState,
    announcement: {
      title: isUpgrade ? '据点扩建完成' : '据点防卫成功',
      description: held
        ? `${held.name} 已守住袭击，当前等级为「${strongholdRankTitle(held.rank)}」。`
        : '据点已守住袭击，恢复稳定运转。',
      effectSummary: isUpgrade ? '扩建完成' : '据点恢复运转',
      hint: '已建成的设施都在起作用，据点也可能再次遭遇袭击。',
    },
  };
}

/**
 * A lost event contract costs nothing. A defence counts only while its stronghold exists, and
 * `failDefense` relies on that when it reads the name.
 */
export function applyCampaignQuestFailure(state: CampaignState, quest: Quest, day: number): CampaignResult {
  if (isFinaleQuest(quest) && hasFinale(state)) return failFinaleStage(state, quest);
  if (isDefenseQuest(quest) && findStronghold(state, quest.strongholdId)) return failDefense(state, quest, day);
  return { campaignState: state, announcement: null };
}

/** How a lost defence leaves the stronghold, and what the player is told of it. */
const lostDefenses: Readonly<
  Record<
    StrongholdDefense,
    {
      readonly title: string;
      readonly describe: (name: string) => string;
      /**
       * Spread after the common losses, so its fields win over them. What it doesn't mention stays
       * as the common part left it.
       */
      readonly leave: (stronghold: Stronghold, day: number) => Partial<Stronghold>;
    }
  >
> = {
  FOUNDATION_DEFENSE: {
    title: '立寨受挫',
    describe: (name) => `${name} 尚未站稳，必须重新组织守卫战后才会开放经营。`,
    leave: () => ({ status: 'CONTESTED', underSiege: true }),
  },
  UPGRADE_DEFENSE: {
    title: '扩建受挫',
    describe: (name) => `${name} 的扩建被迫中止，原有据点保留但完整度下降。`,
    // The stronghold goes on working, so its yield is counted from this day and a new raid is
    // rolled. The other two defeats leave it under siege, with its old days.
    leave: (stronghold, day) => ({
      status: 'ACTIVE',
      underSiege: false,
      lastYieldDay: day,
      nextRaidDay: rollNextRaidDay(stronghold, day),
    }),
  },
  RAID_DEFENSE: {
    title: '据点防卫失利',
    describe: (name) => `${name} 仍处在受袭状态，经营会继续停滞，直到再次守住。`,
    leave: () => ({ status: 'UNDER_SIEGE', underSiege: true }),
  },
};

function failDefense(state: CampaignState, { strongholdId, strongholdAction }: DefenseQuest, day: number): CampaignResult {
  const { lockedRoute, routeInfluence } = state;
  // The loss is at least 1, whatever the setting says. The integrity stops at 1 as well: 20 - 25
  // leaves 1, so a defeat never destroys a stronghold.
  const integrityLoss = Math.max(1, getCampaignConfig('strongholdFailureIntegrityLoss', 25));
  const routeLoss = lockedRoute ? Math.max(0, getCampaignConfig('strongholdFailureRouteInfluenceLoss', 4)) : 0;
  const { title, describe, leave } = lostDefenses[strongholdAction];
  // The pending rank goes in all three kinds of defeat, so a later victory can't grant an
  // extension that was given up.
  const battered = updateStronghold(state, strongholdId, (stronghold) => ({
    ...stronghold,
    integrity: Math.max(1, stronghold.integrity - integrityLoss),
    pendingRank: null,
    ...leave(stronghold, day),
  }));
  // The influence is held at 0 or above: 3 - 4 leaves 0, although the announcement tells a loss of
  // 4. Before a route is chosen, no influence is lost.
  const campaignState = lockedRoute
    ? { ...battered, routeInfluence: { ...routeInfluence, [lockedRoute]: Math.max(0, routeInfluence[lockedRoute] - routeLoss) } }
    : battered;
  const announcement: Announcement = {
    title,
    description: describe(findStronghold(campaignState, strongholdId)!.name),
    effectSummary: `完整度 -${integrityLoss}${routeLoss > 0 ? `，${routeNames[lockedRoute!]}影响 -${routeLoss}` : ''}`,
    hint:
      strongholdAction === 'UPGRADE_DEFENSE'
        ? '扩建失败不会降级，但已投入的扩建成本不会返还。'
        : '据点页可重新发起守卫战；未稳定前不会提供建筑收益。',
  };
  return { campaignState, announcement };
}
