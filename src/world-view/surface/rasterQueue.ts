import type { RgbaPixels } from '../../combat-view/ground/surfaceRaster';
import { rasterizeWorldChunk, type WorldRasterJob, type WorldRasterSource } from './rasterChunk';
import type { WorldRasterReply, WorldRasterRequest } from './rasterMessages';
import { worldMapSurfaceSettings as settings } from './surfaceSettings';
import GroundWorker from './worldMapTerrainRaster.worker?worker&inline';

/** What the queue needs of a worker; tests hand in their own. */
export type RasterWorker = Pick<Worker, 'postMessage' | 'terminate' | 'addEventListener'>;

const startWorker = (): RasterWorker => new GroundWorker({ name: 'world-ground' });

/** `isLast`: nothing else waits. */
export type OnRasterResult = (job: WorldRasterJob, pixels: RgbaPixels, isLast: boolean) => void;

/**
 * Paints one world's land piece by piece, one at a time, so that a view that has moved on leaves no work behind it. A worker does it;
 * after its first fault, or when it falls silent, this thread goes on, with a pause before every piece.
 */
export class WorldRasterQueue {
  readonly #source: WorldRasterSource;
  readonly #onResult: OnRasterResult;
  readonly #start: () => RasterWorker;
  readonly #waiting = new Map<string, WorldRasterJob>();
  #active: WorldRasterJob | undefined;
  #worker: RasterWorker | undefined;
  #hasWorkerFailed = typeof Worker === 'undefined';
  #isDisposed = false;
  /** Of the job in flight: it ends the worker's time, or the pause before the work on this thread. */
  #timer: ReturnType<typeof setTimeout> | undefined;
  #completed = 0;
  #rasterMs = 0;

  constructor(source: WorldRasterSource, onResult: OnRasterResult, start = startWorker) {
    this.#source = source;
    this.#onResult = onResult;
    this.#start = start;
  }

  /** From now on only these are wanted. What waits already keeps its place. */
  enqueue(jobs: readonly WorldRasterJob[]): void {
    if (this.#isDisposed) return;
    const wanted = new Set(jobs.map(({ key }) => key));
    for (const key of this.#waiting.keys()) if (!wanted.has(key)) this.#waiting.delete(key);
    for (const job of jobs) if (job.key !== this.#active?.key && !this.#waiting.has(job.key)) this.#waiting.set(job.key, job);
    this.#pump();
  }

  getStats() {
    return {
      pending: this.#waiting.size + (this.#active ? 1 : 0),
      completed: this.#completed,
      rasterMs: this.#rasterMs,
      worker: this.#worker !== undefined,
      workerFailed: this.#hasWorkerFailed,
    };
  }

  dispose(): void {
    this.#isDisposed = true;
    clearTimeout(this.#timer);
    this.#worker?.terminate();
    this.#worker = undefined;
    this.#waiting.clear();
    this.#active = undefined;
  }

  #pump(): void {
    const [job] = this.#waiting.values();
    if (this.#isDisposed || this.#active || !job) return;
    this.#waiting.delete(job.key);
    this.#active = job;
    const worker = this.#running();
    if (worker) {
      this.#timer = setTimeout(() => this.#fallback(), settings.workerTimeoutMs);
      this.#send(worker, { kind: 'raster', job });
    } else if (this.#active) {
      this.#timer = setTimeout(() => this.#work(job), settings.rasterYieldMs);
    }
  }

  #work(job: WorldRasterJob): void {
    const startedAt = performance.now();
    const pixels = rasterizeWorldChunk(this.#source, job);
    this.#finish(pixels, performance.now() - startedAt);
  }

  #running(): RasterWorker | undefined {
    if (this.#worker || this.#hasWorkerFailed) return this.#worker;
    try {
      const worker = this.#start();
      worker.addEventListener('message', ({ data }: MessageEvent<WorldRasterReply>) => this.#receive(worker, data));
      for (const fault of ['error', 'messageerror']) {
        worker.addEventListener(fault, () => worker === this.#worker && this.#fallback());
      }
      this.#worker = worker;
      worker.postMessage({ kind: 'source', source: this.#source } satisfies WorldRasterRequest, []);
    } catch {
      this.#dropWorker();
    }
    return this.#worker;
  }

  #send(worker: RasterWorker, message: WorldRasterRequest): void {
    try {
      worker.postMessage(message, []);
    } catch {
      this.#fallback();
    }
  }

  #receive(worker: RasterWorker, reply: WorldRasterReply): void {
    if (this.#isDisposed || worker !== this.#worker) return;
    if ('error' in reply) this.#fallback();
    else if (reply.key === this.#active?.key) this.#finish(reply.pixels, reply.rasterMs);
  }

  #dropWorker(): void {
    this.#hasWorkerFailed = true;
    this.#worker?.terminate();
    this.#worker = undefined;
  }

  /** The rest is done here, beginning with what the worker owes. */
  #fallback(): void {
    if (this.#isDisposed || this.#hasWorkerFailed) return;
    this.#dropWorker();
    clearTimeout(this.#timer);
    const owed = this.#active;
    const rest = [...this.#waiting.values()];
    this.#active = undefined;
    this.#waiting.clear();
    for (const job of owed ? [owed, ...rest] : rest) this.#waiting.set(job.key, job);
    this.#pump();
  }

  #finish(pixels: RgbaPixels, rasterMs: number): void {
    const job = this.#active;
    if (!job) return;
    clearTimeout(this.#timer);
    this.#active = undefined;
    this.#completed += 1;
    this.#rasterMs += rasterMs;
    try {
      this.#onResult(job, pixels, this.#waiting.size === 0);
    } finally {
      this.#pump();
    }
  }
}
