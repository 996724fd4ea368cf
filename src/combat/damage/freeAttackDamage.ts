import { combatConstants } from '../../data/combatConstants';
import type { BattleRandom, CombatUnit } from '../types';
import { calculateDamage, type DamageResult } from './calculateDamage';

/** The weaker blow at a unit that leaves a hex held by an enemy. */
export const rollZocFreeAttackDamage = (attacker: CombatUnit, target: CombatUnit, random?: BattleRandom): DamageResult =>
  calculateDamage(attacker, target, { damageMult: combatConstants.zocFreeAttackDamageMult, rng: random });
