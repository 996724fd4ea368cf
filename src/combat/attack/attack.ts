import type { Ability } from '../../data/abilities';
import type { Battle } from '../engine/battle';
import { weaponNameOf } from '../engine/texts';
import { unitFootprintDistance } from '../rules/footprint';
import type { CombatUnit, Hex } from '../types';

/** What differs between the blows of the player's people and the computer's. */
export interface AttackPolicy {
  /** Begins the labels under which the attack draws its dice. */
  readonly label: 'player' | 'ai';
  readonly color: string;
  /** Whether special effects of weapons count, such as splash damage, hooks and split shields: only for the player's units. */
  readonly hasTricks: boolean;
}

export const playerAttack: AttackPolicy = { label: 'player', color: '#3b82f6', hasTricks: true };
export const aiAttack: AttackPolicy = { label: 'ai', color: '#ef4444', hasTricks: false };

/** One attack under way. Both units are as the command found them. */
export interface Attack {
  readonly battle: Battle;
  readonly attacker: CombatUnit;
  readonly target: CombatUnit;
  readonly ability: Ability;
  readonly policy: AttackPolicy;
  readonly distance: number;
  readonly weaponName: string;
  /** Where the target is to be dragged or thrown. */
  readonly landing: Hex | null;
}

export const beginAttack = (
  battle: Battle,
  attacker: CombatUnit,
  target: CombatUnit,
  ability: Ability,
  policy: AttackPolicy,
  landing: Hex | null,
): Attack => ({
  battle,
  attacker,
  target,
  ability,
  policy,
  distance: unitFootprintDistance(attacker, target),
  weaponName: weaponNameOf(attacker),
  landing,
});
