import { settingsTable } from '../data/table/settings';
import { twoDigits } from '../data/texts';
import { getNativeShell } from './nativeShell';
import { autoSaveSlot, isRecord, manualSlots, parseJson, validateSaveSlotMeta, type SaveSlotMeta } from './saveSlots';
import { hasAnySave, listSlotMetas, readAutoSaveMeta, readRawSave, removeSave, writeRawSave } from './saveStorage';

/* All saves in one file that the player can carry to another phone. */

const settings = settingsTable('save_archive');
const format = settings.readConfigText('archiveFormat', 'YL_SAVE_ARCHIVE');
const version = Math.max(1, settings.readConfigNumber('archiveVersion', 1));
const fileNamePrefix = settings.readConfigText('fileNamePrefix', 'yewlark-save');
const fileExtension = settings.readConfigText('fileExtension', 'ylsave').replace(/^\.+/, '');

/** A save and its summary. Either both are null or neither is. */
export interface ArchivedSave {
  /** The save's own text, as it lies in its slot. */
  readonly raw: string | null;
  readonly meta: SaveSlotMeta | null;
}

export interface SaveArchive {
  readonly format: string;
  readonly version: number;
  readonly exportedAt: number;
  readonly slots: readonly (ArchivedSave & { readonly slotIndex: number })[];
  readonly autoSave: ArchivedSave;
}

const demand = (holds: boolean, complaint: string): void => {
  if (!holds) throw new Error(complaint);
};

function readArchivedSave(value: unknown, label: string, slot?: number): ArchivedSave {
  demand(isRecord(value), `${label} 结构无效`);
  const { raw = null, meta = null } = value as { raw?: unknown; meta?: unknown };
  demand(raw === null || typeof raw === 'string', `${label} 类型无效`);
  return { raw: raw as string | null, meta: validateSaveSlotMeta(meta, label, slot) };
}

const isSaveText = (raw: string | null): boolean => raw === null || typeof (parseJson(raw) ?? 0) === 'object';

function validateArchiveSlot(value: unknown, slot: number): SaveArchive['slots'][number] {
  const label = `手动存档 ${slot + 1}`;
  const { raw, meta } = readArchivedSave(value, label, slot);
  demand(Number((value as { slotIndex?: unknown }).slotIndex) === slot, `${label} 槽位编号无效`);
  demand((raw === null) === (meta === null), `${label} 数据与元数据不一致`);
  demand(isSaveText(raw), `${label} 不是有效存档数据`);
  return { slotIndex: slot, raw, meta };
}

function validateArchiveAutoSave(value: unknown): ArchivedSave {
  const { raw, meta } = readArchivedSave(value, '自动存档');
  demand((raw === null) === (meta === null), '自动存档数据与元数据不一致');
  demand(meta === null || meta.slotIndex === autoSaveSlot, '自动存档槽位编号无效');
  demand(isSaveText(raw), '自动存档 不是有效存档数据');
  return { raw, meta };
}

/** Throws an error with a text for the player when something is wrong with the file. */
export function validateSaveArchive(value: unknown): SaveArchive {
  demand(isRecord(value), '存档归档 结构无效');
  const given = value as Readonly<Record<keyof SaveArchive, unknown>>;
  demand(given.format === format, '存档归档格式不匹配');
  demand(given.version === version, '存档归档版本不匹配');
  const exportedAt = Number(given.exportedAt);
  demand(Number.isFinite(exportedAt) && exportedAt > 0, '存档归档导出时间无效');
  demand(Array.isArray(given.slots) && given.slots.length === manualSlots.length, '存档归档手动槽位数量必须为 3');
  const slots = (given.slots as unknown[]).map(validateArchiveSlot);
  const autoSave = validateArchiveAutoSave(given.autoSave);
  demand(
    [...slots, autoSave].some(({ raw }) => raw !== null),
    '存档归档不包含任何可导入的存档',
  );
  return { format, version, exportedAt, slots, autoSave };
}

export function parseSaveArchiveText(text: string): SaveArchive {
  const parsed = parseJson(text || undefined);
  demand(parsed !== undefined && parsed !== null, '导入文件不是有效的存档归档');
  return validateSaveArchive(parsed);
}

export function saveArchiveFileName(date = new Date()): string {
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(twoDigits).join('');
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join('');
  return `${fileNamePrefix}-${day}-${time}.${fileExtension}`;
}

/** A slot whose save can't be found counts as empty, even if there is a summary of it. */
async function archiveSave(slot: number, meta: SaveSlotMeta | null): Promise<ArchivedSave> {
  const raw = meta && (await readRawSave(slot));
  return raw ? { raw, meta } : { raw: null, meta: null };
}

async function readLibrary(): Promise<SaveArchive> {
  const metas = await listSlotMetas();
  const slots: SaveArchive['slots'][number][] = [];
  for (const slot of manualSlots) slots.push({ slotIndex: slot, ...(await archiveSave(slot, metas[slot]!)) });
  const autoSave = await archiveSave(autoSaveSlot, await readAutoSaveMeta());
  return { format, version, exportedAt: Date.now(), slots, autoSave };
}

export const buildSaveArchive = async (): Promise<SaveArchive> => validateSaveArchive(await readLibrary());

/** Writes the new saves before it removes others, so that a phone that dies meanwhile still has saves. */
async function writeLibrary({ slots, autoSave }: SaveArchive): Promise<void> {
  const saves = [...slots, { slotIndex: autoSaveSlot, ...autoSave }];
  for (const { slotIndex, raw, meta } of saves) if (raw && meta) await writeRawSave(slotIndex, raw, meta);
  for (const { slotIndex, raw } of saves) if (!raw) await removeSave(slotIndex);
}

/** Replaces all saves. If that fails, the old ones are put back; if those can't be read first, nothing is replaced. */
export async function importSaveArchive(archive: SaveArchive): Promise<boolean> {
  const imported = validateSaveArchive(archive);
  const before = await readLibrary();
  try {
    await writeLibrary(imported);
  } catch (error) {
    await writeLibrary(before).catch((second: unknown) => console.warn('导入失败后恢复原存档失败', second));
    throw error;
  }
  return hasAnySave();
}

const transferPlugin = () => {
  const shell = getNativeShell();
  if (!shell) throw new Error('当前平台不支持存档导入导出');
  return shell.plugins.YLSaveTransfer;
};

export async function exportSaveArchive(): Promise<string | undefined> {
  const files = transferPlugin();
  const plainTextArchive = JSON.stringify(await buildSaveArchive());
  const answer = await files.exportArchive({ suggestedFileName: saveArchiveFileName(), plainTextArchive });
  return answer?.displayName?.trim();
}

export interface PickedArchive {
  readonly archive: SaveArchive;
  readonly displayName?: string;
}

export async function pickSaveArchive(): Promise<PickedArchive> {
  const { plainTextArchive, displayName } = await transferPlugin().importArchive();
  return { archive: parseSaveArchiveText(plainTextArchive), displayName };
}

export function describeArchiveImport({ archive: { slots, autoSave }, displayName }: PickedArchive): string {
  const count = slots.filter(({ raw }) => raw !== null).length;
  const contents = [count > 0 && `${count} 个手动档`, autoSave.raw !== null && '自动存档'].filter(Boolean).join('，含');
  const subject = displayName ? `导入文件“${displayName}”` : '这';
  return `${subject}会覆盖当前整套存档库（${contents || '无有效存档'}）。导入后会返回主菜单，当前未保存进度会丢失。确定继续？`;
}
