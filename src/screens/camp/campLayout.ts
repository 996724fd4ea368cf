import { useCamp } from './campState';
import { isCompactLandscape, openingScale, useViewport, type Viewport } from '../../ui/useViewport';

export interface CampLayout {
  /** Held wide like a phone: sheet and panel close beside each other, with short texts. Stacked: one below the other. */
  readonly form: 'compact' | 'stacked' | 'wide';
  /** Nothing hovers under a finger. */
  readonly isTouch: boolean;
  /** Not even half of the width is enough for two columns. */
  readonly isNarrow: boolean;
  /** Of the small texts, when held wide. */
  readonly scale: number;
}

const narrowest = 1024;

const layoutOf = (viewport: Viewport): CampLayout => {
  const isTouch = viewport.isCoarse || viewport.width < narrowest;
  const form = isCompactLandscape(viewport) ? 'compact' : isTouch ? 'stacked' : 'wide';
  return { form, isTouch, isNarrow: viewport.width < 760, scale: openingScale(viewport, 0.58, 1.08) };
};

export const useCampLayout = (): CampLayout => layoutOf(useViewport());

/** The card of a thing stands in the sheet, unless that is put away or above the work: then it slides up over it. */
export function useHasDrawer(): boolean {
  const { form } = useCampLayout();
  return useCamp(({ isSheetOpen }) => !isSheetOpen || form === 'stacked');
}
