/** Rows that scroll sideways without a scroll bar. */
const strips = '.strip, .tabs, .chips';

/** The ref of a row's chosen key: the row scrolls when it is too narrow for all of them. The page around it stays where it is. */
export function showInStrip(key: HTMLElement | null): void {
  const row = key?.closest(strips);
  if (!row) return;
  const [inner, outer] = [key!.getBoundingClientRect(), row.getBoundingClientRect()];
  row.scrollLeft += Math.min(0, inner.left - outer.left) + Math.max(0, inner.right - outer.right);
}

/** In pixels, for browsers that report the wheel's movement in lines. */
const lineHeight = 32;

function push(event: WheelEvent): void {
  const strip = event.target instanceof Element ? event.target.closest(strips) : null;
  // a device that can scroll sideways needs no help, and with Ctrl the wheel zooms the page
  if (!strip || event.deltaX !== 0 || event.ctrlKey) return;
  const isAtEnd =
    event.deltaY < 0 ? strip.scrollLeft <= 0 : strip.scrollLeft + strip.clientWidth >= Math.floor(strip.scrollWidth);
  if (isAtEnd) return;
  event.preventDefault();
  strip.scrollBy({ left: event.deltaY * (event.deltaMode === event.DOM_DELTA_LINE ? lineHeight : 1) });
}

/** Lets an ordinary mouse wheel scroll these rows sideways. Returns a function that ends it. */
export function pushStripsByWheel(): () => void {
  const listening = new AbortController();
  window.addEventListener('wheel', push, { passive: false, signal: listening.signal });
  return () => listening.abort();
}
