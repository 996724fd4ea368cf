/** Web views on phones leave a larger canvas empty. */
const mostPixels = 11_000_000;

let ratio = 1;

/** Canvas pixels for one of the page. */
export const pixelRatio = (): number => ratio;

/** Called once a frame, with the size of the canvas on the page. The ratio is kept, because `devicePixelRatio` is slow and every stamp needs it. */
export function measurePixelRatio(width: number, height: number): number {
  ratio = Math.min(devicePixelRatio || 1, Math.sqrt(mostPixels / (width * height)));
  return ratio;
}
