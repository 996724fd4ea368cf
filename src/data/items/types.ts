/*
 * Describes items from catalogue to ownership; it holds only types, so nothing here runs.
 * Templates and owned items share `ItemFacts`, which lets helpers such as the label functions work
 * on both. A template adds the id of its kind, an instance its own id and what has happened to it,
 * and instances lie in equipment slots, bags or the party's inventory. All fields are read-only,
 * so a change means a new object.
 */
import type { AffixSpec } from '../table/subFormats';

export type ItemType =
  | 'WEAPON'
  | 'ARMOR'
  | 'HELMET'
  | 'SHIELD'
  | 'NET'
  | 'AMMO'
  | 'ACCESSORY'
  | 'CONSUMABLE'
  | 'TRADE_GOOD'
  | 'MATERIAL'
  | 'BLUEPRINT'
  | 'CAPTIVE';

export type Rarity = 'COMMON' | 'UNCOMMON' | 'RARE' | 'EPIC' | 'LEGENDARY' | 'UNIQUE';

/**
 * The list `weaponClasses` in `fields` repeats these words for reading tables, and the type
 * checker does not notice when one is missing there.
 */
export type WeaponClass =
  | 'sword'
  | 'axe'
  | 'mace'
  | 'flail'
  | 'cleaver'
  | 'spear'
  | 'polearm'
  | 'dagger'
  | 'bow'
  | 'crossbow'
  | 'throw'
  | 'hammer';

/**
 * A new slot makes the type checker demand entries in the records of `labels`, but not in the
 * array `equipmentSlotKeys`, which has to be extended by hand.
 */
export type EquipmentSlot = 'mainHand' | 'offHand' | 'armor' | 'helmet' | 'ammo' | 'accessory';

/** What the catalogue knows of a kind of item; an owned item carries a copy of it. */
export interface ItemFacts {
  readonly name: string;
  readonly type: ItemType;
  readonly value: number;
  readonly weight: number;
  /**
   * Below `maxDurability` the item counts as damaged, unless it is a consumable.
   */
  readonly durability: number;
  readonly maxDurability: number;
  /**
   * Absent means COMMON; `itemRarity` applies that rule.
   */
  readonly rarity?: Rarity;
  readonly description: string;

  readonly dmgMin?: number;
  readonly dmgMax?: number;
  /**
   * For weapons this holds the same numbers as `dmgMin` and `dmgMax`, so a change to one must
   * reach the other.
   */
  readonly damage?: readonly [min: number, max: number];
  readonly armorPen?: number;
  readonly armorDmg?: number;
  readonly shieldDamage?: number;
  readonly fatigueCost?: number;
  readonly range?: number;
  readonly hitChanceMod?: number;
  readonly twoHanded?: boolean;
  readonly weaponClass?: WeaponClass;
  /**
   * Weapon templates fill this from `weaponClass` when the table gives no class of its own.
   */
  readonly combatClass?: WeaponClass;
  readonly attackApCost?: number;
  readonly attackFatCost?: number;
  readonly adjacentHitPenalty?: number;
  readonly preferredRange?: number;
  readonly weaponKind?: string;
  readonly masteryClasses?: readonly WeaponClass[];
  readonly grantedAbilities?: readonly string[];
  readonly replaceBaseAbilities?: boolean;

  readonly maxFatiguePenalty?: number;
  readonly defenseBonus?: number;
  readonly rangedBonus?: number;

  readonly accessoryEffectType?: string;
  readonly accessoryEffectValue?: number;

  readonly subType?: string;
  readonly effectValue?: number;
  readonly tradeGoodId?: string;
  readonly materialTheme?: string;
  /**
   * Material templates set this to the same value as `rarity`.
   */
  readonly materialTier?: Rarity;
  readonly blueprintId?: string;
  readonly marketWeight?: number;

  readonly marketChanceVillage?: number;
  readonly marketChanceTown?: number;
  readonly marketChanceCapital?: number;
  readonly startingBackupWeaponId?: string;
}

export interface ItemTemplate extends ItemFacts {
  readonly id: string;
  /**
   * The templates for materials and blueprints set it equal to `id`; where it is missing,
   * `itemTemplateId` uses `id`.
   */
  readonly templateId?: string;
}

export type GemQuality = 'ROUGH' | 'COMPLETE' | 'REFINED' | 'FLAWLESS';

export interface GemInstance {
  readonly id: string;
  readonly gemId: string;
  readonly qualityId: GemQuality;
  readonly value: number;
}

export type ItemAffix = AffixSpec;

export type SocketSource = 'DROPPED' | 'FORGED';

/** What a reforging made of a piece, until the player takes it or keeps the old one. */
export interface PendingReforge {
  /** How often the piece had been reforged before. */
  readonly sequenceIndex: number;
  readonly fee: number;
  readonly materialId?: string;
  readonly materialCount?: number;
  readonly preserveSockets: boolean;
  readonly preservedAffixIds: readonly string[];
  readonly candidateAffixes: readonly ItemAffix[];
  readonly candidateSocketCount: number;
}

/** One owned item. Its `id` is its own, unique in the whole party. */
export interface ItemInstance extends ItemFacts {
  readonly id: string;
  /**
   * Materials with the same template id merge into one stack, which keeps the `id` of the
   * earliest.
   */
  readonly templateId?: string;
  /**
   * Counts only for MATERIAL, where absent means 1; `stackCount()` returns 1 for every other type.
   */
  readonly stackCount?: number;
  readonly captive?: import('../../people/types').CaptiveInfo;
  /**
   * Unlocking removes this key instead of storing false. Ask `isItemLocked`, since a pending
   * reforge locks the piece too.
   */
  readonly isLocked?: boolean;

  readonly socketCount?: number;
  readonly socketedGems?: readonly (GemInstance | null)[];
  readonly socketSource?: SocketSource;
  readonly socketBaseValue?: number;
  readonly socketBaseMaxDurability?: number;

  readonly mainAffix?: ItemAffix | null;
  readonly affixes?: readonly ItemAffix[];
  readonly affixSource?: string;
  readonly enemyLootAffixRuleVersion?: number;
  readonly legendaryAffixRuleVersion?: number;

  readonly forgedFromBlueprintId?: string;
  readonly forgedAffixValueMultiplier?: number;
  readonly reforgeSeed?: number;
  readonly reforgeCount?: number;
  /**
   * While this is set the piece stays locked, even if `isLocked` is absent.
   */
  readonly pendingReforge?: PendingReforge;

  readonly tradePurchasePrice?: number;
  /** What a market asks for a unique item before its own prices apply. */
  readonly marketBaseBuyPrice?: number;
  /** The piece drops after a victory without a roll. */
  readonly guaranteedEquipmentLoot?: boolean;
}

/**
 * Every slot has its key, and an empty one holds null.
 */
export type Equipment = Readonly<Record<EquipmentSlot, ItemInstance | null>>;
/**
 * Empty places hold null, so the length counts places, not items. The type does not fix that
 * length; `emptyBag` has four.
 */
export type Bag = readonly (ItemInstance | null)[];
