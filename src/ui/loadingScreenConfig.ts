/*
 * Turns the key and value rows of the loading screen's table into one typed record. The two key
 * lists drive both the checks and the type, so a new setting needs its name in one of them and a
 * row in the table.
 */
import { rawRows } from '../data/table/tables';

const texts = [
  'videoSrc',
  'posterSrc',
  'uprightPosterSrc',
  'background',
  'shade',
  'titleColor',
  'textColor',
  'accentColor',
  'trackColor',
  'mapTitle',
  'mapText',
  'generateText',
  'saveText',
  'mapErrorTitle',
  'mapErrorText',
  'slowText',
  'sceneErrorTitle',
  'connectionText',
  'retryText',
  'backText',
] as const;

const numbers = [
  'panelWidthRem',
  'paddingPx',
  'panelBottomVh',
  'titleSizeRem',
  'bodySizeRem',
  'barHeightPx',
  'buttonMinHeightPx',
  'gapPx',
  'overlayZIndex',
  'indicatorWidthPercent',
  'indicatorDurationMs',
] as const;

export type LoadingScreenConfig = Readonly<Record<(typeof texts)[number], string> & Record<(typeof numbers)[number], number>>;

/** Every key must be there. A missing or invalid one stops the start, with a message that names it. */
export function readLoadingScreenConfig(rows = rawRows('loading_screen')): LoadingScreenConfig {
  // If a key occurs twice, its last row wins.
  const values = new Map(rows.map((row) => [row.key, row.value]));
  const config: Record<string, string | number> = {};
  for (const key of texts) {
    const value = values.get(key);
    if (!value) throw new Error(`loading_screen.csv: missing ${key}`);
    config[key] = value;
  }
  for (const key of numbers) {
    // An absent row gives NaN and an empty value gives 0, so the check below rejects both, as it
    // does negative numbers.
    const value = Number(values.get(key));
    if (!Number.isFinite(value) || value <= 0) throw new Error(`loading_screen.csv: invalid ${key}`);
    config[key] = value;
  }
  return config as LoadingScreenConfig;
}

/**
 * Read on import, so a bad table throws before any importing module runs.
 */
export const loadingScreenConfig = readLoadingScreenConfig();
