/*
 * Tests how a story's checks, effects, contracts, remedies and ending work on a small band and
 * three cities. Effects are written as table cells and go through `parseEventEffect` and
 * `applyEventEffects`, so most cases cover the parsing as well as the change. The fixtures at the
 * top are shared; a case that needs another band passes its differences to `apply`. Random sources
 * are fixed numbers, which keeps the results repeatable.
 */
import { describe, expect, test } from 'vitest';
import { quietWorld } from '../data/quietWorld';
import { makeMercenary } from '../people/testPeople';
import type { Mercenary } from '../people/types';
import { setCityStates } from '../world/sim/dailyTick';
import { createNationState } from '../world/sim/nations';
import { cityAt, makeBand, makeWorld } from '../world/sim/testLife';
import type { Party } from '../world/types';
import { parseEventEffect } from './cells';
import { applyEventEffects, type EventSummaryLine } from './effects';
import { findRemedy, getCheckChance, pickCheckMember, recordEventOutcome, remedyEffects } from './outcomes';
import { fillEventSlots } from './participants';
import { findEventTemplate, instantiateEvent } from './templates';
import { findEventNames, splitEventText } from './texts';
import type { EventCheck, EventEffect, EventParticipant } from './types';

/**
 * This name is the beginning of the friend's, which the last test needs. The injury lowers the
 * health limit: healed, it is 50 instead of 35.
 */
const hero = makeMercenary({ id: 'a', name: '李信', hp: 30, maxHp: 35, traits: ['injury_deep_scar', 'drunkard'] });
const friend = makeMercenary({ id: 'b', name: '李信之', traits: ['eloquent'] });
const template = findEventTemplate('e4')!;
/**
 * With a random source of 0 the hero takes the slot `primary` and the friend `secondary`; the
 * scopes and the names expected below rest on that.
 */
const event = instantiateEvent(
  template,
  fillEventSlots(template, [hero, friend], () => 0)!,
);
const party = makeBand({ gold: 100, mercenaries: [hero, friend], nationState: createNationState() });
/**
 * Two factions and two biomes, so that a case can shut the band out of one city or change the
 * state of some and not of others.
 */
const cities = [
  cityAt('近', 21, 20, { faction: 'WEI', biome: 'CENTRAL_PLAINS' }),
  cityAt('远', 30, 20, { faction: 'HAN', biome: 'NORTHERN_TUNDRA' }),
  cityAt('更远', 35, 35, { faction: 'HAN', biome: 'CENTRAL_PLAINS' }),
];

const effect = (cell: string, scope = 'party'): EventEffect => parseEventEffect(scope, cell)!;
/**
 * `own` replaces whole fields of the party. The check is taken by the friend, so the scope
 * `check_target` means him and not the hero.
 */
const apply = (effects: readonly EventEffect[], own: Partial<Party> = {}) =>
  applyEventEffects(makeWorld({ cities, party: { ...party, ...own } }), effects, { event, checkMemberId: 'b', rng: () => 0.5 });

describe('a check', () => {
  const chance = (resolve: number, difficulty: number, own: Partial<EventCheck> = {}) =>
    getCheckChance(
      { stat: 'resolve', difficulty, bonusTraitIds: ['eloquent'], ...own },
      { ...friend, stats: { ...friend.stats, resolve } },
    );

  // The chance is the stat plus the bonus, divided by the difficulty, and kept from 0.05 to 0.95:
  // 50/55 is 0.909, (40+12)/58 is 0.897, 56/56 is cut to 0.95 and 2/50 raised to 0.05. The last
  // row makes sure that 0 against 0 gives the lower limit and not NaN.
  test.each([
    [50, 55, undefined, 0.909],
    [40, 58, 12, 0.897],
    [56, 56, undefined, 0.95],
    [2, 50, undefined, 0.05],
    [0, 0, undefined, 0.05],
  ])('%d against %d, with %s to help', (resolve, difficulty, bonus, expected) => {
    expect(chance(resolve, difficulty, { bonus })).toBeCloseTo(expected, 3);
  });

  test('is taken by the member in its slot, else by the best, else by anybody', () => {
    const check: EventCheck = { stat: 'resolve', difficulty: 50, participantSlot: 'secondary', bonusTraitIds: [] };
    const pick = (mercenaries: Mercenary[], own: Partial<EventCheck> = {}) =>
      pickCheckMember({ mercenaries }, { ...check, ...own }, event.participants, () => 0.99)?.id;
    const best = { ...hero, id: 'c', stats: { ...hero.stats, resolve: 90 } };
    // The friend is in the slot and in the first band, so he is taken. The other two bands lack
    // him: `highest` finds the member with 90, though 0.99 would draw the last of the three, and
    // without a target 0.99 draws the second of two.
    expect([pick([hero, friend, best]), pick([hero, best, hero], { target: 'highest' }), pick([best, hero])]).toEqual([
      'b',
      'c',
      'a',
    ]);
    expect(pick([])).toBeUndefined();
  });
});

describe('effects', () => {
  const stateOf = (member: Mercenary | undefined) => member && { hp: member.hp, maxHp: member.maxHp, traits: member.traits };

  // A loss of 150 from 100 gold is told as -100, the part really lost. An unknown item and a
  // missing amount leave no line at all.
  test.each<[string, string, EventSummaryLine[], object]>([
    ['party', 'type=gold;amount=-150', [{ resourceId: 'gold', amount: -100 }], { gold: 0 }],
    ['party', 'type=moraleModifier;amount=-12', ['士气修正 -12'], { moraleModifier: -12 }],
    ['world', 'type=mandateTag;tag=evil', ['天命 -2'], { crisisManager: { mandateOfHeaven: 98 } }],
    ['world', 'type=interventionProgress;amount=8', ['干预进度 +8'], { crisisManager: { activeCrisis: null } }],
    ['party', 'type=addItemId;itemId=c_food2', [{ resourceId: 'food', amount: 30, prefix: '获得补给：腌肉' }], { food: 80 }],
    ['party', 'type=addItemId;itemId=w_spear_1', ['获得物品：铁头短矛'], { inventory: [{ templateId: 'w_spear_1' }] }],
    ['party', 'type=addItemId;itemId=nothing', [], {}],
    ['party', 'type=gold', [], { gold: 100 }],
  ])('%s %s', (scope, cell, summary, expected) => {
    const after = apply([effect(cell, scope)]);
    expect(after.summary).toEqual(summary);
    // Matches only the fields named in the row, so an empty object asks nothing of the party.
    expect(after.world.party).toMatchObject(expected);
  });

  // Lowering the limit by 10 lowers the current health by 10 as well, from 30 to 20; merely
  // cutting it to the new limit would leave 25. In the rows without a line the effect has nothing
  // to do: the trait is already held, there is no injury to heal, or the stat is unknown.
  test.each([
    ['primary', 'type=statDelta;stat=maxHp;amount=-10', '李信 生命上限 -10', { hp: 20, maxHp: 25 }],
    ['primary', 'type=removeInjuryTrait', '李信 恢复旧伤：深层创伤', { maxHp: 50, traits: ['drunkard'] }],
    ['primary', 'type=addTrait;traitId=drunkard', undefined, {}],
    ['check_target', 'type=removeTrait;traitId=eloquent', '李信之 失去特质：善辩', {}],
    ['secondary', 'type=removeInjuryTrait', undefined, {}],
    ['primary', 'type=statDelta;stat=luck;amount=1', undefined, {}],
  ])('%s %s', (scope, cell, line, expected) => {
    const { summary, world } = apply([effect(cell, scope)]);
    expect(summary).toEqual(line ? [line] : []);
    // The state is the hero's, the first in the list. Rows aimed at the friend are judged by their
    // line.
    expect(stateOf(world.party.mercenaries[0])).toMatchObject(expected);
  });

  test('later effects pass over a member who has left', () => {
    const { summary, world } = apply([
      effect('type=dismissMerc', 'primary'),
      effect('type=statDelta;stat=resolve;amount=2', 'primary'),
    ]);
    // The second effect looks for the hero in the world the first one left, finds nobody and adds
    // no line.
    expect([summary, world.party.mercenaries]).toEqual([['李信 离开了战团'], [friend]]);
  });

  test('a recruit joins the reserve, unless the band is full or he is too noble', () => {
    const invite = effect('type=recruitMerc;backgroundId=NOBLE;name={primary}之弟');
    const { summary, world } = apply([invite]);
    expect(summary).toEqual(['新成员加入：李信之弟']);
    // Third in the list, after the two old members. Without a place in the formation he counts as
    // reserve.
    expect(world.party.mercenaries[2]).toMatchObject({ backgroundId: 'NOBLE', formationIndex: null });
    // The band already has two members, so a limit of 2 leaves no room.
    expect(apply([invite], { maxRosterSize: 2 }).summary).toEqual(['随行人数已满，未能加入新人']);
    expect(apply([invite], { maxRecruitTier: 1 }).summary).toEqual(['对方出身过高，不愿加入这支战团']);
  });

  test('an item from a story is stored even when the wagon is full', () => {
    // The entries are stubs with nothing but an id, as the case is about their number: 80 before,
    // 81 after.
    const inventory = Array.from({ length: 80 }, (_, n) => ({ id: `${n}` }) as Party['inventory'][number]);
    const { summary, world } = apply([effect('type=addItemId;itemId=w_spear_1')], { inventory });
    expect([summary, world.party.inventory.length]).toEqual([['获得物品：铁头短矛'], 81]);
  });

  test('the last fight counts', () => {
    const fights = ['甲', '乙'].map((name) => effect(`type=startCombat;enemyName=${name};enemyType=NOMAD`, 'world'));
    // Both effects set a fight, and the later one replaces the earlier.
    expect(apply(fights).pendingCombat).toMatchObject({ name: '乙', type: 'NOMAD', worldAIType: 'NOMAD', x: 20, y: 20 });
  });

  test('all cities of a biome change their state, and keep it for twelve days', () => {
    const { world, summary } = apply([effect('type=cityStateDelta;state=WAR;biome=CENTRAL_PLAINS', 'world')]);
    // Works the states out afresh for a given day from the same party, so the three days don't
    // depend on each other.
    const statesOn = (day: number) => setCityStates(world.cities, { ...world.party, day }).map(({ state }) => state);
    expect(summary).toEqual(['城镇状态：战乱']);
    // The first and third cities share the biome, the second doesn't. The state still holds on day
    // 12 and is gone on day 13.
    expect([1, 12, 13].map(statesOn)).toEqual([
      ['WAR', 'NORMAL', 'WAR'],
      ['WAR', 'NORMAL', 'WAR'],
      ['NORMAL', 'NORMAL', 'NORMAL'],
    ]);
  });
});

describe('a contract from the road', () => {
  // The cell's `amount` becomes the days left, which is why 4 is expected below, and the slot name
  // in the description is replaced by the hero's name.
  const contract = (type: string) =>
    effect(`type=startQuest;questType=${type};title=信;description={primary}所托;difficulty=1;rewardGold=150;amount=4`);

  test.each([
    ['HUNT', { targetEntityId: expect.any(String) }],
    ['PATROL', { patrolTargetX: expect.any(Number), patrolKillsRequired: expect.any(Number) }],
    ['DELIVERY', { targetCityId: '远' }],
  ])('%s has a target', (type, goal) => {
    const { activeQuest } = apply([contract(type)]).world.party;
    expect(activeQuest).toMatchObject({ type, description: '李信所托', daysLeft: 4, sourceCityId: '近', ...goal });
  });

  test('is paid where the band is let in', () => {
    // Only the relation to WEI changes. That shuts the city 近, so the source moves on to 远.
    const hostile = { ...party.nationState, relations: { ...party.nationState.relations, WEI: -90 } };
    expect(apply([contract('HUNT')], { nationState: hostile }).world.party.activeQuest).toMatchObject({ sourceCityId: '远' });
  });

  test('is refused while the band holds another', () => {
    const { world } = apply([contract('HUNT')]);
    const { activeQuest } = world.party;
    const again = apply([contract('PATROL')], { activeQuest });
    // The second contract is of another type, so a replacement would show. The refusal is told,
    // and the first contract stays as it was.
    expect([again.summary, again.world.party.activeQuest]).toEqual([['已有契约在身，未能接取新任务'], activeQuest]);
  });
});

describe('a remedy', () => {
  const known = { ...friend, perks: ['bg_social_remedy'] };
  // Each row's fields are laid over a band that can use the remedy, so a refusal comes from that
  // one difference.
  test.each([
    ['is offered when a member has the perk', {}, true],
    ['isn’t offered without the perk', { mercenaries: [hero, friend] }, false],
    [
      'isn’t offered while that member is stationed elsewhere',
      { mercenaries: [{ ...known, stationedStrongholdId: 's' }] },
      false,
    ],
    ['isn’t offered when the band can’t pay', { gold: 29 }, false],
  ])('%s', (_, own, expected) => {
    const remedy = findRemedy({ ...party, mercenaries: [hero, known], ...own }, 'e33', 'let_speak');
    expect(remedy !== undefined).toBe(expected);
  });

  test('waives only what it is for', () => {
    const loss = ['gold;amount=-70', 'gold;amount=5', 'moraleModifier;amount=-12'].map((cell) => effect(`type=${cell}`));
    const paid = remedyEffects(loss, { goldCost: 30, foodCost: 2, waiveType: 'gold' });
    // The loss of 70 gold is waived. The gain of 5 stays because it isn't a loss, and the morale
    // loss because it is of another type. The price follows at the end as two ordinary losses.
    expect(paid.map(({ type, amount }) => `${type} ${amount}`)).toEqual(['gold 5', 'moraleModifier -12', 'gold -30', 'food -2']);
  });
});

test('the end is remembered: what was told, when, and what may follow', () => {
  const flags = [effect('type=addFlag;flag=new', 'world'), effect('type=removeFlag;flag=old', 'world')];
  const state = { ...quietWorld.eventState, chainFlags: ['old', 'followup:e26'], activeEvent: event };
  const ended = recordEventOutcome(state, { id: 'e25', followups: ['e1'] }, 31.5, flags, 'e26');
  expect(ended).toMatchObject({ seenIds: ['e25'], lastSeenById: { e25: 31.5 }, activeEvent: null });
  // The flag `old` is removed, `followup:e26` is there once, and the follow-up `e1` becomes a flag
  // of its own before `new` is added.
  expect(ended.chainFlags).toEqual(['followup:e26', 'followup:e1', 'new']);
  // Ending the same story again on day 40 doesn't list its id twice.
  expect(recordEventOutcome(ended, { id: 'e25', followups: [] }, 40, []).seenIds).toEqual(['e25']);
});

test('names are found in texts; of two that begin alike, the longer', () => {
  const read = (parts: readonly (string | EventParticipant)[]) =>
    parts.map((part) => (typeof part === 'string' ? part : [part.slotId]));
  const { participants } = event;
  const spoken = read(splitEventText('{primary}问{ secondary }：{target}', participants));
  // Spaces inside the braces are allowed. A slot that nobody fills stays in the text, braces
  // included.
  expect(spoken).toEqual([['primary'], '问', ['secondary'], '：', '{target}']);
  // If the shorter name were tried first, the hero would be found inside his friend's name and the
  // last character left over as text.
  expect(read(findEventNames('李信之 胜过李信', participants))).toEqual([['secondary'], ' 胜过', ['primary']]);
  // An empty name would match at any place in the text, so it has to be passed over.
  expect(read(findEventNames('无人', [{ ...participants[0]!, name: '' }]))).toEqual(['无人']);
});
