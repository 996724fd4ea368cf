import { beforeEach, expect, test, vi } from 'vitest';
import { worldMapSize } from '../../world/gen/tiles';
import { firstCamera, keepWithBand, returnToBand, type WorldMapCamera } from '../camera';
import { MapGestures } from './mapGestures';

const rect = { left: 0, top: 0, width: 800, height: 400 };
const band = { x: 50, y: 60 };
let camera: WorldMapCamera;
let gestures: MapGestures;
const events = { onMove: vi.fn<() => void>(), onZoom: vi.fn<() => void>(), onTap: vi.fn<() => void>() };

beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers();
  camera = firstCamera(band);
  gestures = new MapGestures(camera, () => rect, events);
});

const at = (x: number, y = 200) => ({ x, y });
/** The map column under a point of the canvas. */
const columnUnder = (x: number) => camera.centre.x + (x / rect.width - 0.5) * camera.viewportWidth;

function drag(distance: number): void {
  gestures.press(1, at(400));
  gestures.move(1, at(400 + distance));
  gestures.release(1);
  keepWithBand(camera, band);
}

test('a short press is an order, and the view stays with the band; a drag leaves it where the finger let go', () => {
  drag(3);
  expect(events.onTap).toHaveBeenCalledOnce();
  expect(camera.centre.x).toBe(50.5);
  drag(100);
  expect(events.onTap).toHaveBeenCalledOnce();
  expect(camera.centre.x).toBeCloseTo(50.5 - 3);
  expect(camera.followParty).toBe(false);
});

test('the second of two quick taps gives no order while the land slides back under it, otherwise it corrects the first', () => {
  const tap = (timeStamp: number): void => {
    gestures.press(1, at(400));
    gestures.release(1, timeStamp);
  };
  events.onTap.mockImplementationOnce(() => returnToBand(camera));
  drag(100);
  tap(0);
  tap(200);
  expect(events.onTap).toHaveBeenCalledOnce();
  camera.gliding = false;
  tap(300);
  expect(events.onTap).toHaveBeenCalledTimes(2);
});

test('two fingers zoom about the point between them, down to ten tiles; then one goes on dragging without a jump', () => {
  gestures.press(1, at(300));
  gestures.press(2, at(400));
  const column = columnUnder(400);
  gestures.move(2, at(500));
  expect(camera.viewportWidth).toBe(12);
  expect(columnUnder(400)).toBeCloseTo(column);
  gestures.move(2, at(700));
  gestures.move(2, at(760));
  expect(camera.viewportWidth).toBe(10);
  expect(events.onZoom).toHaveBeenCalledTimes(2);

  const before = camera.centre.x;
  gestures.release(1);
  gestures.move(2, at(760));
  expect(camera.centre.x).toBe(before);
  gestures.release(2);
  expect(events.onTap).not.toHaveBeenCalled();
});

test('the wheel keeps the land under the pointer, and stops at both ends', () => {
  const column = columnUnder(0);
  gestures.turnWheel(100, at(0));
  expect(camera.viewportWidth).toBe(26);
  expect(columnUnder(0)).toBeCloseTo(column);
  for (let i = 0; i < 100; i++) gestures.turnWheel(100, at(0));
  expect(camera.viewportWidth).toBe(worldMapSize);
  events.onMove.mockClear();
  gestures.turnWheel(100, at(0));
  expect(events.onMove).not.toHaveBeenCalled();
  vi.runAllTimers();
  expect(camera.zooming).toBe(false);
});

test('the view glides back to the band and then keeps with it', () => {
  drag(200);
  returnToBand(camera);
  keepWithBand(camera, band);
  expect(camera.gliding).toBe(true);
  for (let i = 0; i < 60; i++) keepWithBand(camera, band);
  expect(camera).toMatchObject({ gliding: false, centre: { x: 50.5, y: 60.5 } });
});

test('a touch that the system cancels gives no order', () => {
  gestures.press(1, at(400));
  gestures.cancel();
  gestures.release(1);
  expect(events.onTap).not.toHaveBeenCalled();
  expect(camera.dragging).toBe(false);
});
