/*
 * Decides by chance whether enemies wait for an escorted caravan, and builds their records. The
 * number and the odds depend on the quest's difficulty, and names come from the biome of the city
 * where the way begins. Each ambusher gets a point along the way, is set off to one side of it and
 * is then moved clear of towns. The result is a plain list, empty when there is no ambush; adding
 * it to the map is left to the caller.
 */
import { getCampaignConfig as config } from '../../data/campaignConfig';
import { createId } from '../../data/ids';
import { clamp } from '../../data/numbers';
import { pickWeighted, type RandomSource } from '../../data/random';
import { resolveQuestTargetKind } from '../campaign/questTargets';
import { raiderNamesByBiome } from '../campaign/tables';
import type { City, MapPoint, Quest, WorldEntity } from '../types';
import { clampWorldCoord, distanceBetween, standingAt } from './places';
import { clearOfTowns } from './towns';

/* Enemies who may wait beside the road for a caravan that the band escorts. */

export function randomEnemyNameForBiome(biome: string, rng: RandomSource = Math.random): string {
  // A biome without raiders of its own draws from the whole table.
  const local = raiderNamesByBiome.filter((raider) => raider.biome === biome);
  const raiders = local.length > 0 ? local : raiderNamesByBiome;
  return pickWeighted(raiders, ({ weight }) => weight, rng)?.enemyName ?? '响马';
}

/**
 * With an empty `route` the way runs straight from `from` to `to`. Otherwise it ends at the last
 * corner of `route`, and `to` isn't used.
 */
interface Way {
  readonly route: readonly MapPoint[];
  readonly from: City;
  readonly to: City;
}

/**
 * Keeps the direction from dividing by zero when the point lies on its corner. Both parts of the
 * direction are then 0, and the ambusher stays on the road without an offset.
 */
const leastLength = 0.001;

/** The point at which this share of the way is done, and the corner before it. */
function walkWay({ route, from, to }: Way, progress: number): { readonly start: MapPoint; readonly point: MapPoint } {
  const corners: readonly MapPoint[] = [from, ...(route.length > 0 ? route : [to])];
  const lengths = corners.slice(1).map((corner, index) => distanceBetween(corners[index]!, corner));
  // The distance still to walk. With corners (0,0), (4,0), (4,6) and progress 0.7 it starts at 7;
  // the first stretch uses up 4, and the remaining 3 of 6 give the point (4,3) with (4,0) as its
  // start.
  let rest = lengths.reduce((sum, length) => sum + length, 0) * progress;
  for (const [index, length] of lengths.entries()) {
    const [start, end] = [corners[index]!, corners[index + 1]!];
    // Two corners on the same spot would otherwise give 0 / 0.
    const share = length > 0 ? rest / length : 0;
    if (rest <= length)
      return { start, point: { x: start.x + (end.x - start.x) * share, y: start.y + (end.y - start.y) * share } };
    rest -= length;
  }
  // Reached only if rounding leaves a tiny rest after the last stretch.
  const end = corners.at(-1)!;
  return { start: end, point: end };
}

/** The place of one ambusher, by turns left and right of the road. Each has a stretch of the road of his own. */
export function escortAmbushPosition(way: Way, index: number, count: number, rng: RandomSource): MapPoint {
  const bounds = [config('escortAmbushRouteProgressMin', 0.35), config('escortAmbushRouteProgressMax', 0.75)];
  // Sorting lets the two bounds be set in either order.
  const [first, last] = bounds.map((share) => clamp(share, 0, 1)).sort((a, b) => a - b) as [number, number];
  // With bounds 0.35 and 0.75 and two ambushers a stretch is 0.2: the first stands between 0.35
  // and 0.55, the second between 0.55 and 0.75.
  const stretch = (last - first) / Math.max(1, count);
  const progress = clamp(first + stretch * index + rng() * Math.max(0.01, stretch), 0, 1);
  const { start, point } = walkWay(way, progress);
  const length = Math.max(leastLength, distanceBetween(start, point));
  const [dx, dy] = [(point.x - start.x) / length, (point.y - start.y) / length];
  const forward = config('escortAmbushSpawnForwardOffset', 1.8);
  // Even indexes stand on one side and odd ones on the other. On a road along +x the defaults
  // shift index 0 by (1.8, 2.5) and index 1 by (1.8, -2.5).
  const aside = config('escortAmbushSpawnSideOffset', 2.5) * (index % 2 === 0 ? 1 : -1);
  return {
    x: clampWorldCoord(point.x + dx * forward - dy * aside),
    y: clampWorldCoord(point.y + dy * forward + dx * aside),
  };
}

export function spawnEscortAmbushes(quest: Quest, way: Way, cities: readonly City[], rng: RandomSource): WorldEntity[] {
  // Used only to choose settings: difficulty 5 reads those of level 3, while strength and
  // territory below grow with the full 5.
  const level = clamp(Math.floor(quest.difficulty || 1), 1, 3);
  // Looks for the setting of the level first, then for the common default, then takes `usual`.
  const forLevel = (name: string, usual: number): number =>
    config(`escortAmbush${name}Difficulty${level}`, config(`escortAmbush${name}Default`, usual));
  // The chance is 0 unless a setting raises it, so no ambush happens without one.
  if (config('escortAmbushEnabled', 1) <= 0 || rng() >= clamp(forLevel('Chance', 0), 0, 1)) return [];
  const count = clamp(Math.round(forLevel('Count', 1)), 0, config('escortAmbushMaxCount', 3));
  return Array.from({ length: count }, (_, index) => {
    const name = randomEnemyNameForBiome(way.from.biome, rng);
    const { entityType, forcedVariantId } = resolveQuestTargetKind(name);
    const place = clearOfTowns(escortAmbushPosition(way, index, count, rng), cities);
    // `banditMind` leaves a party in the state AMBUSH where it is until the band or a trader comes
    // within its alert radius.
    return {
      id: createId(`escort-ambush-${quest.id}`, { rng }),
      name,
      type: entityType,
      faction: 'HOSTILE',
      ...standingAt(place),
      speed: config('escortAmbushSpeed', 1.35),
      aiState: 'AMBUSH',
      worldAIType: 'BANDIT',
      alertRadius: config('escortAmbushAlertRadius', 10),
      chaseRadius: config('escortAmbushChaseRadius', 14),
      territoryRadius: 4 + quest.difficulty,
      strength: config('escortAmbushStrength', 4) + quest.difficulty,
      forcedVariantId,
      wanderCooldown: 0,
    };
  });
}
