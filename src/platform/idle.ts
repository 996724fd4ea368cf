/** Runs a task once the page has nothing better to do. Returns how to call it off. */
export function whenIdle(task: () => void): () => void {
  if ('requestIdleCallback' in window) {
    const handle = window.requestIdleCallback(task);
    return () => window.cancelIdleCallback(handle);
  }
  const timer = setTimeout(task, 1000);
  return () => clearTimeout(timer);
}

export const idleMoment = (): Promise<void> => new Promise((resolve) => void whenIdle(resolve));

/** The longest that a piece of work in the background holds up a frame. */
const sliceMs = 8;

/** Does work piece by piece and lets the page live between them. Nobody waits for a page that nobody sees. */
export async function workInSlices<T>(pieces: Iterable<T>, work: (piece: T) => void): Promise<void> {
  let sliceStart = performance.now();
  for (const piece of pieces) {
    work(piece);
    const isHidden = typeof document !== 'undefined' && document.visibilityState === 'hidden';
    if (isHidden || performance.now() - sliceStart < sliceMs) continue;
    await new Promise((resolve) => setTimeout(resolve));
    sliceStart = performance.now();
  }
}
