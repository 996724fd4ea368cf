import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { rasterizeGroundSurface } from '../../combat-view/ground/surfaceRaster';
import type { TileEnvironment, WorldTile } from '../../world/types';
import { worldGroundMaterials } from './groundMaterials';
import { rasterizeWorldChunk, sampleMaterials, type WorldRasterJob, type WorldRasterSource } from './rasterChunk';
import { getWorldRasterDensity, visibleChunks } from './rasterDensity';
import { createWorldRasterHandler } from './rasterHandler';
import type { WorldRasterReply, WorldRasterRequest } from './rasterMessages';
import { type RasterWorker, WorldRasterQueue } from './rasterQueue';
import { worldMapSurfaceSettings } from './surfaceSettings';
import { getTerrainPresentation, getWorldGroundType } from './terrainPresentation';
import { latticeNoise } from '../../data/noise';

// Dividing by 2^32 is exact in a double, so `toBe` can demand the very same bits instead of a near
// value.
test('the land’s noise is the same on every machine', () => {
  expect(latticeNoise(0, 0, 0)).toBe(0);
  expect(latticeNoise(1, 0, 0)).toBe(1922215396 / 4294967296);
  expect(latticeNoise(3, 5, 20260910)).toBe(3227744586 / 4294967296);
  expect(latticeNoise(-1, 2, 20260910 ^ 401)).toBe(1188827313 / 4294967296);
});

/**
 * The cast allows a partial environment or none at all; without one, the presentation table isn't
 * consulted.
 */
const tileOf = (type: string, environment?: Partial<TileEnvironment>): WorldTile =>
  ({ x: 0, y: 0, type, height: 0, explored: true, environment }) as WorldTile;

// Ground and minimap type are checked apart because they can differ: the dry mountain lies on
// DESERT but stays MOUNTAIN on the minimap. The old road has no environment, so both fall back to
// PLAINS.
test.each([
  ['a cold wood', tileOf('FOREST', { climate: 'COLD', groundType: 'PLAINS', vegetation: 'FOREST' }), 'SNOW', 'SNOW'],
  ['a damp wood', tileOf('FOREST', { climate: 'WET', groundType: 'PLAINS', vegetation: 'FOREST' }), 'FOREST', 'FOREST'],
  ['a wooded swamp', tileOf('SWAMP', { climate: 'WET', groundType: 'SWAMP', vegetation: 'FOREST' }), 'SWAMP', 'SWAMP'],
  ['a dry mountain', tileOf('MOUNTAIN', { climate: 'ARID', groundType: 'DESERT', vegetation: 'OPEN' }), 'DESERT', 'MOUNTAIN'],
  ['a road of an old save', tileOf('ROAD'), 'PLAINS', 'PLAINS'],
  ['a town in the desert', tileOf('CITY', { climate: 'ARID', groundType: 'DESERT', vegetation: 'OPEN' }), 'DESERT', 'CITY'],
])('%s stands on its ground, and has its colour on the minimap', (_, tile, ground, minimapType) => {
  expect(getWorldGroundType(tile)).toBe(ground);
  expect(getTerrainPresentation(tile).minimapType).toBe(minimapType);
});

test('a wide view is painted coarser, so that its pieces leave room in the pool', () => {
  const { pixelsPerTile, minimumPixelsPerTile, cacheMaxChunks, cacheUsageRatio } = worldMapSurfaceSettings;
  const piecesOf = (start: number, end: number) => {
    const view = { startX: start, endX: end, startY: start, endY: end };
    return visibleChunks(160, view, getWorldRasterDensity(160, view));
  };
  // The view from -5 to 170 reaches past both edges of the 160-tile map and still has to yield
  // pieces, at the coarsest density. A view wholly outside, 170 to 190, yields none.
  expect(piecesOf(10, 30)[0]!.density).toBe(pixelsPerTile);
  expect(piecesOf(-5, 170)[0]!.density).toBe(minimumPixelsPerTile);
  for (const end of [20, 45, 70, 100, 130, 160])
    expect(piecesOf(0, end).length).toBeLessThanOrEqual(cacheMaxChunks * cacheUsageRatio);
  expect(piecesOf(170, 190)).toEqual([]);
});

const mapSize = 6;
const texture = (light: number) => ({
  width: 4,
  height: 4,
  data: Uint8ClampedArray.from({ length: 64 }, (_, i) => light + (i % 16)),
});
/** Plains in the west, swamp in the east. */
const source: WorldRasterSource = {
  mapSize,
  material: Uint8Array.from({ length: mapSize * mapSize }, (_, place) => (place % mapSize < 3 ? 0 : 1)),
  materials: worldGroundMaterials,
  textures: new Map(worldGroundMaterials.flatMap(({ variantIds }, i) => variantIds.map((path) => [path, texture(i * 60)]))),
  seed: 5,
  blending: worldMapSurfaceSettings,
};
/**
 * Origin and size are in pixels. At density 8, the default job covers pixels 0 to 7 across, which
 * is tile column 0, well away from the swamp that begins at column 3.
 */
const job = (key: string, originX = 0, width = 8): WorldRasterJob => ({ key, originX, originY: 9, width, height: 8, density: 8 });

test('a ground far from others isn’t blended, and the weights always add up to 1', () => {
  const plains = worldGroundMaterials[0]!;
  const textures = plains.variantIds.map((path) => source.textures.get(path)!);
  const alone = rasterizeGroundSurface(textures, { ...plains, pixelsPerHex: 8 }, 5, job('', 0));
  expect(rasterizeWorldChunk(source, job('', 0))).toEqual(alone);

  // One array serves all samples, so weights left over from an earlier call would show in the sum.
  // The places lie outside the map (-0.1 and 7) and on both sides of the change at column 3.
  const weights = new Float32Array(worldGroundMaterials.length);
  for (const x of [-0.1, 2.9, 3.2, 7]) {
    sampleMaterials(source, x, 2.5, weights);
    expect(weights.reduce((sum, weight) => sum + weight)).toBeCloseTo(1, 5);
  }
});

// The whole covers pixels 10 to 35 and the part 21 to 27, so the part's first pixel is number 11
// in the whole. Both contain pixel 24, where plains turn to swamp, so the blending is compared
// too.
test('neighbouring pieces agree about the pixels that both have', () => {
  const whole = rasterizeWorldChunk(source, job('', 10, 26));
  const part = rasterizeWorldChunk(source, job('', 21, 7));
  const rowOf = ({ data, width }: typeof whole, from: number) => [
    ...data.subarray((width * 3 + from) * 4, (width * 3 + from + 7) * 4),
  ];
  expect(rowOf(part, 0)).toEqual(rowOf(whole, 11));
});

/** A worker that runs the real handler on this thread when the test calls `answer`. */
class TestWorker {
  readonly sent: WorldRasterRequest[] = [];
  readonly #listeners = new Map<string, (event: { data?: WorldRasterReply }) => void>();
  readonly #handle = createWorldRasterHandler((data) => this.emit('message', data));
  isRunning = true;

  /**
   * The clone copies the message as a real worker's channel would, so the handler can't share
   * objects with the queue.
   */
  postMessage = (message: WorldRasterRequest): void => void this.sent.push(structuredClone(message));
  terminate = (): void => void (this.isRunning = false);
  addEventListener = (type: string, listener: (event: { data?: WorldRasterReply }) => void): void =>
    void this.#listeners.set(type, listener);

  emit(type: string, data?: WorldRasterReply): void {
    this.#listeners.get(type)!({ data });
  }

  answer(): void {
    // `splice(0)` empties the list before any handling. A job that the queue posts while a reply
    // is being delivered therefore waits for the next `answer`, which gives one painted piece a
    // call.
    for (const message of this.sent.splice(0)) this.#handle(message);
  }
}

let worker: TestWorker;
let done: string[];
let queue: WorldRasterQueue;

beforeEach(() => {
  vi.useFakeTimers();
  // The queue looks for a global `Worker` when it is constructed. Without this stub set
  // beforehand, it could count its worker as failed and never call the starter passed in below.
  vi.stubGlobal('Worker', TestWorker);
  worker = new TestWorker();
  done = [];
  queue = new WorldRasterQueue(
    source,
    ({ key }) => done.push(key),
    () => worker as unknown as RasterWorker,
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// `a` is in flight after the first call, with `b` and `d` waiting. The second call drops `d` and
// adds `c` behind `b`, which keeps its place although `c` is now named first; the third changes
// nothing.
test('what the view has left behind isn’t painted any more; what it still wants isn’t asked for twice', () => {
  queue.enqueue([job('a'), job('b'), job('d')]);
  queue.enqueue([job('a'), job('c'), job('b')]);
  queue.enqueue([job('a'), job('c'), job('b')]);
  for (let i = 0; i < 5; i++) worker.answer();
  expect(done).toEqual(['a', 'b', 'c']);
});

test.each([
  ['falls silent', () => vi.advanceTimersByTime(worldMapSurfaceSettings.workerTimeoutMs)],
  ['fails', () => worker.emit('error')],
  ['reports an error', () => worker.emit('message', { error: 'no memory' })],
])('when the worker %s, this thread goes on with the very piece it owed', (_, fail) => {
  queue.enqueue([job('a'), job('b'), job('c')]);
  // This delivers `a` and leaves `b` posted but unanswered, with `c` waiting. The fault then has
  // to put `b` back ahead of `c`.
  worker.answer();
  fail();
  vi.runAllTimers();
  expect(done).toEqual(['a', 'b', 'c']);
  expect(worker.isRunning).toBe(false);
  expect(queue.getStats()).toMatchObject({ worker: false, workerFailed: true, pending: 0 });
});

test('a disposed queue delivers nothing more', () => {
  queue.enqueue([job('a'), job('b')]);
  queue.dispose();
  // The worker still answers the request it was sent before the disposal; the queue must ignore
  // that late reply.
  worker.answer();
  vi.runAllTimers();
  expect(done).toEqual([]);
});
