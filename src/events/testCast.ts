import { backgroundsById } from '../data/backgrounds';
import { addTrait } from '../people/traitChanges';
import type { Mercenary } from '../people/types';

/** For tests and for previews of stories: backgrounds and traits of eight members, who can fill the slots of every story. */
const pasts = [
  ['HUNTER', 'brave'],
  ['HERBALIST', 'injury_deep_scar'],
  ['DESERTER', 'craven'],
  ['NOBLE', 'eloquent'],
  ['MONK', 'enduring'],
  ['BLACKSMITH', 'hot_headed'],
  ['FARMER', 'drunkard'],
  ['REFUGEE', 'pessimist'],
] as const;

export const castSize = pasts.length;

export const givePasts = (members: readonly Mercenary[]): Mercenary[] =>
  members.map((member, place) => {
    const [backgroundId, trait] = pasts[place % castSize]!;
    const { name, desc } = backgroundsById.get(backgroundId)!;
    return addTrait({ ...member, backgroundId, background: name, backgroundStory: desc, formationIndex: place }, trait);
  });
