import { CombatPawnPreview } from './CombatPawnPreview';
import type { Mercenary } from '../../people/types';

interface Props {
  readonly person: Mercenary;
  readonly size?: number;
}

/** The frame may be smaller or larger than the picture. */
const centred = { position: 'absolute', left: '50%', top: '50%', margin: 0, translate: '-50% -50%' } as const;

/** Head and chest of somebody, in a frame. */
export const Bust = ({ person, size = 56 }: Props) => (
  <span className="face">
    <CombatPawnPreview unit={person} size={size} artScale={3.1} artTransformOrigin="50% 24%" style={centred} />
  </span>
);
