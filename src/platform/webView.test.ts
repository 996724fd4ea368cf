/*
 * Checks version detection, the warning for old web views, the graphics fallback and the reading
 * of the boot table. User agents are passed in as strings, so no real browser is needed.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { bootConfig, readBootConfig } from './bootConfig';
import { checkWebViewVersion, detectIosVersion, isLegacyIosGpuFallback } from './webView';

const iphone = (version: string) => `Mozilla/5.0 (iPhone; CPU iPhone OS ${version} like Mac OS X)`;
const android = 'Mozilla/5.0 (Linux; Android 12)';

afterEach(() => vi.unstubAllGlobals());

// Each row holds a user agent and the expected platform, current and recommended version;
// undefined means no warning. Android without a Chrome number is warned about, desktop Linux with
// an old Chrome is not.
test.each([
  [iphone('15_8'), ['ios', '15.8.0', '16.0']],
  [iphone('16_0'), undefined],
  [iphone('17_2_1'), undefined],
  [`${android} Chrome/100.0`, ['android', '100', '111']],
  [`${android} Chrome/111.0`, undefined],
  [android, ['android', '无法识别', '111']],
  ['Mozilla/5.0 (X11; Linux) Chrome/90.0', undefined],
])('the version warning of %s', (userAgent, expected) => {
  const warning = checkWebViewVersion(userAgent);
  expect(warning && [warning.platform, warning.currentVersion, warning.recommendedVersion]).toEqual(expected);
  // No braces may remain, which shows that the placeholders in the message were filled.
  expect(warning?.message ?? '').not.toMatch(/[{}]/);
});

test('the version that the shell tells wins over an old user agent', () => {
  // The spaces are trimmed, and the missing minor and patch become 0.
  vi.stubGlobal('window', { __YL_IOS_SYSTEM_VERSION__: ' 17 ' });
  expect(detectIosVersion(iphone('12_0'))).toEqual({ major: 17, minor: 0, patch: 0 });
});

test('the graphics-safe mode ends with 15.3, and the shipped table leaves it off', () => {
  // The switch is turned on in a copy, because with the shipped table every version would give
  // false.
  const on = { ...bootConfig, legacyIosGpuFallbackEnabled: true };
  expect(['14_9', '15_3', '15_4', '16_0'].map((version) => isLegacyIosGpuFallback(iphone(version), on))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect(isLegacyIosGpuFallback(iphone('14_9'))).toBe(false);
});

describe('the boot table', () => {
  test('any text gives a configuration', () => {
    expect(readBootConfig('').minRecommendedIosMajor).toBe(16);
    // The first line says "name" instead of "key", and the 20 below it is not taken.
    expect(readBootConfig('name|value\nminRecommendedIosMajor|20').minRecommendedIosMajor).toBe(16);
  });

  test('the last of two lines with the same key counts, and an empty number becomes the smallest allowed', () => {
    const config = readBootConfig(
      'key|value\nminRecommendedIosMajor|17\nminRecommendedIosMajor|18\nminRecommendedChromeMajor|\nlowVersionWarningEnabled|no',
    );
    expect(config).toMatchObject({ minRecommendedIosMajor: 18, minRecommendedChromeMajor: 1, lowVersionWarningEnabled: false });
  });
});
