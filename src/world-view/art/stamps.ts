/**
 * Small drawings are made once, as large as they are on the screen, and laid on the map in every frame. On whole pixels they cost next to
 * nothing and stay sharp.
 */
export const snapToPixel = (place: number): number => {
  const ratio = devicePixelRatio || 1;
  return Math.round(place * ratio) / ratio;
};

/** Its corner at (x, y), in pixels of the page. */
export function drawStamp(context: CanvasRenderingContext2D, stamp: HTMLCanvasElement, x: number, y: number): void {
  const ratio = devicePixelRatio || 1;
  context.drawImage(stamp, snapToPixel(x), snapToPixel(y), stamp.width / ratio, stamp.height / ratio);
}
