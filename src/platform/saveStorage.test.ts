import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  importSaveArchive,
  buildSaveArchive,
  describeArchiveImport,
  parseSaveArchiveText,
  saveArchiveFileName,
} from './saveArchive';
import { migrateBrowserSavesToNative } from './saveMigration';
import { autoSaveSlot, type SaveSlotMeta } from './saveSlots';
import { hasAnySave, listSlotMetas, readAutoSaveMeta, readRawSave, writeRawSave } from './saveStorage';
import { browserStore } from './textStore';

const full = Object.assign(new Error('disk full'), { name: 'QuotaExceededError' });

/** Local storage with room for so many characters. */
function browser(room = Infinity): Map<string, string> {
  const kept = new Map<string, string>();
  const used = () => [...kept].reduce((sum, [key, text]) => sum + key.length + text.length, 0);
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    removeItem: (key: string) => kept.delete(key),
    setItem: (key: string, text: string) => {
      if (used() + key.length + text.length > room) throw full;
      kept.set(key, text);
    },
  });
  return kept;
}

/** The native app around the page. Returns its files. */
function phone(setItem?: () => Promise<void>): Map<string, string> {
  const files = new Map<string, string>();
  const plugin = {
    getItem: async ({ key }: { key: string }) => ({ value: files.get(key) }),
    setItem: setItem ?? (async ({ key, value }: { key: string; value: string }) => void files.set(key, value)),
    removeItem: async ({ key }: { key: string }) => void files.delete(key),
    getAppVersion: async () => ({ version: '1.2' }),
  };
  vi.stubGlobal('__YL_NATIVE_SHELL__', { platform: 'ios', plugins: { YLSaveStorage: plugin, YLSaveTransfer: {} } });
  return files;
}

const meta = (slotIndex: number, more: Partial<SaveSlotMeta> = {}): SaveSlotMeta => ({
  slotIndex,
  timestamp: 1000,
  day: 3.4,
  gold: 50,
  mercCount: 2,
  leaderName: '李牧',
  view: 'WORLD_MAP',
  ...more,
});
const save = (day: number, more = '') =>
  JSON.stringify({ tiles: [], party: { day, gold: 7, mercenaries: [{ name: '孙膑' }] }, more });

beforeEach(() => {
  browser();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('in a browser', () => {
  test('a save comes back as it was written, with its summary', async () => {
    expect(await hasAnySave()).toBe(false);
    await writeRawSave(1, save(3), meta(1));
    await writeRawSave(autoSaveSlot, save(4), meta(autoSaveSlot));
    expect(await readRawSave(1)).toBe(save(3));
    expect(await listSlotMetas()).toEqual([null, meta(1), null]);
    expect(await readAutoSaveMeta()).toEqual(meta(autoSaveSlot));
  });

  test('the save of the first versions stays in the first slot until another one is written there', async () => {
    localStorage.setItem('corvan_lantern_save', save(9));
    await writeRawSave(2, save(3), meta(2));
    expect((await listSlotMetas())[0]).toMatchObject({ day: 9, gold: 7, mercCount: 1, leaderName: '孙膑' });
    expect(await readRawSave(0)).toBe(save(9));
    await writeRawSave(0, save(4), meta(0));
    expect(await readRawSave(0)).toBe(save(4));
  });

  test('damaged summaries are made again from their saves', async () => {
    localStorage.setItem('corvan_save_slot_1', save(8));
    for (const broken of ['{', '{"0":1}', '[null, {"slotIndex": 1, "day": "soon"}]']) {
      localStorage.setItem('corvan_save_meta', broken);
      expect(await listSlotMetas()).toMatchObject([null, { slotIndex: 1, day: 8 }, null]);
    }
  });

  test('without room for both, the player’s save replaces the auto save', async () => {
    const kept = browser(900);
    await writeRawSave(autoSaveSlot, save(4, 'x'.repeat(300)), meta(autoSaveSlot));
    await writeRawSave(0, save(3, 'x'.repeat(300)), meta(0));
    expect(await readRawSave(0)).toContain('"day":3');
    expect(await readAutoSaveMeta()).toBeNull();

    const before = new Map(kept);
    await expect(writeRawSave(0, save(5, 'x'.repeat(900)), meta(0))).rejects.toBe(full);
    expect(kept).toEqual(before);
  });
});

test('the auto save is deleted in a step of its own, because a database has the free room only after it', async () => {
  const kept = new Map<string, string>();
  const sizeOf = (texts: Iterable<string | null>) => [...texts].reduce((sum, text) => sum + (text?.length ?? 0), 0);
  vi.spyOn(browserStore, 'read').mockImplementation(async (key) => kept.get(key) ?? null);
  vi.spyOn(browserStore, 'write').mockImplementation(async (changes) => {
    if (sizeOf(kept.values()) + sizeOf(Object.values(changes)) > 1100) throw full;
    for (const [key, text] of Object.entries(changes)) {
      if (text === null) kept.delete(key);
      else kept.set(key, text);
    }
  });
  await writeRawSave(autoSaveSlot, save(4, 'x'.repeat(300)), meta(autoSaveSlot));
  await writeRawSave(0, save(3), meta(0));
  await writeRawSave(0, save(5, 'x'.repeat(300)), meta(0));
  expect(await readRawSave(0)).toContain('"day":5');
  expect(await readAutoSaveMeta()).toBeNull();

  await writeRawSave(autoSaveSlot, save(6), meta(autoSaveSlot));
  const before = new Map(kept);
  await expect(writeRawSave(0, save(7, 'x'.repeat(900)), meta(0))).rejects.toBe(full);
  expect(kept).toEqual(before);
});

describe('on a phone', () => {
  test('a save that the app refuses is kept by the browser, and is the one that is loaded', async () => {
    const files = phone();
    await writeRawSave(0, save(3), meta(0));
    phone(() => Promise.reject(new Error('no disk'))).set('corvan_save_slot_0', files.get('corvan_save_slot_0')!);
    await writeRawSave(0, save(5), meta(0, { timestamp: 2000, day: 5 }));
    expect((await listSlotMetas())[0]).toMatchObject({ day: 5 });
    expect(await readRawSave(0)).toBe(save(5));

    browser(10);
    await expect(writeRawSave(0, save(6), meta(0))).rejects.toThrow(
      '原生文件存储失败：设备无法写入；旧浏览器存储回退失败：存储空间不足',
    );
  });

  test('the save written last is the one that is read, even if it is older than the copy in the other store', async () => {
    phone();
    const write = (day: number, timestamp: number) => writeRawSave(0, save(day), meta(0, { timestamp, day }));
    const refuseOnce = () =>
      vi.spyOn(globalThis.__YL_NATIVE_SHELL__!.plugins.YLSaveStorage, 'setItem').mockRejectedValueOnce(new Error('no disk'));
    await write(9, 2000);
    refuseOnce();
    await write(5, 1000);
    expect([(await listSlotMetas())[0]?.day, await readRawSave(0)]).toEqual([5, save(5)]);
    await write(4, 500);
    expect([(await listSlotMetas())[0]?.day, await readRawSave(0)]).toEqual([4, save(4)]);
  });

  test('a slot whose file can’t be read doesn’t look empty', async () => {
    phone();
    globalThis.__YL_NATIVE_SHELL__!.plugins.YLSaveStorage.getItem = () => Promise.reject(new Error('locked'));
    await expect(listSlotMetas()).rejects.toThrow('locked');
  });

  test('saves of the browser move into free slots; without room for all, they also stay where they are', async () => {
    await writeRawSave(0, save(10), meta(0, { timestamp: 1 }));
    await writeRawSave(2, save(12), meta(2, { timestamp: 1 }));
    const files = phone();
    await writeRawSave(0, save(20), meta(0));
    await writeRawSave(1, save(21), meta(1));
    expect(await migrateBrowserSavesToNative()).toBe(true);
    expect(files.get('corvan_save_slot_2')).toBe(save(10));
    expect(localStorage.getItem('corvan_save_slot_2')).toBe(save(12));

    files.delete('corvan_save_slot_1');
    expect(await migrateBrowserSavesToNative()).toBe(true);
    expect(files.get('corvan_save_slot_1')).toBe(save(12));
    expect(localStorage.getItem('corvan_save_slot_2')).toBeNull();
    expect(await migrateBrowserSavesToNative()).toBe(false);
  });
});

describe('the archive', () => {
  const entry = (slotIndex: number, raw: string | null = null) => ({
    slotIndex,
    raw,
    meta: raw === null ? null : meta(slotIndex),
  });
  const archive = {
    format: 'YL_SAVE_ARCHIVE',
    version: 1,
    exportedAt: 5,
    slots: [entry(0, save(1)), entry(1), entry(2)],
    autoSave: { raw: null, meta: null },
  };
  const slots = (second: unknown) => ({ slots: [entry(0, save(1)), second, entry(2)] });

  test.each([
    [{ version: 2 }, '存档归档版本不匹配'],
    [{ version: '1' }, '存档归档版本不匹配'],
    [{ exportedAt: 0 }, '存档归档导出时间无效'],
    [{ slots: [1, 2, 3, 4] }, '存档归档手动槽位数量必须为 3'],
    [{ slots: [entry(0), entry(1), entry(2)] }, '存档归档不包含任何可导入的存档'],
    [slots(null), '手动存档 2 结构无效'],
    [slots({ slotIndex: 1, raw: null, meta: meta(1) }), '手动存档 2 数据与元数据不一致'],
    [slots({ slotIndex: 1, raw: save(1), meta: meta(2) }), '手动存档 2 槽位编号不匹配'],
    [slots({ slotIndex: 1, raw: '{', meta: meta(1) }), '手动存档 2 不是有效存档数据'],
    [slots({ slotIndex: 1, raw: save(1), meta: { ...meta(1), gold: 'much' } }), '手动存档 2 元数据字段无效'],
    [{ autoSave: { raw: save(1), meta: meta(0) } }, '自动存档槽位编号无效'],
  ])('is refused for %j', (fault, complaint) => {
    expect(() => parseSaveArchiveText(JSON.stringify({ ...archive, ...fault }))).toThrow(complaint);
  });

  test('replaces all saves, or none when one can’t be written', async () => {
    const files = phone();
    await writeRawSave(0, save(30), meta(0));
    await writeRawSave(2, save(32), meta(2));
    const before = await buildSaveArchive();
    expect(await importSaveArchive(parseSaveArchiveText(JSON.stringify(archive)))).toBe(true);
    expect(await listSlotMetas()).toEqual([meta(0), null, null]);

    await importSaveArchive(before);
    const library = new Map(files);
    const { setItem } = globalThis.__YL_NATIVE_SHELL__!.plugins.YLSaveStorage;
    browser(0);
    globalThis.__YL_NATIVE_SHELL__!.plugins.YLSaveStorage.setItem = (item) =>
      item.value === save(2) ? Promise.reject(new Error('no disk')) : setItem(item);
    const twoSaves = { ...archive, slots: [entry(0, save(1)), entry(1, save(2)), entry(2)] };
    await expect(importSaveArchive(parseSaveArchiveText(JSON.stringify(twoSaves)))).rejects.toThrow('设备无法写入');
    expect(files).toEqual(library);
  });

  test('is described before it replaces anything', () => {
    const two = {
      ...archive,
      slots: [entry(0, save(1)), entry(1, save(1)), entry(2)],
      autoSave: { raw: save(1), meta: meta(-1) },
    };
    expect(describeArchiveImport({ archive: two, displayName: 'a.ylsave' })).toBe(
      '导入文件“a.ylsave”会覆盖当前整套存档库（2 个手动档，含自动存档）。导入后会返回主菜单，当前未保存进度会丢失。确定继续？',
    );
    expect(saveArchiveFileName(new Date(2026, 4, 2, 9, 7, 5))).toBe('yewlark-save-20260502-090705.ylsave');
  });
});
