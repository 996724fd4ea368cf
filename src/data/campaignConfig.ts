import { numericValue } from './table/cells';
import { rawRows } from './table/tables';

/** The tuning of the campaign, strongholds, escorts and camping in place. */
export const campaignConfig: ReadonlyMap<string, number> = new Map(
  rawRows('campaign_config').flatMap(({ key, value }) => (key ? [[key, numericValue(value ?? '')]] : [])),
);

export const getCampaignConfig = (key: string, fallback = 0): number => campaignConfig.get(key) ?? fallback;

/** For settings without which the game can't start. */
export function requireCampaignConfig(key: string): number {
  const value = campaignConfig.get(key) ?? Number.NaN;
  if (!Number.isFinite(value)) throw new Error(`Missing or invalid campaign config: ${key}`);
  return value;
}
