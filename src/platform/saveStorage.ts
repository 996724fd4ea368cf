import { errorMessageOr, isQuotaExceededError } from './errorMessage';
import { getNativeShell } from './nativeShell';
import { autoSaveSlot, createMetaFromRawSave, manualSlots, parseJson, readSaveSlotMeta, type SaveSlotMeta } from './saveSlots';
import { browserStore, nativeStore, type TextChanges, type TextStore } from './textStore';

/*
 * The player's saves: each a long text with a summary beside it. On phones they lie in files of the native app; when that can't write one,
 * the web view's own storage takes it. If both hold a save for the same slot, the newer one counts.
 */

const metaListKey = 'corvan_save_meta';
const autoMetaKey = 'corvan_auto_save_meta';
/** The first versions had a single save. It is read as the first slot's while that is empty. */
const legacyKey = 'corvan_lantern_save';

export const rawSaveKey = (slot: number): string => (slot === autoSaveSlot ? 'corvan_auto_save' : `corvan_save_slot_${slot}`);

/** The first is the main store. The second takes saves that the first can't write. */
const stores = (): readonly TextStore[] => (getNativeShell() ? [nativeStore, browserStore] : [browserStore]);

export async function readRawFrom(store: TextStore, slot: number): Promise<string | null> {
  const raw = (await store.read(rawSaveKey(slot))) || null;
  return raw ?? (slot === 0 && store === browserStore ? (await store.read(legacyKey)) || null : null);
}

async function readMetaList(store: TextStore): Promise<(SaveSlotMeta | null)[]> {
  const stored = parseJson(await store.read(metaListKey));
  return manualSlots.map((slot) => readSaveSlotMeta(Array.isArray(stored) ? stored[slot] : null, slot));
}

export const readStoredMeta = async (store: TextStore, slot: number): Promise<SaveSlotMeta | null> =>
  slot === autoSaveSlot
    ? readSaveSlotMeta(parseJson(await store.read(autoMetaKey)), slot)
    : ((await readMetaList(store))[slot] ?? null);

interface Copy {
  readonly store: TextStore;
  readonly meta: SaveSlotMeta;
  /** 0 when its summary is lost. */
  readonly savedAt: number;
}

async function findCopy(store: TextStore, slot: number): Promise<Copy | null> {
  const meta = await readStoredMeta(store, slot);
  if (meta) return { store, meta, savedAt: meta.timestamp };
  const raw = await readRawFrom(store, slot);
  return raw === null ? null : { store, meta: createMetaFromRawSave(slot, raw), savedAt: 0 };
}

/** The newest first. Throws when a store can't be read and the other has no copy: the slot would look empty, and be saved over. */
async function findCopies(slot: number): Promise<Copy[]> {
  const answers = await Promise.allSettled(stores().map((store) => findCopy(store, slot)));
  const copies = answers.flatMap((answer) => (answer.status === 'fulfilled' && answer.value ? [answer.value] : []));
  const failure = answers.find((answer) => answer.status === 'rejected');
  if (copies.length === 0 && failure) throw failure.reason;
  return copies.toSorted((a, b) => b.savedAt - a.savedAt);
}

const readMeta = async (slot: number): Promise<SaveSlotMeta | null> => (await findCopies(slot))[0]?.meta ?? null;

export const listSlotMetas = (): Promise<(SaveSlotMeta | null)[]> => Promise.all(manualSlots.map(readMeta));

export const readAutoSaveMeta = (): Promise<SaveSlotMeta | null> => readMeta(autoSaveSlot);

/** The summary of the auto save, if that was written after this moment. */
export async function findAutoSaveSince(momentMs: number): Promise<SaveSlotMeta | null> {
  const [newest] = await findCopies(autoSaveSlot);
  return newest && newest.savedAt > momentMs ? newest.meta : null;
}

export const hasAnySave = async (): Promise<boolean> =>
  [...(await listSlotMetas()), await readAutoSaveMeta()].some((meta) => meta !== null);

export async function readRawSave(slot: number): Promise<string | null> {
  for (const { store } of await findCopies(slot)) {
    const raw = await readRawFrom(store, slot);
    if (raw !== null) return raw;
  }
  return null;
}

export async function writeSaveInto(store: TextStore, slot: number, raw: string, meta: SaveSlotMeta): Promise<void> {
  if (slot === autoSaveSlot) return store.write({ [rawSaveKey(slot)]: raw, [autoMetaKey]: JSON.stringify(meta) });
  const metas = (await readMetaList(store)).with(slot, meta);
  const changes = { [rawSaveKey(slot)]: raw, [metaListKey]: JSON.stringify(metas) };
  try {
    await store.write(changes);
  } catch (error) {
    if (store !== browserStore || !isQuotaExceededError(error)) throw error;
    await writeInPlaceOfAutoSave(changes, error);
  }
}

/**
 * When the browser has no room left, the auto save is deleted for the player's own save. That is a step of its own, because the room is
 * free only after it. If it still isn't enough, the auto save is put back.
 */
async function writeInPlaceOfAutoSave(changes: TextChanges, refusal: unknown): Promise<void> {
  const keys = [rawSaveKey(autoSaveSlot), autoMetaKey];
  const texts = await Promise.all(keys.map(browserStore.read));
  if (texts.every((text) => text === null)) throw refusal;
  const autoSave = Object.fromEntries(keys.map((key, place) => [key, texts[place]!]));
  await browserStore.write(Object.fromEntries(keys.map((key) => [key, null])));
  try {
    await browserStore.write(changes);
  } catch (error) {
    await browserStore.write(autoSave).catch((second: unknown) => console.warn('恢复自动存档失败', second));
    throw error;
  }
}

/** Shown to the player when an error has no Chinese message of its own. */
export const writeFailure = '设备无法写入';

/** Returns the store that has taken the save. Throws when none could; the slot is then unchanged. */
async function writeWithFallback(slot: number, raw: string, meta: SaveSlotMeta): Promise<TextStore> {
  const [main, fallback] = stores();
  try {
    await writeSaveInto(main!, slot, raw, meta);
    return main!;
  } catch (error) {
    if (!fallback) throw error;
    await writeSaveInto(fallback, slot, raw, meta).catch((second: unknown) => {
      const reasons = [
        `原生文件存储失败：${errorMessageOr(error, writeFailure)}`,
        `旧浏览器存储回退失败：${errorMessageOr(second, writeFailure)}`,
      ];
      throw new Error(reasons.join('；'), { cause: second });
    });
    console.warn('原生存档失败，已回退到旧浏览器存储', error);
    return fallback;
  }
}

export async function writeRawSave(slot: number, raw: string, meta: SaveSlotMeta): Promise<void> {
  const store = await writeWithFallback(slot, raw, meta);
  // an imported save can be older than a copy in the other store, which would then be read instead
  const misleading = (await findCopies(slot)).filter((copy) => copy.store !== store && copy.savedAt >= meta.timestamp);
  for (const copy of misleading) await removeSaveFrom(copy.store, slot);
}

export async function removeSaveFrom(store: TextStore, slot: number): Promise<void> {
  const texts = { [rawSaveKey(slot)]: null, ...(slot === 0 && { [legacyKey]: null }) };
  if (slot === autoSaveSlot) return store.write({ ...texts, [autoMetaKey]: null });
  await store.write({ ...texts, [metaListKey]: JSON.stringify((await readMetaList(store)).with(slot, null)) });
}

export async function removeSave(slot: number): Promise<void> {
  for (const store of stores()) await removeSaveFrom(store, slot);
}

/**
 * Keeps a copy of a save before it is first loaded under new rules for perks; one for each slot. When the storage is full, the save is
 * loaded without a copy: otherwise the player could never go on with it.
 */
export async function backupSaveBeforePerkMigration(slot: number, raw: string): Promise<void> {
  const key = `yl_background_v2_original_${slot === autoSaveSlot ? 'auto' : slot}`;
  for (const store of stores()) if (await store.read(key).catch(() => null)) return;
  try {
    await stores()[0]!.write({ [key]: raw });
  } catch (error) {
    if (!isQuotaExceededError(error)) throw error;
    console.warn('存储空间不足，未能备份旧存档', error);
  }
}
