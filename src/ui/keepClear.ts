import type { MapPoint } from '../world/types';
import { findClearPlace, hiddenBy, isInside, type Box, type Sight } from './clearPlace';
import { boxOf, sightsOnPage } from './sightsOnPage';
import { watchWindows } from './useWindow';

export interface Placing {
  /** Where the box may go. */
  readonly room: () => Box;
  /** Where the box stands if it covers nothing there. By default that is where its style puts it. */
  readonly wish?: (size: Box, room: Box) => MapPoint;
  /** Widths that it can take, the best first. */
  readonly maxWidths: readonly string[];
  /** More places that shouldn't be covered, beside those that are found on the page. */
  readonly sights?: (room: Box) => readonly Sight[];
}

const lookAgainMs = 250;
/** The box moves only if the weight of what it covers gets less by more than this. */
const leastGain = 2;

/** Moves the box to where it covers least of the page, and again when the page changes. Returns a function that ends this. */
export function keepClear(box: HTMLElement, { room: roomOf, wish, maxWidths, sights }: Placing): () => void {
  const page = box.closest('.screen')!;
  let isPlaced = false;
  let seen = '';
  const look = (): void => {
    // covered by a dialog
    if (box.closest('[inert]')) return;
    const room = roomOf();
    const others = [...sightsOnPage(page, box), ...(sights?.(room) ?? [])];
    const now = boxOf(box);
    const scene = JSON.stringify([room, others, now]);
    if (scene === seen) return;
    seen = scene;

    const hidden = isPlaced && isInside(now, room) ? hiddenBy(now, others) : Infinity;
    const { maxWidth, translate } = box.style;
    const places = maxWidths.map((width) => {
      Object.assign(box.style, { maxWidth: width, translate: 'none' });
      const own = boxOf(box);
      const home = wish?.(own, room) ?? own;
      const { x, y } = findClearPlace(own, room, others, home);
      return {
        style: { maxWidth: width, translate: `${x - own.x}px ${y - own.y}px` },
        hidden: hiddenBy({ ...own, x, y }, others),
        isHome: x === home.x && y === home.y,
      };
    });
    const best = places.reduce((one, other) => (other.hidden < one.hidden ? other : one));
    const isBetter = best.hidden < hidden - leastGain || (best.hidden === 0 && best.isHome);
    Object.assign(box.style, isBetter ? best.style : { maxWidth, translate });
    isPlaced = true;
  };
  look();
  const timer = setInterval(look, lookAgainMs);
  // at once, because a box that appeared below a window has no place yet
  const unwatch = watchWindows(look);
  return () => {
    clearInterval(timer);
    unwatch();
  };
}
