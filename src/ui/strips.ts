/** Rows of the kit that run on sideways without a bar. */
const strips = '.strip, .tabs, .chips';

/** Some browsers count a notch in lines. */
const lineHeight = 32;

function push(event: WheelEvent): void {
  const strip = event.target instanceof Element ? event.target.closest(strips) : null;
  // who can push sideways needs no help, and with Ctrl the wheel belongs to the browser
  if (!strip || event.deltaX !== 0 || event.ctrlKey) return;
  const isAtEnd =
    event.deltaY < 0 ? strip.scrollLeft <= 0 : strip.scrollLeft + strip.clientWidth >= Math.floor(strip.scrollWidth);
  if (isAtEnd) return;
  event.preventDefault();
  strip.scrollBy({ left: event.deltaY * (event.deltaMode === event.DOM_DELTA_LINE ? lineHeight : 1) });
}

/** A mouse has one wheel, which turns up and down: over such a row it pushes that along. Returns what ends it. */
export function pushStripsByWheel(): () => void {
  const listening = new AbortController();
  window.addEventListener('wheel', push, { passive: false, signal: listening.signal });
  return () => listening.abort();
}
