/*
 * Works out the class of a weapon and answers from it whether the weapon fights at range, which
 * masteries count for it and which kinds of foe can use it. getWeaponClass feeds these answers, so
 * a combatClass on an item outweighs its weaponClass throughout; only the long-haft check reads
 * weaponKind instead. To match a foe, the weapon is first reduced to a small grip, which then goes
 * to the rule for the AI type.
 */
import { remembered } from '../remember';
import { splitClassList } from '../table/cells';
import type { ItemFacts, WeaponClass } from './types';

type Weapon = Partial<ItemFacts> | null | undefined;

/**
 * An empty string counts as no class, because || passes it over where ?? would keep it.
 */
export const getWeaponClass = (item: Weapon): WeaponClass | undefined => item?.combatClass || item?.weaponClass || undefined;

const rangedClasses: readonly (string | undefined)[] = ['bow', 'crossbow', 'throw'];

export const isRangedWeapon = (item: Weapon): boolean => rangedClasses.includes(getWeaponClass(item));

/** Long-hafted weapons strike from the second rank. */
export const isLonghaftWeapon = (item: Weapon): boolean => item?.weaponKind === 'longhaft';

const masteryClassesOf = remembered((item: Partial<ItemFacts>): readonly WeaponClass[] => {
  const listed = isLonghaftWeapon(item) ? (splitClassList(item.masteryClasses) as WeaponClass[]) : [];
  if (listed.length > 0) return listed;
  // A long-hafted weapon with an empty list falls back to its own class, like other weapons.
  const own = getWeaponClass(item);
  return own ? [own] : [];
});

/** The classes whose mastery counts: several only for a long-hafted weapon, whatever another one's list says. */
export const getWeaponMasteryClasses = (item: Weapon): readonly WeaponClass[] => (item ? masteryClassesOf(item) : []);

interface Grip {
  readonly weaponClass: WeaponClass | undefined;
  readonly oneHanded: boolean;
  readonly reach: number;
}

const among =
  (...classes: WeaponClass[]) =>
  ({ weaponClass }: Grip): boolean =>
    weaponClass !== undefined && classes.includes(weaponClass);

const isShooter = among('bow', 'crossbow');
const isMissile = among('bow', 'crossbow', 'throw');
const isSkirmishBlade = among('dagger', 'sword', 'cleaver');
const isBrutal = among('axe', 'hammer', 'flail', 'cleaver');
const isShieldPartner = among('sword', 'spear', 'axe', 'hammer', 'cleaver', 'mace', 'flail');
const isDrilled = among('sword', 'spear', 'polearm', 'axe', 'hammer', 'cleaver');

const suits: Readonly<Record<string, (grip: Grip) => boolean>> = {
  ARCHER: isShooter,
  // A throwing weapon passes whatever its hands or reach; a one-handed sword passes at reach 1 but
  // not at 2.
  SKIRMISHER: (grip) => grip.weaponClass === 'throw' || (grip.oneHanded && grip.reach <= 1 && isSkirmishBlade(grip)),
  BERSERKER: (grip) => grip.reach <= 1 && isBrutal(grip),
  TANK: (grip) => grip.oneHanded && isShieldPartner(grip),
  ARMY: isDrilled,
  // A weapon without a class passes here at reach 1, since isMissile is false for it.
  BANDIT: (grip) => grip.reach <= 1 && !isMissile(grip),
};

/** Whether a foe of this kind knows what to do with the weapon. */
export const weaponSuitsAiType = (aiType: string | undefined, weapon: Partial<ItemFacts>): boolean =>
  suits[aiType ?? '']?.({
    weaponClass: getWeaponClass(weapon),
    oneHanded: !weapon.twoHanded,
    reach: weapon.range ?? 1,
  }) ?? false;
