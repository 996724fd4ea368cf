import { patiently } from './patience';

/** For texts on a canvas, which doesn't load missing letters by itself. WebKit never sends `loadingdone`, so arrivals are announced here. */
const arrivals = new EventTarget();

export const whenLettersArrive = (onArrival: () => void, signal: AbortSignal): void =>
  arrivals.addEventListener('arrival', onArrival, { signal });

/** Does nothing when all letters of the text are there. */
export function loadLetters(font: string, text: string, onArrival: () => void = () => {}): void {
  if (document.fonts.check(font, text)) return;
  void patiently(() => document.fonts.load(font, text)).then(() => {
    onArrival();
    arrivals.dispatchEvent(new Event('arrival'));
  });
}
