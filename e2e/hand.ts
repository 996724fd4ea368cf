import type { BrowserContextOptions, Locator, Page } from 'playwright-core';

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).first();

/** For 400 ms the game ignores a tap on the spot where another button was just pressed, so the hand waits longer. */
const pauseMs = 500;
let last: { readonly target?: Locator | string | RegExp; readonly time: number } = { time: 0 };

/** Presses a button with a finger or the mouse. A text is its whole name; a pattern finds the first button that matches. */
export const presser = (page: Page, window: BrowserContextOptions) => async (target: Locator | string | RegExp) => {
  const key = typeof target === 'string' || target instanceof RegExp ? button(page, target) : target;
  if (target !== last.target) await page.waitForTimeout(Math.max(0, last.time + pauseMs - Date.now()));
  await (window.hasTouch ? key.tap() : key.click());
  last = { target, time: Date.now() };
};

/** Uses touch or the mouse, as the window has it. */
export function handOn(page: Page, window: BrowserContextOptions) {
  const { width, height } = window.viewport!;
  const middle = { x: width / 2, y: height / 2 };
  const touches = window.hasTouch === true;
  return {
    press: presser(page, window),
    /** Sends the band so many tiles east. */
    goEast: async (tiles: number) => {
      // a map that is shown again isn't ready in its first frames
      await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
      await mapIsReady(page);
      const x = middle.x + (tiles * width) / Math.min(24, Math.floor(width / 24));
      return touches ? page.touchscreen.tap(x, middle.y) : page.mouse.click(x, middle.y);
    },
    /** Zooms in and out again, so that the map keeps its scale. */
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

/** Two taps that are 0.15 s apart by their timestamps, however slow the machine is. */
export async function tapTwice(page: Page, key: Locator): Promise<void> {
  const box = (await key.boundingBox())!;
  const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
  const finger = await page.context().newCDPSession(page);
  const start = Date.now() / 1000;
  for (const after of [0, 0.15]) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp: start + after });
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: start + after + 0.03 });
  }
}
