/*
 * Drives the crisis functions day by day and checks the managers, announcements and city records
 * they return. Chance is replaced by a function that returns a fixed or evenly spaced draw, so the
 * tests that depend on a draw have one possible outcome. Expected numbers such as durations,
 * thresholds and severities come from the data tables and the crisis settings as well as from the
 * code, so a change of balance can fail these tests too.
 */
import { expect, test } from 'vitest';
import { makeCity } from '../testWorld';
import {
  addCrisisIntervention,
  advanceCrisis,
  applyCrisisCityStates,
  createCrisisManager,
  crisisFoodMultiplier,
  decayMandate,
  pickCrisisType,
  startCrisis,
  tickCrisisManager,
  tryStartRandomCrisis,
  type CrisisManager,
} from './crises';

/**
 * The fields in `own` are spread last, so they win over both the fresh manager and the given
 * mandate.
 */
const managerAt = (mandateOfHeaven: number, own: Partial<CrisisManager> = {}): CrisisManager => ({
  ...createCrisisManager(),
  mandateOfHeaven,
  ...own,
});

/**
 * Gives undefined once no crisis is active, which is what the last day of the war leaves in
 * `reached`.
 */
const biomesOf = ({ activeCrisis }: CrisisManager) =>
  activeCrisis?.affectedBiomes.map(({ biome, severity }) => `${biome} ${severity}`);

test('a war of twenty days begins in the central plains, spreads, peaks, fades and ends', () => {
  let { crisisManager: manager, announcement } = startCrisis(managerAt(50), 'WAR', 'NORMAL', 12.3, () => 0.5);
  expect([manager.activeCrisis!.duration, announcement!.title]).toEqual([20, '烽烟四起——诸侯伐交']);
  const told: string[] = [];
  const reached: (string[] | undefined)[] = [];
  // The loop has no limit of its own: it stops only because `advanceCrisis` sets the crisis to
  // null on the twentieth call.
  for (let day = 1; manager.activeCrisis; day++) {
    const next = advanceCrisis(manager, 'NORMAL', () => 0);
    manager = next.crisisManager;
    if (next.announcement) told.push(`${day} ${next.announcement.phase}`);
    reached[day] = biomesOf(manager);
  }
  // The phases begin at 0.3, 0.6 and 0.9 of the duration, and the limits belong to the later
  // phase: 6, 12 and 18 of 20 days.
  expect(told).toEqual(['6 SPREADING', '12 CLIMAX', '18 FADING', '20 ENDED']);
  expect([reached[5]?.length, reached[6]?.length]).toEqual([1, 3]);
  // A crisis moves on by one neighbour a day. On day 6 it reaches the two biomes beside the
  // plains, and on day 7 the far south through the wetlands. That is before the climax, so all
  // three have the severity of spreading.
  expect(reached[7]).toEqual(['CENTRAL_PLAINS 100', 'NORTHERN_TUNDRA 70', 'SOUTHERN_WETLANDS 70', 'FAR_SOUTH_DESERT 70']);
  expect(manager).toMatchObject({ mandateOfHeaven: 55, totalCrisisResolved: 1, respiteDaysLeft: 10, lastCrisisType: 'WAR' });
});

test('the band can end it, and the respite is then longer', () => {
  const { crisisManager } = startCrisis(managerAt(40), 'DROUGHT', 'NORMAL', 3, () => 0);
  const relieved = addCrisisIntervention(addCrisisIntervention(crisisManager, 60), 60);
  // Two efforts of 60 stop at 100, and the crisis is still there: it ends with the next day's
  // advance.
  expect(relieved.activeCrisis!.playerIntervention).toBe(100);
  const { crisisManager: after, announcement } = advanceCrisis(relieved, 'NORMAL', () => 0);
  expect([after.activeCrisis, after.respiteDaysLeft, announcement!.phase]).toEqual([null, 15, 'ENDED']);
});

// The limits are inclusive: a mandate of exactly 50 and a draw equal to the chance still let a
// crisis begin. At 51 even a draw of 0 is of no use, and at 30 the higher chance applies.
test.each([
  [51, 0, false],
  [50, 0.03, true],
  [50, 0.031, false],
  [30, 0.08, true],
])('with a mandate of %s and a draw of %s a crisis begins: %s', (mandate, draw, breaksOut) => {
  expect(tryStartRandomCrisis(managerAt(mandate), 'NORMAL', 9, () => draw) !== null).toBe(breaksOut);
});

test('with a high mandate fewer kinds of crisis are possible, and the last one only if there is no other', () => {
  // Twenty draws from 0 to 0.95 stand in for chance, and the set keeps each kind once.
  const kindsAt = (mandate: number, last: 'WAR' | 'DROUGHT' | null = null) =>
    new Set(Array.from({ length: 20 }, (_, i) => pickCrisisType(mandate, last, () => i / 20)));
  expect(kindsAt(50)).toEqual(new Set(['WAR', 'DROUGHT']));
  expect(kindsAt(50, 'DROUGHT')).toEqual(new Set(['WAR']));
  expect(kindsAt(45, 'WAR')).toEqual(new Set(['NOMAD_INVASION', 'DROUGHT']));
  expect(kindsAt(35).size).toBe(5);
});

test('when a respite is over, the last crisis may lead to another', () => {
  // With one day left, a single tick brings the respite to 0 and so asks for a chain.
  const resting = (lastCrisisType: CrisisManager['lastCrisisType'], mandate: number) =>
    managerAt(mandate, { lastCrisisType, respiteDaysLeft: 1 });
  const next = (manager: CrisisManager, draw: number) => tickCrisisManager(manager, 30, 'NORMAL', () => draw).crisisManager;
  expect(next(resting('WAR', 50), 0.59).activeCrisis?.type).toBe('DROUGHT');
  // A mandate of 51 is too high both for the chained drought and for the random crisis that is
  // tried after it.
  expect(next(resting('WAR', 51), 0).activeCrisis).toBeNull();
  expect(next(resting('CULT_UPRISING', 40), 0.99)).toMatchObject({ activeCrisis: null, mandateOfHeaven: 55 });
  expect(next({ ...resting('WAR', 20), respiteDaysLeft: 2 }, 0)).toMatchObject({ activeCrisis: null, respiteDaysLeft: 1 });
});

test('the mandate sinks every day, faster late in the game and during a crisis', () => {
  const { crisisManager: inWar } = startCrisis(managerAt(50), 'WAR', 'NORMAL', 1);
  const after = (manager: CrisisManager, day: number) => decayMandate(manager, day).mandateOfHeaven;
  // The losses add up: 0.05 a day, another 0.05 from day 60 and another 0.15 during a crisis.
  expect([after(managerAt(50), 59), after(managerAt(50), 60), after(inWar, 59), after(inWar, 60)].map((m) => 50 - m)).toEqual([
    expect.closeTo(0.05),
    expect.closeTo(0.1),
    expect.closeTo(0.2),
    expect.closeTo(0.25),
  ]);
  expect(after(managerAt(0.01), 1)).toBe(0);
});

test('only cities in affected biomes change their state; others stay the same records', () => {
  // City `c` starts with WAR although the drought hasn't reached its biome, so it has to go back
  // to NORMAL.
  const cities = [
    makeCity({ id: 'a' }),
    makeCity({ id: 'b', biome: 'SOUTHERN_WETLANDS' }),
    makeCity({ id: 'c', biome: 'SOUTHERN_WETLANDS', state: 'WAR' }),
  ];
  const { activeCrisis } = startCrisis(managerAt(50), 'DROUGHT', 'NORMAL', 1).crisisManager;
  const suffering = applyCrisisCityStates(cities, activeCrisis);
  expect(suffering.map(({ state }) => state)).toEqual(['FAMINE', 'NORMAL', 'NORMAL']);
  expect(suffering[1]).toBe(cities[1]);
  expect(applyCrisisCityStates(suffering, null).map(({ state }) => state)).toEqual(['NORMAL', 'NORMAL', 'NORMAL']);
  expect(applyCrisisCityStates([cities[1]!], null)).toEqual([cities[1]]);
  expect([crisisFoodMultiplier(activeCrisis), crisisFoodMultiplier({ ...activeCrisis!, phase: 'FADING' })]).toEqual([1.5, 1.25]);
});
