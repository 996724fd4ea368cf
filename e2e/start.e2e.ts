/*
 * Checks the start page and what surrounds a game: consent, settings, prologue, dialogs, the way
 * back and the reporting of errors. Tests that need the consent dialog begin with `newPlayer`, the
 * others with `player`, which has already accepted it. Where a test breaks something on purpose,
 * it does so inside the page or in the answers of the server, and then looks at what the player is
 * shown.
 */
import { describe, expect, test } from 'vitest';
import { button, tapTwice } from './hand';
import { newPlayer, player, windows } from './player';

describe('a new player', () => {
  test.each(Object.entries(windows))('%s: consents, sets larger letters and finds them after a reload', async (_, window) => {
    const page = await newPlayer(window);
    const gate = page.getByRole('dialog', { name: '隐私政策提示' });
    await gate.getByRole('button', { name: '不同意' }).click();
    expect(await gate.getByText('如不同意隐私政策').isVisible()).toBe(true);
    await gate.getByRole('button', { name: '同意并继续' }).click();
    await gate.waitFor({ state: 'detached' });

    const letterSize = () => page.evaluate(() => getComputedStyle(document.documentElement).fontSize);
    expect(await letterSize()).toBe('16px');
    await page.getByRole('button', { name: '设置' }).click();
    await page.getByRole('tab', { name: '显示' }).click();
    await page.getByRole('group', { name: '字体大小' }).getByRole('button', { name: '大' }).click();
    // One step larger is a tenth more: 16 px × 1.1 = 17.6 px.
    expect(await letterSize()).toBe('17.6px');

    await page.reload();
    await page.getByTestId('main-menu-new-game').waitFor();
    expect(await gate.count()).toBe(0);
    expect(await letterSize()).toBe('17.6px');

    // layouts ask how many letters fit into the screen
    const letters = window.viewport.width / 17;
    // The limit lies between the two letter sizes. A window 390 px wide gives 390 / 17 ≈ 22.9rem,
    // which is about 367 px with letters of 16 px and 404 px with 17.6 px. So the rule applies to
    // a container as wide as the window only if the query counts in the enlarged letters.
    await page.addStyleTag({ content: `@container screen (max-width: ${letters}rem) { .screen > * { --room: little } }` });
    const room = () => page.evaluate(() => getComputedStyle(document.querySelector('.screen > *')!).getPropertyValue('--room'));
    expect(await room()).toBe('little');
  });

  test('reads the prologue, and may still turn back', async () => {
    const page = await player();
    expect(await page.getByTestId('main-menu-load-game').isDisabled()).toBe(true);
    await page.getByTestId('main-menu-new-game').click();
    const corner = { position: { x: 20, y: 300 } };
    // Each leaf takes two clicks: the first brings out its prompt, the second turns the page. The
    // locator asks for the visible phase and the page number, so a click can't land on a leaf that
    // is still fading.
    for (const [place, prompt] of ['— 点击继续 —', '— 点击继续 —', '— 点击开始你的征途 —'].entries()) {
      const leaf = page.locator('.prologue[data-phase=visible]', { has: page.getByLabel(`第 ${place + 1} 页，共 3 页`) });
      await leaf.click(corner);
      await page.getByText(prompt).waitFor();
      await leaf.click(corner);
    }
    await page.getByRole('button', { name: '返回主菜单' }).click();
    await page.getByTestId('main-menu-new-game').waitFor();
  });
});

test('the second of two quick taps doesn’t press a button that only the first one has uncovered', async () => {
  const page = await newPlayer(windows.heldWide);
  // behind this button lies one that opens another dialog
  await tapTwice(page, button(page, '同意并继续'));
  await page.getByRole('dialog', { name: '隐私政策提示' }).waitFor({ state: 'detached' });
  // Counting doesn't wait, so two frames are let pass first; a dialog opened by the second tap
  // would otherwise be missed.
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
  expect(await page.getByRole('dialog').count()).toBe(0);
});

test('the browser’s way back closes the topmost dialog, and asks before it ends a game', async () => {
  const page = await player(windows.heldWide);
  const question = page.getByRole('dialog', { name: '返回主菜单' });
  const settings = page.getByRole('dialog', { name: '设置' });
  const goBack = () => page.evaluate(() => history.back());
  await page.getByRole('button', { name: '设置' }).tap();
  await settings.waitFor();
  await goBack();
  await settings.waitFor({ state: 'detached' });

  await page.getByTestId('main-menu-new-game').tap();
  await page.locator('.prologue').waitFor();
  // One step back opens the question and the next closes it. The second round shows that closing
  // it leaves the way back guarded as before.
  for (let time = 0; time < 2; time++) {
    await goBack();
    await question.waitFor();
    await goBack();
    await question.waitFor({ state: 'detached' });
  }
  expect(await page.locator('.prologue').count()).toBe(1);
});

test('the Tab key reaches nothing under a dialog', async () => {
  const page = await newPlayer();
  const gate = page.getByRole('dialog', { name: '隐私政策提示' });
  await gate.waitFor();
  // Nine presses go round the dialog more than once, and the set drops repeats. Focus outside a
  // button gives `undefined`, which is filtered out before the comparison.
  const reached = new Set<string | undefined>();
  for (let time = 0; time < 9; time++) {
    await page.keyboard.press('Tab');
    reached.add(await page.evaluate(() => document.activeElement?.closest('button')?.innerText));
  }
  expect([...reached].filter(Boolean).toSorted()).toEqual((await gate.getByRole('button').allInnerTexts()).toSorted());
});

test('a missing picture isn’t reported on the page, a script error is, in a box that can be closed', async () => {
  const page = await player();
  // The errors below are deliberate; with the listener from `newPlayer` still in place they would
  // fail the test after its end.
  page.removeAllListeners('pageerror');
  const alarm = page.locator('#boot-error');
  await page.evaluate(async () => {
    const picture = new Image();
    document.body.append(picture);
    await new Promise((resolve) => {
      picture.addEventListener('error', resolve);
      picture.src = '/no-such-picture.png';
    });
    // Nothing catches this rejection, so the page sees it as unhandled, yet a refused `play()`
    // must not raise the alarm either.
    void Promise.reject(new DOMException('play() was refused', 'NotAllowedError'));
  });
  expect(await alarm.isVisible()).toBe(false);
  await page.evaluate(() => void Promise.reject('织机断了'));
  await alarm.getByText('织机断了').waitFor();
  await alarm.getByRole('button', { name: '关闭' }).click();
  expect(await alarm.isVisible()).toBe(false);
  // Closing the box must not silence it: a later error has to open it again.
  await page.evaluate(() => void Promise.reject('梭子飞了'));
  await alarm.getByText('梭子飞了').waitFor();
});

test('no code in the page can listen to motion sensors', async () => {
  const page = await newPlayer();
  const seen = await page.evaluate(() => {
    let calls = 0;
    for (const target of [window, document]) target.addEventListener('DeviceMotion', () => calls++);
    // Listeners run before `dispatchEvent` returns, so one that had been kept on the window would
    // already have raised `calls` to 1.
    window.dispatchEvent(new Event('DeviceMotion'));
    return { calls, constructor: typeof globalThis.DeviceMotionEvent };
  });
  expect(seen).toEqual({ calls: 0, constructor: 'undefined' });
});

test('a broken table stops the start and is named on the page', async () => {
  const page = await newPlayer();
  await page.route(/\/app\/.*\.js$/, async (route) => {
    const response = await route.fetch();
    // The `m` flag lets `^` match at the start of a row inside the bundled text. Only the row's
    // name changes, and scripts without that row pass through as they are.
    await route.fulfill({ response, body: (await response.text()).replace(/^defense_multiplier\|/m, 'defence|') });
  });
  await page.reload();
  expect(await page.locator('main[role=alert]').innerText()).toContain('Invalid combat net rule: defense_multiplier');
});
