/** A length that grows with the letters. `pixels` holds at their ordinary size. */
export const rem = (pixels: number): string => `${pixels / 16}rem`;
