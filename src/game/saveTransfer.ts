/*
 * Moves all saves out of the app and back as one archive. Importing takes two steps: the picked
 * archive waits in the store until the player confirms or cancels. Reading and writing run through
 * `transfer`, which guards the busy flag and turns failures into toasts.
 */
import { errorMessageOr } from '../platform/errorMessage';
import { getNativeShell } from '../platform/nativeShell';
import { exportSaveArchive, importSaveArchive, pickSaveArchive } from '../platform/saveArchive';
import { hasAnySave } from '../platform/saveStorage';
import { isUserCancellation } from '../platform/textFile';
import { gameStore, resetToMainMenu, update } from './gameStore';
import { showToast } from './toast';

/* Exports all saves to one file, and imports them from one. Only in the native app. */

export const canTransferSaves = (): boolean => getNativeShell() !== undefined;

/** One at a time. When the player cancels, he needs no message. */
async function transfer(work: () => Promise<void>, complaint: string): Promise<void> {
  if (!canTransferSaves() || gameStore.getState().saveTransferBusy) return;
  // Nothing is awaited between the check and this line, so two calls can't both get through.
  update(() => ({ saveTransferBusy: true }));
  try {
    await work();
  } catch (error) {
    if (!isUserCancellation(error)) showToast(errorMessageOr(error, complaint));
  } finally {
    update(() => ({ saveTransferBusy: false }));
  }
}

export const exportSaveArchiveToFile = (): Promise<void> =>
  transfer(async () => {
    if (!(await hasAnySave())) return showToast('当前没有可导出的存档');
    const name = await exportSaveArchive();
    showToast(name ? `存档已导出：${name}` : '存档已导出');
  }, '存档导出失败');

export const pickSaveArchiveToImport = (): Promise<void> =>
  transfer(async () => {
    const picked = await pickSaveArchive();
    update(() => ({ pendingArchiveImport: picked }));
  }, '存档导入失败');

export const cancelSaveArchiveImport = (): void => update(() => ({ pendingArchiveImport: null }));

export function confirmSaveArchiveImport(): Promise<void> {
  const { pendingArchiveImport: picked } = gameStore.getState();
  // Cleared before the work starts, so a second confirmation finds nothing to import. After a
  // failure the archive must be picked again.
  cancelSaveArchiveImport();
  return transfer(async () => {
    if (!picked) return;
    try {
      await importSaveArchive(picked.archive);
      resetToMainMenu();
      showToast('存档导入完成，请在主菜单读档。', 4200);
    } finally {
      // Runs after a failed import too, so the main menu learns what storage holds now. The
      // `catch` keeps an error here from replacing that of the import.
      const hasSaveData = await hasAnySave().catch(() => false);
      update(() => ({ hasSaveData }));
    }
  }, '存档导入失败');
}
