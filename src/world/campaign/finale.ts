/*
 * Applies the outcome of a finale contract to the campaign. `completeFinaleStage` and
 * `failFinaleStage` take a quest narrowed by `isFinaleQuest` and a state narrowed by `hasFinale`,
 * and return a new state with its announcement. `currentStageIndex` counts from 1: success moves
 * it on or resolves the finale, while failure leaves it alone and takes influence, progress, time
 * or stronghold integrity instead. `failurePressure` links the two, as failures add to it and a
 * success clears it.
 */
import { signedNumber } from '../../data/numbers';
import { getCampaignConfig } from '../../data/campaignConfig';
import { getStrongholdBonuses } from '../stronghold/bonuses';
import { updateStronghold } from '../stronghold/stronghold';
import type { Announcement, Quest } from '../types';
import { addInfluence, clampProgress } from './campaignState';
import { getRouteEnding, getRouteStages, routeNames, type RouteStage } from './tables';
import type { CampaignState, FinaleState, RouteId } from './types';

/* Completes and fails the stages of a route's finale. A failed stage is offered again. */

export interface CampaignResult {
  readonly campaignState: CampaignState;
  readonly announcement: Announcement | null;
}

type Finale = CampaignState & { readonly finaleState: FinaleState };
type StageQuest = Quest & { readonly routeId: RouteId; readonly finaleStageId: string };

export const isFinaleQuest = (quest: Quest): quest is StageQuest =>
  quest.questGroup === 'FINALE' && !!quest.routeId && !!quest.finaleStageId;

export const hasFinale = (state: CampaignState): state is Finale => state.finaleState !== null;

/**
 * Treats the list as a set: a missing or known entry returns the same array, so a stage failed
 * twice is listed once.
 */
const withEntry = (list: readonly string[], entry: string | null | undefined): readonly string[] =>
  !entry || list.includes(entry) ? list : [...list, entry];

export function completeFinaleStage(state: Finale, quest: StageQuest): CampaignResult {
  const { finaleState: finale } = state;
  const stages = getRouteStages(finale.routeId);
  const stage = stages.find(({ stageId }) => stageId === quest.finaleStageId);
  // A contract whose stage isn't in the route's table changes nothing and pays no reward.
  if (!stage) return { campaignState: state, announcement: null };

  // The stronghold bonus is a fraction on top: a reward of 20 with a multiplier of 0.25 gives 25.
  // The lower bound keeps a negative result from costing influence.
  const gain = Math.max(0, Math.round((quest.rewardInfluence ?? 0) * (1 + getStrongholdBonuses(state).influenceMult)));
  const ending = getRouteEnding(finale.routeId);
  // With three stages, index 3 is the last and index 2 moves on to 3.
  const isLast = finale.currentStageIndex >= stages.length;
  const progress: FinaleState = {
    ...finale,
    completedStageIds: withEntry(finale.completedStageIds, stage.stageId),
    capturedCityIds: withEntry(finale.capturedCityIds, quest.type === 'SIEGE' ? quest.targetCityId : null),
    failurePressure: 0,
    ...(isLast
      ? { resolved: true, endingTitle: ending?.title, endingDescription: ending?.description }
      : { currentStageIndex: finale.currentStageIndex + 1 }),
  };
  const campaignState = {
    ...state,
    routeInfluence: addInfluence(state.routeInfluence, quest.routeId, gain),
    qinProgress: clampProgress(state.qinProgress + (quest.rewardQinProgress ?? 0)),
    finaleState: progress,
  };
  return { campaignState, announcement: isLast ? announceEnding(progress) : announceChapter(stage, quest, gain) };
}

/**
 * Works on the new progress, so a city taken in the last stage is included in the count.
 */
const announceEnding = ({ routeId, endingTitle, endingDescription, capturedCityIds }: FinaleState): Announcement => ({
  title: endingTitle ?? '终局已定',
  description: endingDescription ?? `你沿着「${routeNames[routeId]}」路线走完了终局。`,
  effectSummary: `终局主线完成，攻下 ${capturedCityIds.length} 座城`,
  hint: '这一局已完成主线终局，可继续自由游历或另开新档体验其他路线。',
});

function announceChapter({ stageIndex, title }: RouteStage, { type, targetCityName }: Quest, gain: number): Announcement {
  const influence = gain > 0 ? `，路线影响 +${gain}` : '';
  return {
    title: `终局推进：第 ${stageIndex} 章已成`,
    description: `你完成了「${title}」，下一章终局委托已经放出。`,
    effectSummary: type === 'SIEGE' ? `攻下 ${targetCityName ?? '目标城'}，主线推进` : `主线推进${influence}`,
    hint: '在任一城邑酒肆继续承接下一章终局任务。',
  };
}

interface FailureCost {
  readonly influence: number;
  readonly qinProgress: number;
  /** Taken from the time limit of the next attempt. */
  readonly days: number;
  /**
   * Whole points off the active stronghold, which keeps at least 1.
   */
  readonly integrity: number;
}

/**
 * A fractional cost is rounded, 2.5 to 3, and a negative one becomes 0 so that a failure can't pay
 * out.
 */
const wholeCost = (cost: number): number => Math.max(0, Math.round(cost));

/** The settings are for contracts of old saves, which don't name their costs. */
const failureCost = (quest: Quest): FailureCost => ({
  influence: wholeCost(quest.failureInfluenceLoss ?? getCampaignConfig('finaleFailureInfluenceLoss', 8)),
  qinProgress: quest.failureQinProgressDelta ?? 0,
  days: wholeCost(quest.failureDaysPenalty ?? getCampaignConfig('finaleFailureDaysPenalty', 3)),
  integrity: wholeCost(quest.failureStrongholdIntegrityLoss ?? 0),
});

export function failFinaleStage(state: Finale, quest: StageQuest): CampaignResult {
  const { finaleState: finale, routeInfluence, activeStrongholdId } = state;
  // A contract that states a cost of 0 keeps it; only a missing one is filled in.
  const cost = failureCost(quest);
  // Influence stops at 0, so 5 less 8 leaves 0. The days add up over repeated failures: two at 3
  // each make a pressure of 6.
  const weakened = {
    ...state,
    qinProgress: clampProgress(state.qinProgress + cost.qinProgress),
    routeInfluence: { ...routeInfluence, [quest.routeId]: Math.max(0, routeInfluence[quest.routeId] - cost.influence) },
    finaleState: {
      ...finale,
      failurePressure: Math.max(0, (finale.failurePressure ?? 0) + cost.days),
      failedStageIds: withEntry(finale.failedStageIds, quest.finaleStageId),
    },
  };
  // Applied on top of `weakened`, so the other losses stay.
  const campaignState =
    cost.integrity > 0 && activeStrongholdId
      ? updateStronghold(weakened, activeStrongholdId, (stronghold) => ({
          ...stronghold,
          integrity: Math.max(1, stronghold.integrity - cost.integrity),
        }))
      : weakened;
  return { campaignState, announcement: announceFailure(quest, cost) };
}

const failureTitles = { FINAL_BOSS: '终局决战失利', BREAKPOINT: '破局战失利' } as const;

function announceFailure({ title, type, checkpointType, routeId }: StageQuest, cost: FailureCost): Announcement {
  // Zero costs turn into false and are filtered out. Progress may move either way, so it is tested
  // against 0 and shown with its sign.
  const losses = [
    cost.influence > 0 && `${routeNames[routeId]}影响 -${cost.influence}`,
    cost.qinProgress !== 0 && `秦势压力 ${signedNumber(cost.qinProgress)}`,
    cost.integrity > 0 && `据点完整度 -${cost.integrity}`,
    cost.days > 0 && `下次终局时限 -${cost.days} 天`,
  ].filter(Boolean);
  if (losses.length === 0) {
    return {
      title: type === 'SIEGE' ? '攻城失利' : '主线任务失利',
      description: `「${title}」未能完成，已经取得的主线进度不会倒退。`,
      effectSummary: '当前章节保留，可在休整后重新接取',
      hint: '返回城邑整备战团，再次接取本章即可重试。',
    };
  }
  return {
    title: checkpointType ? failureTitles[checkpointType] : '终局委托失利',
    description: `「${title}」未能完成，战局没有立刻结束，但敌我态势会进一步恶化。`,
    effectSummary: losses.join('，'),
    hint: '终局不会直接失败，但拖得越久，下一次硬仗准备窗口越短。',
  };
}
