/*
 * Checks the movement side of the AI: which hexes a unit can reach and at what cost, from what
 * range it likes to fight, how a hex is scored, and which hex it picks on the way to a target. The
 * helpers build a battle round one unit, which starts at 0,0 unless placed elsewhere. Terrain
 * comes from a small map of special hexes, and hexes left out of it behave as plain ground. A
 * plain step costs 2 action points and 4 fatigue, and most expected numbers follow from that.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe, gear } from '../testBattle';
import type { CombatState, CombatTerrainCell, CombatUnit, Hex, SiegeScenario } from '../types';
import { buildAiContext } from './context';
import { isHexUnavailable } from './ground';
import { findApproachPosition, getPreferredRange, scorePosition } from './positions';
import { findReachableHexes } from './reach';

const at = (q: number, r: number) => ({ q, r });
/**
 * Keys are written "q,r". Heights are all 0, so that the type of terrain alone affects the result.
 */
const ground = (cells: Readonly<Record<string, string>>) =>
  new Map(Object.entries(cells).map(([key, type]) => [key, { type, height: 0, groundHeight: 0 } as CombatTerrainCell]));
const reach = (unit: CombatUnit, others: readonly CombatUnit[] = [], given: Partial<CombatState> = {}) => [
  ...findReachableHexes(unit, battleOf([unit, ...others], given), unit.currentAP).values(),
];
/**
 * Undefined means that the hex was not reached, which is how the tests below express "can't go
 * there".
 */
const costTo = (hexes: ReturnType<typeof reach>, { q, r }: Hex) => hexes.find(({ pos }) => pos.q === q && pos.r === r)?.cost;

describe('where a unit can go', () => {
  // Four action points pay for two steps: 6 hexes in the first ring and 12 in the second make 18.
  // A fatigue of 93 leaves room for one step (97) but not for two (101), hence 6. The slice also
  // pins the order in which the first ring is listed.
  it('is limited by action points and fatigue, and leaves out its own hex', () => {
    const hexes = reach(foe({ currentAP: 4 }));
    expect(hexes).toHaveLength(18);
    expect(hexes.slice(0, 6).map(({ pos }) => pos)).toEqual([at(1, 0), at(1, -1), at(0, -1), at(-1, 0), at(-1, 1), at(0, 1)]);
    expect(hexes.every(({ cost, fatigueCost }) => (cost === 2 ? fatigueCost === 4 : cost === 4 && fatigueCost === 8))).toBe(true);
    expect([reach(foe({ currentAP: 4, fatigue: 93 })), reach(foe({ nettedTurns: 1 }))].map(({ length }) => length)).toEqual([
      6, 0,
    ]);
  });

  it('goes through friends, not onto them, and not through enemies, walls or rams', () => {
    // Five of the six neighbours of 0,0 are closed, so 1,0 is the one way out and whoever stands
    // there decides whether 2,0 can be reached.
    const corridor = ground({ '0,-1': 'BOULDER', '1,-1': 'BOULDER', '0,1': 'BOULDER', '-1,1': 'BOULDER', '-1,0': 'BOULDER' });
    const behind = (inWay: CombatUnit) => {
      const hexes = reach(foe({ currentAP: 4 }), [inWay], { terrainGrid: corridor });
      return [costTo(hexes, at(1, 0)), costTo(hexes, at(2, 0))];
    };
    const combatPos = at(1, 0);
    expect(behind(foe({ id: 'friend', combatPos }))).toEqual([undefined, 4]);
    expect(behind(fighter({ combatPos }))).toEqual([undefined, undefined]);
    // The ram is on the unit's own side and still bars the way, unlike the friend above.
    expect(behind(foe({ id: 'ram', combatPos, isCombatStructure: true }))).toEqual([undefined, undefined]);
  });

  // The swamp costs 4 to enter. Going to 2,-1 through it would cost 6, so the 4 shows that the way
  // by 1,-1 was found. The neighbours of the forest at 2,0 cost at least 4 to reach, and the 2
  // points then left don't pay for entering it.
  it('costs what the ground asks, by the cheapest way', () => {
    const hexes = reach(foe({ currentAP: 6 }), [], { terrainGrid: ground({ '1,0': 'SWAMP', '2,0': 'FOREST' }) });
    expect([costTo(hexes, at(1, 0)), costTo(hexes, at(2, 0)), costTo(hexes, at(2, -1))]).toEqual([4, undefined, 4]);
  });

  it('leads over the rubble of a gate, but nobody stays there', () => {
    const gate = (isDead: boolean) =>
      foe({ id: 'gate', combatPos: at(1, 0), combatRole: 'SIEGE_GATE', isCombatStructure: true, isDead });
    const siege = { layoutId: 'SIEGE_BORDER', gateUnitId: 'gate' } as SiegeScenario;
    const state = battleOf([gate(true)], { siege });
    expect(isHexUnavailable(at(1, 0), state)).toBe(true);
    expect(costTo(reach(fighter({ currentAP: 4 }), [gate(true)], { siege }), at(1, 0))).toBeUndefined();
    const walled = ground({ '1,-1': 'BOULDER', '0,1': 'BOULDER' });
    // The hex 2,0 is two steps away in a straight line through the gate at 1,0. With 4 action
    // points there is no room for a detour, so the result depends on the gate alone.
    const beyond = (isDead: boolean) =>
      costTo(reach(fighter({ currentAP: 4 }), [gate(isDead)], { siege, terrainGrid: walled }), at(2, 0));
    expect([beyond(true), beyond(false)]).toEqual([4, undefined]);
  });
});

it.each([
  ['w_bow_1', 4],
  ['w_throw_1', 3],
  ['w_sword_1', 1],
  ['w_longhaft_axe_1', 2],
])('with %s one fights from %d hexes', (weapon, range) => {
  const mainHand = gear(weapon);
  // A range given by the weapon itself takes precedence; the number in the row applies where the
  // weapon has none.
  expect(getPreferredRange(fighter({ equipment: { mainHand } }))).toBe(mainHand.preferredRange ?? range);
});

describe('what a place is worth', () => {
  it('weighs nearness against danger, fear and company', () => {
    const soldier = foe({ id: 'soldier', aiType: 'ARMY', hp: 40, morale: 'WAVERING', combatPos: at(-3, 0) });
    const units = [
      soldier,
      fighter({ id: 'target', combatPos: at(1, 0) }),
      fighter({ id: 'other', combatPos: at(1, -1) }),
      foe({ id: 'friend', combatPos: at(-1, 0) }),
    ];
    // The hex being scored is 0,0, not the soldier's own at -3,0. Both enemies and the friend are
    // one step from it, so nearness, danger and company all bear on the one total.
    expect(scorePosition(at(0, 0), at(1, 0), 1, buildAiContext(soldier, battleOf(units)))).toBe(50);
  });

  it('falls for an archer ahead of the line, and with his back to the edge', () => {
    const archer = foe({ id: 'archer', aiType: 'ARCHER', equipment: { mainHand: gear('w_bow_1') }, combatPos: at(5, 0) });
    const shield = foe({ id: 'shield', combatPos: at(3, 0) });
    // The target hex is always four to the side of lower q, which is the range asked for.
    // Differences between the scores therefore come from the surroundings and not from the range.
    const worth = (hex: Hex, others: readonly CombatUnit[]) =>
      scorePosition(hex, at(hex.q - 4, hex.r), 4, buildAiContext(archer, battleOf([archer, ...others])));
    // The place beside the shield gains 8 over the same place alone. The hex 1,0 lies two beyond
    // the shield and loses 36 and 40, which leaves 24.
    expect([worth(at(3, 1), []), worth(at(3, 1), [shield]), worth(at(1, 0), [shield])]).toEqual([100, 108, 100 - 36 - 40]);
    // From q = 12 outwards, each further step takes off 5, down to 85 at q = 15.
    expect([at(12, 0), at(13, 0), at(14, 0), at(15, 0)].map((hex) => worth(hex, []))).toEqual([100, 95, 90, 85]);
  });
});

describe('the way to a target', () => {
  const approach = (unit: CombatUnit, target: CombatUnit, given: Partial<CombatState> = {}, options = {}) =>
    findApproachPosition(target.combatPos, 1, buildAiContext(unit, battleOf([unit, target], given)), options);
  const target = fighter({ combatPos: at(4, 0) });

  // Six action points are three steps, just enough for 3,0 beside the target. One point doesn't
  // pay for any step, so there is no position to give.
  it('ends beside it when that is near enough', () => {
    expect(approach(foe({ currentAP: 6 }), target)).toEqual(at(3, 0));
    expect(approach(foe({ currentAP: 1 }), target)).toBeNull();
  });

  it('goes round a wall instead of standing before it', () => {
    const wall = ground(Object.fromEntries([-3, -2, -1, 0, 1, 2].map((r) => [`1,${r}`, 'RUINS_WALL'])));
    const unit = foe({ currentAP: 4 });
    const goal = approach(unit, target, { terrainGrid: wall }, { allowFallbackAdvance: true });
    expect(goal).toEqual(at(0, 2));
  });

  it('keeps to what is allowed and affordable', () => {
    const isPositionAllowed = ({ r }: Hex) => r > 0;
    expect(approach(foe({ currentAP: 6 }), target, {}, { isPositionAllowed })!.r).toBeGreaterThan(0);
    // The limit of 2 overrides the 6 action points, so the best that is left is one step straight
    // towards the target.
    expect(approach(foe({ currentAP: 6 }), target, {}, { maxCost: 2 })).toEqual(at(1, 0));
  });
});
