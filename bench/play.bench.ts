/*
 * Measures the shipped game in a browser: the wait for a battle's first frame, and the main
 * thread's work per frame while board or map is dragged. openBattles and openMap click their way
 * from the menu to the scene, and the figures return milliseconds of their own, so this way there
 * isn't counted. The first figure opens and closes a page per round, the panning ones keep theirs.
 */
import type { Page } from 'playwright-core';
import { frameWhilePanning, press, visitMenu } from './browser';
import { figure } from './figures';

async function openBattles(): Promise<Page> {
  const page = await visitMenu();
  await page.keyboard.type('ktrw');
  await page.getByRole('tab', { name: '战场' }).click();
  await press(page, '整备队伍');
  return page;
}

/** From the press on "start" to the board without its curtain. Pictures and code come over the wire as on a first visit. */
async function startBattle(page: Page): Promise<number> {
  // Both readings come from the page's own clock, so their difference is valid.
  const startMs = await page.evaluate(() => performance.now());
  await press(page, '发起自定义战斗');
  await page.locator('.combat-scene[data-combat-ready=true]').waitFor({ state: 'attached' });
  return (await page.evaluate(() => performance.now())) - startMs;
}

figure(
  "A battle's first frame",
  async () => {
    // A fresh page for each round; with one kept open, later rounds could find pictures and code
    // already loaded.
    const page = await openBattles();
    const ms = await startBattle(page);
    await page.close();
    return ms;
  },
  5,
);

async function openMap(): Promise<Page> {
  const page = await visitMenu();
  const go = (testId: string) => page.getByTestId(testId).click();
  await go('main-menu-new-game');
  await press(page, '跳过 →');
  await go('origin-option-REFUGEE_BAND');
  await go('origin-continue');
  await go('difficulty-continue');
  // Both conditions must hold for the same element, so the way goes on only when the preview
  // carries its seed.
  await page.getByTestId('world-setup-preview').and(page.locator('[data-seed]')).waitFor();
  await go('world-setup-continue');
  await press(page, '踏上征途');
  // The two texts appear one after the other; each is awaited before the click that moves on from
  // it.
  for (const text of ['流离之众 · 抱团求生', '新的征途，即将开始……']) {
    await page.getByText(text).waitFor();
    await page.locator('.prologue').click({ position: { x: 10, y: 10 } });
  }
  await page.locator('[data-world-map-presentation=ready]').waitFor();
  return page;
}

const pages: Readonly<Record<string, () => Promise<Page>>> = {
  'A frame on the board, view moving': async () => {
    const page = await openBattles();
    await startBattle(page);
    return page;
  },
  'A frame on the map, view moving': openMap,
};

for (const [name, open] of Object.entries(pages)) {
  // Opened in the untimed first run and shared by the five rounds after it.
  let page: Promise<Page> | undefined;
  figure(name, async () => frameWhilePanning(await (page ??= open())), 5);
}
