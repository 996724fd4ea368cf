import { requireNumbers } from './table/settings';
import { rawRows } from './table/tables';

const keys = rawRows('campaign_config').flatMap(({ key }) => key || []);

/** The tuning of the campaign, strongholds, escorts and camping in place. The game doesn't start with an invalid number in it. */
export const campaignConfig: ReadonlyMap<string, number> = new Map(
  Object.entries(requireNumbers('campaign_config', keys, 'campaign_config.csv: invalid ')),
);

export const getCampaignConfig = (key: string, fallback = 0): number => campaignConfig.get(key) ?? fallback;

/** For settings without which the game can't start. */
export function requireCampaignConfig(key: string): number {
  const value = campaignConfig.get(key);
  if (value === undefined) throw new Error(`Missing or invalid campaign config: ${key}`);
  return value;
}
