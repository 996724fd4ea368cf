/*
 * Checks the camera's arithmetic on plain numbers: zoom limits, the zoom a battle begins with, and
 * the pans for zooming, sieges and a won field.
 */
import { expect, test } from 'vitest';
import { battleOf } from '../../combat/testBattle';
import { clampCombatZoom, firstCamera, siegeCameraOffset, victoryCameraPanOffset, zoomAnchoredPan } from './camera';

test.each([
  [Number.NaN, 0.8],
  [5, 2],
  [0.1, 0.4],
  [1.25, 1.25],
])('a zoom of %d becomes %d', (wanted, zoom) => {
  expect(clampCombatZoom(wanted)).toBe(zoom);
});

// These hold only while no zoom is stored, as a stored one would win. The tall phone gets 390 /
// 640 ≈ 0.61, which is less than the default 0.8.
test.each([
  ['a phone held wide', { width: 844, height: 390 }, 0.8],
  ['a phone held tall, so that both sides fit,', { width: 390, height: 844 }, 0.61],
  ['a large window', { width: 1920, height: 1080 }, 1.25],
])('%s shows its first battle at its own zoom', (_, window, zoom) => {
  expect(firstCamera(battleOf([]), window).zoom).toBeCloseTo(zoom);
});

test('the point under the fingers moves with them', () => {
  const pan = { x: 30, y: -20 };
  const [from, to, oldZoom, newZoom] = [{ x: 100, y: 50 }, { x: 140, y: 10 }, 0.8, 1.6];
  const moved = zoomAnchoredPan(pan, from, to, oldZoom, newZoom);
  // The board point under the old anchor: x = 100 / 0.8 - 30 = 95. The new pan of -7.5 draws it at
  // (95 - 7.5) × 1.6 = 140.
  const under = { x: from.x / oldZoom - pan.x, y: from.y / oldZoom - pan.y };
  expect((under.x + moved.x) * newZoom).toBeCloseTo(to.x);
  expect((under.y + moved.y) * newZoom).toBeCloseTo(to.y);
});

test('a siege opens with the gate at its share of the free width', () => {
  const gate = { x: 200, y: 0 };
  const { x, y } = siegeCameraOffset(1000, 0.5, gate, 80, 0.45, 0.16);
  expect(500 + (gate.x + x) * 0.5).toBeCloseTo(1000 * 0.84 * 0.45);
  expect(y).toBe(-80);
});

test('the camera’s move over a won field begins after a delay, and comes to rest', () => {
  const at = (elapsed: number) => victoryCameraPanOffset(elapsed, 450, 1450, 96);
  // At 1175 half of the 1450 ms has passed, and easing leaves one half as it is: 48 of 96.
  expect([at(450), at(450 + 725), at(5000)]).toEqual([0, 48, 96]);
});
