/*
 * Turns saved or partial records into full strongholds, and keeps the campaign's list and its
 * active stronghold in step. Changes to the list go through `withStrongholds`, which picks the
 * active one again from the new list, so a lookup without an id sees the latest data. The raid
 * part clears a finished raid and sets the next raid day from a hash of place, day and level, not
 * from a running random source.
 */
import { clamp } from '../../data/numbers';
import { keepList, keepRecord } from '../../data/sameRecord';
import type { CampaignState } from '../campaign/types';
import { hashToUnitFloat } from '../campaign/roll';
import type { Party } from '../types';
import { findStrongholdRank, strongholdRankOrder } from './tables';
import type { Stronghold, StrongholdRank, StrongholdStatus } from './types';

/* The band's strongholds as the campaign keeps them, and the days between raids on one. */

type Stored = Partial<Stronghold>;

/**
 * A record at (29.6, 30.2) that is first in the list becomes `stronghold-30-30-1`. The last number
 * keeps two records at the same spot apart.
 */
export const resolveStrongholdId = ({ id, x, y }: Stored, place = 0): string =>
  id || `stronghold-${Math.round(x ?? 0)}-${Math.round(y ?? 0)}-${place + 1}`;

/** Old saves have a level instead of a rank. */
function rankOf({ rank, level = 1 }: Stored): StrongholdRank {
  // A known rank wins over the level. Without one, level 3 gives index 2, CASTLE, and levels
  // outside the range take the nearest end.
  const known = strongholdRankOrder.find((id) => id === rank);
  return known ?? strongholdRankOrder[clamp(Math.floor(level) - 1, 0, strongholdRankOrder.length - 1)]!;
}

function statusOf({ status, underSiege, ...stored }: Stored): StrongholdStatus {
  const { relocationTargetX, relocationTargetY, relocationCompleteDay } = stored;
  // A move needs a target and a day of arrival. If one is missing, the stronghold counts as
  // active, since RELOCATING would keep its storehouse closed.
  const isOnTheWay = [relocationTargetX, relocationTargetY, relocationCompleteDay].every(Number.isFinite);
  if (status === 'RELOCATING' && !isOnTheWay) return 'ACTIVE';
  // The siege flag decides only where no status was saved.
  return status ?? (underSiege ? 'UNDER_SIEGE' : 'ACTIVE');
}

/**
 * `||` also turns NaN into 0. So 7.9 becomes 7, and -3 becomes 0.
 */
const wholeSupply = (amount: number | undefined): number => Math.max(0, Math.floor(amount || 0));

/** A new stronghold, or one from a save: what it lacks is as on its first day. `place` in the list names those without an id. */
export function normalizeStronghold(stored: Stored, place = 0): Stronghold {
  const { lastVisitedDay } = stored;
  const rank = rankOf(stored);
  const status = statusOf(stored);
  // The level comes from the rank's row, so a saved level that disagrees with the rank is
  // replaced.
  const { level, raidGapMin } = findStrongholdRank(rank);
  // The stored fields are spread first: those without a default, such as the raid and relocation
  // days, pass through, and the ones worked out below win. A missing raid day is counted from the
  // last visit: day 12 and a shortest gap of 20 give day 32.
  return {
    ...stored,
    id: resolveStrongholdId(stored, place),
    name: stored.name || '战团前哨',
    x: stored.x ?? 0,
    y: stored.y ?? 0,
    rank,
    level,
    pendingRank: stored.pendingRank ?? null,
    status,
    underSiege: status !== 'RELOCATING' && (Boolean(stored.underSiege) || status === 'UNDER_SIEGE'),
    establishedDay: stored.establishedDay ?? lastVisitedDay ?? 1,
    lastYieldDay: stored.lastYieldDay ?? lastVisitedDay ?? 1,
    lastEconomyDay: stored.lastEconomyDay ?? stored.lastYieldDay ?? lastVisitedDay ?? 1,
    nextRaidDay: stored.nextRaidDay ?? (lastVisitedDay ?? 1) + raidGapMin,
    raidPhase: stored.raidPhase ?? 'NONE',
    raidDefenderDefeated: Boolean(stored.raidDefenderDefeated),
    buildingLevels: stored.buildingLevels ?? {},
    integrity: stored.integrity ?? 100,
    garrison: stored.garrison ?? 0,
    roadLevel: stored.roadLevel ?? 0,
    linkedCityIds: stored.linkedCityIds ?? [],
    pendingCaravanCityIds: stored.pendingCaravanCityIds ?? [],
    interruptedLinkedCityIds: stored.interruptedLinkedCityIds ?? [],
    storageInventory: stored.storageInventory ?? [],
    storedFood: wholeSupply(stored.storedFood),
    storedMedicine: wholeSupply(stored.storedMedicine),
    storedRepairSupplies: wholeSupply(stored.storedRepairSupplies),
  };
}

/** The campaign with these strongholds, and an active one among them. */
export function withStrongholds(state: CampaignState, list: readonly Stronghold[]): CampaignState {
  const strongholds = keepList(state.strongholds, list);
  // Looks the active stronghold up in the new list, because the object in `state` may be from
  // before the change. If its id is gone, the first one takes over, and an empty list gives null.
  const stronghold = strongholds.find(({ id }) => id === state.activeStrongholdId) ?? strongholds[0] ?? null;
  return keepRecord<CampaignState>(state, { ...state, strongholds, stronghold, activeStrongholdId: stronghold?.id ?? null });
}

/**
 * An id that isn't in the list makes the first stronghold active.
 */
export const activateStronghold = (state: CampaignState, activeStrongholdId: string): CampaignState =>
  withStrongholds({ ...state, activeStrongholdId }, state.strongholds);

/**
 * If no stronghold has this id, `change` isn't called and the strongholds stay as they were.
 */
export const updateStronghold = (
  state: CampaignState,
  strongholdId: string,
  change: (stronghold: Stronghold) => Stronghold,
): CampaignState =>
  withStrongholds(
    state,
    state.strongholds.map((stronghold) => (stronghold.id === strongholdId ? change(stronghold) : stronghold)),
  );

export const setActiveStronghold = (party: Party, strongholdId: string): Party => ({
  ...party,
  campaignState: activateStronghold(party.campaignState, strongholdId),
});

/**
 * Takes the whole list: a stronghold left out of it is gone from the campaign.
 */
export const replaceStrongholds = (party: Party, strongholds: readonly Stronghold[]): Party => ({
  ...party,
  campaignState: withStrongholds(party.campaignState, strongholds),
});

/** Without an id, the active one. */
export const findStronghold = (state: CampaignState, strongholdId?: string | null): Stronghold | null =>
  strongholdId ? (state.strongholds.find(({ id }) => id === strongholdId) ?? null) : state.stronghold;

/**
 * Both ends of the gap can be drawn. On day 10 with a gap of 20 to 30, a roll of 0.5 gives 10 + 20
 * + floor(0.5 * 11) = 35. The gap is at least one day, and a longest gap below the shortest is
 * raised to it.
 */
export function rollNextRaidDay(stronghold: Pick<Stronghold, 'x' | 'y' | 'rank' | 'level'>, day: number): number {
  const { raidGapMin, raidGapMax } = findStrongholdRank(stronghold.rank);
  const shortest = Math.max(1, Math.floor(raidGapMin));
  const longest = Math.max(shortest, Math.floor(raidGapMax));
  const roll = hashToUnitFloat(Math.round(stronghold.x), Math.round(stronghold.y), day, stronghold.level, 17);
  return day + shortest + Math.floor(roll * (longest - shortest + 1));
}

/** How near a camp must lie to send raiders. */
export const getStrongholdRaidRadius = ({ rank }: Pick<Stronghold, 'rank'>): number =>
  Math.max(0, findStrongholdRank(rank).raidRadius);

/** Raiders are in it, or it hasn't recovered from them. */
export const isLooted = ({ raidPhase }: Stronghold): boolean => raidPhase === 'RAIDING' || raidPhase === 'RAIDED';

/** Ends a raid, whatever its outcome, and draws the day of the next one. */
export function resetStrongholdRaid(stronghold: Stronghold, day: number, keepGuardRespawnDay = true): Stronghold {
  // Only a siege is turned back into ACTIVE, so a stronghold that is being extended or moved keeps
  // its status. The day is rounded down, so that a raid ended at 41.7 is counted from day 41.
  return {
    ...stronghold,
    status: stronghold.status === 'UNDER_SIEGE' ? 'ACTIVE' : stronghold.status,
    underSiege: false,
    raidPhase: 'NONE',
    raidSourceCampId: undefined,
    raidEntityId: undefined,
    raidWarningDay: undefined,
    raidDepartureDay: undefined,
    raidDeadlineDay: undefined,
    raidedUntilDay: undefined,
    raidDefenderDefeated: false,
    guardRespawnDay: keepGuardRespawnDay ? stronghold.guardRespawnDay : undefined,
    nextRaidDay: rollNextRaidDay(stronghold, Math.floor(day)),
  };
}
