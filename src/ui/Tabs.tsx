/*
 * Renders a row of tabs whose choice is held by the caller: clicks and keys only report an id, and
 * the new `chosen` comes back as a prop.
 */
import type { KeyboardEvent, ReactNode } from 'react';
import { clamp } from '../data/numbers';
import { showInStrip } from './strips';

interface Props<Id extends string> {
  readonly tabs: readonly { readonly id: Id; readonly label: ReactNode; readonly testId?: string }[];
  readonly chosen: Id;
  readonly onChoose: (id: Id) => void;
}

/**
 * The infinite steps overshoot on purpose; clamping turns them into the first and last place.
 */
const steps: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, Home: -Infinity, End: Infinity };

/** Tabs for the pages of one screen. The Tab key reaches the chosen one, the arrow keys choose the others. */
export function Tabs<Id extends string>({ tabs, chosen, onChoose }: Props<Id>) {
  const turn = (event: KeyboardEvent<HTMLElement>): void => {
    const step = steps[event.key];
    if (step === undefined) return;
    // Keeps Home, End and the arrows from scrolling as well.
    event.preventDefault();
    // No wrapping: with five tabs, End gives 4, and ArrowRight from 4 stays there.
    const place = clamp(tabs.findIndex(({ id }) => id === chosen) + step, 0, tabs.length - 1);
    onChoose(tabs[place]!.id);
    // Relies on the buttons being the only children, in the order of `tabs`.
    (event.currentTarget.children[place] as HTMLElement).focus();
  };
  return (
    <div className="tabs" role="tablist" onKeyDown={turn}>
      {tabs.map(({ id, label, testId }) => (
        <button
          key={id}
          type="button"
          role="tab"
          className="tab"
          aria-selected={id === chosen}
          tabIndex={id === chosen ? 0 : -1}
          data-testid={testId}
          ref={id === chosen ? showInStrip : undefined}
          onClick={() => onChoose(id)}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
