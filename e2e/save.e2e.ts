/*
 * Follows one game from local storage into the browser's database. The old save is written and
 * loaded, the page's clock is moved on until the game has saved by itself, and then the old entry
 * is removed, so that the second load can only come from the new place.
 */
import { expect, test } from 'vitest';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { player } from './player';

/** As the first versions kept it: one save, in local storage. */
const oldSave = JSON.stringify({
  tiles: makeTiles(40),
  cities: [makeCity()],
  entities: [],
  camps: [],
  party: makeParty({ x: 20, y: 20, day: 7.5, mercenaries: [makeMercenary({ name: '田单', formationIndex: 0 })] }),
  view: 'WORLD_MAP',
});

/**
 * Runs inside the page through `page.evaluate`, so it may use nothing else from this module. It
 * lists the keys, not the saved texts, and closes the database so that its connection can't block
 * a later upgrade or deletion.
 */
const keptTexts = (): Promise<IDBValidKey[]> =>
  new Promise((resolve) => {
    indexedDB.open('corvan_saves').onsuccess = ({ target }) => {
      const database = (target as IDBOpenDBRequest).result;
      database.transaction('texts').objectStore('texts').getAllKeys().onsuccess = (event) => {
        database.close();
        resolve((event.target as IDBRequest<IDBValidKey[]>).result);
      };
    };
  });

test('an old save is loaded, saved again by itself, and still there after a reload', async () => {
  const page = await player();
  const openSaves = () => page.getByTestId('main-menu-load-game').click();
  const advice = page.getByTestId('tip-toast');
  expect(await page.getByTestId('main-menu-load-game').isDisabled()).toBe(true);

  await page.evaluate((raw) => localStorage.setItem('corvan_lantern_save', raw), oldSave);
  // The clock is replaced before the reload, so the game's timers are set on it and can be moved
  // forward below.
  await page.clock.install();
  await page.reload();
  await openSaves();
  await page.getByRole('button', { name: /^01 田单/ }).click();
  const vow = page.locator('.vow').first();
  await vow.click();
  await vow.click();
  await advice.getByText('点击地图设定目的地').waitFor();

  // Jumps 121 seconds ahead without waiting for them; the save itself still takes real time, hence
  // the poll.
  await page.clock.fastForward(121_000);
  await expect.poll(() => page.evaluate(keptTexts)).toContain('corvan_auto_save');
  await page.evaluate(() => localStorage.removeItem('corvan_lantern_save'));
  await page.reload();
  await openSaves();
  await page.getByRole('button', { name: /自动存档/ }).click();
  await page.getByTestId('save-load-panel').waitFor({ state: 'detached' });
  await page.getByTestId('map-preparation-loading').waitFor({ state: 'detached' });
  expect(await page.getByTestId('main-menu-load-game').count()).toBe(0);
  // tips that were shown don't come again
  expect(await advice.count()).toBe(0);
});
