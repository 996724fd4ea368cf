import { errorMessageOr } from '../platform/errorMessage';
import { workInSlices } from '../platform/idle';
import { getAppVersion } from '../platform/nativeShell';
import { namelessLeader, type SaveSlotMeta } from '../platform/saveSlots';
import { migrateBrowserSavesToNative } from '../platform/saveMigration';
import { hasAnySave, writeFailure, writeRawSave } from '../platform/saveStorage';
import { gameStore, update, type Game, type GameView } from './gameStore';
import { tellPlayer } from './questions';
import { getSaveRefusal } from './systemMenu';
import { showToast } from './toast';

/** What a save holds, in this order. */
export interface SavePayload extends Pick<Game, 'tiles' | 'cities' | 'entities' | 'camps' | 'party' | 'view'> {
  readonly day: number;
  readonly currentCityId: string | null;
  readonly appVersion?: string;
}

/** The scenes that a save can lead back to. */
export const savedScenes: readonly GameView[] = ['WORLD_MAP', 'CITY', 'CAMP', 'CAMPAIGN', 'STRONGHOLD'];

/** During a battle the save leads to the map on which it began. Null while there is nothing to save, or a reason not to. */
export function buildSavePayload(): SavePayload | null {
  const game = gameStore.getState();
  if (!game.isGameActive || getSaveRefusal(game)) return null;
  const { tiles, cities, entities, camps, party, currentCity, view } = game;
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

/** The running game as it was last saved or loaded. */
let kept: SavePayload | null = null;

/** To be called with what was just written or read. */
export const noteKept = (payload: SavePayload | null): void => {
  kept = payload;
};

const cells = ['tiles', 'cities', 'entities', 'camps', 'party'] as const;

/** Whether the game has changed since it was last saved or loaded. */
export const isUnsaved = (payload: SavePayload): boolean => cells.some((cell) => payload[cell] !== kept?.[cell]);

let lastSave: Promise<unknown> = Promise.resolve();

/** One after the other: an earlier moment never overwrites a later one. */
export function saveCurrentGame(payload: SavePayload, slot: number): Promise<void> {
  const save = async (): Promise<void> => {
    const complete = { ...payload, appVersion: await getAppVersion() };
    await writeRawSave(slot, await writeOut(complete), describe(complete, slot));
    noteKept(payload);
    update(() => ({ hasSaveData: true }));
  };
  const saved = lastSave.then(save);
  lastSave = saved.catch(() => undefined);
  return saved;
}

/** False when nothing was saved: the slot is then unchanged, and the player was told of any error. */
export async function saveToSlot(slot: number): Promise<boolean> {
  const payload = buildSavePayload();
  if (!payload) {
    const refusal = getSaveRefusal(gameStore.getState());
    if (refusal) void tellPlayer(refusal);
    return false;
  }
  try {
    await saveCurrentGame(payload, slot);
    showToast(`手动存档 ${slot + 1} 已保存`);
    return true;
  } catch (error) {
    console.error('手动存档失败', error);
    await tellPlayer(`简牍告罄，无法刻录（存档失败）：${errorMessageOr(error, writeFailure)}`);
    return false;
  }
}

/** Called when the program starts: finds out whether there is a save to load. */
export async function findSaves(): Promise<void> {
  await migrateBrowserSavesToNative().catch((error: unknown) => console.warn('存档迁移或状态刷新失败', error));
  const hasSaveData = await hasAnySave().catch(() => false);
  update(() => ({ hasSaveData }));
}
