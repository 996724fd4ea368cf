import type { RandomSource } from '../../../data/random';
import type { City, MapPoint, Party, WorldEntity, WorldTile } from '../../types';
import { entitiesWithinRadius, type EntityGrid } from '../entityGrid';
import { distanceBetween, findNearest, homeOf, randomPointAround, clampToTiles } from '../places';

/** What a party on the map knows of the world, for one moment. */
export interface Surroundings {
  readonly party: Party;
  readonly tiles: readonly WorldTile[];
  readonly cities: readonly City[];
  readonly others: EntityGrid;
  /** How much world time the moment takes. */
  readonly seconds: number;
  readonly rng: RandomSource;
}

/** A mind makes up its party's mind: a state and a place to go. It moves nobody. */
export type Mind = (entity: WorldEntity, around: Surroundings) => WorldEntity;

export const headFor = (
  entity: WorldEntity,
  aiState: string,
  target: MapPoint | null,
  change: Partial<WorldEntity> = {},
): WorldEntity => ({ ...entity, aiState, targetX: target?.x ?? null, targetY: target?.y ?? null, ...change });

export const pointOf = ({ x, y }: MapPoint): MapPoint => ({ x, y });

export const alertOf = ({ alertRadius = 0 }: WorldEntity): number => alertRadius;
export const chaseOf = ({ chaseRadius = 0 }: WorldEntity): number => chaseRadius;

const leastSight = 8;

const sightOf = ({ alertRadius = 0, chaseRadius = 0, territoryRadius = 0 }: WorldEntity): number =>
  Math.max(leastSight, alertRadius, chaseRadius, territoryRadius) + 1;

/** Whoever is near; and whom it is after, however far. */
export function neighboursOf(entity: WorldEntity, { others }: Surroundings): readonly WorldEntity[] {
  const near = entitiesWithinRadius(others, entity, sightOf(entity)).filter(({ id }) => id !== entity.id);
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

/** Around its patrol points in turn: once near one, on to the next. */
export function walkPatrol(entity: WorldEntity, points: readonly MapPoint[], reach: number): WorldEntity {
  const index = (entity.patrolIndex ?? 0) % points.length;
  const patrolIndex = distanceBetween(entity, points[index]!) < reach ? (index + 1) % points.length : index;
  return headFor(entity, 'PATROL', points[patrolIndex]!, { patrolIndex });
}

/** Now and then it wanders off to somewhere else near its home. */
export function wander(
  entity: WorldEntity,
  around: Surroundings,
  radius: number,
  [min, max]: readonly [number, number],
): WorldEntity {
  const wanderCooldown = (entity.wanderCooldown ?? 0) - around.seconds;
  if (wanderCooldown > 0) return { ...entity, aiState: 'WANDER', wanderCooldown };
  const target = randomPointInDisc(homeOf(entity), radius, around);
  return headFor(entity, 'WANDER', target, { wanderCooldown: min + around.rng() * (max - min) });
}
