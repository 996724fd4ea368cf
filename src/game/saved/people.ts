/*
 * Turns the untyped people and items of a save into typed ones, by putting small readers for
 * single fields together into readers for whole records. An item passes through `itemFields` and,
 * when something basic is missing, is mended from its present template. A person passes through
 * `personFields`; then `person` settles the initiative and `member` the open level-ups. The two
 * kinds contain each other, as a person carries items and an item may hold a captive with a person
 * inside. The readers are constants built while the module loads, so one must stand above those
 * that use it directly.
 */
import { createId } from '../../data/ids';
import { emptyBag, emptyEquipment } from '../../data/items/labels';
import type {
  Equipment,
  EquipmentSlot,
  GemInstance,
  GemQuality,
  ItemAffix,
  ItemInstance,
  ItemType,
  PendingReforge,
  Rarity,
  SocketSource,
  WeaponClass,
} from '../../data/items/types';
import { temporaryInjuryTemplatesById } from '../../combat/rules/injuryRecords';
import { defaultInitiative } from '../../people/mercenary';
import type {
  Appearance,
  CaptiveInfo,
  CaptiveStatAdjustment,
  LevelUpAllocation,
  LevelUpRoll,
  Mercenary,
  MoraleState,
  RollKey,
  StatKey,
  Stats,
  TemporaryInjury,
  ValuationKey,
} from '../../people/types';
import { isRecord } from '../../platform/saveSlots';
import { presentTemplateOf } from '../savedItems';
import {
  count,
  day,
  factor,
  flag,
  idIn,
  list,
  needed,
  nullable,
  number,
  oneOf,
  or,
  places,
  record,
  seed,
  skill,
  some,
  text,
  texts,
  whole,
  type Fields,
  type Reader,
} from './fields';

/* Readers for people and their items in a save. */

const rarity = oneOf<Rarity>({ COMMON: 0, UNCOMMON: 0, RARE: 0, EPIC: 0, LEGENDARY: 0, UNIQUE: 0 });
const itemType = oneOf<ItemType>({
  WEAPON: 0,
  ARMOR: 0,
  HELMET: 0,
  SHIELD: 0,
  NET: 0,
  AMMO: 0,
  ACCESSORY: 0,
  CONSUMABLE: 0,
  TRADE_GOOD: 0,
  MATERIAL: 0,
  BLUEPRINT: 0,
  CAPTIVE: 0,
});
const weaponClass = oneOf<WeaponClass>({
  sword: 0,
  axe: 0,
  mace: 0,
  flail: 0,
  cleaver: 0,
  spear: 0,
  polearm: 0,
  dagger: 0,
  bow: 0,
  crossbow: 0,
  throw: 0,
  hammer: 0,
});

export const gem = record<GemInstance>({
  id: needed(text),
  gemId: needed(text),
  qualityId: needed(oneOf<GemQuality>({ ROUGH: 0, COMPLETE: 0, REFINED: 0, FLAWLESS: 0 })),
  value: or(count, 0),
});

const affix = record<ItemAffix>({
  id: needed(text),
  name: or(text, ''),
  value: needed(skill),
  valueType: or(oneOf({ percent: 0, flat: 0 }), 'flat'),
  tag: text,
  description: text,
});

const reforge = record<PendingReforge>({
  sequenceIndex: needed(count),
  fee: needed(count),
  materialId: text,
  materialCount: count,
  preserveSockets: or(flag, false),
  preservedAffixIds: or(texts, []),
  candidateAffixes: needed(list(affix)),
  candidateSocketCount: needed(whole(0, 9)),
});

/**
 * `list` leaves out what it can't read, so the length is checked after reading: a pair with one
 * unreadable half comes out with one number and is refused.
 */
const damage: Reader<readonly [number, number]> = (stored) => {
  const bounds = list(skill)(stored);
  return bounds?.length === 2 ? (bounds as readonly [number, number]) : undefined;
};

/**
 * Nothing is needed or given a default here. A gap has to stay visible, because `item` fills it
 * from the template, and a default set at this point would win over the template's value.
 */
const itemFields = record<Partial<ItemInstance>>({
  id: text,
  templateId: text,
  name: text,
  type: itemType,
  value: count,
  weight: count,
  durability: count,
  maxDurability: count,
  rarity,
  description: text,
  dmgMin: skill,
  dmgMax: skill,
  damage,
  armorPen: skill,
  armorDmg: skill,
  shieldDamage: skill,
  fatigueCost: skill,
  range: whole(0, 99),
  hitChanceMod: skill,
  twoHanded: flag,
  weaponClass,
  combatClass: weaponClass,
  attackApCost: number(0, 99),
  attackFatCost: skill,
  adjacentHitPenalty: skill,
  preferredRange: whole(0, 99),
  weaponKind: text,
  masteryClasses: list(weaponClass),
  grantedAbilities: texts,
  replaceBaseAbilities: flag,
  maxFatiguePenalty: skill,
  defenseBonus: skill,
  rangedBonus: skill,
  accessoryEffectType: text,
  accessoryEffectValue: skill,
  subType: text,
  effectValue: skill,
  tradeGoodId: text,
  materialTheme: text,
  materialTier: rarity,
  blueprintId: text,
  marketWeight: count,
  marketChanceVillage: number(0, 1),
  marketChanceTown: number(0, 1),
  marketChanceCapital: number(0, 1),
  startingBackupWeaponId: text,
  stackCount: whole(1, 1e9),
  // Wrapped in a function because `captive` is declared at the end and itself needs `person`,
  // which needs `item`. Naming it directly would read the constant before it is set and fail on
  // loading.
  captive: (stored) => captive(stored),
  isLocked: flag,
  socketCount: whole(0, 99),
  socketedGems: places(gem),
  socketSource: oneOf<SocketSource>({ DROPPED: 0, FORGED: 0 }),
  socketBaseValue: count,
  socketBaseMaxDurability: count,
  mainAffix: nullable(affix),
  affixes: list(affix),
  affixSource: text,
  enemyLootAffixRuleVersion: count,
  legendaryAffixRuleVersion: count,
  forgedFromBlueprintId: text,
  forgedAffixValueMultiplier: factor,
  reforgeSeed: seed,
  reforgeCount: count,
  pendingReforge: reforge,
  tradePurchasePrice: count,
  marketBaseBuyPrice: count,
  guaranteedEquipmentLoot: flag,
});

/**
 * Used twice: the values are the last resort for a gap, and the keys are fields that `isWhole`
 * demands. A key added here changes both.
 */
const plainThing = { value: 0, weight: 1, durability: 1, maxDurability: 1, description: '' };
type Whole = Partial<ItemInstance> & Pick<ItemInstance, 'id' | 'name' | 'type' | keyof typeof plainThing>;

/**
 * Compares with undefined, so a value of 0 or an empty description counts as present.
 */
const isWhole = (thing: Partial<ItemInstance>): thing is Whole =>
  thing.id !== undefined &&
  thing.name !== undefined &&
  thing.type !== undefined &&
  Object.keys(plainThing).every((key) => thing[key as keyof typeof plainThing] !== undefined);

/** Missing fields are taken from the item's template, if it is known. */
export const item: Reader<ItemInstance> = (stored) => {
  const thing = itemFields(stored);
  if (!thing || isWhole(thing)) return thing;
  // Later spreads win: saved fields over the template's, and those over the plain ones. With a
  // saved durability of 5 and a template that says durability 40 and weight 8, the item gets 5 and
  // 8. The id comes last because the template brings its own, which would otherwise become the id
  // of an item that has none.
  const mended = { ...plainThing, ...presentTemplateOf(thing), ...thing, id: thing.id ?? createId('item') };
  // `plainThing` has no name or type, so an item that lacks one of them and has no known template
  // is still refused.
  return isWhole(mended) ? mended : undefined;
};

// People

/** Old saves may hold it as a text that begins with the number. NaN when there is none; `person` then sets that of the background. */
const initiative = (stored: unknown): number => {
  // `parseFloat` stops at the first character that isn't part of a number: '12点' gives 12, while
  // '无' and a missing value give NaN.
  const value = Number.parseFloat(String(stored));
  // NaN fails the comparison and so takes the same way as a number above 10000. The rest is
  // rounded and kept from falling below 0: 104.5 becomes 105 and -3 becomes 0.
  return value <= 1e4 ? Math.max(0, Math.round(value)) : Number.NaN;
};

/**
 * An empty record also gives stats, and `fields` relies on that for its fallback. Their initiative
 * is NaN until `person` replaces it.
 */
const stats = record<Stats>({
  meleeSkill: or(skill, 50),
  rangedSkill: or(skill, 40),
  meleeDefense: or(skill, 0),
  rangedDefense: or(skill, 0),
  resolve: or(skill, 40),
  initiative,
});

/**
 * The given reader decides what a gap does: one with a fallback fills it, one that is needed makes
 * the whole set of figures fail.
 */
const figures = (read: (stored: unknown) => number): Reader<Readonly<Record<RollKey, number>>> =>
  record({
    hp: read,
    fatigue: read,
    resolve: read,
    initiative: read,
    meleeSkill: read,
    rangedSkill: read,
    meleeDefense: read,
    rangedDefense: read,
  });
const stars = figures(or(whole(0, 9), 0));
const gain = whole(0, 999);
/** A damaged one is dropped, and drawn again later. */
const pendingRoll: Reader<LevelUpRoll> = figures(needed(gain));
/**
 * Unlike a pending roll, a spent one keeps what is left of it: { hp: 5 } is read with 0 for the
 * other seven figures.
 */
const spentRoll: Reader<LevelUpRoll> = figures(or(gain, 0));

const statKeys: Readonly<Record<StatKey, 0>> = {
  meleeSkill: 0,
  rangedSkill: 0,
  meleeDefense: 0,
  rangedDefense: 0,
  resolve: 0,
  initiative: 0,
};
export const statKey = oneOf(statKeys);
const rollKey = oneOf<RollKey>({ ...statKeys, hp: 0, fatigue: 0 });

const appearance = record<Appearance>({
  bodyId: or(text, 'body_01'),
  bodyBaseId: text,
  headNeckId: text,
  hairId: text,
  backArmId: text,
  frontHandId: text,
  faceId: text,
  beardId: text,
});

const equipment = record<Equipment>({
  mainHand: or(item, null),
  offHand: or(item, null),
  armor: or(item, null),
  helmet: or(item, null),
  ammo: or(item, null),
  accessory: or(item, null),
} satisfies Record<EquipmentSlot, unknown>);

/**
 * No field is needed, so a damaged one costs the person only that field. Inside the lists it is
 * stricter: a level-up or an injury that lacks something needed is dropped from its list.
 */
const fields: Fields<Mercenary> = {
  // a missing one is added when the whole band is checked for doubles
  id: or(text, ''),
  name: or(text, '无名'),
  backgroundId: or(text, 'REFUGEE'),
  background: or(text, ''),
  backgroundStory: or(text, ''),
  appearance: or(appearance, { bodyId: 'body_01' }),
  isLegendary: flag,
  legendaryHeroId: text,
  isProtagonist: flag,
  level: or(whole(1, 999), 1),
  xp: or(count, 0),
  hp: or(number(0, 1e5), 50),
  maxHp: or(number(1, 1e5), 50),
  fatigue: or(number(0, 1e5), 0),
  maxFatigue: or(number(1, 1e5), 100),
  morale: or(oneOf<MoraleState>({ CONFIDENT: 0, STEADY: 0, WAVERING: 0, BREAKING: 0, FLEEING: 0 }), 'STEADY'),
  stats: or(stats, stats({})!),
  stars: or(stars, stars({})!),
  traits: or(texts, []),
  traitStatsVersion: count,
  perks: or(texts, []),
  paidPerkIds: texts,
  perkPoints: or(whole(0, 1e9), 0),
  backgroundPerkVersion: count,
  backgroundFreeRespecAvailable: flag,
  freeBackgroundPerkId: text,
  backgroundGrowthStat: rollKey,
  colossusPermanentApplied: flag,
  colossusHpBonus: number(0, 1e5),
  pendingLevelUps: or(whole(0, 999), 0),
  pendingLevelUpRolls: or(list(pendingRoll), []),
  levelUpAllocations: or(list(record<LevelUpAllocation>({ selectedStats: needed(some(rollKey)), roll: needed(spentRoll) })), []),
  temporaryInjuries: or(
    list(
      record<TemporaryInjury>({
        instanceId: or(text, ''),
        templateId: needed(idIn(temporaryInjuryTemplatesById)),
        initialRecoveryDays: needed(number(0, 999)),
        // an injury without days left has healed
        remainingRecoveryDays: needed(number(Number.MIN_VALUE, 999)),
        inflictedDay: or(day, 1),
      }),
    ),
    [],
  ),
  equipment: or(equipment, emptyEquipment),
  bag: or(places(item), emptyBag),
  salary: or(count, 10),
  hireCost: or(count, 300),
  formationIndex: or(whole(0, 99), null),
  trainingCooldownUntilDay: day,
  unavailableUntilDay: day,
  unavailableReason: text,
  stationedStrongholdId: text,
  rosterMarkId: text,
  preparedMeal: flag,
  backgroundCraftReady: flag,
};

const personFields = record<Mercenary>(fields);

export const person: Reader<Mercenary> = (stored) => {
  const found = personFields(stored);
  // The default is worked out from the person himself, so this has to wait until the other fields
  // are read.
  if (!found || !Number.isNaN(found.stats.initiative)) return found;
  return { ...found, stats: { ...found.stats, initiative: defaultInitiative(found) } };
};

/** A member of the band. Where an older save doesn't count his open level-ups, he has spent none of them. */
export const member: Reader<Mercenary> = (stored) => {
  const found = person(stored);
  // Looks at the stored value, because in `found` a missing count has already become 0 and looks
  // like a saved 0.
  const isCounted = isRecord(stored) && gain(stored.pendingLevelUps) !== undefined;
  // At level 4 that makes 3 open level-ups, at level 1 none. Recruits and captives are read by
  // `person`, where a missing count stays 0.
  return !found || isCounted ? found : { ...found, pendingLevelUps: found.level - 1 };
};

const valuation = oneOf<ValuationKey>({ ...statKeys, maxHp: 0, maxFatigue: 0 });

const captive = record<CaptiveInfo>({
  character: needed(person),
  sourceName: or(text, ''),
  sourceBackgroundId: text,
  sourceBackgroundName: or(text, ''),
  sourceAiType: or(text, ''),
  sourceUnitType: or(text, ''),
  sourceTier: or(count, 0),
  sourceWasBoss: or(flag, false),
  statAdjustments: or(
    list(record<CaptiveStatAdjustment>({ targetStat: needed(valuation), sourceStat: needed(valuation), value: needed(skill) })),
    [],
  ),
});
