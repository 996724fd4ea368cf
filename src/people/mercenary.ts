import { backgroundsById } from '../data/backgrounds';
import { getMercenaryGenerationRule } from '../data/generationRules';
import type { Equipment, ItemInstance } from '../data/items/types';
import { clamp } from '../data/numbers';
import type { Range } from '../data/table/cells';
import { sumTraitModifiers, type TraitModifiers } from '../data/traits';
import type { Mercenary, RollKey, Stats, ValuationKey } from './types';

/** One of a person's eight numbers, under the name that each part of the game gives it. */
export interface StatNames {
  /** In stars, level-up rolls and choices. */
  readonly roll: RollKey;
  /** On the record: a maximum, or a field of `stats`. */
  readonly stat: ValuationKey;
  /** In the modifiers of traits and backgrounds. */
  readonly modifier: keyof TraitModifiers;
  /** In the generation rules, before `_min` and `_max`. */
  readonly rule: string;
}

/** In the order in which people are rolled and shown. */
export const personStats: readonly StatNames[] = [
  { roll: 'hp', stat: 'maxHp', modifier: 'hpMod', rule: 'base_hp' },
  { roll: 'fatigue', stat: 'maxFatigue', modifier: 'fatigueMod', rule: 'base_fatigue' },
  { roll: 'resolve', stat: 'resolve', modifier: 'resolveMod', rule: 'base_resolve' },
  { roll: 'initiative', stat: 'initiative', modifier: 'initMod', rule: 'base_initiative' },
  { roll: 'meleeSkill', stat: 'meleeSkill', modifier: 'meleeSkillMod', rule: 'base_melee_skill' },
  { roll: 'rangedSkill', stat: 'rangedSkill', modifier: 'rangedSkillMod', rule: 'base_ranged_skill' },
  { roll: 'meleeDefense', stat: 'meleeDefense', modifier: 'meleeDefMod', rule: 'base_defense' },
  { roll: 'rangedDefense', stat: 'rangedDefense', modifier: 'rangedDefMod', rule: 'base_defense' },
];

export const levelUpStatKeys: readonly RollKey[] = personStats.map(({ roll }) => roll);
export const valuationStatKeys: readonly ValuationKey[] = personStats.map(({ stat }) => stat);

const statByRollKey = new Map(personStats.map(({ roll, stat }) => [roll, stat]));
export const statOfRollKey = (key: RollKey): ValuationKey => statByRollKey.get(key)!;

/** Anybody with the eight numbers: a member, a unit in battle, a captive. */
export interface StatBearer {
  readonly hp: number;
  readonly maxHp: number;
  readonly fatigue: number;
  readonly maxFatigue: number;
  readonly stats: Stats;
}

const isMaximum = (key: ValuationKey): key is 'maxHp' | 'maxFatigue' => key === 'maxHp' || key === 'maxFatigue';

export const getValuationStat = (person: StatBearer, key: ValuationKey): number =>
  isMaximum(key) ? person[key] : person.stats[key];

/** Hit points move with their maximum, but nobody alive drops to 0 by it. */
export function shiftStat<T extends StatBearer>(person: T, key: ValuationKey, delta: number): T {
  if (delta === 0 || !Number.isFinite(delta)) return person;
  if (key === 'maxHp') {
    const maxHp = Math.max(1, person.maxHp + delta);
    return { ...person, maxHp, hp: clamp(person.hp + delta, person.hp > 0 ? 1 : 0, maxHp) };
  }
  if (key === 'maxFatigue') {
    const maxFatigue = Math.max(1, person.maxFatigue + delta);
    return { ...person, maxFatigue, fatigue: Math.min(person.fatigue, maxFatigue) };
  }
  return { ...person, stats: { ...person.stats, [key]: person.stats[key] + delta } };
}

/** Undoes a gain. Wounds taken since then stay: hit points only come down to the new maximum. */
export function takeBackStat<T extends StatBearer>(person: T, key: ValuationKey, gain: number): T {
  const lowered = shiftStat(person, key, -gain);
  return key === 'maxHp' ? { ...lowered, hp: Math.min(person.hp, lowered.maxHp) } : lowered;
}

/** A shift that takes none of the six stats below 0. One that is below already (some backgrounds start there) goes no lower. */
export function applyStatDelta<T extends StatBearer>(person: T, key: ValuationKey, delta: number): T {
  if (isMaximum(key) || delta > 0) return shiftStat(person, key, delta);
  return shiftStat(person, key, Math.max(delta, -Math.max(0, person.stats[key])));
}

export const middle = ([low, high]: Range): number => (low + high) / 2;

/** The initiative that a person of this background and these traits has on average. */
export function defaultInitiative(person: Pick<Mercenary, 'backgroundId' | 'traits'>): number {
  const base = middle([getMercenaryGenerationRule('base_initiative_min'), getMercenaryGenerationRule('base_initiative_max')]);
  const background = backgroundsById.get(person.backgroundId);
  const ofBackground = background ? middle(background.initMod) : 0;
  return Math.max(0, Math.round(base + ofBackground + sumTraitModifiers(person.traits).initMod));
}

type AccessoryBonus = Readonly<Record<'maxHp' | 'maxFatigue' | 'resolve' | 'initiative' | 'meleeSkill' | 'rangedSkill', number>>;

const noAccessoryBonus: AccessoryBonus = { maxHp: 0, maxFatigue: 0, resolve: 0, initiative: 0, meleeSkill: 0, rangedSkill: 0 };

const accessoryStats: Readonly<Record<string, keyof AccessoryBonus>> = {
  MAX_HP: 'maxHp',
  MAX_FATIGUE: 'maxFatigue',
  RESOLVE: 'resolve',
  INITIATIVE: 'initiative',
  MELEE_SKILL: 'meleeSkill',
  RANGED_SKILL: 'rangedSkill',
};

/** What the worn accessory adds. The stored stats don't include it. */
export function getAccessoryStatBonus({ equipment }: { readonly equipment: Equipment }): AccessoryBonus {
  const { accessoryEffectType = '', accessoryEffectValue = 0 } = equipment.accessory ?? {};
  const stat = accessoryStats[accessoryEffectType];
  return stat ? { ...noAccessoryBonus, [stat]: accessoryEffectValue } : noAccessoryBonus;
}

const wholeCost = (cost: number | undefined): number => Math.max(0, Math.floor(cost ?? 0));

export const offhandFatigueCost = (item: ItemInstance | null): number =>
  item?.type === 'SHIELD' || item?.type === 'NET' ? wholeCost(item.fatigueCost) : 0;

export const equipmentFatiguePenalty = ({ armor, helmet, offHand }: Equipment): number =>
  wholeCost(armor?.maxFatiguePenalty) + wholeCost(helmet?.maxFatiguePenalty) + offhandFatigueCost(offHand);

interface Bearer {
  readonly equipment: Equipment;
  readonly fatigue: number;
  readonly maxFatigue: number;
  readonly injuryBaseMaxFatigue?: number;
}

/** For gear that changes in battle. Injuries start from `injuryBaseMaxFatigue`: without the same change there, the next one would undo it. */
export function setEquipmentAdjustFatigue<T extends Bearer>(bearer: T, equipment: Equipment): T {
  const relief = offhandFatigueCost(bearer.equipment.offHand) - offhandFatigueCost(equipment.offHand);
  const maxFatigue = Math.max(0, bearer.maxFatigue + relief);
  const changed = { ...bearer, equipment, maxFatigue, fatigue: Math.min(bearer.fatigue, maxFatigue) };
  if (relief === 0 || bearer.injuryBaseMaxFatigue === undefined) return changed;
  return { ...changed, injuryBaseMaxFatigue: Math.max(0, bearer.injuryBaseMaxFatigue + relief) };
}
