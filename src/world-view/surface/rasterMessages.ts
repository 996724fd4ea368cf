import type { RgbaPixels } from '../../combat-view/ground/surfaceRaster';
import type { WorldRasterJob, WorldRasterSource } from './rasterChunk';

/** What the map and its worker say to each other. The source goes over once, before the first job. */
export type WorldRasterRequest =
  | { readonly kind: 'source'; readonly source: WorldRasterSource }
  | { readonly kind: 'raster'; readonly job: WorldRasterJob };

export type WorldRasterReply =
  | { readonly key: string; readonly pixels: RgbaPixels; readonly rasterMs: number }
  | { readonly error: string };
