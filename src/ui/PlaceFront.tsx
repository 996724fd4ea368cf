import './placeFront.css';
import type { ReactNode } from 'react';
import { IconGlyph } from './IconGlyph';
import { Landscape } from './Landscape';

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
      {phrasesOf(desc).map((phrase, place) => (
        <span key={place}>{phrase}</span>
      ))}
    </small>
  </button>
);

const words = new Intl.Segmenter('zh', { granularity: 'word' });

/** Where it takes two lines, no word is torn apart, and none begins with a comma. */
const phrasesOf = (text: string): readonly string[] =>
  Array.from(words.segment(text), ({ segment }) => segment).reduce<string[]>(
    (phrases, word) => (word === '、' ? [...phrases.slice(0, -1), phrases.at(-1) + word] : [...phrases, word]),
    [],
  );
