import { useSyncExternalStore } from 'react';
import { clamp } from '../data/numbers';
import { keepRecord } from '../data/sameRecord';

export interface Viewport {
  readonly width: number;
  readonly height: number;
  readonly pixelRatio: number;
  /** Operated with fingers. */
  readonly isCoarse: boolean;
}

/** A phone held wide, or a window as low as one. */
export const isCompactLandscape = ({ width, height, isCoarse }: Viewport): boolean =>
  width > height && (isCoarse || height < 640);

/** The scale of the opening scenes. It is lower on sharper displays, because these are usually small and held closer. */
export const openingScale = ({ width, height, pixelRatio }: Viewport, min: number, max: number): number =>
  clamp((Math.min(width, height) / 440) * (1.7 / (pixelRatio || 1)), min, max);

let current: Partial<Viewport> = {};

function measure(): Viewport {
  const { width, height } = window.visualViewport ?? { width: window.innerWidth, height: window.innerHeight };
  const isCoarse = window.matchMedia('(pointer: coarse)').matches;
  return (current = keepRecord(current, { width, height, pixelRatio: window.devicePixelRatio, isCoarse }));
}

function subscribe(onResize: () => void): () => void {
  const targets = [window, window.visualViewport];
  for (const target of targets) target?.addEventListener('resize', onResize);
  return () => {
    for (const target of targets) target?.removeEventListener('resize', onResize);
  };
}

/** The third argument is for tests, which render to text without a page. */
export const useViewport = (): Viewport => useSyncExternalStore(subscribe, measure, measure);
