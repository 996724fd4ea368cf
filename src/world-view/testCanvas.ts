import { vi } from 'vitest';

/** For tests without a page: canvases that accept every call and draw nothing. Returns a list of all that are made. */
export function stubCanvases(): readonly { readonly width: number; readonly height: number }[] {
  const canvases: { width: number; height: number }[] = [];
  const makeContext = (canvas: unknown): unknown => {
    const known: Record<string, unknown> = {
      canvas,
      getTransform: () => ({ a: 1, e: 0, f: 0 }),
      measureText: (text: string) => ({ width: 12 * text.length }),
    };
    return new Proxy(known, { get: (_, key: string) => known[key] ?? (() => {}) });
  };
  const createElement = (): unknown => {
    const canvas = { width: 0, height: 0, getContext: (): unknown => context };
    const context = makeContext(canvas);
    canvases.push(canvas);
    return canvas;
  };
  vi.stubGlobal('document', { createElement, fonts: { check: () => true } });
  vi.stubGlobal('devicePixelRatio', 1);
  return canvases;
}
