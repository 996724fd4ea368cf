import { errorMessageOr } from '../platform/errorMessage';
import { autoSaveSlot } from '../platform/saveSlots';
import { findAutoSaveSince, writeFailure } from '../platform/saveStorage';
import { gameStore, type Game } from './gameStore';
import { askPlayer } from './questions';
import { buildSavePayload, isUnsaved, savedScenes, saveCurrentGame, type SavePayload } from './saving';
import { showToast } from './toast';

/* Saves the game by itself, so that a closed page costs no more than about two minutes of play. */

type Occasion = 'beginning' | 'timer' | 'combat' | 'leaving';

/** When this page last wrote the auto save, and the time of the one from another page that the player wants to keep. */
let ownMs = 0;
let sparedMs = 0;

/** All pages share one auto save. What another one has written since this game began may be the player's newest progress. */
async function mayReplace(occasion: Occasion): Promise<boolean> {
  // a game that has just begun replaces no other auto save, however old
  const sinceMs = occasion === 'beginning' ? -1 : Math.max(gameStore.getState().begunAtMs, ownMs);
  const foreign = await findAutoSaveSince(sinceMs);
  if (!foreign) return true;
  if (occasion === 'beginning' || occasion === 'leaving' || foreign.timestamp === sparedMs) return false;
  const isAgreed = await askPlayer(
    `另一个窗口后来写过自动存档（${foreign.leaderName} · 第${Math.floor(foreign.day)}天）。要用本局进度覆盖吗？保留的话，本局不再自动存档。`,
    { title: '自动存档', confirmText: '覆盖', cancelText: '保留', mustBeAnswered: true },
  );
  if (!isAgreed) sparedMs = foreign.timestamp;
  return isAgreed;
}

async function write(payload: SavePayload, occasion: Occasion): Promise<void> {
  if (!isUnsaved(payload)) return;
  try {
    if (!(await mayReplace(occasion))) return;
    await saveCurrentGame(payload, autoSaveSlot);
    ownMs = Date.now();
    if (occasion === 'combat') console.info('自动存档：战斗触发');
  } catch (error) {
    console.warn('自动存档失败', error);
    if (occasion === 'timer') showToast(`自动存档失败：${errorMessageOr(error, writeFailure)}`);
  }
}

let last: Promise<void> = Promise.resolve();

/** Saves the game as it is now, after the saves that are still being written. */
export function autoSave(occasion: Occasion): Promise<void> {
  const payload = buildSavePayload();
  if (payload) last = last.then(() => write(payload, occasion));
  return last;
}

const autoSaveMs = 120_000;
const lookMs = 1000;

/** Whether a question about saves wouldn't interrupt the player in reading or deciding something. */
const isCalm = ({ view, saveDialogMode, question }: Game): boolean =>
  savedScenes.includes(view) && saveDialogMode === null && question === null;

/** Saves when a game begins, every two minutes or as soon after them as the scene allows, and when the page is hidden. */
export function keepSaving(): () => void {
  void autoSave('beginning');
  let savedMs = performance.now();
  const timer = setInterval(() => {
    if (performance.now() - savedMs < autoSaveMs || !isCalm(gameStore.getState())) return;
    savedMs = performance.now();
    void autoSave('timer');
  }, lookMs);
  const leave = (): void => {
    if (document.visibilityState === 'hidden' && savedScenes.includes(gameStore.getState().view)) void autoSave('leaving');
  };
  document.addEventListener('visibilitychange', leave);
  return () => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', leave);
  };
}
