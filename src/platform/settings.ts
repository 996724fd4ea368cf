/*
 * Holds the player's settings in a zustand store and mirrors them as texts in local storage. One
 * table gives each setting its key and its reader; the names, the types, loading and saving are
 * all derived from it. On import the store is filled from storage, saving is subscribed, and the
 * whole state is written back once. Later changes pass through the same readers, and the
 * subscription then writes just the values that differ. The functions at the end turn a state into
 * scales and a loudness.
 */
import { createStore } from 'zustand/vanilla';
import { clamp } from '../data/numbers';
import { uiConfig } from '../data/uiConfig';
import { readStored, store } from './storage';

/** One setting: its key in storage, and how the text there is read. For an invalid text `read` returns the default. */
interface Setting<T> {
  readonly key: string;
  read(text: string | null): T;
}

/**
 * Blank text is caught first because `Number('')` is 0, which would pass for a stored value. "abc"
 * and "Infinity" give undefined too.
 */
const finite = (text: string | null): number | undefined => {
  const value = text === null || text.trim() === '' ? Number.NaN : Number(text);
  return Number.isFinite(value) ? value : undefined;
};

const number = (key: string, fallback: number, within: (value: number) => number): Setting<number> => ({
  key,
  // The bounds apply to the default as well. For a volume, "1.7" becomes 1, while "abc" becomes
  // the default.
  read: (text) => within(finite(text) ?? fallback),
});

const volume = (key: string, fallback: number) => number(key, fallback, (value) => clamp(value, 0, 1));

/** Any stored text but "false" means on. */
const switchedOn = (key: string, fallback: boolean): Setting<boolean> => ({
  key,
  read: (text) => (text === null ? fallback : text !== 'false'),
});

/**
 * `NoInfer` makes the compiler take the words from `allowed` alone, so a default outside the list
 * is a type error.
 */
const choice = <const T extends string>(key: string, allowed: readonly T[], fallback: NoInfer<T>): Setting<T> => ({
  key,
  read: (text) => allowed.find((word) => word === text) ?? fallback,
});

/**
 * Stricter than `switchedOn`: a text such as "1" gives the default, not true.
 */
const yesOrNo = (key: string, fallback: boolean): Setting<boolean> => ({
  key,
  read: (text) => (text === 'true' ? true : text === 'false' ? false : fallback),
});

export const sizes = ['S', 'M', 'L'] as const;
export type Size = (typeof sizes)[number];

export const unitDisplayModes = ['pawn', 'status', 'card'] as const;
export type UnitDisplayMode = (typeof unitDisplayModes)[number];

export const clampSkillIconScale = (scale: number): number =>
  clamp(scale, uiConfig.combatSkillIconScaleMin, uiConfig.combatSkillIconScaleMax);

/** The level nearest to `speed`; the slower one when two are equally near. */
export function snapCombatSpeed(speed: number, levels: readonly number[] = uiConfig.combatSpeedLevels): number {
  const distance = (level: number) => Math.abs(level - speed);
  // The strict `<` keeps the earlier level on a tie, so the levels must be in ascending order for
  // the slower one to win. With 1, 2 and 4, a speed of 3 gives 2 and 3.5 gives 4. An empty list
  // gives 1.
  return levels.reduce((best, level) => (distance(level) < distance(best) ? level : best), levels[0] ?? 1);
}

/**
 * `String(value)` of each setting must be a text that its reader turns back into the same value,
 * since both saving and changing go through text.
 */
const settings = {
  bgmVolume: volume('corvan_bgm_volume', 0.3),
  sfxVolume: volume('corvan_sfx_volume', 0.55),
  masterAudioEnabled: switchedOn('corvan_audio_master_enabled', true),
  bgmEnabled: switchedOn('corvan_bgm_enabled', true),
  sfxEnabled: switchedOn('corvan_sfx_enabled', true),
  fontScalePreset: choice('corvan_font_scale_preset', sizes, 'M'),
  combatFollowPlayerUnit: switchedOn('corvan_combat_follow_player_unit', true),
  combatGridVisible: yesOrNo('corvan_combat_grid_visible', uiConfig.combatTerrainGridVisibleDefault),
  combatSkillIconScale: number('corvan_combat_skill_icon_scale', uiConfig.combatSkillIconScaleDefault, clampSkillIconScale),
  combatPawnScalePreset: choice('corvan_combat_pawn_scale_preset', sizes, uiConfig.combatPawnScaleDefault),
  combatUnitDisplayMode: choice('corvan_combat_unit_display_mode', unitDisplayModes, uiConfig.combatUnitDisplayModeDefault),
  combatSpeedMultiplier: number('corvan_combat_speed_multiplier', uiConfig.combatSpeedDefault, snapCombatSpeed),
  combatClickEmptyHexToMoveWhenSkillSelected: switchedOn(
    'corvan_combat_click_empty_hex_to_move_when_skill_selected',
    uiConfig.combatClickEmptyHexToMoveWhenSkillSelectedDefault,
  ),
  gmAutoVictoryEnabled: yesOrNo('corvan_gm_auto_victory', false),
};

/**
 * Derived from the table, so a new entry there is enough to add a setting.
 */
export type GameSettings = {
  readonly [K in keyof typeof settings]: (typeof settings)[K] extends Setting<infer T> ? T : never;
};

const settingNames = Object.keys(settings) as (keyof GameSettings)[];

/** Reads every setting from the text that `textOf` returns for it. */
const readAll = (textOf: (name: keyof GameSettings) => string | null) =>
  Object.fromEntries(settingNames.map((name) => [name, settings[name].read(textOf(name))])) as unknown as GameSettings;

/**
 * Without `before`, every value is stored. As a subscriber it gets the previous state from zustand
 * and stores only what has changed.
 */
function keep(now: GameSettings, before?: GameSettings): void {
  for (const name of settingNames) if (now[name] !== before?.[name]) store(settings[name].key, String(now[name]));
}

export const readStoredSettings = (): GameSettings => readAll((name) => readStored(settings[name].key));

/** The player's own settings. They outlive every game and belong to no save. */
export const settingsStore = createStore<GameSettings>(readStoredSettings);
settingsStore.subscribe(keep);
// Subscribers aren't called for the initial state, so this call is what puts defaults and
// corrected values into storage.
keep(settingsStore.getState());

/** New values are read like stored ones, so that they stay within their bounds. */
export function changeSettings(changes: Partial<GameSettings>): void {
  // `??` lets false and 0 through as real changes, while undefined keeps the current value. The
  // result is a complete state, so `true` replaces the old one instead of merging.
  settingsStore.setState((current) => readAll((name) => String(changes[name] ?? current[name])), true);
}

const fontScales: Readonly<Record<Size, number>> = { S: 0.9, M: 1, L: 1.1 };
const pawnScales: Readonly<Record<Size, number>> = {
  S: uiConfig.combatPawnScaleSmall,
  M: uiConfig.combatPawnScaleMedium,
  L: uiConfig.combatPawnScaleLarge,
};

export const fontScale = ({ fontScalePreset }: GameSettings): number => fontScales[fontScalePreset];
export const pawnScale = ({ combatPawnScalePreset }: GameSettings): number => pawnScales[combatPawnScalePreset];

/** How loud sounds are to be played: 0 with either switch off. */
export const soundVolume = ({ masterAudioEnabled, sfxEnabled, sfxVolume }: GameSettings): number =>
  masterAudioEnabled && sfxEnabled ? sfxVolume : 0;
