/** Long enough for a busy page to find a gap, short enough for an eye that waits. */
const patienceMs = 60;

/** Resolves when the page has nothing better to do, or can't be asked to wait any longer. Long work asks between its steps. */
export const whenQuiet = (): Promise<void> =>
  new Promise((resolve) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve(), { timeout: patienceMs });
    else setTimeout(resolve, 4);
  });
