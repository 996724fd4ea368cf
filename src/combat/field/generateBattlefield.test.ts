/*
 * Generates many fields and judges them from outside, by the finished grid alone. Random battles
 * are checked with a walk of their own under the movement rules, so a mistake in the generator's
 * search cannot hide itself. Other tests hold exact counts for fixed input, or require certain
 * areas to be open over a run of seeds. The exact counts change with any change to hashing, order
 * or tables, while the other checks should hold for any tuning.
 */
import { describe, expect, test } from 'vitest';
import { createSeededRandom, pickWithRng } from '../../data/random';
import { combatTerrainTypes } from '../../data/terrainTypes';
import { canStepBetweenHexes, hexDistance, hexKey, hexNeighbors } from '../rules/hex';
import type { CombatEnvironment, EncounterKind, Hex, Team, TerrainGrid } from '../types';
import { type BattlefieldOptions } from './buildField';
import { buildStandaloneEnvironment } from './environment';
import { describeBattlefieldLayout, generateBattlefield } from './generateBattlefield';
import { hexDisc } from './hexDisc';
import { assignReliefHeights, getTerrainReliefProfile } from './relief';

/**
 * A column of units centred on row 0: a count of 9 gives rows −4 to 4, a count of 8 gives −4 to 3.
 */
const line = (team: Team, q: number, count: number) =>
  Array.from({ length: count }, (_, i) => ({ team, combatPos: { q, r: i - Math.floor(count / 2) } }));

/**
 * Reads a grid key back into numbers, so '-15,0' becomes q −15 and r 0.
 */
const hexOfKey = (key: string): Hex => {
  const [q = 0, r = 0] = key.split(',').map(Number);
  return { q, r };
};

const isOpen = (grid: TerrainGrid, hex: Hex): boolean =>
  combatTerrainTypes.get(grid.get(hexKey(hex))?.type ?? '')?.passable === true;

/** By the rules that units walk by, not by the generator's own search. */
function walkableFrom(grid: TerrainGrid, start: Hex): ReadonlySet<string> {
  const reached = new Set([hexKey(start)]);
  const queue = [start];
  // The loop also visits what is pushed while it runs, so this one pass spreads over the whole
  // reachable area.
  for (const from of queue) {
    for (const to of hexNeighbors(from.q, from.r)) {
      if (reached.has(hexKey(to)) || !isOpen(grid, to) || !canStepBetweenHexes({ terrainGrid: grid }, from, to)) continue;
      // Marked when queued, not when visited, so a hex with several reached neighbours enters the
      // queue once.
      reached.add(hexKey(to));
      queue.push(to);
    }
  }
  return reached;
}

/** Battles of every kind in every land, drawn by number. */
function someBattle(number: number): BattlefieldOptions & { readonly environment: CombatEnvironment } {
  // All draws come from this one stream in a fixed order. A draw added or moved changes the later
  // ones, and the same number then stands for another battle.
  const random = createSeededRandom(number);
  const pick = <T>(...words: readonly [T, ...T[]]): T => pickWithRng(words, random);
  const angle = random() * 2 * Math.PI;
  const encounterKind = pick<EncounterKind>('ROAMING', 'CAMP', 'BOSS_CAMP');
  const land = pick(
    'PLAINS',
    'FOREST',
    'HILLS',
    'MOUNTAIN',
    'SWAMP',
    'SNOW',
    'DESERT',
    'FOREST_SNOW',
    'ROAD_SWAMP',
    'FOREST_DESERT',
  );
  // The values after the spread replace those of the land, so climate, growth and relief may come
  // in mixtures that the land alone would not give.
  return {
    environment: {
      ...buildStandaloneEnvironment(land),
      climate: pick('COLD', 'TEMPERATE', 'WET', 'ARID'),
      vegetation: pick('OPEN', 'FOREST'),
      relief: pick('FLAT', 'HILLS', 'MOUNTAIN'),
      moisture: random(),
      onRoad: random() < 0.3,
      roadDirectionX: Math.cos(angle * 3),
      roadDirectionY: Math.sin(angle * 3),
      approachX: Math.cos(angle),
      approachY: Math.sin(angle),
      neighbor: {
        groundType: pick('PLAINS', 'SWAMP', 'SNOW', 'DESERT'),
        climate: pick('COLD', 'TEMPERATE', 'WET', 'ARID'),
        vegetation: pick('OPEN', 'FOREST'),
        dx: pick(0, 1),
        dy: pick(1, -1),
        strength: pick(0.16, 0.32),
      },
    },
    encounterKind,
    campEntityType: pick('BANDIT', 'BEAST', 'QIN_ARMY', 'UNDEAD'),
    units: [...line('PLAYER', -2, 9), ...line('PLAYER', -3, 5), ...line('ENEMY', 5, pick(3, 8, 15, 20))],
    seed: Math.floor(random() * 2147483646) + 1,
  };
}

describe('a generated battlefield', () => {
  // Setting FIELDS in the environment tries more battles, or fewer for a quick run.
  const fields = Number(process.env.FIELDS ?? 150);

  test('lets everyone on it walk to everyone else', () => {
    for (let number = 1; number <= fields; number++) {
      const battle = someBattle(number);
      const grid = generateBattlefield(battle);
      const [first, ...others] = battle.units!.map(({ combatPos }) => combatPos);
      // One search from the first unit is enough for everybody as long as a step can also be taken
      // back.
      const reached = walkableFrom(grid, first!);
      const cutOff = others.filter((hex) => !reached.has(hexKey(hex)));
      // The number in the message is all that is needed to build the failing battle again with
      // `someBattle`.
      expect(cutOff, `battle ${number}`).toEqual([]);
    }
  });

  test('is the same for the same seed and another for another', () => {
    const battle = someBattle(7);
    const field = [...generateBattlefield(battle)];
    // The options are copied, so equality has to come from their values and not from the object
    // being the same.
    expect([...generateBattlefield({ ...battle })]).toEqual(field);
    expect([...generateBattlefield({ ...battle, seed: 8 })]).not.toEqual(field);
    // A disc of radius 15 has 1 + 3 · 15 · 16 = 721 hexes. The first and last keys pin the order
    // of the grid as well.
    expect([field.length, field[0]![0], field.at(-1)![0]]).toEqual([721, '-15,0', '15,0']);
  });

  test('gives each ground and each height its share', () => {
    const grid = generateBattlefield({ terrainType: 'PLAINS' });
    const count = (ground: string) => [...grid.values()].filter(({ groundType }) => groundType === ground).length;
    // The four counts add up to 721, so no hex has any other ground.
    expect(['PLAINS', 'FOREST', 'HILLS', 'SWAMP'].map(count)).toEqual([518, 101, 80, 22]);
    const heights = assignReliefHeights(hexDisc(15), getTerrainReliefProfile('PLAINS'), 1);
    // Of 721 hexes these are about 58, 32 and 10 percent, and together they are the whole disc.
    expect([0, 1, 2].map((level) => heights.filter((height) => height === level).length)).toEqual([418, 231, 72]);
  });

  test('leaves room where people stand and camp, and along the road', () => {
    const environment = { ...buildStandaloneEnvironment('FOREST'), onRoad: true };
    for (let seed = 1; seed <= 20; seed++) {
      const roaming = generateBattlefield({ environment, seed });
      // Returns the offending hexes instead of a yes or no, so that a failure names them.
      const closed = (keep: (hex: Hex) => boolean, grid: TerrainGrid) =>
        [...grid.keys()].map(hexOfKey).filter((hex) => keep(hex) && !isOpen(grid, hex));
      // Columns 1 and 2 are left out: obstacles may stand between the two sides.
      expect(closed(({ q, r }) => q >= -7 && q <= 8 && q !== 1 && q !== 2 && Math.abs(r) <= 5, roaming)).toEqual([]);
      // In flat coordinates this hex has y = 5 − 10 / 2 = 0, straight west of the middle and
      // outside the columns checked above.
      expect(roaming.get('-10,5')?.type).toBe('ROAD_PLAINS');
      const camp = generateBattlefield({ environment, seed, encounterKind: 'CAMP', campEntityType: 'BEAST' });
      // Distance 2 around the hex at q 5 takes in 1 + 6 + 12 = 19 hexes.
      expect(closed((hex) => hexDistance(hex, { q: 5, r: 0 }) <= 2, camp)).toEqual([]);
    }
  });

  test('has the fences and the ways in that its camp asks for', () => {
    const camps = Array.from({ length: 60 }, (_, seed) =>
      describeBattlefieldLayout({
        environment: buildStandaloneEnvironment('FOREST'),
        encounterKind: 'CAMP',
        campEntityType: 'BANDIT',
        seed: seed + 1,
      }),
    );
    // Keeps whole summaries, so a failure shows the seed and both lane figures.
    const lacking = camps.filter((camp) => camp.independentAssaultLanes < camp.requiredAssaultLanes);
    expect(camps.every(({ summary }) => summary.fenceCells >= 10)).toBe(true);
    expect(lacking).toEqual([]);
  });
});
