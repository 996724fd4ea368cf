import { visit } from './browser';
import { figure } from './figures';

/** From the call of the page to the first frame with the menu in it. */
async function startToMenu(): Promise<number> {
  const page = await visit();
  await page.getByTestId('main-menu-new-game').waitFor();
  const ms = await page.evaluate(() => new Promise<number>((done) => requestAnimationFrame(() => done(performance.now()))));
  await page.close();
  return ms;
}

figure('Start to menu', startToMenu, 7);
