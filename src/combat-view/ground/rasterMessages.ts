import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import type { RasterRect, RgbaPixels } from './surfaceRaster';
import type { BlendedHex, GroundTransitionSettings, TransitionTerrain } from './transitionField';

/* The messages between the battle and its worker. A source is sent once, before the first job that needs it. */

export interface SurfaceSourceMessage {
  readonly kind: 'surface-source';
  readonly sourceId: string;
  /** In the order of the ground's variants. */
  readonly textures: readonly RgbaPixels[];
}

export interface TransitionSourceMessage {
  readonly kind: 'transition-source';
  readonly sourceId: string;
  readonly terrain: TransitionTerrain;
  readonly supportedTypes: readonly string[];
}

export interface SurfaceJob extends RasterRect {
  readonly kind: 'surface';
  readonly config: GroundSurfaceConfig;
  readonly seed: number;
}

export interface TransitionJob extends BlendedHex {
  readonly kind: 'transition';
  readonly config: GroundTransitionSettings;
  readonly seed: number;
}

export type RasterSource = SurfaceSourceMessage | TransitionSourceMessage;
export type RasterJob = SurfaceJob | TransitionJob;
export type RasterJobMessage = RasterJob & { readonly id: number; readonly sourceId: string };
export type RasterRequest = RasterSource | RasterJobMessage;

export interface SurfaceResultMessage {
  readonly kind: 'surface';
  readonly id: number;
  readonly pixels: RgbaPixels;
  readonly rasterMs: number;
}

export interface TransitionResultMessage {
  readonly kind: 'transition';
  readonly id: number;
  readonly masks: readonly Uint8ClampedArray<ArrayBuffer>[];
}

/** It names no job: after an error the worker isn't used again. */
export interface RasterErrorMessage {
  readonly kind: 'error';
  readonly message: string;
}

export type RasterResult = SurfaceResultMessage | TransitionResultMessage;
export type RasterReply = RasterResult | RasterErrorMessage;
