import type { BrowserContextOptions, Locator, Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { player, windows } from './player';

const sizes = Object.entries(windows);

/** Does what a hand on this window does: taps or clicks, two fingers or the wheel. */
function handOn(page: Page, window: BrowserContextOptions) {
  const { width, height } = window.viewport!;
  const middle = { x: width / 2, y: height / 2 };
  const touches = window.hasTouch === true;
  return {
    press: (target: Locator) => (touches ? target.tap() : target.click()),
    /** On the map, so many tiles east of the band. */
    goEast: async (tiles: number) => {
      // a map that comes back is looked over first
      await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
      await mapIsReady(page);
      const x = middle.x + (tiles * width) / Math.min(24, Math.floor(width / 24));
      return touches ? page.touchscreen.tap(x, middle.y) : page.mouse.click(x, middle.y);
    },
    /** And back, so that the map is as large as before. */
    zoom: async () => {
      if (!touches) {
        await page.mouse.move(middle.x, middle.y);
        for (const notch of [100, -100]) await page.mouse.wheel(0, notch);
        return;
      }
      const fingers = await page.context().newCDPSession(page);
      const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', spread?: number) => {
        const touchPoints = spread ? [-spread, spread].map((dx, id) => ({ x: middle.x + dx, y: middle.y, id })) : [];
        return fingers.send('Input.dispatchTouchEvent', { type, touchPoints });
      };
      await send('touchStart', 40);
      for (const spread of [60, 50, 40]) await send('touchMove', spread);
      await send('touchEnd');
    },
  };
}

const mapIsReady = (page: Page) => page.locator('[data-world-map-presentation=ready]').waitFor();
/** Now and then a story begins on the way into camp. */
const keepStoriesAway = (page: Page) => page.evaluate(() => void (Math.random = () => 0.999));
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

test.each(sizes)('%s: four choices lead from the menu to the map', async (_, window) => {
  const page = await player(window);
  const { press } = handOn(page, window);
  const go = (testId: string) => press(page.getByTestId(testId));

  await go('main-menu-new-game');
  await press(button(page, '跳过 →'));
  await go('origin-option-REFUGEE_BAND');
  await go('origin-continue');
  await go('difficulty-option-HARD');
  await go('difficulty-continue');

  const map = page.getByTestId('world-setup-preview');
  const seed = () => map.getAttribute('data-seed');
  await expect.poll(seed).not.toBeNull();
  const first = await seed();
  await go('world-setup-regenerate');
  await expect.poll(async () => (await seed()) ?? first).not.toBe(first);
  await go('world-setup-continue');

  await page.getByLabel('首领姓名').fill('陈胜');
  await press(button(page, '换一批人'));
  const cards = page.getByTestId('starting-roster-scroll-x').getByRole('article');
  expect(await cards.count()).toBe(5);
  expect(await cards.first().innerText()).toContain('陈胜');
  await press(button(page, '踏上征途'));

  const story = page.locator('.prologue');
  await page.getByText('流离之众 · 抱团求生').waitFor();
  await page.locator('.prologue[data-phase=visible]').click({ position: { x: 10, y: 10 } });
  await page.getByText('新的征途，即将开始……').waitFor();
  await story.click({ position: { x: 10, y: 10 } });
  await mapIsReady(page);
  const vow = page.locator('.vow').first();
  await vow.click();
  await vow.click();
  await keepStoriesAway(page);
  await press(button(page, '营地'));
  await page.getByText('陈胜').first().waitFor();
});

describe('the tutorial', () => {
  const goalOf = (page: Page) => page.getByTestId('tutorial-guide-goal');
  const isTold = (page: Page, goal: string) => goalOf(page).getByText(goal, { exact: true }).waitFor();

  async function beginAt(window: BrowserContextOptions) {
    const page = await player(window);
    const hand = handOn(page, window);
    await hand.press(page.getByTestId('main-menu-tutorial'));
    await mapIsReady(page);
    return { page, ...hand, told: (goal: string) => isTold(page, goal) };
  }

  test.each(sizes)('%s: shows the way into the town and points at its market', async (_, window) => {
    const { page, press, goEast, zoom, told } = await beginAt(window);
    await told('hasTouch' in window ? '双指缩放地图' : '缩放地图');
    await zoom();
    await told('前往前方城镇');
    await goEast(4);
    await told('打开市集');
    const market = button(page, /^市集/);
    const isMarked = async () => {
      const [mark, sign] = await Promise.all([page.locator('.tutorial-pointer').boundingBox(), market.boundingBox()]);
      return mark !== null && sign !== null && Math.hypot(mark.x - sign.x, mark.y - sign.y) < 8;
    };
    await expect.poll(isMarked).toBe(true);
    await press(market);
    await told('购买一件武器或防具');
  });

  test('leads a pupil who wins at once through all that is left, and home', async () => {
    const { page, press, goEast, zoom, told } = await beginAt(windows.heldWide);
    const key = (name: string | RegExp) => press(button(page, name));
    await page.keyboard.type('ktrw');
    await page.getByRole('tab', { name: '战场' }).click();
    await page.getByRole('switch', { name: '自动胜利' }).click();
    await press(page.getByTestId('gm-panel').getByRole('button', { name: '关闭' }));

    await zoom();
    await told('前往前方城镇');
    await goEast(4);
    await key(/^市集/);
    await told('购买一件武器或防具');
    const cheap = page.locator('.goods button', { has: page.getByText(/^\d{2,3}$/) });
    await press(page.getByRole('button', { name: '兵器', exact: true }));
    await press(cheap.first());
    await key(/购\s*买/);
    await key('我知道了，继续');
    await key('返回城镇');
    await key(/^募兵/);
    await press(button(page, /鲁昭直/));
    await press(page.locator('.hiring .btn.main'));
    await key('返回城镇');
    await key(/^酒肆/);
    await key('接受委托');
    await told('打开营地');
    await key('返回城镇');
    await key('离开城镇');
    await key('营地');
    await told('给角色换上装备');
    await press(page.locator('.stash .slot').first());
    await press(page.locator('.held .btn.main'));
    await told('把弓手移到后排');
    await press(page.getByRole('tab', { name: '战阵布置' }));
    await key(/：阿翎$/);
    await key('中1：空');
    await told('离开营地并追上委托目标');
    await key('返回地图');
    await goEast(5);
    await key('进攻');

    await told('查看战果与经验');
    await key('继续');
    await told('了解装备修理');
    await key('完 成');
    await told('返回安营镇');
    await goEast(-4.5);
    await key('交付契约');
    await page.getByRole('dialog', { name: '新手教程完成' }).waitFor();
    await key('返回主菜单');
    await page.getByTestId('main-menu-tutorial').waitFor();
    expect(await page.getByTestId('tutorial-guide-panel').count()).toBe(0);
  });
});
