import { flag, integer, list, number, readTable, text } from '../../data/table/schema';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { combatTerrainVisualsById } from '../../data/terrainVisuals';

/* How the ground of a battlefield is painted. Lengths are in hexes, from a hex's centre to its corner. */

export interface ColorScale {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
}

const colorScales: ReadonlyMap<string, ColorScale> = new Map(
  readTable('ground_color_scales', {
    variantId: text(),
    redScale: number(1, { min: 0, max: 2 }),
    greenScale: number(1, { min: 0, max: 2 }),
    blueScale: number(1, { min: 0, max: 2 }),
  }).map(({ variantId, redScale, greenScale, blueScale }) => [variantId, { red: redScale, green: greenScale, blue: blueScale }]),
);
const untinted: ColorScale = { red: 1, green: 1, blue: 1 };

const surfaceRows = readTable('ground_surfaces', {
  groundType: text(),
  enabled: flag(),
  /** Pictures that cover the ground in patches. */
  variantIds: list(),
  regionSizeHex: number(),
  blendWidthHex: number(),
  warpStrengthHex: number(),
  edgeNoiseSizeHex: number(),
  edgeNoiseStrengthHex: number(),
  textureSizeHex: number(),
  pixelsPerHex: integer(16, { min: 16, max: 128 }),
  chunkSizePx: integer(64, { min: 64, max: 512 }),
  weightStepPx: integer(1, { min: 1, max: 32 }),
  cacheMaxChunks: integer(1, { min: 1, max: 128 }),
  gridAlpha: number(0, { max: 1 }),
  cacheUsageRatio: number(1, { min: 0.25, max: 1 }),
});

type SurfaceRow = (typeof surfaceRows)[number];

export interface GroundSurfaceConfig extends SurfaceRow {
  /** One for each picture, in the same order. */
  readonly variantColorScales: readonly ColorScale[];
}

const isVariantOf = (groundType: string, id: string): boolean => {
  const visual = combatTerrainVisualsById.get(id);
  return visual?.role === 'GROUND' && visual.logicType === groundType;
};

/** A ground without a valid row is painted hex by hex. */
const isPaintable = (row: SurfaceRow): boolean =>
  row.enabled &&
  row.variantIds.length >= 2 &&
  new Set(row.variantIds).size === row.variantIds.length &&
  row.variantIds.every((id) => isVariantOf(row.groundType, id)) &&
  Math.min(row.regionSizeHex, row.blendWidthHex, row.edgeNoiseSizeHex, row.textureSizeHex) > 0 &&
  Math.min(row.warpStrengthHex, row.edgeNoiseStrengthHex, row.gridAlpha) >= 0;

export const groundSurfaceConfigs: ReadonlyMap<string, GroundSurfaceConfig> = new Map(
  surfaceRows.filter(isPaintable).map((row) => [
    row.groundType,
    {
      ...row,
      blendWidthHex: Math.min(row.blendWidthHex, row.regionSizeHex / 2),
      variantColorScales: row.variantIds.map((id) => colorScales.get(id) ?? untinted),
    },
  ]),
);

const decorationRows = readTable(
  'ground_decorations',
  {
    id: text(),
    enabled: flag(),
    /** "MICRO" for small things scattered about, "PATCH" for stretches of ground. */
    placementLayer: text('MICRO'),
    groundTypes: list(),
    assetPath: text(),
    weight: number(0, { min: 0 }),
    scaleMin: number(1, { min: 0.05 }),
    scaleMax: number(1, { min: 0.05 }),
    opacityMin: number(1, { min: 0, max: 1 }),
    opacityMax: number(1, { min: 0, max: 1 }),
    rotationMinDeg: number(),
    rotationMaxDeg: number(),
    /** Lies flat on the ground instead of standing up. */
    groundProjection: flag(),
  },
  ['id', 'assetPath'],
);

/** Grass, pebbles and drifts on the ground. */
export type GroundDecoration = (typeof decorationRows)[number];

export const groundDecorations: readonly GroundDecoration[] = decorationRows.filter(
  ({ enabled, groundTypes }) => enabled && groundTypes.length > 0 && groundTypes.every((type) => combatTerrainTypes.has(type)),
);
