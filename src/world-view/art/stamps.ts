import { pixelRatio } from './pixelRatio';

/**
 * Small drawings are made once, as large as they are on the screen, and laid on the map in every frame. On whole pixels they cost next to
 * nothing and stay sharp.
 */
export const snapToPixel = (place: number): number => {
  const ratio = pixelRatio();
  return Math.round(place * ratio) / ratio;
};

/** Its corner at (x, y), in pixels of the page. */
export function drawStamp(context: CanvasRenderingContext2D, stamp: HTMLCanvasElement, x: number, y: number): void {
  const ratio = pixelRatio();
  context.drawImage(stamp, snapToPixel(x), snapToPixel(y), stamp.width / ratio, stamp.height / ratio);
}

const mostNewStamps = 3;

/** Making many stamps would hold up a frame, so it makes only a few. Other drawings use their old stamp, scaled, until it is their turn. */
export class StampBudget {
  #left = mostNewStamps;
  /** More stamps were wanted than this frame may make, so another frame must follow. */
  isShort = false;

  take(): boolean {
    this.isShort ||= this.#left === 0;
    this.#left = Math.max(0, this.#left - 1);
    return !this.isShort;
  }
}
