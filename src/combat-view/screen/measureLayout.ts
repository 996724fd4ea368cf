/*
 * Turns window size, pointer kind and font setting into the flags and scales of the layout.
 */
import { clamp } from '../../data/numbers';
import { fontScale, settingsStore } from '../../platform/settings';
import type { BattleLayout } from '../battleUi';

/** The battle's layout for the size of the window and the kind of pointer. */
export function measureLayout(): BattleLayout {
  const { width, height } = window.visualViewport ?? { width: window.innerWidth, height: window.innerHeight };
  const isCoarse = matchMedia('(pointer: coarse)').matches;
  const scale = fontScale(settingsStore.getState());
  // A short side of 440 at pixel ratio 2 gives 0.85; 390 at ratio 3 gives about 0.50, which the
  // clamp raises to 0.58.
  const size = (Math.min(width, height) / 440) * (1.7 / (window.devicePixelRatio || 1));
  return {
    isMobile: isCoarse || width < 1024,
    isCompactLandscape: isCoarse && width > height,
    compactFontScale: clamp(size, 0.58, 1.08) * scale,
    fontScale: scale,
  };
}
