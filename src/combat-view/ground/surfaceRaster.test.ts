/*
 * Checks that ground rasterizing depends on its arguments alone: pieces of the plane must equal
 * the whole byte for byte, weights must add up to 1, and texels must fold, tint and clamp
 * predictably. One config and three generated textures serve the cases, which copy the config
 * where they need other values.
 */
import { expect, test } from 'vitest';
import type { GroundSurfaceConfig } from '../../combat/field/groundSurfaces';
import {
  groundNoiseHash,
  mirrorRepeatIndex,
  rasterizeGroundSurface,
  type RgbaPixels,
  sampleGroundVariantWeights,
} from './surfaceRaster';

const config: GroundSurfaceConfig = {
  groundType: 'MOOR',
  enabled: true,
  variantIds: ['MOOR', 'MOOR_02', 'MOOR_03'],
  variantColorScales: [
    { red: 1, green: 1, blue: 1 },
    { red: 2, green: 0.5, blue: 1 },
    { red: 1, green: 1, blue: 0 },
  ],
  regionSizeHex: 4,
  blendWidthHex: 1.2,
  warpStrengthHex: 1.1,
  edgeNoiseSizeHex: 0.3,
  edgeNoiseStrengthHex: 0.2,
  textureSizeHex: 2.2,
  pixelsPerHex: 10,
  chunkSizePx: 64,
  weightStepPx: 3,
  cacheMaxChunks: 8,
  gridAlpha: 0,
  cacheUsageRatio: 1,
};

/** Every texel another colour. */
const texture = (width: number, height: number): RgbaPixels => ({
  width,
  height,
  data: Uint8ClampedArray.from({ length: width * height * 4 }, (_, i) => (i * 37) % 251),
});
/**
 * Three different sizes, each stretched over the same 22 pixels (2.2 hexes × 10 pixels per hex),
 * so most pixels need interpolation.
 */
const textures = [texture(16, 16), texture(9, 14), texture(16, 8)];

const paint = (originX: number, originY: number, width: number, height: number) =>
  rasterizeGroundSurface(textures, config, 77, { originX, originY, width, height });

test('a rectangle is the same as the pieces that it is made of, with negative coordinates too', () => {
  const whole = paint(-37, -21, 60, 40);
  // These cuts start pieces at x = -14 and y = -4, off the multiples of the weight step 3. They
  // still match because the lattice is anchored to the plane, here at -15 and -6, and not to the
  // rectangle.
  for (const [left, top, width, height] of [
    [0, 0, 23, 17],
    [23, 0, 37, 17],
    [0, 17, 60, 23],
  ] as const) {
    const piece = paint(-37 + left, -21 + top, width, height);
    for (let row = 0; row < height; row++) {
      const at = ((top + row) * whole.width + left) * 4;
      expect(piece.data.slice(row * width * 4, (row + 1) * width * 4)).toEqual(whole.data.slice(at, at + width * 4));
    }
  }
});

test('far from any border a point shows one texture alone, and everywhere the weights add up', () => {
  const plain = { ...config, warpStrengthHex: 0, edgeNoiseStrengthHex: 0 };
  const weights = new Float32Array(3);
  let [alone, blended] = [0, 0];
  for (let x = -20; x < 20; x += 0.5) {
    sampleGroundVariantWeights(x, x / 3, 5, plain, weights);
    expect(weights.reduce((sum, weight) => sum + weight, 0)).toBeCloseTo(1, 5);
    if (Math.max(...weights) > 0.9999) alone += 1;
    else blended += 1;
  }
  expect(alone).toBeGreaterThan(20);
  expect(blended).toBeGreaterThan(5);
});

test('a tinted colour is at most 255; a missing or incomplete texture is refused', () => {
  const bright = texture(4, 4);
  bright.data.fill(200);
  const twice = config.variantColorScales.map(() => ({ red: 2, green: 1, blue: 0 }));
  const rect = { originX: 0, originY: 0, width: 2, height: 1 };
  // Textures and tints are all alike, so region weights can't matter: red 200 × 2 = 400 is clamped
  // to 255, green stays 200, blue becomes 0.
  const { data } = rasterizeGroundSurface([bright, bright, bright], { ...config, variantColorScales: twice }, 1, rect);
  expect([...data]).toEqual([255, 200, 0, 255, 255, 200, 0, 255]);
  const refusal = 'Ground surface requires every configured RGBA texture';
  expect(() => rasterizeGroundSurface(textures.slice(1), config, 1, rect)).toThrow(refusal);
  // The data still holds 4 × 4 × 4 = 64 bytes, while a width of 5 calls for 80.
  const torn = { ...bright, width: 5 };
  expect(() => rasterizeGroundSurface([torn, bright, bright], config, 1, rect)).toThrow(refusal);
});

test('textures are repeated, every second time mirrored, in both directions', () => {
  // With length 3 the period is 6: index 3 folds to 6 - 3 - 1 = 2, so edge texels appear twice in
  // a row.
  expect([-4, -3, -2, -1, 0, 1, 2, 3, 4, 5, 6].map((index) => mirrorRepeatIndex(index, 3))).toEqual([
    2, 2, 1, 0, 0, 1, 2, 2, 1, 0, 0,
  ]);
});

test('the noise is the same on every device', () => {
  expect([groundNoiseHash(0, 0, 0, 0), groundNoiseHash(1, 0, 0, 0)]).toEqual([0, 0.4475506478920579]);
});
