import type { ItemInstance } from '../../data/items/types';
import type { RandomSource } from '../../data/random';
import type { Mercenary, TemporaryInjury } from '../../people/types';
import type { CombatUnit } from '../types';
import type { GemMaterialCounts } from './materialDrops';

/** How a battle ended, for the report and for everything that follows from it. */
export interface BattleResult {
  readonly resultId: string;
  readonly victory: boolean;
  /** Only ever with `victory` false. */
  readonly isRetreat: boolean;
  /** Nothing of this result may reach the band. */
  readonly isTrial: boolean;
  /** The report has been read: the loot is shown at once. */
  readonly isReported?: boolean;
  readonly roundsTotal: number;
  readonly enemyName: string;
  /** Fell and stay dead, in roster order. */
  readonly casualties: readonly BattleCasualty[];
  readonly survivors: readonly BattleSurvivor[];
  readonly enemiesKilled: number;
  readonly enemiesRouted: number;
  readonly recoveredItems: readonly RecoveredEquipment[];
  /** Offered, not yet taken. */
  readonly lootItems: readonly ItemInstance[];
  readonly gemMaterialRewards: GemMaterialCounts;
  readonly goldReward: number;
  readonly resourceRewards?: ResourceRewards;
  /** Brought back after a defeat; one at most. */
  readonly adRevivedIds: readonly string[];
}

export interface ResourceRewards {
  readonly food?: number;
  readonly medicine?: number;
  readonly repairSupplies?: number;
}

export interface BattleCasualty {
  readonly id: string;
  readonly name: string;
  readonly background: string;
  readonly temporaryInjuries: readonly TemporaryInjury[];
}

export interface BattleSurvivor extends BattleCasualty {
  readonly hpBefore: number;
  readonly hpAfter: number;
  readonly maxHp: number;
  readonly xpGained: number;
  readonly newTemporaryInjuries?: readonly NewInjury[];
  /** Fell, but lives with a permanent injury. */
  readonly cheatedDeath?: boolean;
  readonly injuryTraitId?: string;
  readonly injuryTraitName?: string;
  readonly revivedByAd?: boolean;
}

export interface NewInjury {
  readonly templateId: string;
  readonly name: string;
  readonly effectText: string;
  readonly recoveryDays: number;
}

export interface RecoveredEquipment {
  readonly ownerId: string;
  readonly ownerName: string;
  readonly items: readonly ItemInstance[];
}

/** A battle as its end finds it: scenario units are gone, the charmed are back on their own side. */
export interface EndedBattle {
  readonly victory: boolean;
  readonly isRetreat?: boolean;
  readonly playerUnits: readonly CombatUnit[];
  readonly enemyUnits: readonly CombatUnit[];
  readonly rounds: number;
  readonly enemyName: string;
  /** The band before the battle. */
  readonly roster: readonly Mercenary[];
  readonly bossLootIds?: readonly string[];
  readonly battleXpMultiplier?: number;
  readonly protagonistId?: string;
  readonly originId?: string;
  /** A trial: the band stays as it was, so nobody needs to cheat death. */
  readonly isTrial?: boolean;
  readonly rng?: RandomSource;
}
