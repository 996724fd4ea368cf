import type { RandomSource } from '../../../data/random';
import type { City, MapPoint, Party, WorldEntity, WorldTile } from '../../types';
import { worldCampConfig } from '../camping';
import { entitiesWithinRadius, type EntityGrid } from '../entityGrid';
import { distanceBetween, findNearest, homeOf, randomPointAround, clampToTiles } from '../places';
import { leadsPastTown } from '../towns';

/** What a party needs to know of the world to decide what it does for one moment. */
export interface Surroundings {
  readonly party: Party;
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly others: EntityGrid;
  readonly isBandEncamped: boolean;
  /** How much world time the moment takes. */
  readonly seconds: number;
  readonly rng: RandomSource;
}

/** Decides what a party does next: its `aiState` and its target. It doesn't move the party. */
export type Mind = (entity: WorldEntity, around: Surroundings) => WorldEntity;

/** Returns the same record when nothing changes. */
export function headFor(
  entity: WorldEntity,
  aiState: string,
  target: MapPoint | null,
  change: Partial<WorldEntity> = {},
): WorldEntity {
  const [targetX, targetY] = [target?.x ?? null, target?.y ?? null];
  const isSameWay = entity.aiState === aiState && entity.targetX === targetX && entity.targetY === targetY;
  const fields = Object.keys(change) as (keyof WorldEntity)[];
  if (isSameWay && fields.every((field) => entity[field] === change[field])) return entity;
  return { ...entity, aiState, targetX, targetY, ...change };
}

export const pointOf = ({ x, y }: MapPoint): MapPoint => ({ x, y });

/** Enemies notice and follow a band in camp from farther away. */
const detectionFactor = ({ faction }: WorldEntity, { isBandEncamped }: Surroundings): number =>
  isBandEncamped && faction === 'HOSTILE' ? worldCampConfig.enemyDetectionMultiplier : 1;

export const alertOf = (entity: WorldEntity, around: Surroundings): number =>
  (entity.alertRadius ?? 0) * detectionFactor(entity, around);
export const chaseOf = (entity: WorldEntity, around: Surroundings): number =>
  (entity.chaseRadius ?? 0) * detectionFactor(entity, around);

const leastSight = 8;

const sightOf = (entity: WorldEntity, around: Surroundings): number =>
  Math.max(leastSight, alertOf(entity, around), chaseOf(entity, around), entity.territoryRadius ?? 0) + 1;

/** The parties near this one, and the one that it chases at any distance. */
export function neighboursOf(entity: WorldEntity, around: Surroundings): readonly WorldEntity[] {
  const { others } = around;
  const near = entitiesWithinRadius(others, entity, sightOf(entity, around)).filter(({ id }) => id !== entity.id);
  const quarry = others.byId.get(entity.targetEntityId ?? '');
  return quarry && !near.includes(quarry) ? [...near, quarry] : near;
}

export const nearestWithin = (entities: readonly WorldEntity[], from: MapPoint, radius: number): WorldEntity | undefined =>
  findNearest(
    entities.filter((entity) => distanceBetween(entity, from) <= radius),
    from,
  );

export const randomPointInDisc = (centre: MapPoint, radius: number, { rng }: Surroundings): MapPoint =>
  clampToTiles(randomPointAround(centre, 0, radius, rng));

/** A random place near its home, or the home itself if the way there would lead past a town. */
export function strollFrom(entity: WorldEntity, radius: number, around: Surroundings): MapPoint {
  const home = homeOf(entity);
  const place = randomPointInDisc(home, radius, around);
  return leadsPastTown(entity, place, around.cities) ? home : place;
}

/** Around its patrol points in turn: once near one, on to the next. */
export function walkPatrol(entity: WorldEntity, points: readonly MapPoint[], reach: number): WorldEntity {
  const index = (entity.patrolIndex ?? 0) % points.length;
  const patrolIndex = distanceBetween(entity, points[index]!) < reach ? (index + 1) % points.length : index;
  return headFor(entity, 'PATROL', points[patrolIndex]!, { patrolIndex });
}

/** Walks to a random place near its home, and to the next after a random time between `min` and `max` seconds. */
export function wander(
  entity: WorldEntity,
  around: Surroundings,
  radius: number,
  [min, max]: readonly [number, number],
): WorldEntity {
  const wanderCooldown = (entity.wanderCooldown ?? 0) - around.seconds;
  if (wanderCooldown > 0) return { ...entity, aiState: 'WANDER', wanderCooldown };
  const target = strollFrom(entity, radius, around);
  return headFor(entity, 'WANDER', target, { wanderCooldown: min + around.rng() * (max - min) });
}
