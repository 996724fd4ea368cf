import { instanceFromTemplate } from '../crafting/itemInstances';
import { assignSockets } from '../crafting/sockets';
import { getBackgroundsBySource, type Background, type BackgroundSource } from '../data/backgrounds';
import { getMercenaryGenerationRule as rule } from '../data/generationRules';
import {
  armorTemplates,
  helmetTemplates,
  isPlayerObtainable,
  isWarBanner,
  netTemplates,
  starterArmorPool,
  weaponTemplates,
} from '../data/items/catalogue';
import type { Equipment, ItemInstance, ItemTemplate } from '../data/items/types';
import { randomPersonName, type LegendaryRecruit } from '../data/names';
import { bodyBasePartPool, bodyPartPool, hairPartPool, headNeckPartPool, type PawnPart } from '../data/pawnParts';
import { getBackgroundPerkGroups } from '../data/perks';
import {
  hashStringFnv1a,
  pickWeighted,
  pickWithRng,
  randomIntWithRng,
  stringSeededRandom,
  type RandomSource,
} from '../data/random';
import type { Range } from '../data/table/cells';
import { negativeTraits, positiveTraits, sumTraitModifiers, type Trait } from '../data/traits';
import { middle, personStats, type StatNames } from './mercenary';
import { backgroundPerkVersion } from './perkMigration';
import { pickRecruitBackground, type RecruitContext } from './recruits';
import type { Appearance, Mercenary, RollKey, ValuationKey } from './types';
import { computeHireCost } from './wages';

/** What is settled about a new person. Everything else is drawn from `rng`, in a fixed order: same seed, same person. */
export interface PersonWishes {
  readonly name?: string;
  readonly backgroundId?: string;
  readonly backgroundSource?: BackgroundSource;
  /** Only for the player's side; ids that don't exist are passed over. */
  readonly allowedBackgroundIds?: readonly string[];
  readonly recruitContext?: RecruitContext;
  /** An empty list means: none. */
  readonly traits?: readonly string[];
  readonly stars?: Mercenary['stars'];
  readonly forcedStartingWeaponId?: string;
  readonly formationIndex?: number | null;

  /** Makes a legend of the person. */
  readonly story?: string;
  readonly legendaryHeroId?: string;

  readonly fixedHp?: number;
  readonly fixedResolve?: number;
  readonly fatigueBonus?: number;
  readonly meleeDefenseBonus?: number;
  readonly rangedDefenseBonus?: number;

  readonly rng?: RandomSource;
}

export function generateMercenary(id: string, wishes: PersonWishes = {}): Mercenary {
  const { backgroundSource: source = 'PLAYER', rng = Math.random, story } = wishes;
  const background = chooseBackground(source, wishes, rng);
  const name = wishes.name || randomPersonName(rng);
  const traits = wishes.traits ?? rollTraits(background, rng);
  const { maxHp, maxFatigue, ...stats } = rollStats(background, traits, source, wishes, rng);
  const stars = wishes.stars ?? rollStars(background, rng);
  const gear = rollGear(background, wishes.forcedStartingWeaponId, rng);
  const hunting = source === 'PLAYER' ? huntingGear(id, background, gear.weapon) : noHuntingGear;
  const price = computeHireCost(background.salaryMult, traits, [...Object.values(gear), hunting.net, hunting.backup], rng);
  const appearance = rollAppearance(id, rng);

  return {
    id,
    name,
    backgroundId: background.id,
    background: background.name,
    backgroundStory: story || background.desc,
    appearance,
    ...(story ? { isLegendary: true, legendaryHeroId: wishes.legendaryHeroId } : {}),
    level: 1,
    xp: 0,
    hp: maxHp,
    maxHp,
    fatigue: 0,
    maxFatigue,
    morale: 'STEADY',
    stats,
    stars,
    traits,
    perks: [],
    perkPoints: 0,
    ...(source === 'PLAYER' ? { paidPerkIds: [], backgroundPerkVersion } : {}),
    pendingLevelUps: 0,
    pendingLevelUpRolls: [],
    levelUpAllocations: [],
    temporaryInjuries: [],
    ...outfit(id, gear, hunting),
    ...price,
    formationIndex: wishes.formationIndex ?? null,
  };
}

export const generateLegendaryRecruit = (id: string, legend: LegendaryRecruit, rng?: RandomSource): Mercenary =>
  generateMercenary(id, {
    ...legend,
    backgroundId: legend.bgKey,
    legendaryHeroId: legend.id,
    forcedStartingWeaponId: legend.startingWeaponId,
    rng,
  });

function chooseBackground(source: BackgroundSource, wishes: PersonWishes, rng: RandomSource): Background {
  const backgrounds = getBackgroundsBySource(source);
  const given = backgrounds.get(wishes.backgroundId ?? '');
  if (given) return given;
  if (source === 'ENEMY') return pickWithRng([...backgrounds.values()], rng)!;
  const allowed = (wishes.allowedBackgroundIds ?? []).filter((id) => backgrounds.has(id));
  const candidateIds = allowed.length > 0 ? allowed : backgrounds.keys();
  return backgrounds.get(pickRecruitBackground(backgrounds, candidateIds, rng, wishes.recruitContext))!;
}

const traitWeights = { preferred: rule('preferred_trait_weight'), other: rule('default_trait_weight') };

/** One to three traits, those that suit the background more often. */
export function rollTraits({ preferredTraits }: Background, rng: RandomSource): string[] {
  const picked: string[] = [];
  const weightOf = ({ id }: Trait): number => (preferredTraits.includes(id) ? traitWeights.preferred : traitWeights.other);
  const pickFrom = (pool: readonly Trait[]): void => {
    const trait = pickWeighted(
      pool.filter(({ id }) => !picked.includes(id)),
      weightOf,
      rng,
    );
    if (trait) picked.push(trait.id);
  };
  if (rng() < rule('trait_first_positive_chance')) pickFrom(positiveTraits);
  if (rng() < rule('trait_second_positive_chance')) pickFrom(positiveTraits);
  if (rng() < rule('trait_negative_chance')) pickFrom(negativeTraits);
  if (picked.length === 0) pickFrom([...positiveTraits, ...negativeTraits]);
  return picked;
}

const readBaseRanges = (prefix: string): ReadonlyMap<ValuationKey, Range> =>
  new Map(personStats.map(({ stat, rule: name }) => [stat, [rule(`${prefix}${name}_min`), rule(`${prefix}${name}_max`)]]));

/** What everybody of a side is born with, before background and traits. */
const baseRanges = { PLAYER: readBaseRanges(''), ENEMY: readBaseRanges('enemy_') };

const rollRange = ([low, high]: Range, rng: RandomSource): number => randomIntWithRng(low, high, rng);

function rollStats(
  background: Background,
  traits: readonly string[],
  source: BackgroundSource,
  wishes: PersonWishes,
  rng: RandomSource,
): Record<ValuationKey, number> {
  const modifiers = sumTraitModifiers(traits);
  const fixed: Partial<Record<ValuationKey, number>> = { maxHp: wishes.fixedHp, resolve: wishes.fixedResolve };
  const bonuses: Partial<Record<ValuationKey, number>> = {
    maxFatigue: wishes.fatigueBonus,
    meleeDefense: wishes.meleeDefenseBonus,
    rangedDefense: wishes.rangedDefenseBonus,
  };
  const roll = ({ stat, modifier }: StatNames): number => {
    const base = rollRange(baseRanges[source].get(stat)!, rng);
    return base + rollRange(background[modifier], rng) + modifiers[modifier] + (bonuses[stat] ?? 0);
  };
  return Object.fromEntries(personStats.map((names) => [names.stat, fixed[names.stat] ?? roll(names)])) as Record<
    ValuationKey,
    number
  >;
}

/** Stars are given and graded in this order, which is not the one of the stats. */
const starOrder: readonly RollKey[] = [
  'meleeSkill',
  'rangedSkill',
  'meleeDefense',
  'rangedDefense',
  'resolve',
  'initiative',
  'hp',
  'fatigue',
];

/** Up to four talents, likelier and brighter where the background is strong. */
function rollStars(background: Background, rng: RandomSource): Record<RollKey, number> {
  const leaning = new Map(personStats.map(({ roll, modifier }) => [roll, middle(background[modifier])]));
  const weightOf = (stat: RollKey): number => starWeight(leaning.get(stat)!);
  const talents = new Set<RollKey>();
  for (let left = rollStarCount(rng); left > 0; left--) {
    const talent = pickWeighted(
      starOrder.filter((stat) => !talents.has(stat)),
      weightOf,
      rng,
    );
    if (talent) talents.add(talent);
  }
  return Object.fromEntries(
    starOrder.map((stat) => [stat, talents.has(stat) ? rollStarLevel(leaning.get(stat)!, rng) : 0]),
  ) as Record<RollKey, number>;
}

const starCountLimits = ['star_count_zero_lt', 'star_count_one_lt', 'star_count_two_lt', 'star_count_three_lt'];

function rollStarCount(rng: RandomSource): number {
  const roll = rng() * 100;
  const count = starCountLimits.findIndex((limit) => roll < rule(limit));
  return count < 0 ? starCountLimits.length : count;
}

function starWeight(leaning: number): number {
  if (leaning >= rule('star_high_median')) return rule('star_high_weight');
  if (leaning >= rule('star_medium_median')) return rule('star_medium_weight');
  return rule(leaning < 0 ? 'star_negative_weight' : 'star_default_weight');
}

function rollStarLevel(leaning: number, rng: RandomSource): number {
  const kind = leaning >= rule('star_high_median') ? 'high' : 'default';
  const roll = rng() * 100;
  if (roll < rule(`star_${kind}_three_lt`)) return 3;
  return roll < rule(`star_${kind}_two_lt`) ? 2 : 1;
}

type GearType = 'WEAPON' | 'ARMOR' | 'HELMET';

interface StartingGear {
  readonly weapon: ItemTemplate | null;
  readonly armor: ItemTemplate | null;
  readonly helmet: ItemTemplate | null;
}

function rollGear({ gearQuality }: Background, forcedWeaponId: string | undefined, rng: RandomSource): StartingGear {
  const weapon = forcedWeaponId ? findWeapon(forcedWeaponId) : pickStartingGear('WEAPON', gearQuality, rng);
  if (!weapon && forcedWeaponId) throw new Error(`Unknown forced starting weapon '${forcedWeaponId}'.`);
  const chanceOf = (piece: string): number => rule(`gear_quality_${gearQuality}_${piece}_chance`);
  const armor = rng() < chanceOf('armor') ? pickStartingGear('ARMOR', gearQuality, rng) : null;
  const helmet = rng() < chanceOf('helmet') ? pickStartingGear('HELMET', gearQuality, rng) : null;
  return { weapon, armor, helmet };
}

const findWeapon = (id: string | undefined): ItemTemplate | null => weaponTemplates.find((weapon) => weapon.id === id) ?? null;

const templatesOf: Readonly<Record<GearType, readonly ItemTemplate[]>> = {
  WEAPON: weaponTemplates,
  ARMOR: armorTemplates,
  HELMET: helmetTemplates,
};

const isCommonlyWorn = (item: ItemTemplate): boolean =>
  item.rarity !== 'UNIQUE' && isPlayerObtainable(item) && !isWarBanner(item);

const gearChoices = new Map<string, readonly ItemTemplate[]>();

/** The pieces that people of this quality (0 to 2) bring along, by their value. */
function startingGearChoices(type: GearType, quality: number): readonly ItemTemplate[] {
  const prefix = `gear_quality_${quality}_${type.toLowerCase()}`;
  const known = gearChoices.get(prefix);
  if (known) return known;
  const min = rule(`${prefix}_min`);
  const max = Math.max(min, rule(`${prefix}_max`));
  const choices = templatesOf[type].filter((item) => isCommonlyWorn(item) && item.value >= min && item.value <= max);
  gearChoices.set(prefix, choices);
  return choices;
}

export function pickStartingGear(type: GearType, quality: number, rng: RandomSource): ItemTemplate | null {
  const choices = startingGearChoices(type, quality);
  if (choices.length > 0) return pickWithRng(choices, rng) ?? null;
  if (type !== 'WEAPON') return pickWeighted(starterArmorPool[type], ({ weight }) => weight, rng)?.item ?? null;
  const plain = weaponTemplates.filter((item) => isCommonlyWorn(item) && item.value < rule('starter_weapon_max_value_exclusive'));
  return plain.length > 0 ? pickWithRng(plain, rng)! : null;
}

interface HuntingGear {
  readonly net: ItemInstance | null;
  /** For whoever needs a hand free to throw the net. */
  readonly backup: ItemInstance | null;
}

const noHuntingGear: HuntingGear = { net: null, backup: null };

/** Hunters bring a net, whatever else they carry. */
function huntingGear(id: string, background: Background, weapon: ItemTemplate | null): HuntingGear {
  const [net] = netTemplates;
  const isHunter = getBackgroundPerkGroups({ backgroundId: background.id })?.primary.basePerkId === 'bg_hunt_net';
  if (!net || !isHunter) return noHuntingGear;
  const backup = weapon?.twoHanded ? findWeapon(net.startingBackupWeaponId) : null;
  return {
    net: instanceFromTemplate(net, `${id}-starting-net`),
    backup: backup && instanceFromTemplate(backup, `${id}-starting-backup`),
  };
}

/** Sockets have a generator of their own, so that they never move the draws that follow. */
function outfit(id: string, gear: StartingGear, { net, backup }: HuntingGear): Pick<Mercenary, 'equipment' | 'bag'> {
  const socketRandom = stringSeededRandom(`recruit|${id}`);
  const instanceOf = (template: ItemTemplate | null): ItemInstance | null =>
    template && assignSockets(instanceFromTemplate(template, template.id), 'DROPPED', socketRandom);
  const isTwoHanded = gear.weapon?.twoHanded === true;
  const equipment: Equipment = {
    mainHand: instanceOf(gear.weapon),
    offHand: isTwoHanded ? null : net,
    armor: instanceOf(gear.armor),
    helmet: instanceOf(gear.helmet),
    ammo: null,
    accessory: null,
  };
  return { equipment, bag: isTwoHanded && net ? [net, backup, null, null] : [null, null, null, null] };
}

/** Without a generator the look follows from the seed alone, and stays. */
export function rollAppearance(seed: string, rng?: RandomSource): Appearance {
  const pick = (pool: readonly PawnPart[], partSeed: string): string | undefined =>
    pickWeighted(pool, ({ weight }) => weight, rng ?? (() => (hashStringFnv1a(partSeed) % 100000) / 100000))?.partId;
  const bodyBaseId = pick(bodyBasePartPool, `${seed}:body_base`);
  const headNeckId = pick(headNeckPartPool, `${seed}:head_neck`);
  const hairId = pick(hairPartPool, `${seed}:hair`);
  const bodyId = bodyBaseId ? undefined : pick(bodyPartPool, seed);
  return { bodyId: bodyId ?? 'body_01', bodyBaseId, headNeckId, hairId };
}
