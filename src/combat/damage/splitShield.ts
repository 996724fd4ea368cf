/*
 * Works out what one blow does to a shield, without changing either unit. The weapon's base value
 * passes through the attacker's mastery and gems, then the target's perk, then a minimum, and is
 * rounded down after each multiplication. The result keeps the steps apart so that a caller can
 * report them.
 */
import { getGemEffect } from '../../crafting/gems';
import { combatConstants } from '../../data/combatConstants';
import { findItemTemplate } from '../../data/items/catalogue';
import { getPerkEffectValue } from '../../data/perks';
import { hasPerk } from '../rules/perkEffects';
import { getWeaponMasteryEffects } from '../rules/weaponMastery';
import type { CombatUnit } from '../types';

/** One blow aimed at the shield alone. */
export interface ShieldSplitResult {
  readonly baseShieldDamage: number;
  /** Durability that the shield really lost. */
  readonly shieldDamageDealt: number;
  readonly axeMasteryDamageBonus: number;
  /**
   * Measured before the minimum and the shield's durability are applied, so it need not account
   * for the damage really dealt.
   */
  readonly shieldExpertDamageReduction: number;
  readonly oldShieldDurability: number;
  readonly newShieldDurability: number;
  readonly shieldDestroyed: boolean;
}

/** Null when there is no intact shield to strike, or no weapon that would damage it. */
export function computeSplitShieldDamage(attacker: CombatUnit, target: CombatUnit): ShieldSplitResult | null {
  const shield = target.equipment.offHand;
  const weapon = attacker.equipment.mainHand;
  if (shield?.type !== 'SHIELD' || shield.durability <= 0 || !weapon) return null;
  // The template is asked only when the item has no value of its own; an own value of 0 stands.
  const base = Math.max(0, Math.floor(weapon.shieldDamage ?? findItemTemplate(weapon)?.shieldDamage ?? 0));
  if (base === 0) return null;

  const mastered = Math.floor(base * (getWeaponMasteryEffects(attacker).splitShieldDamageMult || 1));
  const honed = Math.floor(mastered * (1 + Math.max(0, getGemEffect(attacker, 'shieldDamagePct')) / 100));
  const received = hasPerk(target, 'shield_expert')
    ? Math.floor(honed * getPerkEffectValue('shield_expert', 'splitShieldDamageTakenMult', 1))
    : honed;
  // The minimum comes after the perk, so the perk can't push a blow below it.
  const damage = Math.max(combatConstants.splitShieldMinDamage, received);
  // With 6 durability and 7 damage, 0 is left and 6 is reported as dealt.
  const left = Math.max(0, shield.durability - damage);
  return {
    baseShieldDamage: base,
    shieldDamageDealt: shield.durability - left,
    axeMasteryDamageBonus: mastered - base,
    shieldExpertDamageReduction: honed - received,
    oldShieldDurability: shield.durability,
    newShieldDurability: left,
    shieldDestroyed: left === 0,
  };
}
