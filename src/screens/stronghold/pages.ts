/*
 * Ties page ids to components and gives the components one set of props, so the screen can draw
 * whichever page is open in the same way.
 */
import type { ComponentType } from 'react';
import { ActionsTab } from './ActionsTab';
import { BuildingsTab } from './BuildingsTab';
import { EconomyTab } from './EconomyTab';
import { GarrisonTab } from './GarrisonTab';
import { InfoTab } from './InfoTab';
import { SitesTab } from './SitesTab';
import { StorehouseTab } from './StorehouseTab';

/** The player's choices on the pages. They are kept as long as the screen is open. */
export interface Picks {
  readonly buildingId: string;
  readonly caravanCityId: string;
}

export interface PageProps {
  readonly picks: Picks;
  /**
   * Takes just the changed choice; the screen merges it, so picking a building leaves the
   * caravan's city alone.
   */
  readonly onPick: (pick: Partial<Picks>) => void;
  readonly onOverview: () => void;
}

/**
 * The keys have to match the ids used by the overview's tabs and by `isPageClosed`.
 */
export const pages: Readonly<Record<string, ComponentType<PageProps>>> = {
  INFO: InfoTab,
  BUILDINGS: BuildingsTab,
  STOREHOUSE: StorehouseTab,
  GARRISON: GarrisonTab,
  ECONOMY: EconomyTab,
  ACTIONS: ActionsTab,
  SITES: SitesTab,
};
