import { isInside, overlap, type Box, type Sight } from './clearPlace';

/* What the player reads, presses or looks at on a page, as far as it can be seen. */

const tabs = '[role=tab]';
const controls = 'button:enabled, input, select';
const figures = '.pawn-picture, .meter, .stores .num';
/** Covered by a dialog, decorative, or shown only for a moment. */
const ignored = '[inert], [aria-hidden=true], .round-marquee';

/** A covered button can't be pressed, which is worse than a covered sentence. */
const controlWeight = 50;
/** A tab leads to a whole page: it stays free even at the cost of several buttons. */
const tabWeight = 250;
const figureWeight = 10;

export function sightsOnPage(page: Element, except: Element): Sight[] {
  let found: Sight[] = [];
  /** `frame` is the part of the page in which the element's content is visible. */
  const collect = (element: Element, frame: Box): void => {
    for (const child of element.childNodes) {
      if (child instanceof Text) {
        const weight = child.data.trim().length;
        if (weight > 0) found.push({ ...overlap(textBox(child), frame), weight });
      } else if (child instanceof Element && child !== except) {
        // a fighter's image is larger than the element around it
        if (child.matches(figures))
          found.push({ ...overlap(boxOf(child.querySelector('img') ?? child), frame), weight: figureWeight });
        else if (child.matches(ignored)) continue;
        else if (child.matches(tabs)) found.push({ ...overlap(boxOf(child), frame), weight: tabWeight });
        else if (child.matches(controls)) found.push({ ...overlap(boxOf(child), frame), weight: controlWeight });
        else {
          const { overflow, position } = getComputedStyle(child);
          const own = boxOf(child);
          // a panel that stays in view while the page scrolls lies over what comes before it
          if (position === 'sticky') found = found.filter((sight) => !isInside(sight, own));
          // content that doesn't fit is hidden
          collect(child, overflow === 'visible' ? frame : overlap(own, frame));
        }
      }
    }
  };
  collect(page, boxOf(page));
  return found.filter(({ width, height }) => width > 0 && height > 0);
}

function textBox(text: Text): Box {
  const range = document.createRange();
  range.selectNodeContents(text);
  return boxOf(range);
}

/** A plain record: the browser's own can't be spread. */
export function boxOf(place: Element | Range): Box {
  const { x, y, width, height } = place.getBoundingClientRect();
  return { x, y, width, height };
}
