/*
 * Plays single turns of the ram on a small battlefield where ram and gate share row 0 and the
 * engineers start behind the ram. The `assault` helper builds each battle, and cases differ by the
 * gate's column, the extra units and the state of the crew. Checks look at both halves of a turn,
 * the event that reports it and the state that results. Units are partly read by index, so the
 * order ram, gate, crew, others matters.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../testBattle';
import type { CombatTerrainCell, CombatUnit, SiegeScenario } from '../types';
import {
  advanceSiegeRam,
  areSiegeEngineersDown,
  getSiegeGateBlockedHexes,
  getSiegeGateBlockState,
  getSiegeRamLane,
} from './siegeRam';

const at = (q: number, r: number) => ({ q, r });
const siege = {
  layoutId: 'SIEGE_BORDER',
  gateUnitId: 'gate',
  ramUnitId: 'ram',
  engineerUnitIds: ['left', 'right'],
  requiredEngineers: 1,
  ramDamage: 90,
  ramAdvanceDistance: 2,
} as unknown as SiegeScenario;

const ram = fighter({ id: 'ram', combatPos: at(0, 0), isCombatStructure: true, combatRole: 'SIEGE_RAM' });
/**
 * The gate covers two hexes, `q` and `q + 1` on row 0, with a tower above and below the first. So
 * `gate(5)` stands on 5,0 and 6,0 between towers at 5,-1 and 5,1.
 */
const gate = (q: number, given: Partial<CombatUnit> = {}) =>
  foe({
    id: 'gate',
    hp: 180,
    maxHp: 180,
    combatPos: at(q, 0),
    combatRole: 'SIEGE_GATE',
    isCombatStructure: true,
    combatFootprintOffsets: [at(0, 0), at(1, 0)],
    combatImpassableOffsets: [at(0, -1), at(0, 1)],
    ...given,
  });
const engineers = [fighter({ id: 'left', combatPos: at(-1, 0) }), fighter({ id: 'right', combatPos: at(-1, 1) })];
const assault = (gateUnit: CombatUnit, others: readonly CombatUnit[] = [], crew: readonly CombatUnit[] = engineers) =>
  battleOf([ram, gateUnit, ...crew, ...others], { siege });
/**
 * By default the ally stands on 1,0, the very hex the ram enters next, and may step aside because
 * he is AI-controlled.
 */
const ally = (given: Partial<CombatUnit> = {}) =>
  fighter({ id: 'ally', combatPos: at(1, 0), isAiControlled: true, combatRole: 'SIEGE_ALLY', ...given });

describe('the gate', () => {
  const state = assault(gate(5));

  it('bars its hexes while it stands; broken, it can be crossed between its towers', () => {
    const blocks = (battle: typeof state) =>
      [at(5, 0), at(6, 0), at(5, 1), at(4, 0)].map((hex) => getSiegeGateBlockState(battle, hex));
    // The third hex, 5,1, is a tower: it stays BLOCKED in the next check too, where the gate's own
    // two hexes turn to TRANSIT_ONLY.
    expect(blocks(state)).toEqual(['BLOCKED', 'BLOCKED', 'BLOCKED', 'NONE']);
    expect(blocks(assault(gate(5, { isDead: true })))).toEqual(['TRANSIT_ONLY', 'TRANSIT_ONLY', 'BLOCKED', 'NONE']);
    expect([...getSiegeGateBlockedHexes(state)].sort()).toEqual(['5,-1', '5,0', '5,1', '6,0']);
  });

  it('has a lane before it for the ram', () => {
    // The lane leaves out both ends: from the ram in column 0 to the gate's first hex in column 5,
    // four hexes lie between.
    expect([...getSiegeRamLane(state)]).toEqual(['1,0', '2,0', '3,0', '4,0']);
    expect(getSiegeRamLane(assault(gate(5, { isDead: true }))).size).toBe(0);
  });
});

describe('the ram', () => {
  it('strikes the gate it stands before, until the gate falls', () => {
    const { state, event } = advanceSiegeRam(assault(gate(1)));
    // One blow takes 90 of 180 hp, so the second brings the gate to exactly 0 and breaches it.
    expect(event).toEqual({ type: 'BASHED_GATE', damage: 90, gateHp: 90, breached: false });
    expect(state.units[0]).toMatchObject({ currentAP: 0, movedThisTurn: true });
    // The ram can act again at once although its AP is spent, since `advanceSiegeRam` doesn't look
    // at AP.
    const last = advanceSiegeRam(state);
    expect(last.event).toMatchObject({ gateHp: 0, breached: true });
    expect(last.state.units[1]!.isDead).toBe(true);
  });

  it('rolls on with its crew and halts before the gate', () => {
    const { state, event } = advanceSiegeRam(assault(gate(2)));
    // The ram could go two hexes, but after one it is next to the gate. That counts as arrival, so
    // the event carries no `stoppedReason`.
    expect(event).toEqual({ type: 'MOVED', from: at(0, 0), to: at(1, 0) });
    // The crew takes places around the ram's new hex, middle row first: the first engineer gets
    // 0,0, which the ram has just left, and the second 1,-1, because negative rows come before
    // positive ones.
    expect(state.units.map(({ id, combatPos }) => [id, combatPos]).slice(2)).toEqual([
      ['left', at(0, 0)],
      ['right', at(1, -1)],
    ]);
  });

  // In the second case the enemy touches the engineers but is two hexes from the ram, which is
  // enough to stop it. In the last, 1,0 itself is clear, yet only 0,0 is left for two engineers; a
  // guard is named rather than the friend, who could move by himself.
  it.each([
    ['its crew is gone', [], engineers.map((unit) => ({ ...unit, isDead: true })), { reason: 'ENGINEERS_DOWN' }],
    ['an enemy is upon an engineer', [foe({ combatPos: at(-2, 1) })], engineers, { reason: 'ENGAGED' }],
    [
      'a unit of the player is in the way',
      [ally({ isAiControlled: false })],
      engineers,
      { reason: 'PLAYER_BLOCKING', blockingUnitId: 'ally' },
    ],
    [
      'units of the player leave its crew no room beside it',
      [
        ally({ id: 'friend', combatPos: at(1, -1) }),
        ...[at(0, 1), at(1, 1)].map((combatPos) => fighter({ id: 'guard', combatPos })),
      ],
      engineers,
      { reason: 'PLAYER_BLOCKING', blockingUnitId: 'guard' },
    ],
  ])('stalls when %s', (_, others, crew, expected) => {
    const state = assault(gate(5), others, crew);
    const turn = advanceSiegeRam(state);
    expect(turn.event).toMatchObject({ type: 'STALLED', ...expected });
    // `toBe` asks for the very same object: a stalled turn hands back its input, not a copy.
    expect(turn.state).toBe(state);
  });

  it('makes an ally step aside, out of its lane and not ahead', () => {
    const { state, event } = advanceSiegeRam(assault(gate(9), [ally()]));
    expect(event).toMatchObject({ type: 'MOVED', to: at(2, 0), yieldedUnitIds: ['ally'] });
    // Stepping back to 0,0 is barred by the ram. Of the hexes left, 1,-1 and 1,1 keep the ally's
    // column, and the lower row wins.
    expect(state.units.find(({ id }) => id === 'ally')!.combatPos).toEqual(at(1, -1));
  });

  it('tells what stopped it half way', () => {
    // The boulder lies on the second hex of the advance, so the ram has already moved when it is
    // stopped, and the turn counts as MOVED with a reason, not as STALLED.
    const cliff = new Map([['2,0', { type: 'BOULDER', height: 0, groundHeight: 0 } as CombatTerrainCell]]);
    const { event } = advanceSiegeRam({ ...assault(gate(9)), terrainGrid: cliff });
    expect(event).toEqual({ type: 'MOVED', from: at(0, 0), to: at(1, 0), stoppedReason: 'BLOCKED' });
  });
});

it('the assault fails with its last engineer, unless the gate is down', () => {
  const dead = engineers.map((unit) => ({ ...unit, isDead: true }));
  const fails = (gateUnit: CombatUnit, crew: readonly CombatUnit[]) => areSiegeEngineersDown(assault(gateUnit, [], crew));
  // One engineer is required, so one survivor is enough. With the gate down, the dead crew no
  // longer matters.
  expect([fails(gate(5), [engineers[0]!, dead[1]!]), fails(gate(5), dead), fails(gate(5, { isDead: true }), dead)]).toEqual([
    false,
    true,
    false,
  ]);
});
