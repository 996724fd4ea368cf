/*
 * Chooses the best gear from the catalogue and turns a member into a showcase fighter with it. The
 * choice is made once, when the module loads, and feeds both the roles here and the stock of the
 * rich band. For each slot, a table row may name the role and single items; what it leaves open
 * comes from the role and the best gear. Items are cloned before they are handed out, so members
 * don't share instances. The full catalogue list and its lookup serve here to resolve the table's
 * ids.
 */
import {
  accessoryTemplates,
  armorTemplates,
  blueprintItems,
  consumableTemplates,
  helmetTemplates,
  materialItems,
  shieldTemplates,
  weaponTemplates,
} from '../data/items/catalogue';
import { emptyEquipment, isRangedWeapon } from '../data/items/labels';
import type { ItemInstance, ItemTemplate } from '../data/items/types';
import { perksById } from '../data/perks';
import { integer, readTable, text } from '../data/table/schema';
import type { Mercenary, Stats } from '../people/types';
import { cloneGmItem } from './partyTools';

/* Twelve people who can show everything: every perk, the best gear, three stars in all. */

export const gmShowcaseGearSlots = readTable('gm_showcase_gear', {
  slotIndex: integer(0, { min: 0 }),
  roleType: text('shield'),
  mainHandId: text(),
  offHandId: text(),
  armorId: text(),
  helmetId: text(),
  bagWeaponId: text(),
  bagShieldId: text(),
});

/** Every kind of item, in the order of the game master's list. */
export const gmCatalogueItems: readonly ItemTemplate[] = [
  ...weaponTemplates,
  ...armorTemplates,
  ...helmetTemplates,
  ...shieldTemplates,
  ...accessoryTemplates,
  ...consumableTemplates,
  ...materialItems,
  ...blueprintItems,
];

/**
 * An item can be found by its own id, its template id or its blueprint id; the first match in list
 * order wins. Without a match the result is undefined, which lets `take` use its fallback.
 */
export const findGmCatalogueItem = (id: string): ItemTemplate | undefined =>
  id === '' ? undefined : gmCatalogueItems.find((item) => [item.id, item.templateId, item.blueprintId].includes(id));

/** Unique items first, then by price. */
export const byRank = (a: ItemTemplate, b: ItemTemplate): number =>
  Number(b.rarity === 'UNIQUE') - Number(a.rarity === 'UNIQUE') || b.value - a.value;
/**
 * Sorts a copy, since the template lists are shared. Equals keep their catalogue order, and an
 * empty list gives undefined.
 */
const best = (items: readonly ItemTemplate[]): ItemTemplate | undefined => items.toSorted(byRank)[0];

/**
 * A weapon that names no range counts as reaching 1.
 */
const reachOf = ({ range = 1 }: ItemTemplate): number => range;

/**
 * Thrown weapons are kept out by their class, because a short range alone would let them in.
 */
const oneHanded = best(
  weaponTemplates.filter((weapon) => !weapon.twoHanded && reachOf(weapon) <= 2 && weapon.weaponClass !== 'throw'),
);
/**
 * Up to 2 here and from 3 for polearms, so a weapon with a whole-number range is a candidate for
 * only one of them.
 */
const twoHanded = best(weaponTemplates.filter((weapon) => weapon.twoHanded && reachOf(weapon) <= 2));
const polearm = best(weaponTemplates.filter((weapon) => weapon.twoHanded && reachOf(weapon) >= 3));

/**
 * A missing kind falls back on the next one, so a small catalogue still arms the roles. An entry
 * stays undefined when its whole chain is empty, and users must allow for that.
 */
export const gmShowcaseBestGear = {
  oneHanded,
  twoHanded: twoHanded ?? oneHanded,
  polearm: polearm ?? twoHanded ?? oneHanded,
  ranged: best(weaponTemplates.filter(isRangedWeapon)) ?? polearm ?? twoHanded,
  shield: best(shieldTemplates),
  armor: best(armorTemplates),
  helmet: best(helmetTemplates),
};

interface Role {
  /**
   * Becomes both the maximum and the present health.
   */
  readonly hp: number;
  /**
   * The maximum fatigue; the member's present fatigue is set to 0.
   */
  readonly fatigue: number;
  readonly stats: Stats;
  /**
   * Goes in the main hand unless the table names another weapon.
   */
  readonly weapon: ItemTemplate | undefined;
}

/**
 * Keyed by the table's roleType. Members of one role get the same `stats` object, so it must be
 * replaced and not changed in place.
 */
const roles: Readonly<Record<string, Role>> = {
  shield: {
    hp: 120,
    fatigue: 135,
    stats: { meleeSkill: 88, rangedSkill: 45, meleeDefense: 32, rangedDefense: 18, resolve: 72, initiative: 95 },
    weapon: gmShowcaseBestGear.oneHanded,
  },
  twoHanded: {
    hp: 105,
    fatigue: 130,
    stats: { meleeSkill: 92, rangedSkill: 40, meleeDefense: 24, rangedDefense: 14, resolve: 68, initiative: 105 },
    weapon: gmShowcaseBestGear.twoHanded,
  },
  polearm: {
    hp: 100,
    fatigue: 125,
    stats: { meleeSkill: 86, rangedSkill: 48, meleeDefense: 18, rangedDefense: 16, resolve: 64, initiative: 110 },
    weapon: gmShowcaseBestGear.polearm,
  },
  ranged: {
    hp: 95,
    fatigue: 120,
    stats: { meleeSkill: 65, rangedSkill: 90, meleeDefense: 12, rangedDefense: 18, resolve: 62, initiative: 118 },
    weapon: gmShowcaseBestGear.ranged,
  },
};

/**
 * Used for slots without a table row. Twelve slots give four shield bearers (0 to 3), four
 * twoHanded (4 to 7), two polearms (8 and 9) and two ranged (10 and 11).
 */
const usualRole = (slot: number): string => (slot < 4 ? 'shield' : slot < 8 ? 'twoHanded' : slot < 10 ? 'polearm' : 'ranged');

const showcaseLevel = 11;

/**
 * `slot` is the position in the band. It selects the table row and becomes the formation index, so
 * it must differ for each member.
 */
export function buildShowcaseMember(member: Mercenary, slot: number): Mercenary {
  const gear = gmShowcaseGearSlots.find(({ slotIndex }) => slotIndex === slot);
  const roleName = gear?.roleType ?? usualRole(slot);
  const { hp, fatigue, stats, weapon } = roles[roleName] ?? roles.shield!;
  const { shield, armor, helmet } = gmShowcaseBestGear;
  const bearsShield = roleName === 'shield';
  // The item named in the table comes first, then the usual one, then null. Each call makes its
  // own clone, so a weapon both in hand and in the bag is two items.
  const take = (id: string | undefined, usual: ItemTemplate | undefined): ItemInstance | null => {
    const item = findGmCatalogueItem(id ?? '') ?? usual;
    return item ? cloneGmItem(item) : null;
  };
  // What isn't listed below, such as name and id, stays the member's own. Armour and helmet fall
  // back on those already worn when nothing is found; the hands are emptied instead.
  return {
    ...member,
    level: showcaseLevel,
    xp: 0,
    hp,
    maxHp: hp,
    fatigue: 0,
    maxFatigue: fatigue,
    morale: 'CONFIDENT',
    stats,
    stars: { meleeSkill: 3, rangedSkill: 3, meleeDefense: 3, rangedDefense: 3, resolve: 3, initiative: 3, hp: 3, fatigue: 3 },
    perks: [...perksById.keys()],
    perkPoints: 0,
    pendingLevelUps: 0,
    pendingLevelUpRolls: [],
    formationIndex: slot,
    // all twelve are to be shown, so they are called back from rest and from strongholds
    unavailableUntilDay: undefined,
    unavailableReason: undefined,
    stationedStrongholdId: undefined,
    equipment: {
      ...emptyEquipment,
      mainHand: take(gear?.mainHandId, weapon),
      offHand: take(gear?.offHandId, bearsShield ? shield : undefined),
      armor: take(gear?.armorId, armor) ?? member.equipment.armor,
      helmet: take(gear?.helmetId, helmet) ?? member.equipment.helmet,
    },
    bag: [
      take(gear?.bagWeaponId, bearsShield ? gmShowcaseBestGear.polearm : gmShowcaseBestGear.oneHanded),
      take('', gmShowcaseBestGear.oneHanded),
      take(gear?.bagShieldId, shield),
      null,
    ],
  };
}
