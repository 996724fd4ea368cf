import './placeFront.css';
import type { ReactNode } from 'react';
import { IconGlyph } from './IconGlyph';
import { Landscape } from './Landscape';
import { WholeWords } from './WholeWords';

interface VistaProps {
  readonly biome: string;
  readonly landmark?: string;
  /** Whatever else stands there. */
  readonly scenery?: ReactNode;
  /** A word on how the place fares. */
  readonly children: ReactNode;
}

/** A place in its land. In an `.outlook` it lies over a page, where there is height to spare. */
export const Vista = ({ biome, landmark, scenery, children }: VistaProps) => (
  <figure className="vista">
    <Landscape biome={biome} landmark={landmark}>
      {scenery}
    </Landscape>
    <figcaption>{children}</figcaption>
  </figure>
);

interface WayProps {
  readonly icon: string;
  readonly label: string;
  readonly desc: string;
  readonly isClosed?: boolean;
  readonly onOpen: () => void;
}

/** One of the things to do there. A `.front` holds the vista and the `.ways`. */
export const Way = ({ icon, label, desc, isClosed = false, onOpen }: WayProps) => (
  <button type="button" className="plaque" disabled={isClosed} onClick={onOpen}>
    <IconGlyph icon={icon} size={72} />
    <span>{label}</span>
    <small>
      <WholeWords>{desc}</WholeWords>
    </small>
  </button>
);
