/*
 * Turns a save slot's data into the two strings shown for it: a date with time, and a label of
 * leader, day and gold.
 */
import { twoDigits } from '../../data/texts';
import { namelessLeader, type SaveSlotMeta } from '../../platform/saveSlots';

/** In the player's own time zone. */
export function formatSaveTimestamp(timestamp: number): string {
  const date = new Date(timestamp);
  // getMonth counts from 0, so the + 1 is what makes January read 01.
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(twoDigits).join('-');
  return `${day} ${[date.getHours(), date.getMinutes()].map(twoDigits).join(':')}`;
}

/**
 * A blank leader name falls back to namelessLeader, and a fractional day is cut, so 3.7 reads 第3天.
 */
export const formatSaveSlotLabel = ({ leaderName, day, gold }: SaveSlotMeta): string =>
  `${leaderName || namelessLeader} · 第${Math.floor(day)}天 · 金${gold}`;
