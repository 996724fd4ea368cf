/*
 * Runs the worker client against the real raster handler, but on one thread, so that each test
 * decides when answers arrive. Requests pile up in a fake worker until `answer` feeds them to the
 * handler, whose replies go back through the client's own listeners. The results are compared with
 * direct calls of the same raster functions. The other tests break or dispose of the client while
 * jobs are still open, and check who is called back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { groundSurfaceConfigs } from '../../combat/field/groundSurfaces';
import { type RasterWorker, TerrainRasterWorkerClient } from './rasterClient';
import { createRasterHandler } from './rasterHandler';
import type { RasterReply, RasterRequest } from './rasterMessages';
import { rasterizeGroundSurface } from './surfaceRaster';
import { buildTransitionMasks, HexTransitionField } from './transitionField';
import { groundTransitionSettings } from './transitionSettings';

/** A worker with the real handler, which answers only when the test calls `answer`. */
class TestWorker {
  readonly sent: RasterRequest[] = [];
  readonly #listeners = new Map<string, (event: { data?: RasterReply }) => void>();
  readonly #handle = createRasterHandler((data) => this.emit('message', data));
  /**
   * Index of the first message not yet handled, so a later `answer` goes on where the last one
   * stopped.
   */
  #handled = 0;
  isRunning = true;

  /**
   * Cloning copies the message as a real worker's `postMessage` does, and throws for what can't be
   * cloned, such as a function.
   */
  postMessage = (message: RasterRequest): void => void this.sent.push(structuredClone(message));
  terminate = (): void => void (this.isRunning = false);
  addEventListener = (type: string, listener: (event: { data?: RasterReply }) => void): void =>
    void this.#listeners.set(type, listener);

  emit(type: string, data?: RasterReply): void {
    this.#listeners.get(type)!({ data });
  }

  answer(): void {
    // In the order of sending, since a job throws in the handler if its source hasn't come first.
    while (this.#handled < this.sent.length) this.#handle(this.sent[this.#handled++]!);
  }
}

const config = { ...groundSurfaceConfigs.get('SNOW')!, pixelsPerHex: 10, weightStepPx: 2 };
/**
 * 4 by 4 pixels of 4 bytes make 64; the values run from 0 to 189 without repeating, so misplaced
 * bytes change the result.
 */
const texture = { width: 4, height: 4, data: Uint8ClampedArray.from({ length: 64 }, (_, i) => i * 3) };
const textures = config.variantIds.map(() => texture);
/**
 * The origin is partly negative and the sides differ, so that swapped axes or a lost offset would
 * show.
 */
const job = { config, seed: 3, originX: -5, originY: 7, width: 12, height: 9 };

let worker: TestWorker;
let onReady: ReturnType<typeof vi.fn<() => void>>;
let client: TerrainRasterWorkerClient;

beforeEach(() => {
  // Lets the client's five seconds of silence pass without waiting.
  vi.useFakeTimers();
  // `isAvailable` asks whether a global `Worker` exists. The stub only satisfies that check; the
  // worker in use comes from the factory given to the client.
  vi.stubGlobal('Worker', TestWorker);
  worker = new TestWorker();
  onReady = vi.fn<() => void>();
  client = new TerrainRasterWorkerClient(onReady, () => worker as unknown as RasterWorker);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('paints the same pixels as this thread; a source is sent once, and so is a job that is asked for twice', () => {
  const source = client.registerSurfaceTextures(textures)!;
  const [first, second, third] = [vi.fn<(pixels?: unknown) => void>(), vi.fn<() => void>(), vi.fn<() => void>()];
  expect(client.requestSurface('a', source, job, first)).toBe(true);
  expect(client.requestSurface('a', source, job, second)).toBe(true);
  expect(client.requestSurface('b', source, job, third)).toBe(true);
  // Three requests, but two jobs: the second has the pending key 'a', so it is accepted without
  // being sent.
  expect(worker.sent.map(({ kind }) => kind)).toEqual(['surface-source', 'surface', 'surface']);
  expect(client.hasPending()).toBe(true);

  worker.answer();
  expect(first).toHaveBeenCalledExactlyOnceWith(rasterizeGroundSurface(textures, config, 3, job));
  expect(second).not.toHaveBeenCalled();
  expect(third).toHaveBeenCalledOnce();
  expect(onReady).toHaveBeenCalledTimes(2);
  expect(client.getStats()).toMatchObject({ pending: 0, completed: 2, failed: false });
});

test('makes the same masks as this thread', () => {
  // Two neighbouring hexes of the same height but different ground, so that there is a blend to
  // make masks for.
  const snow = { groundType: 'SNOW', groundHeight: 0 };
  const field = new HexTransitionField(
    [
      ['0,0', snow],
      ['0,1', { ...snow, groundType: 'PLAINS' }],
    ],
    ['PLAINS', 'SNOW'],
  );
  const [hex] = [...field.blendedHexes()];
  const complete = vi.fn<(masks?: unknown) => void>();
  const source = client.registerTransitionField(field)!;
  client.requestTransitionMasks('0,0', source, { ...hex!, config: groundTransitionSettings, seed: 5 }, complete);
  worker.answer();
  expect(complete).toHaveBeenCalledExactlyOnceWith(buildTransitionMasks(field, groundTransitionSettings, 5, hex!));
});

// Each row reaches the client's `fail` another way: by the timer, the error event, an error reply,
// and a message without data.
test.each([
  ['was killed', () => vi.advanceTimersByTime(5000), 'Worker fell silent'],
  ['dies', () => worker.emit('error'), 'Worker execution failed'],
  ['complains', () => worker.emit('message', { kind: 'error', message: 'no memory' }), 'no memory'],
  ['says nothing', () => worker.emit('message'), 'Invalid worker response'],
])('a worker that %s gives every job back, once and for good', (_, fail, fallbackReason) => {
  const source = client.registerSurfaceTextures(textures)!;
  const completions = ['a', 'b'].map((key) => {
    const complete = vi.fn<(pixels?: unknown) => void>();
    client.requestSurface(key, source, job, complete);
    return complete;
  });
  fail();
  // Being called without a result tells a caller to paint for itself.
  for (const complete of completions) expect(complete).toHaveBeenCalledExactlyOnceWith(undefined);
  expect(onReady).toHaveBeenCalledOnce();
  expect(worker.isRunning).toBe(false);
  expect(client.isAvailable()).toBe(false);
  // Refused by the return value, because the failure has dropped both the worker and its sources.
  expect(client.requestSurface('c', source, job, completions[0]!)).toBe(false);
  expect(client.getStats()).toMatchObject({ failed: true, pending: 0, fallbackReason });
});

test('after `dispose` no callback is called any more', () => {
  const complete = vi.fn<() => void>();
  client.requestSurface('a', client.registerSurfaceTextures(textures)!, job, complete);
  client.dispose();
  // The request is still in `sent`, so a late reply really does reach the disposed client, which
  // must ignore it.
  worker.answer();
  expect(complete).not.toHaveBeenCalled();
  expect(onReady).not.toHaveBeenCalled();
});
