/*
 * Lets single parties live on a small map and checks how they hunt, flee, patrol and travel.
 * `live` repeats `stepWorldEntity` in short steps, while the band and the parties in `near` stay
 * where they are. Most scenes are decided by distances, so the coordinates are chosen just inside
 * or outside a limit. Routes are tested directly through `findRoadRoute`.
 */
import { expect, test } from 'vitest';
import { createSeededRandom } from '../../data/random';
import { makeTiles } from '../testWorld';
import type { MapPoint, Party, WorldEntity } from '../types';
import { findRoadRoute, stepWorldEntity, type Surroundings } from './entityAi';
import { buildEntityGrid } from './entityGrid';
import { cityAt, makeBand, makeEntity, makeWorld, smallMap } from './testLife';

/**
 * One straight road along y = 10, with plains on both sides.
 */
const road = makeTiles(smallMap, (_, y) => (y === 10 ? 'ROAD' : 'PLAINS'));
/**
 * Where the band stands unless a scene says otherwise, so that it doesn't disturb scenes about
 * other parties.
 */
const farAway: MapPoint = { x: 39, y: 39 };

interface Scene extends Partial<Surroundings> {
  readonly band?: Partial<Party>;
  readonly near?: readonly WorldEntity[];
}

/** Lets one party live for some seconds, with everybody else standing still. */
function live(entity: WorldEntity, seconds: number, { band = farAway, near = [], ...own }: Scene = {}): WorldEntity {
  const { tiles, cities } = makeWorld({ tiles: road });
  const step = 0.05;
  let now = entity;
  for (let passed = 0; passed < seconds; passed += step) {
    // Built anew for each step, because the party is a new record in a new place once it has
    // moved.
    const others = buildEntityGrid([now, ...near]);
    // The scene's own fields come last, so they can replace the cities, the tiles or the source of
    // chance.
    const around = { party: makeBand(band), tiles, cities, others, isBandEncamped: false, seconds: step, rng: () => 0.5, ...own };
    now = stepWorldEntity(now, around);
  }
  return now;
}

const distance = (a: MapPoint, b: MapPoint): number => Math.hypot(a.x - b.x, a.y - b.y);

test('a bandit hunts the band, lets go when led away, goes back and keeps to the road', () => {
  const hunting = live(makeEntity(), 1, { band: { x: 8, y: 5 } });
  expect(hunting).toMatchObject({ aiState: 'CHASE', chaseOrigin: { x: 5, y: 5 } });
  expect(hunting.x).toBeGreaterThan(6);
  // The band is now far ahead of the hunter, and a single step is enough to make it give up and
  // head for the place where the chase began.
  const ledAway = live(hunting, 0.05, { band: { x: 14, y: 5 } });
  expect(ledAway).toMatchObject({ aiState: 'RETURN', targetX: 5, targetY: 5 });
  const home = live(ledAway, 20);
  // Home is at y = 5, but the patrol moves to the nearest point of the road, at y = 10. The target
  // of a contract stays at its home instead.
  expect(home).toMatchObject({ aiState: 'PATROL', targetX: 5, targetY: 10 });
  expect(distance(home, { x: 5, y: 10 })).toBeLessThan(0.2);
  expect(live({ ...ledAway, isQuestTarget: true }, 20)).toMatchObject({ aiState: 'PATROL', targetX: 5, targetY: 5 });
});

test('a town’s walls end a hunt: the caravan waits behind them, and the bandit goes home', () => {
  const cities = [cityAt('a', 20, 10)];
  const caravan = makeEntity({ id: 'trader', type: 'TRADER', worldAIType: 'TRADER', faction: 'NEUTRAL', x: 20, y: 10 });
  const hunter = makeEntity({ x: 20, y: 12.5, homeX: 5, homeY: 5, aiState: 'CHASE', targetEntityId: 'trader' });
  // The caravan stands first in the town itself and then 2.9 away from it, only 0.4 from the
  // hunter. Both places are protected.
  for (const near of [[caravan], [{ ...caravan, y: 12.9 }]])
    expect(live(hunter, 0.05, { cities, near })).toMatchObject({ aiState: 'RETURN', targetX: 5, targetY: 5 });
  expect(live(caravan, 1, { cities, near: [hunter] })).toMatchObject({ x: 20, y: 10 });
  // nor does it settle on the road before them
  const settled = live({ ...hunter, homeX: 14, homeY: 10 }, 60, { cities, near: [caravan] });
  expect(distance(settled, cities[0]!)).toBeGreaterThan(7.5);
});

test('a band in camp is noticed from farther away', () => {
  // The band is 5.5 away from the bandit: close enough for an ambush, but for a chase only when it
  // is in camp.
  const band = { x: 10.5, y: 5 };
  expect(live(makeEntity(), 0.05, { band }).aiState).toBe('AMBUSH');
  expect(live(makeEntity(), 0.05, { band, isBandEncamped: true }).aiState).toBe('CHASE');
});

test('a beast defends its ground and nothing else', () => {
  // The wolf stands 7 from its home with a territory of 8, so its ground ends at x = 13 on this
  // line.
  const wolf = makeEntity({
    worldAIType: 'BEAST',
    aiState: 'WANDER',
    homeX: 5,
    homeY: 5,
    x: 12,
    territoryRadius: 8,
    wanderCooldown: 9,
  });
  // The band is only 2 from the wolf but 9 from its home, so it is ignored. At 12.9 it is 7.9 from
  // home and is chased.
  expect(live(wolf, 0.05, { band: { x: 14, y: 5 } }).aiState).toBe('WANDER');
  expect(live(wolf, 0.05, { band: { x: 12.9, y: 5 } }).aiState).toBe('CHASE');
  // The city is 3.1 from the band, and that ends the chase, except for a beast that is the target
  // of a contract.
  const beforeGate = { band: { x: 12.9, y: 5 }, cities: [cityAt('a', 16, 5)] };
  expect(live({ ...wolf, aiState: 'CHASE' }, 0.05, beforeGate).aiState).toBe('WANDER');
  expect(live({ ...wolf, isQuestTarget: true }, 0.05, beforeGate).aiState).toBe('CHASE');
});

test('an army chases roamers near its city, but not those that stay by their camp or are the target of the band’s contract', () => {
  const city = cityAt('邯郸', 20, 20);
  const army = makeEntity({
    id: 'army',
    type: 'ARMY',
    worldAIType: 'ARMY',
    faction: 'NEUTRAL',
    x: 24,
    y: 24,
    linkedCityId: city.id,
    alertRadius: 6,
    chaseRadius: 12,
    aiState: 'PATROL',
  });
  // The roamer is 5 from the army, within its alert radius of 6. The bandit with a camp below is
  // just as near to the army but only 2 from its own home.
  const roamer = makeEntity({ x: 20, y: 27, homeX: 20, homeY: 30 });
  const reaction = (near: WorldEntity, band: Partial<Party> = {}) =>
    live(army, 0.05, { cities: [city], near: [near], band: { ...farAway, ...band } }).targetEntityId;
  expect(reaction(roamer)).toBe('bandit');
  expect(reaction({ ...roamer, campId: 'camp', x: 24, y: 29, homeX: 24, homeY: 31 })).toBeUndefined();
  // Only the fields that matter here are given, hence the cast. The target is the id the roamer
  // has by default.
  const hunt = { type: 'HUNT', isCompleted: false, targetEntityId: 'bandit' } as Party['activeQuest'];
  expect(reaction(roamer, { activeQuest: hunt })).toBeUndefined();
});

test('an army without patrol points keeps walking', () => {
  const army = makeEntity({ worldAIType: 'ARMY', type: 'QIN_ARMY', aiState: 'PATROL', x: 20, y: 20 });
  // A seeded source gives varied but repeatable draws, and both calls share it, so the second goes
  // on where the first stopped.
  const rng = createSeededRandom(1);
  const later = live(army, 20, { rng });
  const muchLater = live(later, 3, { rng });
  // The army must still be moving after 20 seconds, and yet stay within 6 of where it started.
  expect(distance(later, muchLater)).toBeGreaterThan(0.5);
  expect(distance(muchLater, { x: 20, y: 20 })).toBeLessThan(6);
});

test('a caravan keeps to the road, reaches the next city and goes on; from bandits it runs', () => {
  // The first two cities lie on the road, 20 apart, and the third lies away from it.
  const cities = [cityAt('a', 5, 10), cityAt('b', 25, 10), cityAt('c', 35, 30)];
  const trader = makeEntity({
    id: 'trader',
    type: 'TRADER',
    worldAIType: 'TRADER',
    faction: 'NEUTRAL',
    aiState: 'TRAVEL',
    x: 5,
    y: 10,
    linkedCityId: 'a',
    destinationCityId: 'b',
  });
  const arrived = live(trader, 26, { cities });
  expect(arrived.linkedCityId).toBe('b');
  expect(arrived.destinationCityId).not.toBe('b');
  const halfWay = live(trader, 10, { cities });
  // The bandit stands 3 ahead on the road, between the caravan and its destination, so fleeing
  // means going back.
  const bandit = makeEntity({ x: halfWay.x + 3, y: 10 });
  const fleeing = live(halfWay, 1, { cities, near: [bandit] });
  expect(fleeing.aiState).toBe('FLEE');
  expect(fleeing.x).toBeLessThan(halfWay.x);
  // With the bandit gone, one step is enough to show that the caravan is now bound for `c` and no
  // longer for `b`.
  expect(live(fleeing, 0.05, { cities }).destinationCityId).toBe('c');
});

test('a party that stands still stays the same record', () => {
  const guard = makeEntity({ worldAIType: 'BOSS_CAMP', aiState: 'IDLE', speed: 0 });
  // Compares by identity: even with the band on the same spot, none of the steps may copy the
  // record.
  expect(live(guard, 1, { band: { x: 5, y: 5 } })).toBe(guard);
});

test('routes follow the road from corner to corner; without a road they lead straight there', () => {
  // The road runs east to x = 20 and then turns at a right angle along that column.
  const tiles = makeTiles(smallMap, (x, y) => ((y === 10 && x <= 20) || (x === 20 && y >= 10) ? 'ROAD' : 'PLAINS'));
  makeWorld({ tiles });
  // The start joins the road at (2, 10). The corner is cut from (19, 10) to (20, 11), without the
  // tile (20, 10), and the last point leaves the road for the goal.
  expect(findRoadRoute(2, 9, 21.5, 30, tiles)).toEqual([
    { x: 2, y: 10 },
    { x: 19, y: 10 },
    { x: 20, y: 11 },
    { x: 20, y: 30 },
    { x: 21.5, y: 30 },
  ]);
  expect(findRoadRoute(2, 30, 30, 3, tiles)).toEqual([{ x: 30, y: 3 }]);
  // The two roads meet only at x = 35. By road the way would be 33 + 6 + 33 = 72 long, straight
  // across it is 6, so the detour is refused even though the hills lie between.
  const aroundTheHills = makeTiles(smallMap, (x, y) => (x === 35 || ((y === 10 || y === 16) && x < 35) ? 'ROAD' : 'MOUNTAIN'));
  expect(findRoadRoute(2, 10, 2, 16, aroundTheHills)).toEqual([{ x: 2, y: 16 }]);
});
