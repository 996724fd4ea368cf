/*
 * Builds the game in production mode, serves the build locally and opens pages of it in Chromium
 * for the benchmarks. The first visit starts build, server and browser; later ones await the same
 * promise and add only a page. Browser and server are handed to afterwards, so they close once the
 * figures are done, while closing single pages is left to the callers.
 */
import { type Browser, chromium, type Page } from 'playwright-core';
import { build, preview } from 'vite';
import { findChromium, noChromium } from '../tools/chromium.mjs';
import { afterwards } from './figures';

/**
 * Keeps the promise and not its result, so that overlapping visits share one build; a start that
 * failed stays here and rejects later visits too.
 */
let served: Promise<{ browser: Browser; address: string }> | undefined;

async function serve() {
  const executablePath = await findChromium();
  if (!executablePath) throw new Error(noChromium);
  process.env.NODE_ENV = 'production';
  await build({ logLevel: 'error' });
  const server = await preview({ logLevel: 'error', preview: { port: 0, host: '127.0.0.1' } });
  const browser = await chromium.launch({ executablePath });
  afterwards(() => Promise.all([browser.close(), server.close()]));
  return { browser, address: server.resolvedUrls!.local[0]! };
}

/** A first visit to the game as it ships, on a desktop. */
export async function visit(): Promise<Page> {
  const { browser, address } = await (served ??= serve());
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
  // Returns once the navigation is committed, before the page has loaded, so callers wait for the
  // element they need.
  await page.goto(address, { waitUntil: 'commit' });
  return page;
}

/** The same, with the privacy policy accepted and the menu open. */
export async function visitMenu(): Promise<Page> {
  const page = await visit();
  await press(page, '同意并继续');
  await page.getByTestId('main-menu-new-game').waitFor();
  return page;
}

export const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/** The main thread's work for a frame while the view is dragged about, in milliseconds of its own time. */
export async function frameWhilePanning(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  // Counts the thread's CPU time, so idle waiting for the next frame adds nothing.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const busySeconds = async () =>
    (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value;
  await page.mouse.move(720, 400);
  await page.mouse.down();
  const before = await busySeconds();
  const frames = 60;
  for (let i = 0; i < frames; i++) {
    await page.mouse.move(720 + 150 * Math.sin(i / 10), 400 + 100 * Math.sin(i / 7));
    // One move per animation frame makes the division by 60 fair: 0.3 busy seconds give 0.3 * 1000
    // / 60 = 5 ms.
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
  const after = await busySeconds();
  await page.mouse.up();
  await session.detach();
  return ((after - before) * 1000) / frames;
}
