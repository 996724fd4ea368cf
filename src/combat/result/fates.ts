import type { CombatUnit } from '../types';

/* What became of a unit by the end. */

/** A unit that escaped is alive, even when it is also marked as dead. */
export const hasFallen = ({ isDead, hasEscaped }: CombatUnit): boolean => isDead === true && !hasEscaped;

export const isRouted = ({ isDead, hasEscaped, morale }: CombatUnit): boolean =>
  !isDead && (hasEscaped === true || morale === 'FLEEING');
