/*
 * Answers raster requests without knowing how messages travel: the caller passes in `reply`, so
 * the same code serves a worker or a test. Source messages fill two maps and get no answer; job
 * messages look their source up by id and reply with pixels or masks.
 */
import type { RasterReply, RasterRequest } from './rasterMessages';
import { rasterizeGroundSurface, type RgbaPixels } from './surfaceRaster';
import { buildTransitionMasks, HexTransitionField } from './transitionField';

/**
 * `transfer` lists the buffers that may be moved instead of copied; once moved, they are empty on
 * the sending side.
 */
type Reply = (message: RasterReply, transfer: readonly ArrayBuffer[]) => void;

/** The worker's side: keeps the sources for its whole life and answers every job. */
export function createRasterHandler(reply: Reply): (message: RasterRequest) => void {
  const textures = new Map<string, readonly RgbaPixels[]>();
  const fields = new Map<string, HexTransitionField>();

  function handle(message: RasterRequest): void {
    switch (message.kind) {
      case 'surface-source':
        textures.set(message.sourceId, message.textures);
        return;
      case 'transition-source':
        // Rebuilt from plain data, because a message can't carry a class instance with its
        // methods.
        fields.set(message.sourceId, new HexTransitionField(message.terrain, message.supportedTypes));
        return;
      case 'surface': {
        const source = textures.get(message.sourceId);
        if (!source) throw new Error('Ground raster source unavailable');
        const startedAt = performance.now();
        // The message also serves as the rectangle, since a surface job carries origin and size
        // itself.
        const pixels = rasterizeGroundSurface(source, message.config, message.seed, message);
        const rasterMs = performance.now() - startedAt;
        // Only the fresh pixels are handed over; the textures must stay for later jobs.
        return reply({ kind: 'surface', id: message.id, pixels, rasterMs }, [pixels.data.buffer]);
      }
      case 'transition': {
        const field = fields.get(message.sourceId);
        if (!field) throw new Error('Ground transition field unavailable');
        const masks = buildTransitionMasks(field, message.config, message.seed, message);
        return reply(
          { kind: 'transition', id: message.id, masks },
          masks.map(({ buffer }) => buffer),
        );
      }
    }
  }

  return (message) => {
    try {
      handle(message);
    } catch (error) {
      // The client takes this text as its fallback reason and stops the worker.
      reply({ kind: 'error', message: error instanceof Error ? error.message : String(error) }, []);
    }
  };
}
