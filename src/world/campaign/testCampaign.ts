import { createCampaignState, emptyRouteInfluence, normalizeCampaignState, type StoredCampaign } from './campaignState';
import type { CampaignState, MajorEvent } from './types';

/** For tests: a campaign with a known seed, and an event far from any front. */
export const makeCampaign = (own: StoredCampaign = {}): CampaignState =>
  normalizeCampaignState({ ...createCampaignState(() => 0.5), eventSeed: 12345, nextEventDay: 40, ...own });

export const makeMajorEvent = (own: Partial<MajorEvent> = {}): MajorEvent => ({
  id: 'major-GRAIN_LEVY-40',
  type: 'GRAIN_LEVY',
  name: '征粮与饥乱',
  description: '',
  hint: '',
  startDay: 40,
  duration: 18,
  daysElapsed: 0,
  cityState: 'FAMINE',
  affectedBiomes: ['CENTRAL_PLAINS'],
  defaultRoute: 'QIN',
  contributions: emptyRouteInfluence(),
  completedQuestKeys: [],
  ...own,
});
