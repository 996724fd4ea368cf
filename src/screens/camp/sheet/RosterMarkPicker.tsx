/*
 * Shows a member's roster mark as a button that unfolds the list of marks. Only the open state is
 * kept here: the mark comes from the parent, and a choice goes back through `onChange`.
 */
import { useState } from 'react';
import { noRosterMarkId, rosterMarks, type RosterMark } from '../../../data/rosterMarks';
import { RosterMarkBadge } from '../../../ui/RosterMarkBadge';

interface Props {
  readonly mark: RosterMark | undefined;
  readonly onChange: (markId: string) => void;
}

/**
 * A member without a mark gets the first of `rosterMarks`, so the list has an option to show as
 * selected.
 */
export function RosterMarkPicker({ mark = rosterMarks[0], onChange }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const choose = (id: string) => {
    onChange(id);
    setIsOpen(false);
  };
  // The empty mark gets no inline colours, which leaves the button to the stylesheet.
  const look =
    mark && mark.id !== noRosterMarkId ? { borderColor: mark.borderColor, background: mark.backgroundColor } : undefined;
  // Blur events bubble in React, so this also hears the choices. Focus that moves to a choice
  // stays inside and keeps the list open; focus that goes elsewhere, or nowhere (`null`), closes
  // it.
  return (
    <div className="mark-picker" onBlur={({ currentTarget, relatedTarget }) => setIsOpen(currentTarget.contains(relatedTarget))}>
      <button
        type="button"
        style={look}
        aria-label={mark ? `角色标记：${mark.name}` : '角色标记'}
        title={mark?.name ?? '标记'}
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <RosterMarkBadge mark={mark} showNone />
      </button>
      {isOpen && (
        <div className="choices" role="listbox" aria-label="角色标记">
          {rosterMarks.map((other) => (
            <button
              key={other.id}
              type="button"
              role="option"
              aria-label={other.name}
              aria-selected={other === mark}
              title={other.name}
              onClick={() => choose(other.id)}
            >
              <RosterMarkBadge mark={other} showNone />
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
