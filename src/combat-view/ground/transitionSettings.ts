/*
 * Reads the first row of a raw table into typed settings for ground transitions. Finite numbers
 * outside a column's range are clamped, while blank or non-numeric cells throw, except a blank
 * cacheUsageRatio, which counts as 1.
 */
import { clamp } from '../../data/numbers';
import { isBlank, numericValue } from '../../data/table/cells';
import { rawRows } from '../../data/table/tables';
import type { GroundTransitionSettings } from './transitionField';

/** The one row of the table; the game doesn't start with a number missing. */
export function parseGroundTransitionSettings(rows = rawRows('combat_ground_transitions')): GroundTransitionSettings {
  const [row = {}] = rows;
  const number = (column: string, min: number, max: number): number => {
    const value = isBlank(row[column]) ? Number.NaN : numericValue(row[column]);
    if (!Number.isFinite(value)) throw new Error(`combat_ground_transitions.csv: invalid ${column}`);
    return clamp(value, min, max);
  };
  // Rounding comes after clamping and the limits of those columns are whole numbers, so the result
  // stays in range: 300 tile pixels become 256, and 8.4 samples become 8.
  return {
    enabled: row.enabled === 'true',
    supportRadiusHex: number('supportRadiusHex', 1.1, 1.5),
    edgeWarpHex: number('edgeWarpHex', 0, 0.2),
    edgeNoiseScaleHex: number('edgeNoiseScaleHex', 0.1, 2),
    maskSamples: Math.round(number('maskSamples', 8, 64)),
    maxTilePixels: Math.round(number('maxTilePixels', 32, 256)),
    cacheTiles: Math.round(number('cacheTiles', 1, 256)),
    cacheUsageRatio: isBlank(row.cacheUsageRatio) ? 1 : number('cacheUsageRatio', 0.25, 1),
  };
}

export const groundTransitionSettings = parseGroundTransitionSettings();
