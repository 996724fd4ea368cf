/*
 * Finds out how old the web view is and what follows from that. The iOS version is read once per
 * call from the shell's value or the user agent, and both the graphics fallback and the version
 * warning build on it. Limits, switches and message texts come from the boot configuration, which
 * callers can replace.
 */
import { bootConfig, type BootConfig } from './bootConfig';

export interface IosVersion {
  readonly major: number;
  readonly minor: number;
  readonly patch: number;
}

/** The version that the native shell tells comes before the one in the user agent, which may be out of date. */
export function detectIosVersion(userAgent = navigator.userAgent): IosVersion | undefined {
  const told = globalThis.window?.__YL_IOS_SYSTEM_VERSION__;
  // An absent or unreadable value from the shell matches nothing, and the user agent is tried
  // next. There "iPhone OS 15_8" gives 15.8.0.
  const match =
    /^(\d+)(?:\.(\d+))?(?:\.(\d+))?/.exec(typeof told === 'string' ? told.trim() : '') ??
    /(?:CPU OS|CPU iPhone OS|iPhone OS) +(\d+)[._](\d+)(?:[._](\d+))?/i.exec(userAgent);
  if (!match) return undefined;
  // Groups that matched nothing are undefined and count as 0, so "17" becomes 17.0.0.
  const [major, minor, patch] = match.slice(1).map((part) => Number(part ?? 0));
  return { major: major!, minor: minor!, patch: patch! };
}

/** Old iOS web views may go blank when a page needs much of the graphics chip, so screens leave out video and effects there. */
export function isLegacyIosGpuFallback(userAgent = navigator.userAgent, config: BootConfig = bootConfig): boolean {
  const version = detectIosVersion(userAgent);
  if (!config.legacyIosGpuFallbackEnabled || !version) return false;
  // The minor version matters only within the last affected major. With a limit of 15.3, 15.4 is
  // out, yet 14.9 is in although 9 is greater than 3.
  return version.major === config.legacyIosGpuFallbackMaxMajor
    ? version.minor <= config.legacyIosGpuFallbackMaxMinor
    : version.major < config.legacyIosGpuFallbackMaxMajor;
}

export interface LowVersionWarning {
  readonly platform: 'ios' | 'android';
  readonly title: string;
  readonly message: string;
  readonly footer: string;
  readonly currentVersion: string;
  readonly recommendedVersion: string;
}

export function checkWebViewVersion(userAgent: string, config: BootConfig = bootConfig): LowVersionWarning | undefined {
  if (!config.lowVersionWarningEnabled) return undefined;
  const warning = (platform: LowVersionWarning['platform'], current: string, recommended: string): LowVersionWarning => ({
    platform,
    title: config.lowVersionWarningTitle,
    message: (platform === 'ios' ? config.lowVersionWarningIosMessage : config.lowVersionWarningAndroidMessage)
      .replaceAll('{current}', current)
      .replaceAll('{recommended}', recommended),
    footer: config.lowVersionWarningFooter,
    currentVersion: current,
    recommendedVersion: recommended,
  });

  const ios = detectIosVersion(userAgent);
  const { minRecommendedIosMajor: major, minRecommendedIosMinor: minor } = config;
  if (ios && (ios.major < major || (ios.major === major && ios.minor < minor)))
    return warning('ios', `${ios.major}.${ios.minor}.${ios.patch}`, `${major}.${minor}`);

  // An iOS version that is recent enough also gets here and leaves without a warning.
  if (!/android/i.test(userAgent)) return undefined;
  const chrome = /chrome\/(\d+)/i.exec(userAgent)?.[1];
  // An Android user agent without a Chrome number falls through and is warned about as
  // unrecognised.
  if (chrome && Number(chrome) >= config.minRecommendedChromeMajor) return undefined;
  return warning('android', chrome ?? '无法识别', String(config.minRecommendedChromeMajor));
}
