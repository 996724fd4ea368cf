import { isActiveUnit } from '../rules/footprint';
import type { CombatState, CombatUnit } from '../types';

const places = new WeakMap<readonly CombatUnit[], ReadonlyMap<string, number>>();

/** Ids never move within a battle's list of units, so a changed list takes over the index of the one before it. */
function placesOf(units: readonly CombatUnit[]): ReadonlyMap<string, number> {
  let index = places.get(units);
  if (!index) places.set(units, (index = new Map(units.map((unit, place) => [unit.id, place]))));
  return index;
}

export function findUnit({ units }: Pick<CombatState, 'units'>, id: string | undefined): CombatUnit | undefined {
  const place = id === undefined ? undefined : placesOf(units).get(id);
  return place === undefined ? undefined : units[place];
}

export const activeUnit = (state: Pick<CombatState, 'units' | 'turnOrder' | 'currentUnitIndex'>): CombatUnit | undefined =>
  findUnit(state, state.turnOrder[state.currentUnitIndex]);

/** Whether the unit exists and is neither dead nor off the field. */
export const isUnitInPlay = (unit: CombatUnit | undefined): unit is CombatUnit => unit !== undefined && isActiveUnit(unit);

/** The same state when the unit is missing or its update changed nothing. */
export function updateUnit(state: CombatState, id: string, update: (unit: CombatUnit) => CombatUnit): CombatState {
  const place = placesOf(state.units).get(id);
  const unit = place === undefined ? undefined : state.units[place];
  if (!unit) return state;
  const changed = update(unit);
  if (changed === unit) return state;
  const units = state.units.with(place!, changed);
  places.set(units, placesOf(state.units));
  return { ...state, units };
}

/** How much more fatigue the unit can take, never negative. */
export const remainingFatigue = ({ fatigue, maxFatigue }: Pick<CombatUnit, 'fatigue' | 'maxFatigue'>): number =>
  Math.max(0, maxFatigue - fatigue);

/** Charges the cost of an action. Fatigue stops at the maximum. */
export const payFor = (unit: CombatUnit, apCost: number, fatigueCost: number): CombatUnit => ({
  ...unit,
  currentAP: unit.currentAP - apCost,
  fatigue: Math.min(unit.maxFatigue, unit.fatigue + fatigueCost),
});
