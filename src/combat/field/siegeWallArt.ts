/*
 * Collects the pieces of the city's outer wall and picks those that a battle shows. There are two
 * sources, the siege map's own rows and a table of presets; both are joined with their art, sorted
 * for drawing and brought to one shape, so callers needn't know where a piece came from. Tables
 * and lookups are built once on loading, and the functions only select from them.
 */
import { cell, flag, integer, list, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { parseHexOffsets } from '../../data/table/subFormats';
import { compareTexts } from '../../data/texts';
import { hexKey } from '../rules/hex';
import type { Hex } from '../types';
import { admits } from './profiles';
import { layoutInstances, siegeWallArt, type SiegeWallArt } from './siegeLayouts';

const placementSchema = {
  presetId: text(),
  encounterKinds: list(),
  campEntityTypes: list(),
  slotId: text(),
  assetId: text(),
  q: number(),
  r: number(),
  offsetX: number(),
  offsetY: number(),
  scaleMultiplier: number(1, { min: 0.1 }),
  depthOffset: integer(),
  blocksMovement: flag(),
  blockingFootprintOffsets: cell(parseHexOffsets),
  description: text(),
};

export interface SiegeWallArtPlacement extends RecordOf<typeof placementSchema> {
  readonly asset: SiegeWallArt;
}

type Placement = Omit<SiegeWallArtPlacement, 'asset'>;

/**
 * Both lookups must stand above mappedPlacements, which reads them while the module loads.
 */
const artById = new Map(siegeWallArt.map((art) => [art.assetId, art]));
/**
 * Map rows name a layer instead of an asset. An asset wall_a is found under SIEGE_BOUNDARY_WALL_A,
 * so the layer id must be in capitals.
 */
const artByLayer = new Map(siegeWallArt.map((art) => [`SIEGE_BOUNDARY_${art.assetId.toUpperCase()}`, art]));

/**
 * Gives a list of one or none, so that flatMap drops a placement whose asset is unknown.
 */
const withArt = (placement: Placement): SiegeWallArtPlacement[] => {
  const asset = artById.get(placement.assetId);
  return asset ? [{ ...placement, asset }] : [];
};

/**
 * Sorts the given array itself, so callers must hand over a fresh one.
 */
const inDrawingOrder = (placements: SiegeWallArtPlacement[]): readonly SiegeWallArtPlacement[] =>
  placements.sort(
    (a, b) => a.asset.drawPriority - b.asset.drawPriority || a.depthOffset - b.depthOffset || compareTexts(a.slotId, b.slotId),
  );

/** The outer wall as the map's own table places it. */
const mappedPlacements = inDrawingOrder(
  layoutInstances
    .filter(({ layoutId, logicType }) => layoutId === 'SIEGE_BORDER' && logicType === 'SIEGE_BOUNDARY_WALL')
    .flatMap((instance) => {
      const asset = artByLayer.get(instance.visualLayerId);
      if (!asset) return [];
      return withArt({
        presetId: 'SIEGE_BORDER_EDITOR',
        encounterKinds: ['SIEGE'],
        campEntityTypes: ['*'],
        slotId: instance.objectId,
        assetId: asset.assetId,
        q: instance.anchorQ,
        r: instance.anchorR,
        offsetX: instance.offsetXPx,
        offsetY: instance.offsetYPx,
        scaleMultiplier: instance.scaleMultiplier,
        depthOffset: instance.drawOrder,
        blocksMovement: instance.footprintOffsets.length > 0,
        blockingFootprintOffsets: instance.footprintOffsets,
        description: `地图编辑器：${instance.objectId}`,
      });
    }),
);

const presetPlacements = readTable('siege_wall_art_placements', { enabled: flag(), ...placementSchema }).filter(
  ({ enabled }) => enabled,
);

/** The pieces of outer wall that a battle shows, from back to front. */
export function getSiegeWallArtPlacements(encounterKind = '', campEntityType = ''): readonly SiegeWallArtPlacement[] {
  // The map's own wall takes precedence over the presets, whatever the camp. Each call returns the
  // same shared array, which must not be changed.
  if (encounterKind === 'SIEGE' && mappedPlacements.length > 0) return mappedPlacements;
  if (encounterKind === '') return [];
  const suited = presetPlacements.filter(
    (placement) => admits(placement.encounterKinds, encounterKind) && admits(placement.campEntityTypes, campEntityType),
  );
  // Only one preset is shown: the first suitable row in the table decides which, and suitable rows
  // of other presets are left out. With no suitable row the result is empty.
  return inDrawingOrder(suited.filter(({ presetId }) => presetId === suited[0]?.presetId).flatMap(withArt));
}

type Blocking = Pick<SiegeWallArtPlacement, 'q' | 'r' | 'blockingFootprintOffsets'>;

/**
 * A piece without a footprint counts as standing on its anchor hex alone. Anchor 3,1 with offsets
 * 0,0 and 1,-1 gives 3,1 and 4,0.
 */
export const blockingHexes = ({ q, r, blockingFootprintOffsets }: Blocking): readonly Hex[] =>
  blockingFootprintOffsets.length > 0
    ? blockingFootprintOffsets.map((offset) => ({ q: q + offset.q, r: r + offset.r }))
    : [{ q, r }];

/** Whether a piece of wall stands on one of these hexes. It is shown only once the player has seen one of its hexes. */
export const footprintBlocksCells = (placement: Blocking, keys: ReadonlySet<string>): boolean =>
  blockingHexes(placement).some((hex) => keys.has(hexKey(hex)));
