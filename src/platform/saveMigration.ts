import { getNativeShell } from './nativeShell';
import { allSlots, autoSaveSlot, createMetaFromRawSave, manualSlots } from './saveSlots';
import { readRawFrom, readStoredMeta, removeSaveFrom, writeSaveInto } from './saveStorage';
import { browserStore, nativeStore } from './textStore';

/**
 * At each start on a phone, saves that lie in the web view's storage move into the files of the app. They stay where they are until
 * every one of them is found there.
 */
export async function migrateBrowserSavesToNative(): Promise<boolean> {
  if (!getNativeShell()) return false;
  const waiting: { slot: number; raw: string }[] = [];
  for (const slot of allSlots) {
    const raw = await readRawFrom(browserStore, slot);
    if (raw !== null) waiting.push({ slot, raw });
  }
  if (waiting.length === 0) return false;

  const home = new Map<number, string | null>();
  for (const slot of allSlots) home.set(slot, await readRawFrom(nativeStore, slot));
  const isHome = (raw: string): boolean => [...home.values()].includes(raw);

  let hasMoved = false;
  for (const { slot, raw } of waiting) {
    if (isHome(raw)) continue;
    const stored = await readStoredMeta(browserStore, slot);
    const target = await findRoom(slot, home, stored?.timestamp ?? 0);
    if (target === undefined) continue;
    await writeSaveInto(nativeStore, target, raw, { ...(stored ?? createMetaFromRawSave(slot, raw)), slotIndex: target });
    home.set(target, await readRawFrom(nativeStore, target));
    hasMoved = true;
  }
  if (!waiting.every(({ raw }) => isHome(raw))) return hasMoved;
  for (const { slot } of waiting) await removeSaveFrom(browserStore, slot);
  return true;
}

/** Its own place if that is free, or holds what the player has since saved over; else any free one. */
async function findRoom(slot: number, home: ReadonlyMap<number, string | null>, savedAt: number): Promise<number | undefined> {
  const older = await readStoredMeta(nativeStore, slot);
  if (home.get(slot) === null || (older && older.timestamp < savedAt)) return slot;
  return slot === autoSaveSlot ? undefined : manualSlots.find((other) => home.get(other) === null);
}
