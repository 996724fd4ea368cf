/** Runs a task when the browser is idle. Returns a function that cancels it. */
export function whenIdle(task: () => void): () => void {
  if ('requestIdleCallback' in window) {
    const handle = window.requestIdleCallback(task);
    return () => window.cancelIdleCallback(handle);
  }
  const timer = setTimeout(task, 1000);
  return () => clearTimeout(timer);
}

export const idleMoment = (): Promise<void> => new Promise((resolve) => void whenIdle(resolve));

/** Work in the background pauses after this time, so that the page can draw and react. */
const sliceMs = 8;

/** Does long work piece by piece, with pauses for the page in between. A hidden page needs none. */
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
