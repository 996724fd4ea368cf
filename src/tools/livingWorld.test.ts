import { expect, test } from 'vitest';
import { stringSeededRandom } from '../data/random';
import { advanceWorld } from '../world/sim/worldLoop';
import { foundWorld, playOn } from './livingWorld';
import { findBreaches } from './worldBreaches';

test.each([
  ['a band that camps', false],
  ['a band that takes every contract', true],
])('the world lives for a month around %s, and breaks none of its rules', (_, isRoaming) => {
  const rng = stringSeededRandom('a month');
  const breaches = new Set<string>();
  const happened = new Set<string>();
  let world = playOn(foundWorld({ seed: '7' }, rng), [], isRoaming, rng);
  for (let moments = 0; world.party.day < 31 && moments < 20_000; moments++) {
    const { world: next, events } = advanceWorld(world, 0.1, rng);
    for (const breach of findBreaches(next, world)) breaches.add(breach);
    for (const { type } of events) happened.add(type);
    world = playOn(next, events, isRoaming, rng);
  }
  expect(world.party.day).toBeGreaterThan(31);
  expect([...breaches]).toEqual([]);
  expect([...happened]).toEqual(expect.arrayContaining(['clash', ...(isRoaming ? ['cityReached', 'encounter'] : [])]));
});
