import { choice, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { worldMapSurfaceSettings } from '../surface/surfaceSettings';

/* What is scattered over the land, and where. Lengths are in tiles. */

const zones = [
  'ANY',
  'OPEN',
  'FOREST',
  'FOREST_EDGE',
  'WET_EDGE',
  'ROAD_EDGE',
  'MOUNTAIN_CORE',
  'MOUNTAIN_FRINGE',
  'RUINS',
] as const;
export type DetailZone = (typeof zones)[number];

const needed = () => number(Number.NaN);

const ruleSchema = {
  id: text(),
  /** Flat on the ground, under the roads; or standing, before and behind others. */
  layer: choice<'GROUND' | 'OBJECT' | ''>(['GROUND', 'OBJECT'], ''),
  grounds: list(),
  zone: choice<DetailZone | ''>(zones, ''),
  /** One of them is chosen for each thing. */
  assetPaths: list(),
  /** From one possible place to the next. */
  spacingTiles: needed(),
  spacingYTiles: needed(),
  /** The share of places that are taken in the middle of a cluster, and the part of it that is left between clusters. */
  density: needed(),
  clusterFloor: needed(),
  clusterScaleTiles: needed(),
  sizeMinTiles: needed(),
  sizeMaxTiles: needed(),
  alphaMin: needed(),
  alphaMax: needed(),
  /** The greatest turn, either way. */
  rotationDeg: needed(),
  /** The point of the picture that stands on the ground, as a share of its height. */
  anchorY: needed(),
  /** Drawn only while tiles are larger than this on the screen. */
  minTilePx: needed(),
  roadClearanceTiles: needed(),
  /** To cities and ruins. */
  siteClearanceTiles: needed(),
  /** How far from the forest, the water or the road an edge zone reaches. */
  zoneRadiusTiles: needed(),
  /** GROUND rules are drawn in this order, the lowest first. */
  order: needed(),
  /** The share of its width that stands on the ground. */
  footprintRatio: number(worldMapSurfaceSettings.detailFootprintRatio),
  anchorMode: choice<'SCATTER' | 'TILE_CENTER'>(['TILE_CENTER'], 'SCATTER'),
};

export type WorldDetailRule = RecordOf<typeof ruleSchema>;
type Column = keyof WorldDetailRule;

const checks: readonly (readonly [columns: readonly Column[], isSound: (value: number) => boolean])[] = [
  [['spacingTiles', 'spacingYTiles', 'clusterScaleTiles', 'sizeMinTiles', 'sizeMaxTiles'], (value) => value > 0],
  [['density', 'clusterFloor', 'alphaMin', 'alphaMax', 'anchorY', 'footprintRatio'], (value) => value >= 0 && value <= 1],
  [['rotationDeg', 'minTilePx', 'roadClearanceTiles', 'siteClearanceTiles', 'zoneRadiusTiles', 'order'], (value) => value >= 0],
];

export function requireSoundRule(rule: WorldDetailRule): WorldDetailRule {
  for (const [columns, isSound] of checks) {
    const wrong = columns.find((column) => !isSound(rule[column] as number));
    if (wrong) throw new Error(`world_map_details.csv: invalid ${rule.id}.${wrong}`);
  }
  const { id, layer, zone, anchorMode, spacingTiles, spacingYTiles, sizeMinTiles, sizeMaxTiles, alphaMin, alphaMax } = rule;
  const isOffCentre = anchorMode === 'TILE_CENTER' && (spacingTiles !== 1 || spacingYTiles !== 1);
  if (!id || !layer || !zone || isOffCentre || sizeMaxTiles < sizeMinTiles || alphaMax < alphaMin)
    throw new Error('Invalid world detail rule');
  return rule;
}

export const worldDetailRules: readonly WorldDetailRule[] = readTable('world_map_details', ruleSchema).map((rule) =>
  requireSoundRule({ ...rule, spacingYTiles: Number.isNaN(rule.spacingYTiles) ? rule.spacingTiles : rule.spacingYTiles }),
);
