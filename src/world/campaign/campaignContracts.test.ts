/*
 * Checks how contracts are built from the campaign's state and how their outcome flows back into
 * it. Most tests build a state with an event or a finale, let a builder make the contract for one
 * city, and then compare it or pass it on to completion or failure. The expected numbers and names
 * come from the real tables and settings, so a change there can break these tests without a change
 * in the code.
 */
import { describe, expect, test } from 'vitest';
import { makeParty } from '../../people/testPeople';
import { recordQuestWar } from '../sim/nations';
import { makeQuest } from '../testWorld';
import type { City, Quest, WorldEntity } from '../types';
import {
  applyCampaignQuestCompletion,
  applyCampaignQuestFailure,
  buildFinaleStageQuest,
  buildMajorEventQuests,
  resolveQuestTargetKind,
  retargetActiveCampaignQuest,
  retargetCampaignQuest,
} from './campaignContracts';
import { assignMajorEventFront } from './majorEvents';
import { startFinale } from './routes';
import { makeCampaign, makeMajorEvent, makeRealm } from './testCampaign';
import type { CampaignState, RouteId } from './types';

/**
 * Shared by all tests here, so a function that changed its cities in place would disturb later
 * tests.
 */
const realm = makeRealm();
/**
 * A misspelt name gives undefined in spite of the type, and the test then fails somewhere inside
 * the builder.
 */
const city = (name: string): City => realm.find((place) => place.name === name)!;
const nameOf = (cityId: string | undefined): string | undefined => realm.find(({ id }) => id === cityId)?.name;

describe('the contracts of an event', () => {
  // The event stands after the spread, so `own` can set any other part of the state but can't
  // replace the event.
  const warOver = (type: string, own: Partial<CampaignState> = {}): CampaignState =>
    makeCampaign({ ...own, activeMajorEvent: assignMajorEventFront(makeMajorEvent({ id: 'b', type }), realm) });
  // Filtering keeps the order of the template table, and the comparisons below depend on that
  // order.
  const offered = (state: CampaignState, name: string): string[] =>
    buildMajorEventQuests(state, city(name), 45, realm).map(({ routeId, type }) => `${routeId} ${type}`);

  test('are offered in the cities of their own side; deliveries and escorts never begin at the front', () => {
    const levy = warOver('GRAIN_LEVY');
    // The front is at 阳翟, so the delivery of the defender's side is missing here, although 宜阳
    // offers it.
    expect(offered(levy, '阳翟')).toEqual(['SELF HUNT']);
    expect(offered(levy, '栎阳')).toEqual(['QIN ESCORT', 'SELF HUNT']);
    expect(offered(levy, '宜阳')).toEqual(['FEUDATORY DELIVERY', 'SELF HUNT']);
    // A hunt for SELF would be offered in any city that takes part, so the empty list shows that
    // 临淄 has no part in this event.
    expect(offered(levy, '临淄')).toEqual([]);
    expect(offered({ ...levy, lockedRoute: 'SELF' }, '栎阳')).toEqual(['SELF HUNT']);
  });

  test('tell how they change Qin’s progress', () => {
    const [escort] = buildMajorEventQuests(warOver('GRAIN_LEVY'), city('栎阳'), 45, realm);
    expect(escort).toMatchObject({ issuerNationId: 'QIN', targetCityName: '阳翟', daysLeft: 16, rewardGold: 300 });
    // The sentence about the place ends in a full stop of its own, which must give way to the
    // comma before the pressure.
    expect(escort!.description).toMatch(/。 目标位于本轮战事地区，秦势压力\+1$/);
  });

  test('done in one city are done in all cities around the front', () => {
    const state = warOver('GRAIN_LEVY');
    const hunt = buildMajorEventQuests(state, city('宜阳'), 45, realm).find(({ type }) => type === 'HUNT')!;
    const { campaignState, announcement } = applyCampaignQuestCompletion(state, hunt, 46);
    expect(campaignState.routeInfluence.SELF).toBe(9);
    expect(campaignState.activeMajorEvent?.contributions.SELF).toBe(9);
    expect(announcement?.effectSummary).toBe('路线影响 +9');
    // The hunt was taken in 宜阳 but is gone from 栎阳 too. The escort stays, because its route and
    // type make a different key.
    expect(offered(campaignState, '栎阳')).toEqual(['QIN ESCORT']);
  });

  test('give at least 1 influence, but none while no event is running', () => {
    const quest = makeQuest({ questGroup: 'MAJOR_EVENT', routeId: 'QIN', rewardInfluence: 0 });
    // A reward of 0 is rounded to 0 and then raised to the minimum of 1.
    expect(applyCampaignQuestCompletion(warOver('GRAIN_LEVY'), quest, 46).campaignState.routeInfluence.QIN).toBe(1);
    const calm = makeCampaign();
    expect(applyCampaignQuestCompletion(calm, quest, 46)).toEqual({ campaignState: calm, announcement: null });
  });

  test('are never against the nation whose city offers them', () => {
    // In a city of Qin the first contract is that of Qin's route, so the second one is taken. Its
    // enemy would be Qin at first, which is the city's own nation, and it is turned against Han.
    const [, hunt] = buildMajorEventQuests(warOver('PASS_CONTEST'), city('栎阳'), 45, realm);
    expect(hunt).toMatchObject({
      title: '【自立】击退韩军',
      description: '击败韩国派出的部队，完成后返回栎阳交付委托。',
      enemyNationId: 'HAN',
      targetEntityName: '韩军部队',
    });
    expect(resolveQuestTargetKind('韩军部队')).toMatchObject({ entityType: 'FEUDATORY_ARMY', worldAIType: 'ARMY' });
    // A contract that already fits comes back as the same object, not as a copy.
    expect(retargetCampaignQuest(hunt!, city('栎阳'), realm)).toBe(hunt);
    // With 阳翟 as the whole realm, no other nation is left to fight, so there is no contract. The
    // builder drops such nulls.
    expect(retargetCampaignQuest(hunt!, city('阳翟'), [city('阳翟')])).toBeNull();
  });

  test('against deserters are against no nation', () => {
    const quest = makeQuest({ questGroup: 'MAJOR_EVENT', targetEntityName: '溃兵余党', enemyNationId: 'QIN' });
    // The key itself must be gone; a key with the value undefined would fail this check.
    expect(retargetCampaignQuest(quest, city('栎阳'), realm)).not.toHaveProperty('enemyNationId');
  });
});

test('a saved contract against the nation that gave it is turned against another one, with its war and its army', () => {
  const activeQuest = makeQuest({
    questGroup: 'MAJOR_EVENT',
    majorEventId: 'b',
    routeId: 'SELF',
    sourceCityId: city('栎阳').id,
    targetEntityName: '秦军前锋',
    enemyNationId: 'QIN',
    targetEntityId: 'army',
  });
  // The party is at war with Qin for this event before the contract is turned, so the single war
  // expected below shows that the old one is replaced and not kept beside the new one.
  const party = recordQuestWar(makeParty({ activeQuest }), activeQuest);
  const army: WorldEntity = { id: 'army', name: '秦军前锋', type: 'QIN_ARMY', x: 0, y: 0 };
  const trader: WorldEntity = { id: 'trader', name: '商队', type: 'TRADER', x: 0, y: 0 };
  const turned = retargetActiveCampaignQuest(party, [army, trader], realm);
  expect(turned.party.nationState.wars).toEqual([{ eventId: 'b', nationId: 'HAN' }]);
  expect(turned.entities[0]).toMatchObject({ name: '韩军部队', nationId: 'HAN', type: 'FEUDATORY_ARMY' });
  // Entities that the contract doesn't aim at keep their identity.
  expect(turned.entities[1]).toBe(trader);
});

describe('the finale', () => {
  // Jumps straight to a stage. The earlier ones aren't played, so they leave no captured cities or
  // failures behind.
  const finaleOf = (lockedRoute: RouteId, currentStageIndex: number, own: Partial<CampaignState> = {}): CampaignState => {
    const state = startFinale(makeCampaign({ ...own, finalPhaseStarted: true, lockedRoute }));
    return { ...state, finaleState: { ...state.finaleState!, currentStageIndex } };
  };
  // The `!` is for the types alone: the result can still be null, and one test below expects just
  // that.
  const chapter = (state: CampaignState, cities = realm): Quest => buildFinaleStageQuest(state, city('栎阳'), 281, cities)!;

  test.each([
    ['QIN', 2, '长沙', 'QIN', 'CHU'],
    ['FEUDATORY', 2, '栎阳', 'HAN', 'QIN'],
    ['SELF', 6, '大梁', 'SELF', 'WEI'],
  ] as const)('besieges an enemy’s city: %s, stage %i', (route, stage, target, captor, enemy) => {
    const siege = chapter(finaleOf(route, stage));
    expect(nameOf(siege.targetCityId)).toBe(target);
    expect(siege).toMatchObject({ enemyNationId: enemy, siegeCaptureCity: true, noDeadline: true, daysLeft: 999999 });
    expect(siege.siegeCaptureNationId).toBe(route === 'FEUDATORY' ? 'CHU' : captor);
  });

  // 咸阳 is Qin's own, so two enemy cities remain for a slot beyond the end of the list. They are
  // sorted by the number in their id, which puts 阳翟 last although it comes before 新郑 here.
  test('besieges the last city when too few are left, and has no contract without any', () => {
    const few = [city('咸阳'), city('阳翟'), city('新郑')];
    expect(nameOf(chapter(finaleOf('QIN', 4), few).targetCityId)).toBe('阳翟');
    expect(chapter(finaleOf('QIN', 4), [city('咸阳')])).toBeNull();
  });

  test('promises a city only with a siege', () => {
    expect(chapter(finaleOf('QIN', 1))).toMatchObject({ type: 'DELIVERY', title: '【终局·秦廷】东出输粮' });
    expect(chapter(finaleOf('QIN', 1)).siegeCaptureNationId).toBeUndefined();
  });

  test('keeps a failed stage open', () => {
    const state = finaleOf('QIN', 6);
    const { campaignState, announcement } = applyCampaignQuestFailure(state, chapter(state), 290);
    expect(announcement?.title).toBe('攻城失利');
    // The stage index is unchanged, so the same chapter can be offered again.
    expect(campaignState).toEqual({
      ...state,
      finaleState: { ...state.finaleState, failurePressure: 0, failedStageIds: ['qin_siege_3'] },
    });
  });

  test('takes the costs of failure from the settings for contracts of old saves', () => {
    const state = finaleOf('QIN', 1, { routeInfluence: { QIN: 5, FEUDATORY: 0, SELF: 0 } });
    const old = makeQuest({ questGroup: 'FINALE', routeId: 'QIN', finaleStageId: 'qin_story_1', checkpointType: 'BREAKPOINT' });
    const lost = applyCampaignQuestFailure(state, old, 290);
    // 5 - 8 would be negative, so the influence stops at 0, while the announcement still tells the
    // full loss of 8.
    expect(lost.campaignState.routeInfluence.QIN).toBe(0);
    expect(lost.announcement).toMatchObject({ title: '破局战失利', effectSummary: '秦廷影响 -8，下次终局时限 -3 天' });
    const twice = applyCampaignQuestFailure(lost.campaignState, old, 291).campaignState;
    // The lost days add up over both failures, and the 4 days that remain are still above the
    // minimum of 3.
    expect(chapter(twice)).toMatchObject({ daysLeft: 4, noDeadline: true });
    // Success moves on to the next stage and clears the pressure, so the next stage starts with
    // its full time.
    expect(applyCampaignQuestCompletion(twice, old, 292).campaignState.finaleState).toMatchObject({
      currentStageIndex: 2,
      failurePressure: 0,
    });
  });
});
