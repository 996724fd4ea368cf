/*
 * Checks whether the band may take a contract and, if so, builds a new world with the quest active
 * and its targets placed. acceptContract does the refusing and hands over to takeUpContract, which
 * picks a placer by quest type. A placer returns the completed quest together with the entities it
 * needs, and these are merged into the world in one step. The world passed in isn't changed, which
 * lets a contract be tried out and dropped again. Contracts against a camp take a shorter way: the
 * camp is on the map already, so nothing is placed.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { createId } from '../../data/ids';
import type { RandomSource } from '../../data/random';
import { retargetCampaignQuest } from '../campaign/questTargets';
import { getPatrolKillsRequired } from '../gen/contractTables';
import { tileContainingPoint, worldMapSize } from '../gen/tiles';
import type { City, MapPoint, Quest, WorldEntity } from '../types';
import { findTargetCity, isHandedInAbroad } from './contracts';
import { randomEnemyNameForBiome, spawnEscortAmbushes } from './escortAmbush';
import { gateRefusal, isHostileNation, recordQuestWar } from './nations';
import { clampToTiles, distanceBetween, findCity, findNearest, pointAt, randomBetween, standingAt } from './places';
import { createHuntTarget, createPatrolHostile } from './quarry';
import { findRoadRoute, roadLength } from './roadRoute';
import { isInSightOfTown, pickAmbushGround } from './towns';
import { headTo } from './travel';
import type { World } from './world';

/* Accepting a contract: it becomes the band's, and its targets appear on the map. */

export interface Acceptance {
  /**
   * On refusal this is the world as it was passed in.
   */
  readonly world: World;
  /** Why the contract can't be accepted. */
  readonly refusal: string | null;
}

interface Site {
  readonly world: World;
  readonly source: City | undefined;
  /** The targets are placed around this point. */
  readonly centre: MapPoint;
  readonly rng: RandomSource;
}

/**
 * What a placer hands back: the quest with its targets filled in, and the entities to add, which
 * may be none.
 */
interface Placed {
  readonly quest: Quest;
  readonly newcomers: readonly WorldEntity[];
}

const placeHunt = (quest: Quest, { world, centre, source, rng }: Site): Placed => {
  // Settled before the target is made, so that the entity and the quest carry the same name.
  const name = quest.targetEntityName || randomEnemyNameForBiome(source?.biome ?? '', rng);
  const target = createHuntTarget(quest, name, centre, world.cities, rng);
  return { quest: { ...quest, targetEntityId: target.id, targetEntityName: name }, newcomers: [target] };
};

/** The enemy stands in the city that the contract names. Without one it is an outpost some tiles away. */
const placeSiege = (quest: Quest, { world, centre, rng }: Site): Placed => {
  const city = findCity(world.cities, quest.targetCityId);
  const place = city ?? pickAmbushGround(centre, [4, 8], world.cities, rng);
  // The id in a city is built from the stage or quest and the city, so placing the same siege
  // again replaces the garrison instead of adding a second. An outpost gets a fresh id.
  const garrison: WorldEntity = {
    id: city ? `siege-target-${quest.finaleStageId || quest.id}-${city.id}` : createId(`siege-support-${quest.id}`, { rng }),
    name: quest.siegeCommanderName || quest.targetEntityName || (city ? `${city.name}守军` : '外围军寨守军'),
    type: quest.siegeEnemyType || quest.targetEnemyType || 'ARMY',
    faction: 'HOSTILE',
    nationId: quest.enemyNationId,
    ...standingAt(place),
    speed: 0,
    aiState: 'IDLE',
    worldAIType: 'ARMY',
    alertRadius: city ? 2.5 : 4,
    chaseRadius: city ? 3 : 4,
    territoryRadius: 1,
    linkedCityId: city?.id,
    isQuestTarget: true,
  };
  // Copied back from the garrison, because the fallbacks above may have chosen a name and type
  // that the quest lacked.
  const { id: targetEntityId, name: targetEntityName, type: targetEnemyType } = garrison;
  return { quest: { ...quest, targetEntityId, targetEntityName, targetEnemyType }, newcomers: [garrison] };
};

const patrolTries = 20;

/** A place out of sight of any town, because enemies keep away from towns. */
function pickPatrolPoint({ difficulty }: Quest, { world, centre, rng }: Site): MapPoint {
  // Rolled once for all tries. Difficulty 2 gives 9 to 12 tiles, and each try then varies that by
  // up to one.
  const distance = 6 + 1.5 * difficulty + rng() * 3;
  for (let attempt = 0; attempt < patrolTries; attempt++) {
    const point = clampToTiles(pointAt(centre, rng() * 2 * Math.PI, distance + randomBetween(-1, 1, rng)), 2);
    const type = tileContainingPoint(world.tiles, point.x, point.y, worldMapSize)?.type;
    if (type !== undefined && type !== 'MOUNTAIN' && !isInSightOfTown(point, world.cities)) return point;
  }
  // Reached when all tries fail, so that a patrol still gets a point: five tiles east of the
  // centre, with x kept within the map.
  return { x: clampToTiles({ x: centre.x + 5, y: 0 }, 2).x, y: centre.y };
}

/**
 * y grows towards the south. On an exact diagonal north or south wins: 3 east and 3 north of the
 * centre counts as north.
 */
function sideOf(point: MapPoint, centre: MapPoint): string {
  const [dx, dy] = [point.x - centre.x, point.y - centre.y];
  if (Math.abs(dx) > Math.abs(dy)) return dx >= 0 ? '东侧' : '西侧';
  return dy >= 0 ? '南侧' : '北侧';
}

const placePatrol = (quest: Quest, site: Site): Placed => {
  const { world, source, centre, rng } = site;
  const point = pickPatrolPoint(quest, site);
  const cityName = (findCity(world.cities, quest.targetCityId) ?? source)?.name ?? '城镇';
  // A patrol that names no enemy gets no foes of its own; otherwise there is one at difficulty 1
  // and two from difficulty 2 on.
  const foes = quest.targetEntityName ? Math.min(2, quest.difficulty) : 0;
  return {
    quest: {
      ...quest,
      targetEntityId: undefined,
      patrolTargetX: point.x,
      patrolTargetY: point.y,
      patrolTargetName: `${cityName}${sideOf(point, centre)}官道`,
      patrolRadius: 1.2 + 0.4 * quest.difficulty,
      patrolKillsRequired: quest.patrolKillsRequired || getPatrolKillsRequired(quest.difficulty),
      patrolKillsDone: 0,
      patrolArrived: false,
    },
    newcomers: Array.from({ length: foes }, () =>
      createPatrolHostile(quest, 'patrol-hostile', point, [0.8, 2.4], world.cities, rng),
    ),
  };
};

/** The nearest city by road. No road is shorter than the straight line, so the search ends where that is too long already. */
function findNextByRoad(places: readonly City[], from: MapPoint, tiles: World['tiles']): City | undefined {
  let nearest: City | undefined;
  let least = Infinity;
  // With straight distances of 5, 8 and 12 and roads of 10 and 9 to the first two, the second city
  // wins, and the third is not measured because 12 is already more than 9.
  for (const place of places.toSorted((a, b) => distanceBetween(a, from) - distanceBetween(b, from))) {
    if (distanceBetween(place, from) >= least) break;
    const length = roadLength(from, place, tiles, least);
    if (length < least) [nearest, least] = [place, length];
  }
  // Undefined if no place had a finite road length; destinationOf then goes by straight distance.
  return nearest;
}

/** The city that the contract names, else the nearest that lets the band in. */
function destinationOf({ type, targetCityId, sourceCityId }: Quest, { world, centre }: Site): City | undefined {
  const { cities, party, tiles } = world;
  const others = cities.filter(({ id }) => id !== sourceCityId);
  const friendly = others.filter(({ faction }) => !isHostileNation(party, faction));
  // A named city is taken even if it is hostile. The last fallback may be hostile as well, when no
  // friendly city is left; acceptContract looks at the destination again afterwards.
  return (
    findCity(cities, targetCityId) ??
    (type === 'ESCORT' ? findNextByRoad(friendly, centre, tiles) : undefined) ??
    findNearest(friendly, centre) ??
    findNearest(others, centre)
  );
}

const leadTo = (quest: Quest, { id, name }: City): Quest => ({ ...quest, targetCityId: id, targetCityName: name });

const placeEscort = (quest: Quest, site: Site): Placed => {
  const { world, source, rng } = site;
  // Measured from the source, because the site's own centre is the target city whenever the quest
  // names one.
  const destination = source && destinationOf(quest, { ...site, centre: source });
  // Without a source or a destination the quest goes on unchanged, with no caravan and no
  // ambushes.
  if (!destination) return { quest, newcomers: [] };
  const { x, y } = source;
  const route = findRoadRoute(x, y, destination.x, destination.y, world.tiles);
  // Starts in the source city and heads for the first point of the route, which matches the route
  // index of 0. The route must therefore have at least one point.
  const caravan: WorldEntity = {
    id: createId(`escort-trader-${quest.id}`, { rng }),
    name: '护送商队',
    type: 'TRADER',
    faction: 'NEUTRAL',
    ...standingAt(source),
    targetX: route[0]!.x,
    targetY: route[0]!.y,
    speed: getCampaignConfig('escortCaravanSpeed', 1.15),
    aiState: 'TRAVEL',
    worldAIType: 'TRADER',
    alertRadius: 5,
    chaseRadius: 8,
    linkedCityId: source.id,
    destinationCityId: destination.id,
    escortRoute: route,
    escortRouteIndex: 0,
    isQuestTarget: true,
    wanderCooldown: 0,
  };
  const ambushers = spawnEscortAmbushes(quest, { route, from: source, to: destination }, world.cities, rng);
  return { quest: leadTo({ ...quest, targetEntityId: caravan.id }, destination), newcomers: [caravan, ...ambushers] };
};

const placeDelivery = (quest: Quest, site: Site): Placed => {
  const destination = destinationOf(quest, { ...site, centre: site.source ?? site.world.party });
  return { quest: destination ? leadTo(quest, destination) : quest, newcomers: [] };
};

/**
 * Keyed by the quest's type, so a new type doesn't compile until it has a placer here.
 */
const placers: Readonly<Record<Quest['type'], (quest: Quest, site: Site) => Placed>> = {
  HUNT: placeHunt,
  SIEGE: placeSiege,
  PATROL: placePatrol,
  ESCORT: placeEscort,
  DELIVERY: placeDelivery,
};

export function acceptContract(
  world: World,
  offered: Quest,
  city: City,
  { rng = Math.random }: { readonly rng?: RandomSource } = {},
): Acceptance {
  const { party, cities, camps } = world;
  const refuse = (refusal: string): Acceptance => ({ world, refusal });
  if (isHostileNation(party, city.faction)) return refuse('当前无法接受该国委托');
  // Comes before the checks below, since they must look at the target that the quest ends up with.
  const quest = retargetCampaignQuest(offered, city, cities);
  if (!quest) return refuse('当前没有符合条件的敌国目标');
  if (quest.targetCampId) {
    const camp = camps.find(({ id, destroyed }) => id === quest.targetCampId && !destroyed);
    if (!camp) return refuse('目标营地已被清除，请选择其他委托');
    // The quest is set on the party before it is sent off, and time stands still in the world
    // returned.
    const sent = headTo({ ...party, activeQuest: quest }, camp);
    return { world: { ...world, party: sent, timeScale: 0 }, refusal: null };
  }
  // The contract is taken up before the last check because the destination may only be chosen
  // while placing. If that city's nation is hostile, refusing simply drops this world.
  const taken = takeUpContract(world, quest, { rng });
  const goal = isHandedInAbroad(quest.type) ? findTargetCity(taken.party.activeQuest!, cities) : undefined;
  // Asks the party as it is after taking the contract, so a war that the quest itself brings
  // counts too.
  if (goal && isHostileNation(taken.party, goal.faction)) return refuse(gateRefusal(goal.faction));
  return { world: taken, refusal: null };
}

/** Accepts a contract without asking whether a city would refuse it, as stories do. */
export function takeUpContract(world: World, quest: Quest, { rng = Math.random }: { readonly rng?: RandomSource } = {}): World {
  const { party, cities, entities } = world;
  const source = findCity(cities, quest.sourceCityId);
  // The target city comes first, then the city that gave the contract, then the band's own
  // position, so there is a centre in any case.
  const site: Site = { world, source, centre: findCity(cities, quest.targetCityId) ?? source ?? party, rng };
  const { quest: placed, newcomers } = placers[quest.type](quest, site);
  // Old entities with the id of a newcomer are removed, which keeps ids unique when a siege of the
  // same city is placed again.
  const isReplaced = ({ id }: WorldEntity): boolean => newcomers.some((newcomer) => newcomer.id === id);
  return {
    ...world,
    party: { ...recordQuestWar(party, placed), activeQuest: placed },
    entities: [...entities.filter((entity) => !isReplaced(entity)), ...newcomers],
  };
}
