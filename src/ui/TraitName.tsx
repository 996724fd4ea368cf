import './style/traits.css';
import type { Trait } from '../data/traits';

/** A trait as it is called everywhere: its sign, then its name. */
export const TraitName = ({ trait: { icon, name } }: { readonly trait: Pick<Trait, 'icon' | 'name'> }) => (
  <span className="trait">
    <i className={`i i-${icon}`} />
    {name}
  </span>
);
