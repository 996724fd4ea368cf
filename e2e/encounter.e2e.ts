/*
 * Checks that meeting an enemy on the map starts loading the battle, that retreating ends the
 * loading, and that attacking uses what was loaded. The worker of each loaded battle serves as the
 * visible sign: it must close after a retreat, and a second meeting must bring exactly one more.
 */
import type { Worker } from 'playwright-core';
import { expect, test } from 'vitest';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { handOn, mapIsReady } from './hand';
import { returningPlayer, windows } from './player';

const wolves = { id: 'e1', name: '狼群', type: 'BEAST', faction: 'HOSTILE', worldAIType: 'BEAST', x: 12, y: 10, speed: 0 };

test('a battle is loaded while the player reads about the enemy; when he leaves, nothing of it stays', async () => {
  const page = await returningPlayer(windows.desktop, {
    tiles: makeTiles(40),
    cities: [makeCity({ x: 30, y: 30 })],
    entities: [wolves],
    camps: [],
    party: makeParty({ x: 10, y: 10, food: 50, mercenaries: [makeMercenary({ formationIndex: 0 })] }),
    view: 'WORLD_MAP',
  });
  const { press, goEast } = handOn(page, windows.desktop);
  await mapIsReady(page);
  // each battle that is loaded has one, which paints its ground
  const workers: Worker[] = [];
  page.on('worker', (worker) => workers.push(worker));
  const isLoading = () => page.waitForEvent('worker');

  const [worker] = await Promise.all([isLoading(), goEast(2)]);
  // Listens before the retreat, so that a quick end isn't missed.
  const hasEnded = worker.waitForEvent('close');
  await press('撤退');
  await hasEnded;

  await Promise.all([isLoading(), goEast(1)]);
  await press('进攻');
  await page.locator('.combat-scene[data-combat-ready=true]').waitFor({ state: 'attached' });
  // One for each meeting; a third would mean that the attack had loaded its battle anew.
  expect(workers).toHaveLength(2);
});
