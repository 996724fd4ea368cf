import { useState } from 'react';
import type { MenuEntry } from './menuEntries';

/** A button of the main menu. It lights up for a moment when it is pressed. */
export function MainMenuButton({ label, tone, hint, testId, action }: MenuEntry) {
  const [presses, setPresses] = useState(0);
  const press = () => {
    setPresses((count) => count + 1);
    action?.();
  };
  return (
    <button type="button" className="way" data-tone={tone} data-testid={testId} disabled={!action} onClick={press}>
      {/* the key makes a new element for each press, which restarts the animation */}
      {presses > 0 && <span key={presses} className="pulse" />}
      <span className="words">{label}</span>
      {hint && <small>{hint}</small>}
    </button>
  );
}
