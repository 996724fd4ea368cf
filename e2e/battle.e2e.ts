/*
 * Checks battles called up through the game master's panel, which opens when "ktrw" is typed on
 * the menu. The first test runs in each window and follows the loot from victory back to the menu;
 * the others cover a lost connection and the diagnostic record. Where an event follows a press,
 * its listener is set up beforehand, since an event that has already fired can't be awaited.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { presser, tapTwice } from './hand';
import { player, windows } from './player';

test.each(Object.entries(windows))(
  '%s: the game master calls up a battle, wins it and takes the loot home',
  async (_, window) => {
    const page = await player(window);
    await page.keyboard.type('ktrw');
    const panel = page.getByTestId('gm-panel');
    const press = presser(page, window);

    await panel.getByRole('tab', { name: '战场' }).click();
    // Tried without a team first: the game must refuse with a message before the team is made
    // ready.
    await press('发起自定义战斗');
    await page.getByText('当前没有可出战成员').waitFor();
    await press('整备队伍');
    await panel.getByRole('switch', { name: '自动胜利' }).click();
    // a boss camp always leaves loot
    await press('进入传奇营地');

    await page.getByText('战 斗 胜 利').waitFor();
    await press('继续');
    const room = page.getByText('背包容量');
    // The capacity text serves as a fingerprint of the bag: throwing everything away must change
    // it, and picking everything up must bring back exactly this text.
    const before = await room.innerText();
    await press('全部丢弃');
    expect(await room.innerText()).not.toBe(before);
    if ('hasTouch' in window) {
      // in haste: the second tap doesn't put it back
      await tapTwice(page, page.locator('.slot[aria-pressed]').first());
      await page.locator('.slot[aria-pressed=true]').waitFor();
    }
    await press('全部拾取');
    expect(await room.innerText()).toBe(before);
    await press('完 成');
    await page.getByTestId('main-menu-new-game').waitFor();
  },
);

test('a battle without connection waits for it and then has all its pictures', async () => {
  const page = await player();
  // The menu has to finish its own requests first, so that the failed request awaited below
  // belongs to the battle.
  await page.waitForLoadState('networkidle');
  await page.keyboard.type('ktrw');
  await page.getByRole('tab', { name: '战场' }).click();
  await page.getByRole('button', { name: '整备队伍' }).click();
  await page.context().setOffline(true);
  const isMissed = page.waitForEvent('requestfailed');
  await page.getByRole('button', { name: /六人包围/ }).click();
  // Going online before a request has failed would leave the retry untested.
  await isMissed;
  await page.context().setOffline(false);

  await page.locator('.combat-scene[data-combat-ready=true]').waitFor({ state: 'attached' });
  // An image that failed to load, or hasn't loaded yet, has a natural width of 0; the list holds
  // their addresses, so a failure names them.
  const missing = () => [...document.images].filter((image) => image.naturalWidth === 0).map(({ src }) => src);
  expect(await page.evaluate(missing)).toEqual([]);
});

test('the record of a battle names the browser, and the console tells how the battle stands', async () => {
  const page = await player();
  const isTold = page.waitForEvent('console', (line) => line.text().startsWith('[胜负判定]'));
  await page.keyboard.type('ktrw');
  await page.getByRole('tab', { name: '战场' }).click();
  await page.getByRole('button', { name: '整备队伍' }).click();
  await page.getByRole('button', { name: /六人包围/ }).click();
  await isTold;
  await page.getByRole('button', { name: '打开系统设置' }).click();
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: '导出战斗诊断日志' }).click(),
  ]);
  const record: unknown = JSON.parse(await readFile(await file.path(), 'utf8'));
  // Compares only the browser's name; other fields of the record may differ freely.
  expect(record).toMatchObject({ userAgent: await page.evaluate(() => navigator.userAgent) });
});
