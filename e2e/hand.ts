import type { BrowserContextOptions, Locator, Page } from 'playwright-core';

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).first();

/** A tap on the spot where another key has just been pressed means that one to the game for 400 ms, so the hand waits longer. */
const pauseMs = 500;
let last: { readonly target?: Locator | string | RegExp; readonly time: number } = { time: 0 };

/** Presses a key with a finger or the mouse. A text is the key's whole name, a pattern finds the first that holds it. */
export const presser = (page: Page, window: BrowserContextOptions) => async (target: Locator | string | RegExp) => {
  const key = typeof target === 'string' || target instanceof RegExp ? button(page, target) : target;
  if (target !== last.target) await page.waitForTimeout(Math.max(0, last.time + pauseMs - Date.now()));
  await (window.hasTouch ? key.tap() : key.click());
  last = { target, time: Date.now() };
};

/** Does what a hand on this window does: taps or clicks, two fingers or the wheel. */
export function handOn(page: Page, window: BrowserContextOptions) {
  const { width, height } = window.viewport!;
  const middle = { x: width / 2, y: height / 2 };
  const touches = window.hasTouch === true;
  return {
    press: presser(page, window),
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

export const mapIsReady = (page: Page) => page.locator('[data-world-map-presentation=ready]').waitFor();

/** As fast as a finger does it, however slowly this machine follows. */
export async function tapTwice(page: Page, name: string): Promise<void> {
  const box = (await button(page, name).boundingBox())!;
  const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
  const finger = await page.context().newCDPSession(page);
  const start = Date.now() / 1000;
  for (const after of [0, 0.15]) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp: start + after });
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: start + after + 0.03 });
  }
}
