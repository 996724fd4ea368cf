/*
 * Raises a stronghold in two ways: a building level is paid for and takes effect at once, while a
 * rank is paid for first and must then be defended. The rank path runs through a quote, which
 * checks obstacles before shortages; the start of the upgrade asks for the same quote, so what is
 * shown and what is allowed cannot differ. Refusals hand back the given party untouched together
 * with a reason. The two paths exclude each other, as buildings can only be raised while the
 * stronghold is ACTIVE and free of raids.
 */
import type { CampaignState } from '../campaign/types';
import type { City, Party } from '../types';
import { getBuildingLevel } from './bonuses';
import { orderStrongholdDefense } from './defence';
import type { DefendedDeed } from './founding';
import { builtBuildingCount } from './labels';
import { activateStronghold, findStronghold, updateStronghold } from './stronghold';
import {
  findStrongholdRank,
  nextStrongholdRank,
  strongholdBuildings,
  type StrongholdBuildingLevel,
  type StrongholdRankConfig,
} from './tables';
import type { Stronghold, StrongholdRank } from './types';

export * from './bonuses';

/* Upgrades of a stronghold: the levels of its buildings, and its rank, for which it must be defended. */

/** Null when the building has its highest level, or the highest that the stronghold's rank allows. */
export function getNextBuildingLevel(
  state: CampaignState,
  buildingId: string,
  strongholdId?: string,
): StrongholdBuildingLevel | null {
  const stronghold = findStronghold(state, strongholdId);
  if (!stronghold) return null;
  // Levels rise one at a time. With a building at level 2 the row for level 3 is sought, and the
  // result is null if the rank allows only 2 or the table has no such row.
  const next = getBuildingLevel(stronghold, buildingId) + 1;
  if (next > findStrongholdRank(stronghold.rank).maxBuildingLevel) return null;
  return strongholdBuildings.find((row) => row.buildingId === buildingId && row.level === next) ?? null;
}

export interface PartyChange {
  readonly party: Party;
  readonly error?: string;
}

export function upgradeStrongholdBuilding(party: Party, buildingId: string, strongholdId?: string): PartyChange {
  const state = party.campaignState;
  const stronghold = findStronghold(state, strongholdId);
  if (!stronghold) return { party, error: '尚未建立据点。' };
  if (stronghold.status !== 'ACTIVE') return { party, error: '据点尚未稳定，先处理守卫战。' };
  if (stronghold.raidPhase !== 'NONE') return { party, error: '袭击预警或遭劫期间不能升级建筑。' };
  // Asks with the id of the stronghold that was found, so that the checks above and the price
  // concern the same one even when the caller gave no id.
  const next = getNextBuildingLevel(state, buildingId, stronghold.id);
  if (!next) return { party, error: '该建筑已达当前据点等级上限。' };
  // Exactly the price is enough, and the gold can then fall to 0 but not below.
  if (party.gold < next.goldCost) return { party, error: '金钱不足。' };
  const campaignState = updateStronghold(state, stronghold.id, (site) => ({
    ...site,
    buildingLevels: { ...site.buildingLevels, [buildingId]: next.level },
  }));
  return { party: { ...party, gold: party.gold - next.goldCost, campaignState } };
}

export interface RankUpgradeQuote {
  readonly canUpgrade: boolean;
  /**
   * Filled also when the upgrade is possible, so it cannot serve as a test for refusal; canUpgrade
   * does that.
   */
  readonly reason: string;
  /** The reason, unless only buildings or gold are missing. */
  readonly obstacle: string | null;
  readonly stronghold: Stronghold | null;
  readonly nextRank: StrongholdRank | null;
  readonly nextRankConfig: StrongholdRankConfig | null;
}

/** Names the next rank and its requirements also when the upgrade is refused. */
export function getStrongholdRankUpgradeQuote(party: Party, strongholdId?: string): RankUpgradeQuote {
  const stronghold = findStronghold(party.campaignState, strongholdId);
  const nextRank = stronghold && nextStrongholdRank(stronghold.rank);
  const nextRankConfig = nextRank && findStrongholdRank(nextRank);
  const obstacle = findObstacle(stronghold, party);
  // The shortage is looked up only when there is no obstacle. That guarantees a stronghold and a
  // next rank, on which the two assertions rest.
  const refusal = obstacle ?? findShortage(stronghold!, party, nextRankConfig!);
  return { canUpgrade: refusal === null, reason: refusal ?? '可扩建据点', obstacle, stronghold, nextRank, nextRankConfig };
}

function findObstacle(stronghold: Stronghold | null, party: Party): string | null {
  if (!stronghold) return '尚未建立据点';
  // This check and the one before it must stay here, since findShortage relies on both. The more
  // particular RELOCATING comes before the general test for ACTIVE, or its own message would never
  // appear.
  if (!nextStrongholdRank(stronghold.rank)) return '据点已达最高等级';
  if (stronghold.status === 'RELOCATING') return '该据点正在迁移';
  if (stronghold.status !== 'ACTIVE') return '先处理当前据点袭击或扩建守卫战';
  if (stronghold.raidPhase !== 'NONE') return '袭击预警或遭劫期间不能扩建据点';
  return party.activeQuest ? '先处理当前委托' : null;
}

function findShortage(stronghold: Stronghold, party: Party, next: StrongholdRankConfig): string | null {
  // Missing buildings are named before missing gold, so a player who lacks both hears of the
  // buildings first.
  if (builtBuildingCount(stronghold) < next.minBuildings) return `需要至少 ${next.minBuildings} 座已建建筑`;
  return party.gold < next.goldCost ? `需要 ${next.goldCost} 金` : null;
}

/** The gold is spent now; the rank comes with the victory. */
export function startStrongholdRankUpgrade(party: Party, cities: readonly City[], strongholdId?: string): DefendedDeed {
  const { canUpgrade, reason, stronghold, nextRankConfig: next } = getStrongholdRankUpgradeQuote(party, strongholdId);
  if (!canUpgrade || !stronghold || !next) return { party, announcement: null, error: reason };
  const state = party.campaignState;
  // The current rank stays in force and the new one waits in pendingRank. As the status is no
  // longer ACTIVE, no periodic raid begins and no second upgrade can be started meanwhile.
  const growing: Stronghold = { ...stronghold, status: 'UPGRADING', underSiege: true, pendingRank: next.rankId };
  const order = orderStrongholdDefense(growing, 'UPGRADE_DEFENSE', party, cities);
  // The changed record is stored first and the stronghold is made the active one in that new
  // state.
  const campaignState = activateStronghold(
    updateStronghold(state, stronghold.id, () => growing),
    stronghold.id,
  );
  return {
    party: { ...party, gold: party.gold - next.goldCost, activeQuest: order.defenseQuest, campaignState },
    ...order,
    announcement: {
      title: '据点扩建开始',
      description: `${stronghold.name} 正在扩为「${next.name}」，敌人会趁扩建时来袭。`,
      effectSummary: `花费 ${next.goldCost} 金，击退守卫战后完成升级。`,
      hint: '前往世界地图击败袭寨敌军。',
    },
  };
}
