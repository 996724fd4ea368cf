/*
 * Turns the `combat_loading` rows into one typed settings object, once, when the module is first
 * imported. A missing text or an unusable number throws during that import, so whoever imports
 * `combatLoadingConfig` gets it complete or doesn't load at all.
 */
import { rawRows } from '../data/table/tables';

const texts = [
  'title',
  'assetsText',
  'sceneText',
  'errorTitle',
  'errorText',
  'fontDescriptors',
  'fontPreloadSampleText',
] as const;
const numbers = [
  'timeoutMs',
  'concurrency',
  'fontPreloadTimeoutMs',
  'compositeSliceMs',
  'terrainComposeSliceMs',
  'terrainLoadingComposeSliceMs',
] as const;

export type CombatLoadingConfig = Readonly<Record<(typeof texts)[number], string> & Record<(typeof numbers)[number], number>> & {
  /** The ground may be painted by a worker. */
  readonly terrainWorkerEnabled: boolean;
};

/** Every text and number must be there: without one of them no battle could open. */
function readCombatLoadingConfig(rows = rawRows('combat_loading')): CombatLoadingConfig {
  const values = new Map(rows.map(({ key, value }) => [key, value]));
  const config: Record<string, string | number | boolean> = {
    terrainWorkerEnabled: values.get('terrainWorkerEnabled') === 'true',
  };
  for (const key of texts) {
    const value = values.get(key);
    if (!value) throw new Error(`combat_loading.csv: missing ${key}`);
    config[key] = value;
  }
  for (const key of numbers) {
    // An absent key gives NaN and an empty string gives 0, so the check below catches both. Zero
    // is refused along with negative numbers, which means that none of these settings can be
    // switched off by a 0.
    const value = Number(values.get(key));
    if (!Number.isFinite(value) || value <= 0) throw new Error(`combat_loading.csv: invalid ${key}`);
    config[key] = value;
  }
  return config as unknown as CombatLoadingConfig;
}

export const combatLoadingConfig = readCombatLoadingConfig();
