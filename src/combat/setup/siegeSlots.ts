/*
 * Reads the starting positions of siege maps once, when the module loads, drops rows without a
 * role and sorts the rest by slotIndex. Lookups filter that shared list by layout and role, so
 * their results come in index order.
 */
import { choice, flag, number, readTable, text, type RecordOf } from '../../data/table/schema';
import type { Hex } from '../types';

const roles = ['ARCHER', 'MELEE', 'INTERIOR', 'COMMANDER', 'PLAYER', 'ALLY', 'RAM', 'ENGINEER'] as const;
export type SiegeSlotRole = (typeof roles)[number];

const slotSchema = {
  layoutId: text(),
  role: choice<SiegeSlotRole | ''>(roles, ''),
  slotIndex: number(),
  q: number(),
  r: number(),
  /** The unit in this slot waits inside until the gate is destroyed. */
  reserveUntilGateBreached: flag(),
};

/** A starting position on a siege map. */
export type SiegeDeploymentSlot = RecordOf<typeof slotSchema>;

export const siegeDeploymentSlots: readonly SiegeDeploymentSlot[] = readTable('siege_deployment_slots', slotSchema, ['layoutId'])
  .filter(({ role }) => role !== '')
  .sort((a, b) => a.slotIndex - b.slotIndex);

export const siegeSlotsOf = (layoutId: string, role: SiegeSlotRole): readonly SiegeDeploymentSlot[] =>
  siegeDeploymentSlots.filter((slot) => slot.layoutId === layoutId && slot.role === role);

/**
 * Compares the stored slotIndex, not the place in the list, so a gap in the numbers gives
 * undefined.
 */
export const findSiegeSlot = (layoutId: string, role: SiegeSlotRole, index: number): SiegeDeploymentSlot | undefined =>
  siegeSlotsOf(layoutId, role).find(({ slotIndex }) => slotIndex === index);

/**
 * Leaves the slot's other columns behind, so that they don't end up in a combatPos.
 */
export const slotHex = ({ q, r }: Hex): Hex => ({ q, r });
