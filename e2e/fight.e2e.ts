/*
 * Fights a whole battle by hand in each window, at fourfold speed and with a fixed seed, and then
 * takes the loot if there is any. The helper's act is repeated until the victory text is visible,
 * so a battle that isn't won ends only with the test's time limit.
 */
import { expect, test } from 'vitest';
import { fighter } from './fighter';
import { presser } from './hand';
import { player, windows } from './player';

test.each(Object.entries(windows))(
  '%s: by hand, a bandit chief is surrounded and beaten, and his loot taken',
  async (_, window) => {
    const page = await player(window, { seed: 7 });
    const press = presser(page, window);
    await page.keyboard.type('ktrw');
    await page.getByRole('tab', { name: '战场' }).click();
    await press('整备队伍');
    await press(/六人包围/);
    await press('打开系统设置');
    await press('4x');
    await press('返回');

    const { walk, act } = fighter(page, window);
    await walk();
    while (!(await page.getByText('战 斗 胜 利').isVisible())) await act();
    // now and then he flees before he falls
    expect(await page.getByText(/^持续/).innerText()).toMatch(/歼敌 [01]$/);
    // without loot the result has no second page
    const hasSpoils = (await page.getByRole('button', { name: '继续', exact: true }).count()) > 0;
    if (hasSpoils) await press('继续');
    await press(hasSpoils ? '完 成' : '返回主菜单');
    await page.getByTestId('main-menu-new-game').waitFor();
  },
);
