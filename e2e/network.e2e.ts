/*
 * Starts a saved game and the tutorial while requests for the game's own files are refused or held
 * back, and checks what the player sees in the meantime. Both tests set their route before the
 * reload that needs it. In the first, a set of patterns is consulted at each request, so deleting
 * a pattern lets the next request for that file through.
 */
import { expect, test } from 'vitest';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { player, returningPlayer, windows } from './player';

/**
 * Day 7.9 is a tenth of a day short of 8, so the camp at the end of the test soon brings up the
 * text for day 8.
 */
const save = {
  tiles: makeTiles(40),
  cities: [makeCity()],
  entities: [],
  camps: [],
  party: makeParty({ x: 20, y: 20, day: 7.9, food: 50, mercenaries: [makeMercenary({ formationIndex: 0 })] }),
  view: 'WORLD_MAP',
};

test('a gap in the connection costs a wait, never the game', async () => {
  const [style, code, picture, letters] = [/\/Play-[^/]+\.css/, /\/Play-[^/]+\.js/, /\/gold[^/]*$/, /\.woff2$/];
  const lost = new Set([style, code, picture, letters]);
  const page = await returningPlayer(windows.desktop, save, async (page) => {
    await page.route('**', (route) =>
      [...lost].some((file) => file.test(route.request().url())) ? route.abort() : route.continue(),
    );
    // the code is refused until it is asked for under another address, as Firefox needs it
    void page.waitForRequest(/\/Play-[^/]+\.js\?/).then(() => lost.delete(code));
    // Neither wait is awaited: both can end only after the reload, and `returningPlayer` reloads
    // only once this function has returned.
    void page
      .getByText('连接中断，恢复后会自动继续。')
      .waitFor()
      .then(() => lost.delete(style));
  });
  // The game has opened, so the code and the style sheet must have been let through; the picture
  // and the letters are still refused.
  expect([...lost]).toEqual([picture, letters]);
  expect(await page.evaluate(() => [...document.styleSheets].some(({ href }) => href?.includes('/Play-')))).toBe(true);
  const coin = page.getByRole('img', { name: '金钱' }).first();
  const width = () => coin.evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  const lostLetters = () => page.evaluate(() => [...document.fonts].filter(({ status }) => status === 'error').length);
  await page.locator('[data-world-map-presentation=ready]').waitFor();
  expect(await width()).toBe(0);
  expect(await lostLetters()).toBeGreaterThan(0);
  lost.clear();
  await expect.poll(width).toBeGreaterThan(0);
  await expect.poll(lostLetters).toBe(0);
  await page.getByRole('button', { name: '扎营' }).click();
  await expect.poll(() => page.getByText(/第 ?8 ?天/).count()).toBeGreaterThan(0);
});

test('a player who wants the tutorial before its code is there sees that it is loading', async () => {
  const page = await player(windows.desktop);
  let arrive!: () => void;
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  await page.route(/\/Play-[^/]+\.js/, (route) => arrival.then(() => route.continue()));
  await page.reload();
  await page.getByTestId('main-menu-tutorial').click();
  await expect.poll(() => page.getByText('连接较慢，正在加载…').count()).toBe(1);
  arrive();
  await expect.poll(() => page.getByTestId('tutorial-guide-goal').count()).toBe(1);
});
