/** Web views on phones leave a larger canvas empty. */
const mostPixels = 11_000_000;

/** Canvas pixels for one of the page: as many as the screen has, as long as a canvas can fill the window with them. */
export const pixelRatio = (): number => Math.min(devicePixelRatio || 1, Math.sqrt(mostPixels / (innerWidth * innerHeight)));
