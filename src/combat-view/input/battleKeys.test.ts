/*
 * Sends single key events to `handleBattleKey` and reads the outcome from the stores, the camera
 * and the `preventDefault` spy. Each call of `press` builds its own battle, so no key press
 * affects another.
 */
import { expect, test, vi } from 'vitest';
import { activeUnit } from '../../combat/engine/units';
import { battleOf, fighter, foe, gear } from '../../combat/testBattle';
import type { CombatUnit } from '../../combat/types';
import { viewOf } from '../testView';
import { handleBattleKey } from './battleKeys';

// `isTyping` needs this global for its `instanceof` check, which would throw without it. Any class
// will do, as the target is null.
vi.stubGlobal('HTMLElement', Map);

const press = (key: string, held: Partial<KeyboardEvent> = {}, first: Partial<CombatUnit> = {}) => {
  const view = viewOf(
    battleOf([
      fighter({ equipment: { mainHand: gear('w_sword_1') }, ...first }),
      fighter({ id: 'second' }),
      foe({ combatPos: { q: 4, r: 0 } }),
    ]),
  );
  const preventDefault = vi.fn<() => void>();
  // `held` is spread last, so a test can add modifiers or `repeat`, or replace the defaults.
  handleBattleKey(view, { key, preventDefault, target: null, ...held } as unknown as KeyboardEvent);
  return { view, isTaken: preventDefault.mock.calls.length > 0 };
};

test('keys choose abilities, pass the turn and move the view', () => {
  expect(press('1').view.ui.getState().selectedAbility).not.toBeNull();
  // A capital letter, as with Shift or Caps Lock, must find the same order.
  expect(activeUnit(press('F').view.store.getState())!.id).toBe('second');
  expect(activeUnit(press(' ').view.store.getState())!.waitCount ?? 0).toBe(0);
  expect(press('w').view.camera.pan.y).toBe(30);
  expect(press('+').view.camera.zoom).toBeCloseTo(1.1);
});

test('the key of an ability that can’t be used now says why', () => {
  expect(press('1').view.ui.getState().turnActionHint).toBeNull();
  expect(press('1', {}, { currentAP: 0 }).view.ui.getState().turnActionHint?.primary).toBe('行动点不足（需要 4）');
});

test('a key held down gives its order once, but keeps moving the view', () => {
  expect(activeUnit(press('f', { repeat: true }).view.store.getState())!.id).not.toBe('second');
  expect(press('w', { repeat: true }).view.camera.pan.y).toBe(30);
});

test('keys pressed with Ctrl, Alt or Meta are left to the browser', () => {
  // Shows that the plain key is taken, so that the refusals below can only come from the
  // modifiers.
  expect(press('r').isTaken).toBe(true);
  for (const held of [{ ctrlKey: true }, { metaKey: true }, { altKey: true }]) expect(press('r', held).isTaken).toBe(false);
});
