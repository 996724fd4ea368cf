import { currentAmbitionInfo } from '../../camp/ambitions';
import type { Stronghold } from '../../world/stronghold/types';
import type { Party } from '../../world/types';

/** What the panel of the map can tell about, the most urgent first. */
const infoCategories = ['RAID', 'QUEST', 'AMBITION', 'CRISIS'] as const;
export type InfoCategory = (typeof infoCategories)[number];

const isRaided = ({ raidPhase }: Stronghold): boolean => raidPhase !== 'NONE';

export const getRaidedStrongholds = (party: Party): readonly Stronghold[] => party.campaignState.strongholds.filter(isRaided);

const isAvailable: Readonly<Record<InfoCategory, (party: Party) => boolean>> = {
  RAID: (party) => getRaidedStrongholds(party).length > 0,
  QUEST: ({ activeQuest }) => activeQuest !== null,
  AMBITION: (party) => currentAmbitionInfo(party) !== null,
  CRISIS: ({ crisisManager }) => crisisManager.activeCrisis !== null,
};

export const listInfoCategories = (party: Party): InfoCategory[] =>
  infoCategories.filter((category) => isAvailable[category](party));

/** The player's choice as long as there is anything to tell about it. */
export const pickInfoCategory = (selected: InfoCategory, available: readonly InfoCategory[]): InfoCategory | undefined =>
  available.includes(selected) ? selected : available[0];
