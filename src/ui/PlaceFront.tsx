import './placeFront.css';
import type { ReactNode } from 'react';
import { IconGlyph } from './IconGlyph';
import { Landscape } from './Landscape';
import { WholeWords } from './WholeWords';

interface VistaProps {
  readonly biome: string;
  readonly landmark?: string;
  /** More pictures in the landscape. */
  readonly scenery?: ReactNode;
  /** The caption, about the place's state. */
  readonly children: ReactNode;
}

/** The picture of a place in its landscape. In an `.outlook` it stands above a page, on screens that are high enough. */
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

/** The button for one of the things to do in a place. These lie in a `.ways`, which shares a `.front` with the picture. */
export const Way = ({ icon, label, desc, isClosed = false, onOpen }: WayProps) => (
  <button type="button" className="plaque" disabled={isClosed} onClick={onOpen}>
    <IconGlyph icon={icon} size={72} />
    <span>{label}</span>
    <small>
      <WholeWords>{desc}</WholeWords>
    </small>
  </button>
);
