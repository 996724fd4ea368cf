/*
 * Applies morale checks to the units of a battle and lets flight spread from one unit to its
 * neighbours. Terror, the death of a siege commander and being surrounded each roll their checks
 * first; `applyMoraleResults` then settles these in order and runs a fear chain for each unit that
 * newly flees. Units and states are copied here, not changed in place, so every step must go on
 * with the list the step before it returned. The surround check also keeps a record for the round
 * on its target, and needs the mover to stand on its new hex already.
 */
import { combatConstants } from '../../data/combatConstants';
import type { MoraleState } from '../../people/types';
import type { BattleRandom, CombatState, CombatUnit, Hex, SurroundMoraleEvent } from '../types';
import { countAdjacentAllies, countAdjacentEnemies, isActiveUnit } from './footprint';
import { canStepBetweenHexes, hexDistance } from './hex';
import { hasMorale, isMoraleImmune, type MoraleCheckResult, platformRandom, rollMoraleCheck } from './moraleChecks';
import { getMoraleIndex } from './moraleStates';

const withMorale = (units: readonly CombatUnit[], unitId: string, morale: MoraleState): readonly CombatUnit[] =>
  units.map((unit) => (unit.id === unitId && unit.morale !== morale ? { ...unit, morale } : unit));

/**
 * Allies near a unit that began to flee check their morale. When one of them flees too, those near him check next.
 * Nobody checks twice, and each one who flees makes the later checks harder.
 */
export function checkChainFear(
  fleeingUnit: CombatUnit,
  state: CombatState,
  random: BattleRandom = platformRandom,
): MoraleCheckResult[] {
  // Grows with each flight, so that later checks in the same chain are rolled against a battle in
  // which the earlier ones already flee. The list itself isn't returned; the caller has to apply
  // the results.
  let { units } = state;
  // The first unit counts as asked from the start, so a chain can't come back to it.
  const asked = new Set([fleeingUnit.id]);

  // Goes depth first: when a neighbour flees, his own neighbours are asked before the rest of the
  // present list.
  const frighten = (source: CombatUnit): MoraleCheckResult[] =>
    units
      .filter(
        (unit) =>
          unit.team === source.team &&
          isActiveUnit(unit) &&
          unit.morale !== 'FLEEING' &&
          !asked.has(unit.id) &&
          hexDistance(unit.combatPos, source.combatPos) <= combatConstants.moraleChainFearRadius,
      )
      .flatMap((unit) => {
        // The filter has run to its end before the first roll, so a deeper call may have asked
        // this unit meanwhile. If A flees beside B and C, and B flees too, B's call asks C;
        // without this line C would be asked again from A's list.
        if (asked.has(unit.id)) return [];
        asked.add(unit.id);
        const result = rollMoraleCheck(unit, { ...state, units }, 'ALLY_FLEEING', random);
        // A check that doesn't end in flight is reported but not written to `units`, so later
        // rolls in this chain still see the unit's old morale.
        if (result.newMorale !== 'FLEEING') return [result];
        units = withMorale(units, unit.id, 'FLEEING');
        return [result, ...frighten(unit)];
      });

  return frighten(fleeingUnit);
}

/**
 * A higher index is a worse state: of WAVERING (2) and BREAKING (3), BREAKING is returned.
 */
const worseOf = (a: MoraleState, b: MoraleState): MoraleState => (getMoraleIndex(a) > getMoraleIndex(b) ? a : b);

/** When a unit's morale has changed since the check was rolled, the worse of the two counts. */
const settledMorale = (unit: CombatUnit, { previousMorale, newMorale }: MoraleCheckResult): MoraleState =>
  unit.morale === previousMorale ? newMorale : worseOf(unit.morale, newMorale);

/**
 * `updatedUnits` already contains the outcome of `chainResults`; these are returned for display
 * and must not be applied again.
 */
export interface AppliedMorale {
  readonly updatedUnits: readonly CombatUnit[];
  /** The checks of others that followed because a unit began to flee. */
  readonly chainResults: readonly MoraleCheckResult[];
}

export function applyMoraleResults(
  state: CombatState,
  results: readonly MoraleCheckResult[],
  random: BattleRandom = platformRandom,
): AppliedMorale {
  let updatedUnits = state.units;
  const chainResults: MoraleCheckResult[] = [];
  const settle = (result: MoraleCheckResult): void => {
    const unit = updatedUnits.find(({ id }) => id === result.unitId);
    // A chain may have reached the unit after its own roll. If it rolled STEADY to WAVERING but
    // has dropped to BREAKING since, it stays at BREAKING. Results for unknown ids are passed
    // over.
    if (unit) updatedUnits = withMorale(updatedUnits, unit.id, settledMorale(unit, result));
  };

  for (const result of results) {
    // Must be read before `settle`, which may set the unit to FLEEING. A unit that fled earlier,
    // perhaps in another's chain, has had its neighbours asked by then and starts no second chain.
    const wasFleeing = updatedUnits.some(({ id, morale }) => id === result.unitId && morale === 'FLEEING');
    settle(result);
    const unit = updatedUnits.find(({ id }) => id === result.unitId);
    if (!unit || wasFleeing || unit.morale !== 'FLEEING') continue;
    const chain = checkChainFear(unit, { ...state, units: updatedUnits }, random);
    // These need no chains of their own, because `checkChainFear` has already followed each new
    // flight among them.
    chain.forEach(settle);
    chainResults.push(...chain);
  }
  return { updatedUnits, chainResults };
}

export interface Terror extends AppliedMorale {
  readonly targets: readonly CombatUnit[];
  readonly results: readonly MoraleCheckResult[];
}

/** All units of a side within the radius check their morale. With fewer than `minTargets` of them nothing happens. */
export function applyTerror(
  source: CombatUnit,
  state: CombatState,
  radius: number,
  minTargets = 1,
  random: BattleRandom = platformRandom,
): Terror {
  const targets = state.units.filter(
    (unit) => unit.team !== source.team && isActiveUnit(unit) && hexDistance(unit.combatPos, source.combatPos) <= radius,
  );
  // The minimum is never below 1, so a `minTargets` of 0 still needs one target.
  if (targets.length < Math.max(1, minTargets)) return { targets: [], results: [], updatedUnits: state.units, chainResults: [] };
  // All targets roll against the same state, so a flight among them doesn't affect the other
  // terror rolls, only the chains that follow.
  const results = targets.map((target) => rollMoraleCheck(target, state, 'TERROR', random));
  return { targets, results, ...applyMoraleResults(state, results, random) };
}

/** In a siege, all defenders check their morale when their commander has died. */
export function applyCommanderDeathMorale(
  state: CombatState,
  random: BattleRandom = platformRandom,
): { state: CombatState; results: readonly MoraleCheckResult[] } {
  const commander = state.siege && state.units.find(({ id }) => id === state.siege?.commanderUnitId);
  // Covers a battle without a siege, an unknown commander and a living one. Nothing records that
  // the check was made, so each call with a dead commander rolls again.
  if (!commander?.isDead) return { state, results: [] };
  const results = state.units
    .filter((unit) => unit.team === 'ENEMY' && unit.id !== commander.id && hasMorale(unit) && isActiveUnit(unit))
    .map((unit) => rollMoraleCheck(unit, state, 'COMMANDER_DEATH', random));
  const { updatedUnits, chainResults } = applyMoraleResults(state, results, random);
  // A defender can appear twice, first with his own check and then with one from a chain. The
  // order matters to readers that let the last result count.
  return { state: { ...state, units: updatedUnits }, results: [...results, ...chainResults] };
}

// Being surrounded

const buildSurroundMoraleEvent = (
  state: CombatState,
  sourceUnit: CombatUnit,
  result: MoraleCheckResult,
  adjacentEnemyCount: number,
  adjacentAllyCount: number,
  isChain = false,
): SurroundMoraleEvent => ({
  id: [state.round, sourceUnit.id, result.unitId, adjacentEnemyCount, isChain ? result.trigger : 'SURROUNDED'].join(':'),
  sourceUnitId: sourceUnit.id,
  sourceUnitName: sourceUnit.name,
  targetUnitId: result.unitId,
  targetUnitName: result.unitName,
  adjacentEnemyCount,
  adjacentAllyCount,
  previousMorale: result.previousMorale,
  newMorale: result.newMorale,
  success: result.success,
  roll: result.roll,
  randomRoll: result.randomRoll,
  difficulty: result.difficulty,
  isChain,
});

/**
 * Takes undefined too, so that the outcome of a `find` can be passed straight in.
 */
const isFighting = (unit: CombatUnit | undefined): unit is CombatUnit =>
  unit !== undefined && isActiveUnit(unit) && unit.morale !== 'FLEEING';

/** Enemies that the mover stands beside now, but didn't before the move. */
function newlyEngaged(mover: CombatUnit, fromHex: Hex, state: CombatState): CombatUnit[] {
  // Being next to each other isn't enough: a step between the two hexes must be possible as well.
  const reaches = (from: Hex, unit: CombatUnit) =>
    hexDistance(from, unit.combatPos) === 1 && canStepBetweenHexes(state, from, unit.combatPos);
  return state.units.filter(
    (unit) => unit.team !== mover.team && isActiveUnit(unit) && reaches(mover.combatPos, unit) && !reaches(fromHex, unit),
  );
}

/** A newly engaged unit checks its morale only with more adjacent enemies than it has had before in this round. */
function checkSurrounded(
  state: CombatState,
  mover: CombatUnit,
  targetId: string,
  random: BattleRandom,
): { state: CombatState; events: readonly SurroundMoraleEvent[] } {
  // Looked up afresh by id, because an earlier check after the same move may have made this unit
  // flee.
  const target = state.units.find(({ id }) => id === targetId);
  if (!isFighting(target)) return { state, events: [] };
  const enemies = countAdjacentEnemies(target, state.units, state);
  const allies = countAdjacentAllies(target, state.units, state);
  // Without a record, one enemy fewer than now is assumed, so the first count always passes as a
  // rise. With 3 enemies and no record, 3 > 2 leads on to a check; with 3 on record, a second
  // count of 3 doesn't.
  const known = target.surroundMaxAdjacentEnemiesThisRound ?? Math.max(0, enemies - 1);
  if (enemies < combatConstants.moraleSurroundMinAdjacentEnemies || enemies <= known) return { state, events: [] };

  const pressed = { ...target, surroundMaxAdjacentEnemiesThisRound: enemies };
  const noted = { ...state, units: state.units.map((unit) => (unit.id === targetId ? pressed : unit)) };
  // The new highest count is kept for immune units too, though they don't roll.
  if (isMoraleImmune(pressed)) return { state: noted, events: [] };

  const result = rollMoraleCheck(pressed, noted, 'SURROUNDED', random, { sourceUnit: mover });
  const { updatedUnits, chainResults } = applyMoraleResults(noted, [result], random);
  const after = { ...noted, units: updatedUnits };
  const chainEvents = chainResults.map((chained) => {
    const unit = updatedUnits.find(({ id }) => id === chained.unitId);
    // A chained unit is counted by its own surroundings, after all flights are applied, while the
    // event of the first target carries the counts from before its roll.
    const count = (adjacent: typeof countAdjacentEnemies) => (unit ? adjacent(unit, updatedUnits, after) : 0);
    return buildSurroundMoraleEvent(state, mover, chained, count(countAdjacentEnemies), count(countAdjacentAllies), true);
  });
  return { state: after, events: [buildSurroundMoraleEvent(state, mover, result, enemies, allies), ...chainEvents] };
}

/** To be called after a unit has moved from `fromHex`. The results wait in `pendingSurroundMoraleEvents` to be shown. */
export function applySurroundMoraleChecks(
  state: CombatState,
  moverId: string,
  fromHex: Hex,
  random: BattleRandom = platformRandom,
): CombatState {
  const mover = state.units.find(({ id }) => id === moverId);
  if (!isFighting(mover)) return state;

  let current = state;
  const queued = new Map((state.pendingSurroundMoraleEvents ?? []).map((event) => [event.id, event]));
  const before = queued.size;
  // The list of enemies is fixed before the first check, but each check works on the state left by
  // the one before.
  for (const { id } of newlyEngaged(mover, fromHex, state)) {
    const checked = checkSurrounded(current, mover, id, random);
    current = checked.state;
    // An id joins round, mover, target, enemy count and trigger, as in `3:a:b:2:SURROUNDED`. An
    // event whose id is already waiting is dropped.
    for (const event of checked.events) if (!queued.has(event.id)) queued.set(event.id, event);
  }
  // Even without new events `current` must be returned, not `state`, since it may hold a raised
  // enemy count.
  return queued.size === before ? current : { ...current, pendingSurroundMoraleEvents: [...queued.values()] };
}
