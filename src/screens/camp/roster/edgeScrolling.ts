/*
 * Moves a list sideways frame by frame while the pointer is near one of its ends. A call of follow
 * stores the pointer and starts the loop if none is running; each step works out the speed anew
 * and requests the next frame, until the speed is 0 or stop is called.
 */
import { rosterAutoScrollSpeed } from '../../../camp/rosterDrag';
import { clamp } from '../../../data/numbers';
import { uiConfig } from '../../../data/uiConfig';

const {
  rosterReorderAutoScrollEdgePx: edge,
  rosterReorderAutoScrollMaxSpeedPxPerSecond: fastest,
  rosterReorderAutoScrollMaxFrameMs: longestFrame,
} = uiConfig;

export interface EdgeScroller {
  readonly follow: (x: number) => void;
  readonly stop: () => void;
}

/** Scrolls a list while something is dragged to one of its ends. It runs frames only as long as it scrolls. */
export function createEdgeScroller(list: HTMLElement, onScroll: (x: number) => void): EdgeScroller {
  let pointer = 0;
  let frame: number | undefined;
  let last: number | undefined;

  const stop = (): void => {
    if (frame !== undefined) cancelAnimationFrame(frame);
    frame = last = undefined;
  };
  const step = (now: number): void => {
    const { scrollLeft, scrollWidth, clientWidth } = list;
    const { left, width } = list.getBoundingClientRect();
    const bar = { left, width: clientWidth || width, scrollLeft, scrollWidth };
    const speed = rosterAutoScrollSpeed(pointer, bar, edge, fastest);
    if (speed === 0) return stop();
    // The first frame has no predecessor and moves nothing. Later, 300 px per second over 16 ms
    // gives 4.8 px, and the cap keeps a long pause from causing a jump.
    const passed = last === undefined ? 0 : clamp(now - last, 0, longestFrame);
    last = now;
    list.scrollLeft = clamp(scrollLeft + (speed * passed) / 1000, 0, scrollWidth - bar.width);
    if (list.scrollLeft !== scrollLeft) onScroll(pointer);
    frame = requestAnimationFrame(step);
  };
  const follow = (x: number): void => {
    pointer = x;
    frame ??= requestAnimationFrame(step);
  };
  return { follow, stop };
}
