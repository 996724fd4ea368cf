/*
 * Plays short stretches of world time and checks the two things that come back: the next world and
 * the events told on the way. Many worlds start just before the moment that matters, such as a day
 * about to change or a band close to a gate, so that little time has to pass. live hands the world
 * of one frame to the next and stops with the clock, while tests of a single frame call
 * advanceWorld themselves. Where an object is compared with toBe, the step has to return that very
 * object and not an equal copy.
 */
import { describe, expect, test } from 'vitest';
import { makeMercenary } from '../../people/testPeople';
import { makeQuest } from '../testWorld';
import { normalizeStronghold } from '../stronghold/stronghold';
import type { Party, Quest } from '../types';
import { createCampGuard } from './camps';
import { createNationState, raidRelationPenalty } from './nations';
import { cityAt, makeBand, makeCamp, makeEntity, makeWorld } from './testLife';
import { advanceWorld, type World, type WorldEvent } from './worldLoop';

/** Frame by frame, until time stands still or the seconds are over. */
function live(world: World, seconds: number, frame = 1 / 60) {
  const told: WorldEvent[] = [];
  let now = world;
  // The small margin absorbs the rounding errors of the sum. Without it, a sum that ends a hair
  // below the limit would add one more frame.
  for (let passed = 0; passed < seconds - 1e-9; passed += frame) {
    // The fixed random number makes every run the same.
    const { world: next, events } = advanceWorld(now, frame, () => 0.5);
    told.push(...events);
    now = next;
    // Looked at only after a frame has run, so a world that starts with its time stopped still
    // gets one frame, in which it may start again.
    if (now.timeScale === 0) break;
  }
  return { world: now, told };
}

/**
 * Thirty tiles due east along one row: at 1.8 tiles a second the band is on the march for more
 * than sixteen seconds, longer than these tests last.
 */
const travelling = (own: Partial<Party> = {}) => makeWorld({ party: makeBand({ x: 5, y: 5, targetX: 35, targetY: 5, ...own }) });

/** A band in its stronghold. */
function makeLord(own: Partial<Party>): Party {
  const band = makeBand(own);
  // The stronghold stands exactly where the band does, so a band that has its target there arrives
  // at once.
  const strongholds = [normalizeStronghold({ id: 'home', x: band.x, y: band.y })];
  return { ...band, campaignState: { ...band.campaignState, strongholds } };
}

describe('time', () => {
  test('passes equally fast at 30 and at 120 frames a second', () => {
    const at = (frame: number) => live(travelling(), 4, frame).world.party;
    // The same four seconds in 120 and in 480 frames. On the march a second is worth 0.09 days and
    // 1.8 tiles, so the day goes from 1 to 1.36 and x from 5 to 12.2.
    const [slow, fast] = [at(1 / 30), at(1 / 120)];
    expect(slow.day).toBeCloseTo(1.36, 5);
    expect(fast.day).toBeCloseTo(slow.day, 5);
    expect(slow.x).toBeCloseTo(12.2, 5);
    expect(fast.x).toBeCloseTo(slow.x, 5);
  });

  test('goes on by a tenth of a second at most in one frame', () => {
    // Of the two seconds only 0.1 counts: 0.1 * 1.8 = 0.18 tiles. Otherwise one long frame would
    // carry the band 3.6 tiles at once.
    expect(advanceWorld(travelling(), 2).world.party.x).toBeCloseTo(5.18);
  });

  test('changes the day only on the march and in camp; other parties move anyway', () => {
    const wanderer = makeEntity({ worldAIType: 'TRADER', type: 'TRADER', faction: 'NEUTRAL', destinationCityId: 'b' });
    const cities = [cityAt('a', 5, 30), cityAt('b', 30, 5)];
    // The band has neither a target nor a camp, so travel returns the world as it is and no time
    // is added to the day.
    const waiting = makeWorld({ entities: [wanderer], cities });
    const after = live(waiting, 1).world;
    expect(after.party.day).toBe(1);
    expect(after.entities[0]!.x).not.toBe(5);
    const camping = live({ ...waiting, isEncamped: true, timeScale: 2 }, 1).world;
    // The march at speed 1 gives 0.09 days a second. Here it is 0.27, so one second in camp at
    // time scale 2 has to reach travel as three.
    expect(camping.party.day).toBeCloseTo(1 + 0.0045 * 60, 5);
  });

  test("a band's own caravan earns nothing, and meets nobody, while no day passes", () => {
    const caravan = makeEntity({
      id: 'caravan',
      type: 'TRADER',
      worldAIType: 'TRADER',
      faction: 'ALLY',
      strongholdAction: 'CARAVAN',
      strongholdId: 'home',
      destinationCityId: 'b',
    });
    const cities = [cityAt('a', 5, 30), cityAt('b', 30, 5)];
    // The bandit stands on the very spot of the caravan, so only the stopped calendar keeps the
    // two apart.
    const waiting = makeWorld({ entities: [caravan, makeEntity()], cities });
    // The same object, so the caravan has neither moved nor been changed in any other way.
    expect(live(waiting, 1).world.entities[0]).toBe(caravan);
    const marching = { ...waiting, entities: [caravan], party: makeBand({ targetX: 35, targetY: 20 }) };
    expect(live(marching, 1).world.entities[0]!.x).toBeGreaterThan(5.5);
    // The band follows the caravan out of its own stronghold. If its arrival there halted the
    // world as usual, the calendar would stop, the caravan with it, and the two could never leave.
    const following = { ...marching, party: makeLord({ x: caravan.x, y: caravan.y }), trackedEntityId: caravan.id };
    expect(live(following, 1).world.entities[0]!.x).toBeGreaterThan(5.5);
    // The target is the place where the caravan stood when the frame began.
    expect(advanceWorld(following, 0.1).world.party.targetX).toBe(caravan.x);
  });

  test('stands still while the player has to decide, or has stopped it', () => {
    const paused = { ...travelling(), timeScale: 0 };
    // The same world comes back, so nothing is rebuilt while the game is paused.
    expect(advanceWorld(paused, 0.1).world).toBe(paused);
    const meeting = { ...travelling(), pendingEncounter: makeEntity() };
    // An open encounter stops the clock even if the time scale is still 1, and changes nothing
    // else.
    expect(advanceWorld(meeting, 0.1).world).toEqual({ ...meeting, timeScale: 0 });
  });
});

describe('days', () => {
  const members = [makeMercenary({ salary: 30 })];
  // A frame of a sixtieth of a second adds 0.0015 days, so the very first one passes from day 1 to
  // day 2.
  const morning = (own: Partial<Party>): World => travelling({ day: 1.9999, mercenaries: members, food: 10, ...own });

  test('the first upkeep of a new game comes with its second day, and only once', () => {
    // In two seconds the day goes from 1.45 to 1.63. That passes the middle of the day, but the
    // clock of a new game already counts this half day as done, so nobody eats.
    const early = live(
      { ...travelling({ mercenaries: members, food: 10 }), party: { ...morning({}).party, day: 1.45 } },
      2,
    ).world;
    expect(early.party.food).toBe(10);
    const { party } = live(morning({ gold: 100 }), 1).world;
    // One member eats 1.5, rounded up to 2, and is paid 30. The second goes on well after the day
    // has changed, so a repeated upkeep would show in these numbers.
    expect([party.food, party.gold]).toEqual([8, 70]);
  });

  test('a band that can’t pay its wages loses its gold and morale', () => {
    const { world, told } = live(morning({ gold: 10 }), 0.1);
    // There is food enough, so the low morale comes from the unpaid wages alone.
    expect(world.party).toMatchObject({ gold: 0, moraleModifier: -1 });
    expect(told).toContainEqual({ type: 'toast', text: '军饷不足：全员士气受挫（下次战斗动摇）', durationMs: 3000 });
  });

  test('a band hears that it has nothing left to eat', () => {
    // The meal takes 2: the smaller store is empty afterwards, and the larger one isn't. The gold
    // covers the wages.
    const newsOf = (food: number) => live(morning({ gold: 999, food }), 0.1).told.filter(({ type }) => type === 'notices');
    expect(newsOf(2)).toEqual([{ type: 'notices', texts: ['断粮：成员掉血并停止恢复，下次战斗动摇'], day: 2 }]);
    expect(newsOf(10)).toEqual([]);
  });

  test('a notice names the members of the reserve whose rest is over', () => {
    const resting = (name: string, unavailableUntilDay: number, formationIndex: number | null = null) =>
      makeMercenary({ id: name, name, unavailableUntilDay, formationIndex });
    // Only a rest that ends after day 1 and no later than day 2 is news: 1.6 and 2 are, 2.4 is
    // still to come and 1 is past. The last member's rest ends in time too, but he has a place in
    // the formation and so isn't in the reserve.
    const mercenaries = [resting('甲', 1.6), resting('乙', 2), resting('丙', 2.4), resting('丁', 1), resting('戊', 2, 3)];
    const { told } = live(morning({ gold: 999, mercenaries }), 1);
    const notices = told.filter(({ type }) => type === 'notices');
    // Five members eat 8 of the 10 food, so no word of hunger joins this text, and the notice
    // comes once although a whole second passes.
    expect(notices).toEqual([{ type: 'notices', texts: ['甲、乙休战期满，可在营地重新上阵'], day: 2 }]);
  });

  test.each<[string, Partial<Quest>, boolean]>([
    ['runs out', {}, true],
    ['is done', { isCompleted: true }, false],
    ['has no deadline', { noDeadline: true }, false],
    ['has another day', { daysLeft: 2 }, false],
  ])('whether a contract fails that %s', (_, own, fails) => {
    const activeQuest = makeQuest({ type: 'DELIVERY', daysLeft: 1, ...own });
    // The gold covers the wages, so a toast here can only be about the contract. The one day left
    // is used up when day 2 begins.
    const { world, told } = live(morning({ gold: 100, reputation: 2, activeQuest }), 0.1);
    expect(world.party.activeQuest === null).toBe(fails);
    expect(world.party.reputation).toBe(fails ? 0 : 2);
    expect(told.some(({ type }) => type === 'toast')).toBe(fails);
  });

  test('a day that begins on the road is time for a story; one in camp isn’t', () => {
    const isTold = (own: Partial<World>) =>
      live({ ...morning({}), ...own }, 0.1).told.some(({ type }) => type === 'dayOnTheRoad');
    // The day changes in both worlds, as camp lets the calendar go on. What differs is only
    // whether the band is on the road.
    expect([isTold({}), isTold({ isEncamped: true })]).toEqual([true, false]);
  });

  test('cities get new goods, recruits and contracts, one city a frame', () => {
    const cities = [cityAt('a', 5, 30), cityAt('b', 30, 30, { type: 'TOWN', lastQuestRefreshDay: 4 })];
    // The clock is set as if the upkeep of day 8 had already run, so the cities are the only thing
    // that is due.
    const world = { ...morning({ day: 8.0001, gold: 999 }), cities, lastDailyTickDay: 8, lastHalfDayIndex: 16 };
    const one = advanceWorld(world, 0.01).world;
    // After one frame the second city still has its old day. The work is spread so that a new day
    // doesn't burden a single frame with all cities.
    expect(one.cities.map(({ lastMarketRefreshDay }) => lastMarketRefreshDay)).toEqual([8, 1]);
    const both = live(one, 0.1).world;
    expect(both.cities.map(({ market, quests }) => market.length > 0 && quests.length > 0)).toEqual([true, true]);
    expect(both.cities[1]!.lastQuestRefreshDay).toBe(8);
  });
});

describe('the band arrives', () => {
  const city = cityAt('安邑', 10, 10, { faction: 'WEI' });
  // The band starts 1.3 tiles from the middle of the city. It counts as arrived within 0.1 of its
  // target, so it needs less than a second of the five.
  const atGate = (own: Partial<Party> = {}) => ({
    ...makeWorld({ cities: [city] }),
    party: makeBand({ x: 10, y: 11.3, targetX: 10, targetY: 10, ...own }),
  });

  test('in a city: its goods are delivered, and time stops', () => {
    const activeQuest = makeQuest({ type: 'DELIVERY', targetCityId: city.id });
    const { world, told } = live(atGate({ activeQuest }), 5);
    expect(told).toContainEqual({ type: 'cityReached', city });
    // The delivered contract stays with the band as completed; arriving doesn't remove it.
    expect(world).toMatchObject({ timeScale: 0, party: { targetX: null, activeQuest: { isCompleted: true } } });
    expect(world.party.ambitionState.citiesVisited).toEqual([city.id]);
    const forOthers = makeQuest({ type: 'DELIVERY', targetCityId: 'elsewhere' });
    // A delivery meant for another city has to remain the same object, although the visit itself
    // is counted.
    expect(live(atGate({ activeQuest: forOthers }), 5).world.party.activeQuest).toBe(forOthers);
  });

  test('in a city behind a caravan that it followed, and isn’t drawn back there', () => {
    const caravan = makeEntity({
      id: 'caravan',
      type: 'TRADER',
      worldAIType: 'TRADER',
      faction: 'NEUTRAL',
      x: 10,
      y: 10,
      speed: 0,
    });
    // The caravan stands still in the middle of the city, so the band follows it right in.
    // Arriving has to clear trackedEntityId.
    const { world } = live({ ...atGate(), entities: [caravan], trackedEntityId: caravan.id }, 5);
    const sentOn = { ...world, timeScale: 1, party: { ...world.party, targetX: 10, targetY: 20 } };
    // If the caravan were still followed, its place would replace the new target, and targetY
    // would be 10 again.
    expect(live(sentOn, 1).world).toMatchObject({ timeScale: 1, party: { targetY: 20 } });
  });

  test('not in the city of an enemy', () => {
    const nationState = { ...createNationState(), relations: { WEI: -60 } };
    const { world, told } = live(atGate({ nationState }), 5);
    // Any other event would put a false into this list, so the refusal is told once and nothing
    // besides.
    expect(told.map((event) => event.type === 'refusal' && event.text)).toEqual(['魏国拒绝战团入城，停战后可恢复往来。']);
    expect(world.timeScale).toBe(0);
  });

  test('before the city that it is to storm: the garrison comes out, and the band may still turn back', () => {
    const activeQuest = makeQuest({ type: 'SIEGE', targetCityId: city.id, targetEntityId: 'garrison' });
    const nationState = { ...createNationState(), relations: { WEI: -60 } };
    const garrison = makeEntity({
      id: 'garrison',
      type: 'FEUDATORY_ARMY',
      worldAIType: 'ARMY',
      nationId: 'WEI',
      x: 10,
      y: 10,
      speed: 0,
      isQuestTarget: true,
    });
    // The band already stands on its target. Arrival looks for a party that meets it before it
    // looks at the city, so neither a refusal nor a visit comes between the band and the garrison.
    const { world, told } = live({ ...atGate({ x: 10, y: 10, activeQuest, nationState }), entities: [garrison] }, 1);
    expect(told.map(({ type }) => type)).toEqual(['encounter']);
    expect(world.pendingEncounter).toMatchObject({ id: 'garrison' });
  });

  test('before a stronghold with an enemy at its gate: the enemy comes first', () => {
    const world = makeWorld({ party: makeLord({ x: 10, y: 10, targetX: 10, targetY: 10 }) });
    const arrival = (own: Partial<World>) => live({ ...world, ...own }, 0.1).told.map(({ type }) => type);
    expect(arrival({})).toEqual(['strongholdReached']);
    // The enemy is 0.4 tiles away, near enough to meet the band. The arrival is then put off, and
    // strongholdReached isn't told.
    expect(arrival({ entities: [makeEntity({ x: 10.4, y: 10 })] })).toEqual(['encounter']);
  });

  test('at one place after another, if it has several to go to', () => {
    // One tile east and then three along y make about 2.2 seconds of march, well within the four.
    // At the first place the band takes up the next waypoint instead of halting.
    const world = { ...travelling({ targetX: 6 }), pendingWaypoints: [{ x: 6, y: 8 }] };
    const { party, pendingWaypoints } = live(world, 4).world;
    expect([party.targetX, pendingWaypoints.length]).toEqual([null, 0]);
    expect(Math.hypot(party.x - 6, party.y - 8)).toBeLessThan(0.1);
  });
});

describe('encounters', () => {
  // Half a tile from the spot where makeEntity puts a party, which is near enough for a meeting.
  const band = makeBand({ x: 5, y: 5.5 });

  test('the first party that reaches the band stops time, and the battlefield is settled', () => {
    // Both are equally near, so their order in the list decides. The second has to wait, and only
    // one encounter is told.
    const entities = [makeEntity({ id: 'first' }), makeEntity({ id: 'second' })];
    const { world, told } = live(makeWorld({ party: band, entities, isEncamped: true }), 1);
    expect(world).toMatchObject({
      timeScale: 0,
      isEncamped: false,
      pendingEncounter: { id: 'first', pendingPlayerInitiated: false },
    });
    expect(world.pendingEncounter!.pendingCombatEnvironment).toBeDefined();
    expect(told.filter(({ type }) => type === 'encounter')).toHaveLength(1);
  });

  test('soldiers of a nation at peace pass by, unless the band goes for them', () => {
    const army = makeEntity({ type: 'ARMY', worldAIType: 'ARMY', faction: 'NEUTRAL', nationId: 'QIN', speed: 0 });
    const world = makeWorld({ party: band, entities: [army] });
    expect(live(world, 0.1).world.pendingEncounter).toBeNull();
    const { pendingEncounter, trackedEntityId } = live({ ...world, trackedEntityId: army.id }, 0.1).world;
    // Following the army makes the band the one that began the encounter. The pursuit ends with
    // it, or the band would go on after the same army afterwards.
    expect([pendingEncounter?.pendingPlayerInitiated, trackedEntityId]).toEqual([true, null]);
  });
});

describe('out of sight', () => {
  // The three stand within a tile of each other and have speed 0, so one frame is enough for a
  // fight and nobody walks out of it.
  const bandit = makeEntity({ id: 'b', x: 30, y: 30, campId: 'camp', speed: 0 });
  const trader = makeEntity({ id: 't', type: 'TRADER', worldAIType: 'TRADER', faction: 'NEUTRAL', x: 30.5, y: 30, speed: 0 });
  const army = makeEntity({ id: 'a', type: 'ARMY', worldAIType: 'ARMY', faction: 'NEUTRAL', x: 30, y: 30.5, speed: 0 });
  const camps = [makeCamp({ id: 'camp', x: 30, y: 35, currentAlive: 1, faction: 'NEUTRAL', lastSpawnDay: 1 })];
  const fightersLeft = (entities: World['entities'], party: Partial<Party> = {}) => {
    // By default the band is some 35 tiles away, far out of sight. A test that wants it as a
    // witness passes another place.
    const { world } = live(makeWorld({ entities, camps, party: makeBand({ x: 5, y: 5, ...party }) }), 1 / 60);
    return { ids: world.entities.map(({ id }) => id), out: world.camps[0]!.currentAlive, activeQuest: world.party.activeQuest };
  };

  test('roamers beat traders, and armies beat roamers', () => {
    expect(fightersLeft([bandit, trader]).ids).toEqual(['b']);
    // The beaten bandit belonged to the camp, so its count of living roamers falls from 1 to 0.
    expect(fightersLeft([bandit, army])).toMatchObject({ ids: ['a'], out: 0 });
  });

  test('but not in the band’s sight, and armies spare the target of its contract', () => {
    // Now the band is five tiles from the bandit and can see the pair, so the fight that the
    // trader lost above doesn't take place.
    expect(fightersLeft([{ ...bandit, alertRadius: 0 }, trader], { x: 30, y: 35 }).ids).toEqual(['b', 't']);
    const hunt = makeQuest({ type: 'HUNT', targetEntityId: 'b' });
    // The same two parties as above, where the army won. Were the target beaten by others, the
    // band could no longer fulfil its contract.
    expect(fightersLeft([bandit, army], { activeQuest: hunt }).ids).toEqual(['b', 'a']);
  });

  test('an escort without its caravan has failed', () => {
    const escort = makeQuest({ id: 'q', type: 'ESCORT', targetEntityId: 't', targetCityId: 'nowhere' });
    // Only the contract's id within its own id ties this party to the escort. It stands far from
    // everybody, so it goes because the contract has ended and not because of a fight.
    const ambusher = makeEntity({ id: 'escort-ambush-q-1', x: 38, y: 2 });
    expect(fightersLeft([bandit, trader, ambusher], { activeQuest: escort })).toMatchObject({ ids: ['b'], activeQuest: null });
  });
});

describe('contracts on the road', () => {
  test('the band follows the caravan even if time stood still, and arrives with it', () => {
    const cities = [cityAt('a', 5, 20), cityAt('b', 20, 20)];
    const caravan = makeEntity({
      id: 't',
      type: 'TRADER',
      worldAIType: 'TRADER',
      faction: 'NEUTRAL',
      x: 8,
      y: 20,
      speed: 1.15,
      isQuestTarget: true,
    });
    const activeQuest = makeQuest({ type: 'ESCORT', targetEntityId: 't', targetCityId: 'b', sourceCityId: 'a' });
    // Time is stopped and the band has no target, so the first frame has to set both right by
    // itself.
    const start = { ...makeWorld({ cities, entities: [caravan] }), party: makeBand({ x: 8, y: 21, activeQuest }), timeScale: 0 };
    // The caravan needs about 10.4 seconds for its 12 tiles at 1.15 a second. The run ends early,
    // when the arrival stops time.
    const { world } = live(start, 60);
    expect(world).toMatchObject({ timeScale: 0, entities: [], party: { activeQuest: { isCompleted: true } } });
    // The band walks behind the caravan and not to the middle of the city, so the distance is only
    // roughly checked.
    expect(Math.hypot(world.party.x - 20, world.party.y - 20)).toBeLessThan(2);
    // the contract is still to be handed in, but binds the band no longer
    const trader = makeEntity({
      id: 'trader',
      type: 'TRADER',
      worldAIType: 'TRADER',
      faction: 'NEUTRAL',
      x: 30,
      y: 30,
      speed: 0,
    });
    const sentAfterTrader = { ...world, entities: [trader], trackedEntityId: 'trader', timeScale: 1 };
    expect(advanceWorld(sentAfterTrader, 0.1).world.party).toMatchObject({ targetX: 30, targetY: 30 });
  });

  test('an enemy appears at the place of a patrol when there is none, but not right after the last', () => {
    const activeQuest = makeQuest({ id: 'p', type: 'PATROL', patrolTargetX: 20, patrolTargetY: 20, patrolRadius: 1.6 });
    // One tile from the patrol's place, within its radius of 1.6, so the band counts as arrived in
    // the first frame.
    const start = makeWorld({ party: makeBand({ activeQuest, x: 20, y: 21 }) });
    const { entities, party } = live(start, 1 / 60).world;
    expect([party.activeQuest!.patrolArrived, entities.length]).toEqual([true, 1]);
    expect(entities[0]).toMatchObject({ isQuestTarget: true, faction: 'HOSTILE', homeX: 20, homeY: 20 });
    // The last enemy was placed 0.05 days before the present day 1, too recently for another.
    const justBeaten = { ...start, patrolRespawnDays: { p: 0.95 } };
    expect(live(justBeaten, 1 / 60).world.entities).toEqual([]);
    // the guard of a camp never leaves it, so he doesn't count as an enemy for the patrol
    const camp = makeCamp({ x: 21, y: 20, lastSpawnDay: 1 });
    const guarded = live({ ...start, camps: [camp], entities: [createCampGuard(camp)] }, 1 / 60).world;
    // The guard stands within the radius and is left as he was; the enemy for the patrol is added
    // after him.
    expect(guarded.entities.map(({ isQuestTarget }) => isQuestTarget)).toEqual([undefined, true]);
  });

  test('parties placed for a contract are removed with it', () => {
    // Both are marked as targets, so only the id in the contract tells the present one from the
    // leftover. They are too far from the band to meet it.
    const foes = ['own', 'old'].map((id) => makeEntity({ id, x: 35, y: 35, isQuestTarget: true }));
    const left = (activeQuest: Quest) =>
      live(makeWorld({ entities: foes, party: makeBand({ activeQuest }) }), 1 / 60).world.entities.map(({ id }) => id);
    const hunt = makeQuest({ type: 'HUNT', targetEntityId: 'own' });
    // Once the contract is completed its own target goes too, even before the contract is handed
    // in.
    expect([left(hunt), left({ ...hunt, isCompleted: true })]).toEqual([['own'], []]);
  });

  test('the target of a contract stays an enemy when the war is over', () => {
    const army = makeEntity({ type: 'QIN_ARMY', worldAIType: 'ARMY', nationId: 'QIN', x: 30, isQuestTarget: true });
    const activeQuest = makeQuest({ type: 'HUNT', targetEntityId: army.id, questGroup: 'MAJOR_EVENT', enemyNationId: 'QIN' });
    // The band is at war with nobody here, so the army owes its hostile faction to the contract
    // alone. Attacking it costs no relations with its nation.
    const { party, entities } = live(makeWorld({ entities: [army], party: makeBand({ activeQuest }) }), 1 / 60).world;
    expect([entities[0]!.faction, raidRelationPenalty(party, army)]).toEqual(['HOSTILE', 0]);
  });

  test('a hunted party that vanished is replaced; a camp’s guard comes back by himself', () => {
    const hunt = makeQuest({ type: 'HUNT', targetEntityName: '流寇头目', targetEntityId: 'gone', sourceCityId: 'a' });
    const world = (activeQuest: Quest, own: Partial<World> = {}) => ({
      ...makeWorld({ cities: [cityAt('a', 10, 10)], ...own }),
      party: makeBand({ x: 35, y: 35, activeQuest }),
    });
    const { entities, party } = live(world(hunt), 1 / 60).world;
    // The new party brings a new id, so the contract has to be changed to name it, or it would
    // look for a replacement again in the next frame.
    expect(entities.map(({ id }) => id)).toEqual([party.activeQuest!.targetEntityId]);

    const camp = makeCamp({ lastSpawnDay: 1 });
    // The guard's id is made from that of his camp, so it is the same when he returns.
    const raid = { ...hunt, targetCampId: camp.id, targetEntityId: `guard-${camp.id}` };
    const guarded = live(world(raid, { camps: [camp] }), 1 / 60).world;
    expect(guarded.entities.map(({ id }) => id)).toEqual([`guard-${camp.id}`]);
    // The contract already names him and isn't rebuilt. No second target is placed beside him
    // either.
    expect(guarded.party.activeQuest).toBe(raid);
  });
});
