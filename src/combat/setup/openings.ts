import { clamp } from '../../data/numbers';
import { cell, integer, number, optionalNumber, readTable, text, type RecordOf } from '../../data/table/schema';
import { toNumberOr } from '../../data/table/cells';
import { compareTexts } from '../../data/texts';
import { isActiveUnit } from '../rules/footprint';
import { hexDistance } from '../rules/hex';
import type { CombatUnit, Team } from '../types';

/* Openings in the middle of a fight: positions, wounds, fatigue and turn order of the units. */

const whole = cell((raw) => Math.trunc(toNumberOr(raw, 0)) + 0);

const slotSchema = {
  openingMode: text(),
  team: text(),
  slotIndex: integer(0, { min: 0 }),
  q: whole,
  r: whole,
  /** The share of his hit points that somebody has lost already. */
  damageRatio: number(0, { min: 0, max: 0.95 }),
  fatigueAdd: integer(0, { min: 0 }),
  /** The lower, the earlier. */
  turnOrderPriority: optionalNumber(),
};

export type GmOpeningSlot = RecordOf<typeof slotSchema>;

const byModeTeamAndIndex = (a: GmOpeningSlot, b: GmOpeningSlot): number =>
  compareTexts(a.openingMode, b.openingMode) || compareTexts(a.team, b.team) || a.slotIndex - b.slotIndex;

export const gmOpeningSlots: readonly GmOpeningSlot[] = readTable('gm_opening_slots', slotSchema, ['openingMode', 'team'])
  .filter(({ team }) => team === 'PLAYER' || team === 'ENEMY')
  .sort(byModeTeamAndIndex);

/** The mode's name as the table writes it, or null when no opening is called so. */
export function findOpeningMode(name = ''): string | null {
  const mode = name.trim().toUpperCase();
  return gmOpeningSlots.some(({ openingMode }) => openingMode === mode) ? mode : null;
}

/** The n-th unit of a side takes its n-th slot. By unit id, without the units that have none. */
function openingSlotsOf(units: readonly CombatUnit[], mode: string): ReadonlyMap<string, GmOpeningSlot> {
  const counted: Record<Team, number> = { PLAYER: 0, ENEMY: 0 };
  return new Map(
    units.flatMap(({ id, team }) => {
      const index = counted[team]++;
      const slot = gmOpeningSlots.findLast((row) => row.openingMode === mode && row.team === team && row.slotIndex === index);
      return slot ? [[id, slot]] : [];
    }),
  );
}

/** With this share of damage or more, a unit of the player starts out wavering. */
const shakenFromDamageRatio = 0.24;

function placeInOpening(unit: CombatUnit, { q, r, damageRatio, fatigueAdd }: GmOpeningSlot): CombatUnit {
  const isShaken = unit.team === 'PLAYER' && damageRatio >= shakenFromDamageRatio;
  return {
    ...unit,
    combatPos: { q, r },
    hp: Math.max(1, Math.floor(unit.maxHp * (1 - damageRatio))),
    fatigue: clamp(unit.fatigue + fatigueAdd, 0, unit.maxFatigue),
    morale: isShaken ? 'WAVERING' : unit.morale,
  };
}

export function applyOpeningMode(units: readonly CombatUnit[], mode: string): CombatUnit[] {
  const slots = openingSlotsOf(units, mode);
  return units.map((unit) => {
    const slot = slots.get(unit.id);
    return slot ? placeInOpening(unit, slot) : unit;
  });
}

const hasAdjacentOpponent = (unit: CombatUnit, units: readonly CombatUnit[]): boolean =>
  units.some((other) => other.team !== unit.team && isActiveUnit(other) && hexDistance(unit.combatPos, other.combatPos) === 1);

/** The opening's own order. If it has none, an enemy who stands beside one of the band begins. */
export function orderOpening(order: readonly string[], units: readonly CombatUnit[], mode: string): readonly string[] {
  const slots = openingSlotsOf(units, mode);
  const placeOf = (id: string) => slots.get(id)?.turnOrderPriority ?? Infinity;
  if (order.some((id) => placeOf(id) < Infinity)) {
    // Both may be Infinity, whose difference is NaN.
    return [...order].sort((a, b) => (placeOf(a) === placeOf(b) ? 0 : placeOf(a) - placeOf(b)));
  }
  const first = units.find((unit) => unit.team === 'ENEMY' && hasAdjacentOpponent(unit, units));
  return first ? [first.id, ...order.filter((id) => id !== first.id)] : order;
}
