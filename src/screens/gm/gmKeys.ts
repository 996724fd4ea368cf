import { uiConfig } from '../../data/uiConfig';
import { update } from '../../game/gameStore';
import { matchGmKeySequence } from '../../gm/keySequence';

const isTyping = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement && (target.isContentEditable || target.matches('input, textarea, select'));

/** Not during the preview of corpses, which ends only by its own button. */
const openGmPanel = (): void => update(({ corpsePreview }) => ({ gmPanelOpen: corpsePreview === null }));

/** Opens the game master's panel when its sequence of keys is typed, on any screen. Returns a function that ends this. */
export function listenForGmKeys(): () => void {
  let matchedLength = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const forget = () => {
    clearTimeout(timer);
    matchedLength = 0;
  };

  const listen = (event: KeyboardEvent) => {
    if (event.repeat) return;
    if (event.isComposing || event.ctrlKey || event.altKey || event.metaKey || isTyping(event.target)) return forget();
    const match = matchGmKeySequence(uiConfig.gmKeyboardSequence, matchedLength, event.key);
    forget();
    if (match.completed) return openGmPanel();
    matchedLength = match.matchedLength;
    if (matchedLength > 0) timer = setTimeout(forget, uiConfig.gmKeyboardSequenceTimeoutMs);
  };

  window.addEventListener('keydown', listen);
  return () => {
    window.removeEventListener('keydown', listen);
    forget();
  };
}
