/*
 * Compares a world with its state one step earlier and returns a line of words for each broken
 * rule. Each rule is a separate function of the two states that returns an empty list when it
 * holds; most look at the new state alone, while those on time, speed and walls need both. The
 * last function runs them in list order and joins their lines. For the rules on movement the band
 * is treated as one more entity, under a made-up id.
 */
import { getCityLayouts, isPointInBounds } from '../world/cityFootprints';
import { worldMapSize } from '../world/gen/tiles';
import { isCampRoamer } from '../world/sim/camps';
import { getNationRule } from '../world/sim/nationTable';
import type { World } from '../world/sim/worldLoop';
import type { MapPoint, WorldEntity } from '../world/types';

/* What must hold at any moment, whatever happens in the world. Each breach in a line of words. */

const theBand = 'the band';

type Check = (world: World, before: World) => string[];

/**
 * The upper edge itself is outside. NaN fails both comparisons, so a broken coordinate is reported
 * too.
 */
const isOnMap = (...values: number[]): boolean => values.every((value) => value >= 0 && value < worldMapSize);

const everybodyIsOnTheMap: Check = ({ entities, party }) =>
  [...entities, { ...party, id: theBand }].flatMap(({ id, x, y }) =>
    isOnMap(x, y) ? [] : [`${id} is off the map at ${x}, ${y}`],
  );

/**
 * Entities and camps share one space of ids. An id that occurs three times gives two lines, one
 * for each repeat.
 */
const idsAreUnique: Check = ({ entities, camps }) => {
  const ids = [...entities, ...camps].map(({ id }) => id);
  return new Set(ids).size === ids.length
    ? []
    : ids.filter((id, index) => ids.indexOf(id) !== index).map((id) => `${id} is there twice`);
};

/**
 * Written as a negated `>=` so that NaN is caught as well; `< 0` would let it pass.
 */
const noStoreIsNegative: Check = ({ party }) =>
  (['gold', 'food', 'medicine', 'repairSupplies', 'reputation'] as const)
    .filter((store) => !(party[store] >= 0))
    .map((store) => `${store} is ${party[store]}`);

/**
 * An equal day is allowed, as time may stand still for a step.
 */
const timeGoesOn: Check = ({ party }, before) =>
  party.day >= before.party.day ? [] : [`day ${party.day} comes after ${before.party.day}`];

/**
 * `currentAlive` must equal the camp's people on the map without its guard. The guard is counted
 * apart: exactly one, or none for a boss, destroyed or NEUTRAL camp.
 */
const campsKnowTheirPeople: Check = ({ entities, camps }) =>
  camps.flatMap(({ id, currentAlive, isBoss, destroyed, faction }) => {
    const out = entities.filter((entity) => entity.campId === id && !entity.isCampGuard).length;
    const guards = entities.filter((entity) => entity.campId === id && entity.isCampGuard).length;
    const wanted = isBoss || destroyed || faction === 'NEUTRAL' ? 0 : 1;
    return [
      ...(out === currentAlive ? [] : [`${id} counts ${currentAlive} people, ${out} are out`]),
      ...(guards === wanted ? [] : [`${id} has ${guards} guards`]),
    ];
  });

const roadsAreNotCrowded: Check = ({ entities }) => {
  const roamers = entities.filter(isCampRoamer).length;
  return roamers <= getNationRule('world_max_roamers') ? [] : [`${roamers} roamers are out`];
};

/** No party moves farther in one step than its speed allows. One tile more is for caravans, which jump onto a near corner of their route. */
const nobodyIsTooFast: Check = ({ entities }, before) => {
  const old = new Map(before.entities.map((entity) => [entity.id, entity]));
  // Speed 2 allows 2 × 1.5 × 0.3 + 1 = 1.9 tiles. Without a speed the limit is 1. The limit is for
  // one step, so the two worlds must not lie further apart.
  const farthest = ({ speed = 0 }: WorldEntity): number => speed * 1.5 * 0.3 + 1;
  return entities.flatMap((entity) => {
    const from = old.get(entity.id);
    // Whoever is new in this step has no earlier place and counts as not having moved.
    const distance = from ? Math.hypot(entity.x - from.x, entity.y - from.y) : 0;
    return distance <= farthest(entity) ? [] : [`${entity.id} (${entity.name}) flew ${distance.toFixed(2)} tiles`];
  });
};

/** Into cities only by the gate. */
const wallsHold: Check = ({ entities, cities, party }, before) => {
  const layouts = getCityLayouts(cities);
  const old = new Map<string, MapPoint>([...before.entities, { ...before.party, id: theBand }].map((one) => [one.id, one]));
  return [...entities, { ...party, id: theBand }].flatMap((one) => {
    const from = old.get(one.id);
    // Only crossing from outside to inside counts; leaving, moving about within and appearing
    // inside do not.
    const entered = from && layouts.find(({ bounds }) => isPointInBounds(bounds, one) && !isPointInBounds(bounds, from));
    // Judged by where the step began: less than 0.6 from the gate's x, and at a greater y than the
    // city. With the gate at x 10, a start at 10.5 passes and one at 10.7 doesn't.
    const isByGate = entered && Math.abs(from!.x - entered.gate.x) < 0.6 && from!.y > entered.city.y;
    return !entered || isByGate ? [] : [`${one.id} went through the wall of ${entered.city.name}`];
  });
};

const crisesAreInBounds: Check = ({ party: { crisisManager } }) => {
  const { mandateOfHeaven: mandate, activeCrisis } = crisisManager;
  // Reaching the duration is already a breach: a crisis of 5 days must be gone once 5 have
  // elapsed.
  const isOverdue = activeCrisis ? activeCrisis.daysElapsed >= activeCrisis.duration : false;
  return [
    ...(mandate >= 0 && mandate <= 100 ? [] : [`the mandate is ${mandate}`]),
    ...(isOverdue ? ['a crisis never ends'] : []),
  ];
};

const contractsCanBeDone: Check = ({ party: { activeQuest: quest }, entities, timeScale }) => {
  const needsTarget = quest && !quest.isCompleted && (quest.type === 'HUNT' || quest.type === 'SIEGE');
  // While `timeScale` is 0 a missing target is tolerated.
  if (!needsTarget || timeScale === 0 || entities.some(({ id }) => id === quest.targetEntityId)) return [];
  return [`nobody to fight for 「${quest.title}」`];
};

const checks: readonly Check[] = [
  everybodyIsOnTheMap,
  idsAreUnique,
  noStoreIsNegative,
  timeGoesOn,
  campsKnowTheirPeople,
  roadsAreNotCrowded,
  nobodyIsTooFast,
  wallsHold,
  crisesAreInBounds,
  contractsCanBeDone,
];

/**
 * The order of the list is the order of the lines. A new rule takes effect once it is added there.
 */
export const findBreaches = (world: World, before: World): string[] => checks.flatMap((check) => check(world, before));
