/*
 * Collects what changes a member's stats as a list of sources, each with changes, a summary entry
 * or both. buildStatBreakdown first runs the functions in sourcesOf, then hands their sums to
 * fromInjuries, whose loss depends on them. It reads the joined list twice, once per stat for the
 * adjustments and once for the summary entries. The adjustments are meant to be added to the
 * stored stat that getDisplayedStat returns; the member itself stays as it is.
 */
import { getUnitAffixTotals } from '../combat/rules/equipmentEffects';
import { getIntactShield } from '../combat/rules/hitPerks';
import { getActiveInjuries, getInjuryStatMultipliers, leastStats, roundUpToHalfDay, weaken } from '../combat/rules/injuries';
import { getArmorFatiguePenalty } from '../combat/rules/perkEffects';
import { formatGemEffectValue, getGemEffectTotals } from '../crafting/gems';
import { sumTraitModifiers, traitsById, type TraitModifiers } from '../data/traits';
import { recordOfRolls } from '../people/levels';
import { getAccessoryStatBonus, getValuationStat, offhandFatigueCost, personStats, statOfRollKey } from '../people/mercenary';
import type { Mercenary, RollKey } from '../people/types';
import { fromPerks } from './perkStatSources';
import { describeChanges, type StatAdjustment, type StatChanges, type StatSource, type StatSummaryEntry } from './statSources';

export * from './statSources';

/* How gear, perks, gems and injuries change a member's eight stats in battle, source by source. */

export interface StatBreakdown {
  /**
   * In the order of the sources, with injuries last. A stat that nothing changes has an empty
   * list.
   */
  readonly statAdjustments: Readonly<Record<RollKey, readonly StatAdjustment[]>>;
  readonly summaryEntries: readonly StatSummaryEntry[];
}

/**
 * Only id and name must be given; the other fields replace the defaults that `gear` fills in.
 */
type Entry = Pick<StatSummaryEntry, 'id' | 'name'> & Partial<StatSummaryEntry>;

/** Unless `entry` says otherwise, the changes count in battle, and the details list them. */
const gear = (entry: Entry, changes: StatChanges, label = entry.name): StatSource => ({
  label,
  changes,
  entry: { type: 'equipment', timing: '战斗中生效', details: describeChanges(changes), ...entry },
});

/** Leaves out a source that changes nothing. */
const ifAny = (source: StatSource): StatSource[] => (Object.values(source.changes ?? {}).some(Boolean) ? [source] : []);

/**
 * Renames the modifiers to the keys of rolls, so that describeChanges can read them.
 */
const changesOfTraits = (modifiers: TraitModifiers): StatChanges =>
  Object.fromEntries(personStats.map(({ roll, modifier }) => [roll, modifiers[modifier]]));

/** The stored stats contain the modifiers of traits, so these are listed, but not added. */
function fromTraits({ traits }: Mercenary): StatSource[] {
  // The source has an entry but no changes, which keeps it out of the adjustments. A trait that
  // alters no stat has no details and isn't listed.
  const entryOf = (id: string, name: string, modifiers: TraitModifiers): StatSource[] => {
    const details = describeChanges(changesOfTraits(modifiers));
    return details.length > 0 ? [{ entry: { id: `trait-${id}`, name, type: 'trait', timing: '已计入基础值', details } }] : [];
  };
  // Ids that traitsById doesn't know drop out here.
  const known = traits.flatMap((id) => traitsById.get(id) ?? []);
  const total = traits.length > 1 ? entryOf('total', '特质合计', sumTraitModifiers(traits)) : [];
  return [...known.flatMap((trait) => entryOf(trait.id, trait.name, trait)), ...total];
}

/**
 * Rounds down, also below 0: 10 percent of 55 gives 5, and of -5 gives -1.
 */
const share = (value: number, percent: number): number => Math.floor((value * percent) / 100);

/**
 * The percentages apply to the stored stats and maxHp, not to what other gear adds.
 */
function fromAffixes(member: Mercenary): StatSource[] {
  const { hpBonusPct, parryBonusPct, initBonusFlat } = getUnitAffixTotals(member);
  const { meleeDefense, rangedDefense } = member.stats;
  const hp = { hp: share(member.maxHp, hpBonusPct) };
  const defense = { meleeDefense: share(meleeDefense, parryBonusPct), rangedDefense: share(rangedDefense, parryBonusPct) };
  const initiative = { initiative: initBonusFlat };
  const whole = gear({ id: 'equipment-stat-affixes', name: '装备词缀' }, { ...hp, ...defense, ...initiative });
  // `whole` lends only its entry. Its changes are passed on in three labelled parts instead, and
  // with both they would count twice.
  return ifAny(whole).flatMap(({ entry }) => [
    { entry },
    { label: '生命词缀', changes: hp },
    { label: '防御词缀', changes: defense },
    { label: '先攻词缀', changes: initiative },
  ]);
}

function fromAccessory(member: Mercenary): StatSource[] {
  const { accessory } = member.equipment;
  if (!accessory) return [];
  // The bonus names its maxima differently from the rolls, so these two are renamed and the rest
  // goes through as it is.
  const { maxHp: hp, maxFatigue: fatigue, ...stats } = getAccessoryStatBonus(member);
  return ifAny(gear({ id: `equipment-accessory-${accessory.id}`, name: accessory.name }, { hp, fatigue, ...stats }));
}

function fromWeight(member: Mercenary): StatSource[] {
  const { offHand } = member.equipment;
  // Penalties are positive numbers, hence the minus. A penalty of 0 turns into -0, which is falsy
  // too, so ifAny leaves it out. What perks give back comes from fromPerks as a separate source.
  const armor = gear({ id: 'equipment-fatigue-penalty', name: '护甲负重' }, { fatigue: -getArmorFatiguePenalty(member) });
  if (!offHand) return ifAny(armor);
  const load = { id: `equipment-shield-fatigue-${offHand.id}`, name: `${offHand.name}负重` };
  // The entry speaks of the load, but the adjustment is labelled with the plain name of the item.
  return [...ifAny(armor), ...ifAny(gear(load, { fatigue: -offhandFatigueCost(offHand) }, offHand.name))];
}

function fromShield(member: Mercenary): StatSource[] {
  const shield = getIntactShield(member);
  if (!shield) return [];
  // Without a rangedBonus the shield guards equally against both: a defenseBonus of 10 gives 10
  // and 10. A rangedBonus of 0 is kept as 0.
  const { defenseBonus = 0, rangedBonus = defenseBonus } = shield;
  const changes = { meleeDefense: defenseBonus, rangedDefense: rangedBonus };
  return ifAny(gear({ id: `equipment-shield-${shield.id}`, name: shield.name }, changes));
}

function fromGems(member: Mercenary): StatSource[] {
  const totals = getGemEffectTotals(member);
  const set = [...totals.values()].filter(({ raw }) => raw > 0);
  if (set.length === 0) return [];
  const changes = recordOfRolls((key) => totals.get(statOfRollKey(key))?.effective ?? 0);
  // `effective` is what counts after the cap. A raw 42 under a cap of 40 reads as +40 with 2
  // points lost.
  const details = set.map(({ effect, effective, wasted }) => {
    const surplus = wasted > 0 ? `（超出累计生效上限 ${wasted} 点不生效）` : '';
    return `${effect.description} ${formatGemEffectValue(effect.id, effective)}${surplus}`;
  });
  // Doesn't go through ifAny, so a gem whose effect is none of the eight stats is still listed.
  return [gear({ id: 'equipment-gems', name: '镶嵌宝石', details }, changes, '宝石')];
}

/**
 * Has no hit points, so fromInjuries must treat that key apart before it looks here.
 */
const injuryMultipliers = {
  fatigue: 'maxFatigueMult',
  resolve: 'resolveMult',
  initiative: 'initiativeMult',
  meleeSkill: 'meleeSkillMult',
  rangedSkill: 'rangedSkillMult',
  meleeDefense: 'meleeDefenseMult',
  rangedDefense: 'rangedDefenseMult',
} as const;

/** Injuries weaken a stat as all other sources have left it, so they come last. None adds to a defence below 0. */
function fromInjuries(member: Mercenary, sumSoFar: (key: RollKey) => number): StatSource[] {
  const multipliers = getInjuryStatMultipliers(member);
  const changes = recordOfRolls((key) => {
    const factor = key === 'hp' ? 1 : multipliers[injuryMultipliers[key]];
    // Starts from the stored stat plus the other sources, so the loss grows with the bonuses that
    // the member has.
    const current = getDisplayedStat(member, key) + sumSoFar(key);
    const least = key === 'hp' || key === 'fatigue' ? 1 : leastStats[key];
    // A factor of 1 returns 0 at once, so that neither rounding nor the lower limit can alter a
    // stat that isn't hurt. Otherwise the change is the difference: 50 weakened to 40 gives -10.
    // The minimum with 0 matters for a stat below its limit, where being lifted to that limit
    // would look like a gain.
    return factor === 1 ? 0 : Math.min(0, weaken(current, factor, least) - current);
  });
  const entries = getActiveInjuries(member).map(({ instance, template }): StatSource => ({
    entry: {
      id: `temporary-injury-${instance.instanceId}`,
      name: template.name,
      type: 'trait',
      timing: '战斗中生效',
      details: [template.description, `预计还需 ${roundUpToHalfDay(instance.remainingRecoveryDays)} 天`],
      iconId: template.id,
    },
  }));
  // The injuries act together through one factor per stat, so they share one adjustment, while
  // each has its own entry without changes.
  return [{ label: '临时伤势', changes }, ...entries];
}

/** The stored stat; for hit points and stamina the maximum. */
export const getDisplayedStat = (member: Mercenary, key: RollKey): number => getValuationStat(member, statOfRollKey(key));

function adjustmentsOf(sources: readonly StatSource[], key: RollKey): StatAdjustment[] {
  return sources.flatMap(({ label = '', changes }) => {
    const value = changes?.[key] ?? 0;
    return value === 0 ? [] : [{ label, value }];
  });
}

export const sumAdjustments = (adjustments: readonly StatAdjustment[]): number =>
  adjustments.reduce((sum, { value }) => sum + value, 0);

/**
 * The order here is the order of both lists in the result. fromInjuries isn't among them because
 * it needs the sums of these.
 */
const sourcesOf = [fromTraits, fromAffixes, fromAccessory, fromWeight, fromShield, fromPerks, fromGems];

export function buildStatBreakdown(member: Mercenary): StatBreakdown {
  const others = sourcesOf.flatMap((from) => from(member));
  const sources = [...others, ...fromInjuries(member, (key) => sumAdjustments(adjustmentsOf(others, key)))];
  return {
    statAdjustments: recordOfRolls((key) => adjustmentsOf(sources, key)),
    summaryEntries: sources.flatMap(({ entry }) => entry ?? []),
  };
}
