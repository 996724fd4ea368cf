/*
 * Keeps daily counters for a fixed set of favours as JSON in local storage. Reading drops unknown
 * favours, malformed day keys and unusable numbers, so the rest of the code works with clean
 * counts. A change reads all days, replaces one and writes everything back. When a write fails,
 * the counts stay in memory and take precedence until a later write succeeds.
 */
import { twoDigits } from '../data/texts';
import { readStored } from '../platform/storage';
import { isRecord, parseJson } from '../platform/saveSlots';

/* How often each favour was claimed, by calendar day of the device. */

export const adPlacementIds = [
  'G_STARTING_ROSTER_REFRESH',
  'RECRUIT_REFRESH',
  'MARKET_REFRESH',
  'LEVELUP_REROLL',
  'LEVELUP_ATTRIBUTE_RESET',
  'PERK_RESET',
  'DEFEAT_LAST_CHANCE',
] as const;
export type AdPlacementId = (typeof adPlacementIds)[number];

interface AdDayUsage {
  readonly placementUses: Readonly<Partial<Record<AdPlacementId, number>>>;
  /** Counted by older versions. It is kept, but not used. */
  readonly watchedTotal: number;
}
export type AdUsage = Readonly<Record<string, AdDayUsage>>;

const storageKey = 'yewlark_rewarded_ad_usage_v2';
const daysKept = 30;

/**
 * Uses the local getters, so the day turns at the player's midnight and not at UTC's. getMonth
 * starts at 0, hence the + 1. The padding makes text order equal date order, on which writeAdUsage
 * relies.
 */
export const localDayKey = (date = new Date()): string =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(twoDigits).join('-');

const isDayKey = (key: string): boolean => /^\d{4}-\d{2}-\d{2}$/.test(key);
const isLegacyKey = (key: string): boolean => /^\d+$/.test(key);

/**
 * 2.7 becomes 2, while -3, null and "abc" all become 0.
 */
function readCount(value: unknown): number {
  const count = Math.floor(Number(value ?? 0));
  return Number.isFinite(count) ? Math.max(0, count) : 0;
}

function readDay(value: unknown): AdDayUsage {
  const { placementUses, watchedTotal } = isRecord(value) ? value : {};
  const uses = isRecord(placementUses) ? placementUses : {};
  // Goes through the known ids instead of the stored keys, so favours that no longer exist
  // disappear here.
  const counts = adPlacementIds.map((id) => [id, readCount(uses[id])] as const).filter(([, count]) => count > 0);
  return { placementUses: Object.fromEntries(counts), watchedTotal: readCount(watchedTotal) };
}

/** Older versions used numbers as keys. The counts under the highest one are taken over as today's. */
function migrate(stored: Readonly<Record<string, unknown>>, today: string): AdUsage {
  const days = Object.keys(stored).filter(isDayKey);
  // A single proper day key is enough to ignore the numeric ones, which then vanish with the next
  // write.
  if (days.length > 0) return Object.fromEntries(days.map((key) => [key, readDay(stored[key])]));
  // Compared as numbers, since "99" would come before "100" in descending text order.
  const [latest] = Object.keys(stored)
    .filter(isLegacyKey)
    .sort((a, b) => Number(b) - Number(a));
  return latest === undefined ? {} : { [today]: readDay(stored[latest]) };
}

/** The counts while storage can't be written. */
let remembered: AdUsage | undefined;

export function readAdUsage(): AdUsage {
  // Set only after a failed write, when storage holds older counts than memory.
  if (remembered) return remembered;
  const stored = parseJson(readStored(storageKey));
  return isRecord(stored) ? migrate(stored, localDayKey()) : {};
}

export function writeAdUsage(usage: AdUsage): void {
  // The latest 30 days remain; older ones are dropped with each write.
  const newest = Object.entries(usage)
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .slice(0, daysKept);
  const kept = Object.fromEntries(newest);
  try {
    localStorage.setItem(storageKey, JSON.stringify(kept));
    // Storage is up to date again, so the next read goes back to it.
    remembered = undefined;
  } catch (error) {
    remembered = kept;
    console.warn('Ad usage storage write failed; using memory state for this session.', error);
  }
}

export const countToday = (id: AdPlacementId): number => readAdUsage()[localDayKey()]?.placementUses[id] ?? 0;

export function countUse(id: AdPlacementId): void {
  const usage = readAdUsage();
  const { placementUses, watchedTotal } = usage[localDayKey()] ?? { placementUses: {}, watchedTotal: 0 };
  const counted = { ...placementUses, [id]: (placementUses[id] ?? 0) + 1 };
  writeAdUsage({ ...usage, [localDayKey()]: { placementUses: counted, watchedTotal } });
}

export function forgetToday(): void {
  // Taking today's key out leaves the other days, which are written back without it.
  const { [localDayKey()]: _today, ...earlier } = readAdUsage();
  writeAdUsage(earlier);
}
