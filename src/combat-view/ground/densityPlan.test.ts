/*
 * Checks that ground gets coarser as the battlefield grows, and that the pool of painted pieces
 * stays within its bytes.
 */
import { expect, test } from 'vitest';
import { groundSurfaceConfigs } from '../../combat/field/groundSurfaces';
import { hexToPixel } from '../board/hexGeometry';
import { GroundChunkPool } from './chunkPool';
import { planGroundRasterDensities, type SurfaceCell } from './densityPlan';

const configs = [...groundSurfaceConfigs.values()];

function field(radius: number, groundTypeAt: (q: number) => string): SurfaceCell[] {
  const cells: SurfaceCell[] = [];
  for (let q = -radius; q <= radius; q++) {
    // The limit on q + r cuts the square down to a hexagon: radius 3 gives 37 cells, and radius 15
    // gives 721.
    for (let r = -radius; r <= radius; r++)
      if (Math.abs(q + r) <= radius) cells.push({ ...hexToPixel({ q, r }), groundType: groundTypeAt(q) });
  }
  return cells;
}

test('the ground is as fine as the pool allows for the whole battlefield', () => {
  const plan = (radius: number, groundTypeAt: (q: number) => string) =>
    Object.fromEntries(planGroundRasterDensities(configs, field(radius, groundTypeAt), 45, 0.64));
  expect(plan(3, () => 'SNOW')).toEqual({ SNOW: 80 });
  expect(plan(15, () => 'SNOW')).toEqual({ SNOW: 40 });
  // One factor halves all grounds together, so both end at 20 although each covers only part of
  // the field.
  expect(plan(15, (q) => (q < 0 ? 'SNOW' : 'PLAINS'))).toEqual({ SNOW: 20, PLAINS: 20 });
});

test('the pool keeps within its bytes, and one ground can be thrown out alone', () => {
  const image = (side: number) => ({ width: side, height: side });
  // A piece of 4 by 4 pixels takes 64 bytes, so three fit into 200 and a fourth pushes one out.
  const pool = new GroundChunkPool<{ width: number; height: number }>(200);
  pool.set('SNOW:0,0', image(4));
  pool.set('SNOW:1,0', image(4));
  pool.set('PLAINS:0,0', image(4));
  // This read also makes the piece the most recently used, so the next one thrown out is
  // `SNOW:1,0`.
  expect(pool.get('SNOW:0,0')).toBeDefined();
  pool.set('PLAINS:1,0', image(4));
  expect(pool.get('SNOW:1,0')).toBeUndefined();
  expect(pool.getStats()).toEqual({ chunks: 3, pixelBytes: 192, misses: 1, evictions: 1 });
  pool.clearPrefix('PLAINS:');
  expect(pool.getStats()).toMatchObject({ chunks: 1, pixelBytes: 64 });
});
