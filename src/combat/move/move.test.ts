/*
 * Checks path prices, pathfinding, enemy reach, interceptions and pushes on small made-up battles.
 * The first groups call the planning functions directly. The interception group mostly sends a
 * whole order through `walk`, with fixed random functions that force hits or misses, and then
 * looks at the units, log lines and events that result. Positions are axial coordinates, and
 * `ground` builds the terrain where plain land isn't enough.
 */
import { describe, expect, it } from 'vitest';
import { hexKey } from '../rules/hex';
import { battleOf, enact, fighter, foe, gear, servicesFor } from '../testBattle';
import type { BattleRandom, CombatState, CombatTerrainCell, CombatUnit, Hex } from '../types';
import { getInterceptBlockChance, getInterceptHitChance } from './interceptions';
import { getMoveCost } from './moveCost';
import { moveActiveUnit, planMove } from './move';
import { findMovePath, getReachableHexes, traceZocStop } from './paths';
import { findFreeHexBehind, hexAwayFrom } from './pushes';

const at = (q: number, r = 0): Hex => ({ q, r });
/**
 * Stands on 0,0. A plain hex costs it 2 action points, so 9 are enough for four steps.
 */
const walker = fighter({ currentAP: 9 });

/** Plains all around, but for the cells named. */
function ground(special: Record<string, string | number> = {}): ReadonlyMap<string, CombatTerrainCell> {
  // A text in `special` names the terrain of a cell at height 0; a number gives the height of a
  // plains cell.
  const cells = new Map<string, CombatTerrainCell>();
  for (let q = -8; q <= 8; q++) {
    for (let r = -8; r <= 8; r++) {
      const given = special[`${q},${r}`] ?? 'PLAINS';
      const [type, height] = typeof given === 'number' ? ['PLAINS', given] : [given, 0];
      cells.set(`${q},${r}`, { type, height, groundType: type, groundHeight: height });
    }
  }
  return cells;
}

/**
 * Null becomes undefined here, so a missing path never equals a written one.
 */
const keys = (path: readonly Hex[] | null) => path?.map(hexKey).join(' ');

describe('a path', () => {
  it('costs what its ground does, and less with the perk pathfinder or light gear', () => {
    // Three steps priced 2, 3 and 4 make the 9 action points of the plain walker; its fatigue is
    // twice that.
    const price = (unit: CombatUnit) => getMoveCost(unit, [2, 3, 4], battleOf([unit]));
    const light = gear('a_leather', { affixes: [{ id: 'move_speed', value: 1, valueType: 'flat' }] as never });
    expect(price(walker)).toEqual({ apCost: 9, fatigueCost: 18 });
    expect(price({ ...walker, perks: ['pathfinder'] })).toEqual({ apCost: 6, fatigueCost: 6 });
    expect(price(fighter({ equipment: { armor: light } }))).toEqual({ apCost: 7, fatigueCost: 12 });
    expect(price({ ...walker, nettedTurns: 1 }).apCost).toBe(Infinity);
  });

  it('goes round walls and cliffs, as near as it can get', () => {
    // The straight way is a boulder and the hex beside it a cliff of height 3, which leaves the
    // detour through the swamp.
    const grid = ground({ '1,0': 'BOULDER', '1,-1': 3, '0,1': 'SWAMP' });
    const state = battleOf([walker], { terrainGrid: grid });
    expect(keys(findMovePath(walker, at(2), state))).toBe('0,1 1,1 2,0');
    // The target is eight hexes off. The path stops after four, because the one action point then
    // left doesn't pay for a fifth.
    expect(keys(findMovePath(walker, at(8), battleOf([walker])))).toBe('1,0 2,0 3,0 4,0');
    expect(getReachableHexes(walker, state).has('1,0')).toBe(false);
  });

  it('leads through friends, but never ends on one', () => {
    const friend = fighter({ id: 'friend', combatPos: at(1) });
    // Boulders on both sides make the friend's hex the direct way through.
    const state = battleOf([walker, friend], { terrainGrid: ground({ '1,-1': 'BOULDER', '0,1': 'BOULDER' }) });
    expect(keys(findMovePath(walker, at(2), state))).toBe('1,0 2,0');
    // Three action points pay for one step only, and that step would end on the friend.
    const tired = { ...walker, currentAP: 3 };
    expect(planMove(tired, at(3), state)).toBeNull();
    // Asks only that the path doesn't end on the friend; no path at all would pass too.
    expect(keys(findMovePath(tired, at(3), state, { endsOnFreeHex: true }))).not.toBe('1,0');
    expect([...getReachableHexes({ ...walker, currentAP: 3 }, state)]).not.toContain('1,0');
  });

  it.each([
    ['without action points', { currentAP: 1 }],
    ['at full fatigue', { fatigue: 100 }],
    ['in a net', { nettedTurns: 1 }],
  ])('is none %s', (_, given) => {
    const unit = { ...walker, ...given };
    expect([getReachableHexes(unit, battleOf([unit])).size, findMovePath(unit, at(1), battleOf([unit]))]).toEqual([0, null]);
  });
});

describe('an enemy’s reach', () => {
  // Holds the hexes next to 3,0, so a walker from 0,0 meets its reach at 2,0.
  const guard = foe({ combatPos: at(3), equipment: { mainHand: gear('w_sword_3') } });

  it('stops units that come from outside, not those inside', () => {
    const state = battleOf([walker, guard]);
    const { stop } = planMove(walker, at(2), state)!;
    expect(stop).toEqual({ finalPos: at(2), stepsMoved: 2, enteredEnemyZoC: true, threateningEnemies: [guard] });
    // 4,-1 lies next to the guard. The path keeps two hexes away from it and ends beside the
    // target, when four steps have used 8 of 9 action points.
    expect(keys(findMovePath(walker, at(4, -1), state))).toBe('1,0 2,-1 3,-2 4,-2');
    const inside = { ...walker, combatPos: at(2) };
    // Both steps stay next to the guard. A unit that starts inside the reach is not halted by
    // moving on within it.
    expect(traceZocStop(inside, [at(2, 1), at(3, 1)], battleOf([inside, guard]))).toMatchObject({
      stepsMoved: 2,
      enteredEnemyZoC: false,
    });
  });

  it('stops nobody while the guard has no free attack left', () => {
    const spent = { ...guard, hasUsedFreeAttack: true };
    expect(planMove(walker, at(2), battleOf([walker, spent]))!.stop.enteredEnemyZoC).toBe(false);
  });

  it('shows where the unit could halt, and no further', () => {
    const reach = getReachableHexes(walker, battleOf([walker, guard]));
    // 2,0 is inside the reach and can be halted on, and 3,0 is the guard's own hex. 4,-1 is four
    // steps away, but the last of them would have to start from the guard's hex or from 3,-1,
    // which it holds.
    expect([reach.has('2,0'), reach.has('3,0'), reach.has('4,-1')]).toEqual([true, false, false]);
  });
});

describe('an interception', () => {
  // A roll of 0 succeeds, so a blow hits and also stops the mover.
  const hitting: BattleRandom = (label) => (label === 'damage.hitLocation' ? 0.9 : 0);
  const missing: BattleRandom = (label) => (label.endsWith('.initial') ? 0 : 0.999);
  // `given` replaces whole properties: a test that passes its own stats must name meleeSkill
  // again.
  const striker = (id: string, hex: Hex, given: Partial<CombatUnit> = {}) =>
    foe({ id, combatPos: hex, stats: { meleeSkill: 90 }, equipment: { mainHand: gear('w_sword_3') }, ...given } as never);

  // Carries out the player's order and collects the log texts. The mover has to be the first unit
  // of the battle.
  function walk(state: CombatState, target: Hex, random: BattleRandom = hitting) {
    const after = enact(state, servicesFor(0, { random }), moveActiveUnit(target));
    const lines = after.events.flatMap((event) => (event.type === 'log' ? [event.text] : []));
    return {
      ...after,
      lines,
      mover: after.state.units[0]!,
      find: (id: string) => after.state.units.find((unit) => unit.id === id)!,
    };
  }

  it('is hindered by a shield wall, and stops a wounded unit more often', () => {
    const sword = fighter({ stats: { meleeSkill: 60 } });
    const shielded = foe({
      stats: { meleeDefense: 20 },
      isShieldWall: true,
      equipment: { offHand: gear('s_round', { defenseBonus: 15 }) },
    });
    const state = battleOf([sword, shielded], { difficulty: 'NORMAL' });
    // The gap of 30 is the shield's 15 and the shield wall's bonus together.
    expect(getInterceptHitChance(sword, shielded, state)).toMatchObject({ final: 32, chanceWithoutShield: 62 });
    const axe = fighter({ equipment: { mainHand: gear('w_axe_2') } });
    expect(getInterceptBlockChance(axe, foe({ hp: 40, maxHp: 60 }), 12)).toBeCloseTo(0.85);
  });

  it('wounds at once, stops the mover where it stood, and the walk is paid', () => {
    const state = battleOf([walker, striker('a', at(1)), striker('b', at(0, 1))]);
    const { mover, find, lines, events } = walk(state, at(-2));
    // Two plain steps cost 4 action points and 8 fatigue, paid although the unit never left 0,0.
    expect(mover).toMatchObject({ combatPos: at(0), currentAP: 5, fatigue: 8 });
    expect(mover.hp).toBeLessThan(100);
    // The first striker stopped the mover and so keeps its free attack; the second never got to
    // strike.
    expect([find('a').hasUsedFreeAttack, find('b').hasUsedFreeAttack]).toEqual([undefined, undefined]);
    expect(lines.filter((line) => line.includes('截击'))).toHaveLength(1);
    expect(events.some((event) => event.type === 'sound' && event.id === 'move_step')).toBe(false);
  });

  it('by several enemies goes by initiative, and their damage adds up', () => {
    // Blows still hit, but 0.99 lies above the highest stop chance of 0.9, so both enemies get
    // their turn.
    const gripless: BattleRandom = (label) => (label === 'zoc.block' ? 0.99 : hitting(label));
    // Enough durability to outlast both blows, so that the two losses can be added up.
    const armored = fighter({ equipment: { armor: gear('a_leather', { durability: 500, maxDurability: 500 }) } });
    // Listed after the slow one, so only the sorting by initiative can put it first.
    const quick = striker('quick', at(0, 1), { stats: { ...foe().stats, meleeSkill: 90, initiative: 200 } });
    const { mover, find, lines, events } = walk(battleOf([armored, striker('slow', at(1)), quick]), at(-2), gripless);
    const losses = events.flatMap((event) => (event.type === 'impact' ? [event.result.armorDamageDealt] : []));
    expect(lines.filter((line) => line.includes('截击')).map((line) => line.split(' ')[0])).toEqual(['quick', 'slow']);
    expect(mover.equipment.armor?.durability).toBe(500 - losses[0]! - losses[1]!);
    expect(mover.combatPos).toEqual(at(-2));
    expect(find('slow').hasUsedFreeAttack).toBe(true);
  });

  it('by a spear wall always stops if it hits, and the wall remains', () => {
    const wall = striker('wall', at(3), { isHalberdWall: true, equipment: { ...foe().equipment, mainHand: gear('w_spear_2') } });
    const { mover, find, lines } = walk(battleOf([walker, wall]), at(2));
    // Stopped on 0,0, with the two steps to 2,0 paid and the stance unbroken.
    expect([mover.combatPos, mover.currentAP, find('wall').isHalberdWall]).toEqual([at(0), 5, true]);
    expect(lines[0]).toMatch(/^🚧 wall 截击 fighter/);
    const missed = walk(battleOf([walker, wall]), at(2), missing);
    // After a miss the walker arrives and the wall is gone.
    expect([missed.mover.combatPos, missed.find('wall').isHalberdWall]).toEqual([at(2), false]);
  });

  it('can’t happen to a unit in a net, which may not move', () => {
    const netted = { ...walker, nettedTurns: 1 };
    expect(walk(battleOf([netted]), at(1)).lines).toEqual(['先挣脱网具才能脱身。']);
  });
});

describe('a push', () => {
  const target = foe({ combatPos: at(1) });

  it('goes straight back or beside that, never into a wall, up a cliff or onto somebody', () => {
    // Pushes the target on 1,0 away from 0,0. Straight back is 2,0; the hexes beside that are 2,-1
    // and 1,1.
    const push = (special: Record<string, string | number>, ...others: CombatUnit[]) =>
      findFreeHexBehind(at(0), target, battleOf([walker, target, ...others], { terrainGrid: ground(special) }));
    expect(push({})).toEqual(at(2));
    expect(push({ '2,0': 'BOULDER' })).toEqual(at(2, -1));
    // Height 3 closes 2,0 and another unit closes 2,-1, which leaves 1,1.
    expect(push({ '2,0': 3 }, foe({ id: 'other', combatPos: at(2, -1) }))).toEqual(at(1, 1));
    expect(push({ '2,0': 3, '2,-1': 'BOULDER', '1,1': 'BOULDER' })).toBeNull();
  });

  it('from afar goes on in the same direction', () => {
    expect([hexAwayFrom(at(0), at(3)), hexAwayFrom(at(0), at(3, -3))]).toEqual([at(4), at(4, -4)]);
  });
});
