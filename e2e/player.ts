import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, inject } from 'vitest';
import { contextualTips } from '../src/game/tips';
import type { Party } from '../src/world/types';

/** The three windows that every screen must suit. */
export const windows = {
  heldWide: { viewport: { width: 844, height: 390 }, hasTouch: true, isMobile: true },
  heldTall: { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true },
  desktop: { viewport: { width: 1440, height: 900 } },
} satisfies Record<string, BrowserContextOptions>;

/** A machine without a graphics card, busy with ten of these tests at once, paints a frame a second. */
const patienceMs = 100_000;

let browser: Browser;
let errors: string[] = [];

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: inject('chromium') });
});
afterAll(() => browser.close());
afterEach(() => {
  const seen = errors;
  errors = [];
  if (seen.length > 0) throw new Error(`Errors in the page:\n${seen.join('\n')}`);
});

/** A new player with empty storage, before the game's page. Any uncaught error in it fails the test. */
export async function newPlayer(window: BrowserContextOptions = windows.desktop): Promise<Page> {
  const context = await browser.newContext(window);
  context.setDefaultTimeout(patienceMs);
  const page = await context.newPage();
  page.on('pageerror', (error) => errors.push(String(error)));
  await page.goto(inject('address'));
  return page;
}

/** As `newPlayer`, with the privacy policy accepted. With a seed the page draws the same chances every time. */
export async function player(window?: BrowserContextOptions, { seed }: { readonly seed?: number } = {}): Promise<Page> {
  const page = await newPlayer(window);
  if (seed !== undefined) await page.evaluate(seedRandom, seed);
  await page.getByRole('button', { name: '同意并继续' }).click();
  return page;
}

/** Has seen all tips, and gets no offer of an ambition: both open by themselves, and would cover buttons. */
const experienced = (party: Party): Party => ({
  shownTips: [...contextualTips.keys()],
  ...party,
  ambitionState: { ...party.ambitionState, noAmbitionUntilDay: 999 },
});

/** Loads this game, stored as the first versions stored theirs. `prepare` runs before the page is loaded again. */
export async function returningPlayer(
  window: BrowserContextOptions,
  save: { readonly party: Party; readonly [field: string]: unknown },
  prepare: (page: Page) => Promise<unknown> = async () => {},
): Promise<Page> {
  const page = await player(window);
  await prepare(page);
  await page.evaluate(
    (raw) => localStorage.setItem('corvan_lantern_save', raw),
    JSON.stringify({ ...save, party: experienced(save.party) }),
  );
  await page.reload();
  await page.getByTestId('main-menu-load-game').click();
  await page.getByRole('button', { name: /^01 / }).click();
  return page;
}

function seedRandom(seed: number): void {
  let state = seed;
  Math.random = () => (state = (state * 48271) % 2147483647) / 2147483647;
}
