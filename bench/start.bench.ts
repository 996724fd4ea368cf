import { chromium, type Browser } from 'playwright-core';
import { build, preview } from 'vite';
import { findChromium, noChromium } from '../tools/chromium.mjs';
import { afterwards, figure } from './figures';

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

/** A first visit: from the call of the page to the first frame with the menu in it. */
async function startToMenu(): Promise<number> {
  const { browser, address } = await (served ??= serve());
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
  await page.goto(address, { waitUntil: 'commit' });
  await page.getByTestId('main-menu-new-game').waitFor();
  const ms = await page.evaluate(() => new Promise<number>((done) => requestAnimationFrame(() => done(performance.now()))));
  await page.close();
  return ms;
}

figure('Start to menu', startToMenu, 7);
