import { findEventNames, splitEventText, type EventTextPart } from '../../events/texts';
import type { EventParticipant } from '../../events/types';

interface Props {
  readonly text: string;
  readonly participants: readonly EventParticipant[];
}

/** Everybody keeps the colour of his part, so that nobody is mixed up. */
export const Who = ({ slotId, name }: Pick<EventParticipant, 'slotId' | 'name'>) => (
  <b className="player" data-slot={slotId}>
    {name}
  </b>
);

const show = (parts: readonly EventTextPart[]) =>
  parts.map((part, place) => (typeof part === 'string' ? part : <Who key={place} {...part} />));

/** A story's text, with its people by name. */
export const EventText = ({ text, participants }: Props) => <>{show(splitEventText(text, participants))}</>;

/** News in which they are called by name already. */
export const EventNews = ({ text, participants }: Props) => <>{show(findEventNames(text, participants))}</>;
