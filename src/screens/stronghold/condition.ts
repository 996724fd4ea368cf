import { raidPhaseLabels, strongholdStatusLabels } from '../../world/stronghold/labels';
import { isLooted } from '../../world/stronghold/stronghold';
import type { RaidPhase, Stronghold, StrongholdStatus } from '../../world/stronghold/types';

/** How urgent a state looks; the style file has the colours. */
export type Tone = 'green' | 'blue' | 'violet' | 'amber' | 'orange' | 'red';

export const strongholdStatusStyle: Readonly<Record<StrongholdStatus, Tone>> = {
  ACTIVE: 'green',
  UNDER_SIEGE: 'red',
  UPGRADING: 'blue',
  RELOCATING: 'violet',
  CONTESTED: 'amber',
};

export const raidPhaseStyle: Readonly<Record<RaidPhase, Tone>> = {
  NONE: 'green',
  WARNING: 'amber',
  MARCHING: 'orange',
  RAIDING: 'red',
  RAIDED: 'red',
};

/** The stronghold's state in a word. A raid comes before everything else. */
export const conditionOf = ({ status, raidPhase }: Stronghold): { readonly label: string; readonly tone: Tone } =>
  raidPhase === 'NONE'
    ? { label: strongholdStatusLabels[status], tone: strongholdStatusStyle[status] }
    : { label: raidPhaseLabels[raidPhase], tone: raidPhaseStyle[raidPhase] };

/** Rounded up, so that a part of a day counts as one. */
export const relocationDaysLeft = ({ relocationCompleteDay = 0 }: Stronghold, day: number): number =>
  Math.max(1, Math.ceil(relocationCompleteDay - day));

const openWhileRelocating = ['INFO', 'SITES'];
const closedWhileLooted = ['BUILDINGS', 'GARRISON'];

export function isPageClosed(tabId: string, stronghold: Stronghold): boolean {
  if (stronghold.status === 'RELOCATING') return !openWhileRelocating.includes(tabId);
  return isLooted(stronghold) && closedWhileLooted.includes(tabId);
}
