export interface KeyMatch {
  /** How much of the sequence has been typed in a row. */
  readonly matchedLength: number;
  readonly completed: boolean;
}

/** One key further into the sequence that opens the game master's panel. A wrong key may be the first of a new attempt. */
export function matchGmKeySequence(sequence: string, matchedLength: number, key: string): KeyMatch {
  const typed = key.length === 1 ? key.toUpperCase() : '';
  if (typed === '') return { matchedLength: 0, completed: false };
  if (typed !== sequence[matchedLength]) return { matchedLength: typed === sequence[0] ? 1 : 0, completed: false };
  const completed = matchedLength + 1 === sequence.length;
  return { matchedLength: completed ? 0 : matchedLength + 1, completed };
}
