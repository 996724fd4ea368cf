import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { StashFilter } from '../../camp/stash';
import { findPartyItem } from '../../data/items/ownedItems';
import type { EquipmentSlot, ItemInstance } from '../../data/items/types';
import { gameStore, update } from '../../game/gameStore';
import { showToast } from '../../game/toast';
import { useGame } from '../../game/useGame';
import { findMember } from '../../people/members';
import type { Mercenary } from '../../people/types';
import { errorMessageOr } from '../../platform/errorMessage';
import type { Party } from '../../world/types';

/** What the player has open and in hand while the camp is shown. The band itself is the game's. */

export type CampTab = 'STASH' | 'PERKS' | 'FORMATION' | 'LEVELUP';

/** The thing whose card is open. What nobody can wear (gems, stones) is shown by its likeness. */
interface Detail {
  readonly id: string;
  readonly likeness?: ItemInstance;
}

export interface Camp {
  /** Null until somebody is chosen: then it is the first of the band. */
  readonly memberId: string | null;
  readonly tab: CampTab;
  readonly isSheetOpen: boolean;
  /** Beside a man's numbers, where they come from. */
  readonly areModifiersShown: boolean;
  /** Taken up in the wagon, to be put on somebody. */
  readonly heldItemId: string | null;
  readonly slot: EquipmentSlot | null;
  readonly detail: Detail | null;
  /** Under the mouse. */
  readonly hovered: ItemInstance | null;
  readonly stashFilter: StashFilter;
  readonly isRepairing: boolean;
  readonly perkPage: 'PUBLIC' | 'BACKGROUND';
  /** Since this member was chosen. */
  readonly levelUpsDone: number;
  readonly eaterId: string | null;
}

const arrival: Camp = {
  memberId: null,
  tab: 'STASH',
  isSheetOpen: true,
  areModifiersShown: false,
  heldItemId: null,
  slot: null,
  detail: null,
  hovered: null,
  stashFilter: 'ALL',
  isRepairing: false,
  perkPage: 'PUBLIC',
  levelUpsDone: 0,
  eaterId: null,
};

const campStore = createStore<Camp>(() => arrival);

export const camp = campStore.getState;
export const show = (changes: Partial<Camp>): void => campStore.setState(changes);
/** The next visit begins anew. */
export const leaveCamp = (): void => campStore.setState(arrival);
export const useCamp = <T>(slice: (camp: Camp) => T): T => useStore(campStore, slice);

export const handsFree = { heldItemId: null, slot: null, detail: null, hovered: null } as const;

const shownMember = ({ mercenaries }: Party, memberId: string | null): Mercenary | undefined =>
  findMember({ mercenaries }, memberId) ?? mercenaries[0];

export const useParty = (): Party => useGame(({ party }) => party);

export function useMember(): Mercenary | undefined {
  const memberId = useCamp((camp) => camp.memberId);
  return useGame(({ party }) => shownMember(party, memberId));
}

export function useDetail(): ItemInstance | undefined {
  const detail = useCamp((camp) => camp.detail);
  return useGame(({ party }) => (detail ? (detail.likeness ?? findPartyItem(party, detail.id)) : undefined));
}

export const party = (): Party => gameStore.getState().party;
export const member = (): Mercenary | undefined => shownMember(party(), camp().memberId);

/** For whoever is only being placed. */
export function pickMember({ id }: Mercenary): void {
  if (id !== member()?.id) show({ ...handsFree, memberId: id, levelUpsDone: 0 });
}

/** Whoever has grown is asked for his gains first. */
export function chooseMember(chosen: Mercenary): void {
  if (chosen.id !== member()?.id && chosen.pendingLevelUps > 0) show({ tab: 'LEVELUP' });
  pickMember(chosen);
}

/** Does what a rule allows and tells whether it did; the player reads why not. */
export function attempt(deed: (party: Party) => Party): boolean {
  try {
    const changed = deed(party());
    update(() => ({ party: changed }));
    return true;
  } catch (error) {
    showToast(errorMessageOr(error, '现在不行'));
    return false;
  }
}
