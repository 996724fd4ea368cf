import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../testBattle';
import type { CombatTerrainCell, Hex, SiegeScenario } from '../types';
import {
  checkFleeRecovery,
  findFleePath,
  getFleeDestination,
  getRallyBoostSteps,
  getRallyConfig,
  isTeamRouted,
  raiseMorale,
} from './flight';
import { hexNeighbors, sameHex } from './hex';

const runner = (q: number, r: number, given = {}) => fighter({ combatPos: { q, r }, morale: 'FLEEING', ...given });

const cells = (type: string, hexes: readonly Hex[]): ReadonlyMap<string, CombatTerrainCell> =>
  new Map(hexes.map(({ q, r }) => [`${q},${r}`, { type, height: 0, groundType: type, groundHeight: 0 }]));

describe('running away', () => {
  it('leads two hexes a turn to the nearest edge, away from the enemy', () => {
    const coward = runner(-12, 0);
    expect(findFleePath(coward, battleOf([coward]))).toHaveLength(2);
    const chased = battleOf([coward, foe({ combatPos: { q: -13, r: 0 } })]);
    const stop = getFleeDestination(coward, chased)!;
    expect(stop).not.toEqual({ q: -14, r: 0 });
    expect(findFleePath(coward, chased)).not.toContainEqual({ q: -13, r: 0 });
  });

  it('ends on the edge, and is impossible in a net or when surrounded', () => {
    expect(findFleePath(runner(-15, 0), battleOf([]))).toEqual([]);
    expect(getFleeDestination(runner(-15, 0), battleOf([]))).toEqual({ q: -15, r: 0 });
    expect(findFleePath(runner(0, 0, { nettedTurns: 1 }), battleOf([]))).toBeNull();
    const around = [
      [1, 0],
      [1, -1],
      [0, -1],
      [-1, 0],
      [-1, 1],
      [0, 1],
    ].map(([q, r], i) => foe({ id: `foe ${i}`, combatPos: { q: q!, r: r! } }));
    expect(findFleePath(runner(0, 0), battleOf([runner(0, 0), ...around]))).toBeNull();
  });

  it('goes round what can’t be walked on', () => {
    const coward = runner(-13, 0);
    const wall = [-14, -13].map((q) => ({ q, r: q === -14 ? 0 : 1 }));
    const path = findFleePath(coward, battleOf([coward], { terrainGrid: cells('MOUNTAIN', wall) }))!;
    expect(path.length).toBeGreaterThan(0);
    for (const hex of wall) expect(path).not.toContainEqual(hex);
  });

  it('leads right through a fallen gate, in which nobody may stop', () => {
    const coward = runner(4, 0);
    const gate = foe({
      id: 'gate',
      isDead: true,
      isCombatStructure: true,
      combatPos: { q: 5, r: 0 },
      combatFootprintOffsets: [0, 1, 2].map((q) => ({ q, r: 0 })),
    });
    const siege = { layoutId: 'SIEGE_BORDER', gateUnitId: 'gate' } as SiegeScenario;
    const wall = hexNeighbors(4, 0).filter((hex) => !sameHex(hex, gate.combatPos));
    const path = findFleePath(coward, battleOf([coward, gate], { siege, terrainGrid: cells('MOUNTAIN', wall) }))!;
    expect(path.slice(0, 3)).toEqual([5, 6, 7].map((q) => ({ q, r: 0 })));
    expect(path).toHaveLength(4);
  });
});

it('a fleeing unit can recover only while no enemy is beside it', () => {
  const coward = runner(0, 0);
  const calm = checkFleeRecovery(coward, battleOf([coward, foe({ combatPos: { q: 2, r: 0 } })]), () => 0.99);
  expect(calm?.newMorale).toBe('WAVERING');
  expect(checkFleeRecovery(coward, battleOf([coward, foe({ combatPos: { q: 1, r: 0 } })]))).toBeNull();
  expect(checkFleeRecovery(fighter(), battleOf([fighter()]))).toBeNull();
});

it('with the rally perk the banner reaches farther and lifts breaking morale higher', () => {
  const plain = getRallyConfig('BANNER_INSPIRE_SKILL', fighter())!;
  const enhanced = getRallyConfig('BANNER_INSPIRE_SKILL', fighter({ perks: ['rally'] }))!;
  expect([plain.range, enhanced.range]).toEqual([4, 6]);
  const lift = (config: typeof plain) => raiseMorale('FLEEING', getRallyBoostSteps(config, 'FLEEING'));
  expect([lift(plain), lift(enhanced)]).toEqual(['BREAKING', 'WAVERING']);
  expect(raiseMorale('STEADY', 2)).toBe('CONFIDENT');
  expect(getRallyConfig('SLASH', fighter())).toBeNull();
});

it('a side is routed when none of its units that count is still fighting', () => {
  const rabble = [
    foe({ morale: 'FLEEING' }),
    foe({ isDead: true }),
    foe({ hasEscaped: true }),
    foe({ countsForTeamRout: false }),
  ];
  expect(isTeamRouted('ENEMY', { units: rabble })).toBe(true);
  expect(isTeamRouted('ENEMY', { units: [...rabble, foe()] })).toBe(false);
});
