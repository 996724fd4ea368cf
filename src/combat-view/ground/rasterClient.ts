import GroundWorker from './combatTerrainRaster.worker?worker&inline';
import type { RasterJob, RasterReply, RasterResult, RasterSource, SurfaceJob, TransitionJob } from './rasterMessages';
import type { RgbaPixels } from './surfaceRaster';
import type { HexTransitionField } from './transitionField';

/** What the client needs of a worker; tests hand in their own. */
export type RasterWorker = Pick<Worker, 'postMessage' | 'terminate' | 'addEventListener'>;

const startWorker = (): RasterWorker => new GroundWorker({ name: 'combat-ground' });

/** A worker that the system has killed raises no error: it just never answers again. */
const longestSilenceMs = 5000;

interface PendingJob {
  readonly key: string;
  /** Called without a result when the worker has failed: the caller must then do the work itself. */
  readonly complete: (result?: RasterResult) => void;
}

/**
 * Paints ground in the background. It starts with the first job, and the first fault of any kind ends it for good: from then on
 * `isAvailable` is false, every request is refused, and the ground is painted on this thread.
 */
export class TerrainRasterWorkerClient {
  readonly #onReady: () => void;
  readonly #start: () => RasterWorker;
  #worker: RasterWorker | undefined;
  #state: 'ready' | 'failed' | 'disposed' = 'ready';
  #fallbackReason: string | undefined;
  #completed = 0;
  #lastSource = 0;
  #lastJob = 0;
  readonly #sources = new Map<string, RasterSource>();
  readonly #registered = new Set<string>();
  readonly #pending = new Map<number, PendingJob>();
  readonly #pendingKeys = new Set<string>();
  #silence: ReturnType<typeof setTimeout> | undefined;

  /** `onReady` is called after every job, and once after a failure. */
  constructor(onReady: () => void, start = startWorker) {
    this.#onReady = onReady;
    this.#start = start;
  }

  isAvailable(): boolean {
    return this.#state === 'ready' && typeof Worker !== 'undefined';
  }

  hasPending(): boolean {
    return this.#pending.size > 0;
  }

  getStats() {
    const isUnavailable = !this.isAvailable() && this.#state !== 'disposed';
    return {
      available: this.isAvailable(),
      started: this.#worker !== undefined,
      pending: this.#pending.size,
      completed: this.#completed,
      failed: this.#state === 'failed',
      disposed: this.#state === 'disposed',
      fallbackReason: this.#fallbackReason ?? (isUnavailable ? 'Worker unavailable' : undefined),
    };
  }

  registerSurfaceTextures(textures: readonly RgbaPixels[]): string | undefined {
    return this.#register('surface', (sourceId) => ({ kind: 'surface-source', sourceId, textures }));
  }

  registerTransitionField({ terrain, types }: HexTransitionField): string | undefined {
    return this.#register('transition', (sourceId) => ({ kind: 'transition-source', sourceId, terrain, supportedTypes: types }));
  }

  #register(kind: string, describe: (sourceId: string) => RasterSource): string | undefined {
    if (!this.isAvailable()) return undefined;
    const sourceId = `${kind}:${++this.#lastSource}`;
    this.#sources.set(sourceId, describe(sourceId));
    return sourceId;
  }

  /** False when the caller must paint it itself. */
  requestSurface(key: string, sourceId: string, job: Omit<SurfaceJob, 'kind'>, complete: (pixels?: RgbaPixels) => void): boolean {
    return this.#request(key, sourceId, { kind: 'surface', ...job }, (result) =>
      complete(result?.kind === 'surface' ? result.pixels : undefined),
    );
  }

  requestTransitionMasks(
    key: string,
    sourceId: string,
    job: Omit<TransitionJob, 'kind'>,
    complete: (masks?: readonly Uint8ClampedArray<ArrayBuffer>[]) => void,
  ): boolean {
    return this.#request(key, sourceId, { kind: 'transition', ...job }, (result) =>
      complete(result?.kind === 'transition' ? result.masks : undefined),
    );
  }

  /** A job that is already under way isn't sent again: only the first caller gets the result. */
  #request(jobKey: string, sourceId: string, job: RasterJob, complete: PendingJob['complete']): boolean {
    const key = `${sourceId}:${jobKey}`;
    if (this.#pendingKeys.has(key)) return true;
    const worker = this.#running();
    const source = this.#sources.get(sourceId);
    if (!worker || !source) return false;

    const id = ++this.#lastJob;
    this.#pending.set(id, { key, complete });
    this.#pendingKeys.add(key);
    try {
      if (!this.#registered.has(sourceId)) {
        worker.postMessage(source, []);
        this.#registered.add(sourceId);
      }
      worker.postMessage({ ...job, id, sourceId }, []);
      if (this.#silence === undefined) this.#listen();
      return true;
    } catch {
      this.fail('Worker message could not be sent');
      return false;
    }
  }

  #running(): RasterWorker | undefined {
    if (this.#worker || !this.isAvailable()) return this.#worker;
    try {
      const worker = this.#start();
      worker.addEventListener('message', ({ data }: MessageEvent<RasterReply | undefined>) => this.#receive(data));
      worker.addEventListener('error', () => this.fail('Worker execution failed'));
      worker.addEventListener('messageerror', () => this.fail('Worker message could not be decoded'));
      this.#worker = worker;
    } catch {
      this.fail('Worker could not be started');
    }
    return this.#worker;
  }

  #listen(): void {
    clearTimeout(this.#silence);
    this.#silence = this.hasPending() ? setTimeout(() => this.fail('Worker fell silent'), longestSilenceMs) : undefined;
  }

  #receive(reply: RasterReply | undefined): void {
    if (this.#state !== 'ready') return;
    if (!reply || reply.kind === 'error') return this.fail(reply?.message || 'Invalid worker response');
    const job = this.#pending.get(reply.id);
    if (!job) return;
    this.#pending.delete(reply.id);
    this.#pendingKeys.delete(job.key);
    this.#completed += 1;
    this.#listen();
    try {
      job.complete(reply);
    } finally {
      if (!this.#isDisposed()) this.#onReady();
    }
  }

  fail(reason: string): void {
    if (this.#state !== 'ready') return;
    this.#state = 'failed';
    this.#fallbackReason = reason;
    const jobs = [...this.#pending.values()];
    this.#letGo();
    for (const { complete } of jobs) {
      if (this.#isDisposed()) return;
      try {
        complete();
      } catch (error) {
        console.warn('Terrain raster completion failed', error);
      }
    }
    if (!this.#isDisposed()) this.#onReady();
  }

  dispose(): void {
    this.#state = 'disposed';
    this.#letGo();
  }

  /** A completion may dispose of the client. */
  #isDisposed(): boolean {
    return this.#state === 'disposed';
  }

  #letGo(): void {
    clearTimeout(this.#silence);
    this.#worker?.terminate();
    this.#worker = undefined;
    this.#sources.clear();
    this.#registered.clear();
    this.#pending.clear();
    this.#pendingKeys.clear();
  }
}
