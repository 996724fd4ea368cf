/** The three places for the player's own saves, and one that the game writes by itself. */
export const manualSlots = [0, 1, 2] as const;
export const autoSaveSlot = -1;
export const allSlots = [...manualSlots, autoSaveSlot];

/** The summary of a save, stored beside it so that lists needn't read the save itself. */
export interface SaveSlotMeta {
  readonly slotIndex: number;
  /** When it was saved, in milliseconds. */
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

/** Checks a summary from a file. Throws an error with a text for the player, in which `label` names the save. */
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

/** The stored summary, or `null` when it is missing or damaged. */
export function readSaveSlotMeta(value: unknown, slot: number): SaveSlotMeta | null {
  try {
    return validateSaveSlotMeta(value ?? null, '', slot);
  } catch {
    return null;
  }
}

/** Makes a lost summary again from the save. That doesn't tell when it was saved, so `timestamp` is the present. */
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
