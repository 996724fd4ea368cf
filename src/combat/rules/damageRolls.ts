import { getWeaponClass, isRangedWeapon } from '../../data/items/labels';
import type { ItemInstance } from '../../data/items/types';
import { type RandomSource, randomIntWithRng } from '../../data/random';
import { readTable, text } from '../../data/table/schema';
import type { CombatUnit, DamageTag } from '../types';
import { getIntactShield } from './hitPerks';

/* What a weapon gives to the damage of one blow, and the kind of wound it leaves. */

type Weapon = Pick<ItemInstance, 'damage' | 'armorPen' | 'armorDmg' | 'twoHanded' | 'combatClass' | 'weaponClass'>;

const bareHanded = { damage: [5, 15], armorPen: 0.3, armorDmg: 0.5 } as const;

export function rollBaseDamage(
  weapon: Weapon | null | undefined,
  random: RandomSource = Math.random,
): { value: number; min: number; max: number } {
  const [min, max] = weapon?.damage ?? bareHanded.damage;
  return { value: randomIntWithRng(min, max, random), min, max };
}

export const getArmorPen = (weapon: Weapon | null | undefined): number => weapon?.armorPen ?? bareHanded.armorPen;
export const getArmorDamage = (weapon: Weapon | null | undefined): number => weapon?.armorDmg ?? bareHanded.armorDmg;

/** A one-handed melee weapon deals more damage without a shield beside it. A net in the other hand doesn't matter. */
export function getsOneHandedNoShieldBonus(unit: Pick<CombatUnit, 'equipment'>): boolean {
  const { mainHand } = unit.equipment;
  return mainHand != null && !mainHand.twoHanded && !isRangedWeapon(mainHand) && !getIntactShield(unit);
}

const tagKey = (sourceType: string, sourceId: string): string => `${sourceType}:${sourceId}`.toUpperCase();

const damageTags: ReadonlyMap<string, DamageTag> = new Map(
  readTable('damage_tags', { sourceType: text(), sourceId: text(), damageTag: text() }).map(
    ({ sourceType, sourceId, damageTag }) => [tagKey(sourceType, sourceId), damageTag.toUpperCase() as DamageTag],
  ),
);

/** The ability's own tag if it has one, else that of the weapon. */
export const getDamageTag = (unit: Pick<CombatUnit, 'equipment'>, abilityId?: string | null): DamageTag =>
  (abilityId ? damageTags.get(tagKey('ABILITY', abilityId)) : undefined) ??
  damageTags.get(tagKey('WEAPON', getWeaponClass(unit.equipment.mainHand) ?? 'unarmed')) ??
  damageTags.get(tagKey('WEAPON', 'default'))!;
