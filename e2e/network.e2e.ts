import { expect, test } from 'vitest';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { returningPlayer, windows } from './player';

const save = {
  tiles: makeTiles(40),
  cities: [makeCity()],
  entities: [],
  camps: [],
  party: makeParty({ x: 20, y: 20, day: 7.9, food: 50, mercenaries: [makeMercenary({ formationIndex: 0 })] }),
  view: 'WORLD_MAP',
};

test('a gap in the connection costs a wait, never the game', async () => {
  let isCut = true;
  const page = await returningPlayer(windows.desktop, save, (page) =>
    page.route(/\/((SystemMenu|runWorld)-[^/]+\.js|gold[^/]*|[^/]+\.woff2)$/, (route) =>
      isCut ? route.abort() : route.continue(),
    ),
  );
  const coin = page.getByRole('img', { name: '金钱' }).first();
  const width = () => coin.evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  const lostLetters = () => page.evaluate(() => [...document.fonts].filter(({ status }) => status === 'error').length);
  await page.locator('[data-world-map-presentation=ready]').waitFor();
  await page.getByRole('button', { name: '系统' }).click();
  await page.getByText('连接中断，恢复后会自动继续。').waitFor();
  expect(await width()).toBe(0);
  expect(await lostLetters()).toBeGreaterThan(0);
  isCut = false;
  await expect.poll(width).toBeGreaterThan(0);
  await expect.poll(lostLetters).toBe(0);
  await page.getByRole('dialog', { name: '系统' }).getByRole('button', { name: '关闭' }).click();

  await page.getByRole('button', { name: '扎营' }).click();
  await expect.poll(() => page.getByText(/第 ?8 ?天/).count()).toBeGreaterThan(0);
});
