import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { naturalSlotOf } from '../../camp/equip';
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

/* What is open and chosen on the camp's screen. The band itself is in the store of the game. */

export type CampTab = 'STASH' | 'PERKS' | 'FORMATION' | 'LEVELUP';

/** The item whose card is open. */
interface Detail {
  readonly id: string;
  /** Gems and gem materials aren't items. This one is made to show them as such. */
  readonly standIn?: ItemInstance;
}

export interface Camp {
  /** The chosen member. Null stands for the first of the band. */
  readonly memberId: string | null;
  readonly tab: CampTab;
  readonly isSheetOpen: boolean;
  /** Whether the sheet lists what modifies the stats. */
  readonly areModifiersShown: boolean;
  /** Picked in the stash, to be put into a slot by the next press on one. */
  readonly heldItemId: string | null;
  readonly slot: EquipmentSlot | null;
  readonly detail: Detail | null;
  /** The item under the mouse. */
  readonly hovered: ItemInstance | null;
  readonly stashFilter: StashFilter;
  readonly isRepairing: boolean;
  readonly perkPage: 'PUBLIC' | 'BACKGROUND';
  /** How many since this member was chosen. */
  readonly levelUpsDone: number;
  /** For whom the cook prepares a meal. */
  readonly eaterId: string | null;
}

const initialCamp: Camp = {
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

const campStore = createStore<Camp>(() => initialCamp);

export const camp = campStore.getState;
export const show = (changes: Partial<Camp>): void => campStore.setState(changes);
/** Resets everything for the next visit. */
export const leaveCamp = (): void => campStore.setState(initialCamp);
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
  return useGame(({ party }) => (detail ? (detail.standIn ?? findPartyItem(party, detail.id)) : undefined));
}

export const party = (): Party => gameStore.getState().party;
export const member = (): Mercenary | undefined => shownMember(party(), camp().memberId);

/** Chooses a member and stays on the tab. Gear that was picked in the stash stays picked, since it may be meant for him. */
export function pickMember({ id }: Mercenary): void {
  if (id === member()?.id) return;
  const held = party().inventory.find((item) => item.id === camp().heldItemId);
  show({ ...handsFree, heldItemId: held && naturalSlotOf(held) ? held.id : null, memberId: id, levelUpsDone: 0 });
}

/** Chooses a member. If he has new levels, the tab opens where the player spends them. */
export function chooseMember(chosen: Mercenary): void {
  if (chosen.id !== member()?.id && chosen.pendingLevelUps > 0) show({ tab: 'LEVELUP', ...handsFree });
  pickMember(chosen);
}

/** Applies a change to the band. When a rule refuses it by throwing, the player is shown the reason and the answer is false. */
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
