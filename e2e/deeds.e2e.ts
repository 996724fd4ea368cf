/*
 * Presses the buttons of the city's facilities, the world map and the campaign screen, and waits
 * for the message that each action reports. All tests run in the desktop window and start from
 * saves built on the same band and land. The facility test is one long walk through a single page,
 * so a step that fails stops those after it, and each facility has to be left before the next is
 * entered.
 */
import { expect, test } from 'vitest';
import { contextualTips } from '../src/game/tips';
import { applyGmRichPreset } from '../src/gm/richBand';
import { makeMercenary, makeParty } from '../src/people/testPeople';
import { createCampaignState } from '../src/world/campaign/campaignState';
import { makeCity, makeQuest, makeTiles } from '../src/world/testWorld';
import type { Party } from '../src/world/types';
import { button, presser } from './hand';
import { returningPlayer, windows } from './player';

/* Actions of one press each. Unit tests check their rules; these tests check that the buttons lead to them. */

const window = windows.desktop;

const facilities = ['MARKET', 'SMITHY', 'GEM_WORKSHOP', 'GROOMING', 'STABLE', 'TRAINING'];
const band = makeParty({
  x: 10,
  y: 10,
  mercenaries: ['田单', '乐毅'].map((name, formationIndex) => makeMercenary({ id: name, name, formationIndex })),
});
/**
 * Spread into each save, which adds its own cities, party and view.
 */
const land = { tiles: makeTiles(40), entities: [], camps: [] };

/** A band with everything that it needs. Its leader's weapon has an empty socket. */
function richBand(): Party {
  const rich = applyGmRichPreset(band);
  const [leader, ...others] = rich.mercenaries;
  // Exactly one socket with nothing in it, so the camp step can set a gem and expect 1/1. The
  // leader's weapon must exist after the preset, as the assertions take for granted.
  const mainHand = { ...leader!.equipment.mainHand!, socketCount: 1, socketedGems: [] };
  return { ...rich, mercenaries: [{ ...leader!, equipment: { ...leader!.equipment, mainHand } }, ...others] };
}

test('every facility of a city works', async () => {
  const page = await returningPlayer(window, {
    ...land,
    cities: [makeCity({ facilities }), makeCity({ id: 'city-2', name: '即墨', x: 20, facilities })],
    party: richBand(),
    view: 'CITY',
    currentCityId: 'city-1',
  });
  const press = presser(page, window);
  // Looks only in status messages, so the same words on a button or in a list don't count.
  const told = (news: RegExp) => page.getByRole('status').getByText(news).waitFor();
  const open = (name: string) => page.getByRole('tab', { name }).click();

  await press(/^市集/);
  await press('进入营地');
  await press(/^主手：/);
  await press('镶嵌槽位 1');
  await press('镶 嵌');
  await page.getByText('宝石槽1/1').waitFor();
  await press('返回市集');
  await press('返回城镇');

  await press(/^铁匠铺/);
  await press('打 造');
  await told(/^已打造/);
  await open('重铸');
  // the second press of a double click must not accept or refuse the result that the first one has brought up
  await button(page, /^重铸，/).dblclick({ position: { x: 40, y: 20 } });
  await told(/^已重铸/);
  await press('采用新结果');
  await told(/^已采用新的重铸结果/);
  await open('熔炼');
  await press(/^熔 炼/);
  await told(/^已熔炼/);
  await open('分解');
  await press('分 解');
  // the first item in the list is valuable, so the game asks first
  await press('确认分解');
  await told(/^已分解/);
  await press('返回城镇');

  await press(/^琢玉坊/);
  await page.locator('.recipes .row').nth(1).click();
  await press('配 制');
  await told(/^制成/);
  await press('返回城镇');

  await press(/^仪容铺/);
  await press(/^下一款/);
  await press(/80$/);
  await told(/已整理仪容/);
  await press('返回城镇');

  await press(/^训练场/);
  await press(/^田单/);
  // The name can stand on more than one button here; the last is taken as the partner, after 田单
  // was chosen above.
  await page.getByRole('button', { name: /^乐毅/ }).last().click();
  await press('开始训练');
  await told(/训练经验/);
  await press('返回城镇');

  await press(/^马厩/);
  await press(/^前往/);
  await press('启程');
  // The second city exists for this step: the stable needs somewhere to travel to.
  await told(/^已抵达即墨/);
  expect(await page.locator('.lintel').innerText()).toContain('即墨');
});

test('a route is chosen, a contract given up, a story answered', async () => {
  const page = await returningPlayer(window, {
    ...land,
    cities: [makeCity()],
    party: {
      ...band,
      campaignState: { ...createCampaignState(), pendingRouteChoice: true },
      activeQuest: makeQuest({ title: '驱逐狼群' }),
    },
    view: 'WORLD_MAP',
  });
  const press = presser(page, window);

  await press(/^自立/);
  await press('确认立场');
  await page.getByTestId('route-choice').waitFor({ state: 'hidden' });
  await press('放弃契约');
  await press('确认');
  await page.getByText('放弃契约「驱逐狼群」：声望 -3').waitFor();
  // the lowest draws begin the first story of a camp
  await page.evaluate(() => {
    // Replaced only now, just before the camp is pitched, so that everything earlier has run with
    // ordinary draws.
    Math.random = () => 0;
  });
  await press('扎营');
  await press(/一人一只，谁也别想穿/);
  await page.getByText('田单 胆识 +1').waitFor();
  await press('继续');
  await page.locator('.world-map').waitFor();
  expect(await page.locator('.event').count()).toBe(0);
});

test('a tip under a dialog stays until it can be read', async () => {
  // Marks all other tips as seen, so that the one toast on the page must be the campaign's.
  const shownTips = [...contextualTips.keys()].filter((id) => id !== 'campaign_panel_first_open');
  const save = { ...land, cities: [makeCity()], party: { ...band, shownTips }, view: 'CAMPAIGN' };
  // The page's clock is replaced through the hook, so that runFor can pass 20 seconds at once.
  const page = await returningPlayer(window, save, ({ clock }) => clock.install());
  const press = presser(page, window);
  const advice = page.getByTestId('tip-toast');

  await page.getByTestId('campaign-introduction').waitFor();
  await advice.waitFor();
  // With the dialog still open, 20 seconds must not use up the tip; after it is closed, the same
  // span must remove it.
  await page.clock.runFor(20_000);
  expect(await advice.count()).toBe(1);
  await press('进入战局');
  await page.clock.runFor(20_000);
  await advice.waitFor({ state: 'detached' });
});
