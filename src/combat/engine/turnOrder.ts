import { combatConstants } from '../../data/combatConstants';
import { updateSurroundCounts } from '../rules/footprint';
import { tickQingqiuStatuses } from '../rules/foxLinks';
import { clearRoundFlags, moveAdrenalineUnitsFirst } from '../rules/perkEffects';
import { getStaggeredInitiative } from '../rules/statuses';
import type { CombatState, CombatUnit } from '../types';
import { clearDefensiveStances, clearQiongqiStates, clearReachBonus, refreshUnit } from './turnStart';
import { activeUnit, findUnit, isUnitInPlay, updateUnit } from './units';

/** In play and the player's to command; allies and the crew of the ram are the computer's. */
export const isOwnUnit = (unit: CombatUnit | undefined): unit is CombatUnit =>
  isUnitInPlay(unit) && unit.team === 'PLAYER' && !unit.isAiControlled;

export const isOwnUnitActive = (state: CombatState): boolean => isOwnUnit(activeUnit(state));

/** The player gives orders only to a living unit of his own that no automatic step has taken over. */
export const isPlayerTurn = (state: CombatState): boolean =>
  isOwnUnitActive(state) && !state.automaticTurn && !state.retreatAllActive && !state.routChoicePending && !state.outcome;

/** Units with equal initiative keep their order of the last round, as it was before any waits. */
export function sortTurnOrderByInitiative(
  units: readonly CombatUnit[],
  previousOrder: readonly string[] = [],
  round = 1,
): string[] {
  const places = new Map(previousOrder.map((id, place) => [id, place]));
  const ranked = units.map((unit, place) => ({
    id: unit.id,
    initiative: getStaggeredInitiative(unit, round),
    place: places.get(unit.id) ?? previousOrder.length + place,
  }));
  return ranked.sort((a, b) => b.initiative - a.initiative || a.place - b.place).map(({ id }) => id);
}

interface Place {
  readonly index: number;
  /** The search passed the end of the order. */
  readonly wrapped: boolean;
}

/** The first unit in play at or after `start`, going round at most once. */
export function findNextInPlay(state: Pick<CombatState, 'units'>, order: readonly string[], start: number): Place {
  const length = Math.max(1, order.length);
  for (let step = 0; step < order.length; step++) {
    const index = (start + step) % length;
    if (isUnitInPlay(findUnit(state, order[index]))) return { index, wrapped: start + step >= length };
  }
  return { index: start % length, wrapped: start >= length };
}

/** The order by initiative, before adrenaline and waits changed it. */
const baseOrderOf = (state: CombatState): readonly string[] => state.baseTurnOrder ?? state.turnOrder;

/** What a unit's turn begins with, once a round. */
export const beginTurn = (unit: CombatUnit, units: readonly CombatUnit[]): CombatUnit =>
  refreshUnit(clearReachBonus(clearQiongqiStates(unit)), units);

/**
 * Gives the turn to the unit at this place of the order. Its stances end, and it gets new action points unless it comes back from
 * a wait. Nothing changes for a unit that had the turn before (`formerId`).
 */
export function giveTurn(state: CombatState, currentUnitIndex: number, formerId: string | undefined): CombatState {
  const next = { ...state, currentUnitIndex };
  const id = state.turnOrder[currentUnitIndex]!;
  if (id === formerId) return next;
  return updateUnit(next, id, (unit) => {
    const ready = clearDefensiveStances(unit);
    return (unit.waitCount ?? 0) > 0 ? ready : beginTurn(ready, state.units);
  });
}

/** Hands the turn to the next unit in play; when the order is through, a new round begins. */
export function passTurn(state: CombatState): CombatState {
  const ending = activeUnit(state);
  const calmed = ending?.tauntedById ? updateUnit(state, ending.id, (unit) => ({ ...unit, tauntedById: undefined })) : state;
  const next = findNextInPlay(calmed, calmed.turnOrder, calmed.currentUnitIndex + 1);
  if (next.wrapped) return startNewRound(calmed, calmed.units, baseOrderOf(calmed));
  return giveTurn({ ...calmed, baseTurnOrder: baseOrderOf(calmed) }, next.index, ending?.id);
}

export function startNewRound(state: CombatState, units: readonly CombatUnit[], previousBase: readonly string[]): CombatState {
  const round = state.round + 1;
  const baseTurnOrder = sortTurnOrderByInitiative(units, previousBase, round);
  const turnOrder = moveAdrenalineUnitsFirst(baseTurnOrder, units);
  const currentUnitIndex = findNextInPlay({ units }, turnOrder, 0).index;
  const firstId = turnOrder[currentUnitIndex];
  const rested = units.map((unit) => {
    const reset = beginRound(unit, round);
    return unit.id === firstId
      ? beginTurn(reset, units)
      : { ...reset, isShieldWall: unit.isShieldWall, isRiposte: unit.isRiposte };
  });
  return {
    ...state,
    units: updateSurroundCounts(tickQingqiuStatuses(rested), state),
    turnOrder,
    baseTurnOrder,
    currentUnitIndex,
    round,
  };
}

function beginRound(unit: CombatUnit, round: number): CombatUnit {
  const staggeredUntilRound = unit.staggeredUntilRound ?? 0;
  return {
    ...clearRoundFlags(unit),
    hasUsedFreeAttack: false,
    waitCount: 0,
    freeSwapUsed: false,
    staggeredUntilRound: staggeredUntilRound < round ? undefined : staggeredUntilRound,
    terrorCooldownTurns: Math.max(0, (unit.terrorCooldownTurns ?? 0) - 1),
    adrenalineActive: false,
  };
}

/** A staggered unit acts last in what is left of this round, and slowly in the next. */
export function applyStagger(state: CombatState, unitId: string): CombatState {
  const duration = Math.max(1, Math.floor(combatConstants.hammerStaggerDurationRounds));
  const staggered = updateUnit(state, unitId, (unit) => ({
    ...unit,
    staggeredUntilRound: Math.max(unit.staggeredUntilRound ?? 0, state.round + duration),
  }));
  if (state.turnOrder.indexOf(unitId) <= state.currentUnitIndex) return staggered;
  return { ...staggered, turnOrder: [...state.turnOrder.filter((id) => id !== unitId), unitId] };
}

/** The same state when the ally has acted already or the actor isn't on turn. */
export function moveUnitNextInTurnOrder(state: CombatState, actorId: string, allyId: string): CombatState {
  const { turnOrder, currentUnitIndex } = state;
  const isPossible =
    turnOrder[currentUnitIndex] === actorId && allyId !== actorId && turnOrder.indexOf(allyId) > currentUnitIndex;
  if (!isPossible) return state;
  const others = turnOrder.filter((id) => id !== allyId);
  return { ...state, turnOrder: others.toSpliced(currentUnitIndex + 1, 0, allyId) };
}
