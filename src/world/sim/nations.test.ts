/*
 * Pins down how the band's standing with nations changes and what follows from it: labels, prices,
 * wars, recovery, the cost of raids and the heirs of captured cities. The functions that change
 * relations take a party and return one, so the tests can chain calls. `toBe` on a party checks
 * that the very same record comes back when nothing changes. The expected numbers rest on the rule
 * table as well as on the code, so a change of balance there shows up here.
 */
import { describe, expect, test } from 'vitest';
import { makeParty } from '../../people/testPeople';
import type { CampaignState } from '../campaign/types';
import { makeCity, makeQuest } from '../testWorld';
import type { Party, Quest, WorldEntity } from '../types';
import {
  adjustNationRelation,
  applyRaidRelationPenalty,
  assignWorldRaidProfile,
  createNationState,
  entityStanceFromRelation,
  getNationRelation,
  isHostileNation,
  nationDisplayName,
  normalizeNationState,
  questNationEffectsText,
  recordQuestWar,
  recoverNationRelations,
  relationLabel,
  relationPriceMultiplier,
  resolveSiegeCaptureNation,
  settleQuestNationRelation,
} from './nations';
import { getRaidRelationImpact } from './raidImpact';

const friendOf = (nationId: string, relation: number, own: Partial<Party> = {}): Party =>
  makeParty({ nationState: { ...createNationState(), relations: { [nationId]: relation } }, ...own });

const caravan: WorldEntity = { id: 'trader-1', name: '商队', type: 'TRADER', nationId: 'ZHAO', x: 0, y: 0 };
const patrol: WorldEntity = { ...caravan, id: 'army-1', type: 'ARMY', name: '赵军' };

// -40 and -39 lie on either side of the hostile limit, which itself counts as hostile; without a
// war the label and `isHostileNation` must agree.
test.each([
  [-40, '敌对', 1, 1],
  [-39, '冷淡', 1, 1],
  [0, '中立', 1, 1],
  [30, '友好', 0.95, 1.05],
  [65, '信赖', 0.9, 1.1],
])('at %i: %s', (relation, label, buy, sell) => {
  const party = friendOf('QI', relation);
  expect(relationLabel(relation)).toBe(label);
  expect(isHostileNation(party, 'QI')).toBe(label === '敌对');
  expect([relationPriceMultiplier(party, 'QI', 'buy'), relationPriceMultiplier(party, 'QI', 'sell')]).toEqual([buy, sell]);
});

test('names of nations, of the band and of anybody else', () => {
  expect(['CHU', 'SELF', 'BANDIT', undefined].map(nationDisplayName)).toEqual(['楚国', '战团', '地方势力', '地方势力']);
});

test('a stored state is mended: seven nations, within bounds', () => {
  const relations = { QIN: 300, MARS: 5 };
  // QIN is clamped from 300 to 100, MARS is dropped, the others start at 0, and day 9.5 is floored
  // to 9.
  const state = normalizeNationState({ layout: 'RANDOM', relations }, 9.5);
  expect(state).toMatchObject({ version: 1, layout: 'RANDOM', lastRecoveryDay: 9, settledQuestIds: [] });
  expect(state.relations).toEqual({ QIN: 100, CHU: 0, ZHAO: 0, WEI: 0, QI: 0, YAN: 0, HAN: 0 });
});

describe('a contract', () => {
  // Names no issuer, so the thanks go to the nation of the source city. Difficulty 2 earns 8, that
  // is 4 for each step, hence the 12 for difficulty 3 further down.
  const done = makeQuest({ difficulty: 2, isCompleted: true });
  const cities = [makeCity()];

  test('improves the relation to the nation that issued it, once', () => {
    const once = settleQuestNationRelation(makeParty(), done, cities);
    expect(getNationRelation(once, 'WEI')).toBe(8);
    expect(settleQuestNationRelation(once, done, cities)).toBe(once);
    expect(getNationRelation(settleQuestNationRelation(makeParty(), { ...done, issuerNationId: 'HAN' }, cities), 'HAN')).toBe(8);
  });

  test.each<[string, Partial<Quest>]>([
    ['unfinished', { isCompleted: false }],
    ['for the band’s own cause', { routeId: 'SELF' }],
    ['of a city without a nation', { sourceCityId: 'city-9' }],
  ])('%s changes no relation', (_, own) => {
    const party = makeParty();
    expect(settleQuestNationRelation(party, { ...done, ...own }, cities)).toBe(party);
  });

  test('tells its effects on nations', () => {
    const quest = makeQuest({ difficulty: 3, issuerNationId: 'QIN', enemyNationId: 'ZHAO', siegeCaptureNationId: 'SELF' });
    expect(questNationEffectsText(quest)).toBe('秦国好感 +12 · 将与赵国交战 · 胜利后归属战团');
    expect(questNationEffectsText(makeQuest())).toBe('');
  });
});

describe('a war', () => {
  const campaignIn = (event: { id: string } | null) => ({ activeMajorEvent: event, finaleState: null }) as CampaignState;
  const campaignState = campaignIn({ id: 'event-1' });
  const afterwards = campaignIn(null);
  const contract = makeQuest({ questGroup: 'MAJOR_EVENT', majorEventId: 'event-1', enemyNationId: 'ZHAO' });

  test('begins with a campaign’s contract, and ends with the event', () => {
    const friend = friendOf('ZHAO', 50, { campaignState });
    expect(entityStanceFromRelation(patrol, friend)).toBe('ALLY');
    const atWar = recordQuestWar(friend, contract);
    expect(entityStanceFromRelation(patrol, atWar)).toBe('HOSTILE');
    expect(recordQuestWar(atWar, contract)).toBe(atWar);
    // The war stays on record, but counts only while its event is active; the relation of 50 was
    // never touched, so it holds again.
    expect(isHostileNation({ ...atWar, campaignState: afterwards }, 'ZHAO')).toBe(false);
    expect(isHostileNation({ ...friend, activeQuest: contract }, 'ZHAO')).toBe(true);
  });

  test('lifts the penalty for attacks on soldiers, but not for those on traders', () => {
    const atWar = recordQuestWar(makeParty({ campaignState }), contract);
    expect(applyRaidRelationPenalty(atWar, patrol)).toBe(atWar);
    // `trader-1` carries GRAIN, as the test of goods below shows, and its profile costs 25 instead
    // of the 60 for a patrol.
    expect(getNationRelation(applyRaidRelationPenalty(atWar, caravan), 'ZHAO')).toBe(-25);
  });

  test('keeps a bad relation from recovering, and its days don’t count as peace afterwards', () => {
    const enemy = recordQuestWar(adjustNationRelation(makeParty({ campaignState }), 'ZHAO', -50, true), contract);
    const later = recoverNationRelations(enemy, 40);
    expect(getNationRelation(later, 'ZHAO')).toBe(-50);
    const peace = { ...later, campaignState: afterwards };
    // The call for day 40 moved `lastRecoveryDay` on although nothing recovered, so just days 41
    // and 42 count: -50 + 2.
    expect(getNationRelation(recoverNationRelations(peace, 42), 'ZHAO')).toBe(-48);
  });
});

test('a bad relation recovers from the eleventh day on, up to 0', () => {
  const raider = applyRaidRelationPenalty(makeParty({ day: 5.4, nationState: createNationState('CLASSIC', 5) }), patrol);
  // The attack on day 5 plus 10 days of cooldown gives 15, so day 16 brings the first point. Going
  // by way of 15 and 16 must end at -55 on day 20 like the direct step, so that no day counts
  // twice.
  const relationOn = (...days: number[]) => getNationRelation(days.reduce(recoverNationRelations, raider), 'ZHAO');
  expect([relationOn(15), relationOn(15, 16), relationOn(20), relationOn(15, 16, 20), relationOn(500)]).toEqual([
    -60, -59, -55, -55, 0,
  ]);
  expect(recoverNationRelations(raider, 5)).toBe(raider);
});

test('the effect of an attack is shown before it', () => {
  const friend = friendOf('ZHAO', 10);
  expect(getRaidRelationImpact(friend, patrol)).toMatchObject({
    after: -50,
    hostile: true,
    consequence: '赵国好感 10 → -50 · 敌对',
    actionLabel: '袭击',
  });
  // Only an explicit `false` means self-defence; `patrol` leaves the field out and so counts as
  // attacked by the band.
  const defended = { ...patrol, pendingPlayerInitiated: false };
  expect(getRaidRelationImpact(friend, defended)).toMatchObject({
    penalty: 0,
    consequence: '自卫接战 · 不降低好感',
    actionLabel: '迎战',
  });
  expect(getRaidRelationImpact(friend, { ...patrol, nationId: undefined })).toBeNull();
});

test('the same trader always has the same goods', () => {
  const names = Array.from({ length: 6 }, (_, i) => assignWorldRaidProfile({ ...caravan, id: `trader-${i}` }).worldRaidProfileId);
  expect(names).toEqual(['MEDICINE', 'GRAIN', 'GRAIN', 'GRAIN', 'VALUABLES', 'VALUABLES']);
  expect(assignWorldRaidProfile(patrol)).toMatchObject({ worldRaidProfileId: 'PATROL', name: '赵军' });
});

test('a captured city goes to the route’s own faction, to the nation that gave the contract, or to the nearest one', () => {
  const near = makeCity({ id: 'near', faction: 'HAN', x: 12 });
  const far = makeCity({ id: 'far', faction: 'QI', x: 90 });
  const taken = makeCity({ id: 'taken', originalNationId: 'QIN', faction: 'QIN' });
  // QIN, the first owner, is never the heir here, and as issuer it is passed over too, which
  // leaves the nearest city. `far` stands first in the list, so simply taking the first would give
  // QI.
  const heir = (own: Partial<Quest>) => resolveSiegeCaptureNation({ targetCityId: 'taken', ...own }, [far, taken, near]);
  expect([heir({ routeId: 'SELF' }), heir({ issuerNationId: 'YAN' }), heir({ issuerNationId: 'QIN' })]).toEqual([
    'SELF',
    'YAN',
    'HAN',
  ]);
  // Without a target the first city of another nation would do, but the only city here is QIN's.
  expect(resolveSiegeCaptureNation({}, [taken])).toBeUndefined();
});
