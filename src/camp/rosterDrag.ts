import { clamp } from '../data/numbers';

/* Where in the roster's bar a dragged member would land, and how fast the bar scrolls under him. All in pixels. */

export interface RosterBox {
  readonly charId: string;
  readonly left: number;
  readonly width: number;
}

export interface RosterDropTarget {
  readonly charId: string;
  readonly insertAfter: boolean;
}

/** Beside the entry whose middle is nearest to the pointer. */
export function findRosterDropTarget(x: number, boxes: readonly RosterBox[]): RosterDropTarget | null {
  const middleOf = ({ left, width }: RosterBox): number => left + width / 2;
  const [nearest] = boxes.toSorted((a, b) => Math.abs(middleOf(a) - x) - Math.abs(middleOf(b) - x) || a.left - b.left);
  return nearest ? { charId: nearest.charId, insertAfter: x > middleOf(nearest) } : null;
}

export interface ScrollBar {
  readonly left: number;
  readonly width: number;
  readonly scrollLeft: number;
  readonly scrollWidth: number;
}

/** Pixels a second, the faster the nearer the pointer is to an end; below 0 to the left. */
export function rosterAutoScrollSpeed(x: number, bar: ScrollBar, edge: number, maximum: number): number {
  const { left, width, scrollLeft, scrollWidth } = bar;
  const zone = Math.min(edge, width / 2);
  if (zone <= 0) return 0;
  const leftDepth = clamp((left + zone - x) / zone, 0, 1);
  const rightDepth = clamp((x - (left + width - zone)) / zone, 0, 1);
  if (leftDepth > 0 && scrollLeft > 0) return -maximum * leftDepth;
  return rightDepth > 0 && scrollLeft < scrollWidth - width ? maximum * rightDepth : 0;
}
