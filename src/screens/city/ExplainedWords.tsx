/*
 * Shows a row of names as buttons and, below them, the description of the one that was tapped.
 * Only an id is kept, so a second tap on the same name closes it and a tap on another replaces it.
 */
import { Fragment, useState, type ReactNode } from 'react';
import { bringIntoView } from '../../ui/intoView';

/**
 * The ids must be unique within a list, since they serve both as keys and to find the shown word.
 */
interface Word {
  readonly id: string;
  readonly name: ReactNode;
  readonly description: string;
  readonly tone?: 'good' | 'bad';
  /** Stands before it, and names what this word and the next ones belong to. */
  readonly heading?: string;
}

/** Names that a tap explains, one at a time. */
export function ExplainedWords({ words }: { readonly words: readonly Word[] }) {
  const [shownId, setShownId] = useState<string | null>(null);
  // Looked up afresh on each render: if the word has left the list, its text goes as well. The key
  // on the paragraph makes a new element for each word, so `bringIntoView` is called again.
  const shown = words.find(({ id }) => id === shownId);
  return (
    <div className="explained">
      {words.map(({ id, name, tone, description, heading }) => (
        <Fragment key={id}>
          {heading && <span className="label">{heading}</span>}
          <button
            type="button"
            className={`chip ${tone ?? ''}`}
            title={description}
            aria-pressed={id === shownId}
            onClick={() => setShownId(id === shownId ? null : id)}
          >
            {name}
          </button>
        </Fragment>
      ))}
      {shown && (
        <p key={shown.id} className="well" ref={bringIntoView}>
          <b>{shown.name}</b> {shown.description}
        </p>
      )}
    </div>
  );
}
