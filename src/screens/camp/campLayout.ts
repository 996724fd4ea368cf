import { useCamp } from './campState';
import { isCompactLandscape, openingScale, useViewport, type Viewport } from '../../ui/useViewport';

export interface CampLayout {
  /** Compact: a phone held wide, with short texts. Stacked: the sheet above the panel. Wide: both beside each other. */
  readonly form: 'compact' | 'stacked' | 'wide';
  /** Operated with fingers, so nothing can react to hovering. */
  readonly isTouch: boolean;
  /** Too narrow for two columns within the sheet. */
  readonly isNarrow: boolean;
  /** The scale of small texts in the compact form. */
  readonly scale: number;
}

const narrowest = 1024;

const layoutOf = (viewport: Viewport): CampLayout => {
  const isTouch = viewport.isCoarse || viewport.width < narrowest;
  const form = isCompactLandscape(viewport) ? 'compact' : isTouch ? 'stacked' : 'wide';
  return { form, isTouch, isNarrow: viewport.width < 760, scale: openingScale(viewport, 0.58, 1.08) };
};

export const useCampLayout = (): CampLayout => layoutOf(useViewport());

/** Whether an item's card opens over the panel or beside it. It has its place in the sheet, unless that is closed or above the panel. */
export function useHasDrawer(): boolean {
  const { form } = useCampLayout();
  return useCamp(({ isSheetOpen }) => !isSheetOpen || form === 'stacked');
}
