/*
 * Plays whole battles with setUpBattle and playBattle and checks the reports. The band is led by
 * the computer, by a command that only ends rounds, by reckless orders or by an order that does
 * nothing. Besides broken rules and proper ends, the tests check that a battle can be repeated,
 * both from its seed and from its recorded draws.
 */
import { describe, expect, it } from 'vitest';
import { commandEndAll } from '../combat/engine/commands';
import { findUnit } from '../combat/engine/units';
import { type BattleWishes, playBattle, setUpBattle } from './playBattle';
import { recklessOrder } from './recklessBand';

const kinds: readonly BattleWishes[] = [
  { enemy: 'BANDIT', day: 5, seed: '1' },
  { enemy: 'BEAST', day: 30, seed: '2', land: 'FOREST' },
  { enemy: 'UNDEAD', day: 60, seed: '3', land: 'SWAMP', camp: true },
  { enemy: 'BOSS_TAOYAN', day: 70, seed: '4', land: 'MOUNTAIN' },
  { enemy: 'BOSS_QINGQIU', day: 70, seed: '5' },
  { enemy: 'QIN_ARMY', day: 90, seed: '6', siege: 1 },
];

it.each(kinds)('a whole battle ends once and breaks no rule: $enemy', async (wishes) => {
  const { breaches, end, lines } = await playBattle(setUpBattle(wishes), wishes.seed);
  // Compared as one array, so that a failure shows the breaches themselves next to the two flags.
  expect([breaches, end?.rounds !== undefined, lines.length > 10]).toEqual([[], true, true]);
});

describe('for a band that only ends its rounds', () => {
  const waitFor = (wishes: BattleWishes) => playBattle(setUpBattle(wishes), wishes.seed, { orders: commandEndAll });

  it.each<BattleWishes>([
    { enemy: 'ARMY', day: 30, seed: '1-10', land: 'SNOW', difficulty: 'HARD' },
    { enemy: 'ARMY', day: 45, seed: '1-12', difficulty: 'EASY' },
    { enemy: 'ARMY', day: 60, seed: '1-17', land: 'DESERT' },
  ])('soldiers leave their ranks and come: day $day', async (wishes) => {
    // A battle without a blow fails here too, since undefined can't be compared as a number.
    expect((await waitFor(wishes)).firstBlow).toBeLessThan(10);
  });

  it('the ram goes on and breaks the gate', async () => {
    const { final } = await waitFor({ enemy: 'FEUDATORY_ARMY', day: 50, seed: '3', siege: 1 });
    expect(findUnit(final, final.siege!.gateUnitId)!.isDead).toBe(true);
  });
});

it('a reckless band comes to an end, and with the same seed to the same one', async () => {
  const wishes = { enemy: 'QIN_ARMY', day: 60, seed: '8', siege: 1 };
  // Each run sets up its own battle, so the test covers the draws of the set-up as well as those
  // of the fight.
  const play = () => playBattle(setUpBattle(wishes), wishes.seed, { orders: recklessOrder });
  const [{ breaches, end, lines }, again] = [await play(), await play()];
  expect([breaches, end?.rounds !== undefined]).toEqual([[], true]);
  expect(again.lines).toEqual(lines);
});

it('a turn that takes no order, not even its end, is a broken rule', async () => {
  const wishes = { enemy: 'BANDIT', day: 5, seed: '1' };
  // The order changes nothing however often it is repeated, so playBattle finds neither an end nor
  // another breach and names the unit whose turn it is.
  const { breaches } = await playBattle(setUpBattle(wishes), wishes.seed, { orders: () => undefined });
  expect(breaches).toEqual([expect.stringMatching(/^Nothing ends the turn of /)]);
});

it('played back from its recorded draws, a battle reads the same word for word', async () => {
  const wishes = { enemy: 'ARMY', day: 40, seed: 'again' };
  const state = setUpBattle(wishes);
  const first = await playBattle(state, wishes.seed, { keepsRecording: true });
  const { initialState, randomTrace } = first.recording!;
  // The terrain grid is taken from the state the first battle began with, not from the recording.
  const sameStart = { ...initialState, terrainGrid: state.terrainGrid };
  // Another seed shows that the draws come from the recorded trace and not from the dice.
  const replayed = await playBattle(sameStart, 'other dice', { automation: { randomSequence: randomTrace } });
  expect(replayed.lines).toEqual(first.lines);
  // Two reports that are both empty would be equal as well.
  expect(first.lines.length).toBeGreaterThan(30);
});
