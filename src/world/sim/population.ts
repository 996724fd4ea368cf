/*
 * Places the camps of a new world and fills the map with parties. The camps from
 * generateWorldCamps go into generateInitialEntities, which gives back copies of them with their
 * counts, next to the parties. City parties have ids such as `army-2` or `trader-2`, whose number
 * is the place of the home city in the list. Because cityPartyIds lists the same ids at the start
 * and later, replaceLostParty can see which are gone and raise them again through raiseCityParty.
 * This holds only while the order of the cities stays the same.
 */
import { bossCampDefinitions } from '../../data/bossCamps';
import { pickWithRng, type RandomSource } from '../../data/random';
import type { Camp, City, MapPoint, WorldEntity, WorldTile } from '../types';
import { pickCampPosition } from './campPlacement';
import { campTemplates, spawnCampBossGuard, spawnCampRoamer, syncCampGuards, watchedDistance } from './camps';
import { assignWorldRaidProfile, findNation, getNationRule as rule, nationDisplayName } from './nations';
import { clampToTiles, distanceBetween, randomBetween, standingAt } from './places';
import { findRoadRoute, ringPatrolPoints } from './roadRoute';

/* The camps and parties of a new world, and the replacement of lost patrols and caravans. */

export function generateWorldCamps(
  tiles: readonly WorldTile[],
  cities: readonly City[],
  rng: RandomSource = Math.random,
): Camp[] {
  // The copy number ends the camp's id, which keeps camps of one template apart: two copies of
  // template 3 end in `-3-0` and `-3-1`.
  const copies = Array.from({ length: rule('camp_copies') }, (_, copy) => copy);
  // Goes copy by copy and, within a copy, template by template. The places are picked with one
  // shared `rng`, so another order would give another map for the same seed.
  const ordinary = copies.flatMap((copy) =>
    campTemplates.map(({ region, entityType, faction, ...template }, templateIndex): Camp => ({
      id: `camp-${region.toLowerCase()}-${templateIndex}-${copy}`,
      templateIndex,
      ...pickCampPosition(tiles, cities, [template.yRangeMin, template.yRangeMax], template.preferredTerrain, rng),
      region,
      entityType,
      faction,
      maxAlive: rule('camp_max_roamers'),
      currentAlive: 0,
      spawnCooldown: template.spawnCooldown * rule('camp_spawn_cooldown_multiplier'),
      lastSpawnDay: 0,
      namePool: template.namePool,
      destroyed: false,
    })),
  );
  // These camps get no `templateIndex`, so code that needs a template must first check `isBoss`. A
  // negative cooldown is raised to 0.
  const bossCamps = bossCampDefinitions.map((boss): Camp => ({
    id: boss.id,
    ...pickCampPosition(tiles, cities, [boss.yRangeMin, boss.yRangeMax], boss.preferredTerrain, rng),
    region: boss.region as Camp['region'],
    entityType: 'BANDIT',
    faction: 'HOSTILE',
    maxAlive: 1,
    currentAlive: 0,
    spawnCooldown: Math.max(0, boss.spawnCooldown),
    lastSpawnDay: 0,
    namePool: [boss.name],
    destroyed: false,
    isBoss: true,
    bossName: boss.bossName,
    uniqueLootIds: boss.uniqueLootIds,
    bossCompositionKey: boss.bossCompositionKey,
    cleared: false,
    clearRewardClaimed: false,
  }));
  return [...ordinary, ...bossCamps];
}

export interface Population {
  readonly camps: readonly Camp[];
  readonly entities: readonly WorldEntity[];
}

/** Also counts, in each camp, the parties that it has sent out. */
export function generateInitialEntities(
  cities: readonly City[],
  tiles: readonly WorldTile[],
  camps: readonly Camp[],
  rng: RandomSource = Math.random,
): Population {
  // The boss check must come first: without a `templateIndex` a boss camp would fall through to
  // the lookup below and get no party.
  const peopleOf = (camp: Camp): WorldEntity[] => {
    if (camp.isBoss) return [spawnCampBossGuard(camp, rng)];
    // Index -1 finds nothing, so a camp without a known template gets a count of 0 and `template!`
    // is never reached without a template.
    const template = campTemplates[camp.templateIndex ?? -1];
    // The camp's own limit wins over the rule: with 3 initial roamers and a `maxAlive` of 2, two
    // are sent out.
    const count = template ? Math.min(rule('camp_initial_roamers'), camp.maxAlive ?? 1) : 0;
    return Array.from({ length: count }, () => spawnCampRoamer(camp, template!, { tiles, cities }, rng));
  };
  const people = camps.map(peopleOf);
  // Relies on `people` having the same order as `camps`. The count covers the parties made just
  // above, as syncCampGuards runs later.
  const populated = camps.map((camp, index) => ({ ...camp, currentAlive: people[index]!.length }));
  const entities = [...people.flat(), ...cityParties(cities, tiles, rng)].map(assignWorldRaidProfile);
  return { camps: populated, entities: syncCampGuards(entities, populated) };
}

/** A patrol for each capital and a caravan for every city. */
const cityParties = (cities: readonly City[], tiles: readonly WorldTile[], rng: RandomSource): WorldEntity[] =>
  cityPartyIds(cities).map(({ id, index }) => raiseCityParty(id, index, cities, tiles, rng));

/**
 * With 10 cities this gives 7 patrols and 10 caravans, with 3 cities 3 of each. A lone city gets
 * no caravan, since its next city would be itself.
 */
const cityPartyIds = (cities: readonly City[]): { readonly id: string; readonly index: number }[] => [
  ...cities.slice(0, capitalCount).map((_, index) => ({ id: `army-${index}`, index })),
  ...(cities.length > 1 ? cities : []).map((_, index) => ({ id: `trader-${index}`, index })),
];

/**
 * The start of the id decides the kind of party. Caravans go to the next city in the list and the
 * last one wraps round: of 10 cities, index 9 leads to (9 + 1) % 10 = 0.
 */
const raiseCityParty = (
  id: string,
  index: number,
  cities: readonly City[],
  tiles: readonly WorldTile[],
  rng: RandomSource,
): WorldEntity =>
  id.startsWith('army')
    ? raiseArmy(id, cities[index]!, rng)
    : raiseCaravan(id, cities[index]!, cities[(index + 1) % cities.length]!, tiles, rng);

/** Each day one lost patrol or caravan is replaced, out of the band's sight. Otherwise the roads would be empty within a year. */
export function replaceLostParty(
  entities: readonly WorldEntity[],
  cities: readonly City[],
  tiles: readonly WorldTile[],
  party: MapPoint,
  rng: RandomSource,
): readonly WorldEntity[] {
  const present = new Set(entities.map(({ id }) => id));
  // Measured from the home city, where the new party will appear, not from where the old one was
  // lost. A city at exactly `watchedDistance` is far enough.
  const isLost = ({ id, index }: { readonly id: string; readonly index: number }): boolean =>
    !present.has(id) && distanceBetween(cities[index]!, party) >= watchedDistance;
  const lost = pickWithRng(cityPartyIds(cities).filter(isLost), rng);
  // When no party is picked, the very same array is returned instead of a copy.
  return lost ? [...entities, assignWorldRaidProfile(raiseCityParty(lost.id, lost.index, cities, tiles, rng))] : entities;
}

/** The capitals come first in the list of cities. */
const capitalCount = 7;

/**
 * The order of the spreads matters: standingAt sets position and home to the city, then
 * clampToTiles replaces only `x` and `y`. The patrol so starts up to 5 tiles off on each axis
 * while its home stays the city. Its strength is 5, 6 or 7.
 */
const raiseArmy = (id: string, city: City, rng: RandomSource): WorldEntity => ({
  id,
  name: `${nationDisplayName(city.faction)}巡防军`,
  nationId: findNation(city.faction)?.id,
  type: 'ARMY',
  faction: 'NEUTRAL',
  ...standingAt(city),
  ...clampToTiles({ x: city.x + randomBetween(-5, 5, rng), y: city.y + randomBetween(-5, 5, rng) }, 1),
  speed: randomBetween(0.6, 0.8, rng),
  aiState: 'PATROL',
  worldAIType: 'ARMY',
  alertRadius: 6,
  chaseRadius: 12,
  linkedCityId: city.id,
  strength: 5 + Math.floor(rng() * 3),
  patrolPoints: ringPatrolPoints(city.x, city.y, 6, 4),
  patrolIndex: 0,
});

/**
 * The target must follow standingAt, which sets it to null. The route ends exactly at the next
 * city, and is that single point when findRoadRoute finds no road or too long a one.
 */
const raiseCaravan = (id: string, city: City, next: City, tiles: readonly WorldTile[], rng: RandomSource): WorldEntity => ({
  id,
  name: '商队',
  nationId: findNation(city.faction)?.id,
  type: 'TRADER',
  faction: 'NEUTRAL',
  ...standingAt(city),
  targetX: next.x,
  targetY: next.y,
  speed: 0.5,
  aiState: 'TRAVEL',
  worldAIType: 'TRADER',
  alertRadius: 5,
  chaseRadius: 8,
  linkedCityId: city.id,
  destinationCityId: next.id,
  escortRoute: findRoadRoute(city.x, city.y, next.x, next.y, tiles),
  escortRouteIndex: 0,
  wanderCooldown: randomBetween(5, 10, rng),
});
