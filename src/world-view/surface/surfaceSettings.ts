import { requireWithin, settingsTable } from '../../data/table/settings';

/* How the land is painted. Lengths are in tiles, unless their name says pixels. */

const settings = settingsTable('world_map_surface_settings');

export const worldMapSurfaceSettings = {
  /** Without it the land is painted tile by tile. */
  enabled: settings.readConfigText('enabled', '') === 'true',
  ...requireWithin(
    'world_map_surface_settings',
    {
      fallbackSeed: [0, 4294967295],
      pixelsPerTile: [16, 96],
      minimumPixelsPerTile: [4, 16],
      cacheUsageRatio: [0.25, 0.9],
      chunkSizePx: [64, 512],
      cacheMaxChunks: [1, 128],
      weightStepPx: [1, 16],
      textureInputMaxPx: [64, 512],
      transitionRadius: [1, 1.5],
      transitionWarp: [0, 0.3],
      transitionNoiseScale: [0.1, 4],
      fogSamplesPerTile: [2, 12],
      fogFeatherTiles: [0.25, 2],
      fogContourBlendTiles: [0.05, 1],
      fogCloudAmplitudeTiles: [0, 0.6],
      fogCloudScaleTiles: [1, 12],
      fogCloudTint: [0, 32],
      fogVisibleFeatherTiles: [0.25, 4],
      fogExploredAlpha: [0, 1],
      roadWidthTiles: [0.05, 0.5],
      roadShoulderTiles: [0, 0.3],
      roadShoulderSteps: [1, 12],
      roadShoulderAlpha: [0, 1],
      roadTextureTiles: [0.25, 10],
      objectJitterTiles: [0, 0.3],
      objectScaleJitter: [0, 0.3],
      detailChunkTiles: [4, 16],
      detailCacheChunks: [16, 256],
      detailBleedTiles: [1, 4],
      detailFadeTilePx: [1, 16],
      detailRoadDistanceSamples: [4, 24],
      detailFootprintRatio: [0, 0.5],
      mountainCoreMinNeighbors: [1, 8],
      terrainCacheStepTiles: [1, 8],
      overviewPixelsPerTile: [1, 4],
      rasterYieldMs: [1, 100],
      workerTimeoutMs: [1000, 30000],
    },
    'world_map_surface_settings.csv: invalid ',
  ),
  /** Of the fog, and of land that isn't painted yet: `#` and six digits, to which an opacity may be added. */
  fogColor: settings.readConfigText('fogColor', ''),
  roadTexture: settings.readConfigText('roadTexture', ''),
  roadShoulderColor: settings.readConfigText('roadShoulderColor', ''),
};
