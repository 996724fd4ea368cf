/*
 * Settles day, tier, strength, gear limits, numbers, boss and siege of an encounter before any
 * enemy exists. `planEncounter` first fixes the day, then derives the tier and its limits from it,
 * and gathers the factors for the number of enemies; `planBoss` and `planSiege` add their parts. A
 * fixed encounter takes its own branch at nearly each of these steps. The result is plain data,
 * which `gatherEnemyParty` turns into a party.
 */
import {
  getBossCampDifficultyDayOffset,
  getEnemyCountMultiplier,
  getEnemyStatMultiplier,
  getFinaleSiegeArcherCount,
  getQuestEnemyCountMultiplier,
  getSiegeArcherCount,
  type DifficultyId,
} from '../../data/difficulty';
import { createGenerationContext, type GenerationContext } from '../../data/ids';
import { weaponTemplates } from '../../data/items/catalogue';
import type { ItemTemplate } from '../../data/items/types';
import { clamp } from '../../data/numbers';
import { getWorldRaidProfile } from '../../data/raidProfiles';
import type { Camp, Party, SiegeOrder, WorldEntity } from '../../world/types';
import { resolveEncounterKind } from '../field/environment';
import type { EncounterKind, EncounterOptions } from '../types';
import { getBossComposition, type BossComposition } from './bossCompositions';
import { getCampRewardRule } from './campRewards';
import { getEncounterTier, getEquipmentBudgetRule, maxEnemyTier, type EquipmentBudgetRule } from './enemyTiers';
import { getSiegeTier, type SiegeTier } from './siegeTiers';

/** Everything that is settled about an encounter before the first enemy is made. */
export interface EncounterPlan {
  readonly context: GenerationContext;
  readonly day: number;
  /** As large and as strong as written: day, difficulty, contract, camp and boss change nothing. */
  readonly isFixed: boolean;
  readonly difficulty: DifficultyId;
  readonly kind: EncounterKind;
  readonly enemyType: string;
  readonly enemyName: string;
  /**
   * An id in the options goes before the entity's own, and that before the one of its raid
   * profile.
   */
  readonly variantId?: string;

  readonly tier: number;
  /**
   * Comes from the effective day, even where a fixed encounter has a tier of its own.
   */
  readonly tierLabel: string;
  readonly statMultiplier: number;
  readonly gear: GearPlan;
  readonly count: CountPlan;

  /**
   * The camp that the entity names, whether or not it belongs to a boss; compare `boss.camp`.
   */
  readonly camp?: Camp;
  /** An ordinary camp, defended by its guards. */
  readonly isCampDefense: boolean;
  readonly boss: BossPlan;
  readonly siege?: SiegePlan;
}

/** What the enemies may carry. */
export interface GearPlan {
  readonly valueLimit: number;
  readonly equipmentTier: number;
  /**
   * Unset in a fixed encounter without a forced day. `generateEnemyEquipment` then looks a rule up
   * by equipment tier.
   */
  readonly budgetRule?: EquipmentBudgetRule;
  /**
   * NORMAL in a fixed encounter, while the plan's own `difficulty` remains that of the party.
   */
  readonly difficulty: DifficultyId;
  readonly forcedWeapon?: ItemTemplate;
}

/** How many enemies come, as factors on the party that the table names. */
export interface CountPlan {
  /**
   * Multiplied one after another and rounded once at the end: 5 written enemies with factors 1.5
   * and 1.2 make 9. Rounding after each step would make 10.
   */
  readonly factors: readonly number[];
  /**
   * In a siege one more than the archers, so that somebody is left besides them. It applies before
   * a boss adds his retinue.
   */
  readonly least: number;
}

export interface BossPlan {
  readonly isBossEntity: boolean;
  readonly camp?: Camp;
  readonly compositionKey: string;
  readonly id: string;
  readonly lootIds: readonly string[];
  readonly composition?: BossComposition;
}

export interface SiegePlan {
  readonly quest: SiegeOrder;
  readonly tier: SiegeTier;
  readonly isFinale: boolean;
  /** How many archers hold the wall, where there are as many posts. */
  readonly archerCount: number;
}

/** Stats grow a little more slowly than the tiers say. */
const statShare = 0.95;

export function planEncounter(
  party: Party,
  camps: readonly Camp[],
  entity: WorldEntity,
  options: EncounterOptions,
): EncounterPlan {
  const { disableScaling: isFixed = false, forcedDay } = options;
  // A forced day of 3.7 counts as 3, and one of 0 or less as 1. NaN or infinity counts as not
  // given.
  const day = isGiven(forcedDay) ? Math.max(1, Math.floor(forcedDay)) : party.day;
  const camp = camps.find(({ id }) => id === entity.campId);
  // The offset for a boss camp moves only tier, strength and gear. The plan's `day` and the camp's
  // reward rule keep the real day.
  const effectiveDay = day + (!isFixed && camp?.isBoss ? getBossCampDifficultyDayOffset(party.difficulty) : 0);
  const kind = resolveEncounterKind(entity, camps, options.encounterKindOverride);
  const enemyType = options.customEnemyType ?? entity.type;
  const siege = options.siegeQuest && planSiege(options.siegeQuest, isFixed ? 'NORMAL' : party.difficulty);

  const encounterTier = getEncounterTier(effectiveDay);
  // `forcedTier` counts only in a fixed encounter: 2.9 becomes 2, and a missing one 0.
  const tier = isFixed ? clamp(Math.floor(options.forcedTier ?? 0), 0, maxEnemyTier) : encounterTier.tier;
  const isOfNoDay = isFixed && !isGiven(forcedDay);
  // A fixed encounter without a day gets the value limit of day 1 and unchanged stats, but gear of
  // its own tier. With a forced day, stats and gear follow that day while `tier` still comes from
  // `forcedTier`. If that day has a `statMult` of 1.65, the final multiplier is 1.65 × 0.95 =
  // 1.5675.
  const strength = isOfNoDay
    ? { valueLimit: getEncounterTier(1).valueLimit, equipmentTier: tier, statMult: 1 }
    : { ...encounterTier, budgetRule: getEquipmentBudgetRule(effectiveDay) };

  const difficultyFactor = getEnemyCountMultiplier(party.difficulty);
  const contractFactor = getQuestEnemyCountMultiplier(options.questDifficulty, entity.isBossEntity);
  // The one factor that a fixed encounter keeps too.
  const finaleFactor = siege?.isFinale ? siege.tier.finaleEnemyCountMultiplier : 1;
  // The `||` covers three cases at once: no camp encounter, no rule or multiplier for the camp,
  // and a multiplier of 0, which would otherwise wipe out the party.
  const campFactor = (kind === 'CAMP' && getCampRewardRule(entity, camps, day)?.enemyCountMultiplier) || 1;

  return {
    context: contextOf(options),
    day,
    isFixed,
    difficulty: party.difficulty,
    kind,
    enemyType,
    enemyName: options.customEnemyName ?? entity.name,
    variantId: options.forcedVariantId ?? entity.forcedVariantId ?? raidVariantOf(entity, options),
    tier,
    tierLabel: encounterTier.label,
    statMultiplier: strength.statMult * statShare * (isFixed ? 1 : getEnemyStatMultiplier(party.difficulty)),
    gear: {
      ...strength,
      difficulty: isFixed ? 'NORMAL' : party.difficulty,
      forcedWeapon: weaponTemplates.find(({ id }) => id === options.forcedEnemyWeaponId),
    },
    count: {
      factors: isFixed ? [finaleFactor] : [difficultyFactor, contractFactor, finaleFactor, campFactor],
      least: siege ? siege.archerCount + 1 : 1,
    },
    camp,
    isCampDefense: !isFixed && kind === 'CAMP' && entity.isCampGuard === true && camp !== undefined && !camp.isBoss,
    boss: planBoss(entity, camp, kind, enemyType, options),
    siege,
  };
}

/** Blood stains are drawn from unit ids. With a given `rng` the ids contain no time, so that the battle also looks the same. */
const contextOf = (options: EncounterOptions): GenerationContext =>
  createGenerationContext(options.rng ? { now: () => 0, ...options } : options);

const isGiven = (value: number | undefined): value is number => Number.isFinite(value);

/**
 * A custom enemy type replaces the entity's own, so the variant of the raid profile is left out
 * with it.
 */
const raidVariantOf = (entity: WorldEntity, { customEnemyType }: EncounterOptions): string | undefined =>
  customEnemyType === undefined ? getWorldRaidProfile(entity)?.variantId : undefined;

function planBoss(
  entity: WorldEntity,
  camp: Camp | undefined,
  kind: string,
  enemyType: string,
  { disableScaling = false, bossLootIdsOverride }: EncounterOptions,
): BossPlan {
  const isBossEntity = entity.isBossEntity === true;
  // Both must hold: the entity is the boss himself and the camp is a boss camp. Guards with the
  // same `campId` get no boss camp here.
  const bossCamp = isBossEntity && camp?.isBoss ? camp : undefined;
  // An empty key falls through to the next source. If it ends up empty, `pickParty` chooses by
  // enemy type as for ordinary enemies.
  const compositionKey = bossCamp?.bossCompositionKey || entity.bossCompositionKey || '';
  // An override replaces the camp's list entirely, even when it is an empty list.
  const lootIds = bossLootIdsOverride ?? bossCamp?.uniqueLootIds ?? [];
  // Only with a retinue is a boss composition looked up, and this is what later raises the number
  // of enemies. Outside a boss's own camp, it takes an encounter of kind BOSS_CAMP with loot to
  // hand out.
  const hasRetinue = !disableScaling && (bossCamp !== undefined || (kind === 'BOSS_CAMP' && lootIds.length > 0));
  return {
    isBossEntity,
    camp: bossCamp,
    compositionKey,
    id: entity.bossId || compositionKey,
    lootIds,
    composition: hasRetinue ? getBossComposition(compositionKey || enemyType) : undefined,
  };
}

/**
 * The difficulty is passed in rather than read from the party, because a fixed encounter counts
 * its archers as on NORMAL.
 */
function planSiege(quest: SiegeOrder, difficulty: DifficultyId): SiegePlan {
  const isFinale = quest.questGroup === 'FINALE';
  const archerCount = isFinale ? getFinaleSiegeArcherCount(difficulty) : getSiegeArcherCount(difficulty);
  return { quest, tier: getSiegeTier(quest.siegeTier), isFinale, archerCount };
}
