/*
 * Holds which member is being edited, together with the draft of that member's level, in one state
 * that the tabs receive as a prop.
 */
import { useState } from 'react';
import { gameStore } from '../../game/gameStore';
import type { Mercenary } from '../../people/types';

/** The member whom the game master edits. Other tabs may choose another one. */
export interface ChosenUnit {
  readonly id: string;
  readonly levelText: string;
  readonly choose: (member: Mercenary | undefined) => void;
  readonly typeLevel: (levelText: string) => void;
}

export function useChosenUnit(): ChosenUnit {
  const [choice, setChoice] = useState(() => ({ id: gameStore.getState().party.mercenaries[0]?.id ?? '', levelText: '1' }));
  return {
    ...choice,
    // Sets the id and the level together, so the draft never belongs to the previous member. An
    // undefined member, as from an empty party, leaves the choice unchanged.
    choose: (member) => member && setChoice({ id: member.id, levelText: String(member.level) }),
    typeLevel: (levelText) => setChoice(({ id }) => ({ id, levelText })),
  };
}

export interface GmTabProps {
  readonly unit: ChosenUnit;
}
