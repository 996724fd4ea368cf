/*
 * Checks the way of a story from the text of its table cells to its beginning: parsing,
 * conditions, the chance of a roll, the choice among stories and the casting of parts. Questions
 * about which stories can come are answered by sampling many rolls with a fixed seed, the others
 * by single calls with fixed draws. Several cases lean on the real tables, so a change to stories
 * such as e1, e24 or e26 can break them.
 */
import { describe, expect, test } from 'vitest';
import { quietWorld } from '../data/quietWorld';
import { stringSeededRandom } from '../data/random';
import { makeMercenary, makeParty } from '../people/testPeople';
import type { Mercenary } from '../people/types';
import { createCrisisManager, startCrisis } from '../world/sim/crises';
import { makeCity } from '../world/testWorld';
import type { Party } from '../world/types';
import { parseEventCheck, parseEventEffect, parseEventKeyValues, parseEventRange } from './cells';
import { parseEventConditions, type EventMoment } from './conditions';
import { fillEventSlots } from './participants';
import { castSize, givePasts } from './testCast';
import { findEventTemplate } from './templates';
import { eventTriggerChance, forceStoryEvent, pickWeightedEvent, rollStoryEvent } from './trigger';
import type { EventSlot, EventState, EventTrigger } from './types';

/**
 * The tests share these members and make changed copies where they need others, so no test
 * disturbs the next.
 */
const people = givePasts(
  Array.from({ length: castSize }, (_, place) => makeMercenary({ id: `m${place}`, name: `成员${place}` })),
);
/**
 * The fraction of the day matters: cooldowns count with it, while quiet days and the limit of one
 * story a day go by whole days.
 */
const band = (own: Partial<Party> = {}): Party => makeParty({ day: 10.7, food: 90, mercenaries: people, ...own });
const remember = (own: Partial<EventState> = {}): EventState => ({ ...quietWorld.eventState, ...own });

/** Every story that the occasion can bring, over many tries. */
function findStories(party: Party, state: Partial<EventState> = {}, trigger: EventTrigger = 'WORLD_TRAVEL'): Set<string> {
  // The seed is set anew at each call, so two calls differ only by party, state and trigger. Each
  // try starts from the same remembered state and its new state is dropped, so no cooldown builds
  // up from one try to the next.
  const rng = stringSeededRandom('stories');
  const tries = Array.from({ length: 1500 }, () => rollStoryEvent({ trigger, party }, remember(state), rng).event?.id);
  return new Set(tries.filter((id) => id !== undefined));
}

describe('cells', () => {
  // A minus at the start of a number belongs to it, and the dash between the numbers parts them:
  // "-20-5" runs from -20 to 5.
  test.each([
    ['0-60', [0, 60]],
    ['-20-5', [-20, 5]],
    ['-20--5', [-20, -5]],
    ['many', null],
    ['', null],
  ])('the range "%s"', (cell, expected) => expect(parseEventRange(cell)).toEqual(expected));

  // A pair is split at its first equals sign, so "c=x=y" keeps "x=y" as its value. A piece without
  // the sign or without a key is dropped.
  test('what is no pair is passed over; the last value of a key counts', () => {
    expect([...parseEventKeyValues('a=1; b ;=2;a=3;c=x=y')]).toEqual([
      ['a', '3'],
      ['c', 'x=y'],
    ]);
  });

  test('a check needs both a stat and a difficulty; an effect needs a type', () => {
    expect(parseEventCheck('stat=resolve')).toBeUndefined();
    // A difficulty that is there but is no number still makes a check, with difficulty 1.
    expect(parseEventCheck('stat=resolve;difficulty=hard')).toMatchObject({ difficulty: 1 });
    expect(parseEventEffect('party', 'amount=3')).toBeNull();
  });
});

describe('the chance of a story', () => {
  // A last day of -999 means no story yet and counts as day 0. On day 4.7 that makes 4 quiet days,
  // 2 beyond the first two, so 0.25 + 2 × 0.1 = 0.45. From 10.7 to 12.3 only 2 whole days pass,
  // which adds nothing, and by day 30 the limit of 0.6 holds.
  test.each([
    ['WORLD_TRAVEL', 4.7, -999, 0.45],
    ['WORLD_TRAVEL', 12.3, 10.7, 0.25],
    ['WORLD_TRAVEL', 30, 10.7, 0.6],
    ['CITY_ENTER', 30, 10.7, 0.35],
    ['POST_BATTLE', 30, 10.7, 0.4],
  ] as const)('%s on day %d, after one on day %d', (trigger, day, lastEventDay, expected) => {
    expect(eventTriggerChance({ trigger, party: band({ day }) }, remember({ lastEventDay }))).toBeCloseTo(expected);
  });

  // The first two cases lie on either side of the cooldown's end at 12.2. The third shares the
  // whole day 12 with the last story, which is enough to stop it.
  test.each([
    ['within a day and a half of the last', 12.1, { lastEventDay: 10.7, cooldownUntilDay: 12.2 }, false],
    ['afterwards', 12.3, { lastEventDay: 10.7, cooldownUntilDay: 12.2 }, true],
    ['twice on one day', 12.9, { lastEventDay: 12.1 }, false],
  ])('%s', (_, day, state, expected) => {
    expect(findStories(band({ day }), remember(state)).size > 0).toBe(expected);
  });
});

describe('which story', () => {
  const day = 40;
  // A fresh manager stands at a mandate of 70 with no crisis resolved, as the conditions below
  // show. This one has come through a crisis, but none is active.
  const worn = { ...createCrisisManager(), mandateOfHeaven: 50, totalCrisisResolved: 1 };

  test('each waits for its days to pass, and some are told once', () => {
    // The flag is of the kind that a finished story leaves for those that follow it. Without it
    // e26 never comes up; with it, it does, until it has been seen.
    const chained = { chainFlags: ['followup:e26'] };
    expect(findStories(band({ day })).has('e26')).toBe(false);
    expect(findStories(band({ day }), remember(chained)).has('e26')).toBe(true);
    expect(findStories(band({ day }), remember({ ...chained, seenIds: ['e26'] })).has('e26')).toBe(false);
    // The day on which the wait ends counts already: seen on day 35, e1 is free again on day 40,
    // but seen at 35.1 it is a little short.
    const [rested, tired] = [35, 35.1].map((e1) => findStories(band({ day }), remember({ lastSeenById: { e1 } })).has('e1'));
    expect([rested, tired]).toEqual([true, false]);
  });

  test('those of the great powers need a late day and a world worn by crises', () => {
    expect(findStories(band({ day, crisisManager: worn })).has('e25')).toBe(true);
    expect(findStories(band({ day: 29, crisisManager: worn })).has('e25')).toBe(false);
    expect(findStories(band({ day })).has('e25')).toBe(false);
  });

  test('those of a crisis come only during that crisis', () => {
    // The ids are sorted as text, which puts ce12 before ce6.
    const ofCrisis = (party: Party) => [...findStories(party)].filter((id) => id.startsWith('ce')).sort();
    const { crisisManager } = startCrisis(createCrisisManager(), 'DROUGHT', 'NORMAL', 5, () => 0.5);
    expect(ofCrisis(band({ crisisManager }))).toEqual(['ce12', 'ce6', 'ce7']);
    expect(ofCrisis(band())).toEqual([]);
  });

  test('those of a crisis are drawn twice as often as others', () => {
    const template = findEventTemplate('e4')!;
    const [other, ofCrisis] = [
      { ...template, weight: 1 },
      { ...template, weight: 1, category: 'CRISIS' as const },
    ];
    // The weights count as 1 and 2, so a draw of 0.4 lands at 1.2 of 3, beyond the first story.
    // With equal weights it would land at 0.8 of 2 and pick the first.
    expect(pickWeightedEvent([other, ofCrisis], () => 0.4)).toBe(ofCrisis);
  });

  test('a hungry camp has one of its own', () => {
    const inCamp = (own: Partial<Party>) => findStories(band(own), {}, 'CAMP').has('e24');
    // For this band 60 food is still hunger and 61 is not. A raised morale keeps the story away
    // even when food is short.
    expect([inCamp({ food: 60 }), inCamp({ food: 61 }), inCamp({ food: 60, moraleModifier: 6 })]).toEqual([true, false, false]);
  });

  test('one that was interrupted goes on, without a roll', () => {
    const { state } = forceStoryEvent('e4', { trigger: 'WORLD_TRAVEL', party: band() }, remember());
    // A draw of 0.999 would fail every chance, and the occasion is another than the one that began
    // the story. It comes back all the same, because a running story is looked at before anything
    // else.
    const resumed = rollStoryEvent({ trigger: 'CAMP', party: band() }, state, () => 0.999);
    expect(resumed).toEqual({ event: state.activeEvent, state });
  });
});

describe('a condition', () => {
  // Only three of the eight members are given as present, so the case for the size of the party
  // shows that these are counted and not the whole band.
  const moment: EventMoment = {
    trigger: 'CITY_ENTER',
    party: band({ gold: 70, reputation: 4, crisisManager: createCrisisManager() }),
    city: makeCity({ state: 'FAMINE' }),
    biome: 'CENTRAL_PLAINS',
    members: people.slice(0, 3),
    flags: ['a', 'b'],
  };
  // Both ends of a range belong to it, and the day is taken as a whole number, so 10.7 lies in
  // 10-10. All conditions of a cell must hold. A range that can't be read sets no limit, which is
  // why "gold=plenty" holds.
  test.each([
    ['day=10-10', true],
    ['gold=0-69', false],
    ['gold=0-70;reputation=5-9', false],
    ['partySize=3-3', true],
    ['mandate=70-70;crisisResolved=0-0', true],
    ['biome=NORTHERN_TUNDRA+CENTRAL_PLAINS', true],
    ['cityState=NORMAL', false],
    ['crisisPhase=ACTIVE', false],
    ['questType=HUNT', false],
    ['flagAll=a+c', false],
    ['flagAny=a+c', true],
    ['flagNone=c', true],
    ['flagNone=b+c', false],
    ['gold=plenty', true],
  ])('%s', (cell, expected) => expect(parseEventConditions(cell).every((holds) => holds(moment))).toBe(expected));
});

describe('parts', () => {
  // Resolve is set after the member is made, so the other stats stay as the helper gives them.
  const strong = (id: string, resolve: number, own: Partial<Mercenary> = {}): Mercenary => {
    const member = makeMercenary({ id, ...own });
    return { ...member, stats: { ...member.stats, resolve } };
  };
  const slot = (own: Partial<EventSlot>): EventSlot => ({
    slotId: 'primary',
    required: true,
    strategy: 'random',
    conditions: {},
    excludeSlots: [],
    ...own,
  });
  // The exclusion works only while this slot stands after the primary one in the list.
  const other = slot({ slotId: 'secondary', excludeSlots: ['primary'] });
  // Two members tie at 60 to show the draw among equals. The third has a background by name alone,
  // with an empty id.
  const members = [
    strong('a', 30),
    strong('b', 60, { traits: ['brave'] }),
    strong('c', 60, { background: '猎户', backgroundId: '' }),
  ];
  // One fixed draw serves all slots: 0 takes the first candidate and 0.9 the last of these few.
  const fill = (participants: readonly EventSlot[], among = members, draw = 0) =>
    fillEventSlots({ participants }, among, () => draw)?.map(({ characterId }) => characterId) ?? null;

  // A single candidate is taken whatever the draw, as with the weakest at 0.9. Once the brave one
  // is ruled out, a and c remain, and 0.9 picks c.
  test.each([
    ['the best, by chance among equals', slot({ strategy: 'highest_resolve' }), 0, ['b']],
    ['the best, by chance among equals', slot({ strategy: 'highest_resolve' }), 0.9, ['c']],
    ['the weakest', slot({ strategy: 'lowest_resolve' }), 0.9, ['a']],
    ['by trait', slot({ conditions: { requiresTraits: ['fearless', 'brave'] } }), 0, ['b']],
    ['without a trait', slot({ conditions: { forbidsTraits: ['brave'] } }), 0.9, ['c']],
    ['by a background that only its name tells', slot({ conditions: { requiresBackgrounds: ['HUNTER'] } }), 0, ['c']],
    ['nobody', slot({ conditions: { requiresInjuries: ['injury_broken_leg'] } }), 0, null],
    ['nobody by "none"', slot({ strategy: 'none' }), 0, null],
  ])('%s', (_, wanted, draw, expected) => expect(fill([wanted], members, draw)).toEqual(expected));

  // With one member for two parts, a required second part spoils the whole cast, while an optional
  // one is left out and the story goes on.
  test('two parts are two people, unless one may be left out', () => {
    expect(fill([slot({}), other])).toEqual(['a', 'b']);
    expect(fill([slot({}), other], members.slice(0, 1))).toBeNull();
    expect(fill([slot({}), { ...other, required: false }], members.slice(0, 1))).toEqual(['a']);
  });

  test('on the road only members in the formation have one', () => {
    // Everybody leaves the formation first, so only those placed in it again can be cast.
    const [first, second, ...rest] = people.map((member) => ({ ...member, formationIndex: null }));
    const marching = band({ mercenaries: [{ ...first!, formationIndex: 3 }, { ...second!, formationIndex: 4 }, ...rest] });
    // The one member in the formation is away until day 20, and the band is at day 10.7, so nobody
    // is left for the road.
    const resting = band({ mercenaries: [{ ...first!, formationIndex: 3, unavailableUntilDay: 20 }, ...rest] });
    const force = (party: Party) => forceStoryEvent('e4', { trigger: 'WORLD_TRAVEL', party }, remember());
    // The draws are truly random here, so either member may get either part; sorting makes the
    // order irrelevant.
    expect(
      force(marching)
        .event!.participants.map(({ characterId }) => characterId)
        .sort(),
    ).toEqual(['m0', 'm1']);
    expect(force(resting)).toMatchObject({ event: null, error: '当前队伍不满足该事件需要的角色条件，无法强制触发。' });
  });
});

test('an unknown story can’t be forced, nor one while another is told', () => {
  const context = { trigger: 'WORLD_TRAVEL', party: band() } as const;
  const { event, state } = forceStoryEvent('e9', context, remember());
  expect(forceStoryEvent('e0', context, remember()).error).toBe('未找到事件：e0');
  expect(forceStoryEvent('e1', context, state)).toEqual({ event, state, error: '当前已有事件正在进行。' });
  // The start at day 10.7 puts the end of the cooldown 1.5 days later, at 12.2.
  expect(state).toMatchObject({ lastEventDay: 10.7, cooldownUntilDay: 12.2 });
});
