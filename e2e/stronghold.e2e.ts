/*
 * Plays one stored lord through the pages of his stronghold by touch: a building is raised, goods
 * and an axe are stored, a man is stationed and an outpost is founded. The steps share one game
 * and run in order, each confirmed by a text on the page before the next begins.
 */
import { expect, test } from 'vitest';
import { instanceFromTemplate } from '../src/crafting/itemInstances';
import { equipmentTemplatesById } from '../src/data/items/catalogue';
import { makeMercenary } from '../src/people/testPeople';
import { makeHold, makeLord } from '../src/world/stronghold/testStronghold';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { presser } from './hand';
import { returningPlayer, windows } from './player';

/**
 * The first of the two is the protagonist, which leaves 乐毅 as the only one who can be stationed.
 */
const mercenaries = ['田单', '乐毅'].map((name, place) =>
  makeMercenary({ id: name, name, formationIndex: place, isProtagonist: place === 0 }),
);
const axe = instanceFromTemplate(equipmentTemplatesById.get('w_longhaft_axe_1')!, 'axe');
const hold = makeHold({ x: 34, rank: 'OUTPOST', buildingLevels: { COUNCIL_HALL: 1 } });
const save = {
  tiles: makeTiles(40),
  cities: [makeCity()],
  entities: [],
  camps: [],
  party: makeLord([hold], { mercenaries, food: 90, inventory: [axe] }),
  view: 'STRONGHOLD',
};

test('a stronghold is built, stocked and manned, and another one founded', async () => {
  const page = await returningPlayer(windows.heldWide, save);
  const press = presser(page, windows.heldWide);
  const news = page.getByRole('status');
  // Goes back to the stronghold's main page first, so it needs a page that offers that button. The
  // first visit below does without it, as the save opens on the main page.
  const open = async (pageName: RegExp) => {
    await press('返回据点');
    await press(pageName);
  };
  await press(/^营造/);
  await press(/^义仓/);
  await press('升级建筑');
  await news.getByText('义仓升级完成：粮食消耗 -5%').waitFor();

  await open(/^仓储/);
  await page.getByRole('button', { name: '存入' }).first().tap();
  await news.getByText('已存入粮食').waitFor();
  // Storing the axe turns its button into one that takes it back, and the next line waits for
  // that.
  await press(/断阵长斧.*点击存入据点/);
  await page.getByRole('button', { name: /断阵长斧.*点击取回行囊/ }).waitFor();

  await open(/^驻扎/);
  await press(/乐毅.*点击驻扎/);
  await page.getByText('驻扎 1 / 2 · 防卫 12').waitFor();
  // the leader can't be stationed
  expect(await page.getByRole('button', { name: /点击驻扎/ }).count()).toBe(0);

  await open(/^辖地/);
  await press('新建前哨');
  await press('建立前哨');
  await press('知道了');
  await page.getByText('前哨 · 待守住 · 主线 未锁定').waitFor();
});
