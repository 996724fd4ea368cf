/*
 * Reads the start-up settings from a table bundled as text and lays them over the defaults. The
 * keys of `defaults` decide what exists: each is looked up in the table and converted to the type
 * of its default, while unknown keys in the table are ignored. The result is computed once, when
 * the module loads.
 */
import table from '../../csv/boot_config.csv?raw';
import { parseRawRows } from '../data/table/pipeTable';

/** Used for keys that the table lacks. The table is read before the game's own code, so even a broken one must not stop the start. */
const defaults = {
  lowVersionWarningEnabled: true,
  minRecommendedChromeMajor: 111,
  minRecommendedIosMajor: 16,
  minRecommendedIosMinor: 0,
  acknowledgeStorageKey: '__YL_WEBVIEW_LOW_VERSION_ACK__',
  lowVersionWarningTitle: '当前 WebView 版本偏低',
  lowVersionWarningIosMessage:
    '当前系统为 iOS {current}，建议升级到 iOS {recommended} 或更高版本。请打开“设置”→“通用”→“软件更新”安装系统更新。升级前仍可点“继续游戏”尝试进入。',
  lowVersionWarningAndroidMessage:
    '当前 Android WebView/Chrome 内核版本为 {current}，建议升级到 {recommended} 或更高版本。请在应用商店更新“Android System WebView”和“Chrome”。升级前仍可点“继续游戏”尝试进入。',
  lowVersionWarningFooter: '',
  legacyIosGpuFallbackEnabled: true,
  legacyIosGpuFallbackMaxMajor: 15,
  legacyIosGpuFallbackMaxMinor: 3,
};

export type BootConfig = Readonly<typeof defaults>;

export function readBootConfig(text: string): BootConfig {
  // Rows without a value column go under undefined, which is never looked up, so their keys keep
  // the default. Of duplicate keys the last wins.
  const values = new Map(parseRawRows(text).map((row) => ['value' in row ? row.key : undefined, row.value ?? '']));
  const entries = Object.entries(defaults).map(([key, fallback]) => [key, readValue(key, values.get(key), fallback)]);
  return Object.fromEntries(entries) as BootConfig;
}

function readValue(key: string, value: string | undefined, fallback: boolean | number | string) {
  if (value === undefined) return fallback;
  if (typeof fallback === 'number') {
    const number = Number(value);
    // Text such as "abc" gives the default. Minor versions may be 0, but other numbers are raised
    // to at least 1.
    return Math.max(key.endsWith('Minor') ? 0 : 1, Number.isFinite(number) ? number : fallback);
  }
  if (value === '') return fallback;
  // Only "true", in any case, switches a setting on; "1" or "yes" means false.
  return typeof fallback === 'boolean' ? value.toLowerCase() === 'true' : value;
}

export const bootConfig = readBootConfig(table);
