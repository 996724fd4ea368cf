/*
 * Walks through a new game in each window, from the menu over origin, difficulty, world and band
 * to the map, and then opens the camp. Presses go mostly through the hand that suits the window,
 * while the small helpers run inside the page, where they can click on a timer, replace the random
 * draws or compare positions. Each step waits for what the one before it has brought up.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { handOn, mapIsReady } from './hand';
import { player, windows } from './player';

/** Opening the camp may begin a story. With high draws none does. */
const keepStoriesAway = (page: Page) => page.evaluate(() => void (Math.random = () => 0.999));

/** Where the first advice lies over a tab, the next tap on that one only closes it. */
const isBesideTabs = (page: Page) =>
  page.evaluate(() => {
    const advice = document.querySelector('[data-testid=tip-toast] button')?.getBoundingClientRect();
    const tabs = [...document.querySelectorAll('.camp [role=tab]')].map((tab) => tab.getBoundingClientRect());
    if (!advice || tabs.length === 0) return false;
    return tabs.every(
      ({ left, top, right, bottom }) =>
        right <= advice.left || left >= advice.right || bottom <= advice.top || top >= advice.bottom,
    );
  });

/** Presses faster than the page fades, for as long as it is there. */
const skipInHaste = (page: Page) =>
  page.evaluate(() => {
    // Clicks every 50 ms without waiting for the element to be stable, as a click of Playwright
    // would; the timer stops itself at the first tick that finds nothing to skip.
    const hand = setInterval(() => {
      const skip = document.querySelector<HTMLElement>('.skip');
      if (skip) skip.click();
      else clearInterval(hand);
    }, 50);
  });

test.each(Object.entries(windows))('%s: four choices lead from the menu to the map', async (_, window) => {
  const page = await player(window);
  const { press } = handOn(page, window);
  const go = (testId: string) => press(page.getByTestId(testId));

  await go('main-menu-new-game');
  await page.locator('.skip').waitFor();
  await skipInHaste(page);
  await go('origin-option-REFUGEE_BAND');
  await go('origin-continue');
  await go('difficulty-option-HARD');
  await go('difficulty-continue');

  const map = page.getByTestId('world-setup-preview');
  const seed = () => map.getAttribute('data-seed');
  await expect.poll(seed).not.toBeNull();
  const first = await seed();
  await go('world-setup-regenerate');
  // A seed that is absent for a moment counts as the first one, so the poll ends only when a
  // different seed is there.
  await expect.poll(async () => (await seed()) ?? first).not.toBe(first);
  await go('world-setup-continue');

  await page.getByLabel('首领姓名').fill('陈胜');
  await press(/换一批人/);
  const cards = page.getByTestId('starting-roster-scroll-x').getByRole('article');
  expect(await cards.count()).toBe(5);
  expect(await cards.first().innerText()).toContain('陈胜');
  await press('踏上征途');

  await page.getByText('流离之众 · 抱团求生').waitFor();
  await press('跳过 →');
  await mapIsReady(page);
  const vow = page.locator('.vow').first();
  await vow.click();
  await vow.click();
  // This must come before the camp is opened, and holds only until the page is loaded again.
  await keepStoriesAway(page);
  await press('营地');
  await page.getByText('陈胜').first().waitFor();
  await expect.poll(() => isBesideTabs(page)).toBe(true);
});
