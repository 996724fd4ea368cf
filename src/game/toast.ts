import { update } from './gameStore';

let timer: ReturnType<typeof setTimeout> | undefined;

/** A new line replaces the one on screen. */
export function showToast(text: string, durationMs = 3200): void {
  clearTimeout(timer);
  update(() => ({ toastText: text }));
  timer = setTimeout(() => update(() => ({ toastText: null })), durationMs);
}
