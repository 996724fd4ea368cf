/** Resolves when the latest changes of the page have been painted; rejects when aborted. */
export function waitTwoFrames(signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    if (signal.aborted) return reject(signal.reason);
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        signal.removeEventListener('abort', cancel);
        resolve();
      });
    });
    function cancel(): void {
      cancelAnimationFrame(frame);
      reject(signal.reason);
    }
    signal.addEventListener('abort', cancel, { once: true });
  });
}
