/*
 * Runs the camera moves on test views and judges them by which hexes end up in view. The siege
 * cases share one battle and differ only in the size of the board. The slide case hands out the
 * frames itself, so its times are exact.
 */
import { expect, test, vi } from 'vitest';
import { battleOf, fighter, foe } from '../../combat/testBattle';
import { hexToPixel } from '../board/hexGeometry';
import { FrameLoops } from '../frameLoops';
import { viewOf } from '../testView';
import { bringIntoView, isInView, openSiege } from './cameraMoves';

const man = { q: -6, r: 2 };
const gate = foe({ id: 'gate', combatRole: 'SIEGE_GATE', isCombatStructure: true, combatPos: { q: 3, r: -1 } });
const siege = { layoutId: 'SIEGE_BORDER', gateUnitId: 'gate', tier: 1 } as never;

const siegeIn = (width: number, height: number) => {
  const view = viewOf(battleOf([fighter({ combatPos: man }), gate], { siege }));
  view.elements.size = { width, height };
  // Set before the opening, because the pan is worked out from the current zoom and would not fit
  // a later one.
  view.camera.zoom = 0.58;
  openSiege(view);
  return view;
};

test('a siege opens with the gate at its place when the active unit fits in beside it', () => {
  const view = siegeIn(1440, 900);
  expect(isInView(view, man)).toBe(true);
  expect(720 + (hexToPixel(gate.combatPos).x + view.camera.pan.x) * 0.58).toBeCloseTo(1440 * 0.84 * 0.45);
});

test('on a phone it opens on the active unit', () => {
  const view = siegeIn(390, 844);
  expect([isInView(view, man), isInView(view, gate.combatPos)]).toEqual([true, false]);
});

test('the view ends with the man whose turn it is, even if it still slides to the one before him', () => {
  const drawn: FrameRequestCallback[] = [];
  vi.stubGlobal('requestAnimationFrame', (draw: FrameRequestCallback) => drawn.push(draw));
  // The queue is emptied before its callbacks run, so a frame that one of them requests waits for
  // the next time.
  const pass = (...times: number[]) => times.forEach((time) => drawn.splice(0).forEach((draw) => draw(time)));
  const view = Object.assign(viewOf(battleOf([])), { frames: new FrameLoops(), isReducedMotion: () => false });
  const [before, now] = [
    { q: 14, r: -4 },
    { q: -10, r: 4 },
  ];
  bringIntoView(view, before);
  pass(0, 100);
  bringIntoView(view, now);
  // The second slide starts at 120 and lasts 300 ms, so 500 is past its end. The first gives up at
  // 120, being no longer the newest.
  pass(120, 200, 300, 500);
  expect([isInView(view, before), isInView(view, now)]).toEqual([false, true]);
  vi.unstubAllGlobals();
});
