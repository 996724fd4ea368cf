import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { activeUnit } from '../../combat/engine/units';
import { abilitiesById } from '../../data/abilities';
import type { CaptureHold } from '../../combat/skills/capture';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { hexToPixel } from '../board/hexGeometry';
import { viewOf } from '../testView';
import { attachBoardGestures } from './boardGestures';

type Kind = 'mouse' | 'touch';

const open = { type: 'PLAINS', height: 0, groundType: 'PLAINS', groundHeight: 0 };
const terrainGrid = new Map<string, typeof open>();
for (let q = -4; q <= 4; q++) for (let r = -4; r <= 4; r++) terrainGrid.set(`${q},${r}`, open);
const enemyHex = { q: 1, r: 0 };

let view: BattleView;
let board: EventTarget;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  vi.stubGlobal('Element', Map);
  vi.stubGlobal('window', globalThis);
  const own = fighter({ equipment: { mainHand: gear('w_sword_1') } });
  view = viewOf(battleOf([own, foe({ combatPos: enemyHex })], { terrainGrid }));
  board = Object.assign(new EventTarget(), view.elements.board, { setPointerCapture: () => {} });
  attachBoardGestures(view, board as HTMLElement);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const send = (type: string, x: number, y: number, pointerType: Kind, pointerId = 1): void => {
  board.dispatchEvent(Object.assign(new Event(type), { clientX: x, clientY: y, pointerType, pointerId, button: 0 }));
};
const pointAt = (hex: { q: number; r: number }): [number, number] => [400 + hexToPixel(hex).x, 300 + hexToPixel(hex).y];
const press = (hex: { q: number; r: number }, kind: Kind, heldMs = 50, drift = 0): void => {
  const [x, y] = pointAt(hex);
  send('pointerdown', x, y, kind);
  if (drift) send('pointermove', x + drift, y, kind);
  vi.advanceTimersByTime(heldMs);
  send('pointerup', x, y, kind);
};
const withSword = (isMobile: boolean): void => {
  const { ui } = view;
  ui.setState({ selectedAbility: abilitiesById.get('SLASH')!, layout: { ...ui.getState().layout, isMobile } });
};
const actionPoints = (): number => activeUnit(view.store.getState())!.currentAP;

test('with fingers the first tap on an enemy shows, the second strikes', () => {
  withSword(true);
  press(enemyHex, 'touch');
  expect([view.ui.getState().attackTargetId, actionPoints()]).toEqual(['foe', 9]);
  press(enemyHex, 'touch');
  expect(actionPoints()).toBeLessThan(9);
});

describe('a figure covers the ground behind it', () => {
  const behind = { q: 1, r: -1 };
  /** The hex that is meant by a mouse on the enemy's face. */
  const pointAtFace = (): unknown => {
    const [x, y] = pointAt(enemyHex);
    send('pointermove', x, y - 70, 'mouse');
    return view.ui.getState().hoveredHex;
  };
  const moveOwn = (combatPos: typeof behind): void =>
    view.store.run((battle) => battle.changeUnit('fighter', (unit) => ({ ...unit, combatPos })));
  afterEach(() => settingsStore.setState({ combatClickEmptyHexToMoveWhenSkillSelected: false }));

  test('with free hands and with a weapon', () => {
    expect(pointAtFace()).toEqual(enemyHex);
    withSword(false);
    expect(pointAtFace()).toEqual(enemyHex);
  });

  test('but not where free ground is asked for', () => {
    view.ui.setState({ selectedAbility: abilitiesById.get('FOOTWORK_SKILL')! });
    expect(pointAtFace()).toEqual(behind);
    withSword(false);
    settingsStore.setState({ combatClickEmptyHexToMoveWhenSkillSelected: true });
    expect(pointAtFace()).toEqual(behind);
    settingsStore.setState({ combatClickEmptyHexToMoveWhenSkillSelected: false });
    view.ui.setState({ capture: { targetId: 'foe' } as CaptureHold });
    expect(pointAtFace()).toEqual(behind);
  });

  test('and an enemy is meant before a comrade whose feet he hides', () => {
    moveOwn(behind);
    withSword(false);
    const [x, y] = pointAt(behind);
    send('pointermove', x + 26, y, 'mouse');
    expect(view.ui.getState().hoveredHex).toEqual(enemyHex);
    view.ui.setState({ selectedAbility: null });
    send('pointermove', x + 26, y - 1, 'mouse');
    expect(view.ui.getState().hoveredHex).toEqual(behind);
  });
});

test('a window as narrow as a phone takes mouse clicks for taps', () => {
  withSword(true);
  press(enemyHex, 'mouse', 1000);
  expect(view.ui.getState().attackTargetId).toBe('foe');
});

test('with a mouse one click strikes, but not the one that ends a drag', () => {
  withSword(false);
  press(enemyHex, 'mouse', 50, 20);
  expect([actionPoints(), view.camera.pan.x]).toEqual([9, 20]);
  press(enemyHex, 'mouse', 50, 3);
  expect(actionPoints()).toBeLessThan(9);
});

test.each([true, false])('an enemy out of reach is not struck, and the player reads why (fingers: %s)', (isMobile) => {
  const far = { q: 3, r: 0 };
  view.store.run((battle) => battle.changeUnit('foe', (unit) => ({ ...unit, combatPos: far })));
  withSword(isMobile);
  press(far, isMobile ? 'touch' : 'mouse');
  expect(view.ui.getState().turnActionHint).toEqual({ primary: '够不着foe', secondary: '射程 1-1 格' });
  expect(actionPoints()).toBe(9);
});

test.each([
  ['still and short', 0, 100, true],
  ['hardly moved', 11, 100, true],
  ['moved away and back', 13, 100, false],
  ['long and still, nothing to preview', 0, 400, false],
])('a touch that is %s', (_, drift, heldMs, isTap) => {
  withSword(true);
  press(enemyHex, 'touch', heldMs, drift);
  expect(view.ui.getState().attackTargetId === 'foe').toBe(isTap);
});

test('a tap on the board is no click on the box that it opens there', () => {
  const lifted = new Event('touchend', { cancelable: true });
  board.dispatchEvent(lifted);
  expect(lifted.defaultPrevented).toBe(true);
});

test('a finger that rests on a free hex shows the way; lifted, it waits for the second tap', () => {
  view.ui.setState(({ layout }) => ({ layout: { ...layout, isMobile: true } }));
  const [x, y] = pointAt({ q: -1, r: 0 });
  send('pointerdown', x, y, 'touch');
  vi.advanceTimersByTime(400);
  expect(view.ui.getState().touchMovePreviewHex).toEqual({ q: -1, r: 0 });
  send('pointerup', x, y, 'touch');
  expect(view.ui.getState()).toMatchObject({ touchMovePreviewHex: null, pendingMoveHex: { q: -1, r: 0 } });
  expect(actionPoints()).toBe(9);
  press({ q: -1, r: 0 }, 'touch');
  expect(actionPoints()).toBe(7);
});

test('two fingers zoom, and lifting them one after the other strikes nobody', () => {
  withSword(true);
  const [x, y] = pointAt(enemyHex);
  send('pointerdown', x, y, 'touch', 1);
  send('pointerdown', x + 100, y, 'touch', 2);
  send('pointermove', x + 150, y, 'touch', 2);
  expect(view.camera.zoom).toBeCloseTo(1.5);
  send('pointerup', x + 150, y, 'touch', 2);
  send('pointerup', x, y, 'touch', 1);
  expect(view.ui.getState().attackTargetId).toBeNull();
});
