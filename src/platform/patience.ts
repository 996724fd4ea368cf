const firstWaitMs = 2000;
const longestWaitMs = 30_000;

/**
 * Repeats `load` until it succeeds, so that an interrupted connection only costs time. `onFailure` gets each error; if it throws, that
 * ends the attempts.
 */
export async function patiently<T>(
  load: () => Promise<T>,
  onFailure: (error: unknown) => void = () => {},
  waitMs = firstWaitMs,
): Promise<T> {
  try {
    return await load();
  } catch (error) {
    onFailure(error);
  }
  await pause(waitMs);
  return patiently(load, onFailure, Math.min(2 * waitMs, longestWaitMs));
}

/** Ends early when the connection is back. */
const pause = (ms: number): Promise<void> =>
  new Promise((resolve) => {
    const goOn = (): void => {
      clearTimeout(timer);
      globalThis.removeEventListener?.('online', goOn);
      resolve();
    };
    const timer = setTimeout(goOn, ms);
    globalThis.addEventListener?.('online', goOn);
  });

/** Ends all pauses, as the browser does when the connection is back. */
export const askAgainNow = (): unknown => dispatchEvent(new Event('online'));
