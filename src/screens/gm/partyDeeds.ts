/*
 * Changes the party in the store for several tabs.
 */
import { gameStore, update } from '../../game/gameStore';
import { applyGmRichPreset } from '../../gm/richBand';
import type { Party } from '../../world/types';
import type { ChosenUnit } from './chosenUnit';

/**
 * The change gets the party that is current when the update runs and must return the new one.
 */
export const changeParty = (change: (party: Party) => Party): void => update(({ party }) => ({ party: change(party) }));

export function enrichBand(unit: ChosenUnit): void {
  changeParty(applyGmRichPreset);
  // Read after the change, so the selection takes over the first member's new id and level.
  unit.choose(gameStore.getState().party.mercenaries[0]);
}
