/*
 * Checks the rules that hold after every update, on the real store and without a screen. Each test
 * changes a few cells with `update` and reads the settled result, so it covers the guards as well
 * as the recipe. The store is shared by the tests and goes back to the menu before each one.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { City, WorldEntity } from '../world/types';
import { defaultParty } from './defaultParty';
import { enterScene, gameStore, resetToMainMenu, update, type GameView } from './gameStore';
import { askReturnToMainMenu, closeSystemMenu, openSystemMenu } from './systemMenu';

const city = { id: 'c1', name: '邯郸' } as City;
const game = () => gameStore.getState();

beforeEach(resetToMainMenu);

const travel = () => update(() => ({ isGameActive: true, view: 'WORLD_MAP', timeScale: 2 }));

test('an update that changes nothing calls no listener', () => {
  let calls = 0;
  const stop = gameStore.subscribe(() => calls++);
  // Both values are the ones already held after the reset, so `update` hands back the same record,
  // and the store tells its listeners only of a new one.
  update(({ party }) => ({ party, view: 'MAIN_MENU' }));
  stop();
  expect(calls).toBe(0);
});

describe('a scene without its record', () => {
  test.each<GameView>(['CITY', 'EVENT', 'COMBAT', 'BATTLE_RESULT'])('%s gives way to the paused map', (view) => {
    travel();
    enterScene(view);
    expect(game()).toMatchObject({ view: 'WORLD_MAP', timeScale: 0 });
  });

  test('gives way to the menu when no game runs', () => {
    enterScene('COMBAT');
    expect(game().view).toBe('MAIN_MENU');
  });

  test('stays when the record comes with it, and goes with the record', () => {
    travel();
    // View and city must come in the same update. With the view alone, the guard would have led
    // back to the map before the city arrived.
    update(() => ({ view: 'CITY', currentCity: city }));
    expect(game().view).toBe('CITY');
    update(() => ({ currentCity: null }));
    expect(game().view).toBe('WORLD_MAP');
  });
});

test('an encounter ends the camp on the map', () => {
  travel();
  update(() => ({ isEncamped: true }));
  expect(game().isEncamped).toBe(true);
  update(() => ({ pendingEncounter: { id: 'e1' } as WorldEntity }));
  expect(game().isEncamped).toBe(false);
});

describe('the system menu', () => {
  test('stops time on the map until it and the question it led to are closed', () => {
    travel();
    openSystemMenu();
    expect(game().timeScale).toBe(0);
    askReturnToMainMenu();
    expect(game()).toMatchObject({ timeScale: 0, systemMenuOpen: false });
    // The last open dialog is gone, so the guard puts back the 2 that was kept when the menu
    // opened.
    update(() => ({ returnToMenuConfirmOpen: false }));
    expect(game()).toMatchObject({ timeScale: 2, timeScaleBeforeMenu: null });
  });

  test('closes when the scene changes under it, and doesn’t restore time there', () => {
    travel();
    openSystemMenu();
    // Leaving the map drops the kept time scale, so the later return to the map has nothing to
    // restore and time stays at 0.
    update(() => ({ view: 'CITY', currentCity: city }));
    expect(game()).toMatchObject({ systemMenuOpen: false, timeScale: 0 });
    closeSystemMenu();
    enterScene('WORLD_MAP');
    expect(game().timeScale).toBe(0);
  });
});

test('the return to the menu resets the whole game, but not the privacy consent', () => {
  update(() => ({ privacyConsented: true }));
  travel();
  update(({ party }) => ({ party: { ...party, difficulty: 'EXPERT', gold: 900 }, currentCity: city, gameMode: 'TUTORIAL' }));
  resetToMainMenu();
  expect(game()).toMatchObject({
    view: 'MAIN_MENU',
    gameMode: 'STANDARD',
    isGameActive: false,
    currentCity: null,
    privacyConsented: true,
  });
  // Compares by identity: the party must be the shared default record itself, not a changed copy
  // of it.
  expect(game().party).toBe(defaultParty);
});
