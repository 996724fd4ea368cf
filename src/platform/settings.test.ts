/*
 * Runs the settings module against a fake local storage, a Map that each test fills first. Because
 * the module reads and corrects the stored texts while it is being imported, a test prepares the
 * storage and then imports a fresh copy. The Map shows afterwards what was written back.
 */
import { afterEach, expect, test, vi } from 'vitest';

/** The settings of a player whose storage holds these texts. */
async function settingsWith(stored: Record<string, string>) {
  const kept = new Map(Object.entries(stored));
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  // Without the reset, the import would return the module already loaded, with the previous test's
  // values. The fake storage must be in place before it.
  vi.resetModules();
  return { kept, ...(await import('./settings')) };
}

afterEach(() => vi.unstubAllGlobals());

test('a first start stores every default', async () => {
  const { kept, settingsStore } = await settingsWith({});
  expect(settingsStore.getState()).toMatchObject({ bgmVolume: 0.3, sfxVolume: 0.55, bgmEnabled: true, fontScalePreset: 'M' });
  // Equal counts also prove that no two settings share a key.
  expect(kept.size).toBe(Object.keys(settingsStore.getState()).length);
  expect(kept.get('corvan_sfx_volume')).toBe('0.55');
});

test('damaged values become the default, others are brought within their bounds, and both are corrected in storage', async () => {
  const { kept, settingsStore } = await settingsWith({
    corvan_bgm_volume: '1.7',
    corvan_sfx_volume: 'abc',
    corvan_bgm_enabled: 'off',
    corvan_sfx_enabled: 'false',
    corvan_font_scale_preset: 'XL',
    corvan_combat_grid_visible: '1',
    corvan_combat_speed_multiplier: '3',
    corvan_combat_skill_icon_scale: '2',
  });
  // "off" leaves the music on because that switch is off only for "false". The speed 3 lies midway
  // between 2 and 4, so the slower one wins.
  expect(settingsStore.getState()).toMatchObject({
    bgmVolume: 1,
    sfxVolume: 0.55,
    bgmEnabled: true,
    sfxEnabled: false,
    fontScalePreset: 'M',
    combatGridVisible: false,
    combatSpeedMultiplier: 2,
    combatSkillIconScale: 1.4,
  });
  expect(kept.get('corvan_combat_skill_icon_scale')).toBe('1.4');
});

test('a change is stored at once, within its bounds, and leaves the rest alone', async () => {
  const { kept, settingsStore, changeSettings, soundVolume } = await settingsWith({ corvan_sfx_volume: '0.5' });
  changeSettings({ combatSpeedMultiplier: 3.5, bgmEnabled: false });
  expect(settingsStore.getState()).toMatchObject({ combatSpeedMultiplier: 4, bgmEnabled: false, sfxVolume: 0.5 });
  expect(kept.get('corvan_bgm_enabled')).toBe('false');
  // Turning off the music leaves effects at 0.5; the master switch below silences them.
  expect(soundVolume(settingsStore.getState())).toBe(0.5);
  changeSettings({ masterAudioEnabled: false });
  expect(soundVolume(settingsStore.getState())).toBe(0);
});

test('without storage the game still has its settings', async () => {
  // Every access to the storage now throws, so the values live in the store alone.
  vi.stubGlobal('localStorage', undefined);
  vi.resetModules();
  const { settingsStore, changeSettings } = await import('./settings');
  changeSettings({ fontScalePreset: 'L' });
  expect(settingsStore.getState().fontScalePreset).toBe('L');
});
