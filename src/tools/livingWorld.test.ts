/*
 * Plays seeded worlds forward without a screen and checks what comes of it. The first test
 * alternates steps of the world with the band's own moves in playOn, and compares the state after
 * each step with the one before it. The second founds one world and tries a city's contracts under
 * each of five crises.
 */
import { expect, test } from 'vitest';
import { stringSeededRandom } from '../data/random';
import { createCrisisManager, startCrisis } from '../world/sim/crises';
import { updateCities } from '../world/sim/dailyTick';
import { advanceWorld } from '../world/sim/worldLoop';
import { tryContracts } from './contractTrials';
import { foundWorld, playOn } from './livingWorld';
import { watchTowns } from './townWatch';
import { findBreaches } from './worldBreaches';

test.each([
  ['a band that camps', false],
  ['a band that takes every contract', true],
])('the world lives for a month around %s, and breaks none of its rules', (_, isRoaming) => {
  const rng = stringSeededRandom('a month');
  const breaches = new Set<string>();
  const happened = new Set<string>();
  const findBarredTowns = watchTowns();
  let world = playOn(foundWorld({ seed: '7' }, rng), [], isRoaming, rng);
  // The cap on steps ends the loop even if the calendar stands still; the check on the day then
  // fails.
  for (let moments = 0; world.party.day < 31 && moments < 20_000; moments++) {
    const { world: next, events } = advanceWorld(world, 0.1, rng);
    for (const breach of [...findBreaches(next, world), ...findBarredTowns(next)]) breaches.add(breach);
    for (const { type } of events) happened.add(type);
    world = playOn(next, events, isRoaming, rng);
  }
  expect(world.party.day).toBeGreaterThan(31);
  expect([...breaches]).toEqual([]);
  expect([...happened]).toEqual(expect.arrayContaining(['clash', ...(isRoaming ? ['cityReached', 'encounter'] : [])]));
});

const calamities = ['WAR', 'NOMAD_INVASION', 'DROUGHT', 'PLAGUE', 'CULT_UPRISING'] as const;

test('a band that sets out at once can keep whatever contract it is offered, also in a crisis', () => {
  const rng = stringSeededRandom('contracts');
  const world = foundWorld({ seed: '3' }, rng);
  // The place in the list also picks the city: DROUGHT, the third, is tried in the city at index
  // 2.
  const trials = calamities.flatMap((kind, place) => {
    const { crisisManager } = startCrisis(createCrisisManager(), kind, 'NORMAL', 1, rng);
    const today = { ...world, party: { ...world.party, crisisManager } };
    return tryContracts(today, updateCities(today, rng)[place]!, rng);
  });
  // Without enough trials the next check could pass on an empty list.
  expect(trials.length).toBeGreaterThan(20);
  expect(trials.filter(({ failure }) => failure)).toEqual([]);
});
