import { combatConstants } from '../../data/combatConstants';
import type { BattleRandom, CombatUnit } from '../types';
import { calculateDamage, type DamageResult } from './calculateDamage';

/** The hasty blow at whoever walks out of a fighter's reach. */
export const rollZocFreeAttackDamage = (attacker: CombatUnit, target: CombatUnit, random?: BattleRandom): DamageResult =>
  calculateDamage(attacker, target, { damageMult: combatConstants.zocFreeAttackDamageMult, rng: random });
