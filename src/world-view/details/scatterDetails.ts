/*
 * Decides which things stand on a chunk of land, using only the field, the world seed and the
 * rules. Each rule has its own lattice over the whole map; `generateDetailChunk` walks the cells
 * that touch the chunk, finds one point in each and passes it to `placeDetail`, which refuses it
 * or gives it its looks. Random values are hashed from cell, rule and salt instead of drawn in
 * sequence, so chunks can be generated in any order, alone or again, with the same result.
 */
import { lerp, smoothstep } from '../../data/numbers';
import { stringHash31 } from '../../data/random';
import type { WorldTile } from '../../world/types';
import { worldMapSurfaceSettings as settings } from '../surface/surfaceSettings';
import { latticeNoise, valueNoise } from '../../data/noise';
import { isForestTile, isMountainTile, type WorldDetailField } from './detailField';
import type { DetailZone, WorldDetailRule } from './detailRules';

/** One thing on the land. */
export interface DetailPlacement {
  /**
   * The whole rule goes along, because drawing still needs its layer, order, anchor and footprint.
   */
  readonly rule: WorldDetailRule;
  readonly path: string;
  /** Where it stands, in tile corners. */
  readonly x: number;
  readonly y: number;
  /** Its width in tiles. */
  readonly size: number;
  /**
   * Before the fade for small tiles, which the layer multiplies in when it draws.
   */
  readonly alpha: number;
  /** In radians. */
  readonly angle: number;
  readonly flipped: boolean;
}

/** Each random choice has a number of its own, so that none depends on another. */
const salts = { x: 101, y: 103, density: 107, cluster: 109, size: 113, picture: 127, alpha: 131, angle: 137, mirror: 139 };

type Spot = { readonly field: WorldDetailField; readonly x: number; readonly y: number; readonly tile: WorldTile };
type ZoneTest = (spot: Spot, rule: WorldDetailRule, ground: string) => boolean;

const openTypes = new Set(['PLAINS', 'SNOW', 'DESERT', 'SWAMP']);
/**
 * The position may be fractional: neighbours are found by whole steps from it, so the answer is
 * the same all over a tile.
 */
const isCore = ({ field, x, y }: Spot): boolean => field.mountainNeighbors(x, y) >= settings.mountainCoreMinNeighbors;
const anywhere: ZoneTest = () => true;

const isInZone: Readonly<Record<DetailZone, ZoneTest>> = {
  ANY: anywhere,
  // `keepsToRoads` checks the distance
  ROAD_EDGE: anywhere,
  RUINS: ({ tile }) => tile.type === 'RUINS',
  // A swamp with forest on it is in `openTypes` too, hence the second check.
  OPEN: ({ tile }) => openTypes.has(tile.type) && !isForestTile(tile),
  FOREST: ({ tile }) => isForestTile(tile),
  // Lies wholly outside the woods. With a radius of 1 and forest from column 24 on, x = 23.2 is in
  // the zone and x = 22.8 is not.
  FOREST_EDGE: ({ field, x, y, tile }, { zoneRadiusTiles }) =>
    !isForestTile(tile) && field.near(x, y, zoneRadiusTiles, isForestTile),
  // Works from both sides: on swamp ground it looks for any other ground, elsewhere for swamp.
  WET_EDGE: ({ field, x, y }, { zoneRadiusTiles }, ground) =>
    field.near(x, y, zoneRadiusTiles, (_, other) => (other === 'SWAMP') !== (ground === 'SWAMP')),
  MOUNTAIN_CORE: (spot) => isMountainTile(spot.tile) && isCore(spot),
  MOUNTAIN_FRINGE: (spot) => isMountainTile(spot.tile) && !isCore(spot),
};

const isCity = ({ type }: WorldTile): boolean => type === 'CITY';
const isSite = ({ type }: WorldTile): boolean => type === 'CITY' || type === 'RUINS';

/** Nothing grows on roads; what belongs to their edge grows nowhere else. */
function keepsToRoads(field: WorldDetailField, rule: WorldDetailRule, x: number, y: number, size: number): boolean {
  const { roadClearanceTiles, footprintRatio, zone, zoneRadiusTiles } = rule;
  // Road distance is measured to the middle line, so half the road's width has to be added.
  const clearance = settings.roadWidthTiles / 2 + roadClearanceTiles + size * footprintRatio;
  // The search must reach as far as the larger limit, or a road that matters could be missed and
  // taken for Infinity.
  const distance = field.roadDistance(x, y, Math.max(clearance, zoneRadiusTiles));
  return distance >= clearance && (zone !== 'ROAD_EDGE' || distance <= zoneRadiusTiles);
}

/** The thing at a point of the rule's lattice, if there is one: the cheap questions first, since most points fail them. */
function placeDetail(
  field: WorldDetailField,
  rule: WorldDetailRule,
  x: number,
  y: number,
  ruleSeed: number,
  roll: (salt: number) => number,
): DetailPlacement | undefined {
  const tile = field.tile(x, y);
  const ground = field.ground(x, y);
  const isRuinRule = rule.zone === 'RUINS';
  // Cities refuse every rule, even those for ANY zone, and a ruin's tile takes nothing but ruin
  // rules.
  if (!tile || !rule.grounds.includes(ground) || isCity(tile) || (tile.type === 'RUINS' && !isRuinRule)) return undefined;

  const chance = roll(salts.density);
  // The cluster can only lower the limit, so this spares the noise for points that fail anyway.
  // With density 0.6 and floor 0.2, the limit runs from 0.12 between clusters to 0.6 in the middle
  // of one: a chance of 0.3 passes here but fails below where the cluster value is 0.
  if (chance > rule.density) return undefined;
  const cluster = valueNoise(x / rule.clusterScaleTiles, y / rule.clusterScaleTiles, ruleSeed ^ salts.cluster);
  if (chance > rule.density * lerp(rule.clusterFloor, 1, smoothstep(cluster))) return undefined;

  if (!isInZone[rule.zone as DetailZone]({ field, x, y, tile }, rule, ground)) return undefined;
  const size = lerp(rule.sizeMinTiles, rule.sizeMaxTiles, roll(salts.size));
  // A ruin rule must overlook ruins, because its own tile is one at distance 0 and would rule it
  // out.
  if (field.near(x, y, rule.siteClearanceTiles, isRuinRule ? isCity : isSite)) return undefined;
  if (!keepsToRoads(field, rule, x, y, size)) return undefined;
  // With three pictures, a roll of 0.7 takes the one at index 2. With `rotationDeg` 30, a roll of
  // 0.75 gives a turn of 15 degrees, and one below 0.5 turns the other way.
  return {
    rule,
    path: rule.assetPaths[Math.floor(roll(salts.picture) * rule.assetPaths.length)]!,
    x,
    y,
    size,
    alpha: lerp(rule.alphaMin, rule.alphaMax, roll(salts.alpha)),
    angle: ((roll(salts.angle) * 2 - 1) * rule.rotationDeg * Math.PI) / 180,
    flipped: roll(salts.mirror) < 0.5,
  };
}

/** A square piece of the land, always with the same things on it; each thing belongs to one piece alone. */
export function generateDetailChunk(
  field: WorldDetailField,
  worldSeed: number,
  column: number,
  row: number,
  rules: readonly WorldDetailRule[],
): DetailPlacement[] {
  const { detailChunkTiles } = settings;
  const [startX, startY] = [column * detailChunkTiles, row * detailChunkTiles];
  const [endX, endY] = [startX, startY].map((start) => Math.min(field.mapSize, start + detailChunkTiles)) as [number, number];
  const placements: DetailPlacement[] = [];
  for (const rule of rules) {
    const { spacingTiles, spacingYTiles, anchorMode } = rule;
    // Comes from the rule's id and not its place in the list, so leaving out other rules, as for
    // small tiles, moves nothing. A new id scatters the rule's things anew.
    const ruleSeed = worldSeed ^ stringHash31(rule.id);
    // Cells are counted from the map's corner, not the chunk's, so neighbouring chunks agree on
    // them. With spacing 3, a chunk from 8 to 16 walks cells 2 to 5, and cell 2, from 6 to 9, is
    // walked by the chunk before it too.
    for (let j = Math.floor(startY / spacingYTiles); j < Math.ceil(endY / spacingYTiles); j++) {
      for (let i = Math.floor(startX / spacingTiles); i < Math.ceil(endX / spacingTiles); i++) {
        const roll = (salt: number): number => latticeNoise(i, j, ruleSeed ^ salt);
        const isCentred = anchorMode === 'TILE_CENTER';
        const x = (i + (isCentred ? 0.5 : roll(salts.x))) * spacingTiles;
        const y = (j + (isCentred ? 0.5 : roll(salts.y))) * spacingYTiles;
        // A cell on the border gives both chunks the same point, and this leaves it to just one of
        // them. The end is excluded because it is the next chunk's start.
        if (x < startX || x >= endX || y < startY || y >= endY) continue;
        const placement = placeDetail(field, rule, x, y, ruleSeed, roll);
        if (placement) placements.push(placement);
      }
    }
  }
  return placements;
}
