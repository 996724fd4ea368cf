/*
 * Decides whether the band may found a stronghold where it stands, at what price, and carries the
 * founding out. `foundStronghold` runs the same checks as the quote, lays out a contested outpost,
 * orders its first defence, and returns a new party that has paid and holds the contract. The site
 * check is kept apart from number, price and contract, so that it can also judge the destination
 * of a move. The defence module is exported again from here, so callers can take both from one
 * place.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { addInfluence, checkRouteLock } from '../campaign/campaignState';
import type { CampaignState } from '../campaign/types';
import { boundsAround, boundsOverlap, getCityLayouts } from '../cityFootprints';
import { tileAtCell, worldMapSize } from '../gen/tiles';
import { distanceBetween } from '../sim/places';
import type { Announcement, Camp, City, MapPoint, Party, WorldTile } from '../types';
import { orderStrongholdDefense, type DefenseOrder, type NoDefenseOrder } from './defence';
import { councilHallLevel, terrainLabels } from './labels';
import { activateStronghold, normalizeStronghold, rollNextRaidDay } from './stronghold';
import type { Stronghold } from './types';

export * from './defence';

/* Where a stronghold may stand, what it costs, and how it begins: with a fight. */

/** The land around the band. */
export interface StrongholdWorld {
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly camps: readonly Camp[];
}

const forbiddenGround = ['SWAMP', 'CITY', 'ROAD'];

/**
 * A setting for the terrain overrides the list in either direction: a value above 0 opens a swamp,
 * and 0 closes any other ground.
 */
export const strongholdTerrainAllowed = (tileType: string): boolean =>
  getCampaignConfig(`strongholdAllowTerrain${tileType}`, forbiddenGround.includes(tileType) ? 0 : 1) > 0;

/** A stronghold that is being moved counts at its new place. */
function placeOf({ status, relocationTargetX, relocationTargetY, x, y }: Stronghold): MapPoint {
  // The old place no longer blocks others during a move. A missing target coordinate falls back to
  // the current one.
  return status === 'RELOCATING' ? { x: relocationTargetX ?? x, y: relocationTargetY ?? y } : { x, y };
}

/** Checked besides the distance, because the largest cities reach farther than `strongholdMinCityDistance`. */
function isInCityWall({ id }: City, { cities }: StrongholdWorld, site: MapPoint): boolean {
  const layout = getCityLayouts(cities).find(({ city }) => city.id === id);
  // A city without a layout has no wall to run into, so only the distance rule applies to it.
  return layout !== undefined && boundsOverlap(layout.bounds, boundsAround(site, 1, 1));
}

/** Why no stronghold can stand where the band is; null when it can. `movingId` is the one that would move there. */
export function checkStrongholdSite(party: Party, world: StrongholdWorld, movingId?: string): string | null {
  // Exactly the least distance is enough: with the fallback of 2.5, a city 2.5 tiles away does not
  // hinder.
  const isNear = (place: MapPoint, setting: string, fallback: number): boolean =>
    distanceBetween(place, party) < getCampaignConfig(setting, fallback);

  // Ground and city walls are tested on the whole tile that the stronghold would occupy, while
  // distances are measured from the party's exact position.
  const site = { x: Math.round(party.x), y: Math.round(party.y) };
  const ground = tileAtCell(world.tiles, site.x, site.y, worldMapSize)?.type;
  if (ground && !strongholdTerrainAllowed(ground)) return `当前地形「${terrainLabels[ground] ?? ground}」不能立寨。`;
  // The moving stronghold is left out, because its own old place would otherwise forbid a short
  // move.
  const neighbour = party.campaignState.strongholds.find(
    (other) => other.id !== movingId && isNear(placeOf(other), 'strongholdMinStrongholdDistance', 2),
  );
  if (neighbour) return `离「${neighbour.name}」太近，需换一处地点再建立据点。`;
  // Either rule is enough to refuse, and the first city in the list that breaks one is named.
  const city = world.cities.find((place) => isNear(place, 'strongholdMinCityDistance', 2.5) || isInCityWall(place, world, site));
  if (city) return `离「${city.name}」太近，需远离城邑再建立据点。`;
  const isThreatened = world.camps.some(
    (camp) => !camp.destroyed && !camp.cleared && isNear(camp, 'strongholdMinCampDistance', 2),
  );
  return isThreatened ? '附近敌巢未清，不能在此立寨。' : null;
}

export function getMaxStrongholdCount({ strongholds }: CampaignState): number {
  const councils = strongholds.reduce((sum, stronghold) => sum + councilHallLevel(stronghold), 0);
  const allowed =
    getCampaignConfig('strongholdBaseMaxCount', 1) + councils * getCampaignConfig('strongholdMaxCountPerCouncilLevel', 1);
  // With the fallbacks, one council hall of level 3 and another of level 2 would allow 6, which is
  // cut to 4. The lower bound of 1 holds even if the settings say less.
  return Math.max(1, Math.min(getCampaignConfig('strongholdMaxCountAbsolute', 4), allowed));
}

export interface FoundingRequirements {
  /** Needed, not spent. */
  readonly reputation: number;
  readonly gold: number;
}

export function getFoundingRequirements({ strongholds }: CampaignState): FoundingRequirements {
  const held = strongholds.length;
  const setting = getCampaignConfig;
  // Both grow evenly with the number held. With the fallbacks the first needs 80 reputation and
  // 1000 gold, the second 110 and 1500, the third 140 and 2000.
  return {
    reputation: Math.round(setting('strongholdBuildReputation', 80) + held * setting('strongholdAdditionalReputation', 30)),
    gold: Math.round(setting('strongholdBuildGold', 1000) * (1 + held * setting('strongholdAdditionalCostMult', 0.5))),
  };
}

export interface FoundingQuote {
  readonly canBuild: boolean;
  readonly reason: string;
  readonly requirements: FoundingRequirements;
}

export function canFoundStronghold(party: Party, world: StrongholdWorld): FoundingQuote {
  const requirements = getFoundingRequirements(party.campaignState);
  const refusal = foundingRefusal(party, world, requirements);
  // `reason` is filled even when building is allowed, so callers must test `canBuild` and not the
  // text.
  return { canBuild: refusal === null, reason: refusal ?? '可建立据点', requirements };
}

function foundingRefusal(party: Party, world: StrongholdWorld, { reputation, gold }: FoundingRequirements): string | null {
  const state = party.campaignState;
  const cap = getMaxStrongholdCount(state);
  // The order of these tests decides which reason the player sees when several apply. The site
  // comes last, after the number, the contract, reputation and gold.
  if (state.strongholds.length >= cap) return `据点数量已达上限 ${cap}`;
  if (party.activeQuest) return '先处理当前委托';
  if (party.reputation < reputation) return `声望需达到 ${reputation}`;
  if (party.gold < gold) return `需要 ${gold} 金`;
  return checkStrongholdSite(party, world);
}

/** The result of founding or extending a stronghold, which must then be defended. */
export type DefendedDeed =
  | ({ readonly party: Party; readonly announcement: Announcement; readonly error?: undefined } & DefenseOrder)
  | ({ readonly party: Party; readonly announcement: null; readonly error: string } & NoDefenseOrder);

export function foundStronghold(party: Party, world: StrongholdWorld): DefendedDeed {
  const { canBuild, reason, requirements } = canFoundStronghold(party, world);
  if (!canBuild) return { party, announcement: null, error: reason };
  const state = party.campaignState;
  const today = Math.floor(party.day);
  const stronghold = layOut(party, state.strongholds.length + 1);
  // Uses the party as it was before the founding, so the enemy is picked by the route locked until
  // now, even if the influence gained below locks one.
  const order = orderStrongholdDefense(stronghold, 'FOUNDATION_DEFENSE', party, world.cities);
  // The new stronghold has to be in the list before its id is made the active one.
  const founded = activateStronghold({ ...state, strongholds: [...state.strongholds, stronghold] }, stronghold.id);
  const influence = getCampaignConfig('strongholdBuildInfluence', 8);
  // The influence is added first, so that the route check already counts what this founding
  // brings.
  const campaignState = checkRouteLock(
    { ...founded, routeInfluence: addInfluence(founded.routeInfluence, 'SELF', influence) },
    today,
  );
  // The price is the one from the quote, so what is paid, checked and announced is the same
  // number.
  return {
    party: { ...party, gold: party.gold - requirements.gold, activeQuest: order.defenseQuest, campaignState },
    ...order,
    announcement: {
      title: '前哨已立',
      description: `${stronghold.name}已在当前位置立起旗号，但周边敌人已经逼近。守住第一战后，营造、仓储和据点行动才会开放。`,
      effectSummary: `花费 ${requirements.gold} 金，守住后开放营造、仓储和据点行动。`,
      hint: '世界地图上会出现袭寨敌人，击败后据点进入稳定经营。',
    },
  };
}

function layOut(party: Party, count: number): Stronghold {
  const [x, y, today] = [Math.round(party.x), Math.round(party.y), Math.floor(party.day)];
  // Only what founding decides is given here, and normalising has to supply the remaining fields
  // of a full `Stronghold`. The CONTESTED status matters: `startStrongholdDefense` looks it up to
  // offer the foundation defence again after a defeat.
  return normalizeStronghold({
    id: `stronghold-${x}-${y}-${today}`,
    name: count === 1 ? '战团前哨' : `战团前哨 ${count}`,
    x,
    y,
    rank: 'OUTPOST',
    status: 'CONTESTED',
    underSiege: true,
    establishedDay: today,
    lastVisitedDay: today,
    nextRaidDay: rollNextRaidDay({ x, y, rank: 'OUTPOST', level: 1 }, today),
    integrity: 80,
  });
}
