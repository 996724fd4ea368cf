/*
 * Runs `LandPainter` without a real canvas and counts the blocks it paints. Each test starts with
 * a new painter, but the looks within a test share it, so their order matters: a count tells what
 * the earlier looks had left to paint.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { worldMapSize } from '../../world/gen/tiles';
import { makeTiles } from '../../world/testWorld';
import type { WorldTile } from '../../world/types';
import { RoadAssetSet } from '../roads/roadPieces';
import { measurePixelRatio } from '../art/pixelRatio';
import { TileImageSet } from '../art/tileImages';
import type { MapFrame } from '../mapFrame';
import type { MapLayers } from '../mapView';
import { stubCanvases } from '../testCanvas';
import { LandPainter } from './landPainter';

/**
 * Without a surface, `update` takes the ground of each block as ready, so no block waits for it.
 */
const layers = {
  surface: null,
  details: null,
  cities: null,
  tiles: new TileImageSet(),
  roadPieces: new RoadAssetSet(),
} as unknown as MapLayers;

const knownLand = makeTiles(worldMapSize).map((tile) => ({ ...tile, explored: true }));
let canvases: ReturnType<typeof stubCanvases>;
let painter: LandPainter;

beforeEach(() => {
  canvases = stubCanvases();
  painter = new LandPainter();
});

interface Look {
  readonly left?: number;
  readonly across?: number;
  readonly isZooming?: boolean;
  readonly tiles?: readonly WorldTile[];
  readonly width?: number;
  readonly ratio?: number;
}

/** How many blocks a look at the map has painted, however many frames that took. */
function look({ left = 40, across = 24, isZooming = false, tiles = knownLand, width = 960, ratio = 1 }: Look): number {
  // `update` reads the pixel ratio from the transform's `a`, so this is all the context it needs
  // here.
  const context = { getTransform: () => ({ a: ratio }) };
  const frame = { context, isZooming, tileSize: width / across, game: { tiles } } as unknown as MapFrame;
  const extent = { left, top: left, across, down: across / 2 };
  let [sum, blocks] = [0, painter.update(frame, extent, layers, 0)];
  // Repeats until a call returns 0 or undefined, so the sum doesn't depend on how many blocks one
  // call manages.
  for (; blocks; blocks = painter.update(frame, extent, layers, 0)) sum += blocks;
  return sum;
}

test('land is painted once, and when the view moves on only what is new', () => {
  const whole = look({});
  expect(whole).toBeGreaterThan(10);
  expect(look({})).toBe(0);
  // One tile further is still inside the window painted at 40; 48 is beyond it and adds a rim.
  expect(look({ left: 41 })).toBe(0);
  const rim = look({ left: 48 });
  expect(rim).toBeGreaterThan(0);
  expect(rim).toBeLessThan(whole);
});

test('nothing is painted while the player zooms, and all of it once when he rests', () => {
  look({});
  for (let across = 25; across <= 60; across++) expect(look({ across, isZooming: true })).toBe(0);
  // Tiles have shrunk from 40 pixels to 16, so the old picture is of no use and the wider view is
  // painted whole.
  const all = look({ across: 60 });
  expect(all).toBeGreaterThan(40);
  expect(look({ across: 60 })).toBe(0);
});

test('under whole fog nothing is painted, until the player gets to know it', () => {
  const known = (reach: number) => makeTiles(worldMapSize).map((tile) => ({ ...tile, explored: tile.x < reach }));
  // The view begins at column 40, so land known up to column 29 doesn't reach it.
  expect(look({ tiles: known(30) })).toBe(0);
  expect(look({ tiles: known(50) })).toBeGreaterThan(0);
  // The tiles are a new array with one more known column, yet blocks already painted aren't
  // painted again.
  expect(look({ tiles: known(51) })).toBe(0);
  expect(look({ tiles: knownLand })).toBeGreaterThan(0);
});

test('no canvas is larger than the web views of phones show, however near the player looks', () => {
  const mostPixels = 12_000_000;
  // At 10 tiles across, a tile would take 137.6 × 3 = 412.8 pixels; `finestTilePx` holds it to
  // 160.
  for (const across of [10, 24, 150]) look({ across, width: 1376, ratio: 3 });
  expect(Math.max(...canvases.map(({ width, height }) => width * height))).toBeLessThan(mostPixels);
  vi.stubGlobal('devicePixelRatio', 3);
  // At the full ratio of 3 this screen would need 18,662,400 pixels, so the ratio must come out
  // lower. The phone below needs under 4 million and keeps its 3.
  expect(1920 * 1080 * measurePixelRatio(1920, 1080) ** 2).toBeLessThan(mostPixels);
  expect(measurePixelRatio(440, 956)).toBe(3);
});
