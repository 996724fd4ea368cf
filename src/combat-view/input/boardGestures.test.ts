/*
 * Plays pointer, touch and context menu events on a stand-alone event target and checks what the
 * board's gestures make of them. `beforeEach` sets up a new battle, a view and listeners under a
 * fake clock; `send` fires one event, and `press` combines several into a tap, a hold or a drag.
 * The results are read from the UI state, the camera and the action points of the active unit,
 * which start at 9: points spent mean that an order was carried out.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { activeUnit } from '../../combat/engine/units';
import { abilitiesById } from '../../data/abilities';
import type { CaptureHold } from '../../combat/skills/capture';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import type { CombatUnit } from '../../combat/types';
import { settingsStore } from '../../platform/settings';
import type { BattleView } from '../battleView';
import { hexToPixel } from '../board/hexGeometry';
import { viewOf } from '../testView';
import { attachBoardGestures } from './boardGestures';

type Kind = 'mouse' | 'touch';

const open = { type: 'PLAINS', height: 0, groundType: 'PLAINS', groundHeight: 0 };
const terrainGrid = new Map<string, typeof open>();
// Open ground of 81 cells, with q and r each from -4 to 4, keyed as `q,r`.
for (let q = -4; q <= 4; q++) for (let r = -4; r <= 4; r++) terrainGrid.set(`${q},${r}`, open);
const enemyHex = { q: 1, r: 0 };

let view: BattleView;
let board: EventTarget;

beforeEach(() => {
  // `performance` is faked along with the timers, so one call of `advanceTimersByTime` both fires
  // the hold timer and ages the press by the same time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  vi.stubGlobal('Element', Map);
  // The gestures start their timer with `window.setTimeout`; this leads it to the faked one.
  vi.stubGlobal('window', globalThis);
  const own = fighter({ equipment: { mainHand: gear('w_sword_1') } });
  const friend = fighter({ id: 'friend', combatPos: { q: -4, r: 4 } });
  view = viewOf(battleOf([own, foe({ combatPos: enemyHex }), friend], { terrainGrid }));
  // A real `EventTarget` dispatches the events, and the properties of the view's board are copied
  // onto it. `setPointerCapture` has to exist because each accepted `pointerdown` calls it.
  board = Object.assign(new EventTarget(), view.elements.board, { setPointerCapture: () => {} });
  attachBoardGestures(view, board as HTMLElement);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const send = (type: string, x: number, y: number, pointerType: Kind, pointerId = 1): void => {
  const event = Object.assign(new Event(type), { clientX: x, clientY: y, pointerType, pointerId, button: 0 });
  // `timeStamp` is read-only on an event, so plain assignment wouldn't work. It takes the faked
  // time, from which the handler computes how long a press lasted.
  board.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: performance.now() }));
};
/**
 * Screen position of a hex while the camera is unmoved, with the middle of the board at 400, 300.
 */
const pointAt = (hex: { q: number; r: number }): [number, number] => [400 + hexToPixel(hex).x, 300 + hexToPixel(hex).y];
/**
 * Goes down, perhaps drifts to the right, waits, and is lifted where it came down. A drift
 * therefore shows only in the farthest distance travelled, not in the end point.
 */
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
  // The first tap has marked the target and cost nothing.
  expect([view.ui.getState().attackTargetId, actionPoints()]).toEqual(['foe', 9]);
  press(enemyHex, 'touch');
  expect(actionPoints()).toBeLessThan(9);
});

describe('a point means the thing there that the selected order applies to:', () => {
  const behind = { q: 1, r: -1 };
  // Pixel offsets from the place where a unit stands; negative is up. Both points are over the
  // unit's picture, but the lower one may also mean the hex behind it.
  const [face, chest] = [-70, -50];
  /** The hex that the mouse means when it is so far above (negative) the place where a unit stands. */
  const pointAbove = (hex: typeof behind, height: number, aside = 0): unknown => {
    const [x, y] = pointAt(hex);
    send('pointermove', x + aside, y + height, 'mouse');
    return view.ui.getState().hoveredHex;
  };
  const change = (id: string, changes: Partial<CombatUnit>): void =>
    view.store.run((battle) => battle.changeUnit(id, (unit) => ({ ...unit, ...changes })));
  const take = (abilityId: string): void => view.ui.setState({ selectedAbility: abilitiesById.get(abilityId)! });
  // The settings store outlives a single test, so the option is put back for the next one.
  afterEach(() => settingsStore.setState({ combatClickEmptyHexToMoveWhenSkillSelected: false }));

  test('with nothing selected, the hex behind a unit, or the unit when the point is on its face', () => {
    expect([pointAbove(enemyHex, face), pointAbove(enemyHex, chest)]).toEqual([enemyHex, behind]);
    // Without action points the hex behind can't be walked to, and the same point now means the
    // unit.
    change('fighter', { currentAP: 0 });
    expect(pointAbove(enemyHex, chest)).toEqual(enemyHex);
  });

  test('a ram has no face and hides no way', () => {
    change('foe', { combatRole: 'SIEGE_RAM' });
    expect(pointAbove(enemyHex, chest)).toEqual(behind);
  });

  test('whoever stands before the doors of a wall is meant, not the doors', () => {
    // From 3, -2 these offsets make the gate cover 3, -2 and 3, -1 and 3, 0.
    const combatFootprintOffsets = [0, 1, 2].map((r) => ({ q: 0, r }));
    change('foe', { combatRole: 'SIEGE_GATE', isCombatStructure: true, combatPos: { q: 3, r: -2 }, combatFootprintOffsets });
    change('friend', { combatPos: behind });
    change('fighter', { currentAP: 0 });
    expect(pointAbove(behind, chest)).toEqual(behind);
  });

  test('an attack means an enemy in reach, also over the feet of an ally behind him', () => {
    take('SLASH');
    expect([pointAbove(enemyHex, face), pointAbove(enemyHex, chest)]).toEqual([enemyHex, enemyHex]);
    settingsStore.setState({ combatClickEmptyHexToMoveWhenSkillSelected: true });
    expect(pointAbove(enemyHex, chest)).toEqual(enemyHex);
    // Now the attacker himself stands on the hex pointed at. A point 26 pixels beside his feet
    // still means the enemy, since he can't strike himself.
    change('fighter', { combatPos: behind });
    expect(pointAbove(behind, 0, 26)).toEqual(enemyHex);
  });

  test('a skill means someone whom it can be used on, also behind its user', () => {
    const friendHex = { q: 0, r: -1 };
    change('friend', { combatPos: friendHex });
    take('ROTATION_SKILL');
    expect(pointAbove(friendHex, 0)).toEqual(friendHex);
    // nor does a click on someone out of its reach walk past him
    const farHex = { q: -2, r: 0 };
    change('friend', { combatPos: farHex });
    settingsStore.setState({ combatClickEmptyHexToMoveWhenSkillSelected: true });
    expect(pointAbove(farHex, chest)).toEqual(farHex);
  });

  test('a leap and a throw go to free ground', () => {
    take('FOOTWORK_SKILL');
    // The same point on the face meant the enemy when nothing was selected; a leap can't end on
    // him.
    expect(pointAbove(enemyHex, face)).toEqual(behind);
    take('XIANGYU_CAPTURE');
    change('foe', { combatPos: { q: 0, r: -1 } });
    change('friend', { combatPos: { q: 0, r: 2 } });
    // Only `targetId` is filled in, hence the cast. It tells the throw who is being held.
    view.ui.setState({ capture: { targetId: 'foe' } as CaptureHold });
    expect(pointAbove({ q: 0, r: 2 }, chest)).toEqual({ q: 0, r: 1 });
  });
});

test('a window as narrow as a phone treats mouse clicks as taps', () => {
  withSword(true);
  // A full second is too long for a quick tap, but the time limit applies to fingers only.
  press(enemyHex, 'mouse', 1000);
  expect(view.ui.getState().attackTargetId).toBe('foe');
});

test('with a mouse one click strikes, but not the one that ends a drag', () => {
  withSword(false);
  press(enemyHex, 'mouse', 50, 20);
  // The drag of 20 pixels at zoom 1 has moved the pan by 20 and spent nothing.
  expect([actionPoints(), view.camera.pan.x]).toEqual([9, 20]);
  // A drift of 3 pixels stays within the slack and still counts as a click.
  press(enemyHex, 'mouse', 50, 3);
  expect(actionPoints()).toBeLessThan(9);
});

test('with a sword in hand, a right click on the hex behind an enemy walks there, and the mouse goes on aiming at him', () => {
  withSword(false);
  const [x, y] = pointAt(enemyHex);
  // 50 pixels up is chest height, which means the free hex behind the enemy once the sword is
  // disregarded. The handler then hovers again with the sword, so the enemy's hex is the one left
  // in the state.
  send('contextmenu', x, y - 50, 'mouse');
  // the price of one step
  expect([actionPoints(), view.ui.getState().hoveredHex]).toEqual([7, enemyHex]);
});

test.each([true, false])('an enemy out of reach is not struck, and the player reads why (fingers: %s)', (isMobile) => {
  const far = { q: 3, r: 0 };
  // Three hexes away, while the sword reaches one.
  view.store.run((battle) => battle.changeUnit('foe', (unit) => ({ ...unit, combatPos: far })));
  withSword(isMobile);
  press(far, isMobile ? 'touch' : 'mouse');
  expect(view.ui.getState().turnActionHint).toEqual({ primary: '够不着foe', secondary: '射程 1-1 格' });
  expect(actionPoints()).toBe(9);
});

// Columns are the drift in pixels, the time held in milliseconds and whether it is a tap. Drifts
// of 11 and 13 lie on either side of the allowed slack. In the last row the selected ability keeps
// the way preview from starting, so the long hold isn't excused as one.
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
  // Must be cancelable, because the handler leaves other events alone.
  const lifted = new Event('touchend', { cancelable: true });
  board.dispatchEvent(lifted);
  expect(lifted.defaultPrevented).toBe(true);
});

test('a finger that rests on a free hex shows the way; lifted, it waits for the second tap', () => {
  view.ui.setState(({ layout }) => ({ layout: { ...layout, isMobile: true } }));
  const [x, y] = pointAt({ q: -1, r: 0 });
  send('pointerdown', x, y, 'touch');
  // Long enough for the hold timer to fire, and too long for a quick tap. The lift below counts as
  // a tap only because a preview was shown.
  vi.advanceTimersByTime(400);
  expect(view.ui.getState().touchMovePreviewHex).toEqual({ q: -1, r: 0 });
  send('pointerup', x, y, 'touch');
  expect(view.ui.getState()).toMatchObject({ touchMovePreviewHex: null, pendingMoveHex: { q: -1, r: 0 } });
  expect(actionPoints()).toBe(9);
  press({ q: -1, r: 0 }, 'touch');
  // The second tap takes the step, which costs 2 of the 9 points.
  expect(actionPoints()).toBe(7);
});

test('two fingers zoom, and lifting them one after the other strikes nobody', () => {
  withSword(true);
  const [x, y] = pointAt(enemyHex);
  send('pointerdown', x, y, 'touch', 1);
  send('pointerdown', x + 100, y, 'touch', 2);
  send('pointermove', x + 150, y, 'touch', 2);
  // The fingers were 100 pixels apart and are now 150, so the zoom goes from 1 to 1.5.
  expect(view.camera.zoom).toBeCloseTo(1.5);
  // The remaining finger starts a new press that may pan but not tap, so lifting it over the enemy
  // selects no target.
  send('pointerup', x + 150, y, 'touch', 2);
  send('pointerup', x, y, 'touch', 1);
  expect(view.ui.getState().attackTargetId).toBeNull();
});
