/*
 * Reads the state of a raid for display, and ends the aftermath of one for gold. The stronghold
 * holds the phase and its days, but only ids for the camp and the army, so both are looked up in
 * the lists passed in and may be missing. The raid phase then decides which place is shown and
 * which day counts as its end. Only the repair yields a changed party.
 */
import { getCampaignConfig } from '../../data/campaignConfig';
import { distanceBetween } from '../sim/places';
import type { Camp, MapPoint, Party, WorldEntity } from '../types';
import { expectedRaidStrength, getGarrisonGuardStrength, getRaidSourceCampName, isRaidArmy } from './raidParties';
import { replaceStrongholds, resetStrongholdRaid } from './stronghold';
import type { Stronghold } from './types';

/* What the player sees of a raid, and the repairs after it. */

type Camps = readonly Camp[];
type Entities = readonly WorldEntity[];

export interface RaidLocator extends MapPoint {
  readonly label: string;
  readonly kind: 'SOURCE_CAMP' | 'RAID_ARMY' | 'STRONGHOLD';
}

const findSourceCamp = ({ raidSourceCampId }: Stronghold, camps: Camps): Camp | undefined =>
  camps.find(({ id }) => id === raidSourceCampId);

/**
 * The stored id comes first. If it is missing or matches nothing, an army that is raiding this
 * stronghold is taken instead.
 */
const findRaidEntity = ({ id, raidEntityId }: Stronghold, entities: Entities): WorldEntity | undefined =>
  entities.find((entity) => entity.id === raidEntityId) ??
  entities.find((entity) => isRaidArmy(entity) && entity.strongholdId === id);

/** The place to show for a raid: the camp that prepares it, the army, or the looted stronghold. */
export function getStrongholdRaidLocator(stronghold: Stronghold, camps: Camps, entities: Entities): RaidLocator | null {
  const { x, y, name, raidPhase } = stronghold;
  if (raidPhase === 'NONE') return null;
  if (raidPhase === 'RAIDED') return { x, y, label: name, kind: 'STRONGHOLD' };
  // During the warning there is no army to point at yet, so the camp is shown, or nothing if the
  // camp can't be found.
  if (raidPhase === 'WARNING') {
    const camp = findSourceCamp(stronghold, camps);
    return camp ? { x: camp.x, y: camp.y, label: getRaidSourceCampName(camp), kind: 'SOURCE_CAMP' } : null;
  }
  // Only MARCHING and RAIDING are left at this point, and in both the army itself marks the place.
  const army = findRaidEntity(stronghold, entities);
  return army ? { x: army.x, y: army.y, label: army.name, kind: 'RAID_ARMY' } : null;
}

/**
 * The setting is looked up by rank, with 300 as the default. A negative setting makes the repair
 * free.
 */
export const getRaidRepairCost = ({ rank }: Pick<Stronghold, 'rank'>): number =>
  Math.max(0, getCampaignConfig(`strongholdRaidRepairCost${rank}`, 300));

export interface StrongholdRaidStatus {
  readonly sourceCampName: string | null;
  readonly raidEntity: WorldEntity | null;
  /**
   * The strength of the army, or the forecast for the source camp while there is no army; 0 if
   * both are missing.
   */
  readonly raidStrength: number;
  readonly guardStrength: number;
  /**
   * Null unless an army is actually moving towards the stronghold.
   */
  readonly estimatedArrivalDays: number | null;
  /**
   * Null when the phase has no fixed end.
   */
  readonly phaseDaysRemaining: number | null;
  readonly repairCost: number;
}

/**
 * A march has no fixed end, because it lasts until the army arrives or is beaten.
 */
function phaseEnd({ raidPhase, raidDepartureDay, raidDeadlineDay, raidedUntilDay }: Stronghold): number | undefined {
  const ends = {
    NONE: undefined,
    WARNING: raidDepartureDay,
    MARCHING: undefined,
    RAIDING: raidDeadlineDay,
    RAIDED: raidedUntilDay,
  };
  return ends[raidPhase];
}

/** `day` with its fraction. */
export function getStrongholdRaidStatus(
  stronghold: Stronghold,
  camps: Camps,
  entities: Entities,
  day: number,
): StrongholdRaidStatus {
  const camp = findSourceCamp(stronghold, camps);
  const army = findRaidEntity(stronghold, entities);
  // An army without a speed is taken as standing still, so no arrival is estimated.
  const isMoving = stronghold.raidPhase === 'MARCHING' && army !== undefined && (army.speed ?? 0) > 0;
  // The lower limit prevents a division by zero.
  const tilesPerDay = Math.max(0.01, getCampaignConfig('strongholdRaidTravelTilesPerDay', 6.5));
  const end = phaseEnd(stronghold);
  // Both counts of days are rounded up. At 6.5 tiles a day, 20 tiles take 4 days; a phase that
  // ends on day 13 has 2 days left at day 11.25, and one that is overdue has 0. A strength of 0 on
  // the army also falls back to the forecast.
  return {
    sourceCampName: camp ? getRaidSourceCampName(camp) : null,
    raidEntity: army ?? null,
    raidStrength: Math.max(0, Math.round(army?.strength || (camp ? expectedRaidStrength(stronghold, camp) : 0))),
    guardStrength: getGarrisonGuardStrength(stronghold),
    estimatedArrivalDays: isMoving ? Math.ceil(distanceBetween(army, stronghold) / tilesPerDay) : null,
    phaseDaysRemaining: end === undefined ? null : Math.max(0, Math.ceil(end - day)),
    repairCost: getRaidRepairCost(stronghold),
  };
}

/** `cost` is the gold that was paid, or that would be needed. */
export interface RepairResult {
  /**
   * The party as it was passed in, if there is an error.
   */
  readonly party: Party;
  readonly cost: number;
  readonly error?: string;
}

/**
 * Ends the RAIDED phase at once instead of waiting for its last day. Other phases are refused, so
 * a raid under way can't be bought off here.
 */
export function repairRaidedStronghold(party: Party, strongholdId: string, day: number): RepairResult {
  const { strongholds } = party.campaignState;
  const ruin = strongholds.find(({ id }) => id === strongholdId);
  if (!ruin) return { party, cost: 0, error: '找不到该据点。' };
  if (ruin.raidPhase !== 'RAIDED') return { party, cost: 0, error: '该据点当前不需要修复。' };
  const cost = getRaidRepairCost(ruin);
  // The cost is returned along with the error, so that the caller can show what is needed. Gold
  // equal to the cost is enough.
  if (party.gold < cost) return { party, cost, error: `需要 ${cost} 金。` };
  const repaired = strongholds.map((stronghold) => (stronghold === ruin ? resetStrongholdRaid(ruin, day) : stronghold));
  // Strongholds and gold change in one new party, so a repair is never paid without being done.
  return { party: { ...replaceStrongholds(party, repaired), gold: party.gold - cost }, cost };
}
