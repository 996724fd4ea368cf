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

  const appSaves = new Map<number, string | null>();
  for (const slot of allSlots) appSaves.set(slot, await readRawFrom(nativeStore, slot));
  const isInApp = (raw: string): boolean => [...appSaves.values()].includes(raw);

  let hasMoved = false;
  for (const { slot, raw } of waiting) {
    if (isInApp(raw)) continue;
    const stored = await readStoredMeta(browserStore, slot);
    const target = await findTargetSlot(slot, appSaves, stored?.timestamp ?? 0);
    if (target === undefined) continue;
    await writeSaveInto(nativeStore, target, raw, { ...(stored ?? createMetaFromRawSave(slot, raw)), slotIndex: target });
    appSaves.set(target, await readRawFrom(nativeStore, target));
    hasMoved = true;
  }
  if (!waiting.every(({ raw }) => isInApp(raw))) return hasMoved;
  for (const { slot } of waiting) await removeSaveFrom(browserStore, slot);
  return true;
}

/** Its own slot if that is free or holds an older save, else any free one. For the auto save there is only its own. */
async function findTargetSlot(
  slot: number,
  appSaves: ReadonlyMap<number, string | null>,
  savedAt: number,
): Promise<number | undefined> {
  const older = await readStoredMeta(nativeStore, slot);
  if (appSaves.get(slot) === null || (older && older.timestamp < savedAt)) return slot;
  return slot === autoSaveSlot ? undefined : manualSlots.find((other) => appSaves.get(other) === null);
}
