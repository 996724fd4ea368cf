import type { MapPoint } from '../world/types';
import { findClearPlace, hiddenBy, isInside, overlap, type Box } from './clearPlace';

export interface Placing {
  /** Where the box may go. */
  readonly room: () => Box;
  /** Where it would like to be; without a wish, where its style puts it. */
  readonly wish?: (size: Box, room: Box) => MapPoint;
  /** Widths that it can take, the best first. */
  readonly maxWidths: readonly string[];
  /** What else it must not hide, beside whatever can be pressed. */
  readonly texts?: string;
  /** Places of the room that somebody looks at. */
  readonly sights?: (room: Box) => readonly Box[];
}

const lookAgainMs = 250;
const keys = '.screen :is(button:enabled, input, select, [role=tab], .toast)';

/** The player acts on while he is told something: the box keeps off his keys, also off those of the next screen. */
export function keepClear(box: HTMLElement, { room: roomOf, wish, maxWidths, texts, sights }: Placing): () => void {
  let isPlaced = false;
  /** Where everything was at the last search: as long as nothing moves, there is no better place. */
  let searched = '';
  const look = (): void => {
    const room = roomOf();
    const others = [...document.querySelectorAll(texts ? `${keys}, ${texts}` : keys)]
      .filter((key) => !box.contains(key) && !key.closest('[inert]'))
      .map(seenOf)
      .concat(sights?.(room) ?? []);
    // a phone that is turned has its room elsewhere, and another screen may begin from another place
    const now = boxOf(box);
    if (isPlaced && isInside(now, room) && hiddenBy(now, others) === 0) return;
    const scene = JSON.stringify([room, others]);
    if (scene === searched) return;
    searched = scene;
    const fit = (maxWidth: string) => {
      Object.assign(box.style, { maxWidth, translate: 'none' });
      const own = boxOf(box);
      const found: Box = { ...own, ...findClearPlace(own, room, others, wish?.(own, room) ?? own) };
      return { maxWidth, own, found, hidden: hiddenBy(found, others) };
    };
    const { maxWidth, own, found } = maxWidths.map(fit).reduce((best, other) => (other.hidden < best.hidden ? other : best));
    isPlaced = true;
    Object.assign(box.style, { maxWidth, translate: `${found.x - own.x}px ${found.y - own.y}px` });
  };
  look();
  const timer = setInterval(look, lookAgainMs);
  return () => clearInterval(timer);
}

/** What of it can be seen: the rest is scrolled out of its list. */
function seenOf(element: Element): Box {
  const list = element.parentElement?.closest('.scroll');
  return list ? overlap(boxOf(element), boxOf(list)) : boxOf(element);
}

/** A plain record: the browser's own can't be spread. */
export function boxOf(element: Element): Box {
  const { x, y, width, height } = element.getBoundingClientRect();
  return { x, y, width, height };
}
