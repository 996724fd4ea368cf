/*
 * Draws the first gear of a new person and turns it into items worn or carried. The work has two
 * stages: the roll picks templates with the caller's generator, then the second stage makes
 * instances and gives them sockets with a generator seeded from the person's id. The gear quality
 * of the background sets both the value range and the chance of armor and helmet. Hunters on the
 * player's side also get a net, and a backup weapon if their main weapon needs both hands.
 */
import { instanceFromTemplate } from '../crafting/itemInstances';
import { assignSockets } from '../crafting/sockets';
import type { Background, BackgroundSource } from '../data/backgrounds';
import { getMercenaryGenerationRule as rule } from '../data/generationRules';
import {
  armorTemplates,
  helmetTemplates,
  isCommonGear,
  netTemplates,
  starterArmorPool,
  weaponTemplates,
} from '../data/items/catalogue';
import { emptyBag } from '../data/items/labels';
import type { Equipment, ItemInstance, ItemTemplate } from '../data/items/types';
import { getBackgroundPerkGroups } from '../data/perks';
import { pickWeighted, pickWithRng, stringSeededRandom, type RandomSource } from '../data/random';
import type { Mercenary } from './types';

/* The gear of a newly generated person. */

type GearType = 'WEAPON' | 'ARMOR' | 'HELMET';

interface StartingGear {
  readonly weapon: ItemTemplate | null;
  readonly armor: ItemTemplate | null;
  readonly helmet: ItemTemplate | null;
  readonly net: ItemTemplate | null;
  /** One-handed, for a hunter whose main weapon leaves no hand free for the net. */
  readonly backupWeapon: ItemTemplate | null;
}

/**
 * The order of the draws is weapon, armor, helmet. With a seeded generator, changing it changes
 * the gear that comes out.
 */
export function rollStartingGear(
  background: Background,
  source: BackgroundSource,
  forcedWeaponId: string | undefined,
  rng: RandomSource,
): StartingGear {
  const { gearQuality } = background;
  // A forced weapon takes nothing from the generator. If its id is unknown that is an error, while
  // a normal pick that finds nothing just leaves the person unarmed.
  const weapon = forcedWeaponId ? findWeapon(forcedWeaponId) : pickStartingGear('WEAPON', gearQuality, rng);
  if (!weapon && forcedWeaponId) throw new Error(`Unknown forced starting weapon '${forcedWeaponId}'.`);
  // For quality 1 and armor the rule is named gear_quality_1_armor_chance.
  const chanceOf = (piece: string): number => rule(`gear_quality_${gearQuality}_${piece}_chance`);
  // The chance is drawn even when no armor follows; the draw for the piece itself comes after a
  // success.
  const armor = rng() < chanceOf('armor') ? pickStartingGear('ARMOR', gearQuality, rng) : null;
  const helmet = rng() < chanceOf('helmet') ? pickStartingGear('HELMET', gearQuality, rng) : null;
  const net = source === 'PLAYER' && isHunter(background) ? (netTemplates[0] ?? null) : null;
  const backupWeapon = net && weapon?.twoHanded ? findWeapon(net.startingBackupWeaponId) : null;
  return { weapon, armor, helmet, net, backupWeapon };
}

/** Hunters bring a net, whatever else they carry. */
const isHunter = ({ id }: Background): boolean =>
  getBackgroundPerkGroups({ backgroundId: id })?.primary.basePerkId === 'bg_hunt_net';

const findWeapon = (id: string | undefined): ItemTemplate | null => weaponTemplates.find((weapon) => weapon.id === id) ?? null;

const templatesOf: Readonly<Record<GearType, readonly ItemTemplate[]>> = {
  WEAPON: weaponTemplates,
  ARMOR: armorTemplates,
  HELMET: helmetTemplates,
};

/**
 * Filled on first use and kept as long as the module lives, one entry for each pair of quality and
 * gear type.
 */
const gearChoices = new Map<string, readonly ItemTemplate[]>();

/** The common pieces whose value suits a background of this gear quality, 0 to 2. */
function startingGearChoices(type: GearType, quality: number): readonly ItemTemplate[] {
  const prefix = `gear_quality_${quality}_${type.toLowerCase()}`;
  const known = gearChoices.get(prefix);
  if (known) return known;
  const min = rule(`${prefix}_min`);
  // A maximum below the minimum is raised to it, so the range still admits pieces of exactly that
  // value.
  const max = Math.max(min, rule(`${prefix}_max`));
  const choices = templatesOf[type].filter((item) => isCommonGear(item) && item.value >= min && item.value <= max);
  gearChoices.set(prefix, choices);
  return choices;
}

/**
 * When no common piece lies in the value range, armor and helmets come from the weighted starter
 * pool. Weapons fall back to common ones below a value cap, and null is left if there are none.
 */
function pickStartingGear(type: GearType, quality: number, rng: RandomSource): ItemTemplate | null {
  const choices = startingGearChoices(type, quality);
  if (choices.length > 0) return pickWithRng(choices, rng) ?? null;
  if (type !== 'WEAPON') return pickWeighted(starterArmorPool[type], ({ weight }) => weight, rng)?.item ?? null;
  const plain = weaponTemplates.filter((item) => isCommonGear(item) && item.value < rule('starter_weapon_max_value_exclusive'));
  return plain.length > 0 ? pickWithRng(plain, rng)! : null;
}

/** Sockets have a generator of their own, so that they never move the draws that follow. */
export function putOn(id: string, gear: StartingGear): Pick<Mercenary, 'equipment' | 'bag'> {
  // The same id gives the same sequence, and the pieces share it. The net is made first, then
  // weapon, armor, helmet and last the backup, so a new order here would deal out other sockets.
  const socketRandom = stringSeededRandom(`recruit|${id}`);
  const make = (template: ItemTemplate, itemId: string): ItemInstance =>
    assignSockets(instanceFromTemplate(template, itemId), 'DROPPED', socketRandom);
  // Worn pieces use the template's id as their item id, whereas a carried net of m1 is called
  // m1-starting-net.
  const wear = (template: ItemTemplate | null): ItemInstance | null => template && make(template, template.id);
  const carry = (template: ItemTemplate | null, what: string): ItemInstance | null =>
    template && make(template, `${id}-starting-${what}`);
  const net = carry(gear.net, 'net');
  // Having no weapon counts as a free hand too.
  const hasFreeHand = gear.weapon?.twoHanded !== true;
  const equipment: Equipment = {
    mainHand: wear(gear.weapon),
    offHand: hasFreeHand ? net : null,
    armor: wear(gear.armor),
    helmet: wear(gear.helmet),
    ammo: null,
    accessory: null,
  };
  // With a two-handed weapon the net goes into the first bag place and the backup into the second.
  // Either place stays null when there is no such piece.
  return { equipment, bag: hasFreeHand ? emptyBag : [net, carry(gear.backupWeapon, 'backup'), null, null] };
}
