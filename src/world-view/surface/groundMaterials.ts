import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import { list, number, readTable, text } from '../../data/table/schema';
import { worldMapSurfaceSettings as settings } from './surfaceSettings';

/** A number that the table must have. */
const size = () => number(Number.NaN);

const rows = readTable('world_map_ground_materials', {
  groundType: text(),
  assetPaths: list(),
  red: size(),
  green: size(),
  blue: size(),
  regionSizeTiles: size(),
  blendWidthTiles: size(),
  warpTiles: size(),
  noiseSizeTiles: size(),
  noiseStrengthTiles: size(),
  textureSizeTiles: size(),
});

function readMaterial(row: (typeof rows)[number]): GroundSurfaceConfig {
  const wrong = Object.entries(row).find(([, value]) => typeof value === 'number' && !(value > 0 && value < Infinity));
  if (wrong) throw new Error(`world_map_ground_materials.csv: invalid ${wrong[0]}`);
  const { red, green, blue } = row;
  return {
    groundType: row.groundType,
    enabled: true,
    variantIds: row.assetPaths,
    variantColorScales: row.assetPaths.map(() => ({ red, green, blue })),
    regionSizeHex: row.regionSizeTiles,
    blendWidthHex: row.blendWidthTiles,
    warpStrengthHex: row.warpTiles,
    edgeNoiseSizeHex: row.noiseSizeTiles,
    edgeNoiseStrengthHex: row.noiseStrengthTiles,
    textureSizeHex: row.textureSizeTiles,
    pixelsPerHex: settings.pixelsPerTile,
    chunkSizePx: settings.chunkSizePx,
    weightStepPx: settings.weightStepPx,
    cacheMaxChunks: settings.cacheMaxChunks,
    cacheUsageRatio: settings.cacheUsageRatio,
    gridAlpha: 0,
  };
}

/**
 * The grounds of the land, painted as those of the battlefield are, with tiles for hexes. Their order is the material's number in the
 * raster; what isn't among them counts as the first.
 */
export const worldGroundMaterials: readonly GroundSurfaceConfig[] = rows.map(readMaterial);
