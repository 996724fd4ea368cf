/*
 * Works out the daily gold of each stronghold from its linked cities and its roads, and adds it up
 * for the whole campaign. The summary takes its figures from the same function as a single
 * stronghold, so the total equals the sum of the entries.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import type { CampaignState } from '../campaign/types';
import type { Stronghold } from './types';

/* What the trade roads bring in every day. */

const linkedCityCount = ({ linkedCityIds }: Stronghold): number => new Set(linkedCityIds).size;

/**
 * Two different cities with road level 2 bring 2 * (35 + 2 * 15) = 130 with the default settings,
 * and 65 while raiders loot. A city listed twice counts once.
 */
export function getStrongholdDailyIncome(stronghold: Stronghold): number {
  const { status, raidPhase, roadLevel } = stronghold;
  if (status !== 'ACTIVE' || raidPhase === 'RAIDED') return 0;
  // A road level below 1 is paid as level 1, though the summary reports it as it is, or as 0 if
  // negative.
  const perCity =
    getCampaignConfig('strongholdLinkedCityIncomeBase', 35) +
    Math.max(1, roadLevel) * getCampaignConfig('strongholdLinkedCityIncomePerRoad', 15);
  const share = raidPhase === 'RAIDING' ? getCampaignConfig('strongholdRaidingIncomeMultiplier', 0.5) : 1;
  return Math.max(0, Math.round(linkedCityCount(stronghold) * perCity * share));
}

export interface StrongholdIncome {
  readonly strongholdId: string;
  readonly name: string;
  readonly income: number;
  readonly linkedCityCount: number;
  readonly roadLevel: number;
}

export interface StrongholdIncomeSummary {
  readonly totalIncome: number;
  readonly entries: readonly StrongholdIncome[];
}

export function getStrongholdIncomeSummary({ strongholds }: CampaignState): StrongholdIncomeSummary {
  const entries = strongholds.map((stronghold) => ({
    strongholdId: stronghold.id,
    name: stronghold.name,
    income: getStrongholdDailyIncome(stronghold),
    linkedCityCount: linkedCityCount(stronghold),
    roadLevel: Math.max(0, stronghold.roadLevel),
  }));
  return { totalIncome: entries.reduce((sum, { income }) => sum + income, 0), entries };
}
