import { nationList } from '../sim/nations';
import { makeCity } from '../testWorld';
import type { City } from '../types';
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

/** Seven small nations: a capital where it lies on the map, and two cities on the way to Qin's. */
export const makeRealm = (): City[] =>
  nationList.flatMap(({ id, capital, cityNames, anchorX, anchorY }, place) => {
    const qin = nationList[0]!;
    return [capital, ...cityNames.slice(0, 2)].map((name, step) =>
      makeCity({
        id: `city-${place * 3 + step}`,
        name,
        x: (anchorX + (qin.anchorX - anchorX) * step * 0.2) * 128 + (id === 'QIN' ? step * 4 : 0),
        y: (anchorY + (qin.anchorY - anchorY) * step * 0.2) * 128,
        faction: id,
        originalNationId: id,
        isNationCapital: step === 0,
      }),
    );
  });
