/** Usually enough for a busy page to become idle, and still too short to be felt. */
const longestWaitMs = 60;

/** Resolves when the page is idle, or after the longest wait. Long work awaits it between its steps. */
export const whenQuiet = (): Promise<void> =>
  new Promise((resolve) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve(), { timeout: longestWaitMs });
    else setTimeout(resolve, 4);
  });
