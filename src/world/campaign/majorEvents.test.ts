/*
 * Checks how major events are chosen, where they are fought and what they leave behind on the map.
 * The world comes from `makeRealm`, and outcomes are written straight into `worldOutcomes` instead
 * of playing an event to its end. Several tests compare with `toBe`: an unchanged array, city,
 * event or party has to come back as the same object.
 */
import { describe, expect, test } from 'vitest';
import { makeParty } from '../../people/testPeople';
import type { City } from '../types';
import { computeNextMajorEventDay } from './campaignState';
import {
  applyCampaignCityStates,
  assignMajorEventFront,
  chooseMajorEventType,
  collectSelfOutcomeSupplies,
  spawnCampaignReinforcements,
} from './majorEvents';
import { makeCampaign, makeMajorEvent, makeRealm } from './testCampaign';
import type { RouteId, WorldOutcome } from './types';

/**
 * A name missing from the realm gives undefined, which fails as soon as a property is read.
 */
const cityIn = (cities: readonly City[], name: string): City => cities.find((city) => city.name === name)!;

test('the same campaign brings the same events, and none twice in a row', () => {
  const state = makeCampaign();
  expect(chooseMajorEventType(state, 40)?.id).toBe('PASS_CONTEST');
  // The copy shows that the day depends on the contents of the state and not on the object.
  expect(computeNextMajorEventDay(state, 58)).toBe(computeNextMajorEventDay({ ...state }, 58));
  const next = Array.from(
    { length: 60 },
    (_, day) => chooseMajorEventType({ ...state, majorEventHistory: ['PASS_CONTEST'] }, day)!.id,
  );
  expect(new Set(next).size).toBe(5);
  expect(next).not.toContain('PASS_CONTEST');
});

describe('the front of an event', () => {
  const realm = makeRealm();

  // The sum of the id's character codes selects the front: 98 for b leaves 0 modulo 2, the nearest
  // city, and 97 for a leaves 1, the second.
  test.each([
    ['an even id', 'b', '阳翟', '韩国'],
    ['an odd id', 'a', '代城', '赵国'],
  ])('is one of the two cities nearest to Qin: %s', (_, id, front, nation) => {
    const event = assignMajorEventFront(makeMajorEvent({ id, description: '饥荒。' }), realm);
    expect(event.targetCityId).toBe(cityIn(realm, front).id);
    // The front, the nearest city of Qin and the nearest other city of the defending nation.
    expect(event.relatedCityIds).toHaveLength(3);
    expect(event.description).toBe(`饥荒。 本轮战事集中在${nation}的${front}附近。`);
    expect(event.hint).toMatch(new RegExp(`^前往${front}、栎阳或..的酒肆查看本轮委托。$`));
    expect(assignMajorEventFront(event, realm)).toBe(event);
  });

  // Each row meets another reason to give up: no nation recorded on a city, no Qin city to measure
  // from, and only capitals left outside Qin.
  test.each([
    ['nations', realm.map((city) => ({ ...city, originalNationId: undefined }))],
    ['Qin', realm.filter(({ faction }) => faction !== 'QIN')],
    ['a city that could fall', realm.filter(({ faction, isNationCapital }) => faction === 'QIN' || isNationCapital)],
  ])('is nowhere without %s', (_, cities) => {
    const event = makeMajorEvent();
    expect(assignMajorEventFront(event, cities)).toBe(event);
  });
});

describe('an event that is over', () => {
  const realm = makeRealm();
  const outcome = (eventType: string, routeId: RouteId, city = cityIn(realm, '阳翟')): WorldOutcome => ({
    id: `major-${eventType}-40`,
    eventType,
    routeId,
    cityId: city.id,
    nationId: 'HAN',
    day: 58,
  });

  test('gives the city to the winner once, and changes its state for a while', () => {
    const state = makeCampaign({ worldOutcomes: [outcome('PASS_CONTEST', 'QIN')] });
    const taken = applyCampaignCityStates(realm, null, state, 58);
    expect(cityIn(taken, '阳翟')).toMatchObject({ faction: 'QIN', state: 'WAR' });
    // HAN wins the city back in the meantime. The outcome must not hand it to QIN a second time,
    // though its state lasts 20 days, from 58 until just before 78.
    const retaken = taken.map((city) => (city.name === '阳翟' ? { ...city, faction: 'HAN' } : city));
    expect(cityIn(applyCampaignCityStates(retaken, null, state, 77.9), '阳翟')).toMatchObject({ faction: 'HAN', state: 'WAR' });
    const calm = applyCampaignCityStates(retaken, null, state, 78);
    expect(cityIn(calm, '阳翟')).toMatchObject({ faction: 'HAN', state: 'NORMAL' });
    expect(cityIn(applyCampaignCityStates(calm, null, state, 79), '阳翟')).toBe(cityIn(calm, '阳翟'));
  });

  test('never takes a capital', () => {
    const state = makeCampaign({ worldOutcomes: [outcome('PASS_CONTEST', 'QIN', cityIn(realm, '新郑'))] });
    expect(cityIn(applyCampaignCityStates(realm, null, state, 58), '新郑').faction).toBe('HAN');
  });

  test('gives way to the running one in the state of a city', () => {
    // Both claim the city: the old outcome would make it WAR, the running event makes it FAMINE.
    const event = makeMajorEvent({ relatedCityIds: [cityIn(realm, '阳翟').id] });
    const state = makeCampaign({ worldOutcomes: [outcome('PASS_CONTEST', 'QIN')], activeMajorEvent: event });
    expect(cityIn(applyCampaignCityStates(realm, event, state, 60), '阳翟').state).toBe('FAMINE');
  });

  test('has reinforcements on the map as long as its effect lasts', () => {
    const state = makeCampaign({ worldOutcomes: [outcome('PASS_CONTEST', 'FEUDATORY')] });
    const marching = spawnCampaignReinforcements([], realm, state, 58);
    expect(marching).toMatchObject([{ name: '韩国援军', type: 'FEUDATORY_ARMY', nationId: 'HAN', faction: 'NEUTRAL' }]);
    // An army already on the map isn't sent again, and day 78 removes it.
    expect(spawnCampaignReinforcements(marching, realm, state, 77)).toBe(marching);
    expect(spawnCampaignReinforcements(marching, realm, state, 78)).toEqual([]);
  });

  test('won for the SELF route, gives the band supplies, and reinforcements at its stronghold', () => {
    const before = makeCampaign({ strongholds: [{ id: 's', x: 30, y: 40 }] });
    const after = { ...before, worldOutcomes: [outcome('GRAIN_LEVY', 'SELF'), outcome('PASS_CONTEST', 'SELF')] };
    const party = makeParty({ food: 5 });
    expect(collectSelfOutcomeSupplies(party, before, after)).toMatchObject({ food: 115, repairSupplies: 40 });
    // Supplies are paid for outcomes that the later state has and the earlier one lacks, so equal
    // states give nothing.
    expect(collectSelfOutcomeSupplies(party, after, after)).toBe(party);
    expect(spawnCampaignReinforcements([], realm, after, 58)).toMatchObject([
      { name: '战团援军', type: 'LOCAL_FORCE', faction: 'ALLY', x: 30, y: 40 },
    ]);
  });
});
