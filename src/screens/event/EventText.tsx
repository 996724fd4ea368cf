import { findEventNames, splitEventText, type EventTextPart } from '../../events/texts';
import type { EventParticipant } from '../../events/types';

interface Props {
  readonly text: string;
  readonly participants: readonly EventParticipant[];
}

/** A participant's name, in the colour of his role in the story. */
export const Who = ({ slotId, name }: Pick<EventParticipant, 'slotId' | 'name'>) => (
  <b className="participant word" data-slot={slotId}>
    {name}
  </b>
);

const show = (parts: readonly EventTextPart[]) =>
  parts.map((part, place) => (typeof part === 'string' ? part : <Who key={place} {...part} />));

/** A story's text, with its participants' names filled in. */
export const EventText = ({ text, participants }: Props) => <>{show(splitEventText(text, participants))}</>;

/** A text that already contains the names: they only get their colours. */
export const EventNews = ({ text, participants }: Props) => <>{show(findEventNames(text, participants))}</>;
