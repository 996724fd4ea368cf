import { CombatPawnPreview } from '../../combat-view/units/CombatPawnPreview';
import type { Mercenary } from '../../people/types';

/** Head and chest of somebody, in a frame. */
export const Bust = ({ person, size = 56 }: { readonly person: Mercenary; readonly size?: number }) => (
  <span className="face">
    <CombatPawnPreview unit={person} size={size} artScale={3.1} artTransformOrigin="50% 24%" />
  </span>
);
