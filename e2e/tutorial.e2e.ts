/*
 * Plays the tutorial by following its goals: the first test goes as far as the market in each
 * window, the second goes through to the final dialog in one of them. `beginAt` hands out the
 * page, the hand that suits the window and `told`, which waits until the guide shows exactly the
 * given goal. Waiting for a goal before acting keeps the hand in step with the game.
 */
import type { BrowserContextOptions, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, handOn, mapIsReady } from './hand';
import { player, windows } from './player';

const goalOf = (page: Page) => page.getByTestId('tutorial-guide-goal');
const isTold = (page: Page, goal: string) => goalOf(page).getByText(goal, { exact: true }).waitFor();

/**
 * The fixed seed is set before the tutorial begins, so its draws come from the same sequence in
 * each run.
 */
async function beginAt(window: BrowserContextOptions) {
  const page = await player(window, { seed: 1 });
  const hand = handOn(page, window);
  await hand.press(page.getByTestId('main-menu-tutorial'));
  await mapIsReady(page);
  return { page, ...hand, told: (goal: string) => isTold(page, goal) };
}

test.each(Object.entries(windows))('%s: shows the way into the town and points at its market', async (_, window) => {
  const { page, press, goEast, zoom, told } = await beginAt(window);
  await told('hasTouch' in window ? '双指缩放地图' : '缩放地图');
  await zoom();
  await told('前往前方城镇');
  // The distance in pixels depends on the window: at a width of 390 a tile is 390 / 16 ≈ 24.4 px,
  // so the tap lands about 97.5 px right of the middle; at 844 it is 844 / 24 ≈ 35.2 px, so about
  // 141 px.
  await goEast(4);
  await told('打开市集');
  const market = button(page, /^市集/);
  const isMarked = async () => {
    // Either box is null while its element isn't visible, which counts as not marked yet.
    // Otherwise the upper left corners must lie less than 8 px apart.
    const [mark, sign] = await Promise.all([page.locator('.tutorial-pointer').boundingBox(), market.boundingBox()]);
    return mark !== null && sign !== null && Math.hypot(mark.x - sign.x, mark.y - sign.y) < 8;
  };
  await expect.poll(isMarked).toBe(true);
  await press(market);
  await told('购买一件武器或防具');
});

test('leads a player who wins at once through the remaining steps and back to the menu', async () => {
  const { page, press, goEast, zoom, told } = await beginAt(windows.heldWide);
  await page.keyboard.type('ktrw');
  await page.getByRole('tab', { name: '战场' }).click();
  await page.getByRole('switch', { name: '自动胜利' }).click();
  await press(page.getByTestId('gm-panel').getByRole('button', { name: '关闭' }));

  await zoom();
  await told('前往前方城镇');
  await goEast(4);
  await press(/^市集/);
  await told('购买一件武器或防具');
  // Goods whose button holds a text of just two or three digits, so a price from 10 to 999.
  const cheap = page.locator('.goods button', { has: page.getByText(/^\d{2,3}$/) });
  // now and then a kind is too dear
  for (const kind of ['兵器', '甲胄', '头盔', '盾牌']) {
    await press(page.getByRole('button', { name: kind, exact: true }));
    // Without this wait the count could still be that of the kind shown before.
    await page.getByRole('button', { name: kind, exact: true, pressed: true }).waitFor();
    if ((await cheap.count()) > 0) break;
  }
  await press(cheap.first());
  await press(/购\s*买/);
  await press('我知道了，继续');
  await press('返回城镇');
  await press(/^募兵/);
  await press(/鲁昭直/);
  await press(page.locator('.hiring .btn.main'));
  await press('返回城镇');
  await press(/^酒肆/);
  await press('接受委托');
  await told('打开营地');
  await press('返回城镇');
  await press('离开城镇');
  await press('营地');
  await told('给角色换上装备');
  await press(page.locator('.stash .slot').first());
  await press(page.locator('.held .btn.main'));
  await told('把弓手移到后排');
  await press(page.getByRole('tab', { name: '战阵布置' }));
  await press(/：阿翎$/);
  await press('中1：空');
  await told('离开营地并追上委托目标');
  await press('返回地图');
  await goEast(5);
  await press('进攻');

  await told('查看战果与经验');
  await press('继续');
  await told('了解装备修理');
  await press('完 成');
  await told('返回安营镇');
  // A negative number goes west: 4.5 tiles are about 158 px left of the middle.
  await goEast(-4.5);
  await press('交付契约');
  await page.getByRole('dialog', { name: '新手教程完成' }).waitFor();
  await press('返回主菜单');
  await page.getByTestId('main-menu-tutorial').waitFor();
  expect(await page.getByTestId('tutorial-guide-panel').count()).toBe(0);
});
