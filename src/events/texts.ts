import type { EventParticipant } from './types';

/* Stories name people by their parts: "{primary}". */

/** Plain text, and the people in it. */
export type EventTextPart = string | EventParticipant;

/** A slot without a member stays as it is written. */
export const splitEventText = (text: string, participants: readonly EventParticipant[]): EventTextPart[] =>
  text
    .split(/(\{[^}]+\})/)
    .filter((part) => part !== '')
    .map((part) => participants.find(({ slotId }) => part.startsWith('{') && slotId === part.slice(1, -1).trim()) ?? part);

export const fillEventText = (text: string, participants: readonly EventParticipant[]): string =>
  splitEventText(text, participants)
    .map((part) => (typeof part === 'string' ? part : part.name))
    .join('');

/** Finds the participants whose names stand in the text. Of two names that begin alike, the longer one is meant. */
export function findEventNames(text: string, participants: readonly EventParticipant[]): EventTextPart[] {
  const byLength = participants.filter(({ name }) => name !== '').sort((a, b) => b.name.length - a.name.length);
  const parts: EventTextPart[] = [];
  let plainFrom = 0;
  for (let at = 0; at < text.length;) {
    const named = byLength.find(({ name }) => text.startsWith(name, at));
    if (named) {
      parts.push(text.slice(plainFrom, at), named);
      plainFrom = at += named.name.length;
    } else at++;
  }
  return [...parts, text.slice(plainFrom)].filter((part) => part !== '');
}
