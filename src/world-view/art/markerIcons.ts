/*
 * Reads marker rules from a table, puts the highest priority first and picks the first one that
 * fits an entity, a camp, a tile or a bare target. A `MarkerIconSet` couples each rule with its
 * picture and groups them by target, and each search goes through one group. The icon found may
 * still lack its picture; `drawMarkerIcon` then draws nothing and returns false.
 */
import { clamp } from '../../data/numbers';
import { cell, choice, nonZero, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { Camp, WorldEntity, WorldTile } from '../../world/types';
import { actorSettings } from '../actors/actorSettings';
import type { ScreenPoint } from '../mapFrame';
import { ArtImages, type WorldArtImage } from './artImages';
import { tileHash } from './tileHash';

/* Which icon a party, camp or tile has on the map. The first rule that fits decides, whether its picture is there or not. */

const targets = ['PLAYER', 'PLAYER_CAMP', 'ENTITY', 'STRONGHOLD', 'TERRAIN', 'CAMP'] as const;
export type MarkerTarget = (typeof targets)[number];

/** `*` and an empty cell fit everything. */
const pattern = () => text('*');
/**
 * Anything but true or false becomes null, which `matchesMarkerFlag` takes as no demand at all.
 */
const optionalFlag = () =>
  cell((value) => {
    const word = String(value).toLowerCase();
    return word === 'true' ? true : word === 'false' ? false : null;
  });

const ruleSchema = {
  markerId: text(),
  target: choice<MarkerTarget | ''>(targets, ''),
  entityType: pattern(),
  faction: pattern(),
  terrainType: pattern(),
  campEntityType: pattern(),
  requiresBoss: optionalFlag(),
  requiresQuestTarget: optionalFlag(),
  assetPath: text(),
  /** In tiles. */
  iconScale: nonZero(0.8),
  /** It shows only while a tile has at least so many pixels. */
  minTileSize: number(),
  /** The share of tiles that have one. */
  density: number(1),
  priority: number(),
};

export type MarkerRule = RecordOf<typeof ruleSchema>;
export type MarkerIcon = WorldArtImage<MarkerRule>;

/**
 * `find` relies on this order. Equal priorities stay in the table's order, as sorting is stable.
 */
export const worldMarkerRules: readonly MarkerRule[] = readTable('world_marker_rules', ruleSchema, ['markerId', 'assetPath'])
  .filter(({ target }) => target !== '')
  .sort((a, b) => b.priority - a.priority);

export class MarkerIconSet extends ArtImages<MarkerRule> {
  readonly byTarget: ReadonlyMap<string, readonly MarkerIcon[]>;

  /**
   * Rules passed in must already be in order of priority, since nothing sorts them here.
   */
  constructor(rules = worldMarkerRules) {
    super(rules);
    // The groups hold the same objects as `all`, so a picture that arrives through `load` is seen
    // here too.
    this.byTarget = new Map(targets.map((target) => [target, this.all.filter(({ config }) => config.target === target)]));
  }
}

/**
 * A missing value counts as empty, so a rule that names a faction passes over an entity without
 * one.
 */
const matchesMarkerPattern = (wanted: string, value = ''): boolean => wanted === '*' || wanted === value;
/**
 * A missing flag counts as false: a rule that demands false fits it, one that demands true
 * doesn't.
 */
const matchesMarkerFlag = (wanted: boolean | null, value = false): boolean => wanted === null || wanted === value;

/**
 * A rule whose `minTileSize` isn't reached makes way for a later one: with priorities 5 and 1 and
 * least sizes 30 and 0, tiles of 20 pixels get the second.
 */
const find = (icons: MarkerIconSet, target: MarkerTarget, tileSize: number, fits: (rule: MarkerRule) => boolean = () => true) =>
  icons.byTarget.get(target)?.find(({ config }) => tileSize >= config.minTileSize && fits(config));

export const findMarkerIcon = (icons: MarkerIconSet, target: MarkerTarget, tileSize: number): MarkerIcon | undefined =>
  find(icons, target, tileSize);

export const findEntityMarkerIcon = (icons: MarkerIconSet, entity: WorldEntity, tileSize: number): MarkerIcon | undefined =>
  find(
    icons,
    'ENTITY',
    tileSize,
    (rule) =>
      matchesMarkerPattern(rule.entityType, entity.type) &&
      matchesMarkerPattern(rule.faction, entity.faction) &&
      matchesMarkerFlag(rule.requiresBoss, entity.isBossEntity) &&
      matchesMarkerFlag(rule.requiresQuestTarget, entity.isQuestTarget),
  );

const terrainSalt = 1873;

/**
 * Every rule meets the same hash for a tile, so densities don't add up. Rules for one terrain with
 * 0.2 and then 0.5 cover about half of the tiles, not 0.7: a hash of 0.3 fails the first and
 * passes the second.
 */
export const findTerrainMarkerIcon = (icons: MarkerIconSet, tile: WorldTile, tileSize: number): MarkerIcon | undefined =>
  find(
    icons,
    'TERRAIN',
    tileSize,
    ({ terrainType, density }) =>
      matchesMarkerPattern(terrainType, tile.type) && (density >= 1 || tileHash(tile.x, tile.y, terrainSalt) <= density),
  );

export const findCampMarkerIcon = (icons: MarkerIconSet, camp: Camp, tileSize: number): MarkerIcon | undefined =>
  find(
    icons,
    'CAMP',
    tileSize,
    (rule) => matchesMarkerPattern(rule.campEntityType, camp.entityType) && matchesMarkerFlag(rule.requiresBoss, camp.isBoss),
  );

/** In tiles; 0 stands for the default. */
export const clampMarkerIconScale = (scale = 0): number => clamp(scale || 0.8, 0.1, actorSettings.markerIconScaleMax);

/** Around its middle; true when there was something to draw. */
export function drawMarkerIcon(
  context: CanvasRenderingContext2D,
  icon: MarkerIcon | undefined,
  { x, y }: ScreenPoint,
  tileSize: number,
  alpha = 1,
): boolean {
  if (!icon?.image) return false;
  const size = tileSize * clampMarkerIconScale(icon.config.iconScale);
  context.save();
  context.globalAlpha = alpha;
  context.imageSmoothingQuality = 'high';
  context.shadowColor = 'rgba(0, 0, 0, 0.45)';
  // The lower limits keep a shadow on small tiles: at 20 pixels a blur of 1.6 becomes 2, and the
  // offset of 0.6 becomes 1.
  context.shadowBlur = Math.max(2, 0.08 * tileSize);
  context.shadowOffsetY = Math.max(1, 0.03 * tileSize);
  context.drawImage(icon.image, x - size / 2, y - size / 2, size, size);
  context.restore();
  return true;
}
