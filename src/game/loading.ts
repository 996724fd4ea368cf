import { errorMessageOr } from '../platform/errorMessage';
import { waitTwoFrames } from '../platform/frames';
import { autoSaveSlot } from '../platform/saveSlots';
import { backupSaveBeforePerkMigration, readRawSave } from '../platform/saveStorage';
import { beginGame, gameStore, update } from './gameStore';
import { isOfOlderRules, parseSave, restoreGame } from './loadGame';
import { tellPlayer } from './questions';
import { buildSavePayload, noteKept } from './saving';

export const loadFromSlot = (slot: number): Promise<boolean> => load(slot);
export const loadAutoSave = (): Promise<boolean> => load(autoSaveSlot);

/** Loads one save at a time. False when no game was loaded: the running one is then unchanged, and the player was told of any error. */
async function load(slot: number): Promise<boolean> {
  if (gameStore.getState().isLoadingSave) return false;
  const leaving = new AbortController();
  update(() => ({ isLoadingSave: true }));
  const unsubscribe = gameStore.subscribe(({ isLoadingSave }) => {
    if (!isLoadingSave) leaving.abort();
  });
  try {
    // the loading screen is painted first: reading a world holds up the page for a moment
    await waitTwoFrames(leaving.signal);
    const raw = await readRawSave(slot);
    if (raw === null || leaving.signal.aborted) return false;
    const saved = parseSave(raw);
    if (isOfOlderRules(saved)) await backupSaveBeforePerkMigration(slot, raw);
    if (leaving.signal.aborted) return false;
    beginGame(restoreGame(saved));
    noteKept(buildSavePayload());
    return true;
  } catch (error) {
    if (leaving.signal.aborted) return false;
    const isAuto = slot === autoSaveSlot;
    console.error(isAuto ? '读取自动存档失败' : `读取第 ${slot + 1} 栏存档失败`, error);
    void tellPlayer(`${isAuto ? '自动读档失败' : '读档失败'}：${errorMessageOr(error, '未知错误')}`);
    return false;
  } finally {
    unsubscribe();
    if (!leaving.signal.aborted) update(() => ({ isLoadingSave: false }));
  }
}
