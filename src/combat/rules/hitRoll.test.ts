/*
 * Checks how a shown chance becomes a hit or a miss: the help for players, the chance that rises
 * with each miss, and the plain percent roll. Random sources are scripted or seeded, so each
 * result can be worked out by hand or repeated. A `CombatHitRandom` carries its miss counts from
 * roll to roll, so the order of rolls within a case matters.
 */
import { describe, expect, it } from 'vitest';
import { createSeededRandom } from '../../data/random';
import type { CombatHitRandomState } from './hitRoll';
import { applyMissAssist, CombatHitRandom, combatHitRandomConfig, prdCoefficient, rollPercentHit } from './hitRoll';

const enemy = { id: 'e1', team: 'ENEMY' } as const;
const player = { id: 'p1', team: 'PLAYER' } as const;

/** Hands out the given fractions and notes who asked. */
function scripted(...values: number[]) {
  const labels: string[] = [];
  // Values are used up in order, one per call, so a case must supply as many as the roller draws.
  return { labels, random: (label: string) => (labels.push(label), values.shift()!) };
}

describe('the help that players get', () => {
  // The figures fit a help that removes a fifth of the miss chance on EASY (40 becomes 32, so 60
  // becomes 68) and a tenth on NORMAL. 98.9 would reach 99.12 but stops at 99, and 49 gets no
  // help.
  it.each([
    [60, 'PLAYER', 'EASY', 68],
    [95, 'PLAYER', 'EASY', 96],
    [98.9, 'PLAYER', 'EASY', 99],
    [49, 'PLAYER', 'EASY', 49],
    [100, 'PLAYER', 'EASY', 100],
    [80, 'PLAYER', 'NORMAL', 82],
    [80, 'PLAYER', 'HARD', 80],
    [80, 'ENEMY', 'EASY', 80],
  ] as const)('%d %% for %s on %s is rolled as %d %%', (chance, team, difficulty, adjusted) => {
    expect(applyMissAssist(chance, team, difficulty)).toBeCloseTo(adjusted, 9);
  });
});

describe('the chance that rises with each miss', () => {
  // At 75 % the first try hits with 2/3 and the second surely, as 2 × 2/3 exceeds 1. That takes
  // 4/3 tries a hit on average, which is a rate of 75 %.
  it.each([
    [5, 0.0038017],
    [25, 0.0847441],
    [50, 0.302103],
    [75, 0.6666667],
  ])('at %d %% grows by %f a try', (percent, coefficient) => {
    expect(prdCoefficient(percent).coefficient).toBeCloseTo(coefficient, 6);
  });

  it('has the odds of how many misses a new stream starts with', () => {
    const odds = prdCoefficient(50).stationaryCdf;
    expect(odds).toHaveLength(4);
    // Running totals for 0, 1, 2 and 3 earlier misses. The second is 0.5 + 0.5 × (1 - 0.302103) =
    // 0.848949. There is no fifth, because the fourth try has a chance above 1.
    [0.5, 0.848948, 0.98706, 1].forEach((total, misses) => expect(odds[misses]).toBeCloseTo(total, 5));
  });

  it('keeps the shown rate over many blows and never misses 12 times in a row at 25 %', () => {
    const roller = new CombatHitRandom();
    const next = createSeededRandom(20_000);
    const blows = 100_000;
    for (let blow = 0; blow < blows; blow++) {
      roller.roll({ id: `e${blow % 20}`, team: 'ENEMY' }, player, 25, 'NORMAL', 'hit', next);
    }
    const streams = Object.values(roller.snapshot().statistics);
    const hits = streams.reduce((sum, stream) => sum + stream.hits, 0);
    expect(Math.abs(hits / blows - 0.25)).toBeLessThan(0.005);
    // With 0.0847441 a try, the twelfth reaches 1.017 and must hit, so 11 misses are the longest
    // streak.
    expect(Math.max(...streams.map((stream) => stream.maxMissStreak))).toBeLessThanOrEqual(11);
  });

  it('takes one extra draw when a stream begins', () => {
    const roller = new CombatHitRandom();
    // 0.4 lies below 0.5, so the stream starts with no misses. 0.5 then misses against 0.302 and
    // 0.61 against 0.604, while 0.9 hits against 0.906.
    const { labels, random } = scripted(0.4, 0.5, 0.61, 0.9);
    const rolls = [1, 2, 3].map(() => roller.roll(enemy, player, 50, 'NORMAL', 'hit', random));
    expect(labels).toEqual(['hit.prd.initial', 'hit', 'hit', 'hit']);
    expect(rolls.map((roll) => [roll.failuresBefore, roll.isHit])).toEqual([
      [0, false],
      [1, false],
      [2, true],
    ]);
  });

  it('isn’t used for chances of 0 and 100 %', () => {
    const roller = new CombatHitRandom();
    const sure = roller.roll(player, enemy, 100, 'EASY', 'hit', () => 0.999);
    const hopeless = roller.roll(player, enemy, -5, 'EASY', 'hit', () => 0);
    // Empty `failures` show that neither roll started a stream.
    expect([sure.isHit, sure.mode, hopeless.isHit, roller.snapshot().failures]).toEqual([true, 'INDEPENDENT', false, {}]);
  });

  it('maps a miss onto the range above the shown chance', () => {
    const plain = new CombatHitRandom(null, { ...combatHitRandomConfig, prdEnabled: false });
    expect(plain.roll(enemy, player, 40, 'NORMAL', 'hit', () => 0.7).defenseRoll).toBeCloseTo(70, 9);
    const bent = new CombatHitRandom().roll(enemy, player, 40, 'NORMAL', 'hit', scripted(0, 0.8).random);
    // The stretch from the effective chance to 100 is spread over 40 to 100. Were the effective
    // chance 20, a roll of 80 would become 40 + 60 × 60 / 80 = 85.
    expect(bent.defenseRoll).toBeCloseTo(40 + (60 * (80 - bent.effectiveChance)) / (100 - bent.effectiveChance), 9);
  });
});

describe('the roller', () => {
  it('goes on from a snapshot, which later rolls leave alone', () => {
    const first = new CombatHitRandom();
    const random = createSeededRandom(7);
    for (let blow = 0; blow < 5; blow++) first.roll(enemy, player, 30, 'NORMAL', 'hit', random);
    const saved = first.snapshot();
    const stored = JSON.parse(JSON.stringify(saved)) as CombatHitRandomState;
    // The second roller gets a config with `prdEnabled` off, yet must roll the same: the saved
    // state outweighs it.
    const next = [first, new CombatHitRandom(stored, { ...combatHitRandomConfig, prdEnabled: false })].map((roller) =>
      roller.roll(enemy, player, 30, 'NORMAL', 'hit', () => 0.5),
    );
    expect(next[1]).toEqual(next[0]);
    expect(saved).toEqual(stored);
  });

  it('refuses a foreign state, a broken chance and a broken source, and stays as it was', () => {
    const foreign = { ...new CombatHitRandom().snapshot(), version: 2 } as unknown as CombatHitRandomState;
    expect(() => new CombatHitRandom(foreign)).toThrow('Unsupported combat hit random state');
    const roller = new CombatHitRandom();
    const before = roller.snapshot();
    expect(() => roller.roll(enemy, player, Number.NaN, 'NORMAL', 'hit', () => 0)).toThrow('Non-finite attack hit chance');
    expect(() => roller.roll(enemy, player, 100, 'NORMAL', 'hit', () => 1)).toThrow('Invalid combat random value (hit): 1');
    // `toBe` asks for the very same object, so a refused roll must not even replace the state by
    // an equal copy.
    expect(roller.snapshot()).toBe(before);
  });
});

// The roll is the fraction times 100, rounded down, plus 1, and hits up to the chance: 29.5 gives
// 30, 30.5 gives 31. The lowest roll is 1, so 0 % can't hit.
it.each([
  [30, 0.295, 30, true],
  [30, 0.305, 31, false],
  [0, 0, 1, false],
  [100, 0.999, 100, true],
])('a plain %d %% with %f rolls %d', (chance, fraction, roll, isHit) => {
  expect(rollPercentHit(chance, () => fraction)).toEqual({ isHit, roll });
});
