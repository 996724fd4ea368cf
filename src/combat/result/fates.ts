import type { CombatUnit } from '../types';

/** What became of a unit by the end. */

/** Who left the field lives, whatever became of the body. */
export const hasFallen = ({ isDead, hasEscaped }: CombatUnit): boolean => isDead === true && !hasEscaped;

export const isRouted = ({ isDead, hasEscaped, morale }: CombatUnit): boolean =>
  !isDead && (hasEscaped === true || morale === 'FLEEING');
