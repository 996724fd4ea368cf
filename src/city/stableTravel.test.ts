/*
 * Checks what a ride between two stables costs, what forbids it and what it changes in the party.
 * The cities lie on one line with y at 0, so x alone sets the distance. The ride from `here` to
 * `there` is 10 tiles for 320 gold, and several tests rely on that price.
 */
import { describe, expect, it } from 'vitest';
import { defaultAmbitionState } from '../data/ambitionState';
import { makeParty } from '../people/testPeople';
import { createNationState } from '../world/sim/nations';
import { makeCity, makeQuest } from '../world/testWorld';
import type { City, Party, Quest } from '../world/types';
import { getStableTravelCost, listStableDestinations, stableTravelBlockedReason, travelByStable } from './stableTravel';

const stable = (id: string, x: number, own: Partial<City> = {}): City =>
  makeCity({ id, x, y: 0, facilities: ['STABLE'], ...own });
const here = stable('here', 0);
const there = stable('there', 10, { name: '大梁' });
const bound = (own: Partial<Quest>): Partial<Party> => ({ activeQuest: makeQuest(own) });

// Distances may be fractions, like the last one of about 11.4 tiles; it is the finished cost that
// gets rounded up to a full step.
it.each([
  [3, 240],
  [10, 320],
  [12.3, 360],
  [Math.hypot(7, 9), 350],
])('%d tiles cost %d', (distance, cost) => {
  expect(getStableTravelCost(here, stable('x', distance))).toBe(cost);
});

// 319 gold is one short of the fare and 320 is just enough. A completed escort no longer binds the
// band, and a hunt isn't among the blocked contract types.
it.each<[string | undefined, City, Partial<Party>]>([
  ['已经在这座城市', here, {}],
  ['目的地没有马厩', makeCity({ id: 'village' }), {}],
  ['护送契约进行中，不能使用马厩传送', there, bound({ type: 'ESCORT' })],
  ['送货契约进行中，不能使用马厩传送', there, bound({ type: 'DELIVERY' })],
  ['金币不足', there, { gold: 319 }],
  [undefined, there, { gold: 320, ...bound({ type: 'ESCORT', isCompleted: true }) }],
  [undefined, there, bound({ type: 'HUNT' })],
])('%s', (reason, city, own) => {
  expect(stableTravelBlockedReason(makeParty(own), here, city)).toBe(reason);
});

describe('the journey', () => {
  it('takes no time, and counts as a visit to the city', () => {
    const party = makeParty({
      gold: 320,
      targetX: 5,
      targetY: 5,
      ambitionState: { ...defaultAmbitionState, citiesVisited: ['here'] },
    });
    // The old target must be cleared along with the move, or it would still point to 5, 5. The
    // fare takes the last coin, so the way back is refused.
    const { nextParty, message } = travelByStable(party, here, there);
    expect(nextParty).toMatchObject({ x: 10, y: 0, targetX: null, targetY: null, gold: 0, day: party.day });
    expect(nextParty.ambitionState.citiesVisited).toEqual(['here', 'there']);
    expect(message).toBe('已抵达大梁（-320 金）');
    expect(() => travelByStable(nextParty, there, here)).toThrow('金币不足');
  });

  it('is offered to the nearest stables first', () => {
    const cities = [
      stable('c', 20),
      stable('b', -5, { name: '新郑' }),
      here,
      makeCity({ id: 'none' }),
      stable('a', 5, { name: '安邑' }),
    ];
    // Both a and b are 5 tiles away, so their names decide, in Chinese collation: 安邑 comes before
    // 新郑, although b is listed first.
    expect(listStableDestinations(here, cities, makeParty()).map(({ city }) => city.id)).toEqual(['a', 'b', 'c']);
  });

  it('is offered to a hostile city, too, with a warning that its gate stays shut', () => {
    const nationState = { ...createNationState(), relations: { WEI: -60 } };
    const [offer] = listStableDestinations(here, [stable('wei', 5, { faction: 'WEI' })], makeParty({ nationState }));
    expect(offer).toMatchObject({ gateRefusal: '魏国拒绝战团入城，停战后可恢复往来。' });
    // Hostility gives a warning, not a blocked reason, so the ride can still be bought.
    expect(offer!.blockedReason).toBeUndefined();
  });
});
