import './landscape.css';
import type { CSSProperties, ReactNode } from 'react';

interface Props {
  /** Its mountains, and what grows before them. */
  readonly biome: string;
  /** What stands in the middle of it. */
  readonly landmark?: string;
  readonly children?: ReactNode;
}

/** Painted land, as wide and as high as there is room. What lies in it stands on the ground. */
export const Landscape = ({ biome, landmark, children }: Props) => (
  <div
    className="landscape"
    data-biome={biome}
    style={landmark ? ({ '--landmark': `url("${landmark}")` } as CSSProperties) : undefined}
    aria-hidden="true"
  >
    {children}
  </div>
);
