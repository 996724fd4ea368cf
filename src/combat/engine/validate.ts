/*
 * Checks a battle's state and returns the first broken rule as a message, or null. The turn index
 * comes first, then the ids in the turn order, then the units one by one: their numbers, and
 * whether two of them share a hex. The state itself is left as it is.
 */
import { isActiveUnit } from '../rules/footprint';
import { hexKey } from '../rules/hex';
import type { CombatState, CombatUnit } from '../types';
import { findUnit } from './units';

const mostAp = 18;

const isWithin = (value: number, min: number, max: number): boolean => value >= min && value <= max;

/**
 * Finiteness is tested first because the ranges alone would let an infinite `hp` with an infinite
 * `maxHp` pass.
 */
function complaintAbout(unit: CombatUnit): string | null {
  const { id, hp, maxHp, fatigue, maxFatigue, currentAP, combatPos } = unit;
  const values = [hp, maxHp, fatigue, maxFatigue, currentAP, combatPos.q, combatPos.r];
  if (!values.every(Number.isFinite)) return `Unit ${id} contains non-finite combat values`;
  if (!isWithin(hp, 0, maxHp)) return `Unit ${id} has invalid hp: ${hp}/${maxHp}`;
  if (!isWithin(fatigue, 0, maxFatigue)) return `Unit ${id} has invalid fatigue: ${fatigue}/${maxFatigue}`;
  return isWithin(currentAP, 0, mostAp) ? null : `Unit ${id} has invalid AP: ${currentAP}`;
}

/** The first rule of the state that is broken, in plain words; null for a sound battle. */
export function validateCombatState(state: CombatState): string | null {
  const { currentUnitIndex, turnOrder, units } = state;
  // Both bounds count as valid. An empty turn order makes the upper one -1, so even index 0 is
  // refused.
  if (!Number.isInteger(currentUnitIndex) || !isWithin(currentUnitIndex, 0, turnOrder.length - 1)) {
    return `Invalid currentUnitIndex: ${currentUnitIndex}`;
  }
  const missing = turnOrder.find((id) => !findUnit(state, id));
  if (missing !== undefined) return `turnOrder references missing unit: ${missing}`;
  const taken = new Set<string>();
  for (const unit of units) {
    const complaint = complaintAbout(unit);
    if (complaint) return complaint;
    // Units out of play have their numbers checked but hold no hex, so another may stand where one
    // fell.
    if (!isActiveUnit(unit)) continue;
    const key = hexKey(unit.combatPos);
    if (taken.has(key)) return `Multiple active units occupy hex ${key}`;
    taken.add(key);
  }
  return null;
}
