import './landscape.css';
import type { CSSProperties, ReactNode } from 'react';

interface Props {
  /** Decides its mountains, plants and colours. */
  readonly biome: string;
  /** The path of the picture that stands in the middle. */
  readonly landmark?: string;
  readonly children?: ReactNode;
}

/** Painted land that fills its parent. */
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
