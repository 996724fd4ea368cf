declare global {
  interface Window {
    /** Put there by the native shell: its own record of the start. */
    __YL_BOOT_DIAGNOSTICS__?: { mark?(name: string, detail: unknown): void };
    __YL_IOS_SYSTEM_VERSION__?: string;
  }
}

/** Tells console and native shell how far the start has come. Never throws. */
export function bootMark(name: string, detail?: unknown): void {
  try {
    console.info(`[YL_BOOT] ${name}`, detail ?? '');
    window.__YL_BOOT_DIAGNOSTICS__?.mark?.(name, detail);
  } catch {
    // an error in here must not stop the start
  }
}
