/*
 * Checks the wording of the first step of the result screen for different outcomes. Each case
 * changes a few fields of one basic defeat, renders the screen to a string on the server side and
 * compares the text without its tags. Effects and clicks don't run this way, so the loot step and
 * the rescue itself are not covered.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import type { BattleResult } from '../../combat/result/types';
import { makeParty } from '../../people/testPeople';
import { BattleResultScreen } from './BattleResultScreen';
import type { ReviveOffer } from './RevivePanel';

const fallen = { id: 'a', name: '石勇', background: '农夫', temporaryInjuries: [] };
/**
 * 12 of 60 health is 20 percent, below the limit of 30, which is why the victory case expects the
 * mark for grave wounds.
 */
const survivor = { ...fallen, id: 'b', name: '王二', hpBefore: 60, hpAfter: 12, maxHp: 60, xpGained: 40 };

/**
 * A plain defeat with one dead and one survivor. The cases override single fields of it.
 */
const result: BattleResult = {
  resultId: 'r',
  victory: false,
  isRetreat: false,
  isTrial: false,
  roundsTotal: 6,
  enemyName: '山贼',
  casualties: [fallen],
  survivors: [survivor],
  enemiesKilled: 3,
  enemiesRouted: 0,
  recoveredItems: [],
  lootItems: [],
  gemMaterialRewards: {},
  goldReward: 0,
  adRevivedIds: [],
};

const offer: ReviveOffer = { label: '绝境求生', remainingToday: 2, dailyLimit: 5, isFree: true, run: async () => '' };

/**
 * Tags are removed without a space in their place, so texts of neighbouring elements run together.
 * The fractional day 4.6 also checks the rounding: the cases expect day 7.
 */
const textOf = (given: Partial<BattleResult>, revive?: ReviveOffer): string =>
  renderToStaticMarkup(
    <BattleResultScreen
      result={{ ...result, ...given }}
      party={makeParty({ day: 4.6 })}
      cities={[]}
      finalActionLabel="返回主菜单"
      skipsLoot={false}
      revive={revive}
      onComplete={() => undefined}
    />,
  ).replace(/<[^>]+>/g, '');

// The texts are rendered while this table is built, before the first test runs, so `textOf` and
// its data must be defined above it.
test.each([
  ['a victory', textOf({ victory: true }), ['战 斗 胜 利', '击败了 山贼', '重伤', '+40 XP', '返回主菜单']],
  ['a victory that brings only gold', textOf({ victory: true, goldReward: 35 }), ['+35']],
  ['a retreat', textOf({ isRetreat: true }), ['成 功 撤 退', '已撤离']],
  ['a defeat', textOf({}, offer), ['全 军 覆 没', '已选中', '当前救援目标：石勇。救回后会在结算时休战至第 7 天。', '直接救援']],
  ['a defeat after the day’s last rescue', textOf({}, { ...offer, remainingToday: 0 }), ['绝境求生今日次数已用尽。']],
  [
    'a defeat with a rescued member',
    textOf({ adRevivedIds: ['b'] }, offer),
    ['本场已经救回过一名成员，结算后该成员将休战至第 7 天。'],
  ],
])('the report of %s tells its outcome', (_, text, told) => {
  for (const words of told) expect(text).toContain(words);
});

// One character common to the rescue texts is enough to prove that the panel is absent, both
// without an offer and with an offer but no dead.
test.each([
  ['without an offer', textOf({})],
  ['after a defeat without dead', textOf({ casualties: [] }, offer)],
])('no rescue is mentioned %s', (_, text) => expect(text).not.toContain('救'));
