import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { CombatUnit } from '../../combat/types';
import { useBattleView } from '../useBattle';

/** How much of `hidden` lies under `box`, from 0 to 1. */
function hiddenShare(hidden: DOMRect, box: DOMRect): number {
  const width = Math.min(hidden.right, box.right) - Math.max(hidden.left, box.left);
  const height = Math.min(hidden.bottom, box.bottom) - Math.max(hidden.top, box.top);
  return width > 0 && height > 0 ? (width * height) / (hidden.width * hidden.height) : 0;
}

/** As long as no more than this share of an element is covered, that is only a corner with nothing in it. */
const hardlyHidden = 0.2;

/** To hide a panel, or a unit that the box is about, counts as much as to hide so many others. */
const weightOfSubjects = 10;

/**
 * Puts a box over the board where it hides least of the units that it is about, of the panels and of all other units. The style sheet has a
 * rule for each place, by `data-place`. The first place is the best one.
 */
export function useClearPlace<Box extends HTMLElement>(
  places: readonly string[],
  subjects: readonly (CombatUnit | undefined)[],
): RefObject<Box | null> {
  const box = useRef<Box>(null);
  const { elements, ui } = useBattleView();
  // what stands in the box may have changed with any render, and with it the box's size
  useLayoutEffect(() => {
    const element = box.current;
    if (!element) return;
    const panels = element.closest('.battle-hud')!.querySelectorAll('.place-stats, .turn-controls, .abilities');
    const important = [...panels, ...subjects.flatMap((unit) => (unit && elements.units.get(unit.id)) ?? [])];
    // a mouse passes over many hexes, and the box shouldn't jump about with it
    const others = ui.getState().layout.isMobile ? [...elements.units.values()] : [];
    const hiddenAt = (place: string): number => {
      element.dataset.place = place;
      const area = element.getBoundingClientRect();
      const hidden = (kept: readonly Element[]) =>
        kept.reduce((sum, each) => sum + hiddenShare(each.getBoundingClientRect(), area), 0);
      return weightOfSubjects * hidden(important) + hidden(others);
    };
    let best = { place: places[0]!, hidden: Infinity };
    for (const place of places) {
      const hidden = hiddenAt(place);
      if (hidden < best.hidden) best = { place, hidden };
      if (hidden < hardlyHidden) break;
    }
    element.dataset.place = best.place;
  });
  return box;
}
