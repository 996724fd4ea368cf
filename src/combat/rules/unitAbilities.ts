/*
 * Builds the list of abilities a unit has at the moment. A unit whose `aiConfig` matches a monster
 * kit gets that kit; any other is served from its weapon or fists, off hand, accessory, perks and
 * bag. Ids are looked up in the ability table, and many weapon attacks are then fitted to the
 * weapon's range and costs. The parts are joined in a fixed order between moving and waiting, and
 * that order also decides which of two abilities with the same id survives.
 */
import { abilitiesById, type Ability, swapWeaponsAbility } from '../../data/abilities';
import { combatActionIcons } from '../../data/actionIcons';
import { combatConstants } from '../../data/combatConstants';
import { getItemNumber, findItemTemplate, isWarBanner } from '../../data/items/catalogue';
import { getWeaponClass } from '../../data/items/labels';
import type { ItemInstance, WeaponClass } from '../../data/items/types';
import { getPerkEffectValue } from '../../data/perks';
import { remembered } from '../../data/remember';
import type { CombatUnit } from '../types';
import { isSelfLoading } from './crossbow';
import { resolveUniqueWeaponId } from './equipmentEffects';
import { isNetted } from './nets';
import { hasPerk } from './perkEffects';

/* What a unit can do, in the order in which the action bar shows it and the computer weighs it. */

interface AbilityOverrides {
  readonly range?: readonly [number, number];
  /**
   * Counts only if the weapon has no `attackApCost` of its own.
   */
  readonly apCost?: number;
  /**
   * Goes before the weapon's `attackFatCost`, the other way round from `apCost`.
   */
  readonly fatCost?: number;
}

/** The ability with the range of this weapon, and with the weapon's own costs where it has any. */
function adjustAbilityForWeapon(weapon: ItemInstance, ability: Ability, overrides: AbilityOverrides = {}): Ability {
  const [nearest, farthest] = overrides.range ?? ability.range;
  const reach = getItemNumber(weapon, 'range');
  // Makes a copy, because the ability in the table is shared by all units. The weapon's reach
  // replaces only the far end of the range and never falls below the near end: a near end of 2
  // with a reach of 1 gives [2, 2].
  return {
    ...ability,
    range: [nearest, reach === undefined ? farthest : Math.max(nearest, reach)],
    apCost: getItemNumber(weapon, 'attackApCost') ?? overrides.apCost ?? ability.apCost,
    fatCost: overrides.fatCost ?? getItemNumber(weapon, 'attackFatCost') ?? ability.fatCost,
  };
}

/** One entry of a kit: an ability for the unit that holds this weapon, or none. */
type KitEntry = (weapon: ItemInstance) => Ability | null | undefined;

/**
 * Takes the ability as the table has it, without the weapon's range or costs.
 */
const plain =
  (id: string): KitEntry =>
  () =>
    abilitiesById.get(id);

const wielded =
  (id: string, overrides?: AbilityOverrides): KitEntry =>
  (weapon) => {
    const ability = abilitiesById.get(id);
    return ability && adjustAbilityForWeapon(weapon, ability, overrides);
  };

/** Keeps the ability's own fatigue cost, whatever the weapon's. */
const heavy = (id: string): KitEntry => wielded(id, { fatCost: abilitiesById.get(id)?.fatCost });

/**
 * A value of exactly 200 isn't enough. The null is dropped when the kit is unpacked.
 */
const swordRiposte: KitEntry = (weapon) =>
  resolveUniqueWeaponId(weapon) === 'w_unique_chunjun' || weapon.value > 200 ? abilitiesById.get('RIPOSTE') : null;

/**
 * The cost is the constant, whatever the weapon says. A crossbow that loads itself has nothing to
 * reload.
 */
const reload: KitEntry = (weapon) => {
  const ability = abilitiesById.get('RELOAD');
  return ability && !isSelfLoading(weapon) ? { ...ability, apCost: combatConstants.crossbowReloadApCost } : null;
};

/**
 * The order within a kit is the order in which the abilities are listed. The type demands an entry
 * for every weapon class, so a new class won't compile without a kit.
 */
const weaponKits: Readonly<Record<WeaponClass, readonly KitEntry[]>> = {
  throw: [wielded('THROW')],
  dagger: [wielded('PUNCTURE'), wielded('SLASH')],
  sword: [wielded('SLASH'), swordRiposte],
  axe: [wielded('CHOP'), wielded('SPLIT_SHIELD')],
  cleaver: [wielded('CLEAVE'), heavy('DECAPITATE')],
  spear: [wielded('THRUST'), plain('SPEARWALL')],
  hammer: [wielded('BASH'), heavy('DESTROY_ARMOR')],
  mace: [wielded('BASH'), heavy('KNOCK_OUT')],
  flail: [wielded('BASH')],
  polearm: [wielded('IMPALE')],
  bow: [wielded('SHOOT'), wielded('AIMED_SHOT')],
  crossbow: [wielded('SHOOT', { apCost: combatConstants.crossbowShootApCost }), reload],
};

const clawsAndTeeth = /[爪牙喙]/;

function kitOf(weapon: ItemInstance): readonly KitEntry[] {
  const weaponClass = getWeaponClass(weapon);
  if (weaponClass && weaponKits[weaponClass]) return weaponKits[weaponClass];
  // Reached only when no class kit applies, so a classed weapon with such a character in its name
  // keeps its class's attacks. BITE stays as the table has it, while SLASH takes the weapon's
  // range and costs.
  return [clawsAndTeeth.test(weapon.name) ? plain('BITE') : wielded('SLASH')];
}

const grantedAbilities = (item: ItemInstance): readonly string[] => {
  // An empty list counts as none, and the template's is used instead.
  const own = item.grantedAbilities ?? [];
  return own.length > 0 ? own : (findItemTemplate(item)?.grantedAbilities ?? []);
};

/**
 * Keeps the order of the ids and silently leaves out those that the table doesn't have.
 */
const known = (ids: readonly string[]): Ability[] => ids.flatMap((id) => abilitiesById.get(id) ?? []);

/**
 * Granted abilities come first and unadjusted. If one has the same id as an attack of the kit, the
 * granted one stays and the one fitted to the weapon is dropped as a double.
 */
const weaponAbilities = (weapon: ItemInstance): Ability[] => [
  ...known(grantedAbilities(weapon)),
  ...(weapon.replaceBaseAbilities ? [] : kitOf(weapon).flatMap((entry) => entry(weapon) ?? [])),
];

/**
 * Only the name and icon change; the id remains SLASH, so code that goes by the id treats a punch
 * as that attack.
 */
const fists = (): Ability[] =>
  known(['SLASH']).map((blow) => ({ ...blow, name: '拳击', icon: combatActionIcons.get('PUNCH') ?? blow.icon }));

function ghostTouch(weapon: ItemInstance | null): Ability[] {
  // The override sets both ends to 1, but a weapon with a reach of its own still moves the far
  // end: a reach of 2 gives [1, 2].
  return known(['SLASH']).map((blow) => ({
    ...(weapon ? adjustAbilityForWeapon(weapon, blow, { range: [1, 1] }) : blow),
    name: weapon?.name || '幽触',
  }));
}

/** Monsters have only these abilities. The first entry found in the unit's `aiConfig` counts. */
const monsterKits: readonly (readonly [aiConfig: string, kit: (weapon: ItemInstance | null) => readonly Ability[]])[] = [
  ['BOSS_SHANKUI', (weapon) => known(['GRAB_SLAM', 'ROCK_THROW', ...(weapon?.grantedAbilities ?? [])])],
  ['BOSS_TAOYAN', () => known(['BITE'])],
  ['BOSS_QIONGQI', () => known(['BITE', 'QIONGQI_POUNCE'])],
  ['BOSS_NINE_TAIL', () => known(['BITE', 'QINGQIU_CHARM', 'QINGQIU_HEX'])],
  ['QINGQIU_CHARMER', () => known(['BITE', 'QINGQIU_CHARM'])],
  ['GHOST_WAILER', (weapon) => [...ghostTouch(weapon), ...known(['GHOST_HOWL'])]],
];

const isIntact = (item: ItemInstance): boolean => item.durability > 0;

function netThrow(unit: CombatUnit): Ability[] {
  const bonus = hasPerk(unit, 'bg_hunt_net') ? getPerkEffectValue('bg_hunt_net', 'rangeBonus') : 0;
  // The near end is set to 1, and the perk's bonus lengthens only the far end.
  return known(['BG_THROW_NET']).map((ability) => ({ ...ability, range: [1, ability.range[1] + bonus] }));
}

function offHandAbilities(unit: CombatUnit): Ability[] {
  const { mainHand, offHand } = unit.equipment;
  if (!offHand || !isIntact(offHand)) return [];
  // A shield doesn't ask what the main hand holds. A net needs a main hand that is empty or holds
  // a one-handed weapon.
  if (offHand.type === 'SHIELD') return known(['SHIELDWALL', ...grantedAbilities(offHand)]);
  return offHand.type === 'NET' && !mainHand?.twoHanded ? netThrow(unit) : [];
}

/**
 * The optional third entry is a further condition on the unit; without it the perk alone is
 * enough.
 */
const perkSkills: readonly (readonly [perkId: string, abilityId: string, isOpen?: (unit: CombatUnit) => boolean])[] = [
  ['recover', 'RECOVER_SKILL'],
  ['adrenaline', 'ADRENALINE_SKILL'],
  ['rotation', 'ROTATION_SKILL'],
  ['footwork', 'FOOTWORK_SKILL'],
  // The war banner brings a rallying ability of its own.
  ['rally', 'RALLY_SKILL', (unit) => !isWarBanner(unit.equipment.mainHand)],
  ['taunt', 'TAUNT_SKILL'],
  ['indomitable', 'INDOMITABLE_SKILL'],
  ['bg_command_order', 'BG_COMMAND_ORDER'],
  ['bg_craft_field', 'BG_FIELD_REPAIR'],
  ['bg_medic_field', 'BG_FIELD_MEDIC'],
  ['bg_study_practice', 'BG_STUDY', (unit) => !unit.backgroundStudyUsed && !unit.backgroundBorrowedPerkId],
];

const perkAbilities = (unit: CombatUnit): Ability[] =>
  known(
    perkSkills
      .filter(([perkId]) => hasPerk(unit, perkId) || unit.backgroundBorrowedPerkId === perkId)
      .filter(([, , isOpen]) => !isOpen || isOpen(unit))
      .map(([, abilityId]) => abilityId),
  );

/**
 * A type without an entry, such as armour, can't be swapped in from the bag.
 */
const handFor: Readonly<Partial<Record<ItemInstance['type'], string>>> = { WEAPON: '主手', SHIELD: '副手', NET: '副手' };

/** One for each piece in the bag that a hand can take. */
const swaps = ({ bag }: CombatUnit): Ability[] =>
  bag.flatMap((item, place) => {
    const hand = item && handFor[item.type];
    if (!hand) return [];
    const description = `切换背包第${place + 1}格的「${item.name}」到${hand}。拥有“利手”专精时每回合首次切换免费。`;
    return [{ ...swapWeaponsAbility, id: `SWAP_WEAPONS_${place}`, name: '切换', description }];
  });

function humanAbilities(unit: CombatUnit): Ability[] {
  const { mainHand, accessory } = unit.equipment;
  // Weapon abilities stand first, so when an accessory grants the same id, the weapon's version is
  // kept.
  return [
    ...(mainHand ? weaponAbilities(mainHand) : fists()),
    ...offHandAbilities(unit),
    ...known(unit.preparedMeal ? ['BG_BANDAGE', 'BG_USE_MEAL', 'BG_FREE_ALLY'] : ['BG_BANDAGE', 'BG_FREE_ALLY']),
    ...(accessory ? known(grantedAbilities(accessory)) : []),
    ...perkAbilities(unit),
    ...swaps(unit),
  ];
}

export const getUnitAbilities = remembered((unit: CombatUnit): readonly Ability[] => {
  // The order of `monsterKits` decides, not that of `aiConfig`: a unit with both QINGQIU_CHARMER
  // and BOSS_NINE_TAIL gets the latter's kit. Units without a match, even enemies, go the human
  // way.
  const monsterKit = monsterKits.find(([aiConfig]) => unit.aiConfig?.includes(aiConfig))?.[1];
  const abilities = [
    ...known(isNetted(unit) ? ['MOVE', 'BG_ESCAPE_NET'] : ['MOVE']),
    ...(monsterKit ? monsterKit(unit.equipment.mainHand) : humanAbilities(unit)),
    ...known(['WAIT']),
  ];
  // An ability that two pieces of gear grant is listed once, as the first of them gives it.
  return abilities.filter((ability, place) => abilities.findIndex(({ id }) => id === ability.id) === place);
});
