/** The three places for the player's own saves, and one that the game writes by itself. */
export const manualSlots = [0, 1, 2] as const;
export const autoSaveSlot = -1;
export const allSlots = [...manualSlots, autoSaveSlot];

/** What a list of saves tells of one, without reading it. */
export interface SaveSlotMeta {
  readonly slotIndex: number;
  /** Milliseconds; when it was saved. */
  readonly timestamp: number;
  readonly day: number;
  readonly gold: number;
  readonly mercCount: number;
  readonly leaderName: string;
  readonly view: string;
  readonly appVersion?: string;
}

export const namelessLeader = '无名';

type Loose = Readonly<Record<string, unknown>>;

export const isRecord = (value: unknown): value is Loose => typeof value === 'object' && value !== null && !Array.isArray(value);

export function parseJson(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return undefined;
  }
}

const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value));
const trimmedText = (value: unknown): string | undefined => (typeof value === 'string' && value.trim()) || undefined;

/** A summary from outside, or `null`. Throws in the player's words what is wrong with it; `label` names the save. */
export function validateSaveSlotMeta(value: unknown, label: string, expectedSlot?: number): SaveSlotMeta | null {
  if (value === null) return null;
  if (!isRecord(value)) throw new Error(`${label} 结构无效`);
  const { slotIndex, timestamp, day, gold, mercCount, leaderName, view, appVersion } = value;
  const slot = Number(slotIndex);
  if (!Number.isInteger(slot)) throw new Error(`${label} 槽位编号无效`);
  if (expectedSlot !== undefined && slot !== expectedSlot) throw new Error(`${label} 槽位编号不匹配`);
  const numbers = { timestamp: Number(timestamp), day: Number(day), gold: Number(gold), mercCount: Number(mercCount) };
  if (!Object.values(numbers).every(Number.isFinite)) throw new Error(`${label} 元数据字段无效`);
  const version = trimmedText(appVersion);
  return {
    slotIndex: slot,
    ...numbers,
    leaderName: textOf(leaderName),
    view: textOf(view),
    ...(version && { appVersion: version }),
  };
}

/** The summary as stored, or `null` when there is none to rely on. */
export function readSaveSlotMeta(value: unknown, slot: number): SaveSlotMeta | null {
  try {
    return validateSaveSlotMeta(value ?? null, '', slot);
  } catch {
    return null;
  }
}

/** For a save whose summary is lost: everything but the time when it was saved. */
export function createMetaFromRawSave(slotIndex: number, raw: string): SaveSlotMeta {
  const parsed = parseJson(raw);
  const save = isRecord(parsed) ? parsed : {};
  const party = isRecord(save.party) ? save.party : {};
  const members = Array.isArray(party.mercenaries) ? party.mercenaries : [];
  const day = Number('day' in party ? party.day : save.day);
  const gold = Number(party.gold);
  const version = trimmedText(save.appVersion);
  return {
    slotIndex,
    timestamp: Date.now(),
    day: Number.isFinite(day) ? day : 1,
    gold: Number.isFinite(gold) ? gold : 0,
    mercCount: members.length,
    leaderName: trimmedText(members[0]?.name) ?? namelessLeader,
    view: trimmedText(save.view) ?? 'WORLD_MAP',
    ...(version && { appVersion: version }),
  };
}
