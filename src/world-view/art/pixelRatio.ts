/** Web views on phones leave a larger canvas empty. */
const mostPixels = 11_000_000;

let ratio = 1;

/** Canvas pixels for one of the page. */
export const pixelRatio = (): number => ratio;

/** Once a frame, for a canvas of this size on the page. The ratio is kept: `devicePixelRatio` is slow, and every stamp needs it. */
export function measurePixelRatio(width: number, height: number): number {
  ratio = Math.min(devicePixelRatio || 1, Math.sqrt(mostPixels / (width * height)));
  return ratio;
}
