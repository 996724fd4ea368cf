/*
 * Sends caravans from strongholds to cities, and books their return or loss. A dispatch takes the
 * gold, notes the city as pending and hands back an entity that carries its route, reward and road
 * level. The caller has to put that entity on the map, because syncing rebuilds the pending cities
 * from the caravans found there. A caravan that comes home pays its gold, links the city and may
 * raise the road level; an intercepted one only gives up its pending place. Parties and
 * strongholds are copied, not changed in place.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { distanceBetween, findCity, homeOf, isWithin } from '../sim/places';
import { findRoadRoute } from '../sim/roadRoute';
import type { Announcement, City, MapPoint, Party, WorldEntity, WorldTile } from '../types';
import { getBuildingLevel } from './bonuses';
import { buildStrongholdActivityEntity, type DispatchResult } from './patrols';
import { findStronghold, isLooted, replaceStrongholds, updateStronghold } from './stronghold';
import type { Stronghold } from './types';

/* Caravans from a stronghold to a city and back. They bring gold, and open a trade road with a daily income. */

type Cities = readonly City[];
type Entities = readonly WorldEntity[];

/**
 * A negative setting counts as 0, so sending a caravan can't bring in gold by itself.
 */
export const getCaravanCost = (): number => Math.max(0, getCampaignConfig('strongholdCaravanCostGold', 80));

/**
 * Rounded down first, then raised to at least 1: a setting of 2.7 allows two caravans, and 0.5
 * still allows one.
 */
export const getMaxPendingCaravans = (): number => Math.max(1, Math.floor(getCampaignConfig('strongholdMaxPendingCaravans', 1)));

const relayLevel = (stronghold: Stronghold): number => getBuildingLevel(stronghold, 'RELAY_POST');
const plainReward = (): number => getCampaignConfig('strongholdCaravanRewardGold', 260);

/** Far cities pay better. */
export function getCaravanRewardGold(stronghold: Stronghold, city: MapPoint): number {
  // The plain reward is the fallback for the base, so with neither set the base is 260.
  const base = getCampaignConfig('strongholdCaravanRewardBaseGold', plainReward());
  const perTile = getCampaignConfig('strongholdCaravanRewardGoldPerDistance', 0);
  // The relay level multiplies the distance part too. With a base of 260, 5 gold per tile, 12
  // tiles and level 2, the reward is (260 + 60) * 2 = 640. Level 0 counts as 1.
  const reward = (base + distanceBetween(stronghold, city) * perTile) * Math.max(1, relayLevel(stronghold));
  return Math.max(0, Math.floor(reward));
}

/** An estimate for the player. */
export const getCaravanTravelDays = (stronghold: Stronghold, city: MapPoint): number =>
  Math.max(
    1,
    Math.ceil(distanceBetween(stronghold, city) * Math.max(0.01, getCampaignConfig('strongholdCaravanEtaDaysPerDistance', 0.17))),
  );

/** New markets first; then known ones to which a better road can be opened. */
function chooseCity(stronghold: Stronghold, cities: Cities, cityId: string | undefined): City | undefined {
  const { linkedCityIds, pendingCaravanCityIds, roadLevel } = stronghold;
  // Nearest first, which makes each later `find` and `free[0]` pick the closest match. A city no
  // more than 1 away is no destination, not even when asked for by id.
  const candidates = cities
    .filter((city) => distanceBetween(stronghold, city) > 1)
    .toSorted((one, other) => distanceBetween(stronghold, one) - distanceBetween(stronghold, other));
  // A city asked for by id is returned even if it is pending or linked, so that `refuseCity` can
  // give the exact reason.
  if (cityId) return candidates.find(({ id }) => id === cityId);
  const free = candidates.filter(({ id }) => !pendingCaravanCityIds.includes(id));
  // When the fallback is reached, every free city is already linked. The nearest one is worth a
  // trip only if the relay post is above the road level.
  return free.find(({ id }) => !linkedCityIds.includes(id)) ?? (relayLevel(stronghold) > roadLevel ? free[0] : undefined);
}

/**
 * Returns the message for the player, or null when a caravan may leave. The first failed check
 * decides the message, so the order matters.
 */
function refuseDispatch(stronghold: Stronghold, gold: number): string | null {
  const pending = stronghold.pendingCaravanCityIds.length;
  const limit = getMaxPendingCaravans();
  if (stronghold.status !== 'ACTIVE') return '据点不稳定，不能派出商队。';
  if (isLooted(stronghold)) return '据点正在遭到掠夺或尚未修复，不能派出商队。';
  if (!stronghold.buildingLevels.RELAY_POST) return '需要先建造驿站。';
  if (gold < getCaravanCost()) return '金钱不足。';
  if (pending < limit) return null;
  return limit === 1 ? '已有商队在路上。' : `在途商队已达上限（${pending}/${limit}）。`;
}

/**
 * This matters for a city asked for by id, since `chooseCity` already skips such cities when it
 * picks one itself. A linked city is accepted again only while the trip would raise the road
 * level: relay 2 with road 1 may go, relay 2 with road 2 may not.
 */
function refuseCity(stronghold: Stronghold, cityId: string): string | null {
  if (stronghold.pendingCaravanCityIds.includes(cityId)) return '已有商队正在前往该城邑。';
  const isLinked = stronghold.linkedCityIds.includes(cityId);
  return isLinked && relayLevel(stronghold) <= stronghold.roadLevel ? '该城邑已建立商路。' : null;
}

/** Without `cityId` the caravan goes to a new market, or to a known one with a better road to open. */
export function dispatchStrongholdCaravan(
  party: Party,
  cities: Cities,
  strongholdId?: string,
  cityId?: string,
  tiles?: readonly WorldTile[],
): DispatchResult {
  const state = party.campaignState;
  const stronghold = findStronghold(state, strongholdId);
  if (!stronghold) return { party, error: '尚未建立据点。' };
  const refusal = refuseDispatch(stronghold, party.gold);
  if (refusal) return { party, error: refusal };
  const city = chooseCity(stronghold, cities, cityId);
  if (!city) return { party, error: '附近没有可通商城邑。' };
  const cityRefusal = refuseCity(stronghold, city.id);
  if (cityRefusal) return { party, error: cityRefusal };

  // Gold and the pending list are touched only from here on; each refusal above returns the party
  // as it came.
  const cost = getCaravanCost();
  const campaignState = updateStronghold(state, stronghold.id, (home) => ({
    ...home,
    pendingCaravanCityIds: [...home.pendingCaravanCityIds, city.id],
  }));
  const entity = buildCaravan(stronghold, city, party.day, tiles);
  return {
    party: { ...party, gold: party.gold - cost, campaignState },
    entity,
    announcement: announceDeparture(stronghold, city, cost, entity),
  };
}

/**
 * Reward and road level are stored on the caravan at departure, so building at the relay post
 * during the trip doesn't change what this caravan carries.
 */
function buildCaravan(stronghold: Stronghold, city: City, day: number, tiles?: readonly WorldTile[]): WorldEntity {
  const goal = { x: city.x, y: city.y };
  // Without tiles the route is the city alone. If the road search gives an empty route, the first
  // target below is still the city.
  const route = tiles ? findRoadRoute(stronghold.x, stronghold.y, city.x, city.y, tiles) : [goal];
  return {
    ...buildStrongholdActivityEntity(stronghold, 'CARAVAN', day, { ...(route[0] ?? goal), cityId: city.id }),
    escortRoute: route,
    escortRouteIndex: 0,
    strongholdCaravanPhase: 'OUTBOUND',
    strongholdRewardGold: getCaravanRewardGold(stronghold, city),
    strongholdRoadLevel: Math.max(stronghold.roadLevel, relayLevel(stronghold)),
  };
}

/**
 * Needs the stronghold as it is at departure: whether the city is already linked decides if a
 * better road or a new trade link is promised.
 */
function announceDeparture({ name, linkedCityIds }: Stronghold, city: City, cost: number, caravan: WorldEntity): Announcement {
  const { strongholdRewardGold: reward, strongholdRoadLevel: level } = caravan;
  const result = linkedCityIds.includes(city.id) ? `道路等级提升至 ${level}` : '并建立商路记录';
  return {
    title: '商队出发',
    description: `${name} 派出商队前往 ${city.name}。`,
    effectSummary: `花费 ${cost} 金；商队返回据点后获得 ${reward} 金，${result}。`,
    hint: '商队会先前往目标城邑，再沿原路返回据点，途中可能被敌对队伍截获。',
  };
}

export const isStrongholdCaravan = ({ type, strongholdAction, strongholdId }: WorldEntity): boolean =>
  type === 'TRADER' && strongholdAction === 'CARAVAN' && Boolean(strongholdId);

/**
 * The destination comes first; the linked city is used only when the destination is null or
 * undefined.
 */
export const getCaravanCityId = ({ destinationCityId, linkedCityId }: WorldEntity): string | null =>
  destinationCityId ?? linkedCityId ?? null;

/** A caravan of an old save may lack its city. It is cleared only when no more than one is under way. */
export function removePendingCaravanCity(pending: readonly string[], cityId: string | null): readonly string[] {
  // A city that isn't listed gives back the very same list.
  if (cityId) return pending.includes(cityId) ? pending.filter((id) => id !== cityId) : pending;
  return pending.length <= 1 ? [] : pending;
}

/**
 * Fills in a missing phase from what the caravan is doing. It counts as homeward when it is in
 * RETURN or its target lies within 1 of home; a missing target coordinate is taken from home. A
 * caravan with a known phase comes back as the same object, which the sync relies on to notice
 * changes.
 */
function withPhase(caravan: WorldEntity): WorldEntity {
  const { strongholdCaravanPhase: phase, aiState, targetX, targetY } = caravan;
  if (phase === 'OUTBOUND' || phase === 'RETURNING') return caravan;
  const home = homeOf(caravan);
  const isHomeward = aiState === 'RETURN' || isWithin({ x: targetX ?? home.x, y: targetY ?? home.y }, home, 1);
  return { ...caravan, strongholdCaravanPhase: isHomeward ? 'RETURNING' : 'OUTBOUND' };
}

/**
 * When `changed` is false, party and entities are the objects that were passed in.
 */
export interface MapChange {
  readonly party: Party;
  readonly entities: Entities;
  readonly changed: boolean;
}

/**
 * Order doesn't matter: a list of a, b matches a set of b, a.
 */
const holdsSame = (one: readonly string[], other: ReadonlySet<string>): boolean =>
  one.length === other.size && one.every((id) => other.has(id));

/** Brings `pendingCaravanCityIds` in line with the caravans on the map. */
export function syncStrongholdCaravans(party: Party, entities: Entities): MapChange {
  const { strongholds } = party.campaignState;
  if (strongholds.length === 0) return { party, entities, changed: false };
  const onTheRoad = entities.map((entity) => (isStrongholdCaravan(entity) ? withPhase(entity) : entity));
  const booked = strongholds.map((stronghold) => {
    const caravans = onTheRoad.filter((entity) => isStrongholdCaravan(entity) && entity.strongholdId === stronghold.id);
    // A caravan without a city adds nothing, and two bound for the same city count once. A pending
    // city with no caravan on the map is dropped, which frees its place under the limit.
    const cityIds = new Set(caravans.flatMap((caravan) => getCaravanCityId(caravan) ?? []));
    return holdsSame(stronghold.pendingCaravanCityIds, cityIds)
      ? stronghold
      : { ...stronghold, pendingCaravanCityIds: [...cityIds] };
  });
  // Compared by identity: strongholds and caravans that needed no change are still the same
  // objects, so an idle sync reports no change.
  const isRebooked = booked.some((stronghold, place) => stronghold !== strongholds[place]);
  const isRouted = onTheRoad.some((entity, place) => entity !== entities[place]);
  return {
    party: isRebooked ? replaceStrongholds(party, booked) : party,
    entities: isRouted ? onTheRoad : entities,
    changed: isRebooked || isRouted,
  };
}

/**
 * The phase is needed besides the distance, or an outbound caravan still close to home would be
 * paid at once.
 */
export const isReturnedStrongholdCaravan = (entity: WorldEntity): boolean =>
  isStrongholdCaravan(entity) && entity.strongholdCaravanPhase === 'RETURNING' && isWithin(entity, homeOf(entity), 1);

/** Fixed when it left; caravans of old saves bring what their stronghold's relay post is worth. */
export function getCaravanPayout({ strongholdRewardGold: reward }: WorldEntity, stronghold: Stronghold): number {
  // A stored reward of 0 is kept; only a missing one is worked out. That fallback ignores
  // distance: 260 at relay level 2 gives 520.
  return reward ?? Math.floor(plainReward() * Math.max(1, relayLevel(stronghold)));
}

/**
 * The announcement is missing when the stronghold or the city can't be found.
 */
export interface CaravanBooking {
  readonly party: Party;
  readonly announcement?: Announcement;
}

export function returnStrongholdCaravan(party: Party, caravan: WorldEntity, cities: Cities): CaravanBooking {
  const state = party.campaignState;
  const stronghold = caravan.strongholdId ? findStronghold(state, caravan.strongholdId) : null;
  if (!stronghold) return { party };
  const city = findCity(cities, getCaravanCityId(caravan));
  // The level never falls: a caravan carrying 1 leaves a stronghold at 3 unchanged. A missing
  // level or 0 falls through to the present relay level, then to 1.
  const roadLevel = Math.max(stronghold.roadLevel, Math.floor(caravan.strongholdRoadLevel || relayLevel(stronghold) || 1));
  // The set keeps a city that was already linked from being listed twice, and a link that had been
  // interrupted is restored. If the city is unknown, the spread adds nothing and only the pending
  // entry is cleared.
  const campaignState = updateStronghold(state, stronghold.id, (home) => ({
    ...home,
    ...(city && {
      linkedCityIds: [...new Set([...home.linkedCityIds, city.id])],
      interruptedLinkedCityIds: home.interruptedLinkedCityIds.filter((id) => id !== city.id),
      roadLevel,
    }),
    pendingCaravanCityIds: removePendingCaravanCity(home.pendingCaravanCityIds, getCaravanCityId(caravan)),
  }));
  // An unknown city brings no gold.
  if (!city) return { party: { ...party, campaignState } };
  const gold = getCaravanPayout(caravan, stronghold);
  // Read from the stronghold before the update; afterwards the city would always be linked and a
  // new trade road couldn't be announced.
  const wasLinked = stronghold.linkedCityIds.includes(city.id);
  return {
    party: { ...party, gold: party.gold + gold, campaignState },
    announcement: {
      title: '商队归来',
      description: `${stronghold.name} 前往 ${city.name} 的商队已安全返回。`,
      effectSummary: `获得 ${gold} 金，${wasLinked ? `道路等级更新至 ${roadLevel}` : '商路已建立并开始计入每日收入'}。`,
      hint: '商路收入会在每日结算时自动加入军饷收支。',
    },
  };
}

export function completeReturnedCaravans(
  party: Party,
  entities: Entities,
  cities: Cities,
): MapChange & { readonly announcements: readonly Announcement[] } {
  const returned = entities.filter(isReturnedStrongholdCaravan);
  if (returned.length === 0) return { party, entities, announcements: [], changed: false };
  const announcements: Announcement[] = [];
  let booked = party;
  // Each booking starts from the party the last one left, so gold and links add up. A party with
  // 100 gold and two caravans bringing 260 and 300 ends with 660.
  for (const caravan of returned) {
    const booking = returnStrongholdCaravan(booked, caravan, cities);
    booked = booking.party;
    if (booking.announcement) announcements.push(booking.announcement);
  }
  // Returned caravans leave the map even when their booking changed nothing, so none is paid
  // twice.
  return { party: booked, entities: entities.filter((entity) => !returned.includes(entity)), announcements, changed: true };
}

/** A caravan was lost on its way: it brings neither gold nor a road. */
export function interceptStrongholdCaravan(party: Party, caravan: WorldEntity, cities: Cities): CaravanBooking {
  const state = party.campaignState;
  const stronghold = caravan.strongholdId ? findStronghold(state, caravan.strongholdId) : null;
  if (!stronghold) return { party };
  const cityId = getCaravanCityId(caravan);
  // Existing links and the road level stay as they are, and the cost isn't paid back. The entity
  // itself isn't removed here, and while it stays on the map a sync would book its city again.
  const campaignState = updateStronghold(state, stronghold.id, (home) => ({
    ...home,
    pendingCaravanCityIds: removePendingCaravanCity(home.pendingCaravanCityIds, cityId),
  }));
  // If the city is unknown, the pending list is still updated, but without an announcement.
  const city = findCity(cities, cityId);
  return {
    party: { ...party, campaignState },
    announcement: city && {
      title: '商队遇袭',
      description: `${stronghold.name} 前往 ${city.name} 的商队在路上被截获。`,
      effectSummary: '本次商队花费损失，未建立新的商路。',
      hint: '先清理道路附近的敌对队伍，或派巡逻延缓据点周边风险。',
    },
  };
}
