import { useState } from 'react';
import type { MenuEntry } from './menuEntries';

/** A written slip; a press runs over it like a breath over embers. */
export function MainMenuButton({ label, tone, hint, testId, action }: MenuEntry) {
  const [presses, setPresses] = useState(0);
  const press = () => {
    setPresses((count) => count + 1);
    action?.();
  };
  return (
    <button type="button" className="way" data-tone={tone} data-testid={testId} disabled={!action} onClick={press}>
      {/* a new element each time starts the pulse anew */}
      {presses > 0 && <span key={presses} className="pulse" />}
      <span className="words">{label}</span>
      {hint && <small>{hint}</small>}
    </button>
  );
}
