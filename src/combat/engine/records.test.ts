/*
 * Checks the parts of a battle that keep records: log, blood, explored hexes, state validation,
 * pauses and the diagnostics recorder. They are called directly on states from `battleOf`, without
 * a store. Clocks and dice are passed in or fixed, so results can be compared exactly. Where
 * nothing changes, `toBe` demands the same object back, not an equal copy.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../testBattle';
import type { CombatState, CombatUnit } from '../types';
import { scaleActionDelay } from './automation';
import { applyBloodForStateChange, combatBloodSettings, initBattleBlood, unitBleeds } from './blood';
import { CombatDiagnosticsRecorder, combatLogFileName, serializeStateForDiagnostics } from './diagnostics';
import type { LogKind } from './events';
import { playerVisibleHexes, updateExploredHexes } from './fog';
import { LogBook } from './log';
import { updateUnit } from './units';
import { validateCombatState } from './validate';

const wounded = (state: CombatState, id: string, hp: number): CombatState =>
  updateUnit(state, id, (unit) => ({ ...unit, hp, isDead: hp === 0 }));

describe('the log', () => {
  // The clock reads `now` at each call, so setting it before `log.write` dates that line. The
  // texts are handed from write to write, while the entries build up inside the book.
  function write(...lines: readonly [text: string, kind: LogKind, at: number][]) {
    let now = 0;
    const log = new LogBook(() => now);
    let texts: readonly string[] = ['before'];
    for (const [text, kind, at] of lines) {
      now = at;
      texts = log.write(texts, [{ type: 'log', text, kind }]);
    }
    return { texts, entries: log.entries };
  }

  it('leaves out icons, routine moves, and lines repeated within 0.8 seconds', () => {
    // The newest line comes first. The skill line at 800 is dropped, since exactly 800 ms still
    // counts as a repeat. The same words stay at 900, because the kind differs, and at 1800, 900
    // ms later. The 💀 line is empty once its icon is gone.
    const { texts, entries } = write(
      ['🛡️ 架起盾墙！', 'skill', 0],
      ['架起盾墙！', 'skill', 800],
      ['架起盾墙！', 'info', 900],
      ['💀', 'kill', 1000],
      ['甲 移动。', 'move', 1100],
      ['架起盾墙！', 'info', 1800],
    );
    expect(texts).toEqual(['架起盾墙！', '架起盾墙！', '架起盾墙！', 'before']);
    expect(entries.map(({ type }) => type)).toEqual(['info', 'info', 'skill']);
  });

  it('keeps the newest dozen', () => {
    const many = Array.from({ length: 20 }, (_, place) => [`第${place}行`, 'info', place] as const);
    const { texts, entries } = write(...(many as [string, LogKind, number][]));
    expect([texts.length, texts[0], entries.length]).toEqual([12, '第19行', 12]);
  });
});

describe('blood', () => {
  const state = battleOf([fighter(), foe({ combatPos: { q: 2, r: 0 } })], { terrainSeed: 7 });
  const stainsAfter = (hp: number, cause: 'impact' | 'bleed' = 'impact', from = state) =>
    applyBloodForStateChange(from, wounded(from, 'foe', hp), 100, { attackerId: 'fighter', cause }).blood;

  // The number is the hp left of 100. Losing 10 gives drops and 15 a splash, but bleeding gives
  // drops without a burst even for 50.
  it.each<[string, number, 'impact' | 'bleed', string, number]>([
    ['a scratch', 90, 'impact', 'drops', 1],
    ['a heavy wound', 85, 'impact', 'splash', 1],
    ['an old wound', 50, 'bleed', 'drops', 0],
    ['a death', 0, 'impact', 'pool', 1],
  ])('of %s', (_, hp, cause, kind, bursts) => {
    const blood = stainsAfter(hp, cause)!;
    expect(blood.cells['2,0']).toMatchObject([{ kind }]);
    expect(blood.bursts).toHaveLength(bursts);
    expect(stainsAfter(hp, cause)).toEqual(blood);
  });

  it('only darkens a full hex, until a unit dies there', () => {
    let now = state;
    // Each result is the start of the next wound, so the stains gather on one hex. `sequence`
    // reaches 5, one for each wound, while the list ends at its cap with the pool first.
    for (const hp of [90, 80, 70, 60, 0]) now = applyBloodForStateChange(now, wounded(now, 'foe', hp), 0);
    const stains = now.blood!.cells['2,0']!;
    expect([stains.length, now.blood!.sequence, stains[0]!.kind]).toEqual([combatBloodSettings.maxStainsPerCell, 5, 'pool']);
    expect(Math.max(...stains.map(({ opacity }) => opacity))).toBeLessThanOrEqual(combatBloodSettings.maxOpacity);
  });

  it('comes from living bodies only, and never from healing', () => {
    const bleeds = (given: Partial<CombatUnit>) => unitBleeds(foe(given));
    expect([bleeds({}), bleeds({ unitType: 'UNDEAD' }), bleeds({ unitType: 'UNDEAD', aiConfig: ['BOSS_TAOYAN'] })]).toEqual([
      true,
      false,
      true,
    ]);
    expect([bleeds({ aiType: 'GHOST' }), bleeds({ isCombatStructure: true })]).toEqual([false, false]);
    // `wounded` adds no blood itself, so a stain could only come from the healing step below.
    const hurt = wounded(state, 'foe', 10);
    const healed = wounded(hurt, 'foe', 60);
    expect(applyBloodForStateChange(hurt, healed, 0)).toBe(healed);
  });

  it('lies under units that were dead before the battle', () => {
    expect(initBattleBlood(wounded(state, 'foe', 0)).blood!.cells['2,0']).toMatchObject([{ kind: 'pool', bornAt: -300 }]);
    expect(initBattleBlood(state)).toBe(state);
  });
});

it('explored hexes stay explored, and their record stays the same when nothing new is seen', () => {
  const start = updateExploredHexes(battleOf([fighter(), foe({ combatPos: { q: 14, r: 0 } })]));
  // 469 hexes are a full disc of radius 12: 1 + 3 × 12 × 13. The foe at distance 14 lies outside
  // it.
  expect(start.exploredHexes).toHaveLength(469);
  expect(updateExploredHexes({ ...start, round: 2 }, start).exploredHexes).toBe(start.exploredHexes);
  const moved = updateExploredHexes(
    updateUnit(start, 'fighter', (unit) => ({ ...unit, combatPos: { q: 1, r: 0 } })),
    start,
  );
  // New hexes are appended, so the old 469 keep their places. The step shifts the disc: more are
  // explored, but still 469 are visible.
  expect(moved.exploredHexes!.slice(0, 469)).toEqual(start.exploredHexes);
  expect([moved.exploredHexes!.length > 469, playerVisibleHexes(moved).size]).toEqual([true, 469]);
});

it('a broken rule of the state is named', () => {
  const { units, ...state } = battleOf([fighter(), foe({ combatPos: { q: 1, r: 0 } })]);
  const complaint = (given: Partial<CombatUnit>, battle: Partial<CombatState> = {}) =>
    validateCombatState({ ...state, units: [units[0]!, { ...units[1]!, ...given }], ...battle });
  // 18 AP is still allowed and 19 is not. A dead unit may share a hex with a living one.
  expect([complaint({}), complaint({ currentAP: 18 }), complaint({ combatPos: { q: 0, r: 0 }, isDead: true })]).toEqual([
    null,
    null,
    null,
  ]);
  expect([
    complaint({ currentAP: 19 }),
    complaint({ hp: 101 }),
    complaint({ fatigue: Number.NaN }),
    complaint({ combatPos: { q: 0, r: 0 } }),
    complaint({}, { currentUnitIndex: 2 }),
    complaint({}, { turnOrder: ['ghost'] }),
  ]).toEqual([
    'Unit foe has invalid AP: 19',
    'Unit foe has invalid hp: 101/100',
    'Unit foe contains non-finite combat values',
    'Multiple active units occupy hex 0,0',
    'Invalid currentUnitIndex: 2',
    'turnOrder references missing unit: ghost',
  ]);
});

it('pauses follow the battle’s speed, and under automation its own delay', () => {
  expect([
    scaleActionDelay(800, 2),
    scaleActionDelay(800, 10),
    scaleActionDelay(0, 1),
    scaleActionDelay(100, Number.NaN),
  ]).toEqual([400, 80, 0, 100]);
  // With automation settings the speed no longer decides: empty ones give 600, where speed 2 alone
  // gave 400. An explicit 0 isn't taken for a missing value.
  expect([scaleActionDelay(800, 2, {}), scaleActionDelay(800, 2, { actionDelayMs: 0 })]).toEqual([600, 0]);
});

describe('the recorder', () => {
  const initialState = battleOf([fighter()]);
  const recorder = (given = {}) => new CombatDiagnosticsRecorder({ initialState, clock: () => 5, random: () => 0.25, ...given });

  it('plays recorded draws again from where it is told, and says when they run out', () => {
    // Draws are matched by index. The first reads 100; the next wants 101, finds nothing and
    // throws instead of falling back on `random`, which would give 0.25.
    const replay = recorder({ replayRandomSequence: [{ index: 100, value: 0.7 }], replayRandomStartIndex: 100 });
    expect(replay.random('zoc.hit')).toBe(0.7);
    expect(() => replay.random('zoc.block')).toThrow('Combat replay random sequence exhausted at index 101 (zoc.block)');
  });

  it('forgets the oldest, and exports what a replay needs', () => {
    const kept = recorder();
    // Only the newest 5000 draws are kept, so the first has index 12000 − 5000 = 7000, while the
    // cursor still counts them all. The replay starts from the newest snapshot, round 60, not from
    // the current round 61.
    for (let draw = 0; draw < 12_000; draw++) kept.random('ai.noise');
    for (let round = 1; round <= 60; round++) kept.recordSnapshot({ ...initialState, round }, 'state-change');
    const file = kept.buildPackage({ ...initialState, round: 61 });
    expect([file.randomTrace.length, file.randomTrace[0]!.index, file.snapshots.length]).toEqual([5000, 7000, 24]);
    expect(file).toMatchObject({
      format: 'YL_COMBAT_DIAGNOSTIC',
      current: { round: 61, randomCursor: 12_000 },
      replaySnapshot: { round: 60 },
    });
  });

  it('writes the ground as a list without blanks', () => {
    // The empty `objectType` is left out, but a height of 0 is a value and stays.
    const cell = { type: 'PLAINS', height: 0, groundType: 'PLAINS', groundHeight: 0, objectType: '' };
    const written = serializeStateForDiagnostics({ ...initialState, terrainGrid: new Map([['0,0', cell]]) });
    expect(written.terrainGrid).toEqual([{ key: '0,0', type: 'PLAINS', height: 0, groundType: 'PLAINS', groundHeight: 0 }]);
    expect(combatLogFileName(new Date(2026, 2, 4, 5, 6, 7))).toBe('yewlark-combat-log-20260304-050607.ylcombatlog.json');
  });
});
