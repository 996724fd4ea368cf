/*
 * Tests the morale rules from the difficulty of one check up to fear that spreads through a side
 * and the line in the log. Chance comes in through fixed sources: the lowest draw adds nothing to
 * resolve, the highest adds 30, and a throwing one proves that a rule decided without drawing.
 * Many expected values hang on the constants, so a changed balance number shows up here.
 */
import { describe, expect, it } from 'vitest';
import { battleOf, fighter, foe } from '../testBattle';
import type { CombatState, CombatUnit, SiegeScenario } from '../types';
import {
  applyCommanderDeathMorale,
  applyMoraleResults,
  applySurroundMoraleChecks,
  applyTerror,
  checkAllyDeathMorale,
  checkChainFear,
  checkEnemyKilledMorale,
  checkHeavyDamageMorale,
  computeMoraleDifficulty,
  formatMoraleChanges,
  getBannerAuraMoraleMod,
  type MoraleCheckResult,
  rollMoraleCheck,
  rollMoraleSkipAction,
} from './morale';

const at = (q: number, r: number) => ({ q, r });
const worstLuck = () => 0;
/**
 * 0.999 × 31 is 30.969, floored to 30, the best random roll.
 */
const bestLuck = () => 0.999;
const noDraw = () => {
  throw new Error('drew');
};
/**
 * A row ten hexes from 0,0, too far to count as adjacent; it keeps that distance for up to 11
 * units. `given` comes last and may override the position.
 */
const many = (count: number, make: typeof fighter, given: Partial<CombatUnit> = {}) =>
  Array.from({ length: count }, (_, index) => make({ id: `${make.name}-${index}`, combatPos: at(-10 + index, 10), ...given }));

describe('the difficulty of a check', () => {
  const man = fighter({ id: 'man' });
  // Without a source unit the SURROUNDED trigger adds 0, as the cases that expect 0 show, so only
  // the situation is measured.
  const weight = (others: readonly CombatUnit[], unit = man) =>
    computeMoraleDifficulty(unit, battleOf([unit, ...others]), 'SURROUNDED');
  const around = [at(1, 0), at(0, 1), at(-1, 0), at(0, -1), at(1, -1)];
  const besieged = (count: number, make: typeof fighter) =>
    around.slice(0, count).map((combatPos, index) => make({ id: `near-${index}`, combatPos }));
  /** Friends far off, so that nobody is outnumbered. */
  const reserve = many(9, fighter);

  // Five against two is an excess of 3 at 2 each; ten against two would make 16 but stops at 8.
  // The first enemy beside a unit is free, so two give 3 and five give 4 × 3 = 12. One dead of
  // three, the checked man included, makes 5.
  it.each([
    ['five against two', [...many(5, foe), ...many(1, fighter)], 6],
    ['ten against two', [...many(10, foe), ...many(1, fighter)], 8],
    ['two enemies beside', [...besieged(2, foe), ...reserve], 3],
    ['five enemies beside', [...besieged(5, foe), ...reserve], 12],
    ['four friends beside', besieged(4, fighter), -6],
    ['structures', many(9, foe, { isCombatStructure: true }), 0],
    ['enemies who left', many(9, foe, { hasEscaped: true }), 0],
    ['a third of the side dead', [fighter({ id: 'a', isDead: true }), fighter({ id: 'b', combatPos: at(9, 0) })], 5],
  ])('%s: %d', (_, others, difficulty) => {
    expect(weight(others)).toBe(difficulty);
  });

  it('is lower near the banner, for the player only', () => {
    const banner = fighter({ id: 'banner', isBannerman: true, stats: { resolve: 55 }, combatPos: at(4, 0) });
    const state = battleOf([man, banner, foe()]);
    // A resolve of 55 gives 5, rounded down, and the bannerman comforts himself too.
    expect([man, banner, foe()].map((unit) => getBannerAuraMoraleMod(unit, state))).toEqual([-5, -5, 0]);
  });
});

describe('a check', () => {
  /** Difficulty 45 for a fighter alone; resolve and a roll of 0 decide. */
  const alone = (resolve: number, trigger: MoraleCheckResult['trigger'] = 'ALLY_DEATH', given: Partial<CombatUnit> = {}) => {
    const unit = fighter({ stats: { resolve }, ...given });
    return rollMoraleCheck(unit, battleOf([unit]), trigger, worstLuck);
  };

  // Meeting the difficulty succeeds, a shortfall of up to 20 costs one step, and 21 (45 − 24)
  // costs two.
  it.each([
    [45, 'STEADY'],
    [44, 'WAVERING'],
    [25, 'WAVERING'],
    [24, 'BREAKING'],
  ])('with a total of %d against 45 ends %s', (resolve, newMorale) => {
    expect(alone(resolve)).toMatchObject({ difficulty: 45, roll: resolve, newMorale });
  });

  it('for being surrounded costs one step at most', () => {
    expect(alone(0, 'SURROUNDED').newMorale).toBe('WAVERING');
  });

  it('always succeeds for the undead and fails for the fleeing, without a draw', () => {
    const undead = fighter({ unitType: 'UNDEAD' });
    expect(rollMoraleCheck(undead, battleOf([undead]), 'TERROR', noDraw)).toMatchObject({ success: true, roll: 999 });
    const coward = fighter({ morale: 'FLEEING' });
    // A fleeing unit can't fall any further, so it fails without a change.
    expect(rollMoraleCheck(coward, battleOf([coward]), 'TERROR', noDraw)).toMatchObject({ success: false, newMorale: 'FLEEING' });
  });

  it('can end a flight', () => {
    // A rally at the start of a turn skips BREAKING, a kill climbs a single step, and a failed
    // rally changes nothing.
    expect(alone(99, 'TURN_START', { morale: 'FLEEING' }).newMorale).toBe('WAVERING');
    expect(alone(99, 'ENEMY_KILLED', { morale: 'FLEEING' }).newMorale).toBe('BREAKING');
    expect(alone(0, 'TURN_START', { morale: 'FLEEING' }).newMorale).toBe('FLEEING');
  });
});

it('a blow past two thresholds causes one check', () => {
  const hurt = fighter({ hp: 20 });
  const state = battleOf([hurt]);
  expect(checkHeavyDamageMorale(hurt, 60, state, bestLuck)).toMatchObject({ trigger: 'HEAVY_DAMAGE' });
  // From 24 to 20 HP no threshold is crossed, so no roll is made.
  expect(checkHeavyDamageMorale(hurt, 24, state, noDraw)).toBeNull();
});

it('a kill makes the steady confident for certain', () => {
  const [steady, proud] = [fighter(), fighter({ morale: 'CONFIDENT' })];
  expect(checkEnemyKilledMorale(steady, battleOf([steady]), noDraw)).toMatchObject({ newMorale: 'CONFIDENT', roll: 100 });
  expect(checkEnemyKilledMorale(proud, battleOf([proud]), noDraw)).toBeNull();
});

it('a death makes allies nearby check their morale, and all of them once half the side is dead', () => {
  const dead = fighter({ id: 'dead', isDead: true });
  const near = fighter({ id: 'near', combatPos: at(3, 0) });
  const far = fighter({ id: 'far', combatPos: at(9, 0) });
  const gone = fighter({ id: 'gone', combatPos: at(1, 0), hasEscaped: true });
  const triggers = (units: readonly CombatUnit[]) =>
    checkAllyDeathMorale(dead, battleOf(units), bestLuck).map(({ unitId, trigger }) => [unitId, trigger]);
  // One dead of four is too few for a massacre. The one who left still counts among the four but
  // doesn't check.
  expect(triggers([dead, near, far, gone])).toEqual([['near', 'ALLY_DEATH']]);
  // One dead of two reaches the threshold, so even a man nine hexes away checks.
  expect(triggers([dead, far])).toEqual([['far', 'MASS_CASUALTY']]);
});

describe('fear that spreads', () => {
  // Three hexes apart, each is in reach of his direct neighbours only.
  const line = (...morale: CombatUnit['morale'][]) =>
    morale.map((state, index) => fighter({ id: `${index}`, morale: state, combatPos: at(index * 3, 0), stats: { resolve: 0 } }));

  it('passes on to the neighbours of all who flee, checks nobody twice and doesn’t edit the state', () => {
    const units = line('FLEEING', 'BREAKING', 'BREAKING', 'STEADY', 'STEADY');
    const state = battleOf(units);
    const results = checkChainFear(units[0]!, state, worstLuck);
    // Fear runs from 0 to 1 to 2, as each ends up fleeing. 3 only breaks, so it stops there and 4
    // isn't checked.
    expect(results.map(({ unitId, newMorale }) => [unitId, newMorale])).toEqual([
      ['1', 'FLEEING'],
      ['2', 'FLEEING'],
      ['3', 'BREAKING'],
    ]);
    expect(state.units[1]!.morale).toBe('BREAKING');
  });

  it('is not undone by a better result rolled before it', () => {
    const units = line('BREAKING', 'BREAKING');
    const result = (unit: CombatUnit, newMorale: CombatUnit['morale']): MoraleCheckResult => ({
      unitId: unit.id,
      unitName: unit.name,
      previousMorale: unit.morale,
      newMorale,
      trigger: 'ALLY_DEATH',
      success: newMorale === unit.morale,
      roll: 0,
      randomRoll: 0,
      difficulty: 40,
    });
    // Both results stand before the first man's flight spreads. The second man's BREAKING must not
    // overwrite the FLEEING that the chain then gives him.
    const results = [result(units[0]!, 'FLEEING'), result(units[1]!, 'BREAKING')];
    const { updatedUnits, chainResults } = applyMoraleResults(battleOf(units), results, worstLuck);
    expect(chainResults).toHaveLength(1);
    expect(updatedUnits.map(({ morale }) => morale)).toEqual(['FLEEING', 'FLEEING']);
  });

  it('by a cry of terror needs enough targets', () => {
    const ghost = foe({ unitType: 'UNDEAD' });
    const state = battleOf([ghost, fighter({ combatPos: at(2, 0), stats: { resolve: 0 } })]);
    // One fighter is in range where two are needed: nobody rolls, and the units come back
    // unchanged.
    expect(applyTerror(ghost, state, 3, 2, noDraw)).toMatchObject({ targets: [], updatedUnits: state.units });
    expect(applyTerror(ghost, state, 3, 1, worstLuck).updatedUnits[1]!.morale).toBe('BREAKING');
  });
});

it('the defenders of a city lose heart with their commander, once he is dead', () => {
  const siege = { commanderUnitId: 'lord', commanderMoraleDifficultyMod: 22 } as SiegeScenario;
  const fallOf = (isDead: boolean) => {
    const state = battleOf([foe({ id: 'lord', isDead }), foe({ id: 'guard', stats: { resolve: 0 } }), fighter()], { siege });
    return applyCommanderDeathMorale(state, worstLuck).state.units.map(({ morale }) => morale);
  };
  expect(fallOf(false)).toEqual(['STEADY', 'STEADY', 'STEADY']);
  // Only the living guard on the dead lord's side is shaken; the lord himself and the other team
  // keep their morale.
  expect(fallOf(true)).toEqual(['STEADY', 'BREAKING', 'STEADY']);
});

describe('being surrounded', () => {
  // One adjacent enemy has been counted already this round, so only a second one is news.
  const victim = (given: Partial<CombatUnit> = {}) =>
    foe({ id: 'victim', stats: { resolve: 0 }, surroundMaxAdjacentEnemiesThisRound: 1, ...given });
  const first = fighter({ id: 'first', combatPos: at(-1, 0) });
  const mover = fighter({ id: 'mover', combatPos: at(1, 0) });
  const closeIn = (state: CombatState, from = at(2, 0)) => applySurroundMoraleChecks(state, 'mover', from, worstLuck);

  it('causes a check, and one event, with more adjacent enemies than before in the round', () => {
    const after = closeIn(battleOf([victim(), first, mover]));
    expect(after.units[0]).toMatchObject({ morale: 'WAVERING', surroundMaxAdjacentEnemiesThisRound: 2 });
    expect(after.pendingSurroundMoraleEvents).toMatchObject([
      { id: '1:mover:victim:2:SURROUNDED', adjacentEnemyCount: 2, adjacentAllyCount: 0, isChain: false },
    ]);
    // The same move again doesn't raise the count above 2, so the very same state object comes
    // back.
    expect(closeIn(after)).toBe(after);
  });

  it('causes no check when the mover was adjacent before, nor for units immune to fear', () => {
    const state = battleOf([victim(), first, mover]);
    // 1,−1 already touches the victim, so going on to 1,0 isn't closing in.
    expect(closeIn(state, at(1, -1))).toBe(state);
    const fearless = closeIn(battleOf([victim({ aiConfig: ['MORALE_IMMUNE'] }), first, mover]));
    // The count is kept even for the fearless; only the loss of morale and the event are left out.
    expect(fearless.units[0]).toMatchObject({ morale: 'STEADY', surroundMaxAdjacentEnemiesThisRound: 2 });
    expect(fearless.pendingSurroundMoraleEvents).toBeUndefined();
  });
});

it('only breaking morale may cost a turn', () => {
  // 0.249 becomes a roll of 25, just within the chance of 25 in 100; 0.25 becomes 26.
  expect(rollMoraleSkipAction({ morale: 'BREAKING' }, () => 0.249)).toEqual({ shouldSkip: true, roll: 25, chance: 0.25 });
  expect(rollMoraleSkipAction({ morale: 'BREAKING' }, () => 0.25).shouldSkip).toBe(false);
  expect(rollMoraleSkipAction({ morale: 'WAVERING' }, noDraw).shouldSkip).toBe(false);
});

describe('the log', () => {
  const result = (unitName: string, previousMorale: CombatUnit['morale'], newMorale: CombatUnit['morale'], success = false) =>
    ({
      unitId: unitName,
      unitName,
      previousMorale,
      newMorale,
      trigger: 'ALLY_DEATH',
      success,
      roll: 30,
      randomRoll: 3,
      difficulty: 45,
    }) as const;
  const [shaken, alsoShaken, gone] = [
    result('甲', 'STEADY', 'WAVERING'),
    result('乙', 'STEADY', 'WAVERING'),
    result('丙', 'BREAKING', 'FLEEING'),
  ];

  // A single change gets a sentence of its own; several are grouped by state with the worst first.
  // Two results of one man that end where he began leave nothing to tell, hence null.
  it.each([
    [[gone], false, true, '丙 开始逃跑！〔士气骰30/45〕'],
    [[shaken, alsoShaken, gone], false, false, '开始逃跑：丙；士气动摇：甲、乙'],
    [[shaken, result('甲', 'STEADY', 'STEADY', true)], false, false, null],
    [[result('甲', 'STEADY', 'STEADY', true)], true, false, '甲 稳住了阵脚。'],
    [[result('甲', 'WAVERING', 'STEADY', true)], false, false, '甲 士气提升至稳定。'],
  ])('tells a batch in one line (%#)', (results, showUnchanged, showRolls, line) => {
    expect(formatMoraleChanges(results, showUnchanged, showRolls)).toBe(line);
  });
});
