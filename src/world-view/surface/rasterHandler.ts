/*
 * Answers raster jobs from a source that is sent once and kept between messages. A source message
 * must come before the first job, and gets no reply itself.
 */
import { rasterizeWorldChunk, type WorldRasterSource } from './rasterChunk';
import type { WorldRasterReply, WorldRasterRequest } from './rasterMessages';

type Reply = (message: WorldRasterReply, transfer: readonly ArrayBuffer[]) => void;

/** The worker's side. */
export function createWorldRasterHandler(reply: Reply): (message: WorldRasterRequest) => void {
  let source: WorldRasterSource | undefined;
  return (message) => {
    if (message.kind === 'source') return void (source = message.source);
    try {
      // Thrown inside the try, so a job that comes too early is answered with an error message.
      if (!source) throw new Error('World raster source unavailable');
      const startedAt = performance.now();
      const pixels = rasterizeWorldChunk(source, message.job);
      // The pixel buffer is handed over rather than copied, and can't be used here afterwards.
      reply({ key: message.job.key, pixels, rasterMs: performance.now() - startedAt }, [pixels.data.buffer]);
    } catch (error) {
      reply({ error: error instanceof Error ? error.message : String(error) }, []);
    }
  };
}
