import {
  getUniqueWeaponSkill,
  type NamedItem,
  resolveUniqueWeaponId,
  type UniqueWeaponSkill,
} from '../../data/items/uniqueWeapons';
import { isWarBanner } from '../../data/items/catalogue';
import { equipmentSlotKeys, isRangedWeapon } from '../../data/items/labels';
import type { Equipment, ItemAffix, ItemFacts, ItemInstance } from '../../data/items/types';
import { remembered } from '../../data/remember';
import { choice, flag, integer, list, number, readTable, text } from '../../data/table/schema';
import type { CombatUnit, HitLocation } from '../types';

export { getUniqueWeaponSkill, resolveUniqueWeaponId, type UniqueWeaponSkill };

/* What gear gives beyond its own numbers: affixes, accessories and the named effects of unique pieces. */

export interface Equipped {
  readonly equipment: Equipment;
}

const affixFields = {
  crit_rate: 'critRatePct',
  crit_dmg: 'critDamagePct',
  attack_speed: 'attackSpeedPct',
  armor_pen: 'armorPenFlat',
  hp_bonus: 'hpBonusPct',
  parry_bonus: 'parryBonusPct',
  move_speed: 'moveCostFlat',
  init_bonus: 'initBonusFlat',
  fatigue_resist: 'fatigueResistPct',
  morale_bonus: 'moraleBonusFlat',
  xp_bonus: 'xpBonusPct',
  gold_bonus: 'goldBonusPct',
} as const;

type AffixField = (typeof affixFields)[keyof typeof affixFields];
export type AffixTotals = Readonly<Record<AffixField, number>>;

const fieldByAffixId: ReadonlyMap<string, AffixField> = new Map(Object.entries(affixFields));
const noAffixes = Object.fromEntries(Object.values(affixFields).map((field) => [field, 0])) as AffixTotals;

const getItemAffixes = (item: ItemInstance | null | undefined): readonly ItemAffix[] =>
  item ? [...(item.mainAffix ? [item.mainAffix] : []), ...(item.affixes ?? [])] : [];

function sumAffixTotals(items: readonly (ItemInstance | null | undefined)[]): AffixTotals {
  const affixes = items.flatMap(getItemAffixes);
  if (affixes.length === 0) return noAffixes;
  const totals: Record<AffixField, number> = { ...noAffixes };
  for (const { id, value } of affixes) {
    const field = fieldByAffixId.get(id);
    if (field) totals[field] += value;
  }
  return totals;
}

const totalsOfEquipment = remembered((equipment: Equipment) => sumAffixTotals(equipmentSlotKeys.map((slot) => equipment[slot])));

/** Worn gear only; the bag doesn't count. */
export const getUnitAffixTotals = ({ equipment }: Equipped): AffixTotals => totalsOfEquipment(equipment);

export const formatAffixValue = ({ value, valueType }: Pick<ItemAffix, 'value' | 'valueType'>): string =>
  `${value >= 0 ? '+' : ''}${value}${valueType === 'percent' ? '%' : ''}`;

interface GoldFinder extends Equipped {
  readonly id: string;
}

/** The fallen count too. A member's gear is read from the roster, where it is as it was before the battle. */
export function getPartyGoldBonusPct(playerUnits: readonly GoldFinder[], roster: readonly GoldFinder[]): number {
  const members = new Map(roster.map((member) => [member.id, member]));
  return playerUnits.reduce((sum, unit) => sum + getUnitAffixTotals(members.get(unit.id) ?? unit).goldBonusPct, 0);
}

const getAccessoryEffectValue = ({ equipment: { accessory } }: Equipped, effectType: string, fallback: number): number =>
  (accessory?.accessoryEffectType === effectType ? accessory.accessoryEffectValue : undefined) ?? fallback;

export const lineOfFireBlockChanceMultiplier = (unit: Equipped): number =>
  Math.max(0, getAccessoryEffectValue(unit, 'LINE_OF_FIRE_BLOCK_CHANCE_MULT', 1));

export const isTwoHandedMelee = (weapon: Partial<ItemFacts> | null | undefined): boolean =>
  weapon?.twoHanded === true && !isRangedWeapon(weapon);

export const hasTwoHandedMeleeWeapon = ({ equipment }: Equipped): boolean => isTwoHandedMelee(equipment.mainHand);

export const twoHandedDamageTakenMultiplier = (unit: Equipped): number =>
  hasTwoHandedMeleeWeapon(unit) ? Math.max(0, getAccessoryEffectValue(unit, 'TWO_HANDED_HP_DAMAGE_TAKEN_MULT', 1)) : 1;

export type UniqueEquipmentEffect = (typeof uniqueEquipmentEffects)[number];

const uniqueEquipmentEffects = readTable(
  'unique_equipment_effects',
  {
    equipmentId: text(),
    effectId: text(),
    name: text(),
    type: choice<UniqueWeaponSkill['type']>(['active', 'passive'], 'passive'),
    description: text(),
    temporaryInjuryImmuneLocations: list(),
    spearwallPersistsOnMiss: flag(),
    shieldBlockStatusName: text(),
    shieldBlockDamageMultiplier: number(1, { min: 0, max: 1 }),
    shieldBlockDurationTurns: integer(0, { min: 0 }),
  },
  ['equipmentId', 'effectId', 'name'],
);

/** An owned copy has the piece's id inside its own: "s_unique_xuanwu-loot-…". */
const effectsOfIds = (ids: readonly (string | undefined)[]): UniqueEquipmentEffect[] =>
  uniqueEquipmentEffects.filter(({ equipmentId }) => ids.some((id) => id?.includes(equipmentId)));

const effectsOfItem = remembered((item: NamedItem) => effectsOfIds([item.templateId, item.id]));

function getUniqueEquipmentEffects(item: NamedItem | string | null | undefined): readonly UniqueEquipmentEffect[] {
  if (!item) return [];
  return typeof item === 'string' ? effectsOfIds([item]) : effectsOfItem(item);
}

export const getUniqueItemEffect = (item: NamedItem): UniqueEquipmentEffect | UniqueWeaponSkill | null =>
  getUniqueEquipmentEffects(item)[0] ?? getUniqueWeaponSkill(item);

const findEffect = (item: ItemInstance | null, fits: (effect: UniqueEquipmentEffect) => boolean): UniqueEquipmentEffect | null =>
  getUniqueEquipmentEffects(item).find(fits) ?? null;

/** The banner's aura works only while the banner is in the main hand. */
export function bannerFlagsOf({ mainHand }: Equipment): Pick<CombatUnit, 'isBannerman' | 'bannerAuraActive'> {
  const isBannerman = isWarBanner(mainHand);
  return { isBannerman, bannerAuraActive: isBannerman };
}

export const getInjuryImmunityEffect = ({ equipment }: Equipped, location: HitLocation): UniqueEquipmentEffect | null =>
  findEffect(equipment.helmet, (effect) => effect.temporaryInjuryImmuneLocations.includes(location));

export const getSpearwallPersistEffect = ({ equipment }: Equipped): UniqueEquipmentEffect | null =>
  findEffect(equipment.mainHand, (effect) => effect.spearwallPersistsOnMiss);

export const getShieldBlockEffect = ({ equipment }: Equipped): UniqueEquipmentEffect | null =>
  findEffect(
    equipment.offHand,
    (effect) =>
      effect.shieldBlockStatusName !== '' && effect.shieldBlockDamageMultiplier < 1 && effect.shieldBlockDurationTurns > 0,
  );
