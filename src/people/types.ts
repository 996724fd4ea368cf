/*
 * Describes people as plain read-only records, together with the key types that index their
 * numbers. Mercenary is the centre: its looks, stats, stars, pending rolls and injuries have the
 * smaller types declared here, and CaptiveInfo wraps a complete Mercenary with notes on where it
 * came from. Since the fields are readonly, a change means a new record built by a spread, as
 * addTrait and removeTrait do, and the old one stays valid for whoever still holds it.
 */
import type { Bag, Equipment, ItemInstance } from '../data/items/types';

/** A person of the game: band member, recruit, captive, or the base of an enemy unit. Never edited in place. */
export interface Mercenary {
  readonly id: string;
  readonly name: string;
  readonly backgroundId: string;
  readonly background: string;
  readonly backgroundStory: string;
  readonly appearance: Appearance;
  readonly isLegendary?: boolean;
  readonly legendaryHeroId?: string;
  readonly isProtagonist?: boolean;

  readonly level: number;
  readonly xp: number;
  readonly hp: number;
  readonly maxHp: number;
  readonly fatigue: number;
  readonly maxFatigue: number;
  readonly morale: MoraleState;
  readonly stats: Stats;
  readonly stars: Readonly<Record<RollKey, number>>;

  /**
   * addTrait keeps this free of duplicates. Modifiers are folded into the stats when a trait comes
   * or goes, so editing this list alone leaves numbers and traits out of step.
   */
  readonly traits: readonly string[];
  readonly traitStatsVersion?: number;
  readonly perks: readonly string[];
  readonly paidPerkIds?: readonly string[];
  readonly perkPoints: number;
  readonly backgroundPerkVersion?: number;
  readonly backgroundFreeRespecAvailable?: boolean;
  /** Only on records of older saves. */
  readonly freeBackgroundPerkId?: string;
  readonly backgroundGrowthStat?: RollKey;
  readonly colossusPermanentApplied?: boolean;
  readonly colossusHpBonus?: number;

  readonly pendingLevelUps: number;
  readonly pendingLevelUpRolls: readonly LevelUpRoll[];
  readonly levelUpAllocations: readonly LevelUpAllocation[];
  readonly temporaryInjuries: readonly TemporaryInjury[];

  readonly equipment: Equipment;
  readonly bag: Bag;
  /**
   * The basis, not the sum paid: getDailyWage scales it by level, and 0 means no wage at any
   * level.
   */
  readonly salary: number;
  /**
   * Feeds both getHiringPrice and getMercenarySellValue, so a change here moves the price of a
   * recruit and the worth of a captive alike.
   */
  readonly hireCost: number;
  /** null: in reserve, does not fight. */
  readonly formationIndex: number | null;

  readonly trainingCooldownUntilDay?: number;
  readonly unavailableUntilDay?: number;
  readonly unavailableReason?: string;
  readonly stationedStrongholdId?: string;
  readonly rosterMarkId?: string;
  readonly preparedMeal?: boolean;
  readonly backgroundCraftReady?: boolean;
}

export type StatKey = 'meleeSkill' | 'rangedSkill' | 'meleeDefense' | 'rangedDefense' | 'resolve' | 'initiative';
export type Stats = Readonly<Record<StatKey, number>>;
/** Stars, level-up rolls and choices; `hp` and `fatigue` stand for the maxima. */
export type RollKey = 'hp' | 'fatigue' | StatKey;
/**
 * Names the maxima as the fields of Mercenary do, where RollKey says `hp` and `fatigue`; the two
 * unions share only the keys of StatKey.
 */
export type ValuationKey = 'maxHp' | 'maxFatigue' | StatKey;

export type MoraleState = 'CONFIDENT' | 'STEADY' | 'WAVERING' | 'BREAKING' | 'FLEEING';

export type LevelUpRoll = Readonly<Record<RollKey, number>>;

export interface LevelUpAllocation {
  readonly selectedStats: readonly RollKey[];
  readonly roll: LevelUpRoll;
}

/** The pawn parts a person is drawn from. */
export interface Appearance {
  readonly bodyId: string;
  readonly bodyBaseId?: string;
  readonly headNeckId?: string;
  readonly hairId?: string;
  readonly backArmId?: string;
  readonly frontHandId?: string;
  readonly faceId?: string;
  readonly beardId?: string;
}

export interface TemporaryInjury {
  readonly instanceId: string;
  readonly templateId: string;
  readonly initialRecoveryDays: number;
  readonly remainingRecoveryDays: number;
  readonly inflictedDay: number;
}

export interface CaptiveInfo {
  readonly character: Mercenary;
  readonly sourceName: string;
  readonly sourceBackgroundId?: string;
  readonly sourceBackgroundName: string;
  readonly sourceAiType: string;
  readonly sourceUnitType: string;
  readonly sourceTier: number;
  readonly sourceWasBoss: boolean;
  readonly statAdjustments: readonly CaptiveStatAdjustment[];
}

export interface CaptiveStatAdjustment {
  readonly targetStat: ValuationKey;
  readonly sourceStat: ValuationKey;
  readonly value: number;
}

export type PartyInventory = readonly ItemInstance[];
