/*
 * Loads the settings and tables behind taking prisoners, once, when the module is first imported.
 * The code that takes captives rolls their number from the count chances, picks a background from
 * the mappings and shifts stats by the adjustments.
 */
import { from, number, readTable, text, type Field } from '../data/table/schema';
import { readSettings, requireNumbers } from '../data/table/settings';
import { parseTrimmedList } from '../data/table/cells';
import { valuationStatKeys } from './mercenary';
import type { ValuationKey } from './types';

/* Who is taken after a battle, what becomes of them, and what a person is worth. */

export const captiveSettings = {
  ...readSettings('captive_settings', { originId: text(), capturableUnitTypes: text() }),
  ...requireNumbers(
    'captive_settings',
    [
      'maxCaptives',
      'sourceBaseWeight',
      'sourceTierWeight',
      'sourceBossBonus',
      'sellDiscount',
      'valueStatScoreScale',
      'valueStatMultiplierMin',
      'valueStatMultiplierMax',
      'valueMin',
      'itemWeight',
      'itemDurability',
    ],
    'Invalid captive setting: ',
  ),
};

/**
 * The entries are trimmed here, and the unit's own type is trimmed before the lookup, so stray
 * spaces on either side don't matter.
 */
export const capturableUnitTypes: ReadonlySet<string> = new Set(parseTrimmedList(captiveSettings.capturableUnitTypes));

/**
 * Returning the key that was found, not the cell, gives the column its narrow type without a cast.
 * An unknown name throws instead of becoming a stat that nothing matches.
 */
const stat = (): Field<ValuationKey> => ({
  read(cell) {
    const key = valuationStatKeys.find((candidate) => candidate === cell);
    if (!key) throw new Error(`Unknown stat '${cell}' in a captive table`);
    return key;
  },
});

/**
 * Both enemy counts are inclusive. The three chances are weights against their own sum, so they
 * needn't add up to 1.
 */
export const captiveCountChances = readTable('captive_count_chances', {
  minEnemyCount: number(),
  maxEnemyCount: number(),
  none: from('count0Chance', number(0, { min: 0 })),
  one: from('count1Chance', number(0, { min: 0 })),
  two: from('count2Chance', number(0, { min: 0 })),
});

/** "*" fits everybody. */
export const captiveBackgroundMappings = readTable(
  'captive_background_maps',
  {
    sourceBackgroundId: text('*'),
    aiType: text('*'),
    unitType: text('*'),
    targetBackgroundId: text(),
    weight: number(),
  },
  ['targetBackgroundId', 'weight'],
);

export const captiveStatAdjustments = readTable('captive_stat_adjustments', {
  targetStat: stat(),
  sourceStat: stat(),
  sourceBaseline: number(),
  multiplier: number(),
  minAdjust: number(),
  maxAdjust: number(),
});

export const captiveValueWeights = readTable('captive_value_weights', { stat: stat(), baseline: number(), weight: number() });
