/*
 * Checks trade, hiring and healing in a city from a prepared save, and that loading a game inside
 * a shop leads back to the city's map. The trading test compares the gold on screen before and
 * after each deal with the price written on the button, so it holds whatever the prices are.
 */
import { expect, test } from 'vitest';
import { instanceFromTemplate } from '../src/crafting/itemInstances';
import { equipmentTemplatesById } from '../src/data/items/catalogue';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { makeCity, makeTiles } from '../src/world/testWorld';
import { presser } from './hand';
import { returningPlayer, windows } from './player';

/**
 * Placed in the market below, then bought and sold again, so the band needs no goods of its own.
 */
const axe = instanceFromTemplate(equipmentTemplatesById.get('w_axe_4')!, 'axe');

/** A save of the first versions, made in a city. */
const save = {
  tiles: makeTiles(40),
  cities: [
    makeCity({
      facilities: ['MARKET', 'RECRUIT', 'TEMPLE'],
      market: [axe],
      recruits: [makeMercenary({ id: 'recruit', name: '公孙无咎', hireCost: 200 })],
    }),
  ],
  entities: [],
  camps: [],
  party: makeParty({
    x: 10,
    y: 10,
    gold: 5000,
    mercenaries: [makeMercenary({ name: '田单', hp: 20, maxHp: 60, formationIndex: 0 })],
  }),
  view: 'CITY',
  currentCityId: 'city-1',
};

test('a game that is loaded in a shop begins before it, in its own scene', async () => {
  const page = await returningPlayer(windows.desktop, save);
  const press = presser(page, windows.desktop);
  await press(/^市集/);
  await page.goBack();
  await press('读档');
  await press(/^01 /);
  await page.getByTestId('save-load-panel').waitFor({ state: 'detached' });
  // Polled, because the panel may be gone a moment before the city shows its new view.
  await expect.poll(() => page.locator('.city').getAttribute('data-view')).toBe('MAP');
});

test.each(Object.entries(windows))(
  '%s: a band buys, sells, hires and is healed, at the prices it was shown',
  async (_, window) => {
    const page = await returningPlayer(window, save);
    const press = presser(page, window);
    const gold = async () => Number(await page.locator('.lintel .gold').innerText());
    /** The price that is written on a button. */
    const amountOn = async (name: RegExp) => Number(/\d+/.exec(await page.getByRole('button', { name }).first().innerText())![0]);
    // Reads gold and price before the press, since the button can change or vanish with the deal.
    // With 5000 gold and a price of 300, a purchase (sign -1) must leave 4700. The news is awaited
    // first, so that the gold isn't read too early.
    const dealOn = async (name: RegExp, news: string, sign: 1 | -1) => {
      const expected = (await gold()) + sign * (await amountOn(name));
      await press(name);
      await page.getByText(news).waitFor();
      expect(await gold()).toBe(expected);
    };

    await press(/^市集/);
    await press(/^青铜战斧/);
    await dealOn(/^购 买/, '购买了 青铜战斧', -1);
    await page.getByRole('tab', { name: '出售物资' }).click();
    await press(/^青铜战斧/);
    await dealOn(/^出 售/, '出售了 青铜战斧', 1);

    await press('返回城镇');
    await press(/^募兵/);
    await press(/公孙无咎/);
    const before = await gold();
    // Anchored at both ends, so it can't match a longer label that merely contains the word.
    await press(/^雇佣$/);
    await page.getByText('招募了 公孙无咎，已上阵').waitFor();
    // The recruit's hireCost of 200 in the save is the full price expected here.
    expect(await gold()).toBe(before - 200);
    // The save offers a single recruit, so hiring him must leave the notice of an empty board.
    expect(await page.getByText('此处已无可用之才').isVisible()).toBe(true);

    await press('返回城镇');
    await press(/^医馆/);
    await dealOn(/^治疗/, '田单 的生命与临时伤势已全部治愈', -1);
    // Once 田单 is healed, both he and the new recruit are listed as needing no treatment.
    expect(await page.getByText('无须治疗').count()).toBe(2);
    await press('返回城镇');
    await press('离开城镇');
    await page.locator('.world-map').waitFor();
  },
);
