/*
 * Checks which pages close, where caravans can go, how `perform` accepts or refuses an action, and
 * how raiders are tracked. The first two subjects are tested as plain functions on a stronghold
 * made for the case. The other two start a game in the shared store, act on it and read the store
 * again, so each begins with its own `beginGame`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { beginGame, gameStore } from '../../game/gameStore';
import { stubPage } from '../../game/testGame';
import { dispatchStrongholdPatrol } from '../../world/stronghold/patrols';
import { buildRaidArmyEntity } from '../../world/stronghold/raids';
import { makeCamp, makeHold, makeLord } from '../../world/stronghold/testStronghold';
import type { Stronghold } from '../../world/stronghold/types';
import { makeCity } from '../../world/testWorld';
import { listCaravanOffers } from './caravanOffers';
import { isPageClosed } from './condition';
import { perform, trackRaid } from './strongholdState';

/**
 * The stronghold is read back from a lord's campaign rather than used as made, so the tests get it
 * in the form the campaign holds.
 */
const holdOf = (own: Partial<Stronghold>): Stronghold => makeLord([makeHold(own)]).campaignState.stronghold!;

/**
 * The order matters: the closed pages are filtered from this list and compared as an array, so the
 * expected lists keep the same order.
 */
const pageIds = ['INFO', 'BUILDINGS', 'STOREHOUSE', 'GARRISON', 'ECONOMY', 'ACTIONS', 'SITES'];

// The rows leave out what `makeHold` supplies and state just what differs. A raid closes pages
// from RAIDING on, not at its warning.
test.each<[string, Partial<Stronghold>, string[]]>([
  ['at peace', {}, []],
  ['before its first battle', { status: 'CONTESTED' }, []],
  ['with raiders gathering', { raidPhase: 'WARNING' }, []],
  ['while it is looted', { raidPhase: 'RAIDING' }, ['BUILDINGS', 'GARRISON']],
  ['after it was looted', { raidPhase: 'RAIDED' }, ['BUILDINGS', 'GARRISON']],
  [
    'that relocates',
    { status: 'RELOCATING', relocationTargetX: 9, relocationTargetY: 9, relocationCompleteDay: 20 },
    ['BUILDINGS', 'STOREHOUSE', 'GARRISON', 'ECONOMY', 'ACTIONS'],
  ],
])('a stronghold %s closes the pages that can’t be used', (_state, own, closed) => {
  expect(pageIds.filter((id) => isPageClosed(id, holdOf(own)))).toEqual(closed);
});

test('caravans can go to new cities, the nearest first, to linked ones only for a better road, and to no neighbouring one', () => {
  // The cities share one row, so x alone decides which is nearer.
  const cityAt = (id: string, x: number) => makeCity({ id, name: id, x, y: 30 });
  const cities = [cityAt('far', 60), cityAt('next door', 31), cityAt('linked', 33), cityAt('near', 40), cityAt('awaited', 35)];
  const offersFor = (own: Partial<Stronghold>): string[] =>
    listCaravanOffers(holdOf({ linkedCityIds: ['linked'], roadLevel: 1, ...own }), cities).map(({ city }) => city.id);
  expect(offersFor({ buildingLevels: { RELAY_POST: 1 } })).toEqual(['awaited', 'near', 'far']);
  // `linked` at 33 is nearer than `awaited` at 35 but comes last, because cities without a route
  // go first. Raising the post from 1 to 2, above road level 1, is what lets it in.
  expect(offersFor({ buildingLevels: { RELAY_POST: 2 } })).toEqual(['awaited', 'near', 'far', 'linked']);
  // One pending caravan reaches the limit, so `near` and `far` disappear as well, not just the
  // awaited city.
  expect(offersFor({ buildingLevels: { RELAY_POST: 2 }, pendingCaravanCityIds: ['awaited'] })).toEqual([]);
});

// Hooks at the top level of a test file run before each of its tests, including those written
// above this point.
beforeEach(() => {
  vi.useFakeTimers();
  stubPage();
});

test('a refused action changes nothing and tells the reason; an allowed one changes map and band, and is announced', () => {
  beginGame({ party: makeLord([makeHold()], { gold: 150 }), view: 'STRONGHOLD' });
  // The same call is made twice. The first takes the gold from 150 to 30, a price of 120, so the
  // second can't be paid.
  const send = (): boolean => perform(({ party }) => dispatchStrongholdPatrol(party, 's'));
  expect(send()).toBe(true);
  const { party, entities, announcements, timeScale } = gameStore.getState();
  expect([party.gold, entities.length, announcements[0]?.title, timeScale]).toEqual([30, 1, '巡逻队出发', 0]);
  expect(send()).toBe(false);
  const after = gameStore.getState();
  // Party and entities are compared with those read after the first call, which shows that the
  // refusal left both as they were.
  expect([after.party, after.entities, after.toastText]).toEqual([party, entities, '金钱不足。']);
});

test('the band heads for the raiders where they are now, or is told that there are none', () => {
  const stronghold = holdOf({ raidPhase: 'MARCHING', raidSourceCampId: 'camp' });
  // The army's place is set by hand to fractions of a tile, so the target below can be told from a
  // rounded place.
  const army = { ...buildRaidArmyEntity(stronghold, makeCamp(), 10), x: 33.4, y: 30.2 };
  // Something else is tracked at the start, so the null at the end proves that tracking was
  // cleared.
  const game = { party: makeLord([stronghold]), camps: [makeCamp()], view: 'STRONGHOLD', trackedEntityId: 'a deer' } as const;
  beginGame(game);
  trackRaid(stronghold);
  // Without an army among the entities the view stays as it is, and a toast gives the reason.
  expect(gameStore.getState()).toMatchObject({ view: 'STRONGHOLD', toastText: '当前没有可定位的来袭敌军。' });
  beginGame({ ...game, entities: [army] });
  trackRaid(stronghold);
  const { view, party, trackedEntityId } = gameStore.getState();
  expect([view, party.targetX, party.targetY, trackedEntityId]).toEqual(['WORLD_MAP', 33.4, 30.2, null]);
});
