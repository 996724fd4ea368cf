/*
 * Runs the favour handlers against the real game store, with a faked clock and a stubbed page
 * whose storage is the map `kept`. Each test begins ten minutes before midnight with consent
 * given, so moving the clock is enough to reach the next day. The tests compare the texts for the
 * player, the state of the store and the stored counts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { BattleResult } from '../combat/result/types';
import { makeMercenary, makeParty, makeRoll } from '../people/testPeople';
import { makeCity } from '../world/testWorld';
import { readAdUsage } from './adUsage';
import { beginGame, gameStore, resetToMainMenu, update } from './gameStore';
import {
  getAdStatus,
  onDefeatRevive,
  onResetAdUsage,
  onUseLevelUpRerollAd,
  onUsePerkResetAd,
  onUseRecruitRefreshAd,
} from './placements';
import { stubPage } from './testGame';

const key = 'yewlark_rewarded_ad_usage_v2';
let kept: Map<string, string>;

beforeEach(() => {
  kept = stubPage();
  vi.useFakeTimers({ now: new Date(2026, 4, 2, 23, 50) });
  const member = makeMercenary({ pendingLevelUps: 1, pendingLevelUpRolls: [makeRoll(99)] });
  beginGame({ party: makeParty({ day: 4.5, mercenaries: [member] }), cities: [makeCity()], currentCity: makeCity() });
  update(() => ({ privacyConsented: true }));
});
afterEach(() => {
  resetToMainMenu();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a favour is granted as often as the day allows, and anew after midnight', () => {
  expect(onUseRecruitRefreshAd()).toBe('安邑 的招募名单已刷新（剩余 9/10）');
  expect(gameStore.getState().currentCity!.recruits.length).toBeGreaterThan(0);
  // Uses 2 to 10 spend the rest of the limit of 10. The eleventh is refused before its grant runs,
  // which is why the city below is still the same object.
  for (let use = 2; use <= 10; use++) onUseRecruitRefreshAd();
  const { currentCity } = gameStore.getState();
  expect(onUseRecruitRefreshAd()).toBe('招贤榜 今日次数已用尽');
  expect(gameStore.getState().currentCity).toBe(currentCity);
  vi.setSystemTime(new Date(2026, 4, 3, 0, 1));
  expect(getAdStatus('RECRUIT_REFRESH').remainingToday).toBe(10);
  expect(onResetAdUsage()).toBe('今日广告次数已重置：市集 10/10，招募 10/10，全局观看 0/30');
});

test('nothing is granted or counted without consent or reason', () => {
  // Consent is still given here: the handler itself refuses, because there is no perk to reset.
  expect(onUsePerkResetAd('m1')).toBe('石勇 没有已学习的专精');
  update(() => ({ privacyConsented: false }));
  expect(onUseLevelUpRerollAd('m1')).toBe('请先阅读并同意隐私政策');
  expect(gameStore.getState().party.mercenaries[0]!.pendingLevelUpRolls).toEqual([makeRoll(99)]);
  expect(kept.has(key)).toBe(false);
});

test('one fallen member can be rescued after each defeat', () => {
  const casualties = ['m1', 'm2'].map((id) => ({ id, name: id, background: '', temporaryInjuries: [] }));
  const battleResult = { victory: false, isRetreat: false, casualties, survivors: [], adRevivedIds: [] as string[] };
  update(() => ({ battleResult: battleResult as unknown as BattleResult }));
  // Four of five uses are left after this, so it isn't the daily limit that refuses the second
  // rescue.
  expect(onDefeatRevive('m1')).toBe('石勇 已被救回，但需休战至第 7 天（剩余 4/5）');
  expect(gameStore.getState().battleResult).toMatchObject({ adRevivedIds: ['m1'], casualties: [{ id: 'm2' }] });
  expect(onDefeatRevive('m2')).toBe('本场战斗已经救回过一名成员');
});

test.each([
  ['{', {}],
  ['[]', {}],
  ['{"12":{"placementUses":{"PERK_RESET":2}},"9":{}}', { '2026-05-02': { placementUses: { PERK_RESET: 2 } } }],
  [
    '{"2026-05-01":{"placementUses":{"PERK_RESET":2.7,"MARKET_REFRESH":-1,"OTHER":3}},"12":{}}',
    { '2026-05-01': { placementUses: { PERK_RESET: 2 } } },
  ],
])('of %s in storage only sound counts are read', (text, usage) => {
  kept.set(key, text);
  expect(readAdUsage()).toMatchObject(usage);
  // `toMatchObject` tolerates surplus keys, so the days are compared on their own. A day whose
  // counts are all unusable must not appear.
  expect(Object.keys(readAdUsage())).toEqual(Object.keys(usage));
});

test('counts are kept in memory while storage can’t be written', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const refuse = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  onUseRecruitRefreshAd();
  onUseRecruitRefreshAd();
  expect(getAdStatus('RECRUIT_REFRESH').usedToday).toBe(2);
  refuse.mockRestore();
  // Storage works again, and this write holds 3, not 1: the two uses counted in memory are written
  // along with it.
  onUseRecruitRefreshAd();
  expect(JSON.parse(kept.get(key)!)).toMatchObject({ '2026-05-02': { placementUses: { RECRUIT_REFRESH: 3 } } });
});
