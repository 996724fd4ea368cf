/*
 * Plays the camp screens from a prepared save, in each window. The first test takes two members
 * through equipping, learning a perk, levelling up, taking a place in the formation and changing
 * the roster's order, where each step builds on the one before. The second fills the stock with
 * many weapons and checks that a double press equips the item that was pressed, even though the
 * member's sheet slides open over it.
 */
import { expect, test } from 'vitest';
import { instanceFromTemplate } from '../src/crafting/itemInstances';
import { weaponTemplates } from '../src/data/items/catalogue';
import { makeMercenary, makeParty, makeRoll } from '../src/people/testPeople';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { presser } from './hand';
import { returningPlayer, windows } from './player';

/**
 * Takes one hand only, so it suits a test that fills just the main hand.
 */
const sword = weaponTemplates.find(({ twoHanded }) => !twoHanded)!;

/**
 * The leader brings one perk point and the pupil one pending level with its roll, just enough for
 * one use of each; the second test reuses this save with another inventory.
 */
const save = {
  tiles: makeTiles(40),
  cities: [makeCity({ facilities: ['MARKET'] })],
  entities: [],
  camps: [],
  party: makeParty({
    x: 10,
    y: 10,
    mercenaries: [
      makeMercenary({ id: 'leader', name: '田单', formationIndex: 0, perkPoints: 1 }),
      makeMercenary({ id: 'pupil', name: '乐毅', pendingLevelUps: 1, pendingLevelUpRolls: [makeRoll(4)] }),
    ],
    inventory: [instanceFromTemplate(sword, 'sword')],
  }),
  view: 'CITY',
  currentCityId: 'city-1',
};

test.each(Object.entries(windows))(
  '%s: in camp a member gets a weapon and a perk, another gains a level and joins the formation',
  async (_, window) => {
    const page = await returningPlayer(window, save);
    const press = presser(page, window);
    const open = (name: RegExp) => page.getByRole('tab', { name }).click();
    const roster = () => page.getByRole('navigation', { name: '名册' }).locator('b').allInnerTexts();

    await press(/^市集/);
    await press('进入营地');
    await press(new RegExp(sword.name));
    await press('主手：空');
    await page.getByRole('button', { name: `主手：${sword.name}` }).waitFor();
    // The count of 0 shows that the sword has left the stock and wasn't copied.
    await page.getByText('仓库 0/').waitFor();

    await open(/^专精技能/);
    await press('强体');
    await press('学习 · 1点');
    await page.getByText('已习得').waitFor();
    await press('关闭');

    await press(/^乐毅/);
    await page.getByText('第 1 次升级（剩余 1 次）').waitFor();
    // Three gains make a full choice, so a fourth button must be disabled before the choice is
    // confirmed.
    for (const gain of [/^生命值 \+/, /^近战命中 \+/, /^近战防御 \+/]) await press(gain);
    expect(await page.getByRole('button', { name: /^胆识 \+/ }).isDisabled()).toBe(true);
    await press('确认加点');
    await page.getByText('当前角色暂无可分配升级点').waitFor();

    await open(/^战阵布置/);
    // The pupil, still selected, goes to an empty place by a press, and from there to another by
    // dragging; this covers both ways of placing.
    await press('中5：空');
    await page.getByRole('button', { name: '中5：乐毅' }).dragTo(page.getByRole('button', { name: '前2：空' }));
    await page.getByRole('button', { name: '前2：乐毅' }).waitFor();

    expect(await roster()).toEqual(['田单', '乐毅']);
    await press('调整');
    await press('前移');
    expect(await roster()).toEqual(['乐毅', '田单']);
    await press('完成');
    await press('返回市集');
    await page.getByRole('button', { name: '进入营地' }).waitFor();
  },
);

/**
 * Unique weapons are left out, and 45 items make the list long enough to have a tile at index 20
 * that can be scrolled to the edge.
 */
const arms = weaponTemplates.filter(({ rarity }) => rarity !== 'UNIQUE').slice(0, 45);

test.each(Object.entries(windows))(
  '%s: two presses on an item equip that item, also while the member’s sheet is closed',
  async (_, window) => {
    const inventory = arms.map((arm) => instanceFromTemplate(arm, arm.id));
    const page = await returningPlayer(window, { ...save, party: { ...save.party, inventory } });
    const press = presser(page, window);
    await press(/^市集/);
    await press('进入营地');
    await press('收起信息');
    const tile = page.locator('.tiles button').nth(20);
    // Read before the presses, as the expected name for the slot at the end.
    const name = await tile.locator('.name').innerText();
    // at the lower edge, where the card slides over it
    await tile.evaluate((element) => element.scrollIntoView({ block: 'end' }));
    const { x, y, width, height } = (await tile.boundingBox())!;
    // Fixed coordinates, not the tile itself: a locator would wait and scroll for the second
    // press, while a real finger hits whatever lies there by then.
    const middle = [x + width / 2, y + height / 2] as const;
    if ('hasTouch' in window) {
      await page.touchscreen.tap(...middle);
      await page.touchscreen.tap(...middle);
    } else await page.mouse.dblclick(...middle);
    await press('展开信息');
    expect(await page.getByTestId('gear-mainHand').getAttribute('aria-label')).toBe(`主手：${name}`);
  },
);
