import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { CombatUnit } from '../../combat/types';
import { useBattleView } from '../useBattle';

const sharedArea = (a: DOMRect, b: DOMRect): number =>
  Math.max(0, Math.min(a.right, b.right) - Math.max(a.left, b.left)) *
  Math.max(0, Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top));

/**
 * For a box over the board: it stands where it hides least of the people it speaks of, and of the panels. The style sheet knows the
 * places by `data-place`; the first is the best one.
 */
export function useClearPlace<Box extends HTMLElement>(
  places: readonly string[],
  people: readonly (CombatUnit | undefined)[],
): RefObject<Box | null> {
  const box = useRef<Box>(null);
  const { elements } = useBattleView();
  // what stands in the box may have changed with any render, and with it the box's size
  useLayoutEffect(() => {
    const element = box.current;
    if (!element) return;
    const figures = people.flatMap((unit) => (unit && elements.units.get(unit.id)) ?? []);
    const panels = element.closest('.battle-hud')!.querySelectorAll('.place-stats, .turn-controls, .abilities');
    const kept = [...figures, ...panels].map((each) => each.getBoundingClientRect());
    const hiddenAt = (place: string): number => {
      element.dataset.place = place;
      const area = element.getBoundingClientRect();
      return kept.reduce((sum, each) => sum + sharedArea(area, each), 0);
    };
    let best = { place: places[0]!, hidden: Infinity };
    for (const place of places) {
      const hidden = hiddenAt(place);
      if (hidden < best.hidden) best = { place, hidden };
      if (hidden === 0) break;
    }
    element.dataset.place = best.place;
  });
  return box;
}
