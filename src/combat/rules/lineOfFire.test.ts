/*
 * Tests the geometry of a line first, then what blocks sight, what may catch a shot and where a
 * miss may go. Most cases put the target at 4,0, so that 3,0 is the hex before it and 5,0 the one
 * behind. The random source is passed in fixed, so the results depend on the rules and their
 * constants alone.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatTerrainCell, CombatUnit } from '../types';
import { analyzeLineOfFire, getSightBlockers, hexLine, lineOfFireBlockChance, rollScatter, scatterChance } from './lineOfFire';

const at = (q: number, r: number) => ({ q, r });
/**
 * Keys are written 'q,r'. Hexes left out have no cell and count as height 0.
 */
const ground = (cells: Readonly<Record<string, readonly [type: string, height: number]>>) =>
  new Map(
    Object.entries(cells).map(([key, [type, height]]) => [key, { type, height, groundHeight: height } as CombatTerrainCell]),
  );
const archer = fighter({ id: 'archer', equipment: { mainHand: gear('w_bow_1') } });
const target = foe({ id: 'target', combatPos: at(4, 0) });

it('a line runs through every hex between its ends, the same from everywhere', () => {
  expect(hexLine(at(0, 0), at(3, 0))).toEqual([at(0, 0), at(1, 0), at(2, 0), at(3, 0)]);
  expect(hexLine(at(5, 5), at(5, 5))).toEqual([at(5, 5)]);
  const skew = hexLine(at(0, 0), at(4, -1));
  expect(skew).toHaveLength(5);
  // The offset is 4,−1 both times, so moving the start by −7,3 must move all five hexes alike and
  // never round a border point the other way.
  expect(hexLine(at(-7, 3), at(-3, 2))).toEqual(skew.map(({ q, r }) => at(q - 7, r + 3)));
});

it.each([
  ['a boulder', { '2,0': ['BOULDER', 2] }, true],
  ['a fence', { '2,0': ['FENCE', 0] }, false],
  ['a wall below two archers on heights', { '0,0': ['HILLS', 3], '4,0': ['HILLS', 3], '2,0': ['CITY_WALL', 2] }, false],
  ['a wall between a high and a low stand', { '0,0': ['WALL_WALK', 2], '2,0': ['CITY_WALL', 2] }, true],
  ['a wall before one who stands on it', { '4,0': ['WALL_WALK', 2], '2,0': ['CITY_WALL', 2] }, false],
  ['a boulder before one who stands as high', { '4,0': ['WALL_WALK', 2], '2,0': ['BOULDER', 2] }, true],
  ['the target’s own cover', { '4,0': ['BOULDER', 2] }, false],
] as const)('%s blocks sight: %s', (_, cells, isBlocked) => {
  // The higher end decides: a wall of 2 lies below archers on 3, but not below a stand on 2 that
  // aims at 0. The fence, at height 0 on level ground, isn't below the eye line either, so its
  // terrain type has to let the shot through.
  expect(getSightBlockers(at(0, 0), at(4, 0), ground(cells)).length > 0).toBe(isBlocked);
});

describe('on the way', () => {
  const obstructions = (shooter: CombatUnit, aim: CombatUnit, others: readonly CombatUnit[], cells = {}) =>
    analyzeLineOfFire(shooter, aim, battleOf([shooter, aim, ...others], { terrainGrid: ground(cells) }));

  it('friend, foe and fence beside the target may catch the shot; not what lies far below it', () => {
    const friend = fighter({ id: 'friend', combatPos: at(3, 0) });
    expect(obstructions(archer, target, [friend])).toMatchObject({
      obstructionCandidates: [{ kind: 'UNIT', unit: friend }],
      obstructionBlockChance: 0.75,
    });
    const fence = { '3,0': ['FENCE', 0] };
    expect(obstructions(archer, target, [], fence).obstructionCandidates).toMatchObject([
      { kind: 'TERRAIN', terrainType: 'FENCE' },
    ]);
    // The target stands 2 above the fence, the least difference at which a hex drops out, and
    // without candidates the chance is 0.
    expect(obstructions(archer, target, [], { ...fence, '4,0': ['WALL_WALK', 2] }).obstructionBlockChance).toBe(0);
  });

  it('a friend right beside the archer never catches the shot, an enemy may', () => {
    const near = { ...target, combatPos: at(2, 0) };
    // With the target at 2,0, the hex 1,0 is beside both the target and the archer, so the team
    // alone decides here.
    const beside = (make: typeof fighter) => obstructions(archer, near, [make({ id: 'beside', combatPos: at(1, 0) })]);
    expect(beside(fighter).obstructionCandidates).toHaveLength(0);
    expect(beside(foe).obstructionCandidates).toHaveLength(1);
  });

  it('the perk bullseye lowers the chances that something else is hit', () => {
    const marksman = fighter({ perks: ['bullseye'] });
    expect([lineOfFireBlockChance(marksman, true), scatterChance(marksman), lineOfFireBlockChance(marksman, false)]).toEqual([
      0.5, 0.5, 0,
    ]);
  });
});

describe('a miss', () => {
  const bystander = foe({ id: 'bystander', combatPos: at(5, 0) });
  // The draw of 0.2 lies below the archer's scatter chance, so a false comes from missing
  // candidates or from the shield.
  const scatters = (aim: CombatUnit, defenseRoll = 99, shooter = archer, others = [bystander]) =>
    rollScatter(shooter, aim, battleOf([shooter, aim, ...others]), 40, defenseRoll, () => 0.2);

  it('may hit a unit beside the target, from 3 hexes on', () => {
    expect([scatters(target), scatters(target, 99, archer, [])]).toEqual([true, false]);
    expect(scatters({ ...target, combatPos: at(2, 0) }, 99, archer, [foe({ id: 'b', combatPos: at(3, 0) })])).toBe(false);
  });

  it('stopped by the shield hits nobody else', () => {
    const shield = gear('s_buckler', { rangedBonus: 10 });
    const covered = { ...target, equipment: { ...target.equipment, offHand: shield } };
    // The bonus of 10 counts double, so rolls up to 40 + 20 = 60 end in the shield. A shield wall
    // fits a further 15: 40 + 25 × 2 = 90.
    expect([60, 61].map((roll) => scatters(covered, roll))).toEqual([false, true]);
    expect([90, 91].map((roll) => scatters({ ...covered, isShieldWall: true }, roll))).toEqual([false, true]);
  });

  it('of an enemy never hits his own side', () => {
    const enemyArcher = foe({ id: 'enemy-archer' });
    const victim = fighter({ id: 'victim', combatPos: at(4, 0) });
    // The bystander is on the archer's own side here, so he is spared and nobody is left to hit.
    expect(scatters(victim, 99, enemyArcher, [bystander])).toBe(false);
    expect(scatters(victim, 99, enemyArcher, [fighter({ id: 'friend', combatPos: at(5, 0) })])).toBe(true);
  });
});
