import './hud.css';
import { isPackageFile } from '../../data/packageFiles';
import type { CSSProperties } from 'react';

interface Props {
  /** A picture's path, or a sign written as text. */
  readonly icon: string;
  readonly className?: string;
  readonly style?: CSSProperties;
}

/** A small picture on a panel of the battle. Taps go through it to the button that it is on. */
export function HudIcon({ icon, className = '', style }: Props) {
  if (isPackageFile(icon)) return <img src={icon} alt="" draggable={false} className={`hud-icon ${className}`} style={style} />;
  return (
    <span aria-hidden="true" className={className} style={style}>
      {icon}
    </span>
  );
}
