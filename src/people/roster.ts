import { clamp } from '../data/numbers';
import type { Mercenary } from './types';

/** Three rows of nine: slot i stands in row floor(i / 9), the front row first. */
export const formationSlotCount = 27;
export const defaultMaxDeploySize = 12;
const defaultMaxRosterSize = 20;

type Roster = readonly Mercenary[];
/** A limit that a party may lack. */
type Limit = number | undefined;

const isLimit = (limit: Limit): limit is number => Number.isFinite(limit) && limit! > 0;

const clampDeploySize = (size: number): number => clamp(Math.floor(size), 1, formationSlotCount);

export const getMaxDeploySize = (stored: Limit, fallback: Limit = defaultMaxDeploySize): number =>
  clampDeploySize([stored, fallback].find(isLimit) ?? defaultMaxDeploySize);

export const getMaxRosterSize = (stored: Limit, fallback: Limit = defaultMaxRosterSize): number =>
  Math.floor([stored, fallback].find(isLimit) ?? defaultMaxRosterSize);

/** Members stationed in a stronghold leave room for others. */
export const countActiveRoster = (roster: Roster): number => roster.filter((member) => !member.stationedStrongholdId).length;

export const isRosterFull = (roster: Roster, limit: Limit): boolean => countActiveRoster(roster) >= getMaxRosterSize(limit);

const isDeployed = (member: Mercenary): member is Mercenary & { formationIndex: number } =>
  typeof member.formationIndex === 'number';

export const countDeployedMembers = (roster: Roster): number => roster.filter(isDeployed).length;

const hasDeployRoom = (roster: Roster, limit: Limit): boolean => countDeployedMembers(roster) < getMaxDeploySize(limit);

/** Null sends the newcomer to the reserve. */
export function findFreeFormationSlot(roster: Roster, limit: Limit): number | null {
  if (!hasDeployRoom(roster, limit)) return null;
  const held = new Set(roster.map((member) => member.formationIndex));
  for (let slot = 0; slot < formationSlotCount; slot++) if (!held.has(slot)) return slot;
  return null;
}

/** `target` null is the reserve. On a held slot the two members change places. */
export function canAssignFormationSlot(roster: Roster, memberId: string, target: number | null, limit: Limit): boolean {
  if (target === null) return true;
  if (!Number.isInteger(target) || target < 0 || target >= formationSlotCount) return false;
  const member = roster.find(({ id }) => id === memberId);
  if (!member) return false;
  const isSwap = roster.some(({ formationIndex }) => formationIndex === target);
  return isDeployed(member) || isSwap || hasDeployRoom(roster, limit);
}

export function trimFormationToDeployLimit(roster: Roster, limit: Limit): Roster {
  const deployed = roster.filter(isDeployed).sort((a, b) => a.formationIndex - b.formationIndex);
  const beyond = new Set<Mercenary>(deployed.slice(getMaxDeploySize(limit)));
  return beyond.size === 0 ? roster : roster.map((member) => (beyond.has(member) ? { ...member, formationIndex: null } : member));
}

const isResting = ({ unavailableUntilDay: until = 0 }: Mercenary, day: number): boolean => day < until;

export const isMemberUnavailable = (member: Mercenary, day: number): boolean =>
  Boolean(member.stationedStrongholdId) || isResting(member, day);

/** May have a fraction: a rest begins in the middle of a day. */
const unavailableDaysLeft = ({ unavailableUntilDay: until = 0 }: Mercenary, day: number): number => Math.max(0, until - day);

/** What keeps the member away, or null. */
export function unavailabilityReason(member: Mercenary, day: number): string | null {
  if (member.stationedStrongholdId) return '驻扎中';
  return isResting(member, day) ? (member.unavailableReason ?? '休战') : null;
}

/** The reason and, for a rest, the days that are left. */
export function unavailabilityLabel(member: Mercenary, day: number): string | null {
  const reason = unavailabilityReason(member, day);
  const days = member.stationedStrongholdId ? 0 : Math.ceil(unavailableDaysLeft(member, day));
  return reason && days > 0 ? `${reason} ${days} 天` : reason;
}

export const getDeployableMembers = (roster: Roster, day: number): Mercenary[] =>
  roster.filter((member) => isDeployed(member) && !isMemberUnavailable(member, day));
