import { errorMessageOr } from '../platform/errorMessage';
import { workInSlices } from '../platform/idle';
import { getAppVersion } from '../platform/nativeShell';
import { autoSaveSlot, namelessLeader, type SaveSlotMeta } from '../platform/saveSlots';
import { migrateBrowserSavesToNative } from '../platform/saveMigration';
import { hasAnySave, writeRawSave } from '../platform/saveStorage';
import { gameStore, update, type Game } from './gameStore';
import { tellPlayer } from './questions';

/** What a save holds, in this order. */
export interface SavePayload extends Pick<Game, 'tiles' | 'cities' | 'entities' | 'camps' | 'party' | 'view'> {
  readonly day: number;
  readonly currentCityId: string | null;
  readonly appVersion?: string;
}

/** A battle is saved as the map on which it began. Nothing is saved of the tutorial, nor while there is no game. */
export function buildSavePayload(): SavePayload | null {
  const { gameMode, isGameActive, corpsePreview, tiles, cities, entities, camps, party, currentCity, view } =
    gameStore.getState();
  if (gameMode !== 'STANDARD' || !isGameActive || corpsePreview) return null;
  return {
    tiles,
    cities,
    entities,
    camps,
    party,
    day: party.day,
    currentCityId: currentCity?.id ?? null,
    view: view === 'COMBAT' ? 'WORLD_MAP' : view,
  };
}

const entriesPerPiece = 400;

/** As `JSON.stringify`. A world takes too long for one frame: its lists are written piece by piece. */
export async function writeOut(payload: object): Promise<string> {
  const written: string[] = [];
  function* pieces(): Generator<() => void> {
    for (const [name, value] of Object.entries(payload)) {
      if (value === undefined) continue;
      const start = `${written.length > 0 ? ',' : ''}${JSON.stringify(name)}:`;
      if (!Array.isArray(value)) {
        yield () => written.push(start, JSON.stringify(value));
        continue;
      }
      written.push(start, '[');
      for (let from = 0; from < value.length; from += entriesPerPiece) {
        const entries = value.slice(from, from + entriesPerPiece);
        yield () => written.push(from > 0 ? ',' : '', JSON.stringify(entries).slice(1, -1));
      }
      written.push(']');
    }
  }
  await workInSlices(pieces(), (write) => write());
  return `{${written.join('')}}`;
}

const describe = ({ party, day, view, appVersion }: SavePayload, slotIndex: number): SaveSlotMeta => ({
  slotIndex,
  timestamp: Date.now(),
  day,
  gold: party.gold,
  mercCount: party.mercenaries.length,
  leaderName: party.mercenaries[0]?.name || namelessLeader,
  view,
  appVersion,
});

let lastSave: Promise<unknown> = Promise.resolve();

/** One after the other: an earlier moment never overwrites a later one. */
function saveCurrentGame(payload: SavePayload, slot: number): Promise<void> {
  const save = async (): Promise<void> => {
    const complete = { ...payload, appVersion: await getAppVersion() };
    await writeRawSave(slot, await writeOut(complete), describe(complete, slot));
    update(() => ({ hasSaveData: true }));
  };
  const saved = lastSave.then(save);
  lastSave = saved.catch(() => undefined);
  return saved;
}

/** False when nothing was saved; the player then knows why, and the slot holds what it held. */
export async function saveToSlot(slot: number): Promise<boolean> {
  const payload = buildSavePayload();
  if (!payload) return false;
  try {
    await saveCurrentGame(payload, slot);
    return true;
  } catch (error) {
    console.error('手动存档失败', error);
    await tellPlayer(`简牍告罄，无法刻录（存档失败）：${errorMessageOr(error, '未知错误')}`);
    return false;
  }
}

export async function autoSave(reason: 'timer' | 'combat'): Promise<void> {
  const payload = buildSavePayload();
  if (!payload) return;
  try {
    await saveCurrentGame(payload, autoSaveSlot);
    if (reason === 'combat') console.info('自动存档：战斗触发');
  } catch (error) {
    console.warn('自动存档失败', error);
  }
}

/** At the start of the program: whether there is anything to go on with. */
export async function findSaves(): Promise<void> {
  await migrateBrowserSavesToNative().catch((error: unknown) => console.warn('存档迁移或状态刷新失败', error));
  const hasSaveData = await hasAnySave().catch(() => false);
  update(() => ({ hasSaveData }));
}

const autoSaveMs = 120_000;

/** Every two minutes of calm on the map. */
export function keepSaving(): () => void {
  let timer: ReturnType<typeof setInterval>;
  const restart = (): void => {
    clearInterval(timer);
    const { view, saveDialogMode } = gameStore.getState();
    if (view === 'WORLD_MAP' && !saveDialogMode) timer = setInterval(() => void autoSave('timer'), autoSaveMs);
  };
  const cells = ['gameMode', 'isGameActive', 'view', 'saveDialogMode'] as const;
  const unsubscribe = gameStore.subscribe((game, before) => {
    if (cells.some((cell) => game[cell] !== before[cell])) restart();
  });
  restart();
  return () => {
    clearInterval(timer);
    unsubscribe();
  };
}
