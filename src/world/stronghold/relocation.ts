/*
 * Prices a move of a stronghold to where the band stands, starts it, and ends it when its day has
 * come. The quote gathers distance, cost, duration and any refusal, and the move itself takes its
 * numbers from that quote. While under way the record keeps its old place and carries the target
 * in separate relocation fields. On arrival these fields are turned into the new place and
 * dropped. The daily completion must be called for that to happen, as nothing else here ends a
 * move.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import type { CampaignState } from '../campaign/types';
import { distanceBetween } from '../sim/places';
import type { Announcement, Party, WorldEntity } from '../types';
import { checkStrongholdSite, type StrongholdWorld } from './founding';
import { activateStronghold, findStronghold, updateStronghold, withStrongholds } from './stronghold';
import type { Stronghold, StrongholdRank } from './types';

/* Moving a stronghold to the place of the band. */

export const getRelocationGoldCost = (rank: StrongholdRank): number =>
  Math.max(0, Math.floor(getCampaignConfig(`strongholdRelocationGold${rank}`, 600)));

/**
 * Not rounded here: a setting of 1.5 stays 1.5 until the quote has applied the distance and rounds
 * the product up.
 */
export const getRelocationBaseDays = (rank: StrongholdRank): number =>
  Math.max(1, getCampaignConfig(`strongholdRelocationBaseDays${rank}`, 1));

export function getRelocationTimeMultiplier(distance: number): number {
  const near = Math.max(0, getCampaignConfig('strongholdRelocationNearDistance', 20));
  // Far is never less than near, so with settings the wrong way round the middle band simply
  // disappears. By the fallbacks a distance of 20 still counts as near (1), 50 as medium (1.5),
  // and anything beyond as far (2).
  const far = Math.max(near, getCampaignConfig('strongholdRelocationFarDistance', 50));
  if (distance <= near) return Math.max(0.1, getCampaignConfig('strongholdRelocationNearTimeMult', 1));
  if (distance <= far) return Math.max(0.1, getCampaignConfig('strongholdRelocationMediumTimeMult', 1.5));
  return Math.max(0.1, getCampaignConfig('strongholdRelocationFarTimeMult', 2));
}

export interface RelocationQuote {
  readonly canRelocate: boolean;
  readonly reason: string;
  readonly stronghold: Stronghold | null;
  readonly goldCost: number;
  readonly durationDays: number;
  readonly distance: number;
  readonly targetX: number;
  readonly targetY: number;
  readonly completeDay: number;
}

type Entities = readonly WorldEntity[];

export function getStrongholdRelocationQuote(
  party: Party,
  strongholdId: string | undefined,
  world: StrongholdWorld,
  entities: Entities = [],
): RelocationQuote {
  const stronghold = findStronghold(party.campaignState, strongholdId);
  // The target lies on whole numbers: a band at 12.6 gives 13. The distance is measured to this
  // rounded point, not to the band.
  const target = { x: Math.round(party.x), y: Math.round(party.y) };
  // Stands in when there is no stronghold, so that the quote can still show a price along with its
  // refusal.
  const rank = stronghold?.rank ?? 'OUTPOST';
  const distance = stronghold ? distanceBetween(target, stronghold) : 0;
  const goldCost = getRelocationGoldCost(rank);
  // A base of 1 day over a distance of 30 gives 1 × 1.5 = 1.5, rounded up to 2 days. Even the
  // shortest move takes one day.
  const durationDays = Math.max(1, Math.ceil(getRelocationBaseDays(rank) * getRelocationTimeMultiplier(distance)));
  // The state of the stronghold is judged before the target, so a site is not examined for a
  // stronghold that cannot leave anyway.
  const refusal = stronghold
    ? (refuseMove(stronghold, party, entities) ?? refuseTarget(stronghold, party, world, distance, goldCost))
    : '尚未建立据点';
  return {
    canRelocate: refusal === null,
    reason: refusal ?? '可以迁移',
    stronghold,
    goldCost,
    durationDays,
    distance,
    targetX: target.x,
    targetY: target.y,
    completeDay: party.day + durationDays,
  };
}

function refuseMove(stronghold: Stronghold, party: Party, entities: Entities): string | null {
  const { id, status, raidPhase, pendingCaravanCityIds } = stronghold;
  const isOut = (action: string): boolean =>
    entities.some(({ strongholdId, strongholdAction }) => strongholdId === id && strongholdAction === action);
  // The order picks the message: a moving stronghold is also not ACTIVE, but is told the more
  // exact reason.
  if (status === 'RELOCATING') return '该据点正在迁移';
  if (status !== 'ACTIVE') return '据点必须处于稳定状态才能迁移';
  if (raidPhase !== 'NONE') return '当前有袭击预警或据点尚未恢复';
  // The stronghold itself is ACTIVE by now, so a hit here is another one. Completion relies on
  // this limit, as it announces a single arrival.
  if (party.campaignState.strongholds.some((other) => other.status === 'RELOCATING')) return '同一时间只能迁移一个据点';
  if (party.activeQuest) return '先处理当前委托';
  // Caravans are looked for in the record and on the map, since either can show one that is still
  // out.
  if (pendingCaravanCityIds.length > 0 || isOut('CARAVAN')) return '等待当前据点的商队返回';
  return isOut('PATROL') ? '先解散当前据点的巡逻队' : null;
}

function refuseTarget(
  { id }: Stronghold,
  party: Party,
  world: StrongholdWorld,
  distance: number,
  goldCost: number,
): string | null {
  // With the fallback of 1 a band that stands on the stronghold, at distance 0, is refused. A
  // negative setting counts as 0 and refuses nothing.
  if (distance < Math.max(0, getCampaignConfig('strongholdRelocationMinDistance', 1))) return '当前位置离原据点太近';
  return checkStrongholdSite(party, world, id) ?? (party.gold < goldCost ? `需要 ${goldCost} 金` : null);
}

export type AnnouncedDeed =
  | { readonly party: Party; readonly announcement: Announcement; readonly error?: undefined }
  | { readonly party: Party; readonly announcement: null; readonly error: string };

export function relocateStronghold(
  party: Party,
  strongholdId: string | undefined,
  world: StrongholdWorld,
  entities: Entities = [],
): AnnouncedDeed {
  const quote = getStrongholdRelocationQuote(party, strongholdId, world, entities);
  const { stronghold, goldCost, durationDays, targetX, targetY } = quote;
  if (!quote.canRelocate || !stronghold) return { party, announcement: null, error: quote.reason };
  // the numbers that the map has for the band, which it rounds down
  const place = `（${Math.floor(party.x)}，${Math.floor(party.y)}）`;
  // Joins the routes cut by this move to those cut before, each city once: ['a'] and ['a', 'b']
  // give ['a', 'b'].
  const interrupted = [...new Set([...stronghold.interruptedLinkedCityIds, ...stronghold.linkedCityIds])];
  // The next raid is put off by the travel time, so the stronghold does not arrive to a raid that
  // fell due on the road: day 12 with a move of 2 days becomes day 14. Links are cleared here, and
  // only the interrupted list remembers them.
  const moving = updateStronghold(party.campaignState, stronghold.id, (settled) => ({
    ...settled,
    status: 'RELOCATING',
    underSiege: false,
    relocationTargetX: targetX,
    relocationTargetY: targetY,
    relocationStartedDay: party.day,
    relocationCompleteDay: quote.completeDay,
    relocationDistance: quote.distance,
    nextRaidDay: settled.nextRaidDay + durationDays,
    linkedCityIds: [],
    interruptedLinkedCityIds: interrupted,
    pendingCaravanCityIds: [],
    roadLevel: 0,
    lastEconomyDay: Math.floor(party.day),
  }));
  return {
    party: { ...party, gold: party.gold - goldCost, campaignState: activateStronghold(moving, stronghold.id) },
    announcement: {
      title: '据点开始迁移',
      description: `${stronghold.name} 已拔营，将迁往${place}。迁移期间建筑加成、经营收入和据点设施全部停用。`,
      effectSummary: `花费 ${goldCost} 金，预计耗时 ${durationDays} 天`,
      hint: interrupted.length > 0 ? '原有商路已中断，抵达后需要重新派出商队接通。' : '抵达前可在辖地页面查看剩余时间。',
    },
  };
}

/**
 * Compares the exact day, not the floored one: a move begun at 10.4 for 2 days ends at 12.4, not
 * at the start of day 12. The assertion holds because the start of a move sets the status and the
 * day together.
 */
const hasArrived = ({ status, relocationCompleteDay }: Stronghold, day: number): boolean =>
  status === 'RELOCATING' && day >= relocationCompleteDay!;

function settle(stronghold: Stronghold, today: number): Stronghold {
  // The underscored names exist only to keep these fields out of the rest, so that no trace of the
  // move stays in the record. Without a stored target the stronghold settles where it was.
  const {
    relocationTargetX: x = stronghold.x,
    relocationTargetY: y = stronghold.y,
    relocationStartedDay: _started,
    relocationCompleteDay: _complete,
    relocationDistance: _distance,
    ...settled
  } = stronghold;
  // All three day marks begin at the arrival, so the days on the road are not left open behind
  // them.
  return {
    ...settled,
    x,
    y,
    status: 'ACTIVE',
    underSiege: false,
    lastVisitedDay: today,
    lastYieldDay: today,
    lastEconomyDay: today,
  };
}

/** Strongholds that arrive today go back to work at their new place. For all that are at work the day is noted. */
export function completeStrongholdRelocations(
  state: CampaignState,
  day: number,
): { readonly state: CampaignState; readonly announcement: Announcement | null } {
  const today = Math.floor(day);
  // Taken from the records before they are settled, because settling removes the target that the
  // announcement reads.
  const arrived = state.strongholds.find((stronghold) => hasArrived(stronghold, day));
  const strongholds = state.strongholds.map((stronghold) => {
    if (hasArrived(stronghold, day)) return settle(stronghold, today);
    // Only an ACTIVE stronghold whose mark is older than today gets a new record; the others keep
    // their object. A moving one is left out and gets its mark on arrival.
    const isSeen = stronghold.status !== 'ACTIVE' || Math.floor(stronghold.lastYieldDay) >= today;
    return isSeen ? stronghold : { ...stronghold, lastYieldDay: today };
  });
  return {
    state: withStrongholds(state, strongholds),
    announcement: arrived ? announceArrival(arrived) : null,
  };
}

/**
 * The interrupted routes outlast the move, so the hint can still ask for new caravans after the
 * arrival.
 */
const announceArrival = ({
  name,
  relocationTargetX: x = 0,
  relocationTargetY: y = 0,
  interruptedLinkedCityIds,
}: Stronghold): Announcement => ({
  title: '据点迁移完成',
  description: `${name} 已抵达（${Math.round(x)}，${Math.round(y)}），建筑与设施重新投入运转。`,
  effectSummary: '建筑加成与据点设施已经恢复',
  hint: interruptedLinkedCityIds.length > 0 ? '原有商路仍处于中断状态，需要重新派出商队接通。' : '可在辖地页面继续经营该据点。',
});
