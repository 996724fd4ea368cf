/*
 * Builds the map entities for patrols and caravans, and sends out patrols against payment. An
 * entity is put together from common radii, the part that belongs to its activity, and the links
 * to its stronghold. Those links are what later tells a patrol from other armies and lets patrols
 * be counted per stronghold. Nothing here changes the map: dispatching returns a paid party and a
 * new entity for the caller to take up.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { createId } from '../../data/ids';
import { clamp } from '../../data/numbers';
import { worldMapSize } from '../gen/tiles';
import { standingAt } from '../sim/places';
import type { Announcement, MapPoint, Party, WorldEntity } from '../types';
import { findStronghold } from './stronghold';
import type { Stronghold } from './types';

/* What a stronghold sends out onto the map: patrols around it, caravans to the cities. */

export const activityRadii = (): Pick<WorldEntity, 'alertRadius' | 'chaseRadius'> => ({
  alertRadius: getCampaignConfig('strongholdActivityAlertRadius', 5),
  chaseRadius: getCampaignConfig('strongholdActivityChaseRadius', 8),
});

/**
 * A target without cityId is a bare point on the map.
 */
export interface ActivityTarget extends MapPoint {
  readonly cityId?: string;
}

/** Four points around the stronghold, moved onto the map if necessary. */
function patrolRing({ x, y }: MapPoint): MapPoint[] {
  const radius = getCampaignConfig('strongholdPatrolRadius', 3);
  // Keeps the points off the outermost tiles. With radius 3, a stronghold at x = 2 would get a
  // western point at -1, which becomes 1.
  const onMap = (value: number): number => clamp(value, 1, worldMapSize - 2);
  return [
    { x: onMap(x + radius), y },
    { x, y: onMap(y + radius) },
    { x: onMap(x - radius), y },
    { x, y: onMap(y - radius) },
  ];
}

type Activity = Pick<WorldEntity, 'name' | 'type'> & Partial<WorldEntity>;

/**
 * These are functions, so the settings are read when a party is sent out, not when the module
 * loads.
 */
const activities: Readonly<Record<'PATROL' | 'CARAVAN', (stronghold: Stronghold, target: ActivityTarget) => Activity>> = {
  PATROL: (stronghold, { cityId }) => ({
    name: `${stronghold.name} 巡逻队`,
    type: 'ARMY',
    worldAIType: 'ARMY',
    faction: 'ALLY',
    speed: getCampaignConfig('strongholdPatrolSpeed', 0.64),
    aiState: 'PATROL',
    linkedCityId: cityId,
    patrolPoints: patrolRing(stronghold),
    strength: getCampaignConfig('strongholdPatrolStrength', 70),
  }),
  // A caravan gets no patrol points; where it goes comes from the target in
  // buildStrongholdActivityEntity.
  CARAVAN: ({ name }) => ({
    name: `${name} 商队`,
    type: 'TRADER',
    worldAIType: 'TRADER',
    faction: 'NEUTRAL',
    speed: getCampaignConfig('strongholdCaravanSpeed', 0.54),
    aiState: 'TRAVEL',
    strength: 20,
  }),
};

/**
 * Without a target, the entity is aimed at the stronghold where it starts, which suits a patrol.
 */
export function buildStrongholdActivityEntity(
  stronghold: Stronghold,
  action: 'PATROL' | 'CARAVAN',
  day: number,
  target: ActivityTarget = { x: stronghold.x, y: stronghold.y },
): WorldEntity {
  const { id } = stronghold;
  // Later entries win over earlier ones, so an activity may override the common radii, and the id,
  // target and stronghold links override whatever the activity sets.
  return {
    ...activityRadii(),
    ...activities[action](stronghold, target),
    id: createId(`stronghold-${action.toLowerCase()}-${id}-${Math.floor(day)}`),
    ...standingAt(stronghold),
    targetX: target.x,
    targetY: target.y,
    destinationCityId: target.cityId,
    strongholdId: id,
    strongholdAction: action,
    patrolIndex: 0,
    wanderCooldown: 0,
  };
}

/**
 * Never below zero, so that sending out a patrol can't add gold.
 */
export const getPatrolCost = (): number => Math.max(0, getCampaignConfig('strongholdPatrolCostGold', 120));

/**
 * Fractions are cut off, so 1.9 allows one patrol. Zero stops patrols altogether.
 */
export const getMaxPatrolsPerStronghold = (): number =>
  Math.max(0, Math.floor(getCampaignConfig('strongholdMaxActivePatrolsPerStronghold', 1)));

/**
 * A patrol that names no stronghold doesn't count.
 */
export const isStrongholdPatrol = ({ strongholdAction, strongholdId }: WorldEntity): boolean =>
  strongholdAction === 'PATROL' && Boolean(strongholdId);

/** Without an id, those of all strongholds. */
export const countStrongholdPatrols = (entities: readonly WorldEntity[], strongholdId?: string): number =>
  entities.filter((entity) => isStrongholdPatrol(entity) && (!strongholdId || entity.strongholdId === strongholdId)).length;

/** The result of sending out a patrol or a caravan. */
export type DispatchResult =
  | { readonly party: Party; readonly entity: WorldEntity; readonly announcement: Announcement; readonly error?: undefined }
  | { readonly party: Party; readonly error: string; readonly entity?: undefined; readonly announcement?: undefined };

/** `patrolsOut`: how many patrols of this stronghold are on the map. */
export function dispatchStrongholdPatrol(party: Party, strongholdId?: string, patrolsOut = 0): DispatchResult {
  const stronghold = findStronghold(party.campaignState, strongholdId);
  const limit = getMaxPatrolsPerStronghold();
  const cost = getPatrolCost();
  if (!stronghold) return { party, error: '尚未建立据点。' };
  if (stronghold.status !== 'ACTIVE') return { party, error: '据点不稳定，不能派出巡逻。' };
  // The entities on the map aren't known here, so the check relies on the caller's number, as
  // countStrongholdPatrols gives it. Left out, it counts as 0 and passes unless the limit is 0.
  // With a limit of 1, one patrol on the map is enough for a refusal.
  if (patrolsOut >= limit) {
    return { party, error: `当前据点巡逻队已达上限（${patrolsOut}/${limit}），请先解散已有巡逻队。` };
  }
  // Gold equal to the cost is enough, and leaves the band with 0.
  if (party.gold < cost) return { party, error: '金钱不足。' };
  // The gold is gone from the returned party, while the patrol exists only as the returned entity.
  // The caller has to take both, or the band pays for nothing.
  return {
    party: { ...party, gold: party.gold - cost },
    entity: buildStrongholdActivityEntity(stronghold, 'PATROL', party.day),
    announcement: {
      title: '巡逻队出发',
      description: `${stronghold.name} 派出巡逻队清扫周边道路。`,
      effectSummary: `花费 ${cost} 金，巡逻队会拦截地图上的袭击队与普通敌人。`,
      hint: '巡逻队战败后会被消灭，必要时可由玩家亲自支援。',
    },
  };
}
